import type { KivoClip } from "../../model/records/clip.ts";
import type { KivoProject } from "../../model/records/project.ts";

export function selectedClips(project: KivoProject, selection: ReadonlySet<string>): readonly KivoClip[] {
  return selection.size ? project.clips.filter(({ id }) => selection.has(id)) : [];
}

/** The one selected clip; the linked sound of a picture doesn't count. */
export function clipInHand(project: KivoProject, selection: ReadonlySet<string>): KivoClip | undefined {
  const clips = selectedClips(project, selection);
  if (clips.length < 2) return clips[0];
  const [picture, ...others] = clips.filter(({ kind }) => kind !== "audio");
  const isAlone = picture?.link !== undefined && !others.length;
  return isAlone && clips.every(({ link }) => link === picture.link) ? picture : undefined;
}

/** The clip that stands for all selected ones: the first picture, else the first sound */
export function leadingClip(project: KivoProject, selection: ReadonlySet<string>): KivoClip | undefined {
  const clips = selectedClips(project, selection);
  return clips.find(({ kind }) => kind !== "audio") ?? clips[0];
}
