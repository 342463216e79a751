import { createTurns, madeAhead } from "../../../base/queue.ts";
import { type FilmPainter, mostUnderWay, type PaintedPicture } from "./film-painter.ts";
import type { FilmSources } from "./film-sources.ts";

/**
 * Lets `use` ask for the pictures of a film one after another. While one is encoded, the next ones are decoded, drawn
 * and read: each of these waits for another part of the computer.
 */
export async function paintAhead<Result>(
  sources: FilmSources,
  painter: FilmPainter,
  count: number,
  frameOf: (index: number) => number,
  use: (next: () => Promise<PaintedPicture>) => Promise<Result>,
): Promise<Result> {
  const draw = createTurns(1);
  // The card's canvas holds one picture at a time.
  const pictures = madeAhead(count, painter.way === "card" ? 1 : mostUnderWay, async (index) => {
    const frame = frameOf(index);
    const { picture } = await draw(async () => {
      await sources.prepare(frame);
      await painter.turn();
      return { picture: painter.paint(frame) };
    });
    return picture;
  });
  try {
    return await use(async () => (await pictures.next()).value as PaintedPicture);
  } finally {
    await pictures.return();
  }
}
