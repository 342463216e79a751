import { degrees, radians } from "../base/maths.ts";
import { type Flips, type Move, moveBetween } from "./box-refit.ts";
import { layerPointMapping } from "./layer-space.ts";
import type {
  Artboard,
  Layer,
  LayerMask,
  LayerPatch,
  LayerRect,
  MaskOp,
  MaskStroke,
  Point,
} from "./records/index.ts";

type Size = Pick<LayerRect, "w" | "h">;

/**
 * The mask of one box as it lies on another. `move` takes percent of the first to percent of the second, both of these
 * sizes in pixels: it may move, turn, mirror and scale.
 */
export function movedMask(mask: LayerMask, move: Move, before: Size, after: Size): LayerMask {
  const carry = carrierOf(move, before, after);
  const stroke = <Stroke extends MaskStroke>(one: Stroke): Stroke => ({
    ...one,
    points: one.points.map(move),
    size: one.size * carry.widths,
  });
  const op = (one: MaskOp): MaskOp => {
    switch (one.type) {
      case "gradient":
        return { ...one, from: move(one.from), to: move(one.to) };
      case "lasso":
        return { ...one, points: one.points.map(move), feather: one.feather * carry.widths };
      case "stroke":
        return stroke(one);
      case "bitmap":
        return { ...one, ...carry.picture(one) };
    }
  };
  return { ...mask, strokes: (mask.strokes ?? []).map(stroke), ops: (mask.ops ?? []).map(op) };
}

type Placed = Pick<MaskOp & { readonly type: "bitmap" }, "from" | "to" | "angle">;

function carrierOf(move: Move, before: Size, after: Size) {
  const origin = move({ x: 0, y: 0 });
  /** What becomes of a way in pixels */
  const turned = (x: number, y: number): Point => {
    const end = move({ x: (100 * x) / before.w, y: (100 * y) / before.h });
    return { x: ((end.x - origin.x) * after.w) / 100, y: ((end.y - origin.y) * after.h) / 100 };
  };
  const [across, down] = [turned(before.w, 0), turned(0, before.h)];
  const upright = Math.abs(across.y) + Math.abs(down.x) < 1e-6 * (before.w + before.h);
  const area = across.x * down.y - across.y * down.x;
  const grown = Math.sqrt(Math.abs(area) / (before.w * before.h));

  const picture = ({ from = { x: 0, y: 0 }, to = { x: 100, y: 100 }, angle = 0 }: Placed): Placed => {
    if (upright)
      return { from: move(from), to: move(to), ...(angle && { angle: area < 0 ? -angle : angle }) };
    const [cos, sin] = [Math.cos(radians(angle)), Math.sin(radians(angle))];
    const w = ((to.x - from.x) / 100) * before.w;
    const h = ((to.y - from.y) / 100) * before.h;
    const side = turned(w * cos, w * sin);
    const edge = turned(-h * sin, h * cos);
    const wide = Math.hypot(side.x, side.y);
    const high = (edge.y * side.x - edge.x * side.y) / wide;
    const middle = move({ x: (from.x + to.x) / 2, y: (from.y + to.y) / 2 });
    const [dx, dy] = [(50 * wide) / after.w, (50 * high) / after.h];
    return {
      from: { x: middle.x - dx, y: middle.y - dy },
      to: { x: middle.x + dx, y: middle.y + dy },
      angle: degrees(Math.atan2(side.y, side.x)),
    };
  };
  /** Widths are percent of the box's. */
  return { picture, widths: (grown * before.w) / after.w };
}

type Box = Pick<Layer, "x" | "y" | "w" | "h">;

/** The mask of one upright box in its place on another, both in percent of one page */
export const maskInBox = (mask: LayerMask, from: Box, to: Box): LayerMask =>
  movedMask(
    mask,
    ({ x, y }) => ({
      x: ((from.x + (x / 100) * from.w - to.x) / to.w) * 100,
      y: ((from.y + (y / 100) * from.h - to.y) / to.h) * 100,
    }),
    from,
    to,
  );

/** The mask of one layer as it lies on another one */
export function maskOnLayer(artboard: Artboard, mask: LayerMask, from: Layer, to: Layer): LayerMask {
  const [before, after] = [layerPointMapping(artboard, from), layerPointMapping(artboard, to)];
  return movedMask(mask, (point) => after.toLocal(before.toWorld(point)), before.box, after.box);
}

/**
 * For a text that was laid out anew: what was painted out of it stays hidden where it was on the page, such as behind a
 * head. Fades go with the words.
 */
export function maskOnWords(artboard: Artboard, mask: LayerMask, from: Layer, to: Layer): LayerMask {
  const held = maskOnLayer(artboard, mask, from, to);
  return { ...held, ops: held.ops.map((op, place) => (op.type === "gradient" ? mask.ops[place] : op)) };
}

/** For a layer that gets another box (board pixels) without moving what it shows */
export function refitMask(layer: Layer, before: LayerRect, after: LayerRect, flips: Flips = {}): LayerPatch {
  const { mask } = layer;
  return mask ? { mask: movedMask(mask, moveBetween(layer, before, after, flips), before, after) } : {};
}
