import { shortPauses } from "../../base/idle.ts";
import { pointsBounds, unionBounds } from "../../design/geometry.ts";
import { pixelSelectionBounds } from "../../design/pixel-selection.ts";
import type {
  Artboard,
  Design,
  Layer,
  LayerPatch,
  PixelSelection,
  Rect,
} from "../../design/records/index.ts";
import { setFloatingPixels } from "../artboard/live-canvas.ts";
import { context2D, createCanvas } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { drawReduced, followChanges } from "../painted-picture.ts";
import { pixelSelectionMask } from "../selection/selection-mask.ts";
import { LayerPainting, layerPixels } from "./layer-painting.ts";
import type { PaintedCanvas } from "./painted-canvas.ts";

/** Milliseconds after which a hand rests */
const restAfter = 24;
/** Rows that are got ready at a time */
const expectedRows = 128;

/** The selected pixels of a pixel layer, taken out of it and moved over the rest. */
export class LiftedPixels {
  readonly #layerID: string;
  readonly #painting: LayerPainting;
  /** The selection's box in pixels of the picture, its mask, and what lies in it */
  readonly #from: Rect;
  readonly #mask: HTMLCanvasElement;
  readonly #piece: HTMLCanvasElement;
  #isCutOut = false;
  #offset = { x: 0, y: 0 };
  /** They are only shown over the picture so far. A layer that grows for them has to be painted on meanwhile. */
  #floats = true;
  #resting: ReturnType<typeof setTimeout> | undefined;
  #isOver = false;

  /** Null while the layer's picture is loading. */
  static take(
    board: Artboard,
    layer: Layer,
    design: Design,
    images: ImageCache,
    selection: PixelSelection,
  ): LiftedPixels | null {
    const start = layerPixels(board, layer, design, images, true);
    return start && new LiftedPixels(board, layer, start, selection);
  }

  private constructor(board: Artboard, layer: Layer, start: PaintedCanvas, selection: PixelSelection) {
    this.#layerID = layer.id;
    this.#painting = new LayerPainting(board, layer, start, this.#draw.bind(this));
    const { matrix } = this.#painting;
    this.#from = boxInPicture(pixelSelectionBounds(selection, board), matrix, start);
    const { x, y, w, h } = this.#from;
    const { a, b, c, d, e, f } = matrix;
    this.#mask = pixelSelectionMask(selection, w, h, { a, b, c, d, e: e - x, f: f - y });
    this.#piece = start.part(this.#from);
    for (const canvas of [this.#mask, this.#piece]) followChanges(canvas);
  }

  #cutOut(): void {
    if (this.#isCutOut) return;
    this.#isCutOut = true;
    const piece = context2D(this.#piece);
    piece.globalCompositeOperation = "destination-in";
    piece.drawImage(this.#mask, 0, 0);
  }

  /**
   * Draws what the first move will show, in steps between which the page answers: canvases draw lazily, and that frame
   * would wait for all of it. `scale`: pixels of the screen for one of the artboard
   */
  async prepare(scale: number): Promise<void> {
    const pause = shortPauses();
    const [mask, piece] = [this.#mask, this.#piece];
    const share = Math.min(1, scale / this.#painting.scale);
    const draw = (canvas: HTMLCanvasElement) => void context2D(canvas).getImageData(0, 0, 1, 1);
    const reduce = (canvas: HTMLCanvasElement) => {
      const place = { x: 0, y: 0, w: canvas.width * share, h: canvas.height * share };
      drawReduced(context2D(createCanvas(1, 1)), canvas, place);
    };
    const steps = [
      () => draw(mask),
      () => draw(piece),
      () => {
        this.#cutOut();
        draw(piece);
      },
      () => reduce(mask),
      () => reduce(piece),
    ];
    for (const step of steps) {
      await pause(true);
      if (this.#isOver) return;
      step();
    }
  }

  /** Offset in artboard pixels. The layer's new fields when it had to grow. */
  moveTo(x: number, y: number): LayerPatch | null {
    const { a, b, c, d } = this.#painting.matrix;
    const before = this.#at();
    this.#cutOut();
    // Whole pixels of the picture, so that moving blurs nothing.
    this.#offset = { x: Math.round(a * x + c * y), y: Math.round(b * x + d * y) };
    if (this.#floats && this.#painting.holds(this.#at())) {
      const [from, to] = [this.#from, this.#at()];
      setFloatingPixels(this.#layerID, { mask: this.#mask, piece: this.#piece, from, to });
      clearTimeout(this.#resting);
      this.#resting = setTimeout(() => void this.#expectEnd(to), restAfter);
      return null;
    }
    this.#stopFloating();
    const grown = [this.#from, before, this.#at()].map((region) => this.#painting.refresh(region));
    return grown.some(Boolean) ? this.#painting.fields() : null;
  }

  /** The hand rests where they will probably be laid down. */
  async #expectEnd(place: Rect): Promise<void> {
    const offset = this.#offset;
    const bottom = place.y + place.h;
    for (let y = place.y; y < bottom && this.#floats && this.#offset === offset; y += expectedRows)
      await this.#painting.expect({ ...place, y, h: Math.min(expectedRows, bottom - y) });
  }

  #stopFloating(): void {
    clearTimeout(this.#resting);
    if (this.#floats) setFloatingPixels(this.#layerID, null);
    this.#floats = false;
  }

  /** Some of them lie beyond the layer, which is too fine to grow. */
  get isCutOff(): boolean {
    return this.#painting.cutOff.part;
  }

  end(design: Design): Design {
    this.#isOver = true;
    if (this.#floats) {
      this.#stopFloating();
      for (const region of together(this.#from, this.#at())) this.#painting.refresh(region);
    }
    return this.#painting.end(design);
  }

  cancel(): void {
    this.#isOver = true;
    this.#stopFloating();
    this.#painting.cancel();
  }

  #at(): Rect {
    const { x, y, w, h } = this.#from;
    return { x: x + this.#offset.x, y: y + this.#offset.y, w, h };
  }

  #draw(context: CanvasRenderingContext2D): void {
    const { x, y } = this.#from;
    context.globalCompositeOperation = "destination-out";
    context.drawImage(this.#mask, x, y);
    context.globalCompositeOperation = "source-over";
    context.drawImage(this.#piece, x + this.#offset.x, y + this.#offset.y);
  }
}

/** One rectangle in place of two that have much in common */
function together(a: Rect, b: Rect): readonly Rect[] {
  const both = unionBounds([a, b])!;
  return both.w * both.h < a.w * a.h + b.w * b.h ? [both] : [a, b];
}

/** In whole pixels, at most the picture. */
function boxInPicture(bounds: Rect | null, matrix: DOMMatrix, { width, height }: PaintedCanvas): Rect {
  const { x, y, w, h } = bounds ?? { x: 0, y: 0, w: 0, h: 0 };
  const corners = [
    { x, y },
    { x: x + w, y },
    { x: x + w, y: y + h },
    { x, y: y + h },
  ].map((corner) => matrix.transformPoint(corner));
  const box = pointsBounds(corners);
  const [left, top] = [Math.max(0, Math.floor(box.x)), Math.max(0, Math.floor(box.y))];
  return {
    x: left,
    y: top,
    w: Math.max(1, Math.min(width, Math.ceil(box.x + box.w)) - left),
    h: Math.max(1, Math.min(height, Math.ceil(box.y + box.h)) - top),
  };
}
