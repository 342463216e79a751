/*
 * Keeps an offset for each cell of a grid, leading to the place its content comes from, and lets
 * brushes change these offsets. A dab writes into the planes at once and widens the touched
 * rectangle. endStep cuts that rectangle out of the copy made before the stroke, keeps it for
 * undo, and brings the copy up to date. Dabs without an endStep between them count as one step,
 * while undo, relax and clear end the running one themselves.
 */
import { clamp } from "../../base/maths.ts";
import type { Point, Rect } from "../../design/records/index.ts";
import type { BendField } from "../../render/bend/bend.ts";

export type LiquifyTool =
  "warp" | "reconstruct" | "smooth" | "twirl" | "twirlLeft" | "pucker" | "bloat" | "push" | "freeze" | "thaw";

/** They go on working while the pointer is held still, at the brush's rate. */
export const worksStill = (tool: LiquifyTool): boolean =>
  ["twirl", "twirlLeft", "pucker", "bloat", "reconstruct"].includes(tool);

export interface LiquifyBrush {
  /** Diameter in cells */
  readonly size: number;
  /** 1..100, as is the rate */
  readonly pressure: number;
  readonly rate: number;
}

/**
 * Holds what `rect` contained before the step, in the order of #planes: dx, dy, frozen.
 */
interface Step {
  readonly rect: Rect;
  readonly planes: readonly (Float32Array | Uint8Array)[];
}

const mostSteps = 25;

/** How brushes have moved the content of a picture, cell by cell; `frozen` ones stay as they are. */
export class LiquifyField implements BendField {
  readonly w: number;
  readonly h: number;
  readonly dx: Float32Array;
  readonly dy: Float32Array;
  readonly frozen: Uint8Array;
  /** All as it was when the running stroke began: of each step only what it changed is kept */
  readonly #before: readonly (Float32Array | Uint8Array)[];
  readonly #steps: Step[] = [];
  /**
   * Bounds of all that changed since the last endStep; null when there is nothing to end.
   */
  #touched: Rect | null = null;

  constructor(w: number, h: number) {
    this.w = w;
    this.h = h;
    this.dx = new Float32Array(w * h);
    this.dy = new Float32Array(w * h);
    this.frozen = new Uint8Array(w * h);
    this.#before = [new Float32Array(w * h), new Float32Array(w * h), new Uint8Array(w * h)];
  }

  /**
   * Frozen cells don't count: a field that was only frozen is still.
   */
  get isStill(): boolean {
    return !this.dx.some(Boolean) && !this.dy.some(Boolean);
  }

  get canUndo(): boolean {
    return this.#steps.length > 0;
  }

  /** Ends a step: all that was done since the last one. */
  endStep(): void {
    const rect = this.#touched;
    this.#touched = null;
    if (!rect) return;
    this.#steps.push({ rect, planes: this.#before.map((plane) => cutOut(plane, this.w, rect)) });
    if (this.#steps.length > mostSteps) this.#steps.shift();
    // The copy must equal the planes again before the next stroke, and outside `rect` it already
    // does.
    for (const [place, plane] of this.#planes.entries())
      putBack(this.#before[place], this.w, rect, cutOut(plane, this.w, rect));
  }

  /** Takes the last step back and tells where; null when there is none. */
  undo(): Rect | null {
    // In the middle of a stroke this makes a step of what was done so far, which is then the one
    // taken back.
    this.endStep();
    const step = this.#steps.pop();
    if (!step) return null;
    for (const [place, plane] of step.planes.entries()) {
      // The copy goes back along with the planes, or the next step would record values that were
      // undone.
      putBack(this.#before[place], this.w, step.rect, plane);
      putBack(this.#planes[place], this.w, step.rect, plane);
    }
    return step.rect;
  }

  /** Goes half the way back to the picture as it was; frozen cells stay. */
  relax(): void {
    this.endStep();
    for (let i = 0; i < this.frozen.length; i++) {
      if (this.frozen[i]) continue;
      this.dx[i] /= 2;
      this.dy[i] /= 2;
    }
    this.#touch({ x: 0, y: 0, w: this.w, h: this.h });
    this.endStep();
  }

  clear(): void {
    this.endStep();
    // This empties `frozen` too, so nothing is protected afterwards; undo brings it back.
    for (const plane of this.#planes) plane.fill(0);
    this.#touch({ x: 0, y: 0, w: this.w, h: this.h });
    this.endStep();
  }

  /** One touch of the brush, in cells, with the way since the last one. Gives the cells that it may have changed. */
  dab(tool: LiquifyTool, at: Point, motion: Point, { size, pressure, rate }: LiquifyBrush): Rect {
    const { w, h, dx, dy, frozen } = this;
    const radius = Math.max(2, size / 2);
    const left = Math.max(0, Math.floor(at.x - radius));
    const top = Math.max(0, Math.floor(at.y - radius));
    const right = Math.min(w - 1, Math.ceil(at.x + radius));
    const bottom = Math.min(h - 1, Math.ceil(at.y + radius));
    const rect = { x: left, y: top, w: right - left + 1, h: bottom - top + 1 };
    // A dab wholly beside the field touches nothing, so it leaves no step behind.
    if (rect.w < 1 || rect.h < 1) return { x: 0, y: 0, w: 0, h: 0 };
    this.#touch(rect);
    const far = Math.hypot(motion.x, motion.y);
    // What is read has to be as it was before this touch.
    const reach = Math.ceil(far + 0.2 * radius) + 5;
    // These three read neighbouring cells, some of which this loop has already written. Warp reads
    // up to `far` rows away and smooth 4; the spare 5 covers that and the extra row for sampling.
    const old = ["warp", "push", "smooth"].includes(tool)
      ? this.#copyRows(top - reach, bottom + reach)
      : null;
    // 4 at full pressure and rate, 1 with both at 50.
    const speed = (pressure / 100) * (rate / 100) * 4;
    for (let y = top; y <= bottom; y++) {
      for (let x = left; x <= right; x++) {
        const ox = x - at.x;
        const oy = y - at.y;
        const k = Math.hypot(ox, oy) / radius;
        if (k >= 1) continue;
        const i = y * w + x;
        if (tool === "freeze" || tool === "thaw") {
          // Freezing has a hard edge, without falloff. It comes before the check for frozen cells,
          // or thaw could never reach them.
          frozen[i] = tool === "freeze" ? 1 : 0;
          continue;
        }
        if (frozen[i]) continue;
        // 1 in the middle and 0 at the rim, with a soft start at both; halfway out it is 0.75² =
        // 0.56.
        const falloff = (1 - k * k) ** 2;
        const strength = falloff * (pressure / 100);
        if (tool === "warp" || tool === "push") {
          const share =
            tool === "warp" ? strength : (Math.min(far || 1, 0.2 * radius) * strength) / (far || 1);
          // Push turns the motion a quarter to its left: (4, 0) becomes (0, -4), which is upwards
          // as y grows downwards. Its length is capped at a fifth of the radius.
          const vx = (tool === "warp" ? motion.x : motion.y) * share;
          const vy = (tool === "warp" ? motion.y : -motion.x) * share;
          // Takes over the offset found where the content now comes from and adds the way there,
          // so dabs build on each other: a drag by 3 over an unmoved place gives 0 - 3 = -3.
          dx[i] = sample(old!.dx, w, h, x - vx, y - vy) - vx;
          dy[i] = sample(old!.dy, w, h, x - vx, y - vy) - vy;
        } else if (tool === "smooth") {
          const share = Math.min(1, 0.5 * strength);
          const mean = meanAround(old!, w, h, x, y);
          dx[i] += (mean.x - dx[i]) * share;
          dy[i] += (mean.y - dy[i]) * share;
        } else if (tool === "reconstruct") {
          // At speed 4 the middle is restored by a single dab; at speed 1 it keeps three quarters
          // of its offset.
          const kept = 1 - Math.min(1, 0.25 * falloff * speed);
          dx[i] *= kept;
          dy[i] *= kept;
        } else if (tool === "bloat" || tool === "pucker") {
          // Bloat fetches content from nearer the middle, which enlarges it. With `ox` 5, falloff
          // 0.88 and speed 4, dx changes by 5 * -0.06 * 0.88 * 4 = -1.06.
          const share = (tool === "bloat" ? -0.06 : 0.06) * falloff * speed;
          dx[i] += ox * share;
          dy[i] += oy * share;
        } else {
          const angle = (tool === "twirl" ? 0.12 : -0.12) * falloff * speed;
          const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
          // Adds the way from this cell to where it would lie once turned about the brush's
          // middle, at most 0.48 radians per dab.
          dx[i] += ox * cos - oy * sin - ox;
          dy[i] += ox * sin + oy * cos - oy;
        }
      }
    }
    return rect;
  }

  get #planes(): readonly (Float32Array | Uint8Array)[] {
    return [this.dx, this.dy, this.frozen];
  }

  #touch({ x, y, w, h }: Rect): void {
    const old = this.#touched ?? { x, y, w, h };
    const left = Math.min(old.x, x);
    const top = Math.min(old.y, y);
    const right = Math.max(old.x + old.w, x + w);
    this.#touched = { x: left, y: top, w: right - left, h: Math.max(old.y + old.h, y + h) - top };
  }

  readonly #spare = { dx: new Float32Array(), dy: new Float32Array() };

  /**
   * Refreshes only the rows from `from` to `to`, both included; others may date from earlier dabs
   * and must not be read. The next call overwrites the same buffers.
   */
  #copyRows(from: number, to: number): { dx: Float32Array; dy: Float32Array } {
    const spare = this.#spare;
    if (!spare.dx.length) {
      spare.dx = this.dx.slice();
      spare.dy = this.dy.slice();
    }
    const start = clamp(from, 0, this.h) * this.w;
    const end = clamp(to + 1, 0, this.h) * this.w;
    spare.dx.set(this.dx.subarray(start, end), start);
    spare.dy.set(this.dy.subarray(start, end), start);
    return spare;
  }
}

/** Between the four cells around the place; beyond the edge it is the edge's. */
function sample(plane: Float32Array, w: number, h: number, x: number, y: number): number {
  // Stopping just short of the last column keeps a right neighbour: with w 100, x ends at 98.999,
  // between columns 98 and 99.
  const atX = clamp(x, 0, Math.max(0, w - 1.001));
  const atY = clamp(y, 0, Math.max(0, h - 1.001));
  const column = Math.floor(atX);
  const row = Math.floor(atY);
  const [u, v] = [atX - column, atY - row];
  const right = Math.min(w - 1, column + 1);
  const [line, next] = [row * w, Math.min(h - 1, row + 1) * w];
  const above = plane[line + column] * (1 - u) + plane[line + right] * u;
  return above * (1 - v) + (plane[next + column] * (1 - u) + plane[next + right] * u) * v;
}

function meanAround(
  { dx, dy }: { readonly dx: Float32Array; readonly dy: Float32Array },
  w: number,
  h: number,
  x: number,
  y: number,
): Point {
  const sum = { x: 0, y: 0 };
  let some = 0;
  // Looks at every second cell, at most 25 instead of 81. Starting from `y % 2` at the edge keeps
  // the steps in line with the cell itself, so it is among them and `some` is never 0.
  for (let row = Math.max(y % 2, y - 4); row <= Math.min(h - 1, y + 4); row += 2)
    for (let column = Math.max(x % 2, x - 4); column <= Math.min(w - 1, x + 4); column += 2) {
      sum.x += dx[row * w + column];
      sum.y += dy[row * w + column];
      some++;
    }
  return { x: sum.x / some, y: sum.y / some };
}

/**
 * The result is an array of its own, of the plane's type, so later dabs don't change a kept step.
 */
function cutOut<Plane extends Float32Array | Uint8Array>(plane: Plane, width: number, rect: Rect): Plane {
  const cut = new (plane.constructor as new (size: number) => Plane)(rect.w * rect.h);
  for (let row = 0; row < rect.h; row++) {
    const start = (rect.y + row) * width + rect.x;
    cut.set(plane.subarray(start, start + rect.w), row * rect.w);
  }
  return cut;
}

function putBack<Plane extends Float32Array | Uint8Array>(
  plane: Plane,
  width: number,
  rect: Rect,
  cut: Plane,
): void {
  for (let row = 0; row < rect.h; row++)
    plane.set(cut.subarray(row * rect.w, (row + 1) * rect.w), (rect.y + row) * width + rect.x);
}
