import { radians } from "../../base/maths.ts";
import { turnedRect } from "../../design/geometry.ts";
import type { Artboard, Layer, LayerRect } from "../../design/records/index.ts";

type Frame = Pick<Artboard, "width" | "height">;

/** A layer's box in artboard pixels, from the artboard's corner. */
export const layerBox = (layer: Layer, { width, height }: Frame): LayerRect =>
  turnedRect(
    {
      x: (layer.x / 100) * width,
      y: (layer.y / 100) * height,
      w: (layer.w / 100) * width,
      h: (layer.h / 100) * height,
    },
    layer.rotation || 0,
  );

/** From the layer's box, 0, 0 to its width and height, to artboard pixels: turned and mirrored. */
export const layerBoxMatrix = (layer: Layer, box: LayerRect): DOMMatrix =>
  new DOMMatrix()
    .translate(box.cx, box.cy)
    .rotate(box.rotation)
    .scale(layer.flipX ? -1 : 1, layer.flipY ? -1 : 1)
    .translate(-box.w / 2, -box.h / 2);

/** Moves the context so that the layer's box runs from 0, 0 to its width and height, turned and mirrored. */
export function enterLayerBox(context: CanvasRenderingContext2D, layer: Layer, box: LayerRect): void {
  if (!box.rotation && !layer.flipX && !layer.flipY) {
    context.translate(box.x, box.y);
    return;
  }
  context.translate(box.cx, box.cy);
  context.rotate(radians(box.rotation));
  context.scale(layer.flipX ? -1 : 1, layer.flipY ? -1 : 1);
  context.translate(-box.w / 2, -box.h / 2);
}
