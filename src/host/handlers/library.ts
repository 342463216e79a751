import { readdir } from "node:fs/promises";
import { join } from "node:path";
import { thumbnailAddress, thumbnailShelf } from "../../bridge/photo-thumbnails.ts";
import type { ChangedFile, FileContent } from "../../bridge/records.ts";
import { notFound, type Route } from "../answer.ts";
import { atomicWrite, removeFile } from "../files/atomic-write.ts";
import { diskBlob } from "../files/disk-blob.ts";

const ending = ".kept";
const shelfName = /^[a-z][a-z-]{0,40}$/;

/** Files by shelf and name in a folder of the studio's own: pictures of its library, and second copies of its records. */
export function libraryHandlers(root: string) {
  const folderOf = (shelf: string): string => {
    if (!shelfName.test(shelf)) throw new Error("There is no such shelf.");
    return join(root, shelf);
  };
  const fileOf = (shelf: string, name: string): string => {
    const safe = encodeURIComponent(name).replaceAll("*", "%2A");
    if (!safe || safe.length > 200) throw new Error("That name can't be kept.");
    return join(folderOf(shelf), safe + ending);
  };
  return {
    async names(shelf: string): Promise<readonly string[]> {
      const files = await readdir(folderOf(shelf)).catch(() => []);
      return files
        .filter((file) => file.endsWith(ending))
        .map((file) => decodeURIComponent(file.slice(0, -ending.length)));
    },
    read: (shelf: string, name: string): Promise<Blob | null> =>
      diskBlob(fileOf(shelf, name)).catch((error: NodeJS.ErrnoException) => {
        if (error.code === "ENOENT") return null;
        throw error;
      }),
    write: (shelf: string, name: string, content: FileContent | ChangedFile): Promise<void> =>
      atomicWrite(fileOf(shelf, name), content, { makeFolder: true, secret: true }).catch((error) => {
        // Nobody knows these files by their names.
        const isFull = ["ENOSPC", "EDQUOT"].includes(error.cause?.code);
        throw isFull
          ? new Error("The disk is full. Free some space and try again.", { cause: error })
          : error;
      }),
    remove: (shelf: string, name: string): Promise<void> => removeFile(fileOf(shelf, name)),
  };
}

/** The small pictures of photos: a list of thousands would be slow if it held them. */
export function photoThumbnails(root: string): Route {
  const { read } = libraryHandlers(root);
  const start = thumbnailAddress("");
  return async ({ pathname }) => {
    if (!pathname.startsWith(start)) return null;
    const id = pathname.slice(start.length);
    const body = /^[\w-]+$/.test(id) ? await read(thumbnailShelf, id).catch(() => null) : null;
    if (!body) return notFound;
    const headers = { "content-type": "image/jpeg", "cache-control": "private, max-age=31536000, immutable" };
    return { status: 200, headers, body };
  };
}
