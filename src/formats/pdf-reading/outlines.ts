import type { Contour, PathNode, Rect, VectorPath } from "../../design/records/index.ts";
import { applyMatrix, type Matrix } from "../shared/affine.ts";

export interface Outline {
  readonly path: VectorPath;
  /** Around all nodes and handles: never smaller than what is drawn */
  readonly bounds: Rect;
}

type Node = { -readonly [Key in keyof PathNode]: PathNode[Key] };

/** How many numbers follow each command of the reader: move, line, cubic and quadratic curve, close */
const lengths = [2, 2, 6, 4, 0];

/** A path as the reader packs it, placed on the page */
export function readOutline(data: ArrayLike<number>, matrix: Matrix): Outline {
  const contours: Contour[] = [];
  let nodes: Node[] = [];
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity];
  const point = (place: number) => {
    const [x, y] = applyMatrix(matrix, data[place], data[place + 1]);
    if (x < left) left = x;
    if (x > right) right = x;
    if (y < top) top = y;
    if (y > bottom) bottom = y;
    return { x, y };
  };
  const finish = (closed: boolean) => {
    if (nodes.length > 1) contours.push({ closed, nodes: closed ? withoutDouble(nodes) : nodes });
    nodes = nodes.length ? [{ x: nodes[0].x, y: nodes[0].y }] : [];
  };
  for (let at = 0; at < data.length; ) {
    const command = data[at++];
    if (command === 0) {
      finish(false);
      nodes = [point(at)];
    } else if (command === 1) nodes.push(point(at));
    else if (command === 4) finish(true);
    else {
      const last = nodes[nodes.length - 1] ?? point(at);
      if (!nodes.length) nodes.push(last);
      const first = point(at);
      if (command === 2) {
        last.out = first;
        nodes.push({ ...point(at + 4), in: point(at + 2) });
      } else {
        const end = point(at + 2);
        const near = (from: number, handle: number) => from + ((handle - from) * 2) / 3;
        last.out = { x: near(last.x, first.x), y: near(last.y, first.y) };
        nodes.push({ ...end, in: { x: near(end.x, first.x), y: near(end.y, first.y) } });
      }
    }
    at += lengths[command] ?? 0;
  }
  finish(false);
  const bounds = left <= right ? { x: left, y: top, w: right - left, h: bottom - top } : none;
  return { path: { contours }, bounds };
}

const none: Rect = { x: 0, y: 0, w: 0, h: 0 };

/** Many programs draw back to the start before they close. */
function withoutDouble(nodes: Node[]): Node[] {
  const [first, last] = [nodes[0], nodes[nodes.length - 1]];
  const isDouble = Math.abs(first.x - last.x) < 1e-3 && Math.abs(first.y - last.y) < 1e-3;
  if (!isDouble || nodes.length < 3) return nodes;
  return [{ ...first, ...(last.in && { in: last.in }) }, ...nodes.slice(1, -1)];
}

export const rectOutline = ({ x, y, w, h }: Rect): VectorPath => ({
  contours: [
    {
      closed: true,
      nodes: [
        { x, y },
        { x: x + w, y },
        { x: x + w, y: y + h },
        { x, y: y + h },
      ],
    },
  ],
});

/** The box that the path fills, when it is one that stands upright */
export function uprightBox({ path, bounds }: Outline): Rect | null {
  const [contour] = path.contours;
  if (path.contours.length !== 1 || contour.nodes.length !== 4) return null;
  const near = (a: number, b: number) => Math.abs(a - b) < 0.01;
  const corners = contour.nodes.every(
    ({ x, y, in: before, out }, index) =>
      !before &&
      !out &&
      (near(x, bounds.x) || near(x, bounds.x + bounds.w)) &&
      (near(y, bounds.y) || near(y, bounds.y + bounds.h)) &&
      // Neighbours share one side, so that a bow tie is no box.
      near(x, contour.nodes[(index + 1) % 4].x) !== near(y, contour.nodes[(index + 1) % 4].y),
  );
  return corners ? bounds : null;
}
