import { answerRequests } from "../../../base/worker-pool.ts";
import type { Artboard, Design } from "../../../design/records/index.ts";
import { contentBounds, cutOut } from "../../../render/artboard/ready-renders.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { ImageCache } from "../../../render/image-cache.ts";
import { startText } from "../../../render/text/start.ts";
import { type PassedPicture, takePassedPictures } from "../../../store/passed-pictures.ts";
import type { DesignPiece } from "./design-pieces.ts";

interface OpenDesign {
  readonly design: Design;
  readonly artboard: Artboard;
  /** Pixels for each one of the artboard */
  readonly scale: number;
}

/** A design is opened once, then drawn piece by piece. */
export type DesignTask = { readonly id: number } & (
  | { readonly kind: "open"; readonly open: OpenDesign; readonly pictures: readonly PassedPicture[] }
  | { readonly kind: "draw"; readonly piece: DesignPiece }
  | { readonly kind: "close" }
);

/** A piece without its empty edges, and where it lies in the drawn artboard, in its pixels */
export interface DrawnPiece {
  readonly bitmap: ImageBitmap;
  readonly x: number;
  readonly y: number;
}

const designs = new Map<number, OpenDesign & { readonly images: ImageCache }>();
const ready = startText();
/** Fainter pixels can't be seen. */
const faintest = 2;

answerRequests<DesignTask, DrawnPiece | null>(
  async (task) => {
    if (task.kind === "close") designs.delete(task.id);
    if (task.kind === "open") {
      takePassedPictures(task.pictures);
      designs.set(task.id, { ...task.open, images: new ImageCache() });
    }
    if (task.kind !== "draw") return null;
    await ready;
    const open = designs.get(task.id);
    if (!open) throw new Error("Couldn't draw that layer.");
    return draw(open, task.piece);
  },
  (drawn) => (drawn ? [drawn.bitmap] : []),
);

async function draw(
  { design, artboard, scale, images }: OpenDesign & { readonly images: ImageCache },
  { isBackground, layers }: DesignPiece,
): Promise<DrawnPiece | null> {
  if (isBackground) {
    const bare = { ...artboard, layers: artboard.layers.filter(({ id }) => layers.has(id)) };
    const canvas = await renderArtboard(design, bare, images, { scale, spill: false });
    return { bitmap: bitmapOf(canvas), x: 0, y: 0 };
  }
  const canvas = await renderArtboard(design, artboard, images, {
    scale,
    only: layers,
    transparent: true,
    spill: false,
  });
  const bounds = contentBounds(canvas, faintest);
  return bounds && { bitmap: bitmapOf(cutOut(canvas, bounds)), x: bounds.x, y: bounds.y };
}

/** In a worker all canvases are off the screen. */
const bitmapOf = (canvas: HTMLCanvasElement): ImageBitmap =>
  (canvas as unknown as OffscreenCanvas).transferToImageBitmap();
