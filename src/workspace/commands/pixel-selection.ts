import type { Editor } from "../../canvas/editor/editor.ts";
import { selectionOf } from "./selection.ts";

export function selectWholeBoard(editor: Editor): void {
  const { id, width, height } = selectionOf(editor).board;
  editor.setPixelSel({
    boardID: id,
    shapes: [{ op: "add", kind: "rect", x: 0, y: 0, w: width, h: height }],
  });
}

/** It is kept for `reselect`. */
export const deselect = (editor: Editor): void => editor.setPixelSel(null);

export function reselect(editor: Editor): void {
  const { lastPixelSel } = editor.state.get();
  if (lastPixelSel) editor.setPixelSel(lastPixelSel);
}

export function invertSelection(editor: Editor): void {
  const { pixelSel } = editor.state.get();
  if (pixelSel) editor.setPixelSel({ ...pixelSel, inverse: !pixelSel.inverse });
}

type MarqueeShape = "rect" | "ellipse";

/** The shape that the marquee draws while it is the tool */
export function marqueeShape(editor: Editor): MarqueeShape | null {
  const { tool, options } = editor.state.get();
  return tool === "marquee" ? (options.marqueeShape ?? "rect") : null;
}

export function pickMarquee(editor: Editor, shape: MarqueeShape): void {
  editor.setOption("marqueeShape", shape);
  editor.setTool("marquee");
}
