import type { Design } from "../../design/records/index.ts";
import { type PassedPicture, takePassedPictures } from "../../store/passed-pictures.ts";
import { ImageCache } from "../image-cache.ts";
import { startText } from "../text/start.ts";
import { renderArtboard } from "./render-artboard.ts";

/** Draws the first page of a design as an export would, away from the studio's page. */
self.onmessage = async ({ data }: MessageEvent<{ design: Design; pictures: readonly PassedPicture[] }>) => {
  try {
    await startText();
    takePassedPictures(data.pictures);
    const canvas = await renderArtboard(data.design, data.design.artboards[0], new ImageCache());
    const bitmap = (canvas as unknown as OffscreenCanvas).transferToImageBitmap();
    self.postMessage(bitmap, { transfer: [bitmap] });
  } catch (error) {
    self.postMessage((error as Error).stack);
  }
};
