import { stat } from "node:fs/promises";
import { basename, isAbsolute } from "node:path";
import { within } from "../../base/patience.ts";
import { decodedPath, mediaKindOf, mediaRoute, mediaTypeOf } from "../../bridge/media-files.ts";
import type { MediaRecord } from "../../bridge/records.ts";
import { type Answer, notFound, type Route } from "../answer.ts";
import { diskBlob } from "../files/disk-blob.ts";

/** Null for what isn't a file */
export async function recordOf(path: string): Promise<MediaRecord | null> {
  const found = await stat(path).catch(() => null);
  if (!found?.isFile()) return null;
  return { path, name: basename(path), size: found.size, modified: found.mtimeMs };
}

/** Files of one disk that are asked for at a time, and the milliseconds that it may take to wake up */
const atOnce = 8;
const waking = 15_000;

/** Disks that haven't answered yet: asking again would only cost more of the threads that every save needs. */
const silent = new Set<string>();

/** By its first folders: "/mnt/films/2026", "//server/films", "D:/Films/2026" */
const diskOf = (path: string): string => path.split(/[\\/]/).slice(0, -1).slice(0, 4).join("/");

/** The same for many files. Those on a disk that hangs, such as a network's that is out of reach, count as gone. */
export async function recordsOf(
  paths: readonly string[],
  patience = waking,
): Promise<readonly (MediaRecord | null)[]> {
  const records = new Map<string, MediaRecord | null>();
  const askOne = async (disk: string): Promise<void> => {
    const files = paths.filter((path) => diskOf(path) === disk);
    for (let start = 0; start < files.length && !silent.has(disk); start += atOnce) {
      const some = files.slice(start, start + atOnce);
      const asking = Promise.all(some.map(recordOf));
      const found = await within(patience, asking, null);
      for (const [index, path] of some.entries()) records.set(path, found?.[index] ?? null);
      if (found) continue;
      silent.add(disk);
      void asking.finally(() => silent.delete(disk));
    }
  };
  await Promise.all([...new Set(paths.map(diskOf))].map(askOne));
  return paths.map((path) => records.get(path) ?? null);
}

/** Scripts within a picture would run as the studio's own. */
const nothingRuns = "default-src 'none'; style-src 'unsafe-inline'; img-src data:; font-src data:; sandbox";

/** Films, sounds and pictures as they lie on the disk: nothing long is read into memory. */
export const mediaFiles: Route = async ({ pathname }): Promise<Answer | null> => {
  if (!pathname.startsWith(mediaRoute)) return null;
  const path = decodedPath(pathname.slice(mediaRoute.length));
  if (!path || !isAbsolute(path) || !mediaKindOf(path)) return notFound;
  const body = await diskBlob(path).catch(() => null);
  if (!body) return { ...notFound, body: "Missing" };
  const type = mediaTypeOf(path);
  const headers = { "content-type": type, "cache-control": "no-store" };
  if (type !== "image/svg+xml") return { status: 200, headers, body };
  return { status: 200, headers: { ...headers, "content-security-policy": nothingRuns }, body };
};
