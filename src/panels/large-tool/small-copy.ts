import { context2D, createCanvas } from "../../render/canvas.ts";

/** A copy whose long side has at most so many pixels, made without holding up the page */
export async function smallCopy(picture: HTMLCanvasElement, longest: number): Promise<HTMLCanvasElement> {
  const scale = Math.min(1, longest / Math.max(picture.width, picture.height));
  const [width, height] = [picture.width, picture.height].map((side) =>
    Math.max(1, Math.round(side * scale)),
  );
  const copy = await createImageBitmap(picture, {
    resizeWidth: width,
    resizeHeight: height,
    resizeQuality: "high",
  });
  const canvas = createCanvas(width, height);
  context2D(canvas).drawImage(copy, 0, 0);
  copy.close();
  return canvas;
}
