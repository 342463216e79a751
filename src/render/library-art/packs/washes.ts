/*
 * Makes watercolour pictures out of closed outlines, written as SVG path strings. Helpers work out
 * the irregular ones: drops, splashes, a ragged brush stroke, curtains of light, waves and pines.
 * They draw numbers in sequence from a generator started with a fixed seed, so an added or
 * reordered draw shifts what comes after it. Each wet shape pairs an outline with a colour and a
 * flow of greys. Shapes are listed from back to front, and some pictures repeat one outline in
 * several colours to blend them.
 */
import { chance, hill, sparkle, star, upTo } from "../../../design/templates/forms.ts";
import { pack } from "../pack.ts";
import { round, type WetShape, washed } from "../surfaces/washes.ts";

/**
 * The first colour's greys run from light to dark along the diagonal, a later colour's from dark
 * to light, so two colours pass into each other. A third would take the same greys as the second.
 */
const moon = (colours: readonly string[], radius = 176): readonly WetShape[] =>
  colours.map((colour, place) => ({
    colour,
    outline: round(200, 200, radius),
    flow: place ? ["#000000", "#bbbbbb"] : ["#cccccc", "#333333"],
    from: [60, 60],
    to: [340, 340],
    rough: 5,
    // All layers dry along one rim.
    seed: 2,
  }));

/** Drops around a middle, the farther the smaller */
function drops(
  x: number,
  y: number,
  from: number,
  to: number,
  count: number,
  seed: number,
  most = 10,
): string {
  const random = chance(seed);
  return upTo(count)
    .map(() => {
      const [angle, share] = [random() * 2 * Math.PI, random()];
      const far = from + (to - from) * share;
      // The radius is at least 1.6. With most at 10 it stays below 11.6 at the inner edge, but
      // below 1.6 + 10 * 0.3 = 4.6 at the outer one.
      return round(
        x + Math.cos(angle) * far,
        y + Math.sin(angle) * far,
        1.6 + most * random() * (1 - 0.7 * share),
      );
    })
    .join("");
}

/** Paint that hit the paper: tongues run out from the middle, each with a drop at its end and some that broke away. */
function splash(x: number, y: number, core: number, reach: number, tongues: number, seed: number): string {
  const random = chance(seed);
  // The body is one circle in the middle and six around it, 1.05 radians apart, close to a sixth
  // of a turn. Uneven radii make its edge lumpy.
  const parts = upTo(7).map((place) => {
    const far = place ? core * 0.42 : 0;
    return round(
      x + Math.cos(place * 1.05) * far,
      y + Math.sin(place * 1.05) * far,
      core * (0.62 + random() * 0.2),
    );
  });
  for (const place of upTo(tongues)) {
    // A tongue may stray 0.4 of its slice either way, so neighbours keep at least 0.2 of a slice
    // between them: with 24 tongues, 3 of 15 degrees.
    const angle = ((place + (random() - 0.5) * 0.8) / tongues) * 2 * Math.PI;
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
    const at = (along: number, across: number): string =>
      `${(x + cos * along - sin * across).toFixed(1)} ${(y + sin * along + cos * across).toFixed(1)}`;
    // Cubing makes long tongues rare. With core 92 and reach 192, a draw of 0.5 gives 92 + 100 *
    // 0.1125, about 103, and the longest stay near 161, which leaves room for loose drops.
    const far = core + (reach - core) * (0.03 + 0.66 * random() ** 3);
    const end = 1.8 + core * 0.075 * random();
    const foot = core * (0.2 + 0.22 * random());
    const neck = core * 0.98 + (far - core) * 0.12;
    // The foot starts at 0.7 of core, hidden inside the circles, so no seam shows where tongue and
    // body meet.
    parts.push(
      `M${at(core * 0.7, -foot)}Q${at(neck, -end * 0.5)} ${at(far, -end * 0.7)}L${at(far, end * 0.7)}Q${at(neck, end * 0.5)} ${at(core * 0.7, foot)}Z`,
      round(x + cos * far, y + sin * far, end),
    );
    // Counts outwards from the far edge of the tip's drop. It moves on even when a drop is left
    // out, which makes the gaps uneven.
    let gone = far + end;
    for (const size of [end * 1.1, end * 0.7, end * 0.5, end * 0.36]) {
      gone += size * (2 + 5 * random());
      // Past reach nothing is added and no number is drawn; within it about one drop in four is
      // skipped. The test is on the centre, so a drop may stick out by its radius.
      if (gone < reach && random() < 0.75)
        parts.push(round(x + cos * gone, y + sin * gone, Math.max(1.3, size)));
    }
  }
  return parts.join("");
}

/** A broad brush, drawn once from left to right; its bristles leave both ends uneven. */
const stroke = (() => {
  // Runs once when the module loads, so the teal, rose and gold strokes share one outline and
  // differ in colour and flow.
  const random = chance(23);
  // Goes down the right end from y 118 to 214. The outer points are pulled back by up to 12, so
  // the end bulges in the middle.
  const right = upTo(13).map(
    (place) => `${372 + random() * 24 - Math.abs(place - 6) * 2} ${118 + place * 8}`,
  );
  // Climbs from y 236 to 146, because the outline comes back along the left end.
  const left = upTo(11).map((place) => `${8 + random() * 26} ${236 - place * 9}`);
  return `M20 148C100 122 220 126 ${right.join("L")}C290 216 130 250 ${left.join("L")}Z`;
})();
/**
 * Its four layers, three in the evening sky and one in the northern lights, use seed 4 throughout,
 * so the layers of one sky keep the same edge.
 */
const sky = "M24 96C130 74 270 84 376 92L382 160L370 230L380 300C262 322 132 312 28 306L18 240L30 170Z";

/** Curtains of light: each hangs from its brighter hem and thins out upwards. */
const aurora: readonly WetShape[] = (
  [
    ["#7a62c8", 196, 22, 0.9, 112],
    ["#3fb79a", 236, 26, 2.6, 124],
    ["#8ff0c0", 250, 20, 4.1, 62],
  ] as const
).map(([colour, y, sway, from, high], place) => {
  const random = chance(place + 3);
  // The hem waves by sway and climbs 40 from left to right; from shifts the wave, so the three
  // curtains do not run in step.
  const hem = upTo(49).map((step) => {
    const share = step / 48;
    return [38 + share * 310, y + sway * Math.sin(from + share * 8) - share * 40] as const;
  });
  // Each ray is as high as it likes, so that the curtain falls in folds.
  const rays = hem.map(([x, down], step) => {
    // The sine is 0 at both ends, so the curtain has no height there; the power 0.4 lifts it
    // quickly, to 0.87 by a quarter of the way. Odd steps make tall rays, even ones short.
    const tall =
      high *
      Math.sin((Math.PI * step) / 48) ** 0.4 *
      (step % 2 ? 0.95 + 0.3 * random() : 0.34 + 0.3 * random());
    // Rays lean 12 to the right. The limit of 106 keeps their tops within the sky: a ray of 150
    // above a hem at 224 would otherwise end at 74.
    return `L${(x + 12).toFixed(1)} ${Math.max(106, down - tall).toFixed(1)}`;
  });
  // The hem runs from left to right, then the ray tops come backwards; unreversed, the outline
  // would cut across itself.
  return {
    colour,
    outline: `${hill(hem)}${rays.toReversed().join("")}Z`,
    flow: ["#000000", "#777777", "#ffffff"],
    from: [0, y - high],
    to: [0, y + sway],
    soft: 3.5,
    edge: 0,
    bloom: 0.2,
    hides: 0.9,
    seed: 20 + place,
  };
});

/** Where a wave ends on what lies before it, down to the foot of the wash */
const waterline = (y: number, seed: number, rim = 16): string => {
  // Foam and the water after it use the same seed and so nearly the same wobble: foam at 156 shows
  // as a strip about 8 deep above water at 164.
  const random = chance(seed);
  const spots = upTo(9).map(
    (place) => [rim + (place * (400 - 2 * rim)) / 8, y + (random() - 0.5) * 26] as const,
  );
  // A larger rim draws in the sides and the foot. Foam with rim 24 ends at 322 and the water over
  // it with 16 at 330, so foam peeps out along the top alone.
  return `${hill(spots)}V${346 - rim}H${rim}Z`;
};

/** The tops of a wood from left to right, as a piece of an outline */
function pines(from: number, to: number, y: number, count: number, high = 34): string {
  const random = chance(count);
  const step = (to - from) / count;
  return upTo(count)
    .map((place) => {
      // A tree is 0.5 to 1.5 times high and its tip reaches 1.1 of that, up to 56 above y when
      // high is 34. Widths follow step, so fewer trees are broader.
      const [x, tall] = [from + place * step, high * (0.5 + random())];
      const at = (across: number, up: number): string =>
        `L${(x + across * step).toFixed(1)} ${(y - up * tall).toFixed(1)}`;
      // Up the left side and down the right, with a step at each tier of branches. It begins with
      // L, so the caller must set the start and close the outline.
      return `${at(0.06, 0)}${at(0.26, 0.4)}${at(0.2, 0.4)}${at(0.38, 0.72)}${at(0.33, 0.72)}${at(0.5, 1.1)}${at(0.67, 0.72)}${at(0.62, 0.72)}${at(0.8, 0.4)}${at(0.74, 0.4)}${at(0.94, 0)}`;
    })
    .join("");
}

/**
 * In the sea picture a foot of 0 marks foam, which gets flat grey, a rougher line, no edge and a
 * foot at 400 in place of 0.
 */
export const washes = pack("Washes", "Washes & splashes", [
  [
    "Lilac moon",
    "moon, circle, background",
    washed("watercolour, wash, purple", moon(["#8a8fd0", "#cf8db4"])),
  ],
  ["Harvest moon", "moon, circle, autumn", washed("watercolour, wash, orange", moon(["#e8a24a", "#d9624f"]))],
  ["Sea-green moon", "moon, circle, ocean", washed("watercolour, wash, teal", moon(["#4f9c94", "#2f5f8a"]))],
  [
    "Full moon",
    "moon, circle, night",
    washed("watercolour, wash, cream", [
      {
        colour: "#d9c9a2",
        outline: round(200, 200, 176),
        flow: ["#777777", "#999999", "#dddddd"],
        from: [90, 70],
        to: [330, 340],
        rough: 2,
      },
      {
        colour: "#8d8a98",
        outline:
          "M92 150C110 96 170 84 196 112C214 132 190 150 204 170C222 190 196 214 168 206C140 200 128 224 104 214C78 204 80 176 92 150ZM236 88C270 84 300 110 304 140C300 160 262 156 246 136C232 122 222 96 236 88ZM250 190C292 178 330 200 326 236C318 270 276 262 262 240C248 226 232 200 250 190ZM130 262C160 250 196 262 200 288C196 318 150 318 130 300C116 288 116 270 130 262Z",
        flow: ["#cccccc", "#777777", "#aaaaaa"],
        soft: 10,
        edge: 0.1,
        rough: 16,
        load: 0.62,
        seed: 7,
      },
      {
        colour: "#7a7788",
        outline: [
          [262, 306, 17],
          [232, 336, 8],
          [300, 284, 7],
          [90, 250, 10],
          [214, 60, 9],
          [150, 62, 6],
          [344, 170, 8],
          [224, 252, 7],
        ]
          .map(([x, y, radius]) => round(x!, y!, radius!))
          .join(""),
        flow: ["#333333", "#777777"],
        edge: 1,
        rough: 2,
        load: 0.4,
        seed: 3,
      },
    ]),
  ],
  [
    "Teal brush stroke",
    "banner, title, highlight",
    washed("watercolour, wash, stroke", [
      { colour: "#3f8f8c", outline: stroke, flow: ["#e0e0e0", "#8a8a8a", "#444444"], to: [390, 0] },
    ]),
  ],
  [
    "Rose brush stroke",
    "banner, title, pink",
    washed("watercolour, wash, stroke", [
      { colour: "#d9718a", outline: stroke, flow: ["#666666", "#bbbbbb", "#555555"], to: [390, 0], seed: 9 },
      { colour: "#e9a35c", outline: stroke, flow: ["#000000", "#111111", "#aaaaaa"], to: [390, 0], seed: 12 },
    ]),
  ],
  [
    "Gold brush stroke",
    "banner, title, ochre",
    washed("watercolour, wash, stroke", [
      { colour: "#d99a2e", outline: stroke, flow: ["#999999", "#dddddd", "#777777"], to: [390, 0], seed: 21 },
    ]),
  ],
  [
    "Orange splash",
    "drops, splatter, fruit",
    washed("watercolour, wash, splash", [
      {
        colour: "#e8963f",
        outline: splash(194, 204, 92, 192, 24, 12),
        flow: ["#cccccc", "#777777"],
        rough: 2,
      },
      {
        colour: "#d9523f",
        outline: splash(246, 164, 40, 110, 15, 7),
        flow: ["#999999", "#666666"],
        rough: 2,
      },
    ]),
  ],
  [
    "Violet splash",
    "drops, splatter, magic",
    washed("watercolour, wash, splash", [
      {
        colour: "#7a5ab0",
        outline: splash(206, 196, 88, 192, 27, 31),
        flow: ["#bbbbbb", "#666666", "#cccccc"],
        seed: 5,
        rough: 2,
      },
      {
        colour: "#c7508f",
        outline: splash(148, 238, 44, 112, 16, 5),
        flow: ["#999999", "#666666"],
        seed: 8,
        rough: 2,
      },
    ]),
  ],
  [
    "Blood drops",
    "splatter, horror, red",
    washed("watercolour, wash, drops", [
      {
        colour: "#a8141e",
        outline: splash(158, 168, 46, 150, 19, 5) + splash(272, 262, 24, 104, 13, 9),
        load: 1.3,
        rough: 1.1,
        flow: ["#dddddd", "#999999"],
      },
    ]),
  ],
  [
    "Ink splatter",
    "drops, indigo, messy",
    washed("watercolour, wash, drops", [
      {
        colour: "#3b4a94",
        outline: splash(208, 196, 58, 190, 30, 17),
        load: 1.3,
        rough: 1.1,
        flow: ["#ffffff", "#cccccc"],
      },
    ]),
  ],
  [
    "Evening sky",
    "sunset, clouds, horizon",
    washed("watercolour, wash, sky", [
      {
        colour: "#5a5fa8",
        outline: sky,
        seed: 4,
        flow: ["#e0e0e0", "#666666", "#000000"],
        from: [0, 90],
        to: [0, 310],
      },
      {
        colour: "#e08a8f",
        outline: sky,
        seed: 4,
        flow: ["#000000", "#999999", "#000000"],
        from: [0, 90],
        to: [0, 310],
      },
      {
        colour: "#f0bd78",
        outline: sky,
        seed: 4,
        flow: ["#000000", "#000000", "#cccccc"],
        from: [0, 90],
        to: [0, 310],
      },
    ]),
  ],
  [
    "Northern lights",
    "aurora, night, winter",
    washed("watercolour, wash, sky", [
      {
        colour: "#1f2a66",
        outline: sky,
        seed: 4,
        flow: ["#ffffff", "#bbbbbb", "#888888", "#ffffff"],
        from: [0, 90],
        to: [0, 310],
        load: 1.4,
      },
      ...aurora,
      {
        colour: "#0b1130",
        outline: `M26 306L22 276${pines(26, 372, 274, 19)}L378 300C262 320 132 312 26 306Z`,
        flow: ["#ffffff", "#ffffff"],
        load: 2.4,
        rough: 1.4,
        edge: 0.2,
        hides: 1,
      },
    ]),
  ],
  [
    "Sea and foam",
    "ocean, waves, beach",
    washed(
      "watercolour, wash, water",
      (
        [
          ["#1f5f86", "M16 96C80 88 150 98 210 92C270 86 330 98 384 92V330H16Z", 90, 230],
          ["#f4f9f6", waterline(156, 1, 24), 0, 0],
          ["#2f8aa0", waterline(164, 1), 150, 270],
          ["#f4f9f6", waterline(206, 2, 24), 0, 0],
          ["#5fb8b4", waterline(215, 2), 200, 320],
          ["#f4f9f6", waterline(258, 3, 24), 0, 0],
          ["#e9d6ae", waterline(270, 3), 250, 420],
        ] as const
      ).map(([colour, outline, top, foot], place) => ({
        colour,
        outline,
        flow: foot ? ["#ffffff", "#777777", "#555555"] : ["#888888", "#888888"],
        from: [0, top] as const,
        to: [0, foot || 400] as const,
        rough: foot ? 3 : 8,
        edge: foot ? 0.35 : 0,
        hides: 1,
        seed: 5 + place,
      })),
    ),
  ],
  [
    "Coffee ring",
    "stain, cup, writer",
    washed("watercolour, wash, ring", [
      {
        colour: "#6f4326",
        outline: `${round(200, 200, 160)}M52 200a148 148 0 0 0 296 0a148 148 0 0 0 -296 0Z${drops(200, 200, 166, 190, 7, 3, 5)}`,
        flow: ["#aaaaaa", "#333333", "#888888"],
        rough: 1.6,
        load: 1.2,
        edge: 1,
      },
    ]),
  ],
  [
    "Painted heart",
    "love, romance, valentine",
    washed("watercolour, wash, heart", [
      {
        colour: "#d2405c",
        outline:
          "M200 350C30 240 20 90 110 68C160 56 190 90 200 128C210 90 240 56 290 68C380 90 370 240 200 350Z",
        flow: ["#666666", "#dddddd"],
        rough: 5,
      },
      { colour: "#e98a6a", outline: round(134, 150, 56), flow: ["#777777", "#222222"], soft: 6, edge: 0.1 },
    ]),
  ],
  [
    "Stardust",
    "glitter, magic, sparkle",
    washed("watercolour, wash, gold", [
      {
        colour: "#d99a2e",
        outline:
          upTo(16)
            .map((place) => {
              // Steps of 2.4 radians, about 137 degrees, and 10 further out each time make a
              // spiral from 30 to 180 in which neighbours lie well apart.
              const [angle, far] = [place * 2.4, 30 + place * 10];
              // Multiples of 3 become stars, six of the sixteen, and the rest sparkles. Both take
              // a middle and a radius, here from 26 down to 12.5.
              return (place % 3 ? sparkle : star)(
                200 + Math.cos(angle) * far,
                200 + Math.sin(angle) * far,
                26 - place * 0.9,
              );
            })
            .join("") + drops(200, 200, 0, 190, 70, 8, 5),
        rough: 2,
        flow: ["#cccccc", "#777777"],
      },
    ]),
  ],
  [
    "Rainbow wash",
    "pride, colours, arch",
    washed(
      "watercolour, wash, rainbow",
      ["#c8404c", "#e58a3c", "#ecc04a", "#5f9f6a", "#4a7fb8", "#7a5aa8"].map((colour, place) => {
        // An arch is 18 wide and lies 21 further in than the one before, which leaves 3 between
        // colours. There is room for eight: a ninth would have an inner radius of 166 - 168 = -2.
        const [outer, inner] = [184 - place * 21, 166 - place * 21];
        return {
          colour,
          outline: `M${200 - outer} 300A${outer} ${outer} 0 0 1 ${200 + outer} 300H${200 + inner}A${inner} ${inner} 0 0 0 ${200 - inner} 300Z`,
          flow: ["#999999", "#666666", "#bbbbbb"],
          rough: 4,
        };
      }),
    ),
  ],
  [
    "Hills in mist",
    "fog, mountains, border, forest",
    washed(
      "watercolour, wash, landscape",
      (
        [
          [
            "#a9b6cc",
            "M6 96C50 60 84 70 120 44C150 24 176 50 206 66C250 88 270 52 306 40C340 30 366 60 394 74V196H6Z",
            40,
            170,
          ],
          [
            "#7288a6",
            "M6 150C46 128 70 140 110 116C150 94 180 118 220 132C262 146 300 110 340 104C366 100 380 112 394 118V230H6Z",
            100,
            216,
          ],
          ["#43607f", `M6 196${pines(6, 394, 190, 26, 26)}V262H6Z`, 150, 262],
        ] as const
      ).map(([colour, outline, top, foot], place) => ({
        colour,
        outline,
        flow: ["#ffffff", "#999999", "#1c1c1c", "#000000"],
        from: [0, top] as const,
        to: [0, foot] as const,
        rough: 2,
        edge: 0.25,
        load: 1.25,
        seed: 3 + place * 4,
      })),
      [400, 270],
    ),
  ],
]);
