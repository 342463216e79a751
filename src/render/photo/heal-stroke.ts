import { clamp, hypotenuse } from "../../base/maths.ts";
import { pointsBounds } from "../../design/geometry.ts";
import type { PixelPicture, Point, Rect, RetouchStroke } from "../../design/records/index.ts";

/** The pixels that dabs of that radius may change, as whole ones */
export function around(points: readonly Point[], radius: number): Rect {
  const { x, y, w, h } = pointsBounds(points);
  const [left, top] = [Math.floor(x - radius) - 1, Math.floor(y - radius) - 1];
  return { x: left, y: top, w: Math.ceil(x + w + radius) + 2 - left, h: Math.ceil(y + h + radius) + 2 - top };
}

/** How far around its middle a dab that heals looks, in radii */
export const healingReach = 1.25;

/**
 * Paints along the points with what lies (dx, dy) away, all in pixels. "heal" also carries over the difference
 * in colour around the dab. Sources are read from the picture as it was before the stroke. `tall`: the height of the
 * brush by its width, where the picture is drawn out of proportion
 */
export function healStroke(
  picture: PixelPicture,
  points: readonly Point[],
  radius: number,
  dx: number,
  dy: number,
  mode: RetouchStroke["mode"],
  hardness = 0.5,
  tall = 1,
): void {
  const { data, width, height } = picture;
  const reach = Math.max(1, radius);
  const high = Math.max(1, radius * tall);
  // Only the rows that the stroke reads: a whole large picture would be copied for every small spot.
  const rows = points.flatMap(({ y }) => [y, y + dy]);
  const first = Math.max(0, Math.floor(Math.min(...rows) - healingReach * high) - 1);
  const last = Math.min(height, Math.ceil(Math.max(...rows) + healingReach * high) + 2);
  const snapshot = data.slice(first * width * 4, last * width * 4);
  points.forEach((point, index) => {
    const before = points[Math.max(0, index - 1)];
    const way = Math.hypot((point.x - before.x) / reach, (point.y - before.y) / high);
    const steps = Math.max(1, Math.ceil(4 * way));
    for (let step = index ? 1 : 0; step <= steps; step++) {
      const t = step / steps;
      dab(before.x + (point.x - before.x) * t, before.y + (point.y - before.y) * t);
    }
  });

  function dab(cx: number, cy: number): void {
    const offset = [0, 0, 0];
    if (mode === "heal") {
      const here = ringMean(cx, cy);
      const there = ringMean(cx + dx, cy + dy);
      for (let k = 0; k < 3; k++) offset[k] = here[k] - there[k];
    }
    const bottom = Math.min(height - 1, Math.floor(cy + high));
    const right = Math.min(width - 1, Math.floor(cx + reach));
    for (let y = Math.max(0, Math.ceil(cy - high)); y <= bottom; y++) {
      const sourceY = Math.round(y + dy);
      if (sourceY < 0 || sourceY >= height) continue;
      for (let x = Math.max(0, Math.ceil(cx - reach)); x <= right; x++) {
        const sourceX = Math.round(x + dx);
        const far = hypotenuse((x - cx) / reach, (y - cy) / high);
        if (far > 1 || sourceX < 0 || sourceX >= width) continue;
        const weight = far < hardness ? 1 : clamp(1 - (far - hardness) / Math.max(0.01, 1 - hardness), 0, 1);
        const to = (y * width + x) * 4;
        const from = ((sourceY - first) * width + sourceX) * 4;
        for (let k = 0; k < 4; k++)
          data[to + k] = data[to + k] + (snapshot[from + k] + (offset[k] ?? 0) - data[to + k]) * weight;
      }
    }
  }

  function ringMean(cx: number, cy: number): number[] {
    const sum = [0, 0, 0];
    let count = 0;
    for (let spoke = 0; spoke < 24; spoke++) {
      const angle = (spoke / 24) * 2 * Math.PI;
      const x = Math.round(cx + Math.cos(angle) * healingReach * reach);
      const y = Math.round(cy + Math.sin(angle) * healingReach * high);
      if (x < 0 || y < 0 || x >= width || y >= height) continue;
      count++;
      for (let k = 0; k < 3; k++) sum[k] += snapshot[((y - first) * width + x) * 4 + k];
    }
    return sum.map((value) => (count ? value / count : 0));
  }
}
