import { idle } from "../../base/idle.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import type { Pixels } from "../../render/paint/picture-versions.ts";

/** Pixels of the picture that are made smaller at a time: all at once they take several times as long. */
const bandPixels = 3_000_000;

/** A copy whose long side has at most so many pixels, made without holding up the page */
export async function smallCopy(picture: Pixels, longest: number): Promise<HTMLCanvasElement> {
  const { width, height } = picture;
  const scale = Math.min(1, longest / Math.max(width, height));
  const copy = createCanvas(Math.max(1, Math.round(width * scale)), Math.max(1, Math.round(height * scale)));
  const context = context2D(copy);
  context.imageSmoothingQuality = "high";
  const perRow = height / copy.height;
  const rows = Math.max(1, Math.floor(bandPixels / width / perRow));
  for (let top = 0; top < copy.height; top += rows) {
    const high = Math.min(rows, copy.height - top);
    context.drawImage(picture, 0, top * perRow, width, high * perRow, 0, top, copy.width, high);
    // Browsers only draw once somebody looks: without this all bands would be drawn in one go.
    context.getImageData(0, top, 1, 1);
    await idle();
  }
  return copy;
}
