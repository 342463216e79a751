import type { Layer, TextStroke } from "../../design/records/index.ts";
import { layoutTextLayer, type ShownIn, shownText } from "./layout.ts";
import { applyRunStyle } from "./measure.ts";
import { drawPathText, type Paint } from "./path-text.ts";
import type { RunStyle } from "./run-style.ts";
import type { LayoutLine, TextLayout } from "./text-layout.ts";

export interface TextBox extends ShownIn {
  readonly width: number;
  readonly height: number;
  /** The layer's gradient over its box; without one the layer's colour is used */
  readonly fill?: Paint | undefined;
}

/** Draws a text layer; the context's origin is the top left of the layer's box. */
export function drawTextLayer(context: CanvasRenderingContext2D, layer: Layer, box: TextBox): void {
  const fill = box.fill ?? textColor(layer);
  if (layer.textPath) {
    drawPathText(context, layer, shownText(layer, box), box, fill);
    return;
  }
  const layout = layoutTextLayer(layer, box.width, box.height, box);
  drawTextLayout(context, layer, layout, fill, scaledStroke(layer, layout.scale));
}

export const textColor = ({ color }: Pick<Layer, "color">): string =>
  color === "none" ? "transparent" : color || "#ffffff";

export function scaledStroke({ textStroke }: Layer, scale = 1): TextStroke | undefined {
  return textStroke && textStroke.width > 0 ? { ...textStroke, width: textStroke.width * scale } : undefined;
}

/** The stroke lies outside the letters: twice as wide, under the fill. */
export function drawTextLayout(
  context: CanvasRenderingContext2D,
  layer: Layer,
  layout: TextLayout,
  fill: Paint,
  stroke?: TextStroke,
): void {
  context.save();
  context.textBaseline = "alphabetic";
  context.textAlign = "left";
  for (const bar of highlightBars(layout)) {
    context.fillStyle = bar.color;
    context.fillRect(bar.x, bar.y, bar.w, bar.h);
  }
  if (stroke) {
    context.strokeStyle = stroke.color;
    context.lineWidth = stroke.width * 2;
    context.lineJoin = "round";
    drawLetters(context, layer, layout, (text, x, y) => context.strokeText(text, x, y));
  }
  drawLetters(context, layer, layout, (text, x, y, style) => {
    // A colour that is none, in an opened file, leaves the layer's own.
    context.fillStyle = fill;
    if (style.color) context.fillStyle = style.color;
    context.fillText(text, x, y);
  });
  for (const bar of decorationBars(layout)) {
    context.fillStyle = fill;
    if (bar.color) context.fillStyle = bar.color;
    context.fillRect(bar.x, bar.y, bar.w, bar.h);
  }
  context.restore();
}

function drawLetters(
  context: CanvasRenderingContext2D,
  layer: Layer,
  { dropCap, lines }: TextLayout,
  draw: (text: string, x: number, y: number, style: RunStyle) => void,
): void {
  if (dropCap) {
    applyRunStyle(context, layer, dropCap.style, dropCap.size);
    context.direction = dropCap.rightToLeft ? "rtl" : "ltr";
    draw(dropCap.text, dropCap.x, dropCap.baseline, dropCap.style);
  }
  let set: RunStyle | null = null;
  for (const line of lines) {
    for (const segment of line.segments) {
      if (segment.style !== set) applyRunStyle(context, layer, segment.style, segment.drawSize);
      set = segment.style;
      context.direction = segment.rightToLeft ? "rtl" : "ltr";
      draw(segment.drawn, segment.x, line.baseline + segment.dy, segment.style);
    }
  }
}

export interface TextBar<Color> {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
  readonly color: Color;
}

/** The grounds behind highlighted words. */
export const highlightBars = (layout: TextLayout): TextBar<string>[] =>
  layout.lines.flatMap((line) =>
    stretches(line, (style) => style.highlight).map(({ x, width, style }) => ({
      x: x - 2,
      y: line.top + 0.08 * line.height,
      w: width + 4,
      h: 0.84 * line.height,
      color: style.highlight!,
    })),
  );

/** Underlines and strikes; without a colour of their own they take the layer's fill. */
export const decorationBars = (layout: TextLayout): TextBar<string | undefined>[] =>
  layout.lines.flatMap((line) => [
    ...bars(line, (style) => style.underline, 0.12),
    ...bars(line, (style) => style.strike, -0.3),
  ]);

const bars = (line: LayoutLine, wanted: (style: RunStyle) => boolean, drop: number) =>
  stretches(line, (style) => wanted(style) && `${style.color} ${style.size} ${style.shift}`).map(
    ({ x, width, style, drawSize, dy }) => ({
      x,
      y: line.baseline + dy + drop * drawSize,
      w: width,
      h: Math.max(1, 0.05 * drawSize),
      color: style.color,
    }),
  );

/** Neighbouring segments that share the mark; white space alone is never marked. */
function stretches(line: LayoutLine, mark: (style: RunStyle) => unknown) {
  const found: { x: number; width: number; style: RunStyle; drawSize: number; dy: number; text: string }[] =
    [];
  let open: unknown;
  for (const segment of line.segments) {
    const value = mark(segment.style) || undefined;
    const last = found.at(-1);
    if (value !== undefined && value === open && last) {
      found[found.length - 1] = {
        ...last,
        width: segment.x + segment.width - last.x,
        text: last.text + segment.text,
      };
    } else if (value !== undefined) found.push(segment);
    open = value;
  }
  return found.filter((stretch) => stretch.text.trim());
}
