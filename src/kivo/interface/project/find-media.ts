import { desktop } from "../../../bridge/desktop.ts";
import type { MediaRecord } from "../../../bridge/records.ts";
import { renewMediaItem } from "../../engine/media/probe-media-file.ts";
import type { KivoProject } from "../../model/records/project.ts";

/** The host answers about so many files at once. */
const batch = 2000;

/** Marks the media whose files aren't where the project knows them to be, and reads anew those that have changed. */
export async function findMedia(project: KivoProject): Promise<KivoProject> {
  const host = desktop().kivo;
  if (!host || !project.media.length) return project;
  const paths = project.media.map(({ path }) => path);
  const found: (MediaRecord | null)[] = [];
  for (let from = 0; from < paths.length; from += batch)
    found.push(...(await host.stat(paths.slice(from, from + batch))));
  const media = await Promise.all(project.media.map((item, at) => renewMediaItem(item, found[at] ?? null)));
  return { ...project, media };
}
