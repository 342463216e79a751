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
  const cells: number[][] = [];
  for (let edge = 0; edge < count; edge++) {
    const [a, b] = [path[edge], path[(edge + 1) % count]];
    if (turnsBack(a, b, path[(edge + 2) % count])) return true;
    const [left, right] = a.x < b.x ? [a.x, b.x] : [b.x, a.x];
    const [top, bottom] = a.y < b.y ? [a.y, b.y] : [b.y, a.y];
    for (let row = grid.row(top); row <= grid.row(bottom); row++) {
      for (let column = grid.column(left); column <= grid.column(right); column++) {
        const cell = (cells[row * grid.size + column] ??= []);
        for (const other of cell) {
          const apart = edge - other;
          if (apart === 1 || apart === count - 1) continue;
          if (edgesMeet(a, b, path[other], path[(other + 1) % count])) return true;
        }
        cell.push(edge);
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
