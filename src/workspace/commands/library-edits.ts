import { errorText } from "../../base/error-text.ts";
import { writeBeforeClosing } from "../../base/waiting-writes.ts";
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

  const look = async (): Promise<void> => {
    waiting = undefined;
    const writes: Promise<void>[] = [];
    for (const layer of shown.artboards.flatMap(({ layers }) => layers)) {
      const { id, libraryID, adjustments, filters } = layer;
      if (!libraryID) continue;
      const before = seen.get(id);
      seen.set(id, layer);
      if (!before || (before.adjustments === adjustments && before.filters === filters)) continue;
      const { width, height } = shown.assets[layer.assetID ?? ""]?.metadata ?? {};
      const size = width && height ? { width, height } : undefined;
      writes.push(
        savePhotoEditsToLibrary(libraryID, before, layer, size).catch((error) =>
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
