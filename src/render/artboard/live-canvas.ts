import type { Layer, Rect } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import { Version } from "../paint/painted-canvas.ts";
import type { PhotoSquares } from "../paint/photo-squares.ts";
import { followChanges, lastChange, markChanged } from "../painted-picture.ts";
import { needsGrade } from "../photo/graded-picture.ts";
import type { RenderState } from "../state.ts";
import { layerPictureSource } from "./layer-picture.ts";

type Painted = HTMLCanvasElement | PhotoSquares;

const live = new Map<string, Painted>();

/**
 * Shows the canvas in place of the layer's picture, in every drawing, until it is taken away again. Call it after
 * each change, with the rectangle of the canvas that was painted on: only there artboards are painted anew.
 */
export function setLiveLayerCanvas(layerID: string, canvas: Painted | null, changed?: Rect): void {
  if (!canvas) {
    live.delete(layerID);
    return;
  }
  live.set(layerID, canvas);
  followChanges(canvas);
  markChanged(canvas, changed ?? { x: 0, y: 0, w: canvas.width, h: canvas.height });
}

export const liveLayerCanvas = (layerID: string): Painted | undefined => live.get(layerID);

/** The canvas that shows the layer and is or was painted on; null for all other layers. */
export function paintedCanvasOf(layer: Layer, state: RenderState): Painted | null {
  const shown =
    liveLayerCanvas(layer.id) ??
    paintedPhoto(layer, state) ??
    (layer.paint && state.images.get(layerPictureSource(layer, state.doc)));
  return shown && lastChange(shown) ? (shown as HTMLCanvasElement) : null;
}

/** On the screen a large photo that was painted on is drawn as such; null where it is needed as one picture. */
export function paintedPhoto(layer: Layer, { doc, asyncGrade }: RenderState): PhotoSquares | null {
  if (!asyncGrade || !layer.paint || layer.quad || layer.smart || needsGrade(layer)) return null;
  const painted = pictures.paintedPicture(layerPictureSource(layer, doc) ?? "");
  return painted instanceof Version ? painted.squares() : null;
}

/** Grows with every change of the canvas that the layer shows, 0 without one. */
export const paintedChanges = (layer: Layer, state: RenderState): number =>
  lastChange(paintedCanvasOf(layer, state));
