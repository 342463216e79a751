export interface WholePoint {
  readonly x: number;
  readonly y: number;
}

/** Finds edges near others without comparing each with all: every cell of a grid over the points knows its edges. */
export function createEdgeGrid(points: readonly WholePoint[]) {
  let [left, top, right, bottom] = [points[0].x, points[0].y, points[0].x, points[0].y];
  for (const { x, y } of points) {
    if (x < left) left = x;
    else if (x > right) right = x;
    if (y < top) top = y;
    else if (y > bottom) bottom = y;
  }
  const size = Math.ceil(Math.sqrt(points.length)) + 1;
  const [across, down] = [(right - left) / (size - 1) + 1, (bottom - top) / (size - 1) + 1];
  const column = (x: number) => Math.max(0, Math.min(size - 1, Math.floor((x - left) / across)));
  const row = (y: number) => Math.max(0, Math.min(size - 1, Math.floor((y - top) / down)));
  /** The latest entry of each cell; an entry is an edge and the entry before it */
  const latest = new Int32Array(size * size).fill(-1);
  const edges: number[] = [];
  const earlier: number[] = [];

  function add(edge: number, a: WholePoint, b: WholePoint): void {
    const [lastRow, lastColumn] = [row(Math.max(a.y, b.y)), column(Math.max(a.x, b.x))];
    for (let y = row(Math.min(a.y, b.y)); y <= lastRow; y++) {
      for (let x = column(Math.min(a.x, b.x)); x <= lastColumn; x++) {
        earlier.push(latest[y * size + x]);
        latest[y * size + x] = edges.push(edge) - 1;
      }
    }
  }

  /** Whether the test holds for an edge in the cells of this one; it may be asked more than once for the same edge. */
  function some(a: WholePoint, b: WholePoint, test: (edge: number) => boolean): boolean {
    if (Math.max(a.x, b.x) < left || Math.min(a.x, b.x) > right) return false;
    if (Math.max(a.y, b.y) < top || Math.min(a.y, b.y) > bottom) return false;
    const [lastRow, lastColumn] = [row(Math.max(a.y, b.y)), column(Math.max(a.x, b.x))];
    for (let y = row(Math.min(a.y, b.y)); y <= lastRow; y++) {
      for (let x = column(Math.min(a.x, b.x)); x <= lastColumn; x++) {
        for (let entry = latest[y * size + x]; entry >= 0; entry = earlier[entry])
          if (test(edges[entry])) return true;
      }
    }
    return false;
  }

  return { add, some };
}

/** 1, -1 or 0: on which side of the line from a to b the point lies, or on it */
export const side = (a: WholePoint, b: WholePoint, c: WholePoint): number =>
  Math.sign((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x));

export const boxesMeet = (a: WholePoint, b: WholePoint, c: WholePoint, d: WholePoint): boolean =>
  Math.max(a.x, b.x) >= Math.min(c.x, d.x) &&
  Math.max(c.x, d.x) >= Math.min(a.x, b.x) &&
  Math.max(a.y, b.y) >= Math.min(c.y, d.y) &&
  Math.max(c.y, d.y) >= Math.min(a.y, b.y);
