import { latinKey } from "../../../base/latin-key.ts";
import { clamp } from "../../../base/maths.ts";
import { applyColour, defaultColours, swapColours } from "../../../canvas/editor/colours.ts";
import { paintsAs, singleLayer } from "../../../canvas/editor/selectors.ts";
import { marqueeKeyTool, toolList } from "../../../canvas/editor/tool-list.ts";
import { brushSizes } from "../../../canvas/editor/tool-options.ts";
import type { Chord } from "../../../commands/keys/chord.ts";
import { layerActions } from "../../../panels/layers/layer-actions.ts";
import type { Workspace } from "../../workspace.ts";
import { editText } from "../edit-text.ts";
import { nudge, patchSelected } from "../layer-operations.ts";
import { commitFloatingSelection } from "../pixels/floating-selection.ts";
import { erasePixelSelection, selectionOnBoard } from "../pixels/pixel-commands.ts";
import { selectionOf, selectLayers, some } from "../selection.ts";
import { toggleColourPanel } from "../view.ts";

interface KeyPress {
  readonly workspace: Workspace;
  readonly event: KeyboardEvent;
  readonly chord: Chord;
  /** Without what is held with it */
  readonly key: string;
}

/** Keys without Ctrl or Cmd: the first rule that takes the key ends it. */
export function pressPlainKey(workspace: Workspace, event: KeyboardEvent, chord: Chord): void {
  const press = { workspace, event, chord, key: chord.split("+").at(-1)! };
  for (const rule of editingKeys) {
    if (!rule(press)) continue;
    event.preventDefault();
    return;
  }
  if (!event.repeat) toolKeys.some((rule) => rule(press));
}

type Rule = (press: KeyPress) => boolean;

const editingKeys: readonly Rule[] = [deleteKey, arrowKey, enterKey, escapeKey, panelKey];

function deleteKey({ workspace, key }: KeyPress): boolean {
  if (key !== "Delete" && key !== "Backspace") return false;
  const pixels = selectionOnBoard(workspace.editor);
  if (!some(workspace)) {
    if (pixels) workspace.editor.notify("Select the layer to take these pixels from.");
    return pixels !== null;
  }
  if (pixels) void erasePixelSelection(workspace);
  else layerActions(workspace.editor).remove();
  return true;
}

const arrows: Readonly<Record<string, readonly [-1 | 0 | 1, -1 | 0 | 1]>> = {
  Left: [-1, 0],
  Right: [1, 0],
  Up: [0, -1],
  Down: [0, 1],
};

/** Controls that move with the arrows themselves; a layer in the list only after the keys led to it */
const arrowControls =
  "input, [role=slider], [role=tab], [role=radio], [role=treeitem]:not([data-clicked]), [role=grid]";

function arrowKey({ workspace, event, key }: KeyPress): boolean {
  const way = arrows[key];
  if (!way || !some(workspace) || (event.target as Element).closest?.(arrowControls)) return false;
  nudge(workspace.editor, ...way, event.shiftKey);
  return true;
}

function enterKey({ workspace, chord }: KeyPress): boolean {
  const { editor, memory } = workspace;
  if (chord === "Enter" && memory.get().floating) {
    void commitFloatingSelection(workspace);
    return true;
  }
  const layer = singleLayer(editor.state.get());
  // A control that the keyboard led to is pressed by Enter.
  if (chord !== "Enter" || document.activeElement?.matches("button:focus-visible, a:focus-visible"))
    return false;
  if (layer?.kind === "text") editText(workspace);
  else if (layer?.kind === "group") editor.setScope(layer.id);
  else return false;
  return true;
}

/** One thing at a time: the picture's frame, the tool, the entered group, the selection. */
function escapeKey({ workspace: { editor }, key }: KeyPress): boolean {
  if (key !== "Escape") return false;
  const { cropID, tool, scope } = editor.state.get();
  const { boardID } = selectionOf(editor);
  if (cropID) editor.setCropID(null);
  else if (tool !== "select") editor.setTool("select");
  else if (scope) {
    editor.setScope(null);
    selectLayers(editor, boardID, [scope]);
  } else selectLayers(editor, boardID, []);
  return true;
}

function panelKey({ workspace: { editor, column }, event, chord }: KeyPress): boolean {
  if (chord === "Shift+/") editor.openDialog("keys");
  else if (chord === "F6" && !event.repeat) toggleColourPanel(column);
  else return chord === "F6";
  return true;
}

const toolKeys: readonly Rule[] = [maskKey, sizeKey, digitKey, colourKey, toolKey];

const maskTools = {
  "mask-erase": ["mask-restore", "Brush now reveals (restores)"],
  "mask-restore": ["mask-erase", "Brush now hides (erases)"],
} as const;

/** E hides, Shift+E brings back, and X changes between the two. */
function maskKey({ workspace: { editor }, chord }: KeyPress): boolean {
  const { tool } = editor.state.get();
  if (chord === "Shift+E") {
    editor.setTool("mask-restore");
    return true;
  }
  if (chord !== "X" || !(tool === "mask-erase" || tool === "mask-restore")) return false;
  const [other, notice] = maskTools[tool];
  editor.setTool(other);
  editor.notify(notice);
  return true;
}

/** A press of a bracket changes the brush by this factor and one pixel more. */
const sizeStep = 1.15;

function sizeKey({ workspace: { editor }, event }: KeyPress): boolean {
  const larger = event.code === "BracketRight";
  const state = editor.state.get();
  if (!(larger || event.code === "BracketLeft") || !paintsAs(state, "sized")) return false;
  const { brushSize: size, brushHardness: hardness } = state.options;
  if (event.shiftKey) editor.setOption("brushHardness", clamp(hardness + (larger ? 10 : -10), 0, 100));
  else {
    const next = larger ? size * sizeStep + 1 : size / sizeStep - 1;
    editor.setOption("brushSize", clamp(Math.round(next), brushSizes.min, brushSizes.max));
  }
  return true;
}

/** Tenths of the brush's opacity, with Shift of its flow; else of the selected layers' opacity. */
function digitKey({ workspace, event, key: pressed }: KeyPress): boolean {
  const key = /^\d$/.test(pressed) ? pressed : latinKey(event);
  if (!/^\d$/.test(key) || event.altKey) return false;
  const { editor } = workspace;
  const { tool } = editor.state.get();
  const percent = key === "0" ? 100 : Number(key) * 10;
  if (tool === "brush" || tool === "eraser") {
    editor.setOption(event.shiftKey ? "brushFlow" : "brushOpacity", percent);
    const what = event.shiftKey ? "flow" : "opacity";
    editor.notify(`${tool === "brush" ? "Brush" : "Eraser"} ${what} ${percent}%`, "digits");
    return true;
  }
  if (!some(workspace)) return false;
  patchSelected(editor, { opacity: percent / 100 });
  editor.notify(`Opacity ${percent}%`, "digits");
  return true;
}

function colourKey({ workspace: { editor }, chord, key }: KeyPress): boolean {
  if (key === "X") swapColours(editor);
  else if (chord === "D") defaultColours(editor);
  else if (chord === "/") applyColour(editor, editor.state.get().colourSlot, "none");
  else return false;
  return true;
}

function toolKey({ workspace: { editor }, event, key }: KeyPress): boolean {
  const sign = event.altKey ? key : event.key.toUpperCase();
  const found = toolList.find((tool) => tool.key === sign || tool.key === key);
  if (!found) return false;
  editor.setTool(found.id === "marquee" ? marqueeKeyTool(editor.state.get().persona) : found.id);
  return true;
}
