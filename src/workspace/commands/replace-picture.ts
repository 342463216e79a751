import { errorText } from "../../base/error-text.ts";
import { newID } from "../../base/id.ts";
import { activeBoard, selectedLayers } from "../../canvas/editor/selectors.ts";
import { findArtboard } from "../../design/operations/find.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import { placesOfArtwork } from "../../design/operations/mockup-artwork.ts";
import type { Design, Layer } from "../../design/records/index.ts";
import { importAsPicture } from "../../formats/design-files.ts";
import { notifyWhile } from "../../kit/index.ts";
import { hasCutOut } from "../../photo/cut-out/background-mask.ts";
import type { Workspace } from "../workspace.ts";
import { layInto } from "./late.ts";

/**
 * Shows another picture in the selected ones; frame, crop and effects stay. What was made of the old picture goes with
 * it: its outline, its retouched spots and the name of its file.
 */
export async function replacePicture(workspace: Workspace, file: File): Promise<void> {
  const { editor } = workspace;
  const state = editor.state.get();
  const boardID = activeBoard(state).id;
  const ids = selectedLayers(state).flatMap(({ kind, id }) => (kind === "image" ? id : []));
  try {
    const { doc: opened } = await notifyWhile(`Opening ${file.name}…`, importAsPicture(file.name, file));
    const [taken] = Object.values(opened.assets);
    const assetID = `replacement:${newID()}`;
    const asset = { ...taken!, id: assetID, metadata: { ...taken!.metadata, assetID } };
    const isPlaced = await layInto(workspace, ({ history: { doc }, commit }) => {
      const board = findArtboard(doc, boardID);
      if (!board) return;
      const places = placesOfArtwork(board, ids, asset.metadata);
      const withPicture = { ...doc, assets: { ...doc.assets, [assetID]: asset } };
      commit(
        updateLayers(withPicture, boardID, [...places.keys()], (layer) => ({
          ...places.get(layer.id),
          assetID,
          src: undefined,
          processedSrc: undefined,
          licenceLocked: undefined,
          bind: undefined,
          smart: undefined,
          retouch: undefined,
          // What is done to the new picture is nothing to the photo in the library.
          libraryID: undefined,
          ...(hasCutOut(layer) && { mask: undefined }),
          ...(isNamedAfterPicture(layer, doc) && { name: asset.metadata.name }),
        })),
      );
    });
    if (isPlaced) editor.notify("Picture replaced — same frame, crop and effects.");
  } catch (error) {
    editor.notify(errorText(error, "That picture couldn't be used."));
  }
}

/** The name of a file, or of the artboard that a smart object shows; the places of a mockup have names of their own. */
const isNamedAfterPicture = ({ name, assetID, smart }: Layer, { assets }: Design): boolean =>
  smart ? !smart.part : name === assets[assetID ?? ""]?.metadata?.name;
