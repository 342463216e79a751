import { withClipped } from "../../../design/clipping-sets.ts";
import { angleBetween, layerRectPx, turnedRect } from "../../../design/geometry.ts";
import { withDescendants } from "../../../design/operations/find.ts";
import {
  layersBounds,
  rotateLayers,
  scaleLayers,
  transformLayerTo,
} from "../../../design/operations/transform.ts";
import type { Artboard, LayerRect, Rect } from "../../../design/records/index.ts";
import { type ResizeHandle, resizeRect, resizeRotated } from "../../../design/resizing.ts";
import { snapEdges } from "../../../design/snapping.ts";
import { snapTargetsFor } from "../../board/snap-targets.ts";
import type { Board, Gesture, Press, PressResult } from "../../board/types.ts";
import { getCanvasPrefs } from "../../editor/canvas-preferences.ts";
import { positionNotice } from "../../editor/unlocked.ts";

export function transformHandle(board: Board, press: Press): PressResult {
  const handle = press.grabbed("data-handle") as ResizeHandle | "rotate" | null;
  const layers = board.selected();
  if (!handle || !layers.length) return undefined;
  const { editor } = board;
  if (layers.some((layer) => layer.lockPosition)) {
    editor.notify(positionNotice);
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
        const reach = getCanvasPrefs().snapDistance / view.zoom;
        const { rect, x, y } = snapEdges(next, box, handle, at.alt, targets, reach);
        next = turnedRect(rect);
        state.patch({ snapLines: { x, y } });
      }
      editor.live(transformLayerTo(base, artboard.id, id, next, artboard.layers, corner));
    },
    release: () => finishScaling(board, artboard, [id]),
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
    release: () => finishScaling(board, artboard, ids),
  };
}

/** `start`: the artboard of the press. Both sizes are those of the bounds, which a turned layer's box is not. */
function finishScaling(board: Board, start: Artboard, ids: readonly string[]): void {
  const { editor } = board;
  const { doc } = editor.state.get();
  const artboard = doc.artboards.find(({ id }) => id === start.id);
  const before = layersBounds(start, ids);
  const after = artboard && layersBounds(artboard, ids);
  if (
    before &&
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
