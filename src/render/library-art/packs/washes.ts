import { chance, sparkle, star, upTo } from "../../../design/templates/forms.ts";
import { pack } from "../pack.ts";
import { round, type WetShape, washed } from "../surfaces/washes.ts";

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
  const parts = upTo(7).map((place) => {
    const far = place ? core * 0.42 : 0;
    return round(
      x + Math.cos(place * 1.05) * far,
      y + Math.sin(place * 1.05) * far,
      core * (0.62 + random() * 0.2),
    );
  });
  for (const place of upTo(tongues)) {
    const angle = ((place + (random() - 0.5) * 0.8) / tongues) * 2 * Math.PI;
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
    const at = (along: number, across: number): string =>
      `${(x + cos * along - sin * across).toFixed(1)} ${(y + sin * along + cos * across).toFixed(1)}`;
    const far = core + (reach - core) * (0.03 + 0.66 * random() ** 3);
    const end = 1.8 + core * 0.075 * random();
    const foot = core * (0.2 + 0.22 * random());
    const neck = core * 0.98 + (far - core) * 0.12;
    parts.push(
      `M${at(core * 0.7, -foot)}Q${at(neck, -end * 0.5)} ${at(far, -end * 0.7)}L${at(far, end * 0.7)}Q${at(neck, end * 0.5)} ${at(core * 0.7, foot)}Z`,
      round(x + cos * far, y + sin * far, end),
    );
    let gone = far + end;
    for (const size of [end * 1.1, end * 0.7, end * 0.5, end * 0.36]) {
      gone += size * (2 + 5 * random());
      if (gone < reach && random() < 0.75)
        parts.push(round(x + cos * gone, y + sin * gone, Math.max(1.3, size)));
    }
  }
  return parts.join("");
}

/** A broad brush, drawn once from left to right; its bristles leave both ends uneven. */
const stroke = (() => {
  const random = chance(23);
  const right = upTo(13).map(
    (place) => `${372 + random() * 24 - Math.abs(place - 6) * 2} ${118 + place * 8}`,
  );
  const left = upTo(11).map((place) => `${8 + random() * 26} ${236 - place * 9}`);
  return `M20 148C100 122 220 126 ${right.join("L")}C290 216 130 250 ${left.join("L")}Z`;
})();
const sky = "M24 96C130 74 270 84 376 92L382 160L370 230L380 300C262 322 132 312 28 306L18 240L30 170Z";

export const washes = pack("Washes", "Washes & splashes", [
  [
    "Lilac moon",
    "moon, circle, background",
    washed("watercolour, wash, purple", moon(["#8a8fd0", "#cf8db4"])),
  ],
  ["Harvest moon", "moon, circle, autumn", washed("watercolour, wash, orange", moon(["#e8a24a", "#d9624f"]))],
  ["Sea-green moon", "moon, circle, ocean", washed("watercolour, wash, teal", moon(["#4f9c94", "#2f5f8a"]))],
  [
    "Slate moon",
    "moon, circle, night",
    washed("watercolour, wash, blue", [
      {
        colour: "#4a5276",
        outline: round(200, 200, 176),
        flow: ["#ffffff", "#777777", "#cccccc"],
        load: 1.2,
        rough: 5,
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
        colour: "#27306a",
        outline: sky,
        seed: 4,
        flow: ["#ffffff", "#999999", "#dddddd"],
        from: [0, 90],
        to: [0, 310],
        load: 1.3,
      },
      {
        colour: "#3fb08c",
        outline:
          "M30 250C90 120 130 240 190 130C250 70 290 220 372 110L374 200C300 280 250 160 200 220C150 280 100 210 30 290Z",
        flow: ["#555555", "#aaaaaa", "#555555"],
        soft: 7,
        edge: 0.1,
        hides: 0.72,
      },
    ]),
  ],
  [
    "Sea and foam",
    "ocean, waves, beach",
    washed("watercolour, wash, water", [
      {
        colour: "#2f7f9c",
        outline:
          "M20 130C90 96 130 152 200 124C270 98 320 150 382 118L376 280C300 306 240 262 176 292C120 316 70 282 24 300Z",
        flow: ["#444444", "#cccccc", "#888888"],
        from: [0, 110],
        to: [0, 300],
      },
      {
        colour: "#4fb0a0",
        outline:
          "M24 220C90 190 150 240 220 208C290 184 330 226 378 200L376 280C300 306 240 262 176 292C120 316 70 282 24 300Z",
        flow: ["#777777", "#999999"],
      },
    ]),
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
              const [angle, far] = [place * 2.4, 30 + place * 10];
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
    "Corner of mist",
    "fog, border, soft",
    washed("watercolour, wash, grey blue", [
      {
        colour: "#6f87a8",
        outline:
          "M8 8H392C380 70 320 60 290 110C250 150 200 120 170 180C150 240 90 220 70 290C60 340 40 380 8 392Z",
        flow: ["#dddddd", "#777777", "#4a4a4a"],
        to: [260, 260],
        rough: 10,
        edge: 0.35,
      },
      {
        colour: "#a88ab4",
        outline: "M8 8H300C290 60 220 60 190 110C150 140 120 150 90 200C70 250 40 260 8 300Z",
        flow: ["#999999", "#444444", "#222222"],
        to: [220, 220],
        rough: 10,
        edge: 0.3,
      },
    ]),
  ],
]);
