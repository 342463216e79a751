import type { DragEvent } from "react";
import { desktop } from "../../../bridge/desktop.ts";
import { mediaKindOf } from "../../../bridge/media-files.ts";
import type { MediaRecord } from "../../../bridge/records.ts";
import { notify } from "../../../kit/index.ts";
import { createProject } from "../../model/records/project.ts";
import type { KivoSession } from "./session.ts";

/** Files dragged over Kivo are its own, or the studio would open them as designs. Panels that take them come first. */
export const fileDrops = (session: KivoSession) => ({
  onDragOver(event: DragEvent) {
    if (event.isDefaultPrevented() || !event.dataTransfer.types.includes("Files")) return;
    event.preventDefault();
    event.dataTransfer.dropEffect = "copy";
  },
  onDrop(event: DragEvent) {
    if (event.isDefaultPrevented() || !event.dataTransfer.files.length) return;
    event.preventDefault();
    void takeFiles(session, [...event.dataTransfer.files]);
  },
});

/** A project is opened, media goes into the bin: of a new project, when none is open. */
async function takeFiles(session: KivoSession, files: readonly File[]): Promise<void> {
  const project = files.find(({ name }) => /\.vemblekivo$/i.test(name));
  if (project) {
    const path = await desktop().pathForFile(project);
    if (path) await session.doors.open(path);
    return;
  }
  const records = await recordsOf(files);
  if (!records.some(({ name }) => mediaKindOf(name)))
    return notify("Kivo takes videos, sounds, pictures and its own projects.", "error");
  if (!session.editor.get()) await session.start(createProject());
  // All of them: the import names those that it can't read.
  await session.editor.get()?.importMedia(records);
}

/** What isn't on a disk can't be used: a project only knows where its media lies. */
export async function recordsOf(files: readonly File[]): Promise<readonly MediaRecord[]> {
  const records = await Promise.all(
    files.map(async (file) => {
      const path = await desktop().pathForFile(file);
      return path && { path, name: file.name, size: file.size, modified: file.lastModified };
    }),
  );
  return records.filter((record) => record !== null && record !== "");
}
