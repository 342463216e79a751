/*
 * Turns a refined edge into a picture on a canvas, and gathers the brush strokes that steer the
 * refining. `drawEdge` recolours a copy of the result for the chosen view. `EdgeMarks` keeps each
 * stroke twice: as values in `data`, one byte per grid cell, and as a line on `canvas` for the
 * eye. A stroke begins with `press`, which picks the mark, and goes on with `move`; `clear`
 * empties only the values and `hideStroke` only the line.
 */
import type { Point } from "../../design/records/index.ts";
import { edgeMarks } from "../../photo/cut-out/refine-edge.ts";
import type { RefinedEdge } from "../../photo/cut-out/refine-edge.worker.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";

export type EdgeView = "overlay" | "black" | "white" | "layers" | "mask" | "original";

export interface EdgeLook {
  readonly view: EdgeView;
  /** Percent */
  readonly overlay: number;
  readonly band: boolean;
}

const tint = [230, 30, 70];
const bandTint = [120, 200, 255];
const bandAlpha = 160;

export function drawEdge(
  canvas: HTMLCanvasElement,
  { width, height, pixels, band }: RefinedEdge,
  { view, overlay, band: showBand }: EdgeLook,
): void {
  // Setting a canvas's size wipes it, even to the same numbers, so this waits for a real change.
  if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height });
  // A copy, because the loop overwrites what it reads and the same result is drawn again for
  // another view.
  const image = new ImageData(pixels.slice(), width, height);
  const { data } = image;
  for (let at = 0; at < data.length; at += 4) {
    const alpha = data[at + 3] / 255;
    for (let channel = 0; channel < 3; channel++) {
      const colour = data[at + channel];
      // At alpha 0 and overlay 55, a red of 100 becomes 100 + 130 × 0.55 = 171.5, stored as 172.
      // At alpha 255 it stays 100.
      if (view === "overlay")
        data[at + channel] = colour + (tint[channel] - colour) * (1 - alpha) * (overlay / 100);
      else if (view === "black") data[at + channel] = colour * alpha;
      else if (view === "white") data[at + channel] = colour * alpha + 255 * (1 - alpha);
      else if (view === "mask") data[at + channel] = 255 * alpha;
    }
    // `original` matches no case above, so it ends as the untouched colour made opaque.
    if (view !== "layers") data[at + 3] = 255;
    if (!showBand || view === "original" || !band[at >> 2]) continue;
    for (let channel = 0; channel < 3; channel++)
      data[at + channel] = (data[at + channel] + bandTint[channel]) / 2;
    // Matters for `layers` only, the others being opaque by now: a clear pixel rises to 160, or
    // its tint wouldn't show.
    data[at + 3] = Math.max(bandAlpha, data[at + 3]);
  }
  context2D(canvas).putImageData(image, 0, 0);
}

/** Pixels on the long side of the grid that is painted on */
const longestMarks = 760;

/** What is painted on a mask's edge. Places are 0..1 of the picture, the brush's size counts in the grid's cells. */
export class EdgeMarks {
  readonly w: number;
  readonly h: number;
  readonly data: Uint8Array;
  /** Shows the running stroke, until its result is there */
  readonly canvas: HTMLCanvasElement;
  isEmpty = true;
  #last: Point | null = null;
  #mark: number = edgeMarks.refine;

  constructor({ width, height }: { readonly width: number; readonly height: number }) {
    // A picture of 3000 × 1500 gets a grid of 760 × 380. Small ones aren't enlarged, and a very
    // thin one keeps at least one cell.
    const scale = Math.min(1, longestMarks / Math.max(width, height));
    this.w = Math.max(1, Math.round(width * scale));
    this.h = Math.max(1, Math.round(height * scale));
    this.data = new Uint8Array(this.w * this.h);
    this.canvas = createCanvas(this.w, this.h);
  }

  press(at: Point, size: number, keeps: boolean): void {
    this.#mark = keeps ? edgeMarks.keep : edgeMarks.refine;
    // Without this, the new stroke would be joined to the end of the one before.
    this.#last = null;
    this.isEmpty = false;
    this.move(at, size);
  }

  /** Fills the way from the last place too: a quick hand leaves no gaps. */
  move(at: Point, size: number): void {
    const now = { x: at.x * this.w, y: at.y * this.h };
    const from = this.#last ?? now;
    // Dabs lie an eighth of the brush apart, but at least one cell: size 40 over 100 cells gives
    // 20 steps. A press has no way to go and makes one dab.
    const steps = Math.max(1, Math.ceil(Math.hypot(now.x - from.x, now.y - from.y) / Math.max(1, size / 8)));
    for (let step = 1; step <= steps; step++)
      this.#dab(
        from.x + ((now.x - from.x) * step) / steps,
        from.y + ((now.y - from.y) * step) / steps,
        size / 2,
      );
    this.#last = now;
    const context = context2D(this.canvas);
    context.strokeStyle = `rgb(${bandTint.join()})`;
    context.lineCap = "round";
    context.lineWidth = size;
    context.beginPath();
    context.moveTo(from.x, from.y);
    // A canvas doesn't stroke a line without length, so the tiny shift lets a single click show as
    // a dot.
    context.lineTo(now.x + 0.01, now.y);
    context.stroke();
  }

  clear(): void {
    this.data.fill(0);
    this.isEmpty = true;
  }

  hideStroke(): void {
    context2D(this.canvas).clearRect(0, 0, this.w, this.h);
  }

  /**
   * Cells beyond the grid are left out. A later mark replaces an earlier one, so the last stroke
   * over a place wins.
   */
  #dab(atX: number, atY: number, radius: number): void {
    const { w, h, data } = this;
    for (let y = Math.max(0, Math.floor(atY - radius)); y < Math.min(h, Math.ceil(atY + radius)); y++)
      for (let x = Math.max(0, Math.floor(atX - radius)); x < Math.min(w, Math.ceil(atX + radius)); x++)
        if ((x - atX) ** 2 + (y - atY) ** 2 <= radius ** 2) data[y * w + x] = this.#mark;
  }
}
