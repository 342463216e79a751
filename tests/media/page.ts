import { mediaUrl } from "../../src/bridge/media-files.ts";
import type { MediaRecord } from "../../src/bridge/records.ts";
import type { FilmName, Judgement } from "./films.ts";

/** The record of a film made for tests, as the host gives it */
export async function filmRecord(name: FilmName): Promise<MediaRecord> {
  const path = await (await fetch(`/films/make/${name}`)).text();
  return { path, name, size: 1, modified: 1 };
}

/** Its address */
export const filmUrl = async (name: FilmName): Promise<string> => mediaUrl((await filmRecord(name)).path);

/** What another program shows of it at a time */
export const filmFrame = async (name: FilmName, seconds: number): Promise<Blob> =>
  (await fetch(`/films/frame/${name}/${seconds}`)).blob();

/** What another program makes of a film of ours */
export const judge = async (film: Uint8Array<ArrayBuffer>): Promise<Judgement> =>
  (await fetch("/films/judge", { method: "POST", body: film })).json();

/** Serves a film from memory to our readers, which ask by parts, while they read. */
export async function served<Result>(
  file: Uint8Array<ArrayBuffer>,
  read: (url: string) => Promise<Result>,
): Promise<Result> {
  const { fetch } = globalThis;
  globalThis.fetch = async (_url, { headers } = {}) => {
    if (!headers) return new Response(null, { headers: { "content-length": String(file.length) } });
    const [start, end] = (headers as { range: string }).range.slice(6).split("-").map(Number);
    return new Response(file.slice(start, end + 1), { status: 206 });
  };
  // Readers know a file by its address.
  return read(`/${crypto.randomUUID()}.mp4`).finally(() => {
    globalThis.fetch = fetch;
  });
}

/** Puts bytes that are written into place, as a file does. */
export function memoryFile() {
  let bytes = new Uint8Array();
  return {
    get bytes(): Uint8Array<ArrayBuffer> {
      return bytes;
    },
    async write(piece: Uint8Array, position = bytes.length): Promise<void> {
      const longer = new Uint8Array(Math.max(bytes.length, position + piece.length));
      longer.set(bytes);
      longer.set(piece, position);
      bytes = longer;
    },
  };
}
