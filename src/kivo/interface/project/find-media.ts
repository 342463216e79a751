import { desktop } from "../../../bridge/desktop.ts";
import type { KivoProject } from "../../model/records/project.ts";

/** The host answers about so many files at once. */
const batch = 2000;

/** Marks the media whose files aren't where the project knows them to be. */
export async function findMedia(project: KivoProject): Promise<KivoProject> {
  const host = desktop().kivo;
  if (!host || !project.media.length) return project;
  const paths = project.media.map(({ path }) => path);
  const found: boolean[] = [];
  for (let from = 0; from < paths.length; from += batch) {
    const files = await host.stat(paths.slice(from, from + batch));
    found.push(...files.map(Boolean));
  }
  return { ...project, media: project.media.map((item, at) => ({ ...item, missing: !found[at] })) };
}
