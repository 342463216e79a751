/*
 * Turns the machine's environment and the options of one start into what `startStudio` needs: the
 * routes that answer the page, the scripts that go into it and what to do once it is open. The
 * development variables only count when `development` is set. For a scripted run the pictures are
 * taken from the `opened` callback, with the studio already running.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { artFiles } from "./art-files.ts";
import type { Beginning } from "./begin.ts";
import type { Machine } from "./machine.ts";
import { pageFiles } from "./page-files.ts";
import { fromPageServer } from "./page-server.ts";
import { takePictures } from "./picture-run.ts";
import { type StudioOptions, startStudio } from "./start.ts";

interface OpenOptions extends Omit<StudioOptions, "routes" | "art" | "bridgeScript" | "opened"> {
  /** Of the built host */
  readonly folder: string;
  /** Development: the folder for pictures of a scripted run */
  readonly pictures: string | undefined;
}

/** The studio with its own page, or in development with that of a server. */
export async function openStudio(
  machine: Machine,
  beginning: Beginning,
  { folder, pictures, ...options }: OpenOptions,
): Promise<void> {
  const { environment } = machine;
  const pageServer = options.development ? environment.VEMBLE_PAGE_SERVER : undefined;
  const scripts = [join(folder, "page-end.js")];
  // The further script comes after the host's own and is joined in that order, so it can build on
  // it.
  if (options.development && environment.VEMBLE_PAGE_SCRIPT) scripts.push(environment.VEMBLE_PAGE_SCRIPT);
  const art = join(folder, "../../art");
  await startStudio(machine, beginning, {
    ...options,
    art,
    routes: [artFiles(art), pageServer ? fromPageServer(pageServer) : pageFiles(join(folder, "../page"))],
    bridgeScript: scripts.map((path) => readFileSync(path, "utf8")).join("\n"),
    async opened(studio) {
      if (!pictures) return;
      await takePictures(studio, pictures, environment.VEMBLE_STEPS);
      // A failing step is only logged, so the run still gets here and ends the studio.
      if (!environment.VEMBLE_KEEP) await studio.end();
    },
  });
}
