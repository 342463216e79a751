import { errorText } from "../../base/error-text.ts";
import type { Layer } from "../../design/records/index.ts";
import { savePhotoEditsToLibrary } from "../../photo/library/library-store.ts";
import type { Workspace } from "../workspace.ts";

/** Milliseconds without a change */
const rest = 900;

/** What is done in a design to a photo of the library is stored there too, once the hands rest. */
export function keepLibraryEdits({ editor }: Workspace): () => void {
  /** By layer: one photo may lie in a design twice, developed in two ways. */
  const seen = new Map<string, Layer>();
  let shown = editor.history.doc;
  let waiting: ReturnType<typeof setTimeout> | undefined;

  const look = (): void => {
    waiting = undefined;
    for (const layer of shown.artboards.flatMap(({ layers }) => layers)) {
      const { id, libraryID, adjustments, filters } = layer;
      if (!libraryID) continue;
      const before = seen.get(id);
      seen.set(id, layer);
      if (!before || (before.adjustments === adjustments && before.filters === filters)) continue;
      const { width, height } = shown.assets[layer.assetID ?? ""]?.metadata ?? {};
      const size = width && height ? { width, height } : undefined;
      savePhotoEditsToLibrary(libraryID, before, layer, size).catch((error) =>
        editor.notify(errorText(error, "The photo library couldn't take over these edits.")),
      );
    }
  };

  look();
  const unsubscribe = editor.state.subscribe(() => {
    const { doc } = editor.state.get();
    if (doc === shown) return;
    shown = doc;
    clearTimeout(waiting);
    waiting = setTimeout(look, rest);
  });
  return () => {
    unsubscribe();
    if (waiting === undefined) return;
    clearTimeout(waiting);
    look();
  };
}
