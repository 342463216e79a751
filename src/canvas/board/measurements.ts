import type { Artboard, Rect } from "../../design/records/index.ts";
import { seenBoxes } from "./seen-boxes.ts";

/** A gap between the moving box and its neighbour or the artboard's edge, as a line in board pixels. */
export interface SpacingMeasure {
  readonly x1: number;
  readonly y1: number;
  readonly x2: number;
  readonly y2: number;
  readonly label: string;
  /** The gap on the other side is the same */
  readonly equal: boolean;
}

export function spacingMeasurements(
  artboard: Artboard,
  moving: Rect,
  excludedIDs: ReadonlySet<string>,
): SpacingMeasure[] {
  const neighbours = seenBoxes(artboard, excludedIDs)
    .filter(({ layer }) => layer.kind !== "adjust" && !(layer.paint && layer.w >= 99 && layer.h >= 99))
    .map(({ box }) => box);
  const right = moving.x + moving.w;
  const bottom = moving.y + moving.h;
  const beside = neighbours.filter((box) => box.y < bottom && box.y + box.h > moving.y);
  const along = neighbours.filter((box) => box.x < right && box.x + box.w > moving.x);

  const last = (edges: number[], edge: number) => Math.max(...edges.filter((value) => value <= edge));
  const first = (edges: number[], edge: number) => Math.min(...edges.filter((value) => value >= edge));
  const or = (value: number, fallback: number) => (Number.isFinite(value) ? value : fallback);
  const leftEdge = or(
    last(
      beside.map((box) => box.x + box.w),
      moving.x,
    ),
    artboard.x,
  );
  const rightEdge = or(
    first(
      beside.map((box) => box.x),
      right,
    ),
    artboard.x + artboard.width,
  );
  const topEdge = or(
    last(
      along.map((box) => box.y + box.h),
      moving.y,
    ),
    artboard.y,
  );
  const bottomEdge = or(
    first(
      along.map((box) => box.y),
      bottom,
    ),
    artboard.y + artboard.height,
  );

  const gaps = {
    left: moving.x - leftEdge,
    right: rightEdge - right,
    above: moving.y - topEdge,
    below: bottomEdge - bottom,
  };
  const equalAcross = Math.abs(gaps.left - gaps.right) < 1 && gaps.left > 0;
  const equalDown = Math.abs(gaps.above - gaps.below) < 1 && gaps.above > 0;
  const middleX = moving.x + moving.w / 2;
  const middleY = moving.y + moving.h / 2;
  const across = (x1: number, x2: number) => ({ x1, x2, y1: middleY, y2: middleY, equal: equalAcross });
  const down = (y1: number, y2: number) => ({ y1, y2, x1: middleX, x2: middleX, equal: equalDown });
  return [
    { gap: gaps.left, line: across(leftEdge, moving.x) },
    { gap: gaps.right, line: across(right, rightEdge) },
    { gap: gaps.above, line: down(topEdge, moving.y) },
    { gap: gaps.below, line: down(bottom, bottomEdge) },
  ]
    .filter(({ gap }) => gap > 0)
    .map(({ gap, line }) => ({ ...line, label: String(Math.round(gap)) }));
}
