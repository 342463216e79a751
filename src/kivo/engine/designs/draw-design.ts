import { clamp } from "../../../base/maths.ts";
import { createWorkerPool } from "../../../base/worker-pool.ts";
import { withSharedArt } from "../../../design/operations/shared-art.ts";
import type { Artboard, Design } from "../../../design/records/index.ts";
import { passPictures } from "../../../store/passed-pictures.ts";
import { pictures } from "../../../store/pictures.ts";
import { type DesignPiece, piecesOf } from "./design-pieces.ts";
import type { DesignTask, DrawnPiece } from "./designs.worker.ts";

/** A piece of a design as a picture file */
export interface DesignLayer extends Pick<DesignPiece, "name" | "blend"> {
  readonly png: Blob;
  /** In the drawn artboard, in its pixels */
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

export interface DesignLayers<Kept> {
  /** From the lowest up */
  readonly layers: readonly Kept[];
  /** Pixels for each one of the artboard */
  readonly scale: number;
}

const worker = createWorkerPool<DesignTask, null>(
  () => new Worker(new URL("./designs.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 15_000 },
);

/**
 * Draws every layer of an artboard by itself, so that they add up to the artboard again. `keep` takes each picture as
 * soon as it is encoded, while the next ones are drawn; nothing of it holds up the page.
 */
export async function drawDesign<Kept>(
  design: Design,
  artboard: Artboard,
  longestSide: number,
  keep: (layer: DesignLayer, place: number) => Promise<Kept | null>,
  progress: (done: number, total: number) => void = () => {},
): Promise<DesignLayers<Kept>> {
  const scale = clamp(longestSide / Math.max(artboard.width, artboard.height), 0.25, 3);
  // A slide brings the picture that runs across its carousel.
  const page = withSharedArt(artboard, design.artboards);
  const pieces = piecesOf(page);
  const kept: Promise<Kept | null>[] = [];
  const { port1: port, port2 } = new MessageChannel();
  const all = new Promise<void>((resolve) => {
    port.onmessage = ({ data }: MessageEvent<DrawnPiece | null>) => {
      if (!data) return resolve();
      const { piece, ...drawn } = data;
      const { name, blend } = pieces[piece];
      kept[piece] = keep({ name, blend, ...drawn }, piece);
      // The first failure ends it all, below; until then none counts as unheard.
      kept[piece].catch(() => undefined);
      progress(Object.keys(kept).length, pieces.length);
    };
  });
  // Without a tab nobody else holds the design's pictures.
  const release = pictures.addHolder(() => [design]);
  try {
    const task = {
      design: { ...design, carousel: { ...design.carousel, pageNumbers: false } },
      artboard: { ...page, x: 0, y: 0 },
      pieces,
      scale,
      pictures: await passPictures(design),
      port: port2,
    };
    await worker.run(task, [port2]);
    await all;
    const layers = await Promise.all(Object.values(kept));
    return { layers: layers.filter((layer) => layer !== null), scale };
  } finally {
    release();
    port.close();
  }
}
