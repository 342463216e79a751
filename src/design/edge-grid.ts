export interface WholePoint {
  readonly x: number;
  readonly y: number;
}

/** Closed outlines as plain numbers: loops over them are fast from the first time on. */
export interface Edges {
  /** Of each point, which also stands for the edge from there to the `next` one */
  readonly x: Float64Array;
  readonly y: Float64Array;
  readonly next: Int32Array;
}

/** Knows the edges in each cell of a grid over them, so that none has to be compared with all others. */
export interface EdgeGrid {
  /** Cells on each side */
  readonly size: number;
  /** Where the edges of each cell begin, those of the next cell behind them; an edge may lie in several. */
  readonly starts: Int32Array;
  readonly edges: Int32Array;
  /** The cells around a box, or null when it lies beside all of them */
  cellsOf(left: number, top: number, right: number, bottom: number): CellRange | null;
}

interface CellRange {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

export function edgesOf(points: readonly WholePoint[], next = nextPoints(points.length)): Edges {
  const x = new Float64Array(points.length);
  const y = new Float64Array(points.length);
  for (let place = 0; place < points.length; place++) {
    const point = points[place];
    x[place] = point.x;
    y[place] = point.y;
  }
  return { x, y, next };
}

export function createEdgeGrid({ x, y, next }: Edges): EdgeGrid {
  const count = next.length;
  let [left, top, right, bottom] = [x[0], y[0], x[0], y[0]];
  for (let place = 1; place < count; place++) {
    if (x[place] < left) left = x[place];
    else if (x[place] > right) right = x[place];
    if (y[place] < top) top = y[place];
    else if (y[place] > bottom) bottom = y[place];
  }
  const size = Math.ceil(Math.sqrt(count)) + 1;
  const [across, down] = [(right - left) / (size - 1) + 1, (bottom - top) / (size - 1) + 1];
  const [columns, rows] = [new Int32Array(count), new Int32Array(count)];
  for (let place = 0; place < count; place++) {
    columns[place] = (x[place] - left) / across;
    rows[place] = (y[place] - top) / down;
  }

  const starts = new Int32Array(size * size + 1);
  let edges = new Int32Array(0);
  // Counted first, then laid in from the end of each cell's stretch to its beginning
  for (const isCounted of [false, true]) {
    if (isCounted) {
      for (let cell = 1; cell < starts.length; cell++) starts[cell] += starts[cell - 1];
      edges = new Int32Array(starts[starts.length - 1]);
    }
    for (let edge = 0; edge < count; edge++) {
      const end = next[edge];
      const firstColumn = Math.min(columns[edge], columns[end]);
      const lastColumn = Math.max(columns[edge], columns[end]);
      const lastRow = Math.max(rows[edge], rows[end]);
      for (let row = Math.min(rows[edge], rows[end]); row <= lastRow; row++)
        for (let cell = row * size + firstColumn; cell <= row * size + lastColumn; cell++)
          if (isCounted) edges[--starts[cell]] = edge;
          else starts[cell]++;
    }
  }

  return {
    ...{ size, starts, edges },
    cellsOf(boxLeft, boxTop, boxRight, boxBottom) {
      if (boxRight < left || boxLeft > right || boxBottom < top || boxTop > bottom) return null;
      return {
        left: Math.max(0, Math.floor((boxLeft - left) / across)),
        top: Math.max(0, Math.floor((boxTop - top) / down)),
        right: Math.min(size - 1, Math.floor((boxRight - left) / across)),
        bottom: Math.min(size - 1, Math.floor((boxBottom - top) / down)),
      };
    },
  };
}

/** How two edges lie */
export const apart = 0;
export const touching = 1;
export const crossing = 2;

/** From the edge that begins at this point of the first outlines to one of the second, which may be the same */
export function meeting(first: Edges, one: number, second: Edges, other: number): number {
  const { x, y } = first;
  const end = first.next[one];
  const ax = x[one];
  const bx = x[end];
  const cx = second.x[other];
  const last = second.next[other];
  const dx = second.x[last];
  if (ax < bx ? (cx < ax && dx < ax) || (cx > bx && dx > bx) : (cx < bx && dx < bx) || (cx > ax && dx > ax))
    return apart;
  const ay = y[one];
  const by = y[end];
  const cy = second.y[other];
  const dy = second.y[last];
  if (ay < by ? (cy < ay && dy < ay) || (cy > by && dy > by) : (cy < by && dy < by) || (cy > ay && dy > ay))
    return apart;
  const ofC = (bx - ax) * (cy - ay) - (by - ay) * (cx - ax);
  const ofD = (bx - ax) * (dy - ay) - (by - ay) * (dx - ax);
  if ((ofC > 0 && ofD > 0) || (ofC < 0 && ofD < 0)) return apart;
  const ofA = (dx - cx) * (ay - cy) - (dy - cy) * (ax - cx);
  const ofB = (dx - cx) * (by - cy) - (dy - cy) * (bx - cx);
  if ((ofA > 0 && ofB > 0) || (ofA < 0 && ofB < 0)) return apart;
  return ofA && ofB && ofC && ofD ? crossing : touching;
}

/** The point that follows each one on a single closed outline */
export function nextPoints(count: number): Int32Array {
  const next = new Int32Array(count);
  for (let place = 1; place < count; place++) next[place - 1] = place;
  return next;
}
