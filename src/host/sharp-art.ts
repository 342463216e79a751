import { readFile } from "node:fs/promises";
import type { IncomingMessage } from "node:http";
import { join } from "node:path";
import { type Answer, notFound, type Route } from "./answer.ts";
import { atomicWrite } from "./files/atomic-write.ts";

const offline: Answer = { status: 503, headers: { "content-type": "text/plain" }, body: "Offline" };

/** Milliseconds. Whoever waits longer has the copy drawn sooner. */
const patience = 8000;

/** Bytes: the largest page of the library has a tenth of it. */
const largest = 100_000_000;

/**
 * The built-in art at three times its size. Each piece is fetched once from the art server and kept in the folder;
 * what the server lacks is not asked for again in this run. The page draws what is missing and puts it here.
 */
export function sharpArt(folder: string, server: string | undefined, load: typeof fetch = fetch): Route {
  const missing = new Set<string>();
  const base = server?.replace(/\/$/, "");

  return async ({ pathname }, request) => {
    const id = /^\/vemble-art\/hd\/([^/]+)\.webp$/.exec(pathname)?.[1];
    if (id === undefined) return null;
    if (!/^[a-z0-9-]+$/.test(id)) return notFound;
    const file = join(folder, `${id}.webp`);
    if (request.method === "PUT") return keep(file, request);
    const kept = await readFile(file).catch(() => null);
    if (kept) return picture(kept);
    if (!base || missing.has(id)) return notFound;
    try {
      const answer = await load(`${base}/${id}.webp`, { signal: AbortSignal.timeout(patience) });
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

async function keep(file: string, request: IncomingMessage): Promise<Answer> {
  const parts: Buffer[] = [];
  let size = 0;
  for await (const part of request) {
    size += (part as Buffer).length;
    if (size > largest) return { status: 413 };
    parts.push(part as Buffer);
  }
  await atomicWrite(file, Buffer.concat(parts), { makeFolder: true });
  return { status: 204 };
}

const picture = (body: Uint8Array): Answer => ({
  status: 200,
  headers: { "content-type": "image/webp", "cache-control": "max-age=31536000" },
  body,
});
