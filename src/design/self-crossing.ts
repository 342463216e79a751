/*
 * Finds whether a closed path meets itself: each edge is first tested against its successor, then
 * against the others that share a grid cell with it.
 */
import { apart, createEdgeGrid, type Edges, edgesOf, meeting, type WholePoint } from "./edge-grid.ts";

/** Whether a closed line of whole numbers crosses or touches itself; thousands of points take a millisecond. */
export function crossesItself(path: readonly WholePoint[]): boolean {
  const all = edgesOf(path);
  const { next } = all;
  for (let edge = 0; edge < next.length; edge++) if (turnsBack(all, edge)) return true;
  const { starts, edges } = createEdgeGrid(all);
  for (let cell = 1; cell < starts.length; cell++) {
    const end = starts[cell];
    for (let place = starts[cell - 1]; place < end; place++) {
      const one = edges[place];
      for (let further = place + 1; further < end; further++) {
        const other = edges[further];
        // Neighbours share a corner and would always meet; `turnsBack` has judged them already.
        if (next[one] !== other && next[other] !== one && meeting(all, one, all, other) !== apart)
          return true;
      }
    }
  }
  return false;
}

function turnsBack({ x, y, next }: Edges, a: number): boolean {
  const b = next[a];
  const c = next[b];
  const acrossX = x[b] - x[a];
  const acrossY = y[b] - y[a];
  const onX = x[c] - x[b];
  const onY = y[c] - y[b];
  // Parallel and opposite: (0,0), (4,0), (1,0) gives cross product 0 and dot product -12. An edge
  // without length gives 0 and passes.
  return acrossX * onY === acrossY * onX && acrossX * onX + acrossY * onY < 0;
}
