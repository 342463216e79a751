interface WholePoint {
  readonly x: number;
  readonly y: number;
}

/**
 * Whether a closed line of whole numbers crosses or touches itself. Each edge is compared only with those in the
 * same cells of a grid, so a line of thousands of points takes a millisecond.
 */
export function crossesItself(path: readonly WholePoint[]): boolean {
  const count = path.length;
  const grid = createGrid(path);
  /** The latest entry of each cell; an entry is an edge and the entry before it */
  const latest = new Int32Array(grid.size * grid.size).fill(-1);
  const edges: number[] = [];
  const earlier: number[] = [];
  for (let edge = 0; edge < count; edge++) {
    const a = path[edge];
    const b = path[edge + 1 < count ? edge + 1 : 0];
    if (turnsBack(a, b, path[(edge + 2) % count])) return true;
    const lastRow = grid.row(Math.max(a.y, b.y));
    const lastColumn = grid.column(Math.max(a.x, b.x));
    for (let row = grid.row(Math.min(a.y, b.y)); row <= lastRow; row++) {
      for (let column = grid.column(Math.min(a.x, b.x)); column <= lastColumn; column++) {
        const cell = row * grid.size + column;
        for (let entry = latest[cell]; entry >= 0; entry = earlier[entry]) {
          const other = edges[entry];
          const apart = edge - other;
          if (apart === 1 || apart === count - 1) continue;
          if (edgesMeet(a, b, path[other], path[other + 1 < count ? other + 1 : 0])) return true;
        }
        earlier.push(latest[cell]);
        latest[cell] = edges.push(edge) - 1;
      }
    }
  }
  return false;
}

function createGrid(path: readonly WholePoint[]) {
  let [left, top, right, bottom] = [path[0].x, path[0].y, path[0].x, path[0].y];
  for (const { x, y } of path) {
    if (x < left) left = x;
    else if (x > right) right = x;
    if (y < top) top = y;
    else if (y > bottom) bottom = y;
  }
  const size = Math.ceil(Math.sqrt(path.length));
  const [across, down] = [(right - left) / size + 1, (bottom - top) / size + 1];
  return {
    size: size + 1,
    column: (x: number) => Math.floor((x - left) / across),
    row: (y: number) => Math.floor((y - top) / down),
  };
}

const side = (a: WholePoint, b: WholePoint, c: WholePoint): number =>
  Math.sign((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x));

const turnsBack = (a: WholePoint, b: WholePoint, c: WholePoint): boolean =>
  side(a, b, c) === 0 && (b.x - a.x) * (c.x - b.x) + (b.y - a.y) * (c.y - b.y) < 0;

function edgesMeet(a: WholePoint, b: WholePoint, c: WholePoint, d: WholePoint): boolean {
  if (Math.max(a.x, b.x) < Math.min(c.x, d.x) || Math.max(c.x, d.x) < Math.min(a.x, b.x)) return false;
  if (Math.max(a.y, b.y) < Math.min(c.y, d.y) || Math.max(c.y, d.y) < Math.min(a.y, b.y)) return false;
  return side(a, b, c) * side(a, b, d) <= 0 && side(c, d, a) * side(c, d, b) <= 0;
}
