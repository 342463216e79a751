import { newID } from "../../base/id.ts";
import { seedFromString } from "../../base/random.ts";
import { originOfBrush } from "../../design/art-origins.ts";
import { commonBounds, grownRect } from "../../design/geometry.ts";
import { pixelSelectionBounds } from "../../design/pixel-selection.ts";
import type {
  Artboard,
  BrushPreset,
  Design,
  Layer,
  LayerPatch,
  PixelSelection,
  Rect,
} from "../../design/records/index.ts";
import { createPaper } from "../brush/grain.ts";
import { BrushStamper, type StrokePoint } from "../brush/stamper.ts";
import { finishStroke, plainColour, rimWidth } from "../brush/stroke.ts";
import { context2D, releaseScratchCanvas, takeScratchCanvas } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { pixelSelectionMask } from "../selection/selection-mask.ts";
import { LayerPainting, layerPixels, pixelRegion } from "./layer-painting.ts";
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

/** Steps in which the canvas grows that strokes are finished on */
const step = 256;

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
  /** Around the selection, beyond which the layer needn't grow */
  readonly #within: Rect | null;
  readonly #paper = createPaper();
  /** Dabs are finished on it: fresh memory for each would take longer than the dab. */
  #part: HTMLCanvasElement | null = null;

  /** Null while the layer's picture is loading. */
  static begin(
    board: Artboard,
    layer: Layer,
    design: Design,
    images: ImageCache,
    settings: StrokeSettings,
  ): PaintStroke | null {
    const start = layerPixels(board, layer, design, images, settings.erase);
    return start && new PaintStroke(board, layer, start, images, settings);
  }

  private constructor(
    board: Artboard,
    layer: Layer,
    start: PaintedCanvas,
    images: ImageCache,
    settings: StrokeSettings,
  ) {
    const { preset, colour, size, erase, selection } = settings;
    this.#layer = layer;
    this.#images = images;
    this.#settings = settings;
    const adds = !erase && !layer.lockAlpha;
    this.#painting = new LayerPainting(board, layer, start, this.#draw.bind(this), adds);
    const { matrix, scale } = this.#painting;
    const bounds = selection && pixelSelectionBounds(selection, board);
    this.#within = bounds && pixelRegion(board, layer, start, bounds);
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
    for (const changed of this.#sheet.takeChanges()) {
      const region = grownRect(changed, this.#rim);
      const seen = this.#within ? commonBounds(region, this.#within) : region;
      if (seen) grown = this.#painting.refresh(seen) || grown;
    }
    return grown ? this.#painting.fields() : null;
  }

  /** The brush was beyond the layer, which is too fine to grow. */
  get isCutOff(): boolean {
    return this.#painting.cutOff.all;
  }

  end(design: Design): Design {
    for (const each of this.#path.finish()) this.#stamper.add(each);
    this.#stamper.finish();
    this.show();
    const { erase, preset } = this.#settings;
    const painted = this.#painting.end(design, erase ? [] : originOfBrush(preset));
    this.#giveBack();
    return painted;
  }

  cancel(): void {
    this.#painting.cancel();
    this.#giveBack();
  }

  /** The stroke in that region, with its grain and edges, cut to the selection. */
  #draw(context: CanvasRenderingContext2D, region: Rect): void {
    const { preset, colour, size, opacity, erase, selection } = this.#settings;
    const { scale, matrix } = this.#painting;
    const rim = this.#rim;
    const corner = { x: region.x - rim, y: region.y - rim };
    const [width, height] = [region.w + 2 * rim, region.h + 2 * rim];
    const part = this.#blankPart(width, height);
    const inner = context2D(part);
    inner.save();
    inner.beginPath();
    inner.rect(0, 0, width, height);
    inner.clip();
    inner.translate(-corner.x, -corner.y);
    this.#sheet.drawOn(inner, { ...corner, w: width, h: height });
    inner.resetTransform();
    finishStroke(inner, preset, plainColour(colour), size * scale, scale, this.#images, {
      region: { ...corner, w: width, h: height },
      paper: this.#paper,
    });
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
    inner.restore();
    context.drawImage(part, 0, 0, width, height, corner.x, corner.y, width, height);
  }

  /** A canvas of at least that size, blank as far as that */
  #blankPart(width: number, height: number): HTMLCanvasElement {
    const part = this.#part;
    if (part && part.width >= width && part.height >= height) {
      context2D(part).clearRect(0, 0, width, height);
      return part;
    }
    const roomy = (length: number, before = 0) => Math.max(before, Math.ceil(length / step) * step);
    releaseScratchCanvas(part);
    this.#part = takeScratchCanvas(roomy(width, part?.width), roomy(height, part?.height));
    return this.#part;
  }

  #giveBack(): void {
    this.#sheet.giveBack();
    releaseScratchCanvas(this.#part);
    this.#part = null;
  }
}
