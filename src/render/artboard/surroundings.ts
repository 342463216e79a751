import { pagesOver } from "../../design/joined-pages.ts";
import type { Layer } from "../../design/records/index.ts";
import { boundText } from "../../design/text/bound-text.ts";
import { objectStamp } from "../object-stamp.ts";
import { PhotoSquares } from "../paint/photo-squares.ts";
import type { RenderState } from "../state.ts";
import { fontGeneration } from "../text/fonts/font-changes.ts";
import { drawnAhead } from "./drawn-ahead.ts";
import { layerArtSource, layerPictureSource, smartObjectBoard } from "./layer-picture.ts";
import { paintedCanvasOf } from "./live-canvas.ts";

/** Larger pictures are drawn from a copy at first, with sharper pieces to follow. */
const largePixels = 16_000_000;

/**
 * What decides a layer's look besides its own record: the pictures that have arrived, fonts, books, the artboard
 * that it shows. While these and the record stay the same, so does what is drawn. What was painted is known apart from this.
 */
export function surroundingsOf(layer: Layer, state: RenderState): unknown[] {
  const { doc, images } = state;
  const found: unknown[] = [];
  for (const op of layer.mask?.ops ?? []) if (op.type === "bitmap") found.push(images.get(op.src));
  if (layer.kind === "text") {
    found.push(fontGeneration());
    if (layer.bind) found.push(boundText(layer, doc, state.now));
  }
  if (layer.brush?.tip.src || layer.brush?.grain.src) found.push(images.version);
  if (layer.kind !== "image") return found;
  const ahead = drawnAhead(layer.id, state);
  if (ahead) found.push(ahead);
  const painted = paintedCanvasOf(layer, state);
  if (painted && !(painted instanceof PhotoSquares)) return [...found, painted];
  if (layer.smart) return [...found, ...boardSurroundings(layer, state, 0)];
  const source = painted?.source ?? layerPictureSource(layer, doc);
  found.push(source, images.arrival(source));
  const art = layerArtSource(layer, doc);
  if (art) found.push(images.fineCopy(art));
  if (images.pixelsOf(source) > largePixels) found.push(images.version);
  return found;
}

/** The same as a text, for keys. */
export const surroundingsKey = (layer: Layer, state: RenderState): string =>
  surroundingsOf(layer, state)
    .map((item) => (typeof item === "object" ? `#${objectStamp(item)}` : String(item)))
    .join();

function boardSurroundings(layer: Layer, state: RenderState, depth: number): unknown[] {
  const { doc, images } = state;
  const board = smartObjectBoard(layer, doc);
  const found: unknown[] = [board, doc.assets, doc.books, images.version, fontGeneration(), state.now];
  if (!board || depth > 2) return found;
  found.push(...pagesOver(board, doc.artboards));
  for (const inner of board.layers) {
    if (inner.smart) found.push(...boardSurroundings(inner, state, depth + 1));
  }
  return found;
}
