import { context2D } from "../../render/canvas.ts";
import { drawPressPicture } from "../shared/press-picture.ts";
import { apart, type InkColours, points } from "./ink-reader.ts";

const side = points ** 2;

/** The colours of a press by its ICC profile; null when that can't be read. */
export async function inkColours(profile: Uint8Array): Promise<InkColours | null> {
  const inks = new Uint8Array(4 * side ** 2).map(
    (_, at) => 255 - apart * (Math.floor((at >> 2) / points ** (at % 4)) % points),
  );
  const shown = await drawPressPicture({ width: side, height: side, data: new Blob([inks]) }, profile);
  return shown && context2D(shown).getImageData(0, 0, side, side).data;
}
