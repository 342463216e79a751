import { getCanvasPrefs } from "../editor/canvas-preferences.ts";
import { pressInText } from "../text-editor/press.ts";
import { addArtboardButton, artboardHandle, artboardLabel } from "../tools/artboard/handles.ts";
import { cropDrag } from "../tools/crop/crop.ts";
import { pathNode } from "../tools/direct/path-nodes.tsx";
import { perspectiveCorner } from "../tools/direct/perspective.tsx";
import { gradientHandle } from "../tools/gradient/handles.ts";
import { liveCorner } from "../tools/live-corners/live-corners.tsx";
import { perspectiveHandle } from "../tools/perspective-grid/perspective-grid.tsx";
import { liftPixels } from "../tools/select/lift-pixels.ts";
import { rulerGuide } from "../tools/select/ruler-guide.ts";
import { moveWithoutAiming, selectAndMove } from "../tools/select/select-and-move.ts";
import { transformHandle } from "../tools/select/transform-handles.ts";
import { hitContext } from "./hit-context.ts";
import { heldLayer, hitTestBoard } from "./hit-tests.ts";
import type { Board, CanvasTool, Gesture, Press, PressResult } from "./types.ts";

type Step = (board: Board, press: Press, tool: CanvasTool | undefined) => PressResult;

/**
 * What a press may mean, in this order; the first step that applies ends it. Handles come before tools: each is a
 * step that asks `press.grabbed` for the attribute of its overlay element.
 */
const steps: readonly Step[] = [
  pressInText,
  selectForContextMenu,
  pan,
  onlyPrimaryButton,
  perspectiveCorner,
  perspectiveHandle,
  liveCorner,
  gradientHandle,
  addArtboardButton,
  artboardHandle,
  artboardLabel,
  pathNode,
  transformHandle,
  // After the handles: what was snapped to a guide has its handles on it.
  rulerGuide,
  (board, press, tool) => tool?.press?.(board, press),
  cropDrag,
  liftPixels,
  moveWithoutAiming,
  selectAndMove,
];

export function beginPress(board: Board, press: Press, tool: CanvasTool | undefined): Gesture | null {
  for (const step of steps) {
    const result = step(board, press, tool);
    if (result !== undefined) return result;
  }
  return null;
}

function selectForContextMenu(board: Board, press: Press): PressResult {
  if (press.button !== 2) return undefined;
  const { editor } = board;
  const under = press.boardUnder;
  const { scope, sel } = editor.state.get();
  const hit = under && hitTestBoard(under, press.point, hitContext(board), scope);
  const held = hit && heldLayer(under.layers, hit.target, sel.ids);
  if (held && !sel.ids.includes(held.id)) {
    editor.setSel({ boardID: under.id, ids: [held.id], board: false });
  }
  return null;
}

function pan(board: Board, press: Press): PressResult {
  const { editor, state } = board;
  const wanted =
    (press.button === 1 && getCanvasPrefs().middlePan) ||
    (press.button === 0 && (state.get().space || editor.state.get().tool === "hand"));
  if (!wanted) return undefined;
  const { view } = editor.state.get();
  state.patch({ panning: true });
  return {
    kind: "pan",
    move: ({ viewport }) =>
      editor.setView({
        ...view,
        x: view.x + viewport.x - press.viewport.x,
        y: view.y + viewport.y - press.viewport.y,
      }),
  };
}

function onlyPrimaryButton(_board: Board, press: Press): PressResult {
  return press.button === 0 ? undefined : null;
}
