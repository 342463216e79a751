import { rgbToHex } from "../../base/colour.ts";
import { clamp } from "../../base/maths.ts";
import { sharpenCorners } from "../../design/fit-outline.ts";
import type { BoxedPath } from "../../design/polygons.ts";
import { outlinesToPath } from "../../design/polygons-to-path.ts";
import type { PixelPicture, Point, Rect, VectorPath } from "../../design/records/index.ts";
import { mapPathNodes } from "../../design/vector-path.ts";
import type { PaletteColour } from "./blended-pixels.ts";
import { traceMaskContours } from "./contours.ts";
import type { TraceOptions } from "./options.ts";
import { quantizeColours } from "./quantize-colours.ts";
import { type SoftEdges, smoothTraceRing } from "./smooth-ring.ts";

/** One colour of a traced picture: everything of that colour in one path. */
export interface TracedShape {
  readonly color: string;
  /** In its own box */
  readonly path: VectorPath;
  /** In the units of the scaled picture */
  readonly box: Rect;
  readonly rings: number;
  /** Small areas that were left to their surroundings, because a path can hold only so many */
  readonly merged: number;
}

export const traceLuma = (red: number, green: number, blue: number): number =>
  0.2126 * red + 0.7152 * green + 0.0722 * blue;

/** The picture as shapes, the lightest first and lowest: each darker one lies on it, so that no gap shows. */
export function traceImage(pixels: PixelPicture, options: TraceOptions, scale: Point): TracedShape[] {
  return [...traceSteps(pixels, options, scale)];
}

function* traceSteps(pixels: PixelPicture, options: TraceOptions, scale: Point): Generator<TracedShape> {
  const masks = options.mode === "color" ? colourMasks(pixels, options) : inkMask(pixels, options);
  for (const { color, ...mask } of masks) {
    const shape = traceMask(mask, pixels, options, scale);
    if (shape) yield { color, ...shape };
  }
}

interface ColourMask {
  readonly color: string;
  /** 1 inside */
  readonly mask: Uint8Array;
  readonly shift: SoftEdges["shift"];
}

function inkMask({ data, width, height }: PixelPicture, { mode, threshold }: TraceOptions): ColourMask[] {
  const mask = new Uint8Array(width * height);
  const sums = [0, 0, 0];
  let count = 0;
  for (let place = 0, byte = 0; byte < data.length; place++, byte += 4) {
    const [red, green, blue, alpha] = [data[byte], data[byte + 1], data[byte + 2], data[byte + 3]];
    if (alpha < 128 || traceLuma(red, green, blue) >= threshold) continue;
    mask[place] = 1;
    sums[0] += red;
    sums[1] += green;
    sums[2] += blue;
    count++;
  }
  const [red, green, blue] = sums.map((sum) => sum / (count || 1));
  const lumaOn = (place: number) => {
    const ink = 255 - traceLuma(data[4 * place], data[4 * place + 1], data[4 * place + 2]);
    return 255 - (ink * data[4 * place + 3]) / 255;
  };
  const shift = (inside: number, outside: number) => crossing(lumaOn(inside), lumaOn(outside), threshold);
  return [{ color: mode === "bw" ? "#000000" : rgbToHex(red, green, blue), mask, shift }];
}

/** Where a value between two pixels reaches the threshold: 0 at their common edge, above 0 on the inner side. */
function crossing(inside: number, outside: number, threshold: number): number {
  const range = outside - inside;
  return range === 0 ? 0 : clamp(0.5 - (threshold - inside) / range, -0.5, 0.5);
}

function* colourMasks(pixels: PixelPicture, options: TraceOptions): Generator<ColourMask> {
  const { palette, labels, blends } = quantizeColours(pixels, clamp(Math.round(options.colors), 2, 32));
  const luma = (colour: PaletteColour) => traceLuma(...colour);
  const used = new Uint8Array(palette.length);
  for (let place = 0; place < labels.length; place++) if (labels[place] >= 0) used[labels[place]] = 1;
  const lightestFirst = palette
    .map((colour, label) => ({ colour, label }))
    .filter(({ label }) => used[label])
    .sort((a, b) => luma(b.colour) - luma(a.colour));
  const ranks = new Int8Array(palette.length);
  lightestFirst.forEach(({ label }, rank) => {
    ranks[label] = rank;
  });
  for (const [rank, { colour }] of lightestFirst.entries()) {
    if (rank === 0 && options.ignoreWhite && luma(colour) > 240) continue;
    const mask = new Uint8Array(labels.length);
    for (let place = 0; place < labels.length; place++) {
      if (labels[place] >= 0 && ranks[labels[place]] >= rank) mask[place] = 1;
    }
    const isInside = (label: number) => label >= 0 && ranks[label] >= rank;
    /** The part of a soft pixel that lies on the other side of this edge */
    const across = (place: number, side: boolean) =>
      blends.part[place] && isInside(blends.other[place]) !== side ? blends.part[place] / 255 : 0;
    const shift = (inside: number, outside: number) =>
      labels[outside] < 0
        ? crossing(-pixels.data[4 * inside + 3], -pixels.data[4 * outside + 3], -128)
        : across(inside, true) - across(outside, false);
    yield { color: rgbToHex(...colour), mask, shift };
  }
}

/** Pixels over which a corner is rounded off by the raster and the smoothing */
const softCorner = 2;

/** A list of a saved design holds no more than this. */
const longestList = 10_000;

function traceMask(
  { mask, shift }: Omit<ColourMask, "color">,
  { width, height }: PixelPicture,
  { detail, noise, smooth }: TraceOptions,
  scale: Point,
): Omit<TracedShape, "color"> | null {
  const tolerance = 0.35 + (100 - detail) / 100;
  const found = traceMaskContours(mask, width, height, noise);
  const rings = found.length > longestList ? longest(found, longestList) : found;
  const outlines = rings
    .map((ring) => sharpenCorners(smoothTraceRing(ring, smooth, { width, height, shift }), softCorner))
    .filter((outline) => outline.length > 2)
    .map((outline) =>
      outline.map(({ x, y }) => ({ x: clamp(x, 0, width) * scale.x, y: clamp(y, 0, height) * scale.y })),
    );
  const shape = storablePath(outlines, tolerance, Math.sqrt(scale.x * scale.y));
  return (
    shape && {
      ...withinPicture(shape, width * scale.x, height * scale.y),
      rings: outlines.length,
      merged: found.length - rings.length,
    }
  );
}

/** A curve along the picture's edge must not bulge over it; what lies between its handles stays between them. */
function withinPicture({ path, box }: BoxedPath, width: number, height: number): BoxedPath {
  const [left, top] = [(-100 * box.x) / box.w, (-100 * box.y) / box.h];
  const [right, bottom] = [left + (100 * width) / box.w, top + (100 * height) / box.h];
  const inside = ({ x, y }: Point): Point => ({ x: clamp(x, left, right), y: clamp(y, top, bottom) });
  return { path: mapPathNodes(path, inside), box };
}

/** An outline with too many nodes for a list is drawn more simply until they fit. */
function storablePath(outlines: readonly Point[][], tolerance: number, unit: number): BoxedPath | null {
  let coarse = unit;
  let shape: BoxedPath | null;
  do {
    shape = outlinesToPath(outlines, tolerance * coarse, softCorner * coarse);
    coarse *= 2;
  } while (shape?.path.contours.some((contour) => contour.nodes.length > longestList));
  return shape;
}

function longest<Ring extends { readonly length: number }>(rings: readonly Ring[], count: number): Ring[] {
  const shortestKept = rings.map((ring) => ring.length).sort((a, b) => b - a)[count - 1];
  return rings.filter((ring) => ring.length >= shortestKept).slice(0, count);
}
