/*
 * Describes titles as lists of parts and places them in an existing project. `insertTitle` asks a
 * template for its parts, worked out from the project's frame size and rate, finds a free video
 * track for each layer from the bottom up, and then makes the clips there, shifted to the wanted
 * frame. Parts are therefore written as if the title began at frame 0. Letter sizes in the flat
 * titles are shares of the frame, so one recipe fits wide and upright projects.
 */
import { makeKeyframe } from "../evaluation/keyframes.ts";
import { findFreeTrack } from "../operations/changes.ts";
import type { Placed } from "../operations/placing.ts";
import { createTitle3D, defaultShape, defaultSolid } from "../records/contents.ts";
import type { KivoProject } from "../records/project.ts";
import {
  atPosition,
  clipOfPart,
  layersOf,
  makeTemplatePart as part,
  type TemplatePart,
  makeTextPart as text,
  textPart,
} from "./parts.ts";

export type TitleGroup = "Titles" | "Lower thirds" | "Social" | "Callouts" | "3D";

/** Sizes follow the frame, times the frame rate: `rate` frames are a second. */
export interface TitleTemplate {
  readonly id: string;
  readonly name: string;
  readonly group: TitleGroup;
  /**
   * Gives starts and lengths in frames, and positions in pixels from the middle, with y growing
   * downwards. `rate` needn't be whole: at 29.97, 4 * rate is 119.88. At least one part is needed,
   * or `insertTitle` has no span to look for.
   */
  parts(width: number, height: number, rate: number): readonly TemplatePart[];
}

const { round, min } = Math;

/** What sizes are parts of: the height, or less where a frame is too narrow for a title `wide` times as wide. */
const sizeOf = (width: number, height: number, wide: number): number => min(height, (0.88 * width) / wide);

const faded = { animIn: "fade", animOut: "fade" };

/** Lower thirds begin at this part of the width, left of the middle. However long the words, they stay there. */
const leftEdge = 0.43;
/**
 * The box is centred and 0.86 of the width wide, so its left side lies at -0.43 × width: in a
 * frame of 1920, that is 825.6 left of the middle and 134.4 from the edge. `as const` keeps
 * `align` the literal “left” and not just a string.
 */
const fromLeft = (width: number) => ({ align: "left", boxWidth: 2 * leftEdge * width }) as const;

/**
 * Parts of one title on the same layer must not overlap in time, as they share a track. Where a
 * late start is taken off the length, as with 6 and 4 * rate - 6, the part ends with the others.
 * An animInLen of 16 is 16 frames at any rate: 0.67 seconds at 24, 0.27 at 60.
 */
export const TITLES: readonly TitleTemplate[] = [
  {
    id: "big",
    name: "Big title",
    group: "Titles",
    parts: (width, height, rate) => {
      // At 1920 × 1080 the height is the smaller value, so the letters are round(0.13 × 1080) =
      // 140. At 1080 × 1920 the width decides: 0.88 × 1080 / 1.1 = 864, and the letters shrink to
      // 112. Longer words need a larger third argument, or they may outgrow a narrow frame.
      const size = sizeOf(width, height, 1.1);
      return [
        text(0, 0, 4 * rate, {
          text: "ONE LAST PAGE",
          size: round(0.13 * size),
          weight: 900,
          tracking: 40,
          animIn: "slideUp",
          animOut: "fade",
          animInLen: 16,
        }),
      ];
    },
  },
  {
    id: "fadeserif",
    name: "Elegant serif",
    group: "Titles",
    parts: (width, height, rate) => {
      const size = sizeOf(width, height, 0.6);
      return [
        text(0, 0, 4 * rate, {
          text: "Chapter One",
          font: "Playfair Display",
          weight: 700,
          italic: true,
          size: round(0.1 * size),
          ...faded,
          animInLen: 24,
          animOutLen: 18,
        }),
        text(1, 6, 4 * rate - 6, {
          text: "THE LIGHTHOUSE",
          size: round(0.028 * size),
          weight: 600,
          tracking: 400,
          color: "#d9d2e7",
          ...faded,
          animInLen: 20,
          y: 0.09 * size,
        }),
      ];
    },
  },
  {
    id: "typewriter",
    name: "Typewriter",
    group: "Titles",
    parts: (width, height, rate) => {
      const size = sizeOf(width, height, 0.86);
      return [
        text(0, 0, 5 * rate, {
          text: "It began with a letter…",
          font: "Courier Prime",
          weight: 400,
          size: round(0.06 * size),
          animIn: "typewriter",
          animInLen: 2 * rate,
          animOut: "typeBack",
          animOutLen: rate,
        }),
      ];
    },
  },
  {
    id: "chapter",
    name: "Chapter card",
    group: "Titles",
    // The tests spell out this card's starts of 0, 4 and 10, its total length and its names, so a
    // change here has to be made there too.
    parts: (width, height, rate) => {
      const size = sizeOf(width, height, 0.55);
      return [
        part("solid", 0, 0, 4 * rate, {
          solid: defaultSolid("#0e0c12"),
          name: "Background",
          fadeIn: 8,
          fadeOut: 8,
        }),
        text(1, 4, 4 * rate - 4, {
          text: "01",
          font: "Inter",
          weight: 300,
          size: round(0.22 * size),
          color: "#b9a2ff",
          ...faded,
          y: -0.08 * size,
        }),
        text(2, 10, 4 * rate - 10, {
          text: "THE HOLLOW SEA",
          size: round(0.04 * size),
          weight: 700,
          tracking: 300,
          animIn: "slideUp",
          animOut: "fade",
          y: 0.1 * size,
        }),
      ];
    },
  },
  {
    id: "quote",
    name: "Quote card",
    group: "Titles",
    parts: (width, height, rate) => {
      const size = sizeOf(width, height, 0.8);
      return [
        text(0, 0, 6 * rate, {
          text: "“There is no enjoyment\nlike reading!”",
          font: "Playfair Display",
          weight: 700,
          italic: true,
          size: round(0.075 * size),
          lineHeight: 1.15,
          ...faded,
          animInLen: 20,
        }),
        text(1, 12, 6 * rate - 12, {
          text: "— JANE AUSTEN",
          size: round(0.026 * size),
          weight: 600,
          tracking: 200,
          color: "#ff9ec7",
          ...faded,
          y: 0.17 * size,
        }),
      ];
    },
  },
  {
    id: "credits",
    name: "Credits roll",
    group: "Titles",
    parts: (width, height, rate) => {
      // The block has 13 lines, blank ones included, each 1.5 × 0.045 of `size` high: about 0.88 ×
      // size in all, 0.44 to either side of its middle, just under the 0.45 used for the start.
      // One more two-line entry would make 16 lines and 0.54, and its top would already be in the
      // frame at the first key.
      const size = sizeOf(width, height, 0.56);
      // From below the frame until they have left it above
      const [from, to] = [0.5 * height + 0.45 * size, -0.5 * height - 0.55 * size];
      // Keys are clip fields, which `text` doesn't take, so the part is put together from `part`
      // and `textPart`. At 1080 high and 30 a second, y runs from 1026 to -1134, which is 2160
      // pixels in 360 frames.
      return [
        part("text", 0, 0, 12 * rate, {
          ...textPart({
            text: [
              "WRITTEN BY\nMara Ellingsen",
              "EDITED BY\nTobias Fenn",
              "COVER DESIGN\nImogen Vale",
              "MUSIC\nThe Paper Owls",
              "Made with Vemble’s Kivo",
            ].join("\n\n"),
            size: round(0.045 * size),
            weight: 600,
            lineHeight: 1.5,
            align: "center",
          }),
          keys: { y: [makeKeyframe(0, from), makeKeyframe(12 * rate, to)] },
        }),
      ];
    },
  },
  {
    id: "lt-clean",
    name: "Clean",
    group: "Lower thirds",
    parts: (width, height, rate) => {
      const size = sizeOf(width, height, 0.5);
      // The height sets where the two lines stand, `size` the gap between them: 324 and 324 + 86.4
      // at 1920 × 1080. In a narrow frame the gap shrinks along with the letters, so the lines
      // don't drift apart.
      return [
        text(0, 0, 5 * rate, {
          text: "Imogen Vale",
          ...fromLeft(width),
          size: round(0.05 * size),
          weight: 800,
          animIn: "slideUp",
          animOut: "fade",
          bgColor: "rgba(10,9,14,.78)",
          bgPad: round(0.02 * size),
          bgRadius: 10,
          y: 0.3 * height,
        }),
        text(1, 6, 5 * rate - 6, {
          text: "Author · Quiet Mysteries",
          ...fromLeft(width),
          size: round(0.028 * size),
          weight: 500,
          color: "#d9d2e7",
          ...faded,
          y: 0.3 * height + 0.08 * size,
        }),
      ];
    },
  },
  {
    id: "lt-bar",
    name: "Colour bar",
    group: "Lower thirds",
    parts: (width, height, rate) => {
      const size = sizeOf(width, height, 0.64);
      const long = 0.6 * size;
      // Shapes are placed by their middle, so half the bar's length is added to the left edge. At
      // 1920 × 1080 that is 324 - 825.6 = -501.6, and the bar's left side, 324 further left, is at
      // -825.6, where `fromLeft` begins its words.
      const middle = long / 2 - leftEdge * width;
      // The words start 6 frames after the bar and end 4 before it. Their box has the same middle
      // and is 0.08 × size shorter, which leaves 0.04 × size of the bar free at both ends.
      return [
        part("shape", 0, 0, 5 * rate, {
          shape: { ...defaultShape("rect"), w: long, h: 0.11 * size, fill: "#b9a2ff", radius: 6 },
          name: "Bar",
          // Comes from the left, and goes there again.
          anim: { in: "slideLeft", out: "slideRight", inLen: 12, outLen: 10 },
          ...atPosition(middle, 0.32 * height),
        }),
        text(1, 6, 5 * rate - 10, {
          text: "JONAS WREN",
          align: "left",
          boxWidth: long - 0.08 * size,
          size: round(0.045 * size),
          weight: 900,
          color: "#120f1a",
          tracking: 60,
          animIn: "trackIn",
          animOut: "fade",
          x: middle,
          y: 0.32 * height - 0.005 * size,
        }),
      ];
    },
  },
  {
    id: "lt-line",
    name: "Minimal line",
    group: "Lower thirds",
    parts: (width, height, rate) => {
      const size = sizeOf(width, height, 0.5);
      // Both the length of the line and, halved, part of its x; the two must agree for the line to
      // begin where the words do.
      const long = 0.4 * size;
      return [
        part("shape", 0, 0, 5 * rate, {
          shape: {
            ...defaultShape("line"),
            w: long,
            h: 4,
            stroke: "#ff9ec7",
            strokeWidth: 4,
            drawIn: 14,
            drawOut: 10,
          },
          name: "Line",
          ...atPosition(long / 2 - leftEdge * width, 0.36 * height),
        }),
        text(1, 8, 5 * rate - 8, {
          text: "Clara Whitlock",
          ...fromLeft(width),
          size: round(0.05 * size),
          weight: 700,
          animIn: "reveal",
          animOut: "fade",
          animInLen: 16,
          y: 0.36 * height - 0.045 * size,
        }),
        text(2, 12, 5 * rate - 12, {
          text: "Illustrator",
          ...fromLeft(width),
          size: round(0.026 * size),
          weight: 500,
          color: "#cfc6e0",
          ...faded,
          y: 0.36 * height + 0.03 * size,
        }),
      ];
    },
  },
  {
    id: "caption",
    name: "Caption box",
    group: "Social",
    // The smaller side sets the letters, so they are 76 both at 1920 × 1080 and at 1080 × 1920,
    // while y follows the height: 324 in one and 576 in the other.
    parts: (width, height, rate) => [
      text(0, 0, 3 * rate, {
        text: "wait for the ending…",
        size: round(0.07 * min(width, height)),
        weight: 800,
        bgColor: "#ffffff",
        color: "#111111",
        bgPad: 18,
        bgRadius: 14,
        ...faded,
        y: 0.3 * height,
      }),
    ],
  },
  {
    id: "hook",
    name: "Reel hook",
    group: "Social",
    parts: (width, height, rate) => [
      text(0, 0, 3 * rate, {
        text: "DON’T READ\nTHIS AT NIGHT",
        size: round(0.11 * min(width, height)),
        weight: 900,
        strokeColor: "#000000",
        strokeWidth: 8,
        animIn: "wordPop",
        animOut: "fade",
        animInLen: 14,
        y: -0.28 * height,
      }),
    ],
  },
  {
    id: "countdown",
    name: "Countdown 3·2·1",
    group: "Social",
    parts: (width, height, rate) => {
      const size = sizeOf(width, height, 0.55);
      // The index serves as the second: “3” starts at 0, “2” at rate and “1” at 2 * rate, each
      // ending where the next begins, so one layer holds all three. The ring is a single clip
      // whose drawIn is its full length, so it closes once over the whole count.
      return [
        ...["3", "2", "1"].map((digit, second) =>
          text(0, second * rate, rate, {
            text: digit,
            size: round(0.35 * size),
            weight: 900,
            animIn: "fade",
            animInLen: 4,
            animOut: "fade",
            animOutLen: 6,
          }),
        ),
        part("shape", 1, 0, 3 * rate, {
          shape: {
            ...defaultShape("ring"),
            w: 0.5 * size,
            h: 0.5 * size,
            stroke: "#b9a2ff",
            strokeWidth: 10,
            drawIn: 3 * rate,
          },
          name: "Ring",
        }),
      ];
    },
  },
  {
    id: "subscribe",
    name: "Subscribe button",
    group: "Social",
    parts: (width, height, rate) => {
      const size = sizeOf(width, height, 0.5);
      // Button and word are separate clips that both state 0.3 * height; moving one means moving
      // the other. The word needs the higher layer, or the button would cover it.
      return [
        part("shape", 0, 0, 4 * rate, {
          shape: { ...defaultShape("rect"), w: 0.38 * size, h: 0.1 * size, fill: "#ff3b4e", radius: 999 },
          name: "Button",
          anim: { in: "pop", out: "fade", inLen: 12, outLen: 8 },
          ...atPosition(0, 0.3 * height),
        }),
        text(1, 4, 4 * rate - 4, {
          text: "SUBSCRIBE",
          size: round(0.042 * size),
          weight: 900,
          tracking: 80,
          ...faded,
          y: 0.3 * height,
        }),
      ];
    },
  },
  {
    id: "callout",
    name: "Arrow callout",
    group: "Callouts",
    parts: (width, height, rate) => {
      const size = sizeOf(width, height, 0.6);
      return [
        part("shape", 0, 0, 4 * rate, {
          shape: {
            ...defaultShape("arrow"),
            w: 0.28 * size,
            h: 0.06 * size,
            stroke: "#ffd98a",
            strokeWidth: 7,
            drawIn: 14,
            drawOut: 8,
          },
          name: "Arrow",
          transform: { x: 0.12 * size, y: 0, rotation: -20 },
        }),
        text(1, 10, 4 * rate - 10, {
          text: "this one!",
          font: "Caveat",
          weight: 700,
          size: round(0.07 * size),
          color: "#ffd98a",
          ...faded,
          x: -0.16 * size,
          y: 0.045 * size,
        }),
      ];
    },
  },
  {
    id: "scribble",
    name: "Scribble circle",
    group: "Callouts",
    parts: (width, height, rate) => {
      const size = sizeOf(width, height, 0.5);
      return [
        part("shape", 0, 0, 3 * rate, {
          shape: {
            ...defaultShape("scribble"),
            w: 0.44 * size,
            h: 0.2 * size,
            stroke: "#ff5a6e",
            strokeWidth: 8,
            drawIn: 16,
          },
          name: "Scribble",
        }),
      ];
    },
  },
  {
    id: "location",
    name: "Location tag",
    group: "Callouts",
    parts: (width, height, rate) => [
      text(0, 0, 4 * rate, {
        text: "📍  BERGEN, NORWAY",
        ...fromLeft(width),
        size: round(0.035 * sizeOf(width, height, 0.56)),
        weight: 700,
        tracking: 120,
        bgColor: "rgba(0,0,0,.55)",
        bgPad: 16,
        bgRadius: 999,
        animIn: "slideUp",
        animOut: "fade",
        y: -0.38 * height,
      }),
    ],
  },
  {
    id: "neon",
    name: "Neon sign",
    group: "Titles",
    parts: (width, height, rate) => {
      const size = sizeOf(width, height, 0.8);
      // Effects belong to the clip, as keys do, so the text goes through `textPart` here and not
      // through `text`.
      return [
        part("text", 0, 0, 4 * rate, {
          ...textPart({
            text: "OPEN LATE",
            font: "Righteous",
            size: round(0.14 * size),
            weight: 400,
            color: "#ffd1ec",
            animIn: "glitch",
            animOut: "fade",
          }),
          effects: [
            {
              id: "glow1",
              type: "glow",
              enabled: true,
              params: { threshold: 0.2, intensity: 1.8, radius: 30, color: 0xff3fae },
            },
          ],
        }),
      ];
    },
  },
  {
    id: "gold3d",
    name: "Gold 3D title",
    group: "3D",
    // Nothing here depends on the frame's width or height; only the length follows the project.
    parts: (_width, _height, rate) => [
      part("title3d", 0, 0, 5 * rate, {
        // Turns so far that it can be read to the end.
        title3d: { ...createTitle3D(), spin: 8 },
        name: "Gold title",
        anim: { in: "zoomOut", out: "fade", inLen: 20, outLen: 12 },
      }),
    ],
  },
  {
    id: "chrome3d",
    name: "Chrome 3D title",
    group: "3D",
    parts: (_width, _height, rate) => [
      part("title3d", 0, 0, 5 * rate, {
        title3d: { ...createTitle3D("EMBERS"), material: "chrome", font: "impact", spin: 0, tilt: 12 },
        name: "Chrome title",
        anim: { in: "pop", out: "fade", inLen: 16, outLen: 12 },
      }),
    ],
  },
];

/**
 * Adds a template at a frame, on the target track or above all that would hide it there. Each layer goes above the
 * last one, on a track that is free for the whole template, and nothing is cut away.
 */
export function insertTitle(
  project: KivoProject,
  template: TitleTemplate,
  frame: number,
  target?: string,
): Placed {
  const parts = template.parts(project.width, project.height, project.fps);
  // The latest end among the parts, not the sum of their lengths: for the chapter card at 30 a
  // second, max(120, 4 + 116, 10 + 110) = 120. Each track is searched for this whole span, even if
  // its own clip starts later.
  const span = Math.max(...parts.map((each) => each.start + each.length));
  const tracks: string[] = [];
  let extended = project;
  while (tracks.length < layersOf(parts)) {
    // The target holds for the lowest layer alone; later layers asking for it too would want the
    // track that was just taken.
    const wanted = tracks.length ? undefined : target;
    // The new clips aren't in `extended` yet, so the search can't see that earlier layers need
    // their tracks. Passing the last track found is what sends the next layer above it; on the
    // first pass it is undefined.
    const found = findFreeTrack(extended, "video", frame, span, wanted, tracks.at(-1));
    // Carried into the next search, since a track that was just found may exist only in the
    // returned project.
    extended = found.project;
    tracks.push(found.track);
  }
  // `tracks` was filled from layer 0 upwards, so a layer's number is also its index. The clips
  // keep the order of the parts, and the returned ids follow it.
  const clips = parts.map((each) => clipOfPart(each, tracks[each.layer]!, frame));
  return {
    project: { ...extended, clips: [...extended.clips, ...clips] },
    ids: clips.map((clip) => clip.id),
  };
}
