/*
 * Turns drawings, given as path data in sheet pixels, into layer specs whose boxes are percentages
 * of the sheet. A drawing is parsed, moved through the pen's placing, usually trimmed, and then
 * split into a box and a normalized path. The shape helpers only write path data and hand it to
 * that route, while text skips it and has just its corner placed. A pen holds no changing state:
 * asking for another origin builds a new pen from the combined placing.
 */
import { radians } from "../../base/maths.ts";
import { readPathData } from "../path-data.ts";
import type { Gradient, LayerPatch, Rect } from "../records/index.ts";
import { mapPathNodes, normalizePathToBox } from "../vector-path.ts";
import type { LayerSpec } from "./template-layouts.ts";
import { trimDrawing } from "./trim-drawing.ts";

interface Sheet {
  readonly width: number;
  readonly height: number;
}

/** Where drawn things land: moved, enlarged and turned (degrees) about their own origin */
interface Placing {
  readonly x: number;
  readonly y: number;
  readonly scale: number;
  readonly turn: number;
}

/** Makes layers from drawings whose numbers are pixels of the sheet. */
export interface Pen {
  /** A filled outline, written as path data */
  fill(data: string, colour: string | Gradient, look?: LayerPatch): LayerSpec;
  line(data: string, colour: string, width: number, look?: LayerPatch): LayerSpec;
  disc(x: number, y: number, radius: number, colour: string | Gradient, look?: LayerPatch): LayerSpec;
  box(x: number, y: number, w: number, h: number, colour: string | Gradient, look?: LayerPatch): LayerSpec;
  /** Text in a box that begins at the point */
  words(text: string, x: number, y: number, w: number, size: number, look?: LayerPatch): LayerSpec;
  /** The same pen for drawings that have an origin of their own */
  at(x: number, y: number, scale?: number, turn?: number): Pen;
}

const still: Placing = { x: 0, y: 0, scale: 1, turn: 0 };

export function penFor(sheet: Sheet, placing: Placing = still): Pen {
  const { scale, turn } = placing;
  // Worked out once per pen. With y running down the sheet a positive turn is clockwise: at 90
  // degrees the point (10, 0) lands at (0, 10) from the origin.
  const [cos, sin] = [Math.cos(radians(turn)), Math.sin(radians(turn))];
  const placed = (x: number, y: number) => ({
    x: placing.x + scale * (x * cos - y * sin),
    y: placing.y + scale * (x * sin + y * cos),
  });
  // On a 1000 × 1500 sheet a square of 300 pixels becomes w 30 and h 20.
  const boxOf = ({ x, y, w, h }: Rect) => ({
    x: (x / sheet.width) * 100,
    y: (y / sheet.height) * 100,
    w: (w / sheet.width) * 100,
    h: (h / sheet.height) * 100,
  });
  const drawn = (data: string, look: LayerPatch): LayerSpec => {
    // The nodes are moved before the box is measured, so the box fits the turned and enlarged
    // shape.
    const moved = mapPathNodes(readPathData(data), (point) => placed(point.x, point.y));
    // A gradient runs over the whole drawing.
    const kept = look.fillGradient ? moved : trimDrawing(moved, sheet, look.fill !== "none");
    const { path, box } = normalizePathToBox(kept);
    // A field in look wins over the ones made here, the name included.
    return { kind: "vector", name: "Drawing", ...boxOf(box), path, ...look };
  };
  const pen: Pen = {
    fill: (data, colour, look) => drawn(data, { ...paint(colour), ...look }),
    line: (data, colour, width, look) =>
      drawn(data, { fill: "none", stroke: colour, strokeWidth: width * scale, ...look }),
    // Two half circles, because an arc that ends where it starts draws nothing. With x 50, y 50
    // and r 20 the path starts at 30 50, runs 40 to the right and 40 back.
    disc: (x, y, r, colour, look) =>
      pen.fill(`M${x - r} ${y}a${r} ${r} 0 0 1 ${2 * r} 0a${r} ${r} 0 0 1 ${-2 * r} 0Z`, colour, look),
    box: (x, y, w, h, colour, look) => pen.fill(`M${x} ${y}h${w}v${h}h${-w}Z`, colour, look),
    // Two lines of size 40 at scale 1 get a box 96 pixels high (40 × 2 × 1.2). The font size is
    // set after look, so the size argument wins, and letter spacing is scaled along with it.
    words: (text, x, y, w, size, look) => {
      const corner = placed(x, y);
      const lines = text.split("\n").length;
      return {
        kind: "text",
        name: text.replaceAll("\n", " "),
        ...boxOf({ ...corner, w: w * scale, h: size * scale * lines * 1.2 }),
        text,
        fontFamily: "Inter",
        fontWeight: 500,
        lineHeight: 1.05,
        textSizing: "fixed",
        ...look,
        fontSize: size * scale,
        ...(look?.letterSpacing && { letterSpacing: look.letterSpacing * scale }),
      };
    },
    // Scales multiply and turns add. From an unturned pen at (100, 0) with scale 3, at(10, 0, 2)
    // gives an origin of (130, 0) and scale 6.
    at: (x, y, k = 1, degrees = 0) =>
      penFor(sheet, { ...placed(x, y), scale: scale * k, turn: turn + degrees }),
  };
  return pen;
}

/**
 * A gradient also leaves its first colour in fill, so it needs at least one stop.
 */
const paint = (colour: string | Gradient): LayerPatch =>
  typeof colour === "string" ? { fill: colour } : { fill: colour.stops[0].color, fillGradient: colour };

/** Down the shape, from the first colour to the last */
export const fade = (...colours: readonly string[]): Gradient => slant(180, ...colours);

/** Angle 0 points up and grows clockwise. */
export const slant = (angle: number, ...colours: readonly string[]): Gradient => ({
  type: "linear",
  angle,
  stops: colours.map((color, place) => ({ offset: place / (colours.length - 1), color })),
});

/**
 * Needs two colours or more, as slant divides by one less than their count: three colours lie at
 * 0, 0.5 and 1.
 */
export const glow = (...colours: readonly string[]): Gradient => ({
  ...slant(0, ...colours),
  type: "radial",
});
