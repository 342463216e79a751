import { pagesOver } from "../../design/joined-pages.ts";
import type { Artboard, Design, PictureRef } from "../../design/records/index.ts";
import type { PartDrawn, PixelSize } from "../../store/part-drawn.ts";
import { pictureSize } from "../canvas.ts";
import { type ImageCache, sharpArtURL } from "../image-cache.ts";
import { lacksFineCopy } from "../library-art/fine-copies.ts";
import type { RenderState } from "../state.ts";
import { waitForFonts } from "../text/fonts/faces.ts";
import { fontUsesOf } from "../text/fonts/font-uses.ts";
import { layerBox } from "./layer-box.ts";
import { layerArtSource, layerPictureSource, partDrawn, smartObjectBoard } from "./layer-picture.ts";
import { pageNumberFonts } from "./page-number.ts";

/** Longest wait for the next finer version of built-in art, in milliseconds: a missing one is drawn first. */
const sharpPatience = 180_000;

/**
 * Settles when everything that these artboards show can be drawn, or has failed. Tells the font families that are
 * drawn with a stand-in. `forDrawing`: nobody reads the pictures themselves, so small copies may do.
 */
export async function preloadPictures(
  design: Design,
  images: ImageCache,
  boards: readonly Artboard[] = design.artboards,
  scale = 1,
  forDrawing = false,
): Promise<string[]> {
  const shown = boardsShown(design, boards);
  const uses = shown.flatMap((board) =>
    usesOf(design, board, forDrawing && boards.includes(board) ? scale : undefined),
  );
  const pictures = [...finestUses(uses)].map(([source, drawn]) => images.load(source, drawn));
  const fonts = shown.flatMap((board) => board.layers.flatMap((layer) => fontUsesOf(layer, { design })));
  const [standIns] = await Promise.all([waitForFonts([...fonts, ...pageNumberFonts(design)]), ...pictures]);
  const finer = shown.flatMap((board) => finerArt(design, images, board, scale));
  if (!finer.length) return standIns;
  // They are drawn one after another, so the last of many may take long: only standing still ends the wait.
  for (const load of finer.map(({ address }) => images.load(address)))
    if (!(await arrivesInTime(load))) break;
  return standIns;
}

const arrivesInTime = (load: Promise<void>): Promise<boolean> =>
  new Promise((resolve) => {
    const patience = setTimeout(() => resolve(false), sharpPatience);
    void load.then(() => {
      clearTimeout(patience);
      resolve(true);
    });
  });

/** With the artboards that are embedded in them, and in those, and whatever runs across these. */
export function boardsShown(design: Design, boards: readonly Artboard[]): Artboard[] {
  const shown = new Set(boards);
  for (const board of shown) {
    for (const layer of board.layers) {
      const embedded = layer.smart && smartObjectBoard(layer, design);
      if (!embedded) continue;
      shown.add(embedded);
      for (const neighbour of pagesOver(embedded, design.artboards)) shown.add(neighbour);
    }
  }
  return [...shown];
}

export const picturesOf = (design: Design, boards: readonly Artboard[]): PictureRef[] =>
  boards.flatMap((board) => usesOf(design, board).map(({ source }) => source));

interface PictureUse {
  readonly source: PictureRef;
  /** Absent where all of its pixels may count */
  readonly drawn?: PartDrawn | undefined;
}

/** `scale`: device pixels for one of the artboard's, where that is known */
function usesOf(design: Design, board: Artboard, scale?: number): PictureUse[] {
  const uses: PictureUse[] = [];
  for (const layer of board.layers) {
    const source = layer.kind === "image" && layerPictureSource(layer, design);
    if (source) {
      const { w, h } = layerBox(layer, board);
      const drawn = scale && !layer.quad ? partDrawn(w * scale, h * scale, layer) : undefined;
      uses.push({ source, drawn });
    }
    for (const op of layer.mask?.ops ?? []) if (op.type === "bitmap") uses.push({ source: op.src });
    for (const part of [layer.brush?.tip, layer.brush?.grain]) if (part?.src) uses.push({ source: part.src });
  }
  return uses;
}

/** Each picture once, as fine as the finest of its uses needs it */
function finestUses(uses: readonly PictureUse[]): ReadonlyMap<PictureRef, PartDrawn | undefined> {
  const finest = new Map<PictureRef, PartDrawn | undefined>();
  for (const { source, drawn } of uses) {
    const other = finest.get(source);
    const both = other && drawn && ((size: PixelSize) => Math.max(other(size), drawn(size)));
    finest.set(source, finest.has(source) ? both : drawn);
  }
  return finest;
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
    if (lacksFineCopy(address))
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
