import type { Artboard, Design, PictureRef } from "../../design/records/index.ts";
import { pictureSize } from "../canvas.ts";
import { type ImageCache, sharpArtURL } from "../image-cache.ts";
import { fineCopyFailed } from "../library-art/fine-copies.ts";
import type { RenderState } from "../state.ts";
import { waitForFonts } from "../text/fonts/faces.ts";
import { fontUsesOf } from "../text/fonts/font-uses.ts";
import { layerBox } from "./layer-box.ts";
import { layerArtSource, layerPictureSource, smartObjectBoard } from "./layer-picture.ts";
import { pageNumberFonts } from "./page-number.ts";

/** Longest wait for finer versions of built-in art, in milliseconds: a missing one is drawn first. */
const sharpPatience = 180_000;

/**
 * Settles when everything that these artboards show can be drawn, or has failed. Tells the font families that are
 * drawn with a stand-in.
 */
export async function preloadPictures(
  design: Design,
  images: ImageCache,
  boards: readonly Artboard[] = design.artboards,
  scale = 1,
): Promise<string[]> {
  const shown = boardsShown(design, boards);
  const pictures = [...new Set(picturesOf(design, shown))].map((source) => images.load(source));
  const fonts = shown.flatMap((board) => board.layers.flatMap((layer) => fontUsesOf(layer, { design })));
  const [standIns] = await Promise.all([waitForFonts([...fonts, ...pageNumberFonts(design)]), ...pictures]);
  const finer = shown.flatMap((board) => finerArt(design, images, board, scale));
  if (!finer.length) return standIns;
  const loads = finer.map(({ address }) => images.load(address));
  await Promise.race([Promise.all(loads), new Promise((resolve) => setTimeout(resolve, sharpPatience))]);
  return standIns;
}

/** With the artboards that are embedded in them, and in those. */
export function boardsShown(design: Design, boards: readonly Artboard[]): Artboard[] {
  const shown = new Set(boards);
  for (const board of shown) {
    for (const layer of board.layers) {
      const embedded = layer.smart && smartObjectBoard(layer, design);
      if (embedded) shown.add(embedded);
    }
  }
  return [...shown];
}

export function picturesOf(design: Design, boards: readonly Artboard[]): PictureRef[] {
  const sources: PictureRef[] = [];
  for (const layer of boards.flatMap((board) => board.layers)) {
    const source = layer.kind === "image" && layerPictureSource(layer, design);
    if (source) sources.push(source);
    for (const op of layer.mask?.ops ?? []) if (op.type === "bitmap") sources.push(op.src);
    for (const part of [layer.brush?.tip, layer.brush?.grain]) if (part?.src) sources.push(part.src);
  }
  return sources;
}

/** Tells the layers whose art stays coarse because its finer version couldn't be made. */
export function reportCoarseArt(
  boards: readonly Artboard[],
  { doc, images, onProblem }: RenderState,
  scale: number,
): void {
  if (!onProblem) return;
  for (const { layerID, address } of boardsShown(doc, boards).flatMap((board) =>
    finerArt(doc, images, board, scale),
  ))
    if (fineCopyFailed(address))
      onProblem({ layerID, kind: "error", message: "The fine copy of this art couldn't be made." });
}

interface FinerArt {
  readonly layerID: string;
  readonly address: string;
}

/** Built-in art that is drawn larger than its ordinary version allows. */
function finerArt(design: Design, images: ImageCache, board: Artboard, scale: number): FinerArt[] {
  return board.layers.flatMap((layer) => {
    const art = layer.kind === "image" ? layerArtSource(layer, design) : undefined;
    const address = art && sharpArtURL(art);
    const picture = address && images.get(layerPictureSource(layer, design));
    if (!picture) return [];
    const box = layerBox(layer, board);
    const size = pictureSize(picture);
    const zoom = Math.max(1, layer.crop?.zoom ?? 1);
    const factor = Math.max(box.w / size.w, box.h / size.h) * zoom * scale;
    // Asking starts the load; what is there already needs no waiting.
    return factor > 1.15 && !images.sharp(art, factor) ? [{ layerID: layer.id, address }] : [];
  });
}
