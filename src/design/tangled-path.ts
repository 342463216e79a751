import type { VectorPath } from "./records/index.ts";

/** Fewer nodes are drawn in no time, however they lie. */
const harmless = 2000;

/** Times that a path may run up and down its whole box: drawing takes the square of it, 3 s at four times as many. */
const mostRuns = 1600;

const known = new WeakMap<VectorPath, VectorPath>();

/**
 * What is drawn of a path that crosses itself thousands of times: with every few nodes left out it looks the same, a
 * solid tangle, and takes no minutes. Long paths that keep to their way, such as maps, are drawn whole.
 */
export function drawablePath(path: VectorPath): VectorPath {
  const nodes = path.contours.reduce((sum, contour) => sum + contour.nodes.length, 0);
  if (nodes < harmless) return path;
  const found = known.get(path);
  if (found) return found;
  const step = Math.ceil(runsOf(path) / mostRuns);
  const drawn =
    step <= 1
      ? path
      : {
          ...path,
          contours: path.contours.map((contour) => ({
            ...contour,
            nodes: contour.nodes.filter((_, index) => index % step === 0),
          })),
        };
  known.set(path, drawn);
  return drawn;
}

export const isTangled = (path: VectorPath): boolean => drawablePath(path) !== path;

/** How often the path runs the whole height of its box; nodes are in percent of it. */
function runsOf({ contours }: VectorPath): number {
  let way = 0;
  for (const { nodes } of contours)
    for (let index = 1; index < nodes.length; index++) way += Math.abs(nodes[index].y - nodes[index - 1].y);
  return way / 100;
}
