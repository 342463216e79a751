import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { type Answer, notFound, type Route } from "./answer.ts";
import { atomicWrite } from "./files/atomic-write.ts";

const offline: Answer = { status: 503, headers: { "content-type": "text/plain" }, body: "Offline" };

/**
 * The built-in art at three times its size. Each piece is fetched once from the art server and kept in the folder;
 * what the server lacks is not asked for again in this run.
 */
export function sharpArt(folder: string, server: string | undefined, load: typeof fetch = fetch): Route {
  const missing = new Set<string>();
  const base = server?.replace(/\/$/, "");

  return async ({ pathname }) => {
    const id = /^\/vemble-art\/hd\/([^/]+)\.webp$/.exec(pathname)?.[1];
    if (id === undefined) return null;
    if (!/^[a-z0-9-]+$/.test(id) || missing.has(id)) return notFound;
    const file = join(folder, `${id}.webp`);
    const kept = await readFile(file).catch(() => null);
    if (kept) return picture(kept);
    if (!base) return notFound;
    try {
      const answer = await load(`${base}/${id}.webp`);
      if (answer.status === 404) missing.add(id);
      if (!answer.ok) return notFound;
      const bytes = new Uint8Array(await answer.arrayBuffer());
      await atomicWrite(file, bytes, { makeFolder: true });
      return picture(bytes);
    } catch {
      return offline;
    }
  };
}

const picture = (body: Uint8Array): Answer => ({
  status: 200,
  headers: { "content-type": "image/webp", "cache-control": "max-age=31536000" },
  body,
});
