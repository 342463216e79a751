import type { Editor } from "../../../canvas/editor/editor.ts";
import type { PlacedAsset } from "../../../canvas/editor/requests.ts";
import { artboardAt } from "../../../design/geometry.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { childLayers } from "../../../design/layer-tree.ts";
import { bringBelongings } from "../../../design/operations/belongings.ts";
import { insertLayers, updateLayers } from "../../../design/operations/layers.ts";
import { fillFrame, frameAt } from "../../../design/photo-frames.ts";
import { type PlaceOptions, placedBox } from "../../../design/placed-box.ts";
import type { Rect } from "../../../design/records/index.ts";
import { probeImageSize } from "../../../formats/picture/import-picture.ts";
import type { Workspace } from "../../workspace.ts";
import { layInto } from "../late.ts";
import { selectionOf, selectLayers } from "../selection.ts";

type Size = Pick<Rect, "w" | "h">;

interface Placing {
  readonly asset: PlacedAsset;
  readonly options?: PlaceOptions;
}

/** Lays pictures that may have been on their way for a while onto the artboard, each in a step of its own. */
export async function placePictures(workspace: Workspace, placings: readonly Placing[]): Promise<boolean> {
  const sizes = await Promise.all(placings.map(({ asset }) => sizeOf(asset)));
  return layInto(workspace, (editor) => {
    for (const [index, { asset, options }] of placings.entries())
      placePicture(editor, asset, sizes[index]!, options);
  });
}

function sizeOf({ src, metadata }: PlacedAsset): Promise<Size> | Size {
  const { width, height } = metadata ?? {};
  return width && height ? { w: width, h: height } : probeImageSize(src);
}

function placePicture(editor: Editor, asset: PlacedAsset, size: Size, options: PlaceOptions = {}): void {
  const { doc, board: active } = selectionOf(editor);
  const { background, frame, locked, at } = options;
  const board = (at && artboardAt(doc.artboards, at)) ?? active;
  const layer = createLayer("image", {
    ...placedBox(board, size, options),
    name: asset.metadata?.name?.slice(0, 40),
    assetID: asset.id,
    fit: frame ? "contain" : "cover",
    position: "center",
    radius: 0,
    licenceLocked: locked || undefined,
  });
  // Of art that was drawn anew, the design keeps the older picture too.
  const brought = bringBelongings(doc, [layer], { assets: { [asset.id]: asset } });
  const empty = at && asset.metadata?.provider === "upload" ? frameAt(board, at) : undefined;
  const placed = empty
    ? fillFrame(brought.doc, board.id, empty, brought.layers[0]!)
    : insertLayers(brought.doc, board.id, brought.layers);
  const lowest = Math.min(0, ...childLayers(board.layers, null).map(({ z }) => z));
  editor.commit(background ? updateLayers(placed, board.id, [layer.id], { z: lowest - 10 }) : placed);
  // Whoever is typing meanwhile keeps her text in hand.
  if (!editor.state.get().editing) selectLayers(editor, board.id, [layer.id]);
  if (locked) editor.notify("The artist asked for this to be used as-is, so it's placed unedited.");
}
