import drawnRows from "./catalog/catalog-rows.json";
import type { DrawnRow } from "./draw-library.ts";
import { createArtPainter } from "./painter.ts";

const frames = new Map((drawnRows as unknown as readonly DrawnRow[]).map((row) => [row[0], row[7]]));
const painter = createArtPainter();

/** The piece of this address at three times its size; null when the library has none of that name */
export async function drawFineCopy(address: string): Promise<Blob | null> {
  const id = /([a-z0-9-]+)\.webp(\?|$)/.exec(address)?.[1] ?? "";
  const frame = frames.get(id);
  if (!frame) return null;
  const { picture } = await painter.run({ id, frame, times: 3, quality: 0.9 });
  return picture ?? null;
}
