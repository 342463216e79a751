import { stat } from "node:fs/promises";
import { basename, isAbsolute } from "node:path";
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
