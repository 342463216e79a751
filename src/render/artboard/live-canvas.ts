import { unionBounds } from "../../design/geometry.ts";
import type { Layer, Rect } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import { Version } from "../paint/painted-canvas.ts";
import { PhotoSquares } from "../paint/photo-squares.ts";
import {
  changedSince,
  drawReduced,
  followChanges,
  lastChange,
  markChanged,
  markCovered,
} from "../painted-picture.ts";
import { needsGrade } from "../photo/graded-picture.ts";
import type { RenderState } from "../state.ts";
import { imageDrawRect, layerPictureSource } from "./layer-picture.ts";

type Painted = HTMLCanvasElement | PhotoSquares;

const live = new Map<string, Painted>();
/** Photos whose pixels are on their way back */
const returning = new WeakSet<PhotoSquares>();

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

/** Pixels on their way from one place of the canvas that is shown live to another, in pixels of that canvas */
export interface FloatingPixels {
  /** They leave a hole of this shape where they were taken up. */
  readonly mask: HTMLCanvasElement;
  readonly piece: HTMLCanvasElement;
  readonly from: Rect;
  readonly to: Rect;
}

const floating = new Map<string, FloatingPixels>();

/** Shows them so, in every drawing, until they are taken away again: the canvas itself needn't follow the hand. */
export function setFloatingPixels(layerID: string, pixels: FloatingPixels | null): void {
  const canvas = live.get(layerID);
  const before = floating.get(layerID);
  if (pixels) floating.set(layerID, pixels);
  else floating.delete(layerID);
  const changed = [before?.to ?? pixels?.from, pixels ? pixels.to : before?.from].flatMap((at) => at ?? []);
  for (const region of changed) if (canvas) markCovered(canvas, region);
}

/** Draws them over the canvas, which fills that rectangle. Whatever else lies there would get the hole as well. */
export function drawFloatingPixels(
  context: CanvasRenderingContext2D,
  layerID: string,
  { width, height }: Painted,
  { x, y, w, h }: Rect,
): void {
  const pixels = floating.get(layerID);
  if (!pixels) return;
  const [across, down] = [w / width, h / height];
  const placed = (at: Rect) => ({
    x: x + at.x * across,
    y: y + at.y * down,
    w: at.w * across,
    h: at.h * down,
  });
  context.save();
  context.globalCompositeOperation = "destination-out";
  drawReduced(context, pixels.mask, placed(pixels.from));
  context.globalCompositeOperation = "source-over";
  drawReduced(context, pixels.piece, placed(pixels.to));
  context.restore();
}

export const hasFloatingPixels = (layerID: string): boolean => floating.has(layerID);

/** The canvas that shows the layer and is or was painted on; null for all other layers. */
export function paintedCanvasOf(layer: Layer, state: RenderState): Painted | null {
  const shown =
    liveLayerCanvas(layer.id) ??
    paintedPhoto(layer, state) ??
    (layer.paint && state.images.get(layerPictureSource(layer, state.doc)));
  return shown && lastChange(shown) ? (shown as HTMLCanvasElement) : null;
}

/** What the layer shows of a large photo that is being changed or was; null for all other layers. */
export function shownSquares(layer: Layer, state: RenderState): PhotoSquares | null {
  const shown = liveLayerCanvas(layer.id) ?? paintedPhoto(layer, state);
  return shown instanceof PhotoSquares ? shown : null;
}

/** On the screen the changes of a large photo are drawn over it; null where it is needed as one picture. */
export function paintedPhoto(layer: Layer, { doc, images, asyncGrade }: RenderState): PhotoSquares | null {
  if (!asyncGrade || layer.kind !== "image" || layer.quad || layer.smart || needsGrade(layer)) return null;
  const painted = pictures.paintedPicture(layerPictureSource(layer, doc) ?? "");
  if (!(painted instanceof Version)) return null;
  const { resting } = painted.of;
  if (!resting) return painted.squares();
  // What the screen shows stays there until the pixels are back.
  if (!returning.has(resting)) {
    returning.add(resting);
    const isBack = () => {
      returning.delete(resting);
      // Small copies of the photo that were made before are found by its name.
      images.get(resting.source);
      images.redraw();
    };
    painted.of.wake().then(isBack, () => returning.delete(resting));
  }
  return resting;
}

/**
 * Where the layer was painted on since that change, in pixels of its box. `before`: what lay over its photo then; all of
 * it has changed where something else lies there now.
 */
export function paintedSince(
  layer: Layer,
  box: { readonly w: number; readonly h: number },
  state: RenderState,
  serial: number,
  before: PhotoSquares | null = null,
): Rect | null {
  const now = paintedCanvasOf(layer, state);
  const isOther = before !== now && (before || now instanceof PhotoSquares);
  const regions = (isOther ? [before, now] : [now]).flatMap((canvas) => {
    const part = canvas && changedSince(canvas, isOther ? 0 : serial);
    if (!part) return [];
    const { x, y, w, h } = imageDrawRect({ w: canvas.width, h: canvas.height }, box.w, box.h, layer);
    return [{ x: x + part.x * w, y: y + part.y * h, w: part.w * w, h: part.h * h }];
  });
  return unionBounds(regions);
}

/** Grows with every change of the canvas that the layer shows, 0 without one. */
export const paintedChanges = (layer: Layer, state: RenderState): number =>
  lastChange(paintedCanvasOf(layer, state));
