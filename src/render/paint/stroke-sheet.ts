import { createSpares } from "../../base/spares.ts";
import type { Rect } from "../../design/records/index.ts";
import type { DabSurface } from "../brush/stamper.ts";
import { context2D, createCanvas } from "../canvas.ts";

const side = 256;

/** Squares of finished strokes: canvases that are thrown away stay in memory for long. */
const spares = createSpares<CanvasRenderingContext2D>((kept) => kept.length <= 200);

/** The dabs of a running stroke, on as many squares as it reaches: a blank canvas of a large layer takes too long. */
export class StrokeSheet implements DabSurface {
  readonly #matrix: DOMMatrix;
  readonly scale: number;
  readonly #squares = new Map<string, { context: CanvasRenderingContext2D; x: number; y: number }>();
  #changed: Rect[] = [];

  /** The matrix takes the stroke's points to pixels. */
  constructor(matrix: DOMMatrix) {
    this.#matrix = matrix;
    const { a, b, c, d } = matrix;
    this.scale = Math.max(Math.hypot(a, b), Math.hypot(c, d));
  }

  contextsAt(x: number, y: number, reach: number): CanvasRenderingContext2D[] {
    const at = this.#matrix.transformPoint({ x, y });
    const around = reach * this.scale + 1;
    const region = { x: at.x - around, y: at.y - around, w: 2 * around, h: 2 * around };
    this.#note(region);
    const contexts: CanvasRenderingContext2D[] = [];
    for (let row = Math.floor(region.y / side); row * side < region.y + region.h; row++)
      for (let column = Math.floor(region.x / side); column * side < region.x + region.w; column++)
        contexts.push(this.#square(column, row));
    return contexts;
  }

  /** Regions that dabs fell on since the last time, neighbours put together. */
  takeChanges(): readonly Rect[] {
    const changed = this.#changed;
    this.#changed = [];
    return changed;
  }

  /** Lays the dabs into a context whose axes are the pixels'. */
  drawOn(context: CanvasRenderingContext2D, { x, y, w, h }: Rect): void {
    for (const square of this.#squares.values()) {
      if (square.x < x + w && square.y < y + h && square.x + side > x && square.y + side > y)
        context.drawImage(square.context.canvas, square.x, square.y);
    }
  }

  /** The stroke is over. */
  giveBack(): void {
    spares.give(...[...this.#squares.values()].map(({ context }) => context));
    this.#squares.clear();
  }

  /** Long lines are kept in several pieces: the box around a whole slanted one is mostly empty. */
  #note(region: Rect): void {
    const last = this.#changed.at(-1);
    if (last) {
      const x = Math.min(last.x, region.x);
      const y = Math.min(last.y, region.y);
      const w = Math.max(last.x + last.w, region.x + region.w) - x;
      const h = Math.max(last.y + last.h, region.y + region.h) - y;
      if (w * h <= Math.max(side * side, 1.3 * (last.w * last.h + region.w * region.h))) {
        this.#changed[this.#changed.length - 1] = { x, y, w, h };
        return;
      }
    }
    this.#changed.push(region);
  }

  #square(column: number, row: number): CanvasRenderingContext2D {
    const key = `${column},${row}`;
    let square = this.#squares.get(key);
    if (!square) {
      const context = spares.take() ?? context2D(createCanvas(side, side));
      context.reset();
      const [x, y] = [column * side, row * side];
      const { a, b, c, d, e, f } = this.#matrix;
      context.setTransform(a, b, c, d, e - x, f - y);
      square = { context, x, y };
      this.#squares.set(key, square);
    }
    return square.context;
  }
}
