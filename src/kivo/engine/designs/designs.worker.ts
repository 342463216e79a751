import { createAllowance } from "../../../base/queue.ts";
import { answerRequests } from "../../../base/worker-pool.ts";
import type { Artboard, Design } from "../../../design/records/index.ts";
import { contentBounds } from "../../../render/artboard/ready-renders.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { cutOut } from "../../../render/canvas.ts";
import { ImageCache } from "../../../render/image-cache.ts";
import { startText } from "../../../render/text/start.ts";
import { encodePicture } from "../../../store/encode-picture.ts";
import { type PassedPicture, takePassedPictures } from "../../../store/passed-pictures.ts";
import type { DesignPiece } from "./design-pieces.ts";

export interface DesignTask {
  readonly design: Design;
  readonly artboard: Artboard;
  readonly pieces: readonly DesignPiece[];
  /** Pixels for each one of the artboard */
  readonly scale: number;
  readonly pictures: readonly PassedPicture[];
  /** Gets each piece as a `DrawnPiece` as soon as it is encoded. */
  readonly port: MessagePort;
}

/** A piece without its empty edges, and where it lies in the drawn artboard, in its pixels */
export interface DrawnPiece {
  readonly piece: number;
  readonly png: Blob;
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

const ready = startText();
/** Fainter pixels can't be seen. */
const faintest = 2;
/** Drawn pictures that wait for being encoded at a time */
const mostAtOnce = Math.max(2, Math.min(8, navigator.hardwareConcurrency ?? 2));

answerRequests<DesignTask, null>(async (task) => {
  takePassedPictures(task.pictures);
  await ready;
  const images = new ImageCache();
  const allowance = createAllowance(mostAtOnce);
  const encoded: Promise<void>[] = [];
  for (const [place, piece] of task.pieces.entries()) {
    await allowance.room(1);
    const drawn = await draw(task, piece, images);
    if (!drawn) continue;
    const { canvas, x, y } = drawn;
    const sent = encodePicture(canvas).then((png) => {
      const { width: w, height: h } = canvas;
      task.port.postMessage({ piece: place, png, x, y, w, h } satisfies DrawnPiece);
    });
    // The first failure ends it all, below; until then none counts as unheard.
    allowance.hold(1, sent).catch(() => undefined);
    encoded.push(sent);
  }
  await Promise.all(encoded);
  task.port.postMessage(null);
  return null;
});

async function draw(
  { design, artboard, scale }: DesignTask,
  { isBackground, layers }: DesignPiece,
  images: ImageCache,
): Promise<{ canvas: HTMLCanvasElement; x: number; y: number } | null> {
  if (isBackground) {
    const bare = { ...artboard, layers: artboard.layers.filter(({ id }) => layers.has(id)) };
    return { canvas: await renderArtboard(design, bare, images, { scale, spill: false }), x: 0, y: 0 };
  }
  const alone = { only: layers, transparent: true, spill: false } as const;
  const canvas = await renderArtboard(design, artboard, images, { scale, ...alone });
  const bounds = contentBounds(canvas, faintest);
  return bounds && { canvas: cutOut(canvas, bounds), x: bounds.x, y: bounds.y };
}
