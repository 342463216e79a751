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
