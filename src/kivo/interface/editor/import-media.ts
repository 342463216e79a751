import { counted } from "../../../base/counted.ts";
import { desktop } from "../../../bridge/desktop.ts";
import type { MediaRecord } from "../../../bridge/records.ts";
import { notify, notifyWhile } from "../../../kit/index.ts";
import { probeMediaFile, renewMediaItem } from "../../engine/media/probe-media-file.ts";
import type { KivoEditor } from "./context.ts";

export async function importMedia(
  editor: KivoEditor,
  given?: readonly MediaRecord[],
): Promise<readonly string[]> {
  const files = given ?? (await desktop().kivo?.openMedia()) ?? [];
  if (!files.length) return [];
  const failed: string[] = [];
  const ids: string[] = [];
  /** Answers whether all were read: a film that is closed meanwhile takes no more. */
  const read = async () => {
    for (const file of files) {
      const id = await importFile(editor, file);
      if (id === undefined) return false;
      if (id === null) failed.push(file.name);
      else ids.push(id);
    }
    return true;
  };
  const isThere = await notifyWhile(
    files.length === 1 ? `Importing ${files[0].name}…` : `Importing ${files.length} files…`,
    read(),
  );
  if (!isThere) return [];
  if (failed.length) {
    const names = failed.join(", ");
    notify(`Couldn't read ${names} — the format may not be supported on this computer.`, "error");
  } else notify(`Imported ${counted(files.length, "file")}`);
  return ids;
}

/**
 * The id of its media item, which the project may have already; null when it can't be read, undefined when the editor is
 * gone.
 */
async function importFile(editor: KivoEditor, file: MediaRecord): Promise<string | null | undefined> {
  const known = () => editor.history.doc.media.find(({ path }) => path === file.path)?.id;
  const before = editor.history.doc.media.find(({ path }) => path === file.path);
  if (before?.missing) {
    // It was gone when the project was opened, and is back.
    const renewed = await renewMediaItem(before, file);
    await editor.changeLater(
      (project) => ({
        ...project,
        media: project.media.map((item) => (item.id === before.id ? renewed : item)),
      }),
      "Import media",
    );
  }
  if (before) return before.id;
  const item = await probeMediaFile(file);
  if (!item) return null;
  // The same file may have come by another import meanwhile.
  const isThere = await editor.changeLater(
    (project) => (known() ? project : { ...project, media: [...project.media, item] }),
    "Import media",
  );
  return isThere ? known() : undefined;
}
