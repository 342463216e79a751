import { rotatedBounds } from "../../../design/geometry.ts";
import { hasActiveMask } from "../../../design/layer-effects.ts";
import { layerTreeIndex } from "../../../design/layer-tree.ts";
import { findArtboard } from "../../../design/operations/find.ts";
import { removeLayers } from "../../../design/operations/layers.ts";
import type { Layer } from "../../../design/records/index.ts";
import { layerBox, layerBoxMatrix } from "../../../render/artboard/layer-box.ts";
import { layerPictureSource } from "../../../render/artboard/layer-picture.ts";
import type { Workspace } from "../../workspace.ts";
import { changeLater } from "../late.ts";
import { selectionOf } from "../selection.ts";
import { drawOnLayer, layerPictureReady } from "./draw-on-layer.ts";
import { mergeToPixelLayer } from "./merge.ts";
import { layerViaCopy, selectionOnBoard } from "./pixel-commands.ts";

/** All that changes the look of a layer's pixels, and is put on again by the layer that they come back into */
const worn = [
  ...["opacity", "fillOpacity", "blendMode", "blendIf"],
  ...["effects", "adjustments", "filters"],
] as const satisfies readonly (keyof Layer)[];

/** Lifts the selected pixels out of their layer, to be moved and turned. False when there are none. */
export async function floatPixelSelection(workspace: Workspace): Promise<boolean> {
  const { editor, memory } = workspace;
  const { boardID, layers } = selectionOf(editor);
  if (layers.length !== 1 || !layers[0].paint || !selectionOnBoard(editor)) return false;
  // What a mask hides would come to light with the mask alone.
  const floatID = await layerViaCopy(workspace, true, hasActiveMask(layers[0]) ? undefined : worn);
  if (!floatID) return true;
  memory.patch({ floating: { boardID, floatID, intoID: layers[0].id } });
  editor.setTool("select");
  editor.notify("Transform the selection — drag the corners or rotate. Press Enter when you're done.");
  return true;
}

/** Lifts the selected pixels, else shows the handles of the selected layers. */
export async function freeTransform(workspace: Workspace): Promise<void> {
  const { editor } = workspace;
  if (await floatPixelSelection(workspace)) return;
  editor.setTool("select");
  if (selectionOf(editor).ids.length) {
    editor.notify(
      "Free transform: drag a corner (Shift for free shape), drag outside to rotate, Enter when done.",
    );
  }
}

/** Lays the lifted pixels back into the layer that they came from, where they are now. */
export async function commitFloatingSelection(workspace: Workspace): Promise<void> {
  const { editor, memory } = workspace;
  const { floating } = memory.get();
  memory.patch({ floating: null });
  if (!floating) return;
  const { boardID, floatID, intoID } = floating;
  const { byID } = layerTreeIndex(findArtboard(editor.history.doc, boardID)?.layers ?? []);
  const float = byID.get(floatID);
  const into = byID.get(intoID);
  if (!float || !into) return;
  const unseen = !editor.state.get().sel.ids.includes(floatID);
  if (!laysDownPlainly(float, into)) {
    await mergeToPixelLayer(workspace, [intoID, floatID], { into: intoID, boardID, unseen });
    return;
  }
  await changeLater(workspace, {
    boardID,
    ids: [floatID, intoID],
    failure: "Those pixels couldn't be put back.",
    make: async (design, board) => {
      await layerPictureReady(into, design, editor.images);
      await editor.images.load(layerPictureSource(float, design));
      const box = layerBox(float, board);
      return (newest) => {
        const picture = editor.images.get(layerPictureSource(float, newest))!;
        const drawn = drawOnLayer(newest, editor.images, {
          boardID,
          layerID: intoID,
          draw: (context, _region, matrix) => {
            const { a, b, c, d, e, f } = matrix.multiply(layerBoxMatrix(float, box));
            context.transform(a, b, c, d, e, f);
            context.imageSmoothingQuality = "high";
            context.drawImage(picture, 0, 0, box.w, box.h);
          },
          area: rotatedBounds(box),
        });
        return { doc: removeLayers(drawn, boardID, [floatID]), ...(!unseen && { ids: [intoID] }) };
      };
    },
  });
}

/** Whether the lifted pixels still wear what the layer does, and nothing else */
const laysDownPlainly = (float: Layer, into: Layer): boolean =>
  worn.every((key) => float[key] === into[key]) &&
  !float.quad &&
  !hasActiveMask(float) &&
  !hasActiveMask(into);

/** Whatever else is selected puts the pixels back. */
export function watchFloatingSelection(workspace: Workspace): () => void {
  const { editor, memory } = workspace;
  let { sel } = editor.state.get();
  return editor.state.subscribe(() => {
    const next = editor.state.get().sel;
    if (next === sel) return;
    sel = next;
    const { floating } = memory.get();
    if (floating && sel.ids.join() !== floating.floatID) void commitFloatingSelection(workspace);
  });
}
