import type { Rasterizer } from "../pictures.ts";
import { drawSample } from "./draw-sample.ts";

const photos = import.meta.glob<string>("../../../../../shared/samples/photos/night-launch.jpg", {
  query: "?url",
  import: "default",
  eager: true,
});

let night: Promise<ImageBitmap> | undefined;

export const nightPhoto = (): Promise<ImageBitmap> =>
  (night ??= fetch(Object.values(photos)[0]).then(async (answer) => createImageBitmap(await answer.blob())));

interface Cell {
  readonly width: number;
  readonly height: number;
  /** Pixels of the sheet for each of the film */
  readonly scale: number;
}

/** For contact sheets: moments side by side. Each row has a colour behind it, or the photograph of a night. */
export const strip = <Content>(
  name: string,
  rasterizer: Rasterizer<Content>,
  rows: readonly { readonly behind: string; readonly content: Content }[],
  frames: readonly number[],
  { width, height, scale }: Cell,
) => ({
  name,
  width: width * frames.length,
  height: height * rows.length,
  async draw(target: HTMLCanvasElement) {
    const context = target.getContext("2d")!;
    for (const [row, { behind, content }] of rows.entries()) {
      await rasterizer.prepare?.(content);
      for (const [column, frame] of frames.entries()) {
        const { canvas, w, h } = drawSample(rasterizer, content, frame, { scale });
        context.save();
        context.translate(column * width, row * height);
        context.beginPath();
        context.rect(0, 0, width - 1, height - 1);
        context.clip();
        if (behind === "night") {
          const photo = await nightPhoto();
          context.drawImage(photo, 0, 0, width, (width * photo.height) / photo.width);
        } else {
          context.fillStyle = behind;
          context.fillRect(0, 0, width, height);
        }
        const [wide, high] = [w * scale, h * scale];
        context.drawImage(canvas, (width - wide) / 2, (height - high) / 2, wide, high);
        context.restore();
      }
    }
  },
});
