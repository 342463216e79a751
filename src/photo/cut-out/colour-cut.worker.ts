/*
 * Answers each request with a white bitmap whose alpha says how much of the picture goes there, by
 * way of one canvas that first holds the picture and then the mask.
 */
import { answerRequests } from "../../base/worker-pool.ts";
import { type ColourCut, cutByColour } from "./colour-cut.ts";

export interface CutTask {
  readonly picture: ImageBitmap;
  readonly cut: ColourCut;
}

/** White whose alpha is how much of the picture goes */
answerRequests(
  ({ picture, cut }: CutTask): ImageBitmap => {
    const { width, height } = picture;
    const canvas = new OffscreenCanvas(width, height);
    const context = canvas.getContext("2d", { willReadFrequently: true })!;
    context.drawImage(picture, 0, 0);
    // The canvas holds the pixels by now, so the bitmap's memory can go. Its size had to be read
    // before, since a closed bitmap reports 0 by 0.
    picture.close();
    const pixels = context.getImageData(0, 0, width, height);
    const gone = cutByColour(pixels, cut);
    // The picture's own buffer becomes the mask, which works because `gone` is a separate array
    // and already complete.
    pixels.data.fill(255);
    for (let pixel = 0; pixel < gone.length; pixel++) pixels.data[4 * pixel + 3] = gone[pixel]!;
    context.putImageData(pixels, 0, 0);
    return canvas.transferToImageBitmap();
  },
  (mask) => [mask],
);
