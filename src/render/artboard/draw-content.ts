import type { Layer } from "../../design/records/index.ts";
import { drawPresetStroke } from "../brush/stroke.ts";
import { contextScale } from "../canvas.ts";
import { canvasGradient } from "../gradient.ts";
import { drawTextLayer } from "../text/draw.ts";
import { drawPlainBrush } from "./draw-brush.ts";
import { drawImageLayer } from "./draw-image.ts";
import { drawShapeLayer, drawVectorLayer } from "./draw-shape.ts";
import type { Drawing } from "./drawing.ts";

/** Draws a layer's own paint into its box, from 0, 0 to its width and height in artboard pixels. */
export function drawLayerContent(
  context: CanvasRenderingContext2D,
  layer: Layer,
  width: number,
  height: number,
  drawing: Drawing,
): void {
  switch (layer.kind) {
    case "shape":
      drawShapeLayer(context, layer, width, height);
      return;
    case "vector":
      drawVectorLayer(context, layer, width, height);
      return;
    case "image":
      drawImageLayer(context, layer, width, height, drawing);
      return;
    case "brush":
      if (layer.brush) drawPresetStroke(context, layer, width, height, contextScale(context), drawing.images);
      else drawPlainBrush(context, layer, width, height);
      return;
    case "text": {
      const fill = layer.fillGradient && canvasGradient(context, layer.fillGradient, 0, 0, width, height);
      drawTextLayer(context, layer, {
        width,
        height,
        design: drawing.doc,
        now: drawing.now,
        fill: fill ?? undefined,
      });
    }
  }
}
