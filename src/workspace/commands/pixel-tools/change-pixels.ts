import { refusesPixelEdit } from "../../../canvas/tools/paint-target.ts";
import { withEditedPicture } from "../../../design/operations/paint-layers.ts";
import type { Artboard, Layer } from "../../../design/records/index.ts";
import type { Patch } from "../../../render/paint/patch.ts";
import { expectChange, nextVersion } from "../../../render/paint/picture-versions.ts";
import type { Workspace } from "../../workspace.ts";
import { changeLater } from "../late.ts";
import { selectionOf, single } from "../selection.ts";
import { layerOn, type PicturePixels, picturePixels, pixelFields } from "./picture-pixels.ts";

interface PixelChange {
  readonly boardID: string;
  readonly layerID: string;
  /** What is done, for the picture's name: "liquified" */
  readonly tag: string;
  /** For an error without a sentence of its own */
  readonly failure: string;
  /** Once it is aborted, the picture stays as it is. */
  readonly signal?: AbortSignal;
  /** Gives the pixels that change; null when there are none, and the user knows why. */
  work(source: PixelSource): Promise<readonly Patch[] | null>;
}

interface PixelSource extends PicturePixels {
  readonly board: Artboard;
  readonly layer: Layer;
  /** For whoever knows early about how many pixels will change: room for them is readied meanwhile. */
  readonly expect: (pixels: number) => void;
}

/** Changes the pixels of a picture layer, in one step, however long it takes. True when it was done. */
export function changePixels(
  workspace: Workspace,
  { boardID, layerID, tag, failure, signal, work }: PixelChange,
): Promise<boolean> {
  return changeLater(workspace, {
    boardID,
    ids: [layerID],
    reads: pixelFields,
    failure,
    signal,
    make: async (design, board) => {
      const layer = layerOn(board, layerID);
      if (!layer) return null;
      const pixels = await picturePixels(design, board, layer, workspace.editor.images);
      let change: string | undefined;
      const expect = (count: number) => {
        change = expectChange(pixels, count);
      };
      const patches = await work({ ...pixels, board, layer, expect });
      if (!patches) return null;
      const next = await nextVersion(pixels, patches, change);
      return (newest) => {
        const now = layerOn(newest.artboards.find(({ id }) => id === boardID)!, layerID)!;
        const { width, height } = pixels.picture;
        return {
          doc: withEditedPicture(
            newest,
            boardID,
            now,
            { src: next(), width, height },
            tag,
            pixels.fields(now),
          ),
        };
      };
    },
  });
}

/** The selected picture, if its pixels may be changed; else the user is told why not. */
export function pictureToEdit(workspace: Workspace): Layer | null {
  const { editor } = workspace;
  const layer = single(workspace);
  if (layer?.kind !== "image") editor.notify("Select a picture first.");
  else if (!refusesPixelEdit(editor, selectionOf(editor).board, layer)) return layer;
  return null;
}

/** Opens a tool that takes the whole window, for the selected picture. */
export function openPixelTool(workspace: Workspace, dialog: string): void {
  if (pictureToEdit(workspace)) workspace.editor.openDialog(dialog);
}
