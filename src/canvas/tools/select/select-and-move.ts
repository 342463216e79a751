import { withClipped } from "../../../design/clipping-sets.ts";
import { layerRectPx, rotatedBounds } from "../../../design/geometry.ts";
import { pageDroppedOn } from "../../../design/joined-pages.ts";
import { isEffectivelyHidden, isEffectivelyLocked, selectableAncestor } from "../../../design/layer-tree.ts";
import { findLayers, withDescendants } from "../../../design/operations/find.ts";
import { duplicateLayers, moveLayersBy } from "../../../design/operations/layers.ts";
import { moveLayersToArtboard } from "../../../design/operations/stacking.ts";
import { seenBounds } from "../../../design/operations/transform.ts";
import type { Artboard, Point, Rect } from "../../../design/records/index.ts";
import { snapRect } from "../../../design/snapping.ts";
import { hitContext } from "../../board/hit-context.ts";
import { deepScope, heldLayer, hitTestArtboards } from "../../board/hit-tests.ts";
import { spacingMeasurements } from "../../board/measurements.ts";
import { snapTargetsFor } from "../../board/snap-targets.ts";
import type { Board, Gesture, Press, PressResult } from "../../board/types.ts";
import { getCanvasPrefs } from "../../editor/canvas-preferences.ts";
import { spanned } from "../drawn-box.ts";

/** With auto-select off a press anywhere moves what is selected. */
export function moveWithoutAiming(board: Board, press: Press): PressResult {
  const { tool, options, sel } = board.editor.state.get();
  const layers = board.selected();
  if (tool !== "select" || options.autoSelect !== false || press.command || press.shift || !layers.length) {
    return undefined;
  }
  const artboard = board.activeBoard();
  if (layers.some((layer) => layer.lockPosition || isEffectivelyLocked(artboard.layers, layer))) return null;
  board.editor.checkpoint();
  return move(board, press, artboard, sel.ids, false);
}

/** Takes the layer under the pointer into the selection and moves it, or spans a marquee. */
export function selectAndMove(board: Board, press: Press): PressResult {
  const { editor } = board;
  const { tool, scope, sel, doc } = editor.state.get();
  const under = press.boardUnder;
  const hit = hitTestArtboards(
    doc.artboards,
    press.point,
    hitContext(board),
    tool === "direct" ? deepScope : scope,
    under,
  );
  if (!hit) {
    if (scope) editor.setScope(null);
    if (!under) {
      if (!press.shift) editor.setSel({ boardID: sel.boardID, ids: [], board: false });
      return marquee(board, press, null);
    }
    const keeps = press.shift && sel.boardID === under.id;
    if (!keeps && (sel.boardID !== under.id || sel.ids.length || sel.board)) {
      editor.setSel({ boardID: under.id, ids: [], board: false });
    }
    return marquee(board, press, under);
  }

  const before = sel.boardID === hit.board.id ? sel.ids : [];
  const target = tool === "direct" ? hit.leaf : heldLayer(hit.board.layers, hit.target, before);
  const isSelected = before.includes(target.id);
  const adds = press.shift || press.command;
  const ids = isSelected ? before : adds ? [...before, target.id] : [target.id];
  editor.setSel({ boardID: hit.board.id, ids, board: false });
  // A click takes a selected layer out; a drag with the same keys moves it.
  const clicked = () => {
    const rest = before.filter((id) => id !== target.id);
    if (adds && isSelected) editor.setSel({ boardID: hit.board.id, ids: rest, board: false });
  };
  if (board.selected().some((layer) => layer.lockPosition)) return { kind: "click", release: clicked };

  // Locked ones can be selected too, in the list: they stay where they are.
  const { layers } = hit.board;
  const free = findLayers(layers, ids).flatMap((layer) =>
    isEffectivelyLocked(layers, layer) ? [] : layer.id,
  );
  editor.checkpoint();
  if (!press.alt) return move(board, press, hit.board, free, false, clicked);
  const copies = duplicateLayers(editor.state.get().doc, hit.board.id, free, 0);
  editor.live(copies.doc);
  editor.setSel({ boardID: hit.board.id, ids: copies.ids, board: false });
  const copying = move(board, press, board.activeBoard(), copies.ids, true);
  return { ...copying, cancel: () => editor.setSel({ boardID: hit.board.id, ids, board: false }) };
}

/** Moves are worked out from the layers of the press, never added up. */
function move(
  board: Board,
  press: Press,
  artboard: Artboard,
  ids: readonly string[],
  copy: boolean,
  clicked?: () => void,
): Gesture {
  const { editor, state } = board;
  const start = artboard.layers;
  const rect = seenBounds(artboard, ids);
  const base = editor.state.get().doc;
  const moving = withDescendants(start, withClipped(start, ids));
  const targets = snapTargetsFor(artboard, moving, base, editor.state.get().options);
  let moved = copy;
  let offset: Point = { x: 0, y: 0 };
  return {
    kind: "move",
    move: (at) => {
      const { view, options } = editor.state.get();
      let dx = at.point.x - press.point.x;
      let dy = at.point.y - press.point.y;
      if (!moved && Math.hypot(dx, dy) * view.zoom < 3) return;
      moved = true;
      if (at.shift) [dx, dy] = Math.abs(dx) >= Math.abs(dy) ? [dx, 0] : [0, dy];
      const placed = rect && { ...rect, x: rect.x + dx, y: rect.y + dy };
      let shown: Rect | null = placed;
      if (placed && options.snap && !at.command) {
        const snap = snapRect(placed, targets, getCanvasPrefs().snapDistance / view.zoom);
        shown = snap.rect;
        dx += snap.rect.x - placed.x;
        dy += snap.rect.y - placed.y;
        state.patch({ snapLines: { x: snap.x, y: snap.y } });
      } else state.patch({ snapLines: null });
      offset = { x: dx, y: dy };
      if (shown && options.smartGuides !== false) {
        state.patch({ measurements: spacingMeasurements(artboard, shown, moving) });
      }
      editor.live(moveLayersBy(base, artboard.id, ids, dx, dy, start));
    },
    release: () => {
      if (offset.x || offset.y) {
        editor.requests.transformed?.({ kind: "move", dx: offset.x, dy: offset.y, copy });
      }
      if (moved) moveToPageUnder(board, artboard.id, ids);
      else clicked?.();
      editor.commit(editor.state.get().doc);
    },
  };
}

function moveToPageUnder(board: Board, fromID: string, ids: readonly string[]): void {
  const { editor } = board;
  const { doc } = editor.state.get();
  const from = doc.artboards.find((artboard) => artboard.id === fromID);
  const bounds = from && seenBounds(from, ids);
  if (!from || !bounds) return;
  const to = pageDroppedOn(doc.artboards, from, bounds);
  if (to === from) return;
  const result = moveLayersToArtboard(doc, fromID, to.id, ids);
  editor.live(result.doc);
  editor.setSel({ boardID: to.id, ids: result.ids, board: false });
}

function marquee(board: Board, press: Press, on: Artboard | null): Gesture {
  const { editor, state } = board;
  return {
    kind: "marquee",
    move: (at) => state.patch({ marquee: spanned(press.point, at.point) }),
    release: (at) => {
      const rect = spanned(press.point, at.point);
      const { view, scope, sel, doc } = editor.state.get();
      if (rect.w * view.zoom < 3 && rect.h * view.zoom < 3) return;
      const overlaps = (box: Rect) =>
        box.x < rect.x + rect.w &&
        box.x + box.w > rect.x &&
        box.y < rect.y + rect.h &&
        box.y + box.h > rect.y;
      const page =
        on ??
        doc.artboards.find((board) => overlaps({ x: board.x, y: board.y, w: board.width, h: board.height }));
      if (!page) return;
      const ids = new Set(press.shift && sel.boardID === page.id ? sel.ids : []);
      for (const layer of page.layers) {
        if (layer.kind === "group" || layer.kind === "adjust") continue;
        if (!overlaps(rotatedBounds(layerRectPx(page, layer)))) continue;
        if (isEffectivelyHidden(page.layers, layer) || isEffectivelyLocked(page.layers, layer)) continue;
        const whole = selectableAncestor(page.layers, layer, scope ?? undefined);
        // Of a photo in a frame only the frame counts.
        if (heldLayer(page.layers, whole, [...ids]) === whole) ids.add(whole.id);
      }
      editor.setSel({ boardID: page.id, ids: [...ids], board: false });
    },
  };
}
