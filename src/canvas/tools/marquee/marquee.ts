import { pointsBounds } from "../../../design/geometry.ts";
import { addPixelSelectionShape } from "../../../design/pixel-selection.ts";
import type { Artboard, Point, SelectionShape } from "../../../design/records/index.ts";
import type { CanvasTool, Pointing } from "../../board/types.ts";
import { pageDrawnOn } from "../page-drawn-on.ts";

/** Screen pixels below which a drag was a click */
const smallest = 3;

/** Selects pixels by a rectangle, an ellipse or a free line. Shift adds, Alt cuts away, a click selects nothing. */
const selectingTool = (id: "marquee" | "lasso"): CanvasTool => ({
  id,
  press: (board, press) => {
    const { editor, state } = board;
    const mode = press.alt ? "subtract" : press.shift ? "add" : "new";
    const points = [press.point];
    const draw = (artboard: Artboard, at: Pointing): SelectionShape => {
      if (id === "lasso")
        return { kind: "poly", op: "add", points: points.map((point) => inArtboard(artboard, point)) };
      const from = inArtboard(artboard, press.point);
      const kind = editor.state.get().options.marqueeShape === "ellipse" ? "ellipse" : "rect";
      const to = inArtboard(artboard, at.point);
      let [w, h] = [to.x - from.x, to.y - from.y];
      if (at.shift && mode === "new") {
        const side = Math.max(Math.abs(w), Math.abs(h));
        [w, h] = [w < 0 ? -side : side, h < 0 ? -side : side];
      }
      return { kind, op: "add", x: from.x, y: from.y, w, h };
    };
    return {
      kind: "select",
      move: (at) => {
        points.push(...at.samples.map(({ point }) => point));
        const artboard = pageDrawnOn(board, points);
        state.patch({ preview: { kind: "select", boardID: artboard.id, shape: draw(artboard, at) } });
      },
      release: (at) => {
        const artboard = pageDrawnOn(board, points);
        const shape = draw(artboard, at);
        const { view, pixelSel, sel } = editor.state.get();
        const { w, h } = shape.kind === "poly" ? pointsBounds(shape.points) : shape;
        const isClick =
          Math.max(Math.abs(w), Math.abs(h)) * view.zoom < smallest ||
          (shape.kind === "poly" && shape.points.length < 3);
        if (isClick) {
          if (mode === "new") editor.setPixelSel(null);
          return;
        }
        editor.setPixelSel(addPixelSelectionShape(pixelSel, artboard.id, shape, mode));
        // What comes next, such as Delete, is meant for these pixels and for no layer of another page.
        if (artboard.id !== sel.boardID) editor.setSel({ boardID: artboard.id, ids: [], board: false });
      },
    };
  },
});

export const marqueeTool = selectingTool("marquee");
export const lassoTool: CanvasTool = { ...selectingTool("lasso"), hint: "Draw round an area" };

const inArtboard = (artboard: Artboard, { x, y }: Point): Point => ({ x: x - artboard.x, y: y - artboard.y });
