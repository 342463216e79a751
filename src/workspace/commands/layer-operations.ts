/*
 * Changes layers of a design on behalf of menus and keys. A command reads document, artboard and
 * ids from the selection, drops the layers it must not touch, has a design operation build a new
 * document and commits that to the editor. Which layers are dropped depends on the helper:
 * changeSelected passes every selected id on, while changeUnlocked and transformSelected filter
 * first. Where the selection has to follow the change, it is set after the commit.
 */
import { getCanvasPrefs } from "../../canvas/editor/canvas-preferences.ts";
import type { Editor } from "../../canvas/editor/editor.ts";
import { maskable, movable, unlocked } from "../../canvas/editor/unlocked.ts";
import { nudgePixels } from "../../canvas/tools/select/lift-pixels.ts";
import type { AlignEdge } from "../../design/alignment.ts";
import { layerDisplayName } from "../../design/design-summary.ts";
import { childLayers, isEffectivelyLocked } from "../../design/layer-tree.ts";
import { alignLayers } from "../../design/operations/align.ts";
import { releaseClipping } from "../../design/operations/clipping.ts";
import { makeClipGroup } from "../../design/operations/grouping.ts";
import { moveLayersBy, updateLayers, withoutExportMarks } from "../../design/operations/layers.ts";
import { arrangeLayers, type StackMove } from "../../design/operations/stacking.ts";
import type { Design, Layer, LayerMask, LayerPatch } from "../../design/records/index.ts";
import { selectionOf, selectLayers } from "./selection.ts";

/** Commits what an operation makes of the selected layers. */
function changeSelected(
  editor: Editor,
  change: (doc: Design, boardID: string, ids: readonly string[]) => Design,
): void {
  // Locked layers are passed on too, which toggleLock depends on to unlock them. An empty
  // selection commits nothing.
  const { doc, boardID, ids } = selectionOf(editor);
  if (ids.length) editor.commit(change(doc, boardID, ids));
}

/** The same for changes that locked layers are safe from; `wish`: "align it" */
export function changeUnlocked(
  editor: Editor,
  wish: string,
  change: (doc: Design, boardID: string, ids: readonly string[]) => Design,
): void {
  const { doc, boardID, ids } = selectionOf(editor);
  // Only the ids that come back from `unlocked` reach the change; when none is left, there is no
  // commit.
  const free = unlocked(editor, ids, wish);
  if (free.length) editor.commit(change(doc, boardID, free));
}

/** The same for changes of place, size and angle */
export function transformSelected(
  editor: Editor,
  change: (doc: Design, boardID: string, ids: readonly string[]) => Design,
): void {
  const { doc, boardID, ids } = selectionOf(editor);
  // Uses `movable` where changeUnlocked uses `unlocked`; otherwise the steps are the same.
  const free = movable(editor, ids, "change it");
  if (free.length) editor.commit(change(doc, boardID, free));
}

/** Lays the patch over every selected layer, in one step. */
export const patchSelected = (editor: Editor, patch: LayerPatch | ((layer: Layer) => LayerPatch)): void =>
  changeSelected(editor, (doc, boardID, ids) => updateLayers(doc, boardID, ids, patch));

/**
 * Takes at least two layers, the artwork and the shape above it. With fewer, the user is told what
 * to select and the document stays as it is.
 */
export function makeClippingMask(editor: Editor): void {
  const { doc, boardID, ids } = selectionOf(editor);
  if (ids.length < 2) {
    editor.notify("Select the artwork and, on top, the shape to clip it with — then Make Clipping Mask.");
    return;
  }
  const clipped = makeClipGroup(doc, boardID, ids);
  editor.commit(clipped.doc);
  // The new group exists only in the committed document, so it can't be selected before the
  // commit. Without an id the selection stays.
  if (clipped.id) selectLayers(editor, boardID, [clipped.id]);
}

export const releaseClippingMask = (editor: Editor): void => changeSelected(editor, releaseClipping);

export const arrange = (editor: Editor, where: StackMove): void =>
  changeSelected(editor, (doc, boardID, ids) => arrangeLayers(doc, boardID, ids, where));

/** A single layer lines up with the artboard. */
export function align(editor: Editor, edge: AlignEdge): void {
  const { doc, boardID, ids } = selectionOf(editor);
  if (movable(editor, ids, "align it").length)
    editor.commit(alignLayers(doc, boardID, ids, edge, ids.length > 1 ? "selection" : "board"));
}

/**
 * The length test matters because `every` is true for an empty list: no layers would otherwise
 * count as all locked.
 */
export const allLocked = (layers: readonly Layer[]): boolean =>
  layers.length > 0 && layers.every((layer) => layer.locked);

export function toggleLock(editor: Editor): void {
  // A mixed selection is locked as a whole first. With one of three layers locked, the first call
  // locks all three and the second unlocks all three.
  const locked = !allLocked(selectionOf(editor).layers);
  patchSelected(editor, { locked });
}

export function hideSelected(editor: Editor): void {
  const { boardID } = selectionOf(editor);
  patchSelected(editor, { hidden: true });
  // Empties the selection after the patch, which needs it to find its layers. Later commands then
  // don't act on layers that can't be seen.
  selectLayers(editor, boardID, []);
}

export function showAll(editor: Editor): void {
  const { doc, board } = selectionOf(editor);
  // Searches the artboard's layers instead of the selection, because hideSelected leaves nothing
  // selected.
  const hidden = board.layers.flatMap((layer) => (layer.hidden ? layer.id : []));
  editor.commit(updateLayers(doc, board.id, hidden, { hidden: false }));
}

/** Inside a group that was entered, only what it holds. */
export function selectAllLayers(editor: Editor): void {
  const { board } = selectionOf(editor);
  const within = childLayers(board.layers, editor.state.get().scope);
  selectLayers(
    editor,
    board.id,
    within.flatMap((layer) => (layer.locked || layer.hidden ? [] : layer.id)),
  );
}

/** Selected pixels before their layer. Locked layers stay where they are; a run of presses is one step. */
export function nudge(editor: Editor, x: -1 | 0 | 1, y: -1 | 0 | 1, far: boolean): void {
  // `x` and `y` give only the direction and the preferences give the distance: with a bigNudge of
  // 10, x = -1 and `far` move by -10.
  const { doc, board, boardID, layers, ids } = selectionOf(editor);
  const { nudge: short, bigNudge } = getCanvasPrefs();
  const step = far ? bigNudge : short;
  // When selected pixels took the step, the layers must not move as well.
  if (nudgePixels(editor, x * step, y * step)) return;
  // A layer stays if its own position is locked or if it counts as locked within the artboard's
  // tree; the rest of the selection still moves.
  const free = layers.flatMap((layer) =>
    layer.lockPosition || isEffectivelyLocked(board.layers, layer) ? [] : layer.id,
  );
  // The merge key names all selected ids, not just the free ones, and no direction. Right and then
  // up with the same selection can thus share an undo step, while another selection starts a new
  // one.
  if (free.length) editor.commit(moveLayersBy(doc, boardID, free, x * step, y * step), `nudge-${ids.join()}`);
}

/**
 * A design without a list of marks counts as having none.
 */
export const isMarkedForExport = ({ exportAssets }: Design, layerID: string | undefined): boolean =>
  exportAssets?.some((mark) => mark.layerID === layerID) ?? false;

export function toggleExportMark(editor: Editor): void {
  const { doc, boardID, layers } = selectionOf(editor);
  // Only the first selected layer is marked or unmarked, however many are selected.
  const [layer] = layers;
  if (!layer) return;
  if (isMarkedForExport(doc, layer.id)) {
    editor.commit(withoutExportMarks(doc, (mark) => mark.layerID === layer.id));
    editor.notify("No longer exported as an asset");
    return;
  }
  // The name is worked out now and stored as text in the mark, next to the ids of layer and
  // artboard.
  const mark = { layerID: layer.id, boardID, name: layerDisplayName(layer, doc.assets) };
  editor.commit({ ...doc, exportAssets: [...(doc.exportAssets ?? []), mark] });
  editor.notify("Marked — it's in Export → Assets");
}

/**
 * Shared by all new masks: the spread in changeMask copies the object but not its arrays, so
 * `strokes` and `ops` must be replaced, never changed in place.
 */
const emptyMask: LayerMask = { enabled: true, strokes: [], ops: [], invert: false };

/** A new mask takes the place of the old one; "toggle" leaves layers without a mask alone. */
export function changeMask(editor: Editor, change: "reveal" | "hide" | "toggle" | "delete"): void {
  const { doc, boardID, ids } = selectionOf(editor);
  const patch = ({ mask }: Layer): LayerPatch => {
    // Compares with false because a mask without the flag counts as enabled: undefined becomes
    // false, false becomes true.
    if (change === "toggle") return mask ? { mask: { ...mask, enabled: mask.enabled === false } } : {};
    if (change === "delete") return { mask: undefined };
    // Both kinds start without strokes; "hide" differs from "reveal" only in `invert`.
    return { mask: { ...emptyMask, invert: change === "hide" } };
  };
  editor.commit(updateLayers(doc, boardID, maskable(editor, ids), patch));
}
