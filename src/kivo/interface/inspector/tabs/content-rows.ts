/*
 * Describes, as plain data, the inspector rows for titles, shapes, solids, particles, emitters and
 * 3D titles. A small builder for each record puts its prefix before the field names and gives its
 * rows one name. Tables whose ranges depend on the frame size or rate are functions, the others
 * constants. Some rows carry a condition that reads other fields, and so follow what is chosen
 * elsewhere.
 */
import type { NumberRow, Row } from "../../../../pickers/rows/row.ts";
import { fontFamilyNames } from "../../../../render/text/fonts/catalogue.ts";
import { title3DFonts, title3DMaterials } from "../../../model/records/contents.ts";
import { classicParticles, emitterPresets } from "../../../model/records/particles.ts";

/** What a frame gives to the ranges of the rows */
export interface FrameSize {
  readonly width: number;
  readonly height: number;
  /**
   * Turns seconds into frames for the limits of animation lengths.
   */
  readonly fps: number;
}

/**
 * Takes a field with its prefix, such as "text:bgColor". The result is unknown, so each condition
 * converts or compares it itself.
 */
type Read = (field: string) => unknown;

/**
 * The text must not be empty, since its first letter is taken without a check.
 */
const capital = (text: string) => text[0]!.toUpperCase() + text.slice(1);
const choices = (list: readonly (readonly [string | number, string])[]) =>
  list.map(([value, label]) => ({ value, label }));

/** The rows of one record share its name and its undo step. */
function rowsOf(part: string, name: string) {
  // "text" and "bgColor" become "text:bgColor". The conditions spell out the same form by hand, so
  // a renamed prefix has to be changed there too.
  const own = (field: string) => `${part}:${field}`;
  return {
    // The numbers stand in the order least, most, step, reset. The extras are spread last, so they
    // can add a unit or a condition and could also replace any of the values before them.
    number: (
      label: string,
      field: string,
      min: number,
      max: number,
      step: number,
      reset: number,
      more: Partial<NumberRow> = {},
    ): Row => ({ label, field: own(field), min, max, step, reset, name, ...more }),
    // The condition is added only when there is one, so that a row without it has no such key at
    // all.
    colour: (label: string, field: string, allowNone = false, when?: (read: Read) => boolean): Row => ({
      kind: "colour",
      label,
      field: own(field),
      allowNone,
      name,
      ...(when && { when }),
    }),
    choice: (label: string, field: string, list: readonly (readonly [string | number, string])[]): Row => ({
      kind: "choice",
      label,
      field: own(field),
      options: choices(list),
      name,
    }),
    flag: (label: string, field: string): Row => ({ kind: "switch", label, field: own(field), name }),
    own,
  };
}

const text = rowsOf("text", "Edit");
/**
 * Shared by the padding and the corners of the plate: both rows show only while the plate has a
 * colour.
 */
const hasPlate = { when: (read: Read) => Boolean(read("text:bgColor")) };

/**
 * The caller brings the animations to choose from, as pairs of value and label. A line can wrap at
 * the full frame width at most. At 30 fps the In length goes up to 180 frames and the Out length
 * up to 120.
 */
export const titleRows = (
  { width, fps }: FrameSize,
  animationsIn: readonly (readonly [string, string])[],
  animationsOut: readonly (readonly [string, string])[],
): Readonly<Record<"text" | "style" | "animation", readonly Row[]>> => ({
  text: [
    text.choice(
      "Font",
      "font",
      fontFamilyNames.map((family) => [family, family]),
    ),
    text.choice(
      "Weight",
      "weight",
      [300, 400, 500, 600, 700, 800, 900].map((weight) => [weight, String(weight)]),
    ),
    text.choice("Align", "align", [
      ["left", "Left"],
      ["center", "Centre"],
      ["right", "Right"],
    ]),
    text.number("Size", "size", 8, 600, 1, 120),
    text.number("Line height", "lineHeight", 0.6, 2.5, 0.01, 1.1),
    text.number("Tracking", "tracking", -100, 800, 1, 0),
    text.number("Wrap width", "boxWidth", 0, width, 1, 0),
    text.flag("Italic", "italic"),
    text.flag("Capitals", "upper"),
  ],
  style: [
    text.colour("Fill", "color"),
    text.colour("Gradient to", "color2", true),
    text.colour("Outline", "strokeColor"),
    text.number("Outline width", "strokeWidth", 0, 30, 0.5, 0),
    text.number("Shadow blur", "shadowBlur", 0, 80, 1, 0),
    text.number("Shadow Y", "shadowY", -40, 40, 1, 0),
    text.colour("Plate", "bgColor", true),
    text.number("Plate padding", "bgPad", 0, 120, 1, 24, hasPlate),
    text.number("Plate corners", "bgRadius", 0, 200, 1, 14, hasPlate),
  ],
  animation: [
    text.choice("In", "animIn", animationsIn),
    text.choice("Out", "animOut", animationsOut),
    text.number("In length", "animInLen", 2, Math.round(fps * 6), 1, 18),
    text.number("Out length", "animOutLen", 2, Math.round(fps * 4), 1, 12),
  ],
});

const shape = rowsOf("shape", "Edit");
/**
 * Makes a condition from the kinds a row is meant for: isShape("star", "polygon") holds for these
 * two. A missing value turns into the text "undefined", which matches no kind.
 */
const isShape =
  (...kinds: string[]) =>
  (read: Read) =>
    kinds.includes(String(read("shape:shape")));

/**
 * Shapes may grow to one and a half times the frame, 2880 wide in a frame of 1920. "Points" and
 * "Rays ÷ 2" edit the same field, but their conditions exclude each other, so only one of them
 * shows; in the second, 5 stands for ten rays. Drawing on or off takes up to four seconds, 120
 * frames at 30 fps. The trims reset to 0 and 1, the whole line.
 */
export const shapeRows = ({
  width,
  height,
  fps,
}: FrameSize): Readonly<Record<"shape" | "lines", readonly Row[]>> => ({
  shape: [
    shape.choice("Shape", "shape", [
      ["rect", "Rectangle"],
      ["ellipse", "Ellipse"],
      ["line", "Line"],
      ["arrow", "Arrow"],
      ["star", "Star"],
      ["polygon", "Polygon"],
      ["ring", "Ring"],
      ["burst", "Burst lines"],
      ["scribble", "Scribble circle"],
      ["underline", "Underline swoosh"],
    ]),
    shape.number("Width", "w", 4, width * 1.5, 1, 600),
    shape.number("Height", "h", 1, height * 1.5, 1, 360),
    shape.number("Corners", "radius", 0, 400, 1, 24, { when: isShape("rect") }),
    shape.number("Points", "sides", 3, 16, 1, 5, { when: isShape("star", "polygon") }),
    shape.number("Rays ÷ 2", "sides", 3, 16, 1, 5, { when: isShape("burst") }),
    shape.colour("Fill", "fill", true),
    shape.colour("To", "fill2", true),
    shape.colour("Stroke", "stroke", true),
    shape.number("Stroke width", "strokeWidth", 0, 80, 0.5, 14),
    shape.number("Dashes", "dash", 0, 120, 1, 0),
    shape.choice("Ends", "cap", [
      ["round", "Round ends"],
      ["butt", "Square ends"],
    ]),
  ],
  lines: [
    shape.number("Draw on", "drawIn", 0, Math.round(fps * 4), 1, 0),
    shape.number("Draw off", "drawOut", 0, Math.round(fps * 4), 1, 0),
    shape.number("Trim start", "trimStart", 0, 1, 0.005, 0, { digits: 2 }),
    shape.number("Trim end", "trimEnd", 0, 1, 0.005, 1, { digits: 2 }),
  ],
});

const solid = rowsOf("solid", "Edit");
/**
 * Both gradients need a second colour, but only the linear one has a direction, so "To" shows for
 * linear and radial and "Angle" for linear alone.
 */
export const solidRows: readonly Row[] = [
  solid.choice("Kind", "gradient", [
    ["none", "Solid"],
    ["linear", "Linear"],
    ["radial", "Radial"],
  ]),
  solid.colour("Colour", "color"),
  solid.colour("To", "color2", false, (read) => read("solid:gradient") !== "none"),
  solid.number("Angle", "angle", 0, 360, 1, 90, {
    unit: "°",
    // Compared with the stored value "linear", not with the label shown in the choice.
    when: (read) => read("solid:gradient") === "linear",
  }),
];

const particles = rowsOf("particles", "Edit");
/**
 * The kinds are the classic ones followed by the keys of the emitter presets, so a new preset
 * appears here without a change. Its key also serves as its label, with a capital first letter;
 * only "custom" has a label of its own.
 */
export const particleRows: readonly Row[] = [
  particles.choice(
    "Kind",
    "preset",
    [...classicParticles, ...Object.keys(emitterPresets)].map((id) => [
      id,
      id === "custom" ? "Custom emitter" : capital(id),
    ]),
  ),
  particles.number("Amount", "count", 1, 600, 1, 90),
  particles.number("Speed", "speed", 0, 4, 0.01, 1),
  particles.number("Size", "size", 0.2, 4, 0.01, 1),
  particles.number("Drift", "spread", 0, 4, 0.01, 1),
  particles.colour("Colour", "color"),
  particles.colour("And", "color2"),
];

/**
 * Its steps are named "Emitter", which tells them apart in the history from the "Edit" of the
 * particle rows.
 */
const emitter = rowsOf("emitter", "Emitter");
/**
 * The place of the emitter reaches 0.2 past 0 and 1 on both axes. Two fields have nearly the same
 * name: "burst" is the switch, and "bursts" is the count, which shows only while the switch is on.
 */
export const emitterRows: readonly Row[] = [
  emitter.choice(
    "Shape",
    "shape",
    ["soft", "dot", "square", "star", "heart", "streak", "ring", "spark"].map((id) => [id, capital(id)]),
  ),
  emitter.number("From X", "x", -0.2, 1.2, 0.01, 0.5),
  emitter.number("From Y", "y", -0.2, 1.2, 0.01, 0.9),
  emitter.number("Width", "width", 0, 1.5, 0.01, 0.3),
  emitter.number("Height", "height", 0, 1.5, 0.01, 0),
  emitter.number("Direction", "angle", -180, 180, 1, -90, { unit: "°" }),
  emitter.number("Spread", "cone", 0, 360, 1, 40, { unit: "°" }),
  emitter.number("Velocity", "velocity", 0, 4, 0.01, 1),
  emitter.number("Gravity", "gravity", -2, 3, 0.01, 0.4),
  emitter.number("Lifetime", "life", 0.2, 12, 0.1, 2.5, { unit: "s" }),
  emitter.number("Turbulence", "turbulence", 0, 3, 0.01, 0.2),
  emitter.number("Spin", "spin", 0, 4, 0.01, 0.5),
  emitter.number("Grow", "grow", -1, 5, 0.01, 0),
  emitter.number("Size variety", "sizeVar", 0, 1, 0.01, 0.5),
  emitter.number("Fade in", "fadeIn", 0, 1, 0.01, 0.1),
  emitter.number("Fade out", "fadeOut", 0, 1, 0.01, 0.4),
  emitter.number("Glow", "glow", 0, 1, 0.01, 0.3),
  { kind: "switch", label: "Bursts", field: "emitter:burst", name: "Emitter" },
  emitter.number("Count", "bursts", 1, 20, 1, 1, { when: (read) => Boolean(read("emitter:burst")) }),
];

const title = rowsOf("title3d", "Edit");
/**
 * Fonts and finishes come from the lists of the model: the id is stored and the label shown. Spin
 * is a speed in degrees per second, whose sign gives the direction, while tilt is a fixed angle.
 */
export const title3DRows: readonly Row[] = [
  title.choice(
    "Font",
    "font",
    title3DFonts.map(({ id, label }) => [id, label]),
  ),
  title.choice(
    "Finish",
    "material",
    title3DMaterials.map(({ id, label }) => [id, label]),
  ),
  title.colour("Colour", "color"),
  title.number("Depth", "depth", 0.02, 1.5, 0.01, 0.35),
  title.number("Bevel", "bevel", 0, 0.12, 0.002, 0.04),
  title.number("Spin", "spin", -180, 180, 1, 0, { unit: "°/s" }),
  title.number("Tilt", "tilt", -45, 45, 0.5, 8, { unit: "°" }),
  title.number("Light angle", "light", 0, 1, 0.01, 0.6),
];
