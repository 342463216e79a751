import type { LayerPatch } from "../../design/records/index.ts";
import { addTextLine } from "../shared/text-line.ts";
import type { Reading } from "./mounted-svg.ts";
import { colourOf } from "./svg-paint.ts";

interface Run {
  readonly text: string;
  readonly x: number;
  readonly y: number;
  readonly style: CSSStyleDeclaration;
  readonly length: number;
}

/** Text stays text: each line stands with its baseline where the drawing has it. */
export function readSvgText(
  reading: Reading,
  element: SVGTextElement,
  matrix: DOMMatrix,
  look: LayerPatch,
  group: string | null,
): void {
  const runs = runsOf(element);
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
      color: colourOf(style.fill, Number(style.fillOpacity)) || "#000000",
    };
    const start = matrix.transformPoint(new DOMPoint(x, y));
    addTextLine(reading, { text, fields, start, angle, length: length * scale }, look, group);
  }
}

/** Each stretch of one style, where its first letter stands */
function runsOf(element: SVGTextElement): Run[] {
  const runs: Run[] = [];
  const walk = (node: Element) => {
    for (const child of node.childNodes) {
      if (child instanceof Element) {
        if (/^(?:tspan|a|textPath)$/.test(child.localName)) walk(child);
        continue;
      }
      const text = (child.textContent ?? "").replace(/\s+/g, " ").trim();
      if (!text) continue;
      const holder = node as SVGTextContentElement;
      try {
        const at = Math.max(0, (holder.textContent ?? "").replace(/\s+/g, " ").trimStart().indexOf(text));
        const first = Math.min(at, holder.getNumberOfChars() - 1);
        const { x, y } = holder.getStartPositionOfChar(first);
        runs.push({ text, x, y, style: getComputedStyle(holder), length: holder.getComputedTextLength() });
      } catch {
        // Letters that are not drawn have no place.
      }
    }
  };
  walk(element);
  return runs;
}
