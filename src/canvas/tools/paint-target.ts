import { isEffectivelyHidden, isEffectivelyLocked } from "../../design/layer-tree.ts";
import type { Artboard, Layer } from "../../design/records/index.ts";
import { layerPictureSource } from "../../render/artboard/layer-picture.ts";
import { keepsBox } from "../../render/paint/layer-painting.ts";
import { hitContext } from "../board/hit-context.ts";
import { type PickedLayer, pickImageAt, pickTargetAt } from "../board/hit-tests.ts";
import type { Board, Press } from "../board/types.ts";
import type { Editor } from "../editor/editor.ts";
import { hasTrait } from "../editor/tool-list.ts";
import { asIsNotice, sayLocked } from "../editor/unlocked.ts";

/** The layer that a press masks, selected from then on; null when the press was refused. */
export function takeLayer(board: Board, press: Press, nothing: string): PickedLayer | null {
  const { scope } = board.editor.state.get();
  return take(board, pickTargetAt(...around(board, press), scope, brushRadius(board)), nothing);
}

/** The same for what works on pictures only. */
export const takePicture = (board: Board, press: Press): PickedLayer | null =>
  take(
    board,
    pickImageAt(...around(board, press), brushRadius(board)),
    "These tools work on pictures. Click a photo first.",
  );

/** Says so when the pixels of a pixel layer may not be changed, or when nobody would see it. */
export function refusesPaint(editor: Editor, { layers }: Artboard, layer: Layer): boolean {
  const locked = !!layer.lockPixels || isEffectivelyLocked(layers, layer);
  if (locked) sayLocked(editor, layer);
  return locked || refusesUnlocked(editor, layers, layer);
}

/** The same for a layer that isn't locked. */
export function refusesUnlocked(editor: Editor, layers: readonly Layer[], layer: Layer): boolean {
  const hidden = isEffectivelyHidden(layers, layer);
  if (layer.licenceLocked) editor.notify(asIsNotice);
  else if (hidden)
    editor.notify(
      `${layer.name ? `“${layer.name}”` : "This layer"} is hidden. Show it in Layers to paint on it.`,
    );
  return !!layer.licenceLocked || hidden;
}

/** The same for all that changes a picture's own pixels. */
export function refusesPixelEdit(editor: Editor, board: Artboard, layer: Layer): boolean {
  if (layer.smart)
    editor.notify("This is a smart layer — rasterise it first (Object menu), then edit its pixels.");
  else return refusesPaint(editor, board, layer);
  return true;
}

/** Says why a layer's picture can't be read right now. */
export function tellUnreadable({ images, notify, state }: Editor, layer: Layer): void {
  if (layer.smart) notify("This works on pictures only. Rasterize the smart layer first.");
  else if (images.isMissing(layerPictureSource(layer, state.get().doc)))
    notify("A picture of this design is missing.");
  else notify("The picture is still loading.");
}

/** Says why only a part of what was put on a pixel layer is there, or nothing. */
export function tellCutOff({ notify }: Editor, layer: Layer): void {
  const why = keepsBox(layer) ? "has a mask and can't grow" : "is too fine to grow that far";
  notify(`${layer.name ? `“${layer.name}”` : "This layer"} ${why}. Put this on a layer of its own.`);
}

const around = (board: Board, { point, boardUnder }: Press) =>
  [board.activeBoard(), board.selected(), point, boardUnder, hitContext(board)] as const;

function brushRadius({ editor }: Board): number {
  const { tool, options } = editor.state.get();
  return hasTrait(tool, "circle") ? options.brushSize / 2 : 0;
}

function take(board: Board, picked: PickedLayer | null, nothing: string): PickedLayer | null {
  const { editor } = board;
  if (!picked) editor.notify(nothing);
  else if (isEffectivelyLocked(picked.board.layers, picked.item)) sayLocked(editor, picked.item);
  else if (!refusesUnlocked(editor, picked.board.layers, picked.item)) {
    if (!isSelected(board, picked.item))
      editor.setSel({ boardID: picked.board.id, ids: [picked.item.id], board: false });
    return picked;
  }
  return null;
}

const isSelected = (board: Board, layer: Layer): boolean =>
  board.selected().some(({ id }) => id === layer.id);
