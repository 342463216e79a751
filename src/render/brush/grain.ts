import { clamp, lerp } from "../../base/maths.ts";
import { createPassingMap } from "../../base/passing-map.ts";
import type { BrushGrainKind, BrushPreset, Rect } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { cellHash } from "../photo/colour.ts";
import { cacheCanvas, luminance } from "./tips.ts";

const side = 256;
const grainCache = createPassingMap<HTMLCanvasElement>(8, 10_000);

/** A tile of paper: black where it takes paint away. Null without a grain, and while its picture is on its way. */
export function brushGrain({ grain }: BrushPreset, images: ImageCache): HTMLCanvasElement | null {
  if (grain.kind === "none" || grain.depth <= 0) return null;
  const key = grain.kind === "image" ? `image ${grain.src}` : grain.kind;
  const known = grainCache.get(key);
  if (known) return known;
  const canvas = createCanvas(side, side);
  const context = context2D(canvas);
  if (grain.kind === "image") {
    const picture = images.get(grain.src);
    if (!picture) return null;
    context.drawImage(picture, 0, 0, side, side);
    const pixels = context.getImageData(0, 0, side, side);
    for (let at = 0; at < pixels.data.length; at += 4) {
      pixels.data[at + 3] = 255 - luminance(pixels.data, at);
      pixels.data[at] = pixels.data[at + 1] = pixels.data[at + 2] = 0;
    }
    context.putImageData(pixels, 0, 0);
  } else context.putImageData(weave(grain.kind), 0, 0);
  return cacheCanvas(grainCache, key, canvas);
}

/** Squares of paper that a stroke keeps: more than the widest dab lies on */
const mostSquares = 100;

/**
 * The paper under a running stroke. It is stretched once for each place, not with every dab there: for a wide brush
 * that would take longer than all else.
 */
export function createPaper() {
  const squares = new Map<string, CanvasRenderingContext2D>();

  function squareAt(column: number, row: number, fill: (context: CanvasRenderingContext2D) => void) {
    const key = `${column} ${row}`;
    const known = squares.get(key);
    if (known) return known.canvas;
    const oldest = squares.size < mostSquares ? null : squares.keys().next().value!;
    const context = oldest ? squares.get(oldest)! : context2D(createCanvas(side, side));
    if (oldest) squares.delete(oldest);
    squares.set(key, context);
    context.reset();
    context.translate(-column * side, -row * side);
    fill(context);
    return context.canvas;
  }

  /** Lays it over the rectangle, whose corner lies in the context's. `fill` draws the paper at its own place. */
  return (
    { x, y, w, h }: Rect,
    on: CanvasRenderingContext2D,
    fill: (context: CanvasRenderingContext2D) => void,
  ) => {
    for (let row = Math.floor(y / side); row * side < y + h; row++)
      for (let column = Math.floor(x / side); column * side < x + w; column++)
        on.drawImage(squareAt(column, row, fill), column * side - x, row * side - y);
  };
}

export type Paper = ReturnType<typeof createPaper>;

function weave(kind: BrushGrainKind): ImageData {
  const pixels = new ImageData(side, side);
  for (let y = 0; y < side; y++) {
    for (let x = 0; x < side; x++) {
      pixels.data[(y * side + x) * 4 + 3] = clamp((1 - heightAt(kind, x, y)) * 255 * 1.25 - 40, 0, 255);
    }
  }
  return pixels;
}

function heightAt(kind: BrushGrainKind, x: number, y: number): number {
  switch (kind) {
    case "paper":
      return 0.35 * hills(x, y, 32, 1) + 0.35 * hills(x, y, 8, 2) + 0.3 * hills(x, y, 2, 3);
    case "canvas":
      return (
        0.5 +
        0.25 * Math.sin((x * Math.PI) / 4) * Math.sin((y * Math.PI) / 4) +
        0.5 * (hills(x, y, 4, 4) - 0.5)
      );
    case "pencil":
      return 0.6 * hills(x + y, y - x, 2, 9) + 0.4 * cellHash(x, y, 10);
    default:
      return 0.7 * cellHash(x, y, 7) + 0.3 * hills(x, y, 4, 8);
  }
}

/** Smooth noise that repeats without a seam after one tile. */
function hills(x: number, y: number, cell: number, salt: number): number {
  const cells = side / cell;
  const wrap = (value: number) => ((value % cells) + cells) % cells;
  const column = Math.floor(x / cell);
  const row = Math.floor(y / cell);
  const smooth = (fraction: number) => fraction * fraction * (3 - 2 * fraction);
  const across = smooth(x / cell - column);
  const down = smooth(y / cell - row);
  const corner = (dx: number, dy: number) => cellHash(wrap(column + dx), wrap(row + dy), salt);
  return lerp(lerp(corner(0, 0), corner(1, 0), across), lerp(corner(0, 1), corner(1, 1), across), down);
}
