import { answerRequests } from "../../../base/worker-pool.ts";

export interface Cut {
  readonly picture: ImageBitmap;
  readonly width: number;
  readonly height: number;
}

/** Reading a picture back from the graphics card waits for all that is still being drawn there. */
answerRequests(({ picture, width, height }: Cut): Promise<Blob> => {
  const canvas = new OffscreenCanvas(width, height);
  const scale = Math.max(width / picture.width, height / picture.height);
  const pen = canvas.getContext("2d")!;
  pen.imageSmoothingQuality = "high";
  const [wide, high] = [picture.width * scale, picture.height * scale];
  pen.drawImage(picture, (width - wide) / 2, (height - high) / 2, wide, high);
  picture.close();
  return canvas.convertToBlob({ type: "image/png" });
});
