import {
  always,
  colour,
  flag,
  list,
  needing,
  number,
  oneOf,
  orNull,
  record,
  text,
  whole,
} from "../../base/field.ts";

/** Percent of a box: far outside it is allowed, as long as numbers stay exact there. */
export const percent = number(-100_000, 100_000);
export const point = needing(["x", "y"], record({ x: percent, y: percent }));
export const share = number(0, 1);
export const degrees = number(-36_000, 36_000);
/** Lengths of type and strokes, in artboard pixels */
export const length = (fallback?: number) => number(0, 20_000, fallback);

export const blendModes = [
  "normal",
  "darken",
  "multiply",
  "color-burn",
  "lighten",
  "screen",
  "color-dodge",
  "overlay",
  "soft-light",
  "hard-light",
  "difference",
  "exclusion",
  "hue",
  "saturation",
  "color",
  "luminosity",
] as const;
export const blend = oneOf(blendModes);
const blendOrNormal = oneOf(blendModes, "normal");

const stop = needing(["offset"], record({ offset: share, color: colour("#000000") }));
export const gradient = needing(
  ["stops"],
  record({
    type: oneOf(["linear", "radial"], "linear"),
    angle: number(-36_000, 36_000, 0),
    stops: list(stop, 1000),
    from: point,
    to: point,
    across: point,
    focus: point,
  }),
);

const node = needing(
  ["x", "y"],
  record({ x: percent, y: percent, in: orNull(point), out: orNull(point), smooth: flag() }),
);
export const path = record({
  contours: always([], list(record({ closed: flag(false), nodes: always([], list(node)) }))),
  fillRule: oneOf(["nonzero", "evenodd"]),
});

/** Blurs and sizes of effects, in artboard pixels: larger ones look the same, and take minutes. */
const reach = (fallback: number) => number(0, 2000, fallback);
const opacity = number(0, 1, 1);
const on = flag(false);

const shadow = record({
  enabled: on,
  color: colour("#000000"),
  opacity,
  angle: number(-36_000, 36_000, 120),
  distance: number(-20_000, 20_000, 0),
  blur: reach(0),
  spread: number(0, 2000, 0),
  blend,
});
const glow = record({
  enabled: on,
  color: colour("#ffffff"),
  opacity,
  size: reach(0),
  spread: number(0, 2000, 0),
  blend,
});
const bevelPaint = record(
  { color: colour("#ffffff"), opacity, blend: blendOrNormal },
  { color: "#ffffff", opacity: 0, blend: "normal" },
);
const contour = oneOf(["linear", "rounded", "cove", "cone", "ring", "steps"], "linear");

export const effects = record({
  dropShadow: shadow,
  innerShadow: shadow,
  outerGlow: glow,
  innerGlow: glow,
  stroke: record({
    enabled: on,
    color: colour("#ffffff"),
    size: reach(1),
    position: oneOf(["outside", "center", "inside"], "outside"),
    opacity,
    blend,
  }),
  colorOverlay: record({ enabled: on, color: colour("#000000"), opacity, blend: blendOrNormal }),
  gradientOverlay: needing(["gradient"], record({ enabled: on, gradient, opacity, blend: blendOrNormal })),
  bevel: record({
    enabled: on,
    style: oneOf(["inner", "outer", "emboss", "pillow", "stroke"], "inner"),
    technique: oneOf(["smooth", "chiselHard", "chiselSoft"], "smooth"),
    depth: number(0, 1000, 100),
    direction: oneOf(["up", "down"], "up"),
    size: reach(6),
    soften: number(0, 200, 0),
    angle: number(-36_000, 36_000, 120),
    altitude: number(0, 90, 30),
    contour,
    gloss: contour,
    highlight: bevelPaint,
    shadow: bevelPaint,
    texture: record({
      kind: oneOf(["none", "paper", "linen", "leather", "canvas", "noise"], "none"),
      scale: number(0.1, 20_000, 100),
      depth: number(-1000, 1000, 100),
      invert: flag(),
    }),
  }),
  halftone: record({
    enabled: on,
    mode: oneOf(["linear", "radial", "edges", "tone", "flat"], "linear"),
    shape: oneOf(["dot", "line", "square", "diamond", "cross"], "dot"),
    size: number(1, 2000, 10),
    angle: number(-36_000, 36_000, 0),
    start: number(-1000, 1000, 0),
    end: number(-1000, 1000, 100),
    from: record({ x: percent, y: percent }, { x: 0.5, y: 0 }),
    to: record({ x: percent, y: percent }, { x: 0.5, y: 1 }),
    reach: number(0, 2000),
    soft: number(0, 100),
    color: colour("#000000"),
    opacity,
    blend: blendOrNormal,
    paper: orNull(colour()),
  }),
});

const dashes = list(number(0, 20_000), 64);

export const strokeStyle = {
  stroke: colour(),
  strokeWidth: length(),
  dash: dashes,
  lineCap: oneOf(["butt", "round", "square"]),
  lineJoin: oneOf(["miter", "round", "bevel"]),
  miterLimit: number(1, 100),
  strokeAlign: oneOf(["inside", "center", "outside"]),
  widthProfile: list(needing(["t", "w"], record({ t: share, w: number(0, 100) })), 1000),
};

export const appearance = list(
  needing(
    ["kind"],
    record({
      id: text(),
      on: flag(),
      position: oneOf(["below", "above"], "above"),
      kind: oneOf(["fill", "stroke"]),
      color: colour(),
      gradient: orNull(gradient),
      opacity: share,
      blend,
      offset: point,
      width: length(),
      align: oneOf(["inside", "center", "outside"]),
      dash: dashes,
    }),
  ),
  200,
);

const level = whole(0, 255);
const levels = (value: unknown) =>
  Array.isArray(value) && value.length === 4 ? list(level)(value) : undefined;
export const blendIf = needing(
  ["self", "under"],
  record({ channel: oneOf(["gray", "red", "green", "blue"], "gray"), self: levels, under: levels }),
);

const maskMode = oneOf(["erase", "restore"], "restore");
/** Percent of the box, which is next to nothing where a line is straight: what is painted over it reaches far. */
const far = number(-1e9, 1e9);
const maskPoint = needing(["x", "y"], record({ x: far, y: far }));
const maskStroke = {
  points: list(maskPoint, Infinity, []),
  size: number(0, 1e9, 5),
  opacity,
  hardness: number(0, 100, 100),
  mode: maskMode,
};
/** Ops that a later version brought are left to it. */
const maskOps: Readonly<Record<string, (value: unknown) => unknown>> = {
  gradient: needing(["from", "to"], record({ from: maskPoint, to: maskPoint, mode: maskMode })),
  lasso: record({ points: list(maskPoint, Infinity, []), feather: number(0, 1e9, 0), mode: maskMode }),
  stroke: record(maskStroke),
  bitmap: needing(
    ["src"],
    record({ src: text(), mode: maskMode, from: maskPoint, to: maskPoint, angle: number(-360, 360) }),
  ),
};
const maskOp = (value: unknown): unknown =>
  typeof value === "object" && value !== null
    ? maskOps[String((value as { type?: unknown }).type)]?.(value)
    : undefined;
export const mask = record({
  enabled: flag(),
  strokes: list(record(maskStroke), Infinity, []),
  ops: list(maskOp, Infinity, []),
  invert: flag(),
});
