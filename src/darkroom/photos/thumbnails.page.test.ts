/*
 * Checks in a real page that a tightly cropped photo ends up with a thumbnail made from its full
 * file, not from the small picture.
 */
import { expect, test } from "vitest";
import { blobToDataURL } from "../../base/data-url.ts";
import { addLibraryPhoto } from "../../photo/library/library-store.ts";
import { samplePhoto } from "../../photo/library/sample-photo.ts";
import { createThumbnails } from "./thumbnails.ts";

test("a narrow crop is shown as sharp as the photo has it", async () => {
  const [width, height] = [2000, 1000];
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  // Stripes of 4 pixels shrink to 0.72 at a width of 360, too fine for the small picture to keep.
  for (let x = 0; x < width; x += 8) context.fillRect(x, 0, 4, height);
  const small = new OffscreenCanvas(360, 180);
  small.getContext("2d")!.drawImage(canvas, 0, 0, 360, 180);
  const photo = samplePhoto({
    ...{ id: "bird", name: "Bird.png", width, height },
    thumb: await blobToDataURL(await small.convertToBlob({ type: "image/jpeg" })),
    edits: { crop: { cx: 0.5, cy: 0.5, w: 0.1, h: 0.1, angle: 0 } },
  });
  // Has to come before want, since the sharper picture is rendered from the stored file.
  await addLibraryPhoto(photo, await canvas.convertToBlob());
  const thumbnails = createThumbnails();
  thumbnails.want(photo);
  const contrast = async () => {
    const picture = new Image();
    picture.src = thumbnails.get(photo);
    await picture.decode();
    const shown = new OffscreenCanvas(200, 1).getContext("2d")!;
    shown.drawImage(picture, 0, 0, 200, 100);
    // Keeps the red byte of each pixel; sharp stripes differ widely, blurred ones hardly.
    const reds = shown.getImageData(40, 0, 80, 1).data.filter((_, at) => at % 4 === 0);
    return Math.max(...reds) - Math.min(...reds);
  };
  // The coarse picture arrives first, so the address is asked for again at each try.
  await expect.poll(contrast).toBeGreaterThan(200);
  thumbnails.close();
});
