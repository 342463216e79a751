import { boxesMeet, createEdgeGrid, side, type WholePoint } from "./edge-grid.ts";

/** Whether a closed line of whole numbers crosses or touches itself; thousands of points take a millisecond. */
export function crossesItself(path: readonly WholePoint[]): boolean {
  const count = path.length;
  const grid = createEdgeGrid(path);
  for (let edge = 0; edge < count; edge++) {
    const a = path[edge];
    const b = path[edge + 1 < count ? edge + 1 : 0];
    if (turnsBack(a, b, path[(edge + 2) % count])) return true;
    const meets = (other: number) => {
      const apart = edge - other;
      if (apart === 1 || apart === count - 1) return false;
      return edgesMeet(a, b, path[other], path[other + 1 < count ? other + 1 : 0]);
    };
    if (grid.some(a, b, meets)) return true;
    grid.add(edge, a, b);
  }
  return false;
}

const turnsBack = (a: WholePoint, b: WholePoint, c: WholePoint): boolean =>
  side(a, b, c) === 0 && (b.x - a.x) * (c.x - b.x) + (b.y - a.y) * (c.y - b.y) < 0;

const edgesMeet = (a: WholePoint, b: WholePoint, c: WholePoint, d: WholePoint): boolean =>
  boxesMeet(a, b, c, d) && side(a, b, c) * side(a, b, d) <= 0 && side(c, d, a) * side(c, d, b) <= 0;
