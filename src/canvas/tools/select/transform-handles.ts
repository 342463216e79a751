import { withClipped } from "../../../design/clipping-sets.ts";
import { angleBetween, layerRectPx } from "../../../design/geometry.ts";
import { withDescendants } from "../../../design/operations/find.ts";
import {
  layersBounds,
  rotateLayers,
  scaleLayers,
  transformLayerTo,
} from "../../../design/operations/transform.ts";
import type { Artboard, LayerRect, Rect } from "../../../design/records/index.ts";
import { type ResizeHandle, resizeRect, resizeRotated } from "../../../design/resizing.ts";
import { snapTargetsFor } from "../../board/snap-targets.ts";
import type { Board, Gesture, Press, PressResult } from "../../board/types.ts";
import { getCanvasPrefs } from "../../editor/canvas-preferences.ts";

export function transformHandle(board: Board, press: Press): PressResult {
  const handle = press.grabbed("data-handle") as ResizeHandle | "rotate" | null;
  const layers = board.selected();
  if (!handle || !layers.length) return undefined;
  const { editor } = board;
  if (layers.some((layer) => layer.lockPosition)) {
    editor.notify("Position is locked for this layer — unlock it in Layers to move or resize it.");
    return null;
  }
  const artboard = board.activeBoard();
  const ids = layers.map((layer) => layer.id);
  const bounds = layersBounds(artboard, ids);
  if (!bounds) return null;
  const single = layers.length === 1 ? layers[0] : null;
  const box =
    single && single.kind !== "group"
      ? layerRectPx(artboard, single)
      : { ...bounds, rotation: 0, cx: bounds.x + bounds.w / 2, cy: bounds.y + bounds.h / 2 };
  editor.checkpoint();
  if (handle === "rotate") return rotate(board, press, artboard, ids, box);
  return single
    ? resize(board, press, artboard, single.id, handle, box)
    : scale(board, press, artboard, ids, handle, bounds);
}

function rotate(
  board: Board,
  press: Press,
  artboard: Artboard,
  ids: readonly string[],
  box: LayerRect,
): Gesture {
  const { editor } = board;
  const base = editor.state.get().doc;
  const centre = { x: box.cx, y: box.cy };
  const from = angleBetween(centre, press.point);
  let angle = 0;
  return {
    kind: "rotate",
    move: (at) => {
      angle = angleBetween(centre, at.point) - from;
      if (at.shift) angle = Math.round(angle / 15) * 15;
      editor.live(rotateLayers(base, artboard.id, ids, centre, angle, artboard.layers));
    },
    release: () => {
      if (angle) editor.requests.transformed?.({ kind: "rotate", angle, copy: false });
      editor.commit(editor.state.get().doc);
    },
  };
}

function resize(
  board: Board,
  press: Press,
  artboard: Artboard,
  id: string,
  handle: ResizeHandle,
  box: LayerRect,
): Gesture {
  const { editor, state } = board;
  const base = editor.state.get().doc;
  const corner = handle.length === 2;
  const moving = withDescendants(artboard.layers, withClipped(artboard.layers, [id]));
  const targets = snapTargetsFor(artboard, moving, base, editor.state.get().options);
  return {
    kind: "resize",
    move: (at) => {
      const { view, options } = editor.state.get();
      const aspect = corner !== at.shift;
      const movement = { x: at.point.x - press.point.x, y: at.point.y - press.point.y };
      let next = resizeRotated(box, handle, movement, { aspect, centre: at.alt, min: 1 / view.zoom });
      if (options.snap && !box.rotation && !at.command && !aspect) {
        const snapped = snapEdges(next, handle, targets, getCanvasPrefs().snapDistance / view.zoom);
        next = snapped.rect;
        state.patch({ snapLines: snapped.lines });
      }
      editor.live(transformLayerTo(base, artboard.id, id, next, artboard.layers, corner));
    },
    release: () => finishScaling(board, artboard.id, [id], box),
  };
}

function scale(
  board: Board,
  press: Press,
  artboard: Artboard,
  ids: readonly string[],
  handle: ResizeHandle,
  rect: Rect,
): Gesture {
  const { editor } = board;
  const base = editor.state.get().doc;
  return {
    kind: "scale",
    move: (at) => {
      const next = resizeRect(rect, handle, at.point.x - press.point.x, at.point.y - press.point.y, {
        aspect: !at.shift,
        centre: at.alt,
      });
      editor.live(scaleLayers(base, artboard.id, ids, rect, next, artboard.layers));
    },
    release: () => finishScaling(board, artboard.id, ids, rect),
  };
}

function finishScaling(board: Board, boardID: string, ids: readonly string[], before: Rect): void {
  const { editor } = board;
  const { doc } = editor.state.get();
  const artboard = doc.artboards.find((candidate) => candidate.id === boardID);
  const after = artboard && layersBounds(artboard, ids);
  if (
    after &&
    before.w &&
    before.h &&
    Math.max(Math.abs(after.w - before.w), Math.abs(after.h - before.h)) > 0.5
  ) {
    editor.requests.transformed?.({
      kind: "scale",
      sx: after.w / before.w,
      sy: after.h / before.h,
      copy: false,
    });
  }
  editor.commit(doc);
}

/** Only the edges that the handle moves go to a line. */
function snapEdges(
  rect: LayerRect,
  handle: ResizeHandle,
  targets: { readonly xs: readonly number[]; readonly ys: readonly number[] },
  threshold: number,
) {
  const near = (lines: readonly number[], edge: number) =>
    lines.find((line) => Math.abs(line - edge) <= threshold);
  const left = handle.includes("w") ? near(targets.xs, rect.x) : undefined;
  const right = handle.includes("e") ? near(targets.xs, rect.x + rect.w) : undefined;
  const top = handle.includes("n") ? near(targets.ys, rect.y) : undefined;
  const bottom = handle.includes("s") ? near(targets.ys, rect.y + rect.h) : undefined;
  const x = left ?? rect.x;
  const y = top ?? rect.y;
  const w = Math.max(1, (right ?? rect.x + rect.w) - x);
  const h = Math.max(1, (bottom ?? rect.y + rect.h) - y);
  return {
    rect: { x, y, w, h, rotation: rect.rotation, cx: x + w / 2, cy: y + h / 2 },
    lines: { x: left ?? right, y: top ?? bottom },
  };
}
