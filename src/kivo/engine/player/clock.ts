import type { KivoProject } from "../../model/records/project.ts";

/** What the player needs of the sound: it is the clock while a film plays forwards. */
export interface PlayClock {
  /** The frame that is heard now, also between two frames; at rest, where it was stopped or sent */
  frame(fps: number): number;
  play(project: KivoProject, from: number, rate: number): void | Promise<void>;
  stop(): void;
  seek(frame: number): void;
  /** Takes over changed volumes and effects while playing. */
  update(project: KivoProject): void;
  /** A short sound while the hand pulls the playhead */
  scrub(project: KivoProject, frame: number): void;
  dispose(): void;
}

/** Plays without any sound. */
export class Stopwatch implements PlayClock {
  private from = 0;
  private rate = 1;
  private fps = 30;
  private since: number | null = null;

  frame(fps: number): number {
    if (this.since === null) return this.from;
    return this.from + ((performance.now() - this.since) / 1000) * fps * this.rate;
  }

  play(project: KivoProject, from: number, rate: number): void {
    this.fps = project.fps;
    this.from = from;
    this.rate = rate;
    this.since = performance.now();
  }

  stop(): void {
    this.from = this.frame(this.fps);
    this.since = null;
  }

  seek(frame: number): void {
    this.from = frame;
  }

  update(): void {}
  scrub(): void {}
  dispose(): void {}
}
