import { newID } from "../../base/id.ts";
import { seedFromString } from "../../base/random.ts";
import type {
  Artboard,
  BrushPreset,
  Design,
  Layer,
  LayerPatch,
  PixelSelection,
  Rect,
} from "../../design/records/index.ts";
import { BrushStamper, type StrokePoint } from "../brush/stamper.ts";
import { finishStroke, plainColour, rimWidth } from "../brush/stroke.ts";
import { context2D, releaseScratchCanvas, takeScratchCanvas } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { pixelSelectionMask } from "../selection/selection-mask.ts";
import { LayerPainting, layerPixels } from "./layer-painting.ts";
import type { PaintedCanvas } from "./painted-canvas.ts";
import { PenPath } from "./pen-path.ts";
import { StrokeSheet } from "./stroke-sheet.ts";

export interface StrokeSettings {
  readonly preset: BrushPreset;
  readonly colour: string;
  /** Diameter in artboard pixels */
  readonly size: number;
  /** 0..1, of the stroke as a whole */
  readonly opacity: number;
  readonly erase: boolean;
  /** Only what lies in it is painted */
  readonly selection: PixelSelection | null;
}

/** Scratch canvases in such steps are found again. */
const step = 64;

/** A stroke on a pixel layer, shown while it grows. Points are in artboard pixels. */
export class PaintStroke {
  readonly #settings: StrokeSettings;
  readonly #layer: Layer;
  readonly #images: ImageCache;
  readonly #sheet: StrokeSheet;
  readonly #stamper: BrushStamper;
  readonly #path: PenPath;
  readonly #painting: LayerPainting;
  /** Pixels around a dab that it changes through wet edges */
  readonly #rim: number;

  /** Null while the layer's picture is loading. */
  static begin(
    board: Artboard,
    layer: Layer,
    design: Design,
    images: ImageCache,
    settings: StrokeSettings,
  ): PaintStroke | null {
    const start = layerPixels(board, layer, design, images);
    return start && new PaintStroke(board, layer, start, images, settings);
  }

  private constructor(
    board: Artboard,
    layer: Layer,
    start: PaintedCanvas,
    images: ImageCache,
    settings: StrokeSettings,
  ) {
    const { preset, colour, size } = settings;
    this.#layer = layer;
    this.#images = images;
    this.#settings = settings;
    this.#painting = new LayerPainting(board, layer, start, this.#draw.bind(this));
    const { matrix, scale } = this.#painting;
    this.#sheet = new StrokeSheet(matrix);
    this.#rim = preset.wetEdges > 0 ? rimWidth(size * scale) : 0;
    this.#path = new PenPath(preset.followStroke ? Math.max(2, size / 10) : 0);
    const seed = seedFromString(newID());
    this.#stamper = new BrushStamper(this.#sheet, preset, plainColour(colour), size, seed, images);
  }

  add(point: StrokePoint): void {
    for (const each of this.#path.add(point)) this.#stamper.add(each);
  }

  /** Shows what was added since the last time. The layer's new fields when it had to grow. */
  show(): LayerPatch | null {
    let grown = false;
    for (const { x, y, w, h } of this.#sheet.takeChanges()) {
      const rim = this.#rim;
      const region = { x: x - rim, y: y - rim, w: w + 2 * rim, h: h + 2 * rim };
      grown = this.#painting.refresh(region) || grown;
    }
    return grown ? this.#painting.fields() : null;
  }

  end(design: Design): Design {
    for (const each of this.#path.finish()) this.#stamper.add(each);
    this.#stamper.finish();
    this.show();
    const painted = this.#painting.end(design);
    this.#sheet.giveBack();
    return painted;
  }

  cancel(): void {
    this.#painting.cancel();
    this.#sheet.giveBack();
  }

  /** The stroke in that region, with its grain and edges, cut to the selection. */
  #draw(context: CanvasRenderingContext2D, region: Rect): void {
    const { preset, colour, size, opacity, erase, selection } = this.#settings;
    const { scale, matrix } = this.#painting;
    const rim = this.#rim;
    const corner = { x: region.x - rim, y: region.y - rim };
    const width = Math.ceil((region.w + 2 * rim) / step) * step;
    const height = Math.ceil((region.h + 2 * rim) / step) * step;
    const part = takeScratchCanvas(width, height);
    const inner = context2D(part);
    inner.translate(-corner.x, -corner.y);
    this.#sheet.drawOn(inner, { ...corner, w: width, h: height });
    inner.resetTransform();
    finishStroke(inner, preset, plainColour(colour), size * scale, scale, this.#images, corner);
    if (selection) {
      const { a, b, c, d, e, f } = matrix;
      const place = { a, b, c, d, e: e - corner.x, f: f - corner.y };
      inner.globalCompositeOperation = "destination-in";
      inner.drawImage(pixelSelectionMask(selection, width, height, place), 0, 0);
    }
    context.globalAlpha = opacity;
    if (erase) context.globalCompositeOperation = "destination-out";
    else if (this.#layer.lockAlpha) context.globalCompositeOperation = "source-atop";
    else if (preset.blend === "multiply") context.globalCompositeOperation = "multiply";
    context.drawImage(part, corner.x, corner.y);
    releaseScratchCanvas(part);
  }
}
