import { newID } from "../../base/id.ts";
import { desktop } from "../../bridge/desktop.ts";
import { notify } from "../../kit/index.ts";
import { isPhotoFile, photoAccept } from "../../photo/import/photo-files.ts";
import { pickFiles } from "../../workspace/commands/place/pick-files.ts";

type Take = (files: readonly File[]) => void;

const photosOnly =
  (take: Take): Take =>
  (files) => {
    const photos = files.filter(isPhotoFile);
    if (photos.length) take(photos);
    else notify("No photos found there.");
  };

export const choosePhotos = (take: Take): void => pickFiles(photoAccept, true, photosOnly(take));

/**
 * Every file below a folder. The host asks for the folder and hands it to the field: the browser's own dialog would ask
 * a second time whether the studio may read it.
 */
export async function chooseFolder(take: Take): Promise<void> {
  const field = Object.assign(document.createElement("input"), {
    type: "file",
    id: newID(),
    webkitdirectory: true,
    hidden: true,
  });
  document.body.append(field);
  const given = new Promise<void>((resolve) => {
    field.onchange = () => {
      photosOnly(take)([...(field.files ?? [])]);
      resolve();
    };
    field.oncancel = () => resolve();
  });
  const { fillFolderField } = desktop();
  if (!fillFolderField) field.click();
  if (!fillFolderField || (await fillFolderField(field.id, "Choose a folder of photos"))) await given;
  field.remove();
}

/** Files that were dropped, and those in dropped folders. Call it at once: the event forgets them. */
export async function droppedPhotos(data: DataTransfer): Promise<File[]> {
  const entries = [...data.items].map((item) => item.webkitGetAsEntry());
  const files = [...data.files];
  const found = await Promise.all(
    entries
      .filter((entry) => entry !== null)
      .map(async (entry, index) => (entry.isDirectory ? filesBelow(entry) : [files[index]])),
  );
  return found.flat();
}

async function filesBelow(entry: FileSystemEntry): Promise<File[]> {
  if (entry.isFile) {
    const file = await new Promise<File>((resolve, reject) =>
      (entry as FileSystemFileEntry).file(resolve, reject),
    );
    // Files of a dropped folder don't know where they lay.
    const value = entry.fullPath.slice(1);
    return isPhotoFile(file) ? [Object.defineProperty(file, "webkitRelativePath", { value })] : [];
  }
  const reader = (entry as FileSystemDirectoryEntry).createReader();
  const files: File[] = [];
  // It tells a hundred at a time.
  for (;;) {
    const some = await new Promise<FileSystemEntry[]>((resolve, reject) =>
      reader.readEntries(resolve, reject),
    );
    if (!some.length) return files;
    for (const each of some) files.push(...(await filesBelow(each)));
  }
}
