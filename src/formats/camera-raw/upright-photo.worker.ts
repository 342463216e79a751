import { answerRequests } from "../../base/worker-pool.ts";
import { type CameraFacts, readCameraFacts } from "./camera-facts.ts";
import { findLargestJpeg } from "./embedded-jpeg.ts";
import { heifToJpeg } from "./heif.ts";
import { isHeif } from "./heif-boxes.ts";

export interface RawTask {
  readonly file: Blob;
  /** A JPEG of the system's own RAW engine */
  readonly developed: Blob | null;
  /** Whoever decodes the whole photo turns it upright. */
  readonly isUpright: boolean;
}

export interface UprightPhoto {
  readonly facts: CameraFacts;
  /** A JPEG, null when the file has none that can be shown */
  readonly file: Blob | null;
  readonly picture: ImageBitmap | null;
}

const quality = 0.95;

/** Quarter turns clockwise by the camera's tag; mirrored pictures come from no camera. */
const turns: Readonly<Record<number, number>> = { 3: 2, 6: 1, 8: 3 };

answerRequests(
  async ({ file, developed, isUpright }: RawTask): Promise<UprightPhoto> => {
    const bytes = new Uint8Array(await file.arrayBuffer());
    const facts = readCameraFacts(bytes);
    const whole = developed ?? (isHeif(bytes) ? await heifToJpeg(bytes) : null);
    const found = whole ? null : findLargestJpeg(bytes);
    const jpeg =
      whole ?? (found && new Blob([bytes.subarray(found.start, found.end)], { type: "image/jpeg" }));
    if (!jpeg) return { facts, file: null, picture: null };
    const picture = await createImageBitmap(jpeg).catch(() => {
      throw new Error("That photo couldn't be decoded.");
    });
    // A JPEG with a tag of its own was turned while it was decoded.
    const own = readCameraFacts(new Uint8Array(await jpeg.slice(0, 2 ** 18).arrayBuffer())).orientation;
    const quarters = (whole && isUpright) || own ? 0 : (turns[facts.orientation ?? 1] ?? 0);
    if (!quarters) return { facts, file: jpeg, picture };
    const turned = turn(picture, quarters);
    const upright = await turned.convertToBlob({ type: "image/jpeg", quality });
    return { facts, file: upright, picture: turned.transferToImageBitmap() };
  },
  ({ picture }) => (picture ? [picture] : []),
);

function turn(picture: ImageBitmap, quarters: number): OffscreenCanvas {
  const { width, height } = picture;
  const canvas = quarters % 2 ? new OffscreenCanvas(height, width) : new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  context.translate(canvas.width / 2, canvas.height / 2);
  context.rotate((quarters * Math.PI) / 2);
  context.drawImage(picture, -width / 2, -height / 2);
  picture.close();
  return canvas;
}
