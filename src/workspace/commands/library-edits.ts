import { errorText } from "../../base/error-text.ts";
import { writeBeforeClosing } from "../../base/waiting-writes.ts";
import { layerRectPx } from "../../design/geometry.ts";
import { scaleLengths } from "../../design/operations/style-scale.ts";
import type { Artboard, Layer } from "../../design/records/index.ts";
import type { PhotoSize } from "../../photo/edits/crop.ts";
import { savePhotoEditsToLibrary } from "../../photo/library/library-store.ts";
import { partDrawn } from "../../render/artboard/layer-picture.ts";
import type { Workspace } from "../workspace.ts";

/** Milliseconds without a change */
const rest = 900;

type Look = Pick<Layer, "adjustments" | "filters">;

/** The layer's look with blur and filters in pixels of its picture, as the library has them, not in those of the page */
function lookOfPicture(board: Artboard, layer: Layer, size: PhotoSize | undefined): Look {
  const { adjustments, filters } = layer;
  const look = { ...(adjustments && { adjustments }), ...(filters && { filters }) };
  const { w, h } = layerRectPx(board, layer);
  const part = size && partDrawn(w, h, layer)({ w: size.width, h: size.height });
  return part ? { ...look, ...scaleLengths(look, 1 / part) } : look;
}

/** What is done in a design to a photo of the library is stored there too, once the hands rest. */
export function keepLibraryEdits({ editor }: Workspace): () => void {
  /** By layer: one photo may lie in a design twice, developed in two ways. */
  const seen = new Map<string, { readonly layer: Layer; readonly look: Look }>();
  let shown = editor.history.doc;
  let waiting: ReturnType<typeof setTimeout> | undefined;

  const look = async (): Promise<void> => {
    waiting = undefined;
    const writes: Promise<void>[] = [];
    const layers = shown.artboards.flatMap((board) => board.layers.map((layer) => [board, layer] as const));
    for (const [board, layer] of layers) {
      const { id, libraryID, adjustments, filters } = layer;
      if (!libraryID) continue;
      const before = seen.get(id);
      if (before && before.layer.adjustments === adjustments && before.layer.filters === filters) continue;
      const { width, height } = shown.assets[layer.assetID ?? ""]?.metadata ?? {};
      const size = width && height ? { width, height } : undefined;
      const look = lookOfPicture(board, layer, size);
      seen.set(id, { layer, look });
      if (!before) continue;
      writes.push(
        savePhotoEditsToLibrary(libraryID, before.look, look, size).catch((error) =>
          editor.notify(errorText(error, "The photo library couldn't take over these edits.")),
        ),
      );
    }
    await Promise.all(writes);
  };
  const lookNow = async (): Promise<void> => {
    if (waiting === undefined) return;
    clearTimeout(waiting);
    await look();
  };

  void look();
  const stopWriting = writeBeforeClosing(lookNow);
  const unsubscribe = editor.state.subscribe(() => {
    const { doc } = editor.state.get();
    if (doc === shown) return;
    shown = doc;
    clearTimeout(waiting);
    waiting = setTimeout(() => void look(), rest);
  });
  return () => {
    unsubscribe();
    stopWriting();
    void lookNow();
  };
}
