import { seedFromString } from "../../base/random.ts";
import type { BrushPreset, Layer, Rect } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { objectStamp } from "../object-stamp.ts";
import { brushGrain, type Paper } from "./grain.ts";
import { BrushStamper, type StrokePoint } from "./stamper.ts";
import { wetEdges } from "./wet-edges.ts";

type Context = CanvasRenderingContext2D;

export interface RenderedStroke {
  readonly canvas: HTMLCanvasElement;
  /** How far the canvas reaches beyond the box on every side, in stroke pixels */
  readonly pad: number;
}

/** Device pixels on the longer side of a kept stroke */
const longestSide = 4096;

const usualBrushSize = 24;
export const usualBrushColour = "#302435";

/** Points, size, width and height in stroke pixels; `scale` device pixels for each of them. */
export function renderBrushStroke(
  points: readonly StrokePoint[],
  preset: BrushPreset,
  colour: string,
  size: number,
  seed: number,
  images: ImageCache,
  scale: number,
  width: number,
  height: number,
): RenderedStroke {
  const pad = strokePad(preset, size);
  const canvas = createCanvas((width + 2 * pad) * scale, (height + 2 * pad) * scale);
  const context = context2D(canvas);
  context.setTransform(scale, 0, 0, scale, pad * scale, pad * scale);
  const stamper = new BrushStamper(
    context,
    preset,
    plainColour(colour),
    size,
    seed,
    images,
    strokeLength(points),
  );
  for (const point of points) stamper.add(point);
  stamper.finish();
  context.setTransform(1, 0, 0, 1, 0, 0);
  finishStroke(context, preset, plainColour(colour), size * scale, scale, images);
  return { canvas, pad };
}

/** A part of a stroke that is being painted */
export interface StrokePart {
  /** Where it lies on the paper, in device pixels; its corner is the canvas's. */
  readonly region: Rect;
  readonly paper: Paper;
}

/**
 * Grain and wet edges, which belong to the stroke as a whole; `size` in device pixels. Without `part` the canvas holds
 * all of it.
 */
export function finishStroke(
  context: Context,
  preset: BrushPreset,
  colour: string,
  size: number,
  scale: number,
  images: ImageCache,
  part?: StrokePart,
): void {
  const { w: width, h: height } = part?.region ?? { w: context.canvas.width, h: context.canvas.height };
  const tile = brushGrain(preset, images);
  if (tile) {
    const grown = (preset.grain.scale / 100) * Math.max(0.25, scale);
    const fill = (on: Context) => {
      const pattern = on.createPattern(tile, "repeat")!;
      pattern.setTransform(new DOMMatrix([grown, 0, 0, grown, 0, 0]));
      on.fillStyle = pattern;
      const { e, f } = on.getTransform();
      on.fillRect(-e, -f, on.canvas.width, on.canvas.height);
    };
    context.save();
    context.globalCompositeOperation = "destination-out";
    context.globalAlpha = preset.grain.depth / 100;
    if (part) part.paper(part.region, context, fill);
    else fill(context);
    context.restore();
  }
  const isPlain = !preset.hueJitter && !preset.brightnessJitter;
  if (preset.wetEdges > 0)
    wetEdges(context, preset.wetEdges / 100, rimWidth(size), { width, height }, isPlain ? colour : undefined);
  if (!isPlain || preset.wetEdges > 0) return;
  // Thin paint has lost its exact colour, which shows where much of it came together.
  context.save();
  // Not "source-in", which gives the same here: the browser would lay a fresh canvas under it, fifty times as slow.
  context.globalCompositeOperation = "source-atop";
  context.fillStyle = colour;
  context.fillRect(0, 0, width, height);
  context.restore();
}

/** How far wet edges look around, in device pixels */
export const rimWidth = (size: number): number => Math.round(Math.max(2, size * 0.08));

const strokePad = (preset: BrushPreset, size: number): number => size * (0.9 + preset.scatter / 100) + 4;

/** The stamper takes six digits; other colours count as none given. */
export const plainColour = (colour: string): string =>
  /^#.{6}/.test(colour) ? colour.slice(0, 7) : usualBrushColour;

function strokeLength(points: readonly StrokePoint[]): number {
  let length = 0;
  for (let index = 1; index < points.length; index++) {
    length += Math.hypot(points[index].x - points[index - 1].x, points[index].y - points[index - 1].y);
  }
  return length;
}

/** Draws a brush layer; the context stands at the corner of its box, `scale` is device pixels per artboard pixel. */
export function drawPresetStroke(
  context: Context,
  layer: Layer,
  width: number,
  height: number,
  scale: number,
  images: ImageCache,
): void {
  const preset = layer.brush;
  const stored = layer.points;
  if (!preset || !stored?.length) return;
  const size = layer.strokeWidth ?? usualBrushSize;
  const colour = layer.stroke ?? usualBrushColour;
  const seed = layer.seed || seedFromString(layer.id);
  const pad = strokePad(preset, size);
  const drawn = Math.min(renderScale(scale), longestSide / Math.max(1, width + 2 * pad, height + 2 * pad));
  const make = () =>
    renderBrushStroke(
      stored.map(({ x, y, pressure }) => ({ x: (x / 100) * width, y: (y / 100) * height, pressure })),
      preset,
      colour,
      size,
      seed,
      images,
      drawn,
      width,
      height,
    ).canvas;
  const key = [
    "brush",
    drawn.toFixed(3),
    `${Math.round(width)}x${Math.round(height)}`,
    seed,
    colour,
    size,
    objectStamp(preset),
    objectStamp(stored),
  ].join("|");
  const canvas = picturesReady(preset, images) ? images.memo(key, make) : make();
  context.save();
  context.globalAlpha *= preset.opacity / 100;
  context.drawImage(canvas, -pad, -pad, width + 2 * pad, height + 2 * pad);
  context.restore();
}

/** In steps of the root of two, so that zooming finds kept strokes again. */
const renderScale = (scale: number): number => 2 ** (Math.ceil(2 * Math.log2(Math.max(1 / 16, scale))) / 2);

const picturesReady = ({ tip, grain }: BrushPreset, images: ImageCache): boolean =>
  (tip.shape !== "image" || !!images.get(tip.src)) && (grain.kind !== "image" || !!images.get(grain.src));

/** A wave that swells and fades, to show what the brush does. */
export function renderBrushPreview(
  preset: BrushPreset,
  colour: string,
  width: number,
  height: number,
  images: ImageCache,
  size = Math.min(0.42 * height, 44),
): HTMLCanvasElement {
  const points = Array.from({ length: 61 }, (_, index) => {
    const t = index / 60;
    return {
      x: 0.1 * width + 0.8 * width * t,
      y: height / 2 + Math.sin(2 * Math.PI * t) * 0.2 * height,
      pressure: 0.15 + 0.7 * Math.sin(Math.PI * t),
    };
  });
  const stroke = renderBrushStroke(points, preset, colour, size, 7, images, 1, width, height);
  const canvas = createCanvas(width, height);
  const context = context2D(canvas);
  context.globalAlpha = preset.opacity / 100;
  context.drawImage(stroke.canvas, -stroke.pad, -stroke.pad);
  return canvas;
}
