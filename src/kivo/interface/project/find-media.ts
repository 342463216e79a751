import { mapChanged } from "../../../base/changed-list.ts";
import { desktop } from "../../../bridge/desktop.ts";
import { fileRecords } from "../../engine/media/file-records.ts";
import { renewMediaItem } from "../../engine/media/probe-media-file.ts";
import type { MediaItem } from "../../model/records/media.ts";
import type { KivoProject } from "../../model/records/project.ts";
import type { KivoEditor } from "../editor/context.ts";

/** Marks the media whose files aren't where the project knows them to be, and reads anew those that have changed. */
export async function findMedia(project: KivoProject): Promise<KivoProject> {
  if (!desktop().kivo || !project.media.length) return project;
  const found = await fileRecords(project.media.map(({ path }) => path));
  const media = await Promise.all(project.media.map((item, at) => renewMediaItem(item, found[at] ?? null)));
  return { ...project, media };
}

const isSameFile = (one: MediaItem, other: MediaItem): boolean =>
  one.path === other.path &&
  one.size === other.size &&
  one.modified === other.modified &&
  Boolean(one.missing) === Boolean(other.missing);

/**
 * Files are written anew while their film is open, such as that of a scene: with the old places of its pictures, the
 * new file would show nothing. It is no step, and undo doesn't bring the old file back.
 */
export async function followMedia({ history, player, changeLater }: KivoEditor): Promise<void> {
  player.sources.luts.retry();
  const before = history.doc.media;
  const { media } = await findMedia(history.doc);
  const renewed = new Map(
    media.flatMap((item, at) => (isSameFile(item, before[at]!) ? [] : [[item.id, item] as const])),
  );
  // A running gesture would wipe it out.
  if (!renewed.size || !(await changeLater((project) => project))) return;
  const renew = (item: MediaItem): MediaItem => {
    const now = renewed.get(item.id);
    return now?.path === item.path ? now : item;
  };
  history.amend((project) => ({ ...project, media: mapChanged(project.media, renew) }));
  player.invalidate();
}
