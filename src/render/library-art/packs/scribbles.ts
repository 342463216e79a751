/*
 * Makes hand-drawn accents: underlines, arrows, rings, marks and dry paint. Most rows give strokes
 * a tool, a colour, a width and lists of points; each list becomes one tapering filled shape.
 * ring, rays and spots compute such lists, while brushed reuses a whole subject and swipe builds
 * paint from single bristles. Coordinates are centred on 0 0, with y growing downwards.
 */
import { chance, sparkle, upTo } from "../../../design/templates/forms.ts";
import { type Art, drawn } from "../art.ts";
import { pack } from "../pack.ts";
import type { Mark } from "../pens/marks.ts";
import { blade, type Side, through } from "../subjects/botanical-outlines.ts";
import { type SubjectName, subjects } from "../subjects/index.ts";
import type { Subject } from "../subjects/subject.ts";
import { brushAndInk, crayon } from "../surfaces/strokes.ts";

/**
 * Matches the surface functions brushAndInk and crayon, so strokes can take either one as an
 * argument.
 */
type Tool = (marks: readonly Mark[], scale: number) => OffscreenCanvas;

/** Pressed down at once, lifted slowly */
const pressed =
  (width: number): Side =>
  (along) =>
    (width / 2) *
    Math.min(1, along * 14 + 0.35) *
    (1 - 0.6 * along ** 5) *
    (0.9 + 0.1 * Math.sin(along * 19));

/** Strokes through points around 0 0 */
const strokes = (words: string, tool: Tool, colour: string, width: number, ...ways: readonly string[]): Art =>
  drawn(tool, `${words}, scribble, accent`, (pen) => {
    // pressed gives half the width for each side. It starts at about a third, is full after some
    // 5% of the way and thins to 40% at the end, with a slight waver throughout.
    for (const way of ways) pen.fill(blade(through(way), pressed(width), pressed(width), 0, 0, 64), colour);
  });

/** A drawing of several strokes, in its own colours */
const brushed = (name: SubjectName): Art => {
  // The subject draws in its own colours here; to recolour one of these scribbles, change the
  // subject.
  const { words, colours, draw } = subjects[name] as Subject;
  return drawn(brushAndInk, [...words, "scribble"].join(", "), (pen) => draw(pen, colours));
};

/** A broad brush that runs dry: each bristle leaves a line of its own, with more and more gaps. */
const swipe = (colour: string, wide: number, seed: number): Art =>
  drawn(brushAndInk, "dry brush, scribble, accent", (pen) => {
    // Bristles take their numbers from this one sequence in turn. An added or removed call to
    // random changes the look of everything drawn after it.
    const random = chance(seed);
    // One bristle for every 2.4 units: a width of 92 gives 38. There must be at least two, because
    // rim divides by the count less one.
    const bristles = Math.round(wide / 2.4);
    for (const bristle of upTo(bristles)) {
      // 0 in the middle of the brush and 1 at its two outer bristles.
      const rim = Math.abs(bristle / (bristles - 1) - 0.5) * 2;
      // Keeps a bristle on its own track: its place in the brush, an upward bow of 12 that peaks
      // at x 0, and a slight climb to the right.
      const height = (x: number): number =>
        bristle * 2.4 - wide / 2 - 12 * Math.sin(((x + 190) / 380) * Math.PI) - x * 0.03;
      // The cube keeps most ends close together and lets a few bristles give out early: a throw of
      // 0.5 costs 16 units, one near 1 almost 130.
      const end = 188 - 16 * rim - 130 * random() ** 3;
      let x = -186 + 10 * rim + 22 * random() ** 2;
      // A remainder of 6 units or less is dropped, as it would only leave a dab.
      while (x < end - 6) {
        // Stretches grow shorter to the right as the paint runs out: the random part can reach
        // about 360 at the start but only some 70 near x 180.
        const to = Math.min(end, x + 50 + 330 * random() * (1.1 - (x + 190) / 420));
        // A quadratic curve passes its halfway point at a quarter of each end plus half the
        // control point. Doubling the middle height and taking off the mean of the ends therefore
        // puts the curve exactly on the track.
        const middle = (x + to) / 2;
        pen.line(
          `M${x} ${height(x)}Q${middle} ${2 * height(middle) - (height(x) + height(to)) / 2} ${to} ${height(to)}`,
          colour,
          2.2 + 1.6 * random(),
        );
        // Gaps widen to the right and towards the rim. The fixed 2 units also guarantee that x
        // moves on, so the loop ends.
        x = to + 2 + 34 * random() ** 2 * ((x + 190) / 380 + 0.3 * rim);
      }
    }
  });

/**
 * Writes points in the form that strokes expects: x and y parted by a space, points by a comma.
 */
const spots = (count: number, at: (place: number) => readonly [number, number]): string =>
  upTo(count)
    .map((place) =>
      at(place)
        .map((value) => value.toFixed(1))
        .join(" "),
    )
    .join(", ");

/**
 * Lays 14 points to a turn: 1.9 turns give 27 points. The drift widens the radius with each point,
 * so a second lap runs beside the first instead of on top of it.
 */
const ring = (radius: number, turns: number, drift: number, squash = 1): string =>
  spots(Math.round(turns * 14), (place) => {
    const angle = (place / 14) * 2 * Math.PI - 2.2;
    // The waver of 4 units does not repeat after 14 points, which keeps the laps from being copies
    // of each other.
    const far = radius + drift * place + 4 * Math.sin(place * 1.7);
    return [Math.cos(angle) * far, Math.sin(angle) * far * squash];
  });

/**
 * Every second ray is a fifth shorter, 148.8 instead of 186. Use an even count, or two long rays
 * meet where the circle closes.
 */
const rays = (from: number, to: number, count: number): readonly string[] =>
  upTo(count).map((place) => {
    const angle = (place / count) * 2 * Math.PI;
    const far = place % 2 ? to * 0.8 : to;
    // The middle point is turned by 0.02 radians, which bends the ray a little.
    return `${Math.cos(angle) * from} ${Math.sin(angle) * from}, ${Math.cos(angle + 0.02) * ((from + far) / 2)} ${Math.sin(angle + 0.02) * ((from + far) / 2)}, ${Math.cos(angle) * far} ${Math.sin(angle) * far}`;
  });

/**
 * In the rows that call strokes, each string of points is a stroke of its own with its own taper.
 * Where a line should look continuous, as in the crown and the star, the next string starts at the
 * point where the last one ended.
 */
export const scribbles = pack("Scribbles", "Scribbles & accents", [
  [
    "Coral underline",
    "line, emphasis, title",
    strokes(
      "brush",
      brushAndInk,
      "#e8604c",
      17,
      "-186 -14, -80 -28, 40 -26, 186 -34",
      "186 -32, 90 -14, -10 0, -122 14",
      "-120 15, -40 8, 30 12, 96 24",
    ),
  ],
  ["Scribbled underline", "line, emphasis, title", brushed("scribbledLine")],
  [
    "Circled word",
    "oval, marker, highlight",
    strokes("brush", brushAndInk, "#d8434a", 12, ring(166, 1.9, 0.8, 0.5)),
  ],
  ["Chalk circle", "round, ring, school", strokes("crayon", crayon, "#d9a43c", 15, ring(166, 2.1, 0.3))],
  [
    "Curly arrow",
    "pointer, this way, loop",
    strokes(
      "brush",
      brushAndInk,
      "#4a6fc4",
      11,
      "-170 70, -110 -30, -30 -70, 30 -20, -10 40, -60 0, 0 -70, 90 -60, 168 10",
      "172 14, 142 14, 108 4",
      "170 16, 168 -16, 156 -48",
    ),
  ],
  [
    "Bold arrow",
    "pointer, direction, right",
    strokes(
      "crayon",
      crayon,
      "#e07a2c",
      26,
      "-180 8, -60 -6, 60 4, 170 -2",
      "96 -84, 140 -44, 180 -2",
      "182 -2, 142 44, 100 86",
    ),
  ],
  [
    "Doodled crown",
    "queen, king, winner",
    strokes(
      "brush",
      brushAndInk,
      "#e0a52c",
      17,
      "-130 110, -150 20, -172 -82",
      "-172 -82, -126 -30, -84 8",
      "-84 8, -50 -60, -4 -136",
      "-4 -136, 44 -62, 84 6",
      "84 6, 128 -32, 174 -86",
      "174 -86, 152 20, 132 112",
      "-134 108, -40 122, 50 122, 134 108",
      "-122 140, -40 152, 50 150, 124 138",
      "-178 -108, -168 -104, -172 -96",
      "-6 -164, 4 -160, -2 -152",
      "174 -112, 184 -108, 178 -100",
    ),
  ],
  [
    "Wavy line",
    "waves, water, divider",
    strokes(
      "crayon",
      crayon,
      "#4f9ab8",
      16,
      spots(25, (place) => [(place - 12) * 15.5, Math.sin(place * 1.05) * 22]),
    ),
  ],
  [
    "Spiral",
    "dizzy, hypnosis, curl",
    strokes(
      "brush",
      brushAndInk,
      "#8a5ac0",
      12,
      spots(54, (place) => [
        Math.cos(place * 0.42) * (6 + place * 3.1),
        Math.sin(place * 0.42) * (6 + place * 3.1),
      ]),
    ),
  ],
  [
    "Crossed out",
    "wrong, cancel, x",
    strokes(
      "crayon",
      crayon,
      "#d23a3c",
      34,
      "-150 -140, -50 -50, 60 62, 158 146",
      "-132 -152, -20 -44, 80 56, 168 122",
      "146 -152, 44 -50, -56 52, -156 140",
      "160 -134, 60 -34, -40 66, -132 156",
    ),
  ],
  [
    "Tick",
    "check, done, yes",
    strokes("brush", brushAndInk, "#4a9a5a", 30, "-160 10, -106 66, -64 116, 10 -10, 90 -90, 172 -146"),
  ],
  [
    "Beaming rays",
    "shine, surprise, sun",
    strokes("brush", brushAndInk, "#ec9a34", 15, ...rays(96, 186, 16)),
  ],
  ["Loops with a heart", "underline, love, pen", brushed("loopedLine")],
  [
    "Exclamation marks",
    "shout, surprise, comic",
    drawn(brushAndInk, "brush, scribble, accent", (pen) => {
      // x places the mark, top is its upper edge and lean shifts its foot sideways. The outer two
      // lean towards the middle one at the bottom.
      for (const [x, top, lean] of [
        [-104, -150, 16],
        [2, -180, 0],
        [110, -148, -18],
      ] as const) {
        // The sides take half the lean midway and all of it at the foot, so the mark slants
        // without a kink.
        pen.fill(
          `M${x - 24} ${top + 6}C${x - 8} ${top - 6} ${x + 14} ${top - 4} ${x + 26} ${top + 8}C${x + 24 + lean * 0.5} -60 ${x + 16 + lean} 10 ${x + 11 + lean} 66C${x + 4 + lean} 74 ${x - 6 + lean} 74 ${x - 11 + lean} 68C${x - 14 + lean} 0 ${x - 22 + lean * 0.5} -70 ${x - 24} ${top + 6}Z`,
          "#e2503f",
        );
        // The dot lies further down, so it takes 1.3 times the lean to stay in line: for the left
        // mark, -104 + 20.8 gives -83.2.
        pen.disc(x + lean * 1.3, 122, 20, "#e2503f");
      }
    }),
  ],
  [
    "Drawn heart",
    "love, romance, outline",
    strokes(
      "crayon",
      crayon,
      "#d83a5c",
      20,
      "4 -86, -40 -146, -118 -140, -150 -70, -110 20, -40 96, 4 148",
      "2 -84, 48 -148, 126 -138, 150 -66, 110 22, 50 92, 0 152",
    ),
  ],
  [
    "Drawn star",
    "five points, school, outline",
    strokes(
      "brush",
      brushAndInk,
      "#e6ac30",
      13,
      "-106 150, -74 60, -36 -50, 2 -164",
      "2 -164, 38 -50, 72 52, 104 152",
      "104 152, 20 88, -80 14, -168 -42",
      "-168 -42, -40 -40, 60 -42, 168 -40",
      "168 -40, 80 22, -20 92, -106 150",
    ),
  ],
  ["Paint swipe", "dry brush, banner, teal", swipe("#2f8a88", 92, 5)],
  ["Red paint swipe", "dry brush, banner, bold", swipe("#d2402f", 126, 12)],
  [
    "Highlighter",
    "marker, yellow, study",
    drawn("flat", "highlighter, scribble, accent", (pen) => {
      // Slightly see-through, as marker ink is; the second shape lies over its upper edge and
      // deepens the colour there.
      pen.fill("M-188 -34L184 -42L190 -6L186 34L-180 42L-190 8Z", "#f8e04a", { opacity: 0.87 });
      pen.fill("M-188 -34L184 -42L186 -30L-186 -20Z", "#f0d030", { opacity: 0.53 });
    }),
  ],
  [
    "Twinkles",
    "glitter, magic, clean",
    drawn(brushAndInk, "sparkle, scribble, accent", (pen) => {
      pen.fill(sparkle(-20, 10, 150), "#e9ac3a");
      pen.fill(sparkle(122, -112, 66), "#e9ac3a");
      pen.fill(sparkle(116, 120, 48), "#e9ac3a");
    }),
  ],
  ["Three arrows", "pointer, this way, loop", brushed("drawnArrows")],
]);
