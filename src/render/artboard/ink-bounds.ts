import { grownRect, rotatedBounds, turnedRect, unionBounds } from "../../design/geometry.ts";
import { descendantLayers } from "../../design/layer-tree.ts";
import type { Artboard, Design, Layer, LayerRect, Rect } from "../../design/records/index.ts";
import { boundText } from "../../design/text/bound-text.ts";
import { pathBounds } from "../../design/vector-path.ts";
import { effectsMargin } from "../effects/effects-margin.ts";
import { layoutTextLayer, type ShownIn } from "../text/layout.ts";
import { letterReach } from "../text/measure.ts";
import { lettersOnPath } from "../text/path-text.ts";
import type { LayoutSegment, TextLayout } from "../text/text-layout.ts";
import { layerBox } from "./layer-box.ts";

/** Everything that a layer may paint, in artboard pixels, its effects included. */
export function layerInkBounds(
  layer: Layer,
  board: Pick<Artboard, "width" | "height">,
  shownIn?: ShownIn,
): Rect {
  const box = layerBox(layer, board);
  return grownRect(rotatedBounds(measured(layer, box, shownIn)), effectsMargin(layer.effects));
}

/** Bounds are told with this much room around them, where nothing is painted. */
const room = effectsMargin(undefined);

export const withoutRoom = ({ x, y, w, h }: Rect): Rect => ({
  x: x + room,
  y: y + room,
  w: w - 2 * room,
  h: h - 2 * room,
});

/** What a layer paints without its effects, turned as its box is about the same middle */
export const paintedBox = (
  layer: Layer,
  board: Pick<Artboard, "width" | "height">,
  shownIn?: ShownIn,
): LayerRect => measured(layer, layerBox(layer, board), shownIn);

/** The same for any layer, of a group all that is in it, before the layer itself is turned */
export function paintedArea(layer: Layer, board: Artboard, design: Design): Rect {
  if (layer.kind !== "group") return paintedBox(layer, board, { design });
  const leaves = descendantLayers(board.layers, layer.id).filter(
    ({ kind }) => kind !== "group" && kind !== "adjust",
  );
  const inks = leaves.map((leaf) => withoutRoom(layerInkBounds(leaf, board, { design })));
  return unionBounds(inks) ?? layerBox(layer, board);
}

/** A damaged layer is taken by its box: drawing it will tell what is wrong. */
function measured(layer: Layer, box: LayerRect, shownIn?: ShownIn): LayerRect {
  try {
    return grownBox(layer, box, shownIn);
  } catch {
    return box;
  }
}

/** The box grown by what strokes, points outside it and long text paint beyond it; turned about the same centre. */
function grownBox(layer: Layer, box: LayerRect, shownIn?: ShownIn): LayerRect {
  const [left, top, right, bottom] =
    layer.kind === "text" ? textOverflow(layer, box, shownIn) : overflow(layer, box);
  if (!left && !top && !right && !bottom) return box;
  const [before, after] = layer.flipX ? [right, left] : [left, right];
  const [above, below] = layer.flipY ? [bottom, top] : [top, bottom];
  // Rotation stays about the old centre, so the box grows evenly around it.
  const dx = Math.max(before, after);
  const dy = Math.max(above, below);
  return turnedRect({ x: box.x - dx, y: box.y - dy, w: box.w + 2 * dx, h: box.h + 2 * dy }, box.rotation);
}

type Sides = readonly [left: number, top: number, right: number, bottom: number];

const evenly = (distance: number): Sides => [distance, distance, distance, distance];
const nothing = evenly(0);

function overflow(layer: Layer, box: LayerRect): Sides {
  const extra = appearanceReach(layer);
  switch (layer.kind) {
    case "shape":
      if (layer.shape === "line") return evenly(extra + (layer.borderWidth || Math.max(1, box.h)));
      return extra ? evenly(extra) : nothing;
    case "vector": {
      if (!layer.path) return nothing;
      const stroked = layer.stroke && layer.stroke !== "none";
      const { widthProfile: profile, strokeAlign: side = "center" } = layer;
      const beyondEdge = profile?.length
        ? Math.max(1, ...profile.map((stop) => stop.w)) / 2
        : { inside: 0, center: 0.5, outside: 1 }[side];
      const line = stroked ? mitred(layer, (layer.strokeWidth ?? 4) * beyondEdge) : 0;
      return beyond(pathBounds(layer.path), box, Math.max(line, extra));
    }
    case "brush": {
      const xs = (layer.points ?? []).map((point) => point.x);
      const ys = (layer.points ?? []).map((point) => point.y);
      if (!xs.length) return nothing;
      const [x, y] = [least(xs), least(ys)];
      const around = { x, y, w: -least(xs.map((v) => -v)) - x, h: -least(ys.map((v) => -v)) - y };
      const scatter = (layer.brush?.scatter ?? 0) / 100;
      return beyond(around, box, (layer.strokeWidth ?? 24) * (1.8 + scatter) + 4);
    }
    default:
      return nothing;
  }
}

/** Letters lean out of their lines, and long text runs out of its box. */
function textOverflow(layer: Layer, { w, h }: LayerRect, shownIn: ShownIn = {}): Sides {
  const size = layer.fontSize ?? 48;
  const stroke = layer.textStroke?.width ?? 0;
  if (layer.textPath) {
    const text = boundText(layer, shownIn.design, shownIn.now);
    const { letters } = lettersOnPath(layer, text, w, h);
    const reach = size + stroke;
    return letters.reduce<Sides>(
      ([left, top, right, bottom], { x, y }) => [
        Math.max(left, reach - x),
        Math.max(top, reach - y),
        Math.max(right, x + reach - w),
        Math.max(bottom, y + reach - h),
      ],
      nothing,
    );
  }
  const layout = layoutTextLayer(layer, w, h, shownIn);
  const largest = Math.max(
    size * layout.scale,
    layout.dropCap?.size ?? 0,
    ...layout.lines.map((line) => line.height),
  );
  const around = stroke * layout.scale;
  const lean = 0.35 * largest + around;
  const left = least(layout.lines.map((line) => line.x));
  const right = -least(layout.lines.map((line) => -line.x - line.width));
  const ink = inkOfLines(layout);
  return [
    Math.max(0, lean - Math.min(0, left), around - ink.left),
    Math.max(lean, around - ink.top),
    Math.max(0, right - w) + Math.max(lean, around + ink.right - right),
    Math.max(0, layout.height - h) + Math.max(lean, around + ink.bottom - layout.height),
  ];
}

/** Where the letters at the edges of a text end: swashes, and accents of tightly set lines, reach far out. */
function inkOfLines({ lines }: TextLayout): { left: number; top: number; right: number; bottom: number } {
  let [left, top, right, bottom] = [0, 0, 0, 0];
  for (const [place, { segments, baseline, top: above }] of lines.entries()) {
    const [first, last] = [segments[0], segments.at(-1)];
    if (!first || !last) continue;
    const [begins, ends] = [endLetter(first, first.rightToLeft), endLetter(last, !last.rightToLeft)];
    left = Math.min(left, first.x - letterReach(first.style, begins).left * first.drawSize);
    right = Math.max(right, last.x + last.width + letterReach(last.style, ends).right * last.drawSize);
    // The lines at the head and at the foot of each column
    if (above !== 0 && lines[place + 1] && lines[place + 1].top !== 0) continue;
    for (const { text, style, dy, drawSize } of segments) {
      for (const letter of new Set(text)) {
        const { up, down } = letterReach(style, letter);
        top = Math.min(top, baseline + dy - up * drawSize);
        bottom = Math.max(bottom, baseline + dy + down * drawSize);
      }
    }
  }
  return { left, top, right, bottom };
}

const endLetter = ({ text }: LayoutSegment, atEnd: boolean): string =>
  Array.from(atEnd ? text.slice(-2) : text.slice(0, 2)).at(atEnd ? -1 : 0) ?? "";

const least = (values: readonly number[]): number => values.reduce((a, b) => Math.min(a, b), Infinity);

/** How far a rectangle in percent of the box, grown by `reach` pixels, sticks out of it. */
function beyond({ x, y, w, h }: Rect, box: LayerRect, reach: number): Sides {
  return [
    Math.max(0, reach - (x / 100) * box.w),
    Math.max(0, reach - (y / 100) * box.h),
    Math.max(0, reach + ((x + w) / 100 - 1) * box.w),
    Math.max(0, reach + ((y + h) / 100 - 1) * box.h),
  ];
}

/** Pointed corners reach farther than the line is wide. */
const mitred = ({ lineJoin, miterLimit = 10 }: Layer, half: number): number =>
  lineJoin === "miter" ? miterLimit * half : half;

function appearanceReach(layer: Layer): number {
  let reach = 0;
  for (const { on, kind, width = 0, align, offset } of layer.appearance ?? []) {
    if (on === false) continue;
    const away = Math.max(Math.abs(offset?.x ?? 0), Math.abs(offset?.y ?? 0));
    const line = kind === "stroke" && align !== "inside" ? mitred(layer, width) : 0;
    reach = Math.max(reach, away + line);
  }
  return reach;
}
