import { createLayer } from "../../design/layer-factory.ts";
import type { LayerPatch } from "../../design/records/index.ts";
import { layoutTextLayer } from "../../render/text/layout.ts";
import { add, type Reading } from "./reading.ts";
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
  const rotation = (Math.atan2(matrix.b, matrix.a) * 180) / Math.PI;
  for (const { text, x, y, style, length } of runs) {
    const size = Number.parseFloat(style.fontSize) * scale;
    const letterSpacing = Number.parseFloat(style.letterSpacing) * scale || 0;
    const family =
      style.fontFamily
        .split(",")[0]!
        .trim()
        .replace(/^["']|["']$/g, "") || "Inter";
    const fields: LayerPatch = {
      text,
      fontFamily: family,
      fontSize: Math.round(size * 100) / 100,
      fontWeight: Number(style.fontWeight) || 400,
      fontStyle: style.fontStyle.startsWith("italic") ? "italic" : "normal",
      lineHeight: 1.2,
      ...(letterSpacing && { letterSpacing }),
      color: colourOf(style.fill, Number(style.fillOpacity)) || "#000000",
      textAlign: "left",
      textSizing: "auto",
    };
    const layout = layoutTextLayer(createLayer("text", fields), 1e5, 1e5);
    const line = layout.lines[0];
    if (!line) continue;
    const w = Math.max(layout.width && line.width, length * scale) + 2;
    const h = line.height;
    // The box turns about its middle, while the text begins at its baseline.
    const start = matrix.transformPoint(new DOMPoint(x, y));
    const [cos, sin] = [matrix.a / Math.hypot(matrix.a, matrix.b), matrix.b / Math.hypot(matrix.a, matrix.b)];
    const [dx, dy] = [w / 2, h / 2 - line.baseline];
    const middle = { x: start.x + cos * dx - sin * dy, y: start.y + sin * dx + cos * dy };
    add(
      reading,
      "text",
      { x: middle.x - w / 2, y: middle.y - h / 2, w, h },
      {
        name: text.slice(0, 40),
        ...look,
        ...fields,
        ...(Math.abs(rotation) > 0.01 && { rotation }),
      },
      group,
    );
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
