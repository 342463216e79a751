import { commands } from "vitest/browser";
import { mediaUrl } from "../../src/bridge/media-files.ts";
import type { MediaRecord } from "../../src/bridge/records.ts";
import type { FilmName, Judgement } from "./films.ts";

declare module "vitest/browser" {
  interface BrowserCommands {
    judgeFilm(base64: string): Promise<Judgement>;
  }
}

/** The record of a film made for tests, as the host gives it */
export async function filmRecord(name: FilmName): Promise<MediaRecord> {
  const path = await (await fetch(`/made-films/${name}`)).text();
  return { path, name, size: 1, modified: 1 };
}

/** Its address */
export const filmUrl = async (name: FilmName): Promise<string> => mediaUrl((await filmRecord(name)).path);

/** What another program makes of a film of ours */
export async function judge(film: Uint8Array): Promise<Judgement> {
  let text = "";
  for (let at = 0; at < film.length; at += 30_000)
    text += String.fromCharCode(...film.subarray(at, at + 30_000));
  return commands.judgeFilm(btoa(text));
}
