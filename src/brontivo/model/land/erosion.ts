/*
 * Wears a height field down by following single drops of water over it. The drops work one after
 * another on a scaled copy of the heights, so each runs over ground the earlier ones have changed.
 * Only at the end does a smoothing pass write the result into the field. The order of drops and of
 * random numbers decides the outcome, so the same field, amount and seed give the same land.
 */
import { clamp } from "../../../base/maths.ts";
import { SplitMix64 } from "../random/split-mix.ts";
import type { HeightField } from "./height-field.ts";

const mostDrops = 40_000;
/** Steps of one cell after which a drop has dried up */
const longestWay = 32;
/** How much of its way a drop keeps where the ground turns */
const inertia = 0.06;
const capacityFactor = 4;
const leastCapacity = 0.01;
const rate = 0.3;
const gravity = 4;
/** What is left of a drop after each step */
const dryness = 0.98;

/** Rain runs down one drop after another, digs where it is fast and leaves its load where it slows down. */
export function erode(field: HeightField, amount: number, seed: number): void {
  const { n } = field;
  // Grows with the number of cells up to the cap: 64 cells a side and an amount of 0.5 give 2457
  // drops.
  const drops = Math.min(mostDrops, Math.trunc(amount * n * n * 1.2));
  if (drops <= 0) return;
  const unit = Math.max(0.05, field.cell);
  const width = n + 1;
  // Heights are counted in cells, so a slope means the same on coarse and fine grids. The lower
  // bound on the unit avoids dividing by almost nothing.
  const ground = field.heights.map((height) => height / unit);
  const random = new SplitMix64(seed + 1234);
  for (let drop = 0; drop < drops; drop++) {
    let x = random.range(1, n - 1);
    let z = random.range(1, n - 1);
    let [wayX, wayZ, speed, water, load] = [0, 0, 1, 1, 0];
    for (let step = 0; step < longestWay; step++) {
      const column = Math.trunc(x);
      const row = Math.trunc(z);
      if (column < 0 || column >= n || row < 0 || row >= n) break;
      const fx = x - column;
      const fz = z - row;
      const i = row * width + column;
      const [h00, h10, h01, h11] = [ground[i]!, ground[i + 1]!, ground[i + width]!, ground[i + width + 1]!];
      const before = (h00 * (1 - fx) + h10 * fx) * (1 - fz) + (h01 * (1 - fx) + h11 * fx) * fz;
      wayX = wayX * inertia - ((h10 - h00) * (1 - fz) + (h11 - h01) * fz) * (1 - inertia);
      wayZ = wayZ * inertia - ((h01 - h00) * (1 - fx) + (h11 - h10) * fx) * (1 - inertia);
      const length = Math.sqrt(wayX * wayX + wayZ * wayZ);
      // On level ground there is no direction to follow, and dividing by this length would blow
      // up.
      if (length < 0.00001) break;
      wayX /= length;
      wayZ /= length;
      x += wayX;
      z += wayZ;
      const nextColumn = Math.trunc(x);
      const nextRow = Math.trunc(z);
      if (nextColumn < 0 || nextColumn >= n || nextRow < 0 || nextRow >= n) break;
      const j = nextRow * width + nextColumn;
      const gx = x - nextColumn;
      const gz = z - nextRow;
      // Has to be read before the corners below are changed, as both places may share them.
      const after =
        (ground[j]! * (1 - gx) + ground[j + 1]! * gx) * (1 - gz) +
        (ground[j + width]! * (1 - gx) + ground[j + width + 1]! * gx) * gz;
      const rise = after - before;
      const capacity = Math.max(-rise * speed * water * capacityFactor, leastCapacity);
      // Positive leaves soil, negative digs. Uphill the drop fills the hollow behind it, by no
      // more than the rise or its load. Overloaded, it leaves 0.3 of the excess. Otherwise it
      // digs, but never deeper than the way down: load 0.1, capacity 0.5 and a rise of -0.05 give
      // -0.05, not -0.12.
      const left =
        load > capacity || rise > 0
          ? rise > 0
            ? Math.min(rise, load)
            : (load - capacity) * rate
          : -Math.min((capacity - load) * rate, -rise);
      load -= left;
      // The four weights add up to 1, so the ground gains exactly what the load loses.
      ground[i] = h00 + left * (1 - fx) * (1 - fz);
      ground[i + 1] = h10 + left * fx * (1 - fz);
      ground[i + width] = h01 + left * (1 - fx) * fz;
      ground[i + width + 1] = h11 + left * fx * fz;
      speed = Math.sqrt(Math.max(0, speed * speed + gravity * rise));
      water *= dryness;
    }
  }
  soften(field, ground, unit);
}

/** Takes the scratches out that single drops left. */
function soften({ n, heights }: HeightField, ground: Float32Array, unit: number): void {
  const width = n + 1;
  for (let row = 0; row <= n; row++)
    for (let column = 0; column <= n; column++) {
      const i = row * width + column;
      // Points on the border lack a neighbour and keep their own height.
      const isInner = clamp(row, 1, n - 1) === row && clamp(column, 1, n - 1) === column;
      const around = isInner
        ? (ground[i - 1]! + ground[i + 1]! + ground[i - width]! + ground[i + width]!) / 4
        : ground[i]!;
      heights[i] = (0.7 * ground[i]! + 0.3 * around) * unit;
    }
}
