import { rectToPercent } from "../../../design/geometry.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { insertLayers } from "../../../design/operations/layers.ts";
import type { Layer, Rect, ShapeKind } from "../../../design/records/index.ts";
import type { CanvasTool } from "../../board/types.ts";
import type { ToolOptionSet } from "../../editor/tool-options.ts";
import { type DrawnBox, drawBox, squared } from "../drawn-box.ts";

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
    const artboard = press.boardUnder ?? board.activeBoard();
    return drawBox(board, press, {
      what: "shape",
      box: (drawn) => shapeBox(drawn, editor.state.get().options),
      make: (rect) => {
        const { options, doc } = editor.state.get();
        const layer = createLayer("shape", { ...rectToPercent(artboard, rect), ...shapeFields(options) });
        editor.commit(insertLayers(doc, artboard.id, [layer]));
        editor.setSel({ boardID: artboard.id, ids: [layer.id], board: false });
      },
    });
  },
};

function shapeBox(drawn: DrawnBox, { shape, strokeWidth }: ToolOptionSet): Rect {
  const { from, to, click, at } = drawn;
  let rect = drawn.rect;
  if (click) rect = { x: from.x - 120, y: from.y - 120, w: 240, h: 240 };
  else if (at.alt) {
    const w = 2 * Math.abs(to.x - from.x);
    const h = 2 * Math.abs(to.y - from.y);
    rect = { x: from.x - w / 2, y: from.y - h / 2, w, h };
  } else if (at.shift) rect = squared(drawn);
  if (shape !== "line") return rect;
  const h = Math.max(4, strokeWidth);
  return { ...rect, y: from.y - h / 2, h };
}

export function shapeFields({ shape, fill, stroke, strokeWidth }: ToolOptionSet): Partial<Layer> {
  const line = shape === "line";
  return {
    name: names[shape],
    shape,
    background: line || fill === "none" ? "transparent" : fill,
    borderWidth: line || stroke !== "none" ? strokeWidth : 0,
    borderColor: stroke === "none" ? "#2a222d" : stroke,
    radius: 0,
    ...(shape === "polygon" && { sides: 6 }),
    ...(shape === "star" && { sides: 5, innerRatio: 0.45 }),
  };
}
