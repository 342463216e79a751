import { clamp } from "../../base/maths.ts";
import { updateArtboard } from "../document.ts";
import type { Quad } from "../homography.ts";
import type { Artboard, Design, PerspectiveGrid, Point, Rect } from "../records/index.ts";

export type PerspectiveMode = PerspectiveGrid["mode"];
export type Plane = "left" | "right" | "floor";

export const defaultPerspective = (
  { width, height }: Pick<Artboard, "width" | "height">,
  mode: PerspectiveMode = "two",
): PerspectiveGrid => ({
  show: true,
  mode,
  horizon: Math.round(0.42 * height),
  vp1: Math.round((mode === "one" ? 0.5 : -0.3) * width),
  vp2: Math.round(1.3 * width),
  ground: Math.round(0.92 * height),
});

export const togglePerspective = (design: Design, boardID: string): Design =>
  updateArtboard(design, boardID, (board) => {
    const { perspective: grid } = board;
    return { ...board, perspective: grid ? { ...grid, show: !grid.show } : defaultPerspective(board) };
  });

/** Shows the grid with one vanishing point or two. */
export const setPerspectiveMode = (design: Design, boardID: string, mode: PerspectiveMode): Design =>
  updateArtboard(design, boardID, (board) => {
    const usual = defaultPerspective(board, mode);
    const { perspective: grid = usual } = board;
    const vp1 = grid.mode === mode ? grid.vp1 : usual.vp1;
    return { ...board, perspective: { ...grid, mode, show: true, vp1 } };
  });

/** Art stops this far on its way to a vanishing point: nearer, nothing of it would be left. */
const furthest = 0.9;
const nearest = 0.05;
const thinnest = 0.25;

const towards = (from: Point, to: Point, way: number): Point => ({
  x: from.x + (to.x - from.x) * way,
  y: from.y + (to.y - from.y) * way,
});

/** Where the box, in board pixels, lies on a plane of the grid; null for a floor above the horizon. */
export function planeQuad(
  board: Artboard,
  grid: PerspectiveGrid,
  { x, y, w, h }: Rect,
  plane: Plane,
): Quad | null {
  const horizon = board.y + grid.horizon;
  const ends = grid.mode === "one" ? [grid.vp1, grid.vp1] : [grid.vp1, grid.vp2].sort((a, b) => a - b);
  const [left, right] = ends.map((end) => ({ x: board.x + end, y: horizon }));
  const bottom = y + h;
  if (plane !== "floor") {
    // Inside a room the edge beside the viewer stays, at a house's corner the one in the middle.
    const keepsLeft = (plane === "left") === (grid.mode === "one");
    const point = plane === "left" ? left : right;
    const near = keepsLeft ? x : x + w;
    // Seen from the side a wall would have no width.
    const away = point.x - near || 1;
    const reach = Math.sign(away) * Math.max(Math.abs(away), thinnest * w);
    const way = clamp((keepsLeft ? w : -w) / reach, -1, furthest);
    const [top, low] = [y, bottom].map((level) => ({ x: near, y: level }));
    const [farTop, farLow] = [top, low].map((edge) => towards(edge, { x: near + reach, y: horizon }, way));
    return keepsLeft ? [top, farTop, farLow, low] : [farTop, top, low, farLow];
  }
  if (bottom <= horizon + 1) return null;
  if (grid.mode === "one") {
    const depth = bottom - horizon;
    const way = 1 - (Math.max(y, horizon + nearest * depth) - horizon) / depth;
    const [start, end] = [x, x + w].map((at) => ({ x: at, y: bottom }));
    return [towards(start, left, way), towards(end, left, way), end, start];
  }
  const front = { x: x + w / 2, y: bottom };
  const far = Math.hypot(left.x - front.x, left.y - front.y);
  const way = clamp(w / 2 / Math.max(1, far), nearest, furthest);
  const [a, b] = [towards(front, left, way), towards(front, right, way)];
  const back = crossing(a, right, b, left);
  return back && [back, b, front, a];
}

function crossing(a: Point, b: Point, c: Point, d: Point): Point | null {
  const spread = (a.x - b.x) * (c.y - d.y) - (a.y - b.y) * (c.x - d.x);
  if (Math.abs(spread) < 1e-9) return null;
  return towards(a, b, ((a.x - c.x) * (c.y - d.y) - (a.y - c.y) * (c.x - d.x)) / spread);
}
