import { commands } from "vitest/browser";
import type { FilmName } from "./films.ts";

declare module "vitest/browser" {
  interface BrowserCommands {
    makeFilm(name: FilmName): Promise<string>;
  }
}

/** The address of a film made for tests */
export const filmUrl = (name: FilmName): Promise<string> => commands.makeFilm(name);
