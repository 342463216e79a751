/*
 * Keeps the list of recently used projects in stored JSON. Each change reads the stored list,
 * builds a new one and writes it whole, then returns it so that the caller can show it without
 * reading again.
 */
import { readStoredJson, writeStoredJson } from "../../../base/stored-json.ts";
import type { KivoProject } from "../../model/records/project.ts";

export interface RecentProject {
  readonly path: string;
  readonly name: string;
  /** Milliseconds since 1970: when it was opened or saved */
  readonly modified: number;
  /** "1920×1080"; older entries lack it */
  readonly size?: string;
}

const key = "kivo-recent-v1";
const most = 20;

/** Newest first. Read anew each time, since another window may have written it. */
export function readRecentProjects(): readonly RecentProject[] {
  const list = readStoredJson<unknown>(key, []);
  // Anything but a list counts as empty, and entries without a path are dropped; the other fields
  // are not checked.
  return Array.isArray(list) ? list.filter((entry) => typeof entry?.path === "string") : [];
}

export const frameSize = ({ width, height }: Pick<KivoProject, "width" | "height">): string =>
  `${width} × ${height}`;

export function rememberProject(path: string, project: KivoProject): readonly RecentProject[] {
  const entry = { path, name: project.name, modified: Date.now(), size: frameSize(project) };
  // The old entry for this path is taken out first, so a project used again moves to the front
  // instead of appearing twice. With 20 others stored, the last falls away.
  return write([entry, ...others(path)].slice(0, most));
}

export const forgetProject = (path: string): readonly RecentProject[] => write(others(path));

const others = (path: string) => readRecentProjects().filter((entry) => entry.path !== path);

function write(list: readonly RecentProject[]): readonly RecentProject[] {
  writeStoredJson(key, list);
  return list;
}
