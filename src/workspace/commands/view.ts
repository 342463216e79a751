import { getCanvasPrefs } from "../../canvas/editor/canvas-preferences.ts";
import type { Editor } from "../../canvas/editor/editor.ts";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { artboardRect, unionBounds, zoomAt } from "../../design/geometry.ts";
import { isCalm } from "../../kit/index.ts";
import type { ColumnControl } from "../column/column-layout.ts";

export const fitArtboard = (editor: Editor): void =>
  editor.fitTo(artboardRect(activeBoard(editor.state.get())));

export function fitEverything(editor: Editor): void {
  const all = unionBounds(editor.state.get().doc.artboards.map(artboardRect));
  if (all) editor.fitTo(all);
}

/** A tab that was open before keeps the view it was left with. */
export function fitAtFirst(editor: Editor): void {
  if (editor.viewRestored) return;
  const { carousel } = editor.state.get().doc;
  (carousel.continuity ? fitEverything : fitArtboard)(editor);
}

/** One artboard pixel for each pixel of the screen and exactly on it, the artboard's middle in the middle. */
export function actualSize(editor: Editor): void {
  const { stage } = editor.state.get();
  if (!stage.mounted) return;
  const { x, y, w, h } = artboardRect(activeBoard(editor.state.get()));
  editor.setView({
    zoom: 1,
    x: Math.round(middle(stage.x, stage.w) - w / 2) - x,
    y: Math.round(middle(stage.y, stage.h) - h / 2) - y,
  });
}

const middle = (start: number, length: number) => start + length / 2;

/** Milliseconds */
const zoomTime = 140;
const frames = new WeakMap<Editor, number>();

/** Zooms about the middle of what can be seen; a running zoom goes on from where it is. */
export function zoomBy(editor: Editor, factor: number): void {
  const { stage, view: from } = editor.state.get();
  if (!stage.mounted) return;
  const centre = { x: middle(stage.x, stage.w), y: middle(stage.y, stage.h) };
  const target = zoomAt(from, centre, from.zoom * factor);
  cancelAnimationFrame(frames.get(editor) ?? 0);
  if (!getCanvasPrefs().smoothZoom || isCalm()) {
    editor.setView(target);
    return;
  }
  const start = performance.now();
  const step = (now: number) => {
    const part = Math.min(1, Math.max(0, now - start) / zoomTime);
    const eased = 1 - (1 - part) ** 3;
    editor.setView(zoomAt(from, centre, from.zoom + (target.zoom - from.zoom) * eased));
    if (part < 1) frames.set(editor, requestAnimationFrame(step));
  };
  frames.set(editor, requestAnimationFrame(step));
}

export function toggleSmartGuides(editor: Editor): void {
  const on = editor.state.get().options.smartGuides === false;
  editor.setOption("smartGuides", on);
  editor.notify(on ? "Smart guides on" : "Smart guides off");
}

/** Closed, or open on the colours */
export function toggleColourPanel(column: ColumnControl): void {
  const open = column.store.get().colourGroup !== "none";
  column.set({ colourGroup: open ? "none" : "color" });
}
