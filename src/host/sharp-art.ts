import { createHash } from "node:crypto";
import { readFile, writeFile } from "node:fs/promises";
import type { IncomingMessage } from "node:http";
import { join } from "node:path";
import { crc32 } from "../base/crc32.ts";
import { type Answer, notFound, type Route } from "./answer.ts";
import { atomicWrite } from "./files/atomic-write.ts";

const offline: Answer = { status: 503, headers: { "content-type": "text/plain" }, body: "Offline" };

/** Milliseconds. Whoever waits longer has the copy drawn sooner. */
const patience = 8000;

/** Bytes: the largest page of the library has a tenth of it. */
const largest = 100_000_000;

export interface SharpArtPlaces {
  /** Where the copies are kept */
  readonly folder: string;
  /** Where the art lies that comes with the studio */
  readonly art: string;
  readonly server: string | undefined;
}

/**
 * The built-in art at three times its size. Each piece is fetched once from the art server and kept in the folder;
 * what the server lacks is not asked for again in this run. The page draws what is missing and puts it here. A copy
 * counts as missing once the studio comes with another picture of that name, and nobody gets it for an older one.
 */
export function sharpArt({ folder, art, server }: SharpArtPlaces, load: typeof fetch = fetch): Route {
  const missing = new Set<string>();
  const base = server?.replace(/\/$/, "");
  /** Tells versions of the ordinary picture apart. */
  const versionOf = (id: string): Promise<string> =>
    readFile(join(art, `${id}.webp`)).then(
      (bytes) => crc32(bytes).toString(16),
      () => "",
    );
  const noteOf = (id: string): string => join(folder, `${id}.version`);
  const keep = async (id: string, bytes: Uint8Array): Promise<void> => {
    await atomicWrite(join(folder, `${id}.webp`), bytes, { makeFolder: true });
    await writeFile(noteOf(id), await versionOf(id));
  };
  const kept = async (id: string): Promise<Buffer | null> => {
    const note = await readFile(noteOf(id), "utf8").catch(() => "");
    return note === (await versionOf(id)) ? readFile(join(folder, `${id}.webp`)).catch(() => null) : null;
  };

  /** Is this still the ordinary picture? Told by the first half of its SHA-256 */
  const isOf = async (id: string, shown: string): Promise<boolean> => {
    const bytes = await readFile(join(art, `${id}.webp`)).catch(() => "");
    return createHash("sha256").update(bytes).digest("hex").startsWith(shown);
  };

  return async ({ pathname, searchParams }, request) => {
    const id = /^\/vemble-art\/hd\/([^/]+)\.webp$/.exec(pathname)?.[1];
    if (id === undefined) return null;
    if (!/^[a-z0-9-]+$/.test(id)) return notFound;
    if (request.method === "PUT") {
      const drawn = await receive(request);
      if (!drawn) return { status: 413 };
      await keep(id, drawn);
      return { status: 204 };
    }
    const shown = searchParams.get("of");
    if (shown && !(await isOf(id, shown))) return { status: 410 };
    const known = await kept(id);
    if (known) return picture(known);
    if (!base || missing.has(id)) return notFound;
    try {
      const answer = await load(`${base}/${id}.webp`, { signal: AbortSignal.timeout(patience) });
      if (answer.status === 404) missing.add(id);
      if (!answer.ok) return notFound;
      const bytes = new Uint8Array(await answer.arrayBuffer());
      await keep(id, bytes);
      return picture(bytes);
    } catch {
      return offline;
    }
  };
}

/** What the page sends; null when it is more than any piece of art has */
async function receive(request: IncomingMessage): Promise<Buffer | null> {
  const parts: Buffer[] = [];
  let size = 0;
  for await (const part of request) {
    size += (part as Buffer).length;
    if (size > largest) return null;
    parts.push(part as Buffer);
  }
  return Buffer.concat(parts);
}

const picture = (body: Uint8Array): Answer => ({
  status: 200,
  // Kept by the browser, the copy of an older picture would go on being shown.
  headers: { "content-type": "image/webp", "cache-control": "no-store" },
  body,
});
