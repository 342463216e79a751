import { brushOf } from "../../store/brush-library.ts";
import type { EditorState } from "../editor/editor.ts";
import type { ToolID } from "../editor/tool-list.ts";

type Hint = string | ((state: EditorState) => string);

/** What the status line says of the current tool. */
export function toolHint(state: EditorState): string {
  const hint = hints[state.tool] ?? "";
  return typeof hint === "function" ? hint(state) : hint;
}

const hints: Partial<Record<ToolID, Hint>> = {
  select: "Click to select · Shift adds · Alt-drag duplicates · double-click to edit inside",
  direct: "Drag points and handles · click a line to add a point · Alt-click to switch curve/corner",
  artboard: "Drag an artboard to move it · drag empty space to draw a new one · + buttons add one beside",
  pen: "Click points · click the first to close · Enter to finish",
  pencil: "Draw freely",
  brush: ({ options }) =>
    `Paint with ${brushOf(options.brushID).name} on the selected layer (a new one if it isn't a pixel layer) · [ ] size · a tablet gives pressure`,
  eraser:
    "Erase pixels from the selected layer · on text, shapes and pictures it paints the layer mask instead · [ ] size",
  text: "Click for a line of text · drag for a text box",
  shape: "Drag to draw · Shift for even · Alt from the centre",
  gradient:
    "Drag across a shape, text, path or the background · Shift snaps to 45° · drag stops · double-click the line to add one · click a stop to recolour",
  hand: "Drag to move around · Shift + scroll moves sideways · or drag the scrollbars",
  zoom: "Click to zoom in · Alt-click out · drag a box",
  eyedropper: "Click to pick a colour onto the selection · Alt for its outline",
  "mask-erase": "Paint to hide part of any layer · Shift+E restores",
  "mask-restore": "Paint to bring it back",
  "smart-erase": "Start on the colour to remove",
  lasso: "Draw round an area",
  wand: "Click a colour to remove it · Shift-click to restore",
  clone: "Alt-click a source, then paint",
  heal: "Paint over blemishes",
  crop: "Drag inside a picture to reposition it · Enter when done",
  "shape-builder": "Drag across the pieces of overlapping shapes to merge them · Alt-drag to cut pieces away",
  grid: "Drag to draw a grid · Shift for a square · set columns, rows and cells in the bar above",
  smooth: "Brush over a selected path to smooth it",
  blob: "Paint filled shapes · same-colour strokes merge · Alt erases",
  shade: "Paint shadow or light inside the selected shape",
  width: "Drag out from a stroked path to vary its width",
  remove: "Paint over anything to remove it · Vemble rebuilds what's behind · [ ] brush size",
};
