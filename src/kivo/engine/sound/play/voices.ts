import { clipEnd, type KivoClip } from "../../../model/records/clip.ts";
import { type KivoProject, mediaOf } from "../../../model/records/project.ts";
import { clipSound, isHeard } from "./clip-sound.ts";
import { ClipVoice, type Run } from "./clip-voice.ts";

/** Seconds from now at which a changed clip takes over from what it was */
const changeOver = 0.04;

/** All clips that sound in one run. Edits are heard while it goes on: only clips that sound otherwise begin anew. */
export class Voices {
  private readonly run: Run;
  private readonly voices = new Map<string, ClipVoice>();
  private leaving: ClipVoice[] = [];
  /** Where clips that were edited begin at the earliest, on the context's clock */
  private readonly changed = new Map<string, number>();
  private project: KivoProject | null = null;

  constructor(run: Run) {
    this.run = run;
  }

  /** The clips that begin before a frame and are still to be heard */
  before(frame: number, project: KivoProject): readonly ClipVoice[] {
    for (const voice of this.leaving.splice(0)) voice.disconnect();
    if (this.project && this.project !== project) this.follow(this.project, project);
    this.project = project;
    for (const voice of this.voices.values()) voice.leaveWhenSilent();
    for (const clip of project.clips) {
      const isNear = isHeard(clip) && clip.start < frame && clipEnd(clip) > this.run.from;
      if (isNear && !this.voices.has(clip.id)) this.begin(clip, project);
    }
    return [...this.voices.values()].filter((voice) => !voice.isOver);
  }

  stop(): void {
    for (const voice of this.voices.values()) voice.stop();
  }

  disconnect(): void {
    for (const voice of [...this.voices.values(), ...this.leaving]) voice.disconnect();
  }

  private begin(clip: KivoClip, project: KivoProject): void {
    const media = mediaOf(project, clip);
    const track = this.run.mix.strips.get(clip.track);
    if (!media || !track) return;
    const voice = new ClipVoice(this.run, track, clip, media, clipSound(project, clip));
    voice.beginAt(this.changed.get(clip.id) ?? 0);
    this.voices.set(clip.id, voice);
  }

  private follow(before: KivoProject, project: KivoProject): void {
    const time = this.run.mix.room.ctx.currentTime + changeOver;
    const clips = new Map(project.clips.map((clip) => [clip.id, clip]));
    // The second half of a clip that was cut waits until the whole one ends: for a moment both were heard.
    const known = new Set(before.clips.map(({ id }) => id));
    for (const id of clips.keys()) if (!known.has(id)) this.changed.set(id, time);
    for (const [id, voice] of this.voices) {
      const clip = clips.get(id);
      const marks = clip && isHeard(clip) ? clipSound(project, clip).marks : [];
      if (clip && marks.length && marks.every((mark, index) => mark === voice.sound.marks[index]))
        voice.setEffects(clip);
      else {
        voice.stop(time);
        this.changed.set(id, time);
        this.leaving.push(voice);
        this.voices.delete(id);
      }
    }
  }
}
