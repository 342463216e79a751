import { clippingSetOf } from "../../design/clipping-sets.ts";
import { hitTestLayer, layerRectPx, pointInRect } from "../../design/geometry.ts";
import {
  ancestorGroups,
  descendantLayers,
  isEffectivelyHidden,
  isEffectivelyLocked,
  layersInPaintOrder,
  selectableAncestor,
} from "../../design/layer-tree.ts";
import { layersBounds } from "../../design/operations/transform.ts";
import type { Artboard, Design, Layer, PictureRef, Point, Rect } from "../../design/records/index.ts";
import { shapePath } from "../../design/shapes.ts";
import { tracePath } from "../../design/vector-path.ts";
import { layerImageSource } from "../../render/artboard/layer-picture.ts";
import { context2D, createCanvas, pictureSize } from "../../render/canvas.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { paintedSquares, restingLook } from "../../render/paint/painted-canvas.ts";
import { PhotoSquares } from "../../render/paint/photo-squares.ts";
import { lastChange } from "../../render/painted-picture.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import { pointToLayerUnits } from "./layer-units.ts";

export interface Hit {
  /** The drawn layer under the point */
  readonly leaf: Layer;
  /** What a click selects */
  readonly target: Layer;
}

export interface BoardHit extends Hit {
  readonly board: Artboard;
}

export interface HitOptions {
  readonly includeLocked?: boolean;
  /** Only image layers; the target is then the leaf itself */
  readonly images?: boolean;
}

/** What the hit tests look at besides the layers; paint counts only where it is not transparent. */
export interface HitContext {
  readonly doc: Design;
  readonly images: ImageCache;
  readonly zoom: number;
}

/** As scope this selects the leaf itself, whatever groups enclose it. */
export const deepScope = "__deep__";

export function hitTestBoard(
  artboard: Artboard,
  point: Point,
  context: HitContext,
  scope: string | null,
  options: HitOptions = {},
): Hit | null {
  const { layers } = artboard;
  for (const leaf of layersInPaintOrder(layers).reverse()) {
    if (leaf.kind === "group" || leaf.kind === "adjust" || (options.images && leaf.kind !== "image"))
      continue;
    if (!hitTestLayerShape(artboard, leaf, point, context)) continue;
    if (isEffectivelyHidden(layers, leaf) || !isInFrames(artboard, leaf, point, context)) continue;
    // What a repeat or blend made is locked, but a press on it means the whole.
    const held = wholeAround(layers, leaf) ?? leaf;
    if (!options.includeLocked && isEffectivelyLocked(layers, held)) continue;
    return { leaf, target: options.images ? leaf : selectableAncestor(layers, held, scope ?? undefined) };
  }
  return null;
}

/**
 * What a press on a layer takes hold of: the frame that it is clipped to, until something in that frame is selected, by a
 * double press or in the list.
 */
export function heldLayer(layers: readonly Layer[], hit: Layer, selected: readonly string[]): Layer {
  const [frame, ...inside] = clippingSetOf(layers, hit);
  const isInside = inside.some(({ id }) => selected.includes(id));
  return isInside || isEffectivelyLocked(layers, frame) ? hit : frame;
}

/** What a frame hides of the layers clipped to it can't be hit. */
function isInFrames(artboard: Artboard, leaf: Layer, point: Point, context: HitContext): boolean {
  const { layers } = artboard;
  return [leaf, ...ancestorGroups(layers, leaf)].every((layer) => {
    const [frame] = layer.clip ? clippingSetOf(layers, layer) : [layer];
    if (frame === layer) return true;
    const shapes = frame.kind === "group" ? descendantLayers(layers, frame.id) : [frame];
    return shapes.some(
      (shape) => shape.kind !== "group" && hitTestLayerShape(artboard, shape, point, context),
    );
  });
}

function wholeAround(layers: readonly Layer[], leaf: Layer): Layer | undefined {
  const chain = [leaf, ...ancestorGroups(layers, leaf)];
  const made = chain.findLastIndex(({ repeatCopy, blendStep }) => repeatCopy || blendStep);
  return made < 0 ? undefined : chain[made + 1];
}

/** The given artboard is tried first, then the others from the last drawn to the first. */
export function hitTestArtboards(
  artboards: readonly Artboard[],
  point: Point,
  context: HitContext,
  scope: string | null,
  first: Artboard | null,
  options: HitOptions = {},
): BoardHit | null {
  const others = artboards.filter((board) => board !== first).reverse();
  for (const board of first ? [first, ...others] : others) {
    const hit = hitTestBoard(board, point, context, scope, options);
    if (hit) return { ...hit, board };
  }
  return null;
}

export function hitTestLayerShape(
  artboard: Artboard,
  layer: Layer,
  point: Point,
  context: HitContext,
): boolean {
  const tolerance = 4 / context.zoom;
  const rect = layerRectPx(artboard, layer);
  const stroke = layer.strokeWidth ?? layer.borderWidth ?? 0;
  const isLine = layer.kind === "shape" && layer.shape === "line";
  const reach = layer.kind === "vector" || layer.kind === "brush" || isLine ? tolerance + stroke : tolerance;
  if (!hitTestLayer(rect, point, reach)) return false;
  if (layer.paint) return paintedAlphaAt(layer, pointToLayerUnits(artboard, layer, point), context);
  if (layer.kind === "text" || layer.kind === "image") return true;
  if (layer.kind === "shape" && (!layer.shape || layer.shape === "rect")) return true;

  const units = pointToLayerUnits(artboard, layer, point);
  const x = (units.x / 100) * rect.w;
  const y = (units.y / 100) * rect.h;
  const pen = scratchContext();
  pen.beginPath();
  if (layer.kind === "brush") {
    for (const at of layer.points ?? []) pen.lineTo((at.x / 100) * rect.w, (at.y / 100) * rect.h);
    pen.lineWidth = (layer.strokeWidth ?? 6) * 1.4 + 2 * tolerance;
    return pen.isPointInStroke(x, y);
  }
  const path = layer.kind === "vector" ? layer.path : shapePath(layer, rect.w, rect.h);
  if (!path) return true;
  tracePath(pen, path, rect.w, rect.h);
  pen.lineWidth = Math.max(stroke + 2 * tolerance, 2 * tolerance);
  return (
    (isFilled(layer) && pen.isPointInPath(x, y, path.fillRule ?? "nonzero")) || pen.isPointInStroke(x, y)
  );
}

function isFilled(layer: Layer): boolean {
  if (layer.kind === "shape") return layer.background !== "transparent" && layer.shape !== "line";
  return !!layer.fill && layer.fill !== "none" && !!layer.path?.contours.some((contour) => contour.closed);
}

interface AlphaCopy {
  /** Painted pictures share a canvas with their earlier versions. */
  readonly source: number;
  readonly data: Uint8ClampedArray;
  readonly w: number;
  readonly h: number;
}

const alphaCopies = new WeakMap<object, AlphaCopy>();

/** True when the pixel layer has paint within two cells of the point, on a copy of at most 512 pixels. */
export function paintedAlphaAt(layer: Layer, at: Point, { doc, images }: HitContext): boolean {
  const copy = alphaOf(layerImageSource(layer, doc), images);
  if (typeof copy === "boolean") return copy;
  const column = Math.floor((at.x / 100) * copy.w);
  const row = Math.floor((at.y / 100) * copy.h);
  if (column < 0 || row < 0 || column >= copy.w || row >= copy.h) return false;
  for (let y = Math.max(0, row - 2); y <= Math.min(copy.h - 1, row + 2); y++) {
    for (let x = Math.max(0, column - 2); x <= Math.min(copy.w - 1, column + 2); x++) {
      if (copy.data[(y * copy.w + x) * 4 + 3] > 24) return true;
    }
  }
  return false;
}

/** Where the picture is see-through, or whether it shows everywhere or nowhere */
function alphaOf(source: PictureRef | undefined, images: ImageCache): AlphaCopy | boolean {
  // All of a changed photo is put together only for those who need it, and until then there is no such picture.
  const squares = paintedSquares(source);
  if (squares) {
    return squares.hasHoles
      ? alphaCopy(squares, lastChange(squares), (context, whole) => {
          context.fillRect(whole.x, whole.y, whole.w, whole.h);
          squares.drawOver(context, whole);
        })
      : true;
  }
  const picture = restingLook(source) ?? images.get(source);
  if (!picture || pictureSize(picture).w <= 1) return false;
  return alphaCopy(picture, images.idFor(picture), (context, { x, y, w, h }) =>
    context.drawImage(picture, x, y, w, h),
  );
}

function alphaCopy(
  picture: DecodedPicture | PhotoSquares,
  source: number,
  draw: (context: CanvasRenderingContext2D, whole: Rect) => void,
): AlphaCopy {
  const known = alphaCopies.get(picture);
  if (known?.source === source) return known;
  const size =
    picture instanceof PhotoSquares ? { w: picture.width, h: picture.height } : pictureSize(picture);
  const scale = Math.min(1, 512 / Math.max(size.w, size.h));
  const w = Math.max(1, Math.round(size.w * scale));
  const h = Math.max(1, Math.round(size.h * scale));
  const context = context2D(createCanvas(w, h), true);
  draw(context, { x: 0, y: 0, w, h });
  const copy = { source, data: context.getImageData(0, 0, w, h).data, w, h };
  alphaCopies.set(picture, copy);
  return copy;
}

let scratch: CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D | null = null;

/** Only for questions about paths, never drawn on. */
function scratchContext() {
  scratch ??= context2D(createCanvas(2, 2));
  return scratch;
}

export interface PickedLayer {
  readonly board: Artboard;
  readonly item: Layer;
}

/** The layer that a masking or erasing tool works on. `radius`: of its brush, in board pixels */
export function pickTargetAt(
  board: Artboard,
  selected: readonly Layer[],
  point: Point,
  under: Artboard | null,
  context: HitContext,
  scope: string | null,
  radius = 0,
): PickedLayer | null {
  const single = selected.length === 1 ? selected[0] : null;
  const reach = Math.max(radius, 40 / context.zoom);
  if (single && single.kind !== "adjust" && nearBox(board, single, point, reach)) {
    return { board, item: single };
  }
  const hit = hitTestArtboards(context.doc.artboards, point, context, scope, under, { images: true });
  return hit && { board: hit.board, item: hit.leaf };
}

/** The picture that cropping and retouching tools work on. */
export function pickImageAt(
  board: Artboard,
  selected: readonly Layer[],
  point: Point,
  under: Artboard | null,
  context: HitContext,
  radius = 0,
): PickedLayer | null {
  const pictures = selected.length === 1 && selected[0].kind === "image" ? selected : [];
  return pickTargetAt(board, pictures, point, under, context, null, radius);
}

function nearBox(board: Artboard, layer: Layer, point: Point, tolerance: number): boolean {
  if (layer.kind !== "group") return hitTestLayer(layerRectPx(board, layer), point, tolerance);
  const bounds = layersBounds(board, [layer.id]);
  if (!bounds) return false;
  const { x, y, w, h } = bounds;
  return pointInRect(
    { x: x - tolerance, y: y - tolerance, w: w + 2 * tolerance, h: h + 2 * tolerance },
    point,
  );
}
