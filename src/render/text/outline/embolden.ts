import type { PathCommand } from "./path-command.ts";

interface Spot {
  x: number;
  y: number;
}

/**
 * Grows a letter by `distance` on all sides, as the page does when a family has no bold: every point of the
 * outline, handles too, moves outwards along the bisector of its two edges.
 */
export function emboldenLetter(commands: readonly PathCommand[], distance: number): PathCommand[] {
  const contours = splitContours(commands);
  const area = contours.reduce((sum, contour) => sum + signedArea(contour.flatMap(pointsOf)), 0);
  const outwards = area > 0 ? distance : -distance;
  return contours.flatMap((contour) => {
    const moved = grow(contour.flatMap(pointsOf), outwards);
    let next = 0;
    const take = () => moved[next++];
    return contour.map((command): PathCommand => {
      if (command.type === "Z") return command;
      if (command.type === "M" || command.type === "L") return { type: command.type, ...take() };
      const first = take();
      if (command.type === "Q") return { type: "Q", x1: first.x, y1: first.y, ...take() };
      const second = take();
      return { type: "C", x1: first.x, y1: first.y, x2: second.x, y2: second.y, ...take() };
    });
  });
}

function splitContours(commands: readonly PathCommand[]): PathCommand[][] {
  const contours: PathCommand[][] = [];
  for (const command of commands) {
    if (command.type === "M") contours.push([command]);
    else contours.at(-1)?.push(command);
  }
  return contours;
}

function pointsOf(command: PathCommand): Spot[] {
  if (command.type === "Z") return [];
  const end = { x: command.x, y: command.y };
  if (command.type === "Q") return [{ x: command.x1, y: command.y1 }, end];
  if (command.type !== "C") return [end];
  return [{ x: command.x1, y: command.y1 }, { x: command.x2, y: command.y2 }, end];
}

const signedArea = (points: readonly Spot[]): number =>
  points.reduce((sum, a, index) => {
    const b = points[(index + 1) % points.length];
    return sum + (a.x * b.y - b.x * a.y) / 2;
  }, 0);

function grow(points: readonly Spot[], distance: number): Spot[] {
  return points.map((point, index) => {
    const before = edgeNormal(points, index, -1);
    const after = edgeNormal(points, index, 1);
    if (!before || !after) return point;
    const along = 1 + before.x * after.x + before.y * after.y;
    // Sharp corners would shoot out; they are cut at twice the distance.
    const reach = distance / Math.max(0.5, along);
    return { x: point.x + (before.x + after.x) * reach, y: point.y + (before.y + after.y) * reach };
  });
}

/** To the outside of the nearest edge that has a length, looking back or forth. */
function edgeNormal(points: readonly Spot[], index: number, step: 1 | -1): Spot | null {
  const point = points[index];
  for (let away = 1; away < points.length; away += 1) {
    const other = points[(index + step * away + points.length) % points.length];
    const dx = (other.x - point.x) * step;
    const dy = (other.y - point.y) * step;
    const length = Math.hypot(dx, dy);
    if (length > 1e-6) return { x: dy / length, y: -dx / length };
  }
  return null;
}
