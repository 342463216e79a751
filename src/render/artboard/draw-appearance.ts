import type { AppearanceItem, Gradient, Layer } from "../../design/records/index.ts";
import { blendToComposite, newPath } from "../canvas.ts";
import { canvasGradient, fillOutline } from "../gradient.ts";

export interface Outline {
  readonly outline: Path2D;
  /** Whether any contour is closed */
  readonly fillable: boolean;
  readonly rule: CanvasFillRule;
}

/** The extra fills and strokes that lie below or above a layer's own paint. */
export function drawAppearance(
  context: CanvasRenderingContext2D,
  layer: Layer,
  position: AppearanceItem["position"],
  shape: Outline,
  w: number,
  h: number,
): void {
  for (const item of layer.appearance ?? []) {
    if (item.on === false || item.position !== position) continue;
    context.save();
    context.globalAlpha *= item.opacity ?? 1;
    if (item.blend && item.blend !== "normal") {
      context.globalCompositeOperation = blendToComposite(item.blend);
    }
    context.translate(item.offset?.x ?? 0, item.offset?.y ?? 0);
    const paint = item.gradient || item.color;
    if (paint) {
      if (item.kind === "stroke") strokeOutline(context, layer, item, shape, paint, w, h);
      else if (shape.fillable) fillOutline(context, shape.outline, paint, w, h, shape.rule);
    }
    context.restore();
  }
}

/** A stroke on, inside or outside the edge; lines that are open have no sides. */
export function strokeOutline(
  context: CanvasRenderingContext2D,
  layer: Layer,
  { width = 0, align = "center", dash = [] }: Pick<AppearanceItem, "width" | "align" | "dash">,
  { outline, fillable, rule }: Outline,
  paint: string | Gradient,
  w: number,
  h: number,
): void {
  if (!(width > 0)) return;
  const side = fillable ? align : "center";
  if (side === "inside") context.clip(outline, rule);
  if (side === "outside") {
    const around = newPath(context);
    around.rect(-50 * w, -50 * h, 101 * w, 101 * h);
    around.addPath(outline);
    context.clip(around, "evenodd");
  }
  context.strokeStyle = typeof paint === "string" ? paint : canvasGradient(context, paint, 0, 0, w, h);
  context.lineWidth = side === "center" ? width : 2 * width;
  context.lineCap = layer.lineCap ?? "round";
  context.lineJoin = layer.lineJoin ?? "round";
  context.miterLimit = layer.miterLimit ?? 10;
  context.setLineDash(dash.map((length) => (length * Math.max(1, width)) / 4));
  context.stroke(outline);
}
