import { degrees } from "../../base/maths.ts";
import type { LayerPatch, Rect } from "../../design/records/index.ts";
import { addTextLine } from "../shared/text-line.ts";
import type { Reading } from "./mounted-svg.ts";
import { colourOf, readPaint } from "./svg-paint.ts";

interface Run {
  readonly text: string;
  readonly x: number;
  readonly y: number;
  readonly style: CSSStyleDeclaration;
  readonly length: number;
}

/**
 * Text stays text: each line stands with its baseline where the drawing has it. False where its paint or its way is
 * beyond layers.
 */
export function readSvgText(
  reading: Reading,
  element: SVGTextElement,
  matrix: DOMMatrix,
  look: LayerPatch,
  group: string | null,
): boolean {
  const runs = runsOf(element);
  const { root } = reading.drawing;
  const paintOf = ({ fill, fillOpacity }: CSSStyleDeclaration, place: DOMMatrix, box: () => Rect) =>
    readPaint(root, element, fill, Number(fillOpacity), place, box);
  const nowhere = () => ({ x: 0, y: 0, w: 1, h: 1 });
  if (
    !runs ||
    runs.some(({ style }) => !hasKnownLine(style) || paintOf(style, matrix, nowhere).kind === "other")
  )
    return false;
  const scale = Math.hypot(matrix.c, matrix.d) || 1;
  const angle = Math.atan2(matrix.b, matrix.a);
  for (const { text, x, y, style, length } of runs) {
    const letterSpacing = Number.parseFloat(style.letterSpacing) * scale || 0;
    const family = style.fontFamily
      .split(",")[0]!
      .trim()
      .replace(/^["']|["']$/g, "");
    const fields: LayerPatch = {
      fontFamily: family || "Inter",
      fontSize: Math.round(Number.parseFloat(style.fontSize) * scale * 100) / 100,
      fontWeight: Number(style.fontWeight) || 400,
      fontStyle: style.fontStyle.startsWith("italic") ? "italic" : "normal",
      ...(letterSpacing && { letterSpacing }),
      ...lineOf(style, scale),
    };
    const paint = (box: Rect): LayerPatch => {
      // The box is told upright and turned afterwards.
      const [x, y] = [box.x + box.w / 2, box.y + box.h / 2];
      const upright = new DOMMatrix()
        .translate(x, y)
        .rotate(degrees(-angle))
        .translate(-x, -y)
        .multiply(matrix);
      const found = paintOf(style, upright, () => box);
      if (found.kind === "gradient") return { color: found.middle, fillGradient: found.gradient };
      return { color: found.kind === "colour" ? found.colour : "#00000000" };
    };
    const start = matrix.transformPoint(new DOMPoint(x, y));
    addTextLine(reading, { text, fields, start, angle, length: length * scale, paint }, look, group);
  }
  return true;
}

const hasLine = ({ stroke, strokeWidth }: CSSStyleDeclaration): boolean =>
  stroke !== "none" && Number.parseFloat(strokeWidth) > 0;

/** Lines around letters lie under them here. */
const hasKnownLine = (style: CSSStyleDeclaration): boolean =>
  !hasLine(style) || (style.paintOrder.startsWith("stroke") && !style.stroke.startsWith("url("));

const lineOf = (style: CSSStyleDeclaration, scale: number): LayerPatch =>
  hasLine(style)
    ? {
        textStroke: {
          color: colourOf(style.stroke, Number(style.strokeOpacity)) || "#000000",
          width: (Number.parseFloat(style.strokeWidth) * scale) / 2,
        },
      }
    : {};

const collapsed = (node: Node): string => (node.textContent ?? "").replace(/\s+/g, " ");

/** Each stretch of one style, where its first letter stands; null when the letters of one don't stand in a row. */
function runsOf(element: SVGTextElement): Run[] | null {
  const runs: Run[] = [];
  let inRows = true;
  const walk = (holder: SVGTextContentElement) => {
    const whole = collapsed(holder).trimStart();
    let reached = 0;
    for (const child of holder.childNodes) {
      const text = collapsed(child).trim();
      if (!text) continue;
      const at = Math.max(reached, whole.indexOf(text, reached));
      reached = at + text.length;
      if (child instanceof Element) {
        if (/^(?:tspan|a|textPath)$/.test(child.localName)) walk(child as SVGTextContentElement);
        continue;
      }
      try {
        const last = holder.getNumberOfChars() - 1;
        const [from, to] = [Math.min(at, last), Math.min(reached - 1, last)];
        const { x, y } = holder.getStartPositionOfChar(from);
        const end = holder.getEndPositionOfChar(to);
        const length = holder.getSubStringLength(from, to - from + 1);
        const style = getComputedStyle(holder);
        const reach = Number.parseFloat(style.fontSize) / 4;
        inRows &&= Math.abs(end.x - x - length) < reach && Math.abs(end.y - y) < reach;
        runs.push({ text, x, y, style, length });
      } catch {
        // Letters that are not drawn have no place.
      }
    }
  };
  walk(element);
  return inRows ? runs : null;
}
