import { fileExtension, slugifyName } from "../../base/file-names.ts";
import { desktop } from "../../bridge/desktop.ts";
import { blobCrc32, type PackageEntry, writeStoredZip, type ZipTime } from "../vemble/package.ts";
import { untilWritten } from "./making-files.ts";

interface NamedBlob {
  readonly name: string;
  readonly blob: Blob;
}

/**
 * Hands files to the user: one through a save dialog, several in a new folder, or as a ZIP where nobody can write
 * folders. Answers the name that the file or folder got, or null when the user changed their mind.
 */
export async function downloadFiles(
  files: readonly NamedBlob[],
  name: string,
  asZip = false,
): Promise<string | null> {
  if (!files.length) return null;
  if (files.length === 1 && !asZip) return downloadBlob(files[0].blob, files[0].name);
  const { saveFiles } = desktop();
  if (saveFiles && !asZip) {
    const parts = files.map((file) => ({ name: file.name, bytes: file.blob }));
    return untilWritten(saveFiles(parts, name));
  }
  return downloadBlob(await zipFiles(files), `${slugifyName(name)}.zip`);
}

export async function downloadBlob(blob: Blob, name: string): Promise<string | null> {
  const saved = await untilWritten(
    desktop().exportFile({ suggestedName: name, data: blob, extension: fileExtension(name) }),
  );
  return saved?.name ?? null;
}

/** Stored without compression, which pictures have already. */
async function zipFiles(files: readonly NamedBlob[]): Promise<Blob> {
  if (files.reduce((sum, { blob }) => sum + blob.size, 0) > 4e9)
    throw new Error("These files are over 4 GB together. Export fewer at a time.");
  const entries: PackageEntry[] = [];
  for (const { name, blob } of files) entries.push({ name, data: blob, crc: await blobCrc32(blob) });
  return writeStoredZip(entries, zipTime(new Date())).file;
}

function zipTime(now: Date): ZipTime {
  return {
    date: ((now.getFullYear() - 1980) << 9) | ((now.getMonth() + 1) << 5) | now.getDate(),
    time: (now.getHours() << 11) | (now.getMinutes() << 5) | (now.getSeconds() >> 1),
  };
}
