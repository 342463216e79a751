import { counted } from "../../base/counted.ts";
import { desktop } from "../../bridge/desktop.ts";
import { downloadFiles } from "../../formats/export/deliver.ts";

export interface ActionOutput {
  readonly name: string;
  readonly blob: Blob;
}

/** Takes files one after another, so that none has to wait in memory for the last one. */
export interface OutputPlace {
  save(file: ActionOutput): Promise<void>;
  /** What became of them, as a sentence. Where nobody can write folders, the files are handed over only now. */
  finish(): Promise<string>;
}

/** Asks where files shall go that are still to be made; null when the user changed their mind. */
export async function openOutputPlace(folderName: string): Promise<OutputPlace | null> {
  const { saveFiles, chooseSavePlace } = desktop();
  if (!saveFiles || !chooseSavePlace) return collectOutputs(folderName);
  const place = await chooseSavePlace();
  if (!place) return null;
  let folder: string | null = null;
  let count = 0;
  return {
    async save({ name, blob }) {
      folder = await saveFiles([{ name, bytes: blob }], folderName, place);
      count += 1;
    },
    finish: async () => (folder ? `Saved ${counted(count, "file")} to ${folder}.` : "Nothing to save."),
  };
}

function collectOutputs(name: string): OutputPlace {
  const files: ActionOutput[] = [];
  return {
    save: async (file) => void files.push(file),
    async finish() {
      if (!files.length) return "Nothing to save.";
      const isZip = files.length > 1;
      if (!(await downloadFiles(files, name, isZip))) return "Not saved.";
      return `Downloaded ${counted(files.length, "file")}${isZip ? " as a zip" : ""}.`;
    },
  };
}

/** Files that are there already; answers what became of them. */
export async function saveActionOutputs(files: readonly ActionOutput[], folderName: string): Promise<string> {
  if (!files.length) return "Nothing to save.";
  const place = await openOutputPlace(folderName);
  if (!place) return "Not saved.";
  for (const file of files) await place.save(file);
  return place.finish();
}
