import { counted } from "../../../../base/counted.ts";
import { desktop } from "../../../../bridge/desktop.ts";
import type { MediaRecord } from "../../../../bridge/records.ts";
import { notify } from "../../../../kit/index.ts";
import { countReturn } from "../../../engine/media/address.ts";
import { fileRecords } from "../../../engine/media/file-records.ts";
import { probeMediaFile } from "../../../engine/media/probe-media-file.ts";
import { mediaFramesLeft } from "../../../model/operations/edges.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import type { MediaItem } from "../../../model/records/media.ts";
import type { KivoProject } from "../../../model/records/project.ts";
import type { KivoEditor } from "../../editor/context.ts";

/**
 * Asks where a file lies now. Its clips keep pointing at it. What else is missing and lies there in the same way, as
 * after a folder was moved, comes back with it.
 */
export async function relink(editor: KivoEditor, media: MediaItem): Promise<void> {
  const host = desktop().kivo;
  const [chosen] = (await host?.openMedia({ title: `Find “${media.name}”`, single: true })) ?? [];
  if (!host || !chosen) return;
  const found = await relinked(media, chosen);
  if (typeof found === "string") return notify(found, "error");
  const others = editor.history.doc.media.filter(({ id, missing }) => missing && id !== media.id);
  const paths = others.map(({ path }) => movedPath(path, media.path, chosen.path));
  const records = await fileRecords(paths.map((path) => path ?? ""));
  const along = await Promise.all(
    others.map((item, index) => {
      const record = paths[index] ? records[index] : null;
      return record ? relinked(item, record) : "";
    }),
  );
  const renewed = new Map(
    [found, ...along.filter((item) => typeof item !== "string")].map((item) => [item.id, item]),
  );
  const before = editor.history.doc;
  await editor.changeLater(
    (project) => ({ ...project, media: project.media.map((item) => renewed.get(item.id) ?? item) }),
    "Relink media",
  );
  editor.player.invalidate();
  const dry = clipsRunDry(before, editor.history.doc);
  if (dry)
    notify(
      `“${found.name}” is too short for ${counted(dry, "clip")}, which will end in a still or in silence.`,
    );
  else if (renewed.size > 1) notify(`Found ${renewed.size} files`);
}

/** Clips for which their files sufficed before, and don't any more */
function clipsRunDry(before: KivoProject, now: KivoProject): number {
  const suffices = (clip: KivoClip, project: KivoProject) => mediaFramesLeft(clip, project) > clip.length - 1;
  return now.clips.filter((clip) => suffices(clip, before) && !suffices(clip, now)).length;
}

/** The item with its new file, or why that can't be it */
async function relinked(item: MediaItem, record: MediaRecord): Promise<MediaItem | string> {
  if (item.missing) countReturn();
  const probed = await probeMediaFile(record);
  if (!probed) return "Kivo couldn't read that file.";
  if (probed.kind !== item.kind) return `“${item.name}” is ${nouns[item.kind]}, and that file isn't.`;
  // Also its rate and whether it can be heard: a film that came back with sound was laid down silent.
  return {
    ...item,
    ...probed,
    id: item.id,
    missing: false,
    duration: probed.duration || item.duration,
    width: probed.width || item.width,
    height: probed.height || item.height,
  };
}

const nouns = { video: "a video", audio: "a sound", image: "a picture" } as const;

/** Where a file would be if it had moved with the folder that another one has moved with */
function movedPath(path: string, from: string, to: string): string | null {
  const separator = from.includes("/") ? "/" : "\\";
  const [old, now] = [from.split(separator), to.split(separator)];
  while (old.length > 1 && now.length > 1 && old.at(-1) === now.at(-1)) {
    old.pop();
    now.pop();
  }
  // The file itself has another name: its neighbours are in the new folder.
  if (old.length === from.split(separator).length) {
    old.pop();
    now.pop();
  }
  const folder = `${old.join(separator)}${separator}`;
  return path.startsWith(folder) ? `${now.join(separator)}${separator}${path.slice(folder.length)}` : null;
}
