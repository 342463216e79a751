import { colour, flag, list, needing, number, oneOf, record, text, tuple } from "../../base/field.ts";
import { degrees, point } from "./drawing-fields.ts";

const signed = number(-200, 200);
/** Pixels of the page, or of a photo that was blurred on a small copy */
const length = number(0, 2000);
/** Fractions of the picture; a stroke may begin beside it. */
const place = number(-2, 3);
const spot = needing(["x", "y"], record({ x: place, y: place }));
/** Gradients of a small photo may be drawn over all of the page, or they would turn when their ends moved apart. */
const far = number(-10_000, 10_000);
const end = needing(["x", "y"], record({ x: far, y: far }));
const extent = needing(["x", "y"], record({ x: number(0, 10_000), y: number(0, 10_000) }));

const curve = list(needing(["x", "y"], record({ x: number(0, 255), y: number(0, 255) })), 256);
const band = record({ h: number(-180, 180, 0), s: number(-100, 100, 0), l: number(-100, 100, 0) });
const wheel = record({ h: degrees, s: number(0, 100), l: number(-100, 100) });
const settings = Object.fromEntries(
  [
    "exposure",
    "contrast",
    "highlights",
    "shadows",
    "temperature",
    "tint",
    "saturation",
    "clarity",
    "texture",
    "dehaze",
    "sharpen",
  ].map((name) => [name, signed]),
);

const local = needing(
  ["kind"],
  record({
    id: text("local"),
    name: text(),
    kind: oneOf(["sky", "linear", "radial", "brush"]),
    on: flag(),
    invert: flag(),
    adj: record(settings, {}),
    from: end,
    to: end,
    centre: end,
    radius: extent,
    feather: number(0, 100),
    strokes: list(
      record({ points: list(spot, Infinity, []), size: number(0.0005, 2, 0.05), erase: flag() }),
      10_000,
    ),
  }),
);

/** "brightness", "contrast" and "saturation" are neutral at 100, all others at 0. */
const amounts = Object.fromEntries(
  [
    "exposure",
    "highlights",
    "shadows",
    "temperature",
    "tint",
    "vibrance",
    "blackPoint",
    "whites",
    "sharpen",
    "grayscale",
    "sepia",
    "clarity",
    "fade",
    "vignette",
    "grain",
    "texture",
    "dehaze",
    "denoise",
    "lookAmount",
  ].map((name) => [name, signed]),
);

export const adjustments = record({
  ...amounts,
  blur: length,
  brightness: number(0, 400),
  contrast: number(0, 400),
  saturation: number(0, 400),
  hue: degrees,
  curves: record({ rgb: curve, r: curve, g: curve, b: curve }),
  hsl: record(
    Object.fromEntries(
      ["red", "orange", "yellow", "green", "aqua", "blue", "purple", "magenta"].map((name) => [name, band]),
    ),
  ),
  look: text(),
  grade: record({
    shadows: wheel,
    mids: wheel,
    highlights: wheel,
    global: wheel,
    balance: number(-100, 100),
    blending: number(0, 100),
  }),
  locals: list(local, 100),
  wash: tuple(number(0, 255), number(0, 255), number(0, 255), number(0, 1)),
});

/** Percent of the picture */
const dab = needing(["x", "y"], record({ x: number(-100, 200), y: number(-100, 200) }));

const selected = needing(
  ["points"],
  record({ kind: oneOf(["poly"], "poly"), op: oneOf(["add", "subtract"], "add"), points: list(point) }),
);

export const retouch = list(
  record({
    id: text("retouch"),
    mode: oneOf(["clone", "heal"], "heal"),
    points: list(dab, Infinity, []),
    size: number(0.01, 100, 2),
    dx: number(-200, 200, 0),
    dy: number(-200, 200, 0),
    hardness: number(0, 1),
    within: needing(["shapes"], record({ shapes: list(selected, 1000), inverse: flag() })),
  }),
  10_000,
);

export const filters = list(
  needing(
    ["kind"],
    record({
      id: text("filter"),
      kind: text(),
      on: flag(),
      amount: number(0, 100, 100),
      size: length,
      angle: degrees,
      mode: text(),
      colours: list(colour("#000000"), 64),
      cube: text(),
      lutName: text(),
    }),
  ),
  100,
);
