import { counted } from "../../base/counted.ts";
import type { Editor } from "../../canvas/editor/editor.ts";
import { activeBoard, selectedLayers } from "../../canvas/editor/selectors.ts";
import { maskable, unlocked } from "../../canvas/editor/unlocked.ts";
import { layerDisplayName } from "../../design/design-summary.ts";
import { createPaintLayer } from "../../design/layer-factory.ts";
import { addAdjustmentLayer } from "../../design/operations/adjustment-layers.ts";
import { findSimilarLayers, type Likeness } from "../../design/operations/align.ts";
import { nameUnnamedLayers } from "../../design/operations/artboards.ts";
import { toggleClipping } from "../../design/operations/clipping.ts";
import { groupLayers, ungroupLayers } from "../../design/operations/grouping.ts";
import {
  duplicateLayers,
  insertAbove,
  insertLayers,
  removeLayers,
  updateLayers,
} from "../../design/operations/layers.ts";
import { arrangeLayers } from "../../design/operations/stacking.ts";
import type { Design, Layer, LayerMask, LayerPatch } from "../../design/records/index.ts";
import { isCalm } from "../../kit/index.ts";

/** What the buttons of the layers panel do with the selection, each in one undo step. */
export function layerActions(editor: Editor) {
  const now = () => {
    const state = editor.state.get();
    const board = activeBoard(state);
    return { doc: state.doc, board, boardID: board.id, layers: selectedLayers(state), ids: state.sel.ids };
  };
  const select = (ids: readonly string[]) => editor.setSel({ boardID: now().boardID, ids, board: false });
  const take = ({ doc, ids }: { readonly doc: Design; readonly ids: readonly string[] }) => {
    editor.commit(doc);
    select(ids);
  };
  const update = (ids: readonly string[], patch: LayerPatch | ((layer: Layer) => LayerPatch)) => {
    const { doc, boardID } = now();
    editor.commit(updateLayers(doc, boardID, ids, patch));
  };
  const idsWhere = (wanted: (layer: Layer) => boolean) =>
    now().board.layers.flatMap((layer) => (wanted(layer) ? layer.id : []));

  return {
    update,
    newLayer() {
      const { doc, board, layers } = now();
      const [key] = layers;
      const count = board.layers.filter((layer) => layer.paint).length;
      const { layer, assets } = createPaintLayer(doc, `Layer ${count + 1}`);
      const withAsset = { ...doc, assets };
      take({
        doc: key
          ? insertAbove(withAsset, board.id, [layer], key)
          : insertLayers(withAsset, board.id, [layer]),
        ids: [layer.id],
      });
    },
    addAdjustment() {
      const { doc, boardID, ids } = now();
      const added = addAdjustmentLayer(doc, boardID, ids[0]);
      take({ doc: added.doc, ids: [added.id] });
      editor.patch({ panel: "design" });
    },
    group() {
      const { doc, boardID, ids } = now();
      const grouped = groupLayers(doc, boardID, ids);
      if (grouped.id) take({ doc: grouped.doc, ids: [grouped.id] });
    },
    ungroup() {
      const { doc, boardID, ids } = now();
      const freed = ungroupLayers(doc, boardID, ids);
      take(freed);
      const lost = new Intl.ListFormat("en-GB").format(freed.lost);
      if (lost) editor.notify(`Ungrouped. The layers couldn't take over the group's ${lost}.`);
    },
    /** A copy that would hide its original lies a little beside it. */
    duplicate(offset?: number) {
      const { doc, boardID, ids } = now();
      take(duplicateLayers(doc, boardID, ids, offset));
    },
    remove() {
      const { doc, boardID, ids } = now();
      const free = unlocked(editor, ids, "delete it");
      if (free.length)
        take({ doc: removeLayers(doc, boardID, free), ids: ids.filter((id) => !free.includes(id)) });
    },
    clip() {
      const { doc, boardID, ids } = now();
      editor.commit(toggleClipping(doc, boardID, ids));
    },
    forward() {
      const { doc, boardID, ids } = now();
      editor.commit(arrangeLayers(doc, boardID, ids, "forward"));
    },
    addMask() {
      const { boardID, ids: selected } = now();
      const { pixelSel } = editor.state.get();
      const { maskSelection } = editor.requests;
      const ids = maskable(editor, selected);
      if (!ids.length) return;
      if (pixelSel?.boardID === boardID && maskSelection) return maskSelection();
      update(ids, ({ mask }) => ({ mask: { ...(mask ?? emptyMask), enabled: true } }));
      editor.setTool("mask-erase");
      editor.notify("Mask ready — paint to hide (E), Shift+E to reveal, X flips.");
    },
    /** The effects in the properties */
    showEffects() {
      editor.patch({ panel: "design" });
      requestAnimationFrame(() =>
        document
          .querySelector(".vm3-effects-section")
          ?.scrollIntoView({ behavior: isCalm() ? "auto" : "smooth" }),
      );
    },
    nameAll() {
      const { doc, boardID } = now();
      editor.commit(nameUnnamedLayers(doc, boardID, (layer) => layerDisplayName(layer, doc.assets)));
    },
    selectSimilar(likeness: Likeness) {
      const { board, layers } = now();
      if (layers[0]) select(findSimilarLayers(board, layers[0], likeness));
    },
    removeHidden() {
      const { doc, boardID } = now();
      const ids = idsWhere((layer) => layer.hidden === true);
      if (!ids.length) return editor.notify("No hidden layers here");
      editor.commit(removeLayers(doc, boardID, ids));
      editor.notify(`Removed ${counted(ids.length, "hidden layer")}`);
    },
    closeGroups: () =>
      update(
        idsWhere(({ kind }) => kind === "group"),
        { collapsed: true },
      ),
    showAndUnlock: () =>
      update(
        idsWhere((layer) => layer.hidden || layer.locked),
        { hidden: false, locked: false },
      ),
  };
}

export type LayerActions = ReturnType<typeof layerActions>;

const emptyMask: LayerMask = { strokes: [], ops: [] };

/** Shift switches the mask off and on; else it is painted. */
export function pressMask(editor: Editor, boardID: string, { id, mask }: Layer, shift: boolean): void {
  if (shift) {
    const next = mask && { ...mask, enabled: mask.enabled === false };
    editor.commit(updateLayers(editor.history.doc, boardID, [id], { mask: next }));
    return;
  }
  editor.setSel({ boardID, ids: [id], board: false });
  editor.setTool("mask-erase");
  editor.notify("Painting the layer mask — paint to hide, X to reveal. Shift-click the mask to turn it off.");
}
