import type { Contour, PathNode } from "../../design/records/index.ts";
import type { TracedShape } from "./trace-image.ts";

/**
 * A traced shape as plain numbers. Hundreds of thousands of node records would hold the page up while they cross from
 * the worker; numbers cross at once, and the records are made here a few at a time.
 */
export interface PackedShape extends Omit<TracedShape, "path"> {
  /** Nodes of each contour */
  readonly counts: Uint32Array<ArrayBuffer>;
  /** For each node its place, `in` and `out`, NaN for a handle that it lacks, and 1 when it is smooth */
  readonly values: Float64Array<ArrayBuffer>;
}

const nodeSize = 7;

export function packShape({ path, ...shape }: TracedShape): PackedShape {
  const counts = Uint32Array.from(path.contours, ({ nodes }) => nodes.length);
  const values = new Float64Array(nodeSize * counts.reduce((sum, count) => sum + count, 0)).fill(Number.NaN);
  let place = 0;
  for (const { nodes } of path.contours) {
    for (const node of nodes) {
      [node, node.in, node.out].forEach((point, index) => {
        if (!point) return;
        values[place + 2 * index] = point.x;
        values[place + 2 * index + 1] = point.y;
      });
      values[place + 6] = node.smooth ? 1 : 0;
      place += nodeSize;
    }
  }
  return { ...shape, counts, values };
}

/** Milliseconds of work before the page gets its turn */
const longestTurn = 10;

export async function unpackShapes(
  packed: readonly PackedShape[],
  signal?: AbortSignal,
): Promise<TracedShape[]> {
  const shapes: TracedShape[] = [];
  let begun = performance.now();
  for (const { counts, values, ...shape } of packed) {
    const contours: Contour[] = [];
    let place = 0;
    for (const count of counts) {
      const nodes = Array.from({ length: count }, (_, index) => readNode(values, place + nodeSize * index));
      contours.push({ closed: true, nodes });
      place += nodeSize * count;
      if (performance.now() - begun < longestTurn) continue;
      await new Promise((resolve) => setTimeout(resolve));
      signal?.throwIfAborted();
      begun = performance.now();
    }
    shapes.push({ ...shape, path: { contours, fillRule: "evenodd" } });
  }
  return shapes;
}

function readNode(values: Float64Array, place: number): PathNode {
  const point = (offset: number) => ({ x: values[place + offset], y: values[place + offset + 1] });
  return {
    ...point(0),
    ...(!Number.isNaN(values[place + 2]) && { in: point(2) }),
    ...(!Number.isNaN(values[place + 4]) && { out: point(4) }),
    ...(values[place + 6] === 1 && { smooth: true }),
  };
}
