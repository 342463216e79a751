import { degrees, roundTo } from "../../../base/maths.ts";
import { rectToPercent } from "../../../design/geometry.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { insertLayers } from "../../../design/operations/layers.ts";
import { pointDistance, vecScale, vecSub } from "../../../design/points.ts";
import type { Layer, ShapeKind } from "../../../design/records/index.ts";
import { mixPoints } from "../../../design/vector-path.ts";
import type { CanvasTool } from "../../board/types.ts";
import type { ToolOptionSet } from "../../editor/tool-options.ts";
import { type DrawnBox, drawBox, squared, type TurnedBox } from "../drawn-box.ts";
import { drawnWidth } from "../drawn-width.ts";
import { lineEnd } from "../straight-line.ts";

const names: Readonly<Record<ShapeKind, string>> = {
  rect: "Rectangle",
  ellipse: "Ellipse",
  polygon: "Polygon",
  star: "Star",
  line: "Line",
  arrow: "Arrow",
  heart: "Heart",
  bubble: "Speech bubble",
};

export const shapeTool: CanvasTool = {
  id: "shape",
  hint: "Drag to draw · Shift for even · Alt from the centre",
  press: (board, press) => {
    const { editor } = board;
    return drawBox(board, press, {
      what: "shape",
      box: (drawn) => shapeBox(drawn, editor.state.get().options),
      make: (rect, { page }) => {
        const { options, doc } = editor.state.get();
        const place = { ...rectToPercent(page, rect), rotation: rect.rotation ?? 0 };
        const layer = createLayer("shape", { ...place, ...shapeFields(options) });
        editor.commit(insertLayers(doc, page.id, [layer]));
        editor.selectDrawn({ boardID: page.id, ids: [layer.id], board: false });
      },
    });
  },
};

function shapeBox(drawn: DrawnBox, { shape, strokeWidth }: ToolOptionSet): TurnedBox {
  const { from, to, click, at } = drawn;
  if (shape === "line") return lineBox(drawn, Math.max(4, strokeWidth));
  if (click) return { x: from.x - 120, y: from.y - 120, w: 240, h: 240 };
  if (at.alt) {
    const w = 2 * Math.abs(to.x - from.x);
    const h = 2 * Math.abs(to.y - from.y);
    return { x: from.x - w / 2, y: from.y - h / 2, w, h };
  }
  return at.shift ? squared(drawn) : drawn.rect;
}

/** From the press to the pointer, whichever way that is. */
function lineBox({ from, click, at }: DrawnBox, h: number): TurnedBox {
  const to = click ? { x: from.x + 120, y: from.y } : lineEnd(from, at);
  const start = click || at.alt ? vecSub(vecScale(from, 2), to) : from;
  const w = pointDistance(start, to);
  const middle = mixPoints(start, to, 0.5);
  const heading = degrees(Math.atan2(to.y - start.y, to.x - start.x));
  // A line looks the same from both ends.
  const rotation = roundTo(Math.abs(heading) > 90 ? heading - 180 * Math.sign(heading) : heading, 2);
  return { x: middle.x - w / 2, y: middle.y - h / 2, w, h, rotation };
}

export function shapeFields(options: ToolOptionSet): Partial<Layer> {
  const { shape, fill, stroke, strokeWidth } = options;
  const line = shape === "line";
  return {
    name: names[shape],
    shape,
    background: line || fill === "none" ? "transparent" : fill,
    borderWidth: line ? drawnWidth(options, false) : stroke === "none" ? 0 : strokeWidth,
    borderColor: stroke === "none" ? "#2a222d" : stroke,
    radius: 0,
    ...(shape === "polygon" && { sides: 6 }),
    ...(shape === "star" && { sides: 5, innerRatio: 0.45 }),
  };
}
