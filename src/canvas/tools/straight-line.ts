import { pointDistance } from "../../design/points.ts";
import type { Point } from "../../design/records/index.ts";
import type { Pointing } from "../board/types.ts";

/** The end of a line from `from` to the pointer; Shift turns it to the nearest eighth of a turn. */
export function lineEnd(from: Point, { point, shift }: Pointing): Point {
  if (!shift) return point;
  const length = pointDistance(from, point);
  const eighth = Math.PI / 4;
  const angle = Math.round(Math.atan2(point.y - from.y, point.x - from.x) / eighth) * eighth;
  return { x: from.x + length * Math.cos(angle), y: from.y + length * Math.sin(angle) };
}
