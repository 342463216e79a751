import { refitToBox } from "../../design/box-refit.ts";
import {
  commonBounds,
  grownRect,
  pointsBounds,
  rectContains,
  rectCorners,
  rectToPercent,
  turnedRect,
  unionBounds,
} from "../../design/geometry.ts";
import type { Quad } from "../../design/homography.ts";
import { isBlankPaintLayer } from "../../design/layer-factory.ts";
import { refitMask } from "../../design/mask-refit.ts";
import { type PaintedAsset, withPaintedPicture } from "../../design/operations/paint-layers.ts";
import type {
  Artboard,
  AssetOrigin,
  Design,
  Layer,
  LayerPatch,
  PictureRef,
  Point,
  Rect,
} from "../../design/records/index.ts";
import type { PixelSize } from "../../store/part-drawn.ts";
import { type DecodedPicture, pictures } from "../../store/pictures.ts";
import type { DrawnAhead } from "../artboard/drawn-ahead.ts";
import { layerBox, layerBoxMatrix } from "../artboard/layer-box.ts";
import { layerPictureSource } from "../artboard/layer-picture.ts";
import { setLiveLayerCanvas } from "../artboard/live-canvas.ts";
import { canvasLimit, context2D, createCanvas, pictureSize } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { drawReduced } from "../painted-picture.ts";
import { needsGrade, ungradedPicture } from "../photo/graded-picture.ts";
import { drawImageInQuad } from "../quad.ts";
import { drawnInSteps, redrawnPhoto } from "./drawn-in-steps.ts";
import { PaintedCanvas, paintedSquares, Version } from "./painted-canvas.ts";
import { PhotoSquares, quickPixels, wantsSquares } from "./photo-squares.ts";

const mostPixels = 40_000_000;
/** Room beyond what is needed when a small layer grows, so that it doesn't grow with every dab */
const spare = 256;

interface PictureSize {
  readonly width: number;
  readonly height: number;
}

type Draw = (context: CanvasRenderingContext2D, region: Rect) => void;

/** What lies over photos that nobody has painted on: the next change begins on it, and takes it along. */
const unpainted = new WeakMap<ImageBitmap, PaintedCanvas>();

/**
 * The layer's picture as a canvas that has begun a change, as fine as the picture is and no coarser than the page. Null
 * while the picture is loading. `clears`: the change may make pixels see-through.
 */
export function layerPixels(
  board: Artboard,
  layer: Layer,
  design: Design,
  images: ImageCache,
  clears = false,
): PaintedCanvas | null {
  const start = startOf(board, layer, design, images);
  const known = start && begunFor(start, layer);
  if (!start || !known) return start && onNewCanvas(start);
  if (start.picture instanceof ImageBitmap) unpainted.delete(start.picture);
  known.of.begin(known, clears);
  // What is developed is developed as a whole.
  if (needsGrade(layer)) known.of.makeWhole();
  return known.of;
}

/** The version to go on with: of a picture that was painted on, or of a large photo, which needs no canvas of its size */
function begunFor({ source, picture, sameSize }: Start, layer: Layer): Version | null {
  if (!sameSize) return null;
  const painted = pictures.paintedPicture(source);
  if (painted instanceof Version) return painted;
  if (needsGrade(layer) || !wantsSquares(picture)) return null;
  const fresh = unpainted.get(picture) ?? new PaintedCanvas(new PhotoSquares(picture, source));
  unpainted.set(picture, fresh);
  return fresh.version;
}

function onNewCanvas({ source, picture, size, sameSize }: Start): PaintedCanvas {
  const fresh = new PaintedCanvas((sameSize && canvasOf(picture)) || copied(picture, size), !picture);
  // The picture before the first stroke is on that canvas as well: once in memory is enough.
  if (sameSize) pictures.beginPainting(source, fresh.version);
  fresh.begin();
  return fresh;
}

interface Start {
  readonly source: PictureRef;
  /** None for a blank layer */
  readonly picture: DecodedPicture | null;
  /** How large it has to be to be painted on */
  readonly size: PixelSize;
  readonly sameSize: boolean;
}

/** What to paint on; null while it is loading */
function startOf(board: Artboard, layer: Layer, design: Design, images: ImageCache): Start | null {
  const box = layerBox(layer, board);
  const blank = isBlankPaintLayer(layer, design);
  const source = layerPictureSource(layer, design) ?? "";
  // The cache may answer with a small stand-in, which must never take the picture's place.
  const picture = blank ? null : wholePicture(source, box, layer, images);
  if (!blank && !picture) return null;
  if (picture && layer.paint && layer.quad?.length === 4)
    return { source, ...inItsBox(picture, layer.quad, box), sameSize: false };
  const own = picture ? pictureSize(picture) : { w: 0, h: 0 };
  const size = fitted(isFine(own, box) ? own : { w: Math.max(own.w, box.w), h: Math.max(own.h, box.h) });
  return { source, picture, size, sameSize: own.w === size.w && own.h === size.h };
}

/** Of a large photo that was painted on the photo alone, as long as the squares that lie over it will do */
function wholePicture(
  source: PictureRef,
  box: Rect,
  layer: Layer,
  images: ImageCache,
): DecodedPicture | null {
  const painted = pictures.paintedPicture(source);
  if (painted instanceof Version && !painted.of.isAwake) {
    // Until then the user is told that it is still loading.
    painted.of.wake().catch(() => undefined);
    return null;
  }
  const photo = paintedSquares(source)?.photo;
  if (!photo) return images.get(source) ? pictures.peek(source) : null;
  if (!layer.quad && isFine({ w: photo.width, h: photo.height }, box)) return photo;
  (painted as Version).of.makeWhole();
  return painted!.show();
}

/** A picture that is only a rounding away from the page's own pixels keeps its size. */
const isFine = (own: PixelSize, box: Rect): boolean => own.w >= 0.99 * box.w && own.h >= 0.99 * box.h;

/** The picture as it lies in its four corners: from the first stroke on the layer holds that, so strokes land where they are drawn. */
function inItsBox(picture: DecodedPicture, corners: readonly Point[], box: Rect) {
  const width = Math.max(pictureSize(picture).w, box.w);
  const size = fitted({ w: width, h: (width * box.h) / box.w });
  const canvas = createCanvas(size.w, size.h);
  const quad = corners.map(({ x, y }) => ({ x: (x / 100) * size.w, y: (y / 100) * size.h }));
  drawImageInQuad(context2D(canvas), picture, quad as unknown as Quad);
  return { picture: canvas, size };
}

/**
 * Ahead of a change of much of the layer, within a rectangle of the artboard or all over it. The picture must have
 * been loaded.
 */
export async function prepareLayerPixels(
  board: Artboard,
  layer: Layer,
  design: Design,
  images: ImageCache,
  area?: Rect,
): Promise<void> {
  const start = startOf(board, layer, design, images);
  if (!start?.sameSize) return;
  let version = begunFor(start, layer);
  if (!version) {
    const fresh = onNewCanvas(start);
    fresh.cancel();
    ({ version } = fresh);
  }
  await version.keepAhead(pixelRegion(board, layer, version.of, area));
}

/**
 * The layer's picture after a change of so much of it that the page would stand still while it takes that in; null for
 * all others, which change by themselves. The returned call hands it over. `draw`: as for `lookAhead`
 */
export async function redrawnLayer(
  board: Artboard,
  layer: Layer,
  design: Design,
  images: ImageCache,
  { draw, area }: Pick<LookAhead, "draw" | "area">,
): Promise<(() => PaintedAsset) | null> {
  const start = startOf(board, layer, design, images);
  if (!start) return null;
  const photo = begunFor(start, layer)?.squares();
  if (!photo && start.picture) return null;
  const [width, height] = photo ? [photo.width, photo.height] : [start.size.w, start.size.h];
  const matrix = toPixels(board, layer, { width, height });
  const whole = { x: 0, y: 0, w: width, h: height };
  const wanted = wholePixels(pixelRegion(board, layer, { width, height }, area));
  const region = commonBounds(wanted, keepsBox(layer) ? whole : toPageEdges(board, matrix, whole));
  if (!region || !rectContains(whole, region) || region.w * region.h <= quickPixels) return null;
  const drawPart: Draw = (context, part) => draw(context, part, matrix);
  if (!photo) {
    const drawn = await drawnInSteps({ width, height }, region, drawPart);
    return () => {
      const painted = new PaintedCanvas(drawn);
      painted.begin();
      return { src: painted.end(), width, height };
    };
  }
  const changed = await redrawnPhoto(photo, region, drawPart);
  return changed && (() => ({ src: pictures.addPhoto(changed, false), width, height }));
}

/** The same ahead of a change that may never come: only for pictures that this adds little memory to */
export async function expectLayerPixels(
  board: Artboard,
  layer: Layer,
  design: Design,
  images: ImageCache,
  area: Rect,
): Promise<void> {
  const start = startOf(board, layer, design, images);
  const version = start && begunFor(start, layer);
  if (version?.of.squares) await version.keepAhead(pixelRegion(board, layer, version.of, area));
}

export interface LookAhead {
  /** Pixels of the screen for one of the artboard */
  readonly scale: number;
  /** The rectangle of the artboard that the screen shows */
  readonly sight: Rect;
  /** `matrix` takes the artboard's pixels to those of the context. */
  readonly draw: (context: CanvasRenderingContext2D, region: Rect, matrix: DOMMatrix) => void;
  /** A rectangle of the artboard, else all over the layer */
  readonly area?: Rect | undefined;
}

/**
 * What can be seen of the layer as it will be after a change that takes a while, as fine as the screen shows it. Null
 * where that is no quicker than the change itself.
 */
export function lookAhead(
  board: Artboard,
  layer: Layer,
  design: Design,
  images: ImageCache,
  { scale, sight, draw, area }: LookAhead,
): DrawnAhead | null {
  const box = layerBox(layer, board);
  if (layer.quad) return null;
  const source = isBlankPaintLayer(layer, design) ? "" : (layerPictureSource(layer, design) ?? "");
  const squares = paintedSquares(source);
  const picture = squares?.photo ?? pictures.peek(source);
  const { w, h } = picture ? pictureSize(picture) : box;
  const size = { width: Math.ceil(box.w * scale), height: Math.ceil(box.h * scale) };
  const whole = { x: 0, y: 0, w: size.width, h: size.height };
  const part = commonBounds(wholePixels(pixelRegion(board, layer, size, sight)), whole);
  if (!part || w * h < quickPixels || part.w * part.h > Math.min((w * h) / 4, quickPixels)) return null;
  const region = commonBounds(wholePixels(pixelRegion(board, layer, size, area)), part);
  if (!region) return null;
  const canvas = createCanvas(part.w, part.h);
  const context = context2D(canvas);
  context.translate(-part.x, -part.y);
  // As the board draws it: the rest of the layer must not flicker.
  context.imageSmoothingQuality = "high";
  if (picture && !drawReduced(context, picture, whole)) {
    const small = ungradedPicture(picture, images.idFor(picture), whole.w, whole.h, { images });
    context.drawImage(small, 0, 0, whole.w, whole.h);
  }
  squares?.drawOver(context, whole);
  context.beginPath();
  context.rect(region.x, region.y, region.w, region.h);
  context.clip();
  draw(context, region, toPixels(board, layer, size));
  const { x, y } = part;
  return { canvas, part: { x: x / whole.w, y: y / whole.h, w: part.w / whole.w, h: part.h / whole.h } };
}

/** The rectangle of the artboard, else the whole layer, in pixels of a picture of that size */
export function pixelRegion(board: Artboard, layer: Layer, size: PictureSize, area?: Rect): Rect {
  const corners = rectCorners(area ? turnedRect(area) : layerBox(layer, board));
  const matrix = toPixels(board, layer, size);
  return pointsBounds(corners.map((corner) => matrix.transformPoint(corner)));
}

/** Takes the artboard's pixels to those of the layer's picture, turned and mirrored as the layer is. */
const toPixels = (board: Artboard, layer: Layer, { width, height }: PictureSize): DOMMatrix => {
  const box = layerBox(layer, board);
  return new DOMMatrix().scale(width / box.w, height / box.h).multiply(layerBoxMatrix(layer, box).inverse());
};

/** A canvas that the picture store owns can be painted on itself, if its pixels are quickly read. */
const canvasOf = (picture: DecodedPicture | null): HTMLCanvasElement | null =>
  picture instanceof HTMLCanvasElement && context2D(picture).getContextAttributes().willReadFrequently
    ? picture
    : null;

function copied(picture: DecodedPicture | null, { w, h }: { w: number; h: number }): HTMLCanvasElement {
  const canvas = createCanvas(w, h);
  const context = context2D(canvas);
  context.imageSmoothingQuality = "high";
  if (picture) context.drawImage(picture, 0, 0, w, h);
  return canvas;
}

function fitted({ w, h }: { readonly w: number; readonly h: number }): { w: number; h: number } {
  const scale = Math.min(1, Math.sqrt(mostPixels / (w * h)), canvasLimit.side / Math.max(w, h));
  return { w: Math.max(1, Math.round(w * scale)), h: Math.max(1, Math.round(h * scale)) };
}

/**
 * A change of a pixel layer's pixels, such as a stroke. Its pixels are those of the layer's picture as it was at the
 * start; `matrix` takes the artboard's to them, turned and mirrored as the layer is. A layer smaller than its page
 * grows when it is painted beyond its edge.
 */
export class LayerPainting {
  readonly matrix: DOMMatrix;
  /** Pixels of the picture for one of the artboard */
  readonly scale: number;
  readonly #board: Artboard;
  readonly #layer: Layer;
  readonly #draw: Draw;
  /** How far it may reach, and where its canvas lies, in pixels of the start */
  readonly #limits: Rect;
  readonly #keepsBox: boolean;
  #area: Rect;
  #canvas: PaintedCanvas;
  #first: PaintedCanvas;
  #painted: Rect | null = null;
  /** What lies where the layer can't grow, for its many pixels or its mask: a part of some region, or all of one */
  readonly cutOff = { part: false, all: false };

  /**
   * The canvas has begun a change; `draw` puts the change over the pixels from before it, in any region that it is asked
   * for. `adds`: also where there were none
   */
  constructor(board: Artboard, layer: Layer, start: PaintedCanvas, draw: Draw, adds = true) {
    const { width, height } = start;
    const box = layerBox(layer, board);
    this.matrix = toPixels(board, layer, start);
    this.scale = Math.sqrt((width * height) / (box.w * box.h));
    this.#board = board;
    this.#layer = layer;
    this.#draw = draw;
    this.#canvas = this.#first = start;
    this.#area = { x: 0, y: 0, w: width, h: height };
    this.#limits = adds ? toPageEdges(board, this.matrix, this.#area) : this.#area;
    this.#keepsBox = keepsBox(layer);
    this.#show();
  }

  /** Draws the region anew, in pixels of the start; true when the layer has grown for it and `fields` has changed. */
  refresh(region: Rect): boolean {
    const reached = commonBounds(wholePixels(region), this.#limits);
    const whole = reached && unionBounds([this.#area, reached])!;
    const isCut =
      !!whole && (this.#keepsBox || whole.w * whole.h > mostPixels) && !rectContains(this.#area, reached);
    const wanted = isCut ? commonBounds(reached, this.#area) : reached;
    // A layer that is as large as its page may end a pixel before it.
    const isMissed = isCut && !rectContains(grownRect(this.#area, 2), reached);
    this.cutOff.part ||= isMissed;
    this.cutOff.all ||= isMissed && !wanted;
    if (!wanted) return false;
    this.#painted = unionBounds(this.#painted ? [this.#painted, wanted] : [wanted])!;
    const grows = !rectContains(this.#area, wanted);
    if (grows) this.#grow(wanted);
    const { x, y } = this.#area;
    const changed = grows ? this.#painted : wanted;
    const place = { ...changed, x: changed.x - x, y: changed.y - y };
    this.#canvas.repaint(place, (context, part) => {
      context.translate(-x, -y);
      this.#draw(context, { ...part, x: part.x + x, y: part.y + y });
    });
    if (grows) this.#show();
    return grows;
  }

  /** Whether the layer has all of that region that it can ever have. */
  holds(region: Rect): boolean {
    const reached = commonBounds(wholePixels(region), this.#limits);
    return this.#canvas === this.#first && (!reached || rectContains(this.#area, reached));
  }

  /** Gets ready for a refresh of that region that may come. */
  async expect(region: Rect): Promise<void> {
    const inside = commonBounds(wholePixels(region), this.#area);
    if (inside && this.#canvas === this.#first) await this.#canvas.version.keepAhead(inside);
  }

  /** The layer's new box, and all that is measured in it, once it has grown. */
  fields(area = this.#area): LayerPatch {
    if (this.#canvas === this.#first) return {};
    const back = this.matrix.inverse();
    const centre = back.transformPoint({ x: area.x + area.w / 2, y: area.y + area.h / 2 });
    const before = layerBox(this.#layer, this.#board);
    const w = (area.w * before.w) / this.#first.width;
    const h = (area.h * before.h) / this.#first.height;
    const after = turnedRect({ x: centre.x - w / 2, y: centre.y - h / 2, w, h }, before.rotation);
    const { flipX, flipY } = this.#layer;
    return {
      ...rectToPercent({ ...this.#board, x: 0, y: 0 }, after),
      ...refitToBox(this.#layer, before, after, { flipX, flipY }),
      ...refitMask(this.#layer, before, after, { flipX, flipY }),
    };
  }

  /** The design with the painted layer, or the same one when nothing was painted. `origins`: whose works were added */
  end(design: Design, origins: readonly AssetOrigin[] = []): Design {
    const layer = this.#layer;
    if (!this.#painted) {
      this.cancel();
      return design;
    }
    setLiveLayerCanvas(layer.id, null);
    const area = this.#canvas === this.#first ? this.#area : this.#trim();
    const { width, height } = this.#canvas;
    const asset = { src: this.#canvas.end(), width, height, origins };
    const fields = { ...this.fields(area), ...(layer.quad && { quad: undefined }) };
    return withPaintedPicture(design, this.#board.id, layer, asset, fields);
  }

  cancel(): void {
    setLiveLayerCanvas(this.#layer.id, null);
    this.#canvas.cancel();
  }

  /** The canvas tells its changes itself. */
  #show(): void {
    setLiveLayerCanvas(this.#layer.id, this.#canvas.painted, { x: 0, y: 0, w: 0, h: 0 });
  }

  #grow(wanted: Rect): void {
    const { x, y, w, h } = wanted;
    const roomy = { x: x - spare, y: y - spare, w: w + 2 * spare, h: h + 2 * spare };
    // What was painted so far is painted again on the larger canvas.
    this.#canvas.cancel();
    this.#moveTo(unionBounds([this.#area, commonBounds(roomy, this.#limits)!])!);
  }

  /** Takes away the room that was not needed. */
  #trim(): Rect {
    const { width: w, height: h } = this.#first;
    const used = unionBounds([{ x: 0, y: 0, w, h }, this.#painted!])!;
    if (used.w < this.#area.w || used.h < this.#area.h) this.#moveTo(used);
    return this.#area;
  }

  #moveTo(area: Rect): void {
    const canvas = createCanvas(area.w, area.h);
    context2D(canvas).drawImage(this.#canvas.canvas, this.#area.x - area.x, this.#area.y - area.y);
    this.#canvas = new PaintedCanvas(canvas);
    this.#canvas.begin();
    this.#area = area;
  }
}

/** What a picture hides ends at its edges, so a layer with such a mask doesn't grow. */
export const keepsBox = ({ mask }: Layer): boolean => !!mask?.ops?.some(({ type }) => type === "bitmap");

function toPageEdges({ width, height }: Artboard, matrix: DOMMatrix, area: Rect): Rect {
  const corners = [
    { x: 0, y: 0 },
    { x: width, y: 0 },
    { x: width, y: height },
    { x: 0, y: height },
  ].map((corner) => matrix.transformPoint(corner));
  return unionBounds([area, wholePixels(pointsBounds(corners))])!;
}

function wholePixels({ x, y, w, h }: Rect): Rect {
  const [left, top] = [Math.floor(x + 0.001), Math.floor(y + 0.001)];
  return { x: left, y: top, w: Math.ceil(x + w - 0.001) - left, h: Math.ceil(y + h - 0.001) - top };
}
