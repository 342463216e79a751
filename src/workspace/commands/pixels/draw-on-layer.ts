import { boardInSight } from "../../../canvas/board/in-sight.ts";
import { renderPixelRatio } from "../../../canvas/editor/canvas-preferences.ts";
import type { Editor } from "../../../canvas/editor/editor.ts";
import { layerTreeIndex } from "../../../design/layer-tree.ts";
import { findArtboard } from "../../../design/operations/find.ts";
import { withPaintedPicture } from "../../../design/operations/paint-layers.ts";
import type { Artboard, Design, Layer, PixelSelection, Rect } from "../../../design/records/index.ts";
import { showAhead } from "../../../render/artboard/drawn-ahead.ts";
import { layerPictureSource } from "../../../render/artboard/layer-picture.ts";
import type { ImageCache } from "../../../render/image-cache.ts";
import {
  LayerPainting,
  layerPixels,
  lookAhead,
  pixelRegion,
  prepareLayerPixels,
  redrawnLayer,
} from "../../../render/paint/layer-painting.ts";
import { paintedSquares } from "../../../render/paint/painted-canvas.ts";
import { pixelSelectionMask } from "../../../render/selection/selection-mask.ts";

/** Draws over the pixels that are there. The context's axes are the layer's pixels; `matrix` takes the artboard's to them. */
export type DrawPixels = (context: CanvasRenderingContext2D, region: Rect, matrix: DOMMatrix) => void;

/** What is drawn on a pixel layer */
export interface Drawing {
  readonly boardID: string;
  readonly layerID: string;
  readonly draw: DrawPixels;
  /** A rectangle of the artboard, else all over the layer */
  readonly area?: Rect | undefined;
  /** It only takes pixels away. */
  readonly clears?: boolean;
}

/** The design with that drawn on its layer */
export function drawOnLayer(
  design: Design,
  images: ImageCache,
  { boardID, layerID, draw, area, clears }: Drawing,
): Design {
  const found = find(design, boardID, layerID);
  if (!found) return design;
  const { board, layer } = found;
  const pixels = layerPixels(board, layer, design, images, clears);
  // Whoever drew on an empty canvas would wipe what was there.
  if (!pixels) throw new Error("That layer's picture can't be read, so nothing was changed.");
  const drawPart = (context: CanvasRenderingContext2D, region: Rect) =>
    draw(context, region, painting.matrix);
  const painting: LayerPainting = new LayerPainting(board, layer, pixels, drawPart, !clears);
  const region = pixelRegion(board, layer, pixels, area);
  painting.refresh(region);
  const painted = painting.end(design);
  // Undo then needn't look at every square.
  const { version } = pixels;
  requestIdleCallback(() => void version.keepAhead(region, true));
  return painted;
}

function find(design: Design, boardID: string, layerID: string): { board: Artboard; layer: Layer } | null {
  const board = findArtboard(design, boardID);
  const layer = board && layerTreeIndex(board.layers).byID.get(layerID);
  return layer ? { board, layer } : null;
}

/** Settles when the layer's picture can be drawn on. */
export async function layerPictureReady(layer: Layer, design: Design, images: ImageCache): Promise<void> {
  const source = layerPictureSource(layer, design);
  if (!paintedSquares(source)) await images.load(source);
}

/** Lays the drawing into the newest design. */
type Draw = (newest: Design) => Design;

/** The same for `drawOnLayer`: what can be done ahead is done, while the screen shows already what will be drawn. */
export async function readyToDraw(editor: Editor, design: Design, drawing: Drawing): Promise<Draw> {
  const found = find(design, drawing.boardID, drawing.layerID);
  if (found) await layerPictureReady(found.layer, design, editor.images);
  const hide = await showChange(editor, design, drawing);
  try {
    return await prepareDrawing(design, editor.images, drawing);
  } finally {
    hide();
  }
}

/** Does what can be done ahead of `drawOnLayer`; the returned call is the rest, unless the layer changes meanwhile. */
export async function prepareDrawing(design: Design, images: ImageCache, drawing: Drawing): Promise<Draw> {
  const { boardID, layerID, area, clears } = drawing;
  const found = find(design, boardID, layerID);
  const plainly = (newest: Design) => drawOnLayer(newest, images, drawing);
  if (!found) return plainly;
  const { board, layer } = found;
  const redrawn = clears ? null : await redrawnLayer(board, layer, design, images, drawing);
  if (!redrawn) {
    await prepareLayerPixels(board, layer, design, images, area);
    return plainly;
  }
  return (newest) => {
    const now = find(newest, boardID, layerID);
    const isSame =
      now?.layer === layer && now.board.width === board.width && now.board.height === board.height;
    return isSame ? withPaintedPicture(newest, boardID, layer, redrawn()) : plainly(newest);
  };
}

/**
 * Shows on the screen what `drawOnLayer` will make of a large layer, until the returned call. The design may have that
 * layer ahead of the newest one.
 */
export async function showChange(
  { images, state, patch }: Editor,
  design: Design,
  { boardID, layerID, draw, area }: Drawing,
): Promise<() => void> {
  const found = find(design, boardID, layerID);
  if (!found) return () => undefined;
  const { board, layer } = found;
  const { view, stage } = state.get();
  const onStage = { ...view, x: view.x - stage.x, y: view.y - stage.y };
  const seen = boardInSight(onStage, stage, 1);
  const sight = { ...seen, x: seen.x - board.x, y: seen.y - board.y };
  const scale = view.zoom * renderPixelRatio();
  const drawn = lookAhead(board, layer, design, images, { scale, sight, draw, area });
  if (!drawn) return () => undefined;
  const hide = showAhead(layer.id, drawn);
  patch({ ahead: design });
  images.redraw();
  await frameShown();
  return () => {
    hide();
    patch({ ahead: null });
    images.redraw();
  };
}

/** A window that nobody sees draws no frames. */
const frameShown = (): Promise<void> =>
  new Promise((resolve) => {
    requestAnimationFrame(() => setTimeout(resolve));
    setTimeout(resolve, 100);
  });

/** The selected part of a region of the layer, to be filled with something or cut out of something. */
export const selectionIn = (
  selection: PixelSelection,
  { x, y, w, h }: Rect,
  matrix: DOMMatrix,
): HTMLCanvasElement =>
  pixelSelectionMask(selection, w, h, new DOMMatrix().translate(-x, -y).multiply(matrix));
