import type { Point } from "../../design/records/index.ts";

/** Where a pin sits on the picture, and where it has been dragged, in pixels of the picture */
export interface PuppetPin {
  readonly id: string;
  readonly from: Point;
  readonly to: Point;
}

export const isAtRest = ({ from, to }: PuppetPin): boolean => from.x === to.x && from.y === to.y;

/** How much nearer pins count more */
const alpha = 1.2;

/** Where a place of the picture goes when it follows the pins as stiffly as it can: turned, never stretched. */
export function puppetMap(place: Point, pins: readonly Omit<PuppetPin, "id">[]): Point {
  if (!pins.length) return place;
  let sum = 0;
  const before = { x: 0, y: 0 };
  const after = { x: 0, y: 0 };
  const weights: number[] = [];
  for (const { from, to } of pins) {
    const far = (from.x - place.x) ** 2 + (from.y - place.y) ** 2;
    if (far < 1e-6) return to;
    const weight = 1 / far ** alpha;
    weights.push(weight);
    sum += weight;
    before.x += weight * from.x;
    before.y += weight * from.y;
    after.x += weight * to.x;
    after.y += weight * to.y;
  }
  const [px, py, qx, qy] = [before.x / sum, before.y / sum, after.x / sum, after.y / sum];
  const away = { x: place.x - px, y: place.y - py };
  const turned = { x: 0, y: 0 };
  for (const [index, { from, to }] of pins.entries()) {
    const [fx, fy, tx, ty] = [from.x - px, from.y - py, to.x - qx, to.y - qy];
    const along = tx * fx + ty * fy;
    const beside = ty * fx - tx * fy;
    turned.x += weights[index] * (along * away.x - beside * away.y);
    turned.y += weights[index] * (along * away.y + beside * away.x);
  }
  const length = Math.hypot(turned.x, turned.y);
  if (pins.length === 1 || length < 1e-9) return { x: place.x + qx - px, y: place.y + qy - py };
  const kept = Math.hypot(away.x, away.y) / length;
  return { x: qx + turned.x * kept, y: qy + turned.y * kept };
}
