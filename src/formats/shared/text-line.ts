import { degrees } from "../../base/maths.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { LayerPatch, Point, Rect } from "../../design/records/index.ts";
import { layoutTextLayer } from "../../render/text/layout.ts";
import { add, type LayerList } from "./layer-list.ts";

export interface TextLine {
  readonly text: string;
  /** Its font and its colour */
  readonly fields: LayerPatch;
  /** Where its baseline begins */
  readonly start: Point;
  /** Clockwise, in radians */
  readonly angle: number;
  /** How long it is at least */
  readonly length: number;
  /** What goes by the box that the line gets, in drawing units and before it is turned */
  readonly paint?: (box: Rect) => LayerPatch;
}

const usual: LayerPatch = { lineHeight: 1.2, textAlign: "left", textSizing: "auto" };

export const lineWidth = (text: string, fields: LayerPatch): number =>
  layoutTextLayer(createLayer("text", { ...usual, ...fields, text }), 1e5, 1e5).lines[0]?.width ?? 0;

/** One line that stays text, with its baseline where the drawing has it */
export function addTextLine(
  list: LayerList,
  { text, fields, start, angle, length, paint }: TextLine,
  look: LayerPatch,
  parent: string | null,
): void {
  const all: LayerPatch = { ...usual, ...fields, text };
  const [line] = layoutTextLayer(createLayer("text", all), 1e5, 1e5).lines;
  if (!line) return;
  const w = Math.max(line.width, length) + 2;
  const h = line.height;
  // The box turns about its middle, while the text begins at its baseline.
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  const [dx, dy] = [w / 2, h / 2 - line.baseline];
  const middle = { x: start.x + cos * dx - sin * dy, y: start.y + sin * dx + cos * dy };
  const rotation = degrees(angle);
  const box = { x: middle.x - w / 2, y: middle.y - h / 2, w, h };
  const turned = Math.abs(rotation) > 0.01 && { rotation };
  const painted = { name: text.slice(0, 40), ...look, ...all, ...paint?.(box), ...turned };
  add(list, "text", box, painted, parent);
}
