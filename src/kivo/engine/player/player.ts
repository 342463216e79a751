import { firstFrameFrom } from "../../model/operations/edges.ts";
import { type KivoProject, timelineEnd } from "../../model/records/project.ts";
import { Compositor, type FrameRenderOptions } from "../compositor/compositor.ts";
import type { ScopesCallback } from "../compositor/scope-reader.ts";
import { createSoundStore, type SoundStore } from "../media/sound-store.ts";
import { AudioEngine } from "../sound/audio-engine.ts";
import { ContentSources } from "../sources/content-sources.ts";
import { Playhead } from "./playhead.ts";

export type PreviewQuality = "auto" | "full" | "half" | "quarter";

export interface PlayerStats {
  /** Milliseconds until the last picture was finished */
  readonly ms: number;
  /** Pixels drawn for each pixel of the project */
  readonly scale: number;
  /** Pictures a second while playing, else 0 */
  readonly fps: number;
}

const qualityScale = { full: 1, half: 0.5, quarter: 0.25 };
/** A picture that takes longer lowers the automatic quality, a quicker one raises it. */
const slow = 24;
const quick = 9;
const lowestAuto = 0.35;
/** Frames in a row after which a playing film counts as moving, and as standing still again */
const [untilMoving, untilCalm] = [2, 5];
/** Seconds until a picture that is drawn now can be seen: by then the sound has gone on. */
const untilSeen = 1 / 60;
/** Beside an export the next picture waits so many times as long as the last one took, but no more milliseconds than these. */
const [restAside, longestRest] = [6, 400];
/** Milliseconds before a lost graphics card is tried again */
const recovery = 300;

/**
 * Shows a film. `screen` holds the picture and belongs into the page wherever the viewer is, which gives it its size;
 * the canvas in it is replaced when the graphics card was taken away.
 */
export class Player {
  readonly screen: HTMLElement = document.createElement("div");
  readonly playhead = new Playhead();
  readonly sources: ContentSources;
  /** The clock while a film plays forwards */
  readonly audio: AudioEngine;
  quality: PreviewQuality = "auto";
  /** The room for the picture in the viewer, in pixels of the page */
  viewport = { w: 960, h: 540 };
  /** Left of this fraction the picture is shown without its grades. */
  compare: number | null = null;
  scopes: ScopesCallback | null = null;
  /** Draws this clip alone. */
  soloClip: string | null = null;
  /** Plays the marked range again and again. */
  loop = false;
  /** An export is running: where both would slow each other, the viewer draws less often. */
  aside = false;
  /** Shown in place of the real project, to try a look */
  override: KivoProject | null = null;
  onStats: (stats: PlayerStats) => void = () => {};

  private compositor: Compositor;
  /**
   * What shows in place of the compositor's canvas without a graphics card: the browser would read that one back for the
   * window, and let the page wait.
   */
  private plain: CanvasRenderingContext2D | null = null;
  private readonly current: () => KivoProject;
  private rate = 1;
  private raf = 0;
  private dirty = true;
  private drawing = false;
  private disposed = false;
  private autoScale = 1;
  /** A playing film may show a still for seconds: there is time to draw that sharply. */
  private calm = true;
  /** Frames in a row that speak against it */
  private against = 0;
  /** What the last picture shows */
  private drawnFrame = -1;
  private lastTick = 0;
  private counted = 0;
  private countedSince = 0;
  private shownFps = 0;

  constructor(project: () => KivoProject, sounds: SoundStore = createSoundStore()) {
    this.current = project;
    this.audio = new AudioEngine(sounds);
    this.audio.update(this.project());
    this.compositor = this.newCompositor();
    this.sources = new ContentSources(() => this.project(), this.compositor.context.hasGraphicsCard);
    this.sources.onChange = () => this.invalidate();
    this.invalidate();
  }

  project(): KivoProject {
    return this.override ?? this.current();
  }

  get playing(): boolean {
    return this.playhead.playing;
  }

  /** Pixels to draw for each pixel of the project: no more than the screen shows */
  get scale(): number {
    const { width, height } = this.project();
    const { w, h } = this.viewport;
    const fit = Math.min(1, w / width, h / height) * (devicePixelRatio || 1);
    const auto = this.playing && !this.calm ? this.autoScale : 1;
    const quality = this.quality === "auto" ? auto : qualityScale[this.quality];
    return Math.max(0.08, Math.min(1, fit) * quality);
  }

  /** Draws anew, soon. */
  invalidate(): void {
    this.dirty = true;
    this.request();
  }

  play(rate = 1): void {
    const project = this.project();
    let start = this.playhead.frame;
    if (rate > 0 && start >= this.lastFrame(project)) start = this.firstFrame(project);
    this.rate = rate;
    this.calm = true;
    this.against = 0;
    this.lastTick = 0;
    this.playhead.set(start, true);
    // The sound may take a moment to begin. Until then the clock stands here.
    this.audio.seek(start);
    if (rate > 0) void this.audio.play(project, start, rate);
    this.invalidate();
  }

  pause(): void {
    if (!this.playing) return;
    const frame = Math.max(0, Math.round(this.currentFrame()));
    this.audio.stop();
    this.playhead.set(frame, false);
    this.invalidate();
  }

  toggle(): void {
    if (this.playing) this.pause();
    else this.play();
  }

  /** `scrub` while the hand pulls the playhead: a moment of the sound is heard. */
  seek(frame: number, scrub = false): void {
    const target = Math.max(0, Math.round(frame));
    if (this.playing) {
      this.audio.stop();
      this.playhead.set(target);
      this.audio.seek(target);
      if (this.rate > 0) void this.audio.play(this.project(), target, this.rate);
    } else {
      this.playhead.set(target);
      this.audio.seek(target);
      if (scrub) this.audio.scrub(this.project(), target);
    }
    this.invalidate();
  }

  /** Plays at this rate, negative for backwards; 0 pauses. */
  shuttle(rate: number): void {
    if (!rate) this.pause();
    else if (rate !== this.shuttleRate) {
      this.pause();
      this.play(rate);
    }
  }

  get shuttleRate(): number {
    return this.playing ? this.rate : 0;
  }

  /** After every edit: picture and sound follow, also while playing. */
  refresh(): void {
    this.audio.update(this.project());
    this.invalidate();
  }

  currentFrame(): number {
    return this.playing && this.rate > 0 ? this.audio.frame(this.project().fps) : this.playhead.frame;
  }

  endFrame(project: KivoProject): number {
    return this.loop && project.outPoint !== null ? project.outPoint : Math.max(1, timelineEnd(project));
  }

  /** Where playing begins anew. Behind the film's end, the in point would hold it there. */
  private firstFrame(project: KivoProject): number {
    const from = project.inPoint ?? 0;
    return from < this.endFrame(project) ? from : 0;
  }

  private lastFrame(project: KivoProject): number {
    return Math.max(0, firstFrameFrom(this.endFrame(project)) - 1);
  }

  /** The picture's colour at fractions from the top left, 0..1 each */
  sample(
    x: number,
    y: number,
    project = this.project(),
    options: Pick<FrameRenderOptions, "skipGrade" | "soloClip"> = {},
  ): [number, number, number] {
    const frame = Math.floor(this.playhead.frame);
    const drawing = { scale: this.scale, ...options };
    const colour = this.compositor.sample(x, y, project, frame, this.sources, drawing);
    this.invalidate();
    return colour;
  }

  /** Paints what is shown over the whole of another canvas, such as the small picture of a still. */
  copyPicture(target: CanvasRenderingContext2D): void {
    const { compare, soloClip, compositor } = this;
    const options = { scale: this.scale, compare, soloClip };
    compositor.redraw(this.project(), Math.floor(this.playhead.frame), this.sources, options);
    const { width, height } = target.canvas;
    target.drawImage(compositor.canvas, 0, 0, width, height);
  }

  /** Stops and gives memory back while nobody looks; the next draw brings the picture again. */
  rest(): void {
    this.pause();
    cancelAnimationFrame(this.raf);
    this.raf = 0;
    this.sources.rest();
    this.compositor.rest();
  }

  dispose(): void {
    this.disposed = true;
    cancelAnimationFrame(this.raf);
    this.audio.dispose();
    this.sources.dispose();
    this.compositor.dispose();
    this.screen.remove();
  }

  /** At most one request is pending. */
  private request(): void {
    if (!this.raf && !this.disposed) this.raf = requestAnimationFrame((now) => this.tick(now));
  }

  private tick(now: number): void {
    this.raf = 0;
    if (this.playing) this.advance(now);
    this.lastTick = now;
    const frame = Math.floor(this.playhead.frame);
    // While a picture is being made the next ones are left out; the newest follows when it is finished.
    if (!this.drawing && (this.dirty || frame !== this.drawnFrame)) this.draw(frame);
    if (this.playing) this.request();
  }

  private advance(now: number): void {
    const project = this.project();
    if (this.rate < 0) {
      const elapsed = this.lastTick ? (now - this.lastTick) / 1000 : 0;
      const frame = Math.max(0, this.playhead.frame + elapsed * project.fps * this.rate);
      this.playhead.set(frame);
      if (frame === 0) this.pause();
      return;
    }
    const frame = this.audio.frame(project.fps) + untilSeen * project.fps * this.rate;
    const end = this.endFrame(project);
    if (frame < end) this.playhead.set(frame);
    else if (this.loop) this.seek(this.firstFrame(project));
    else {
      this.audio.stop();
      this.playhead.set(this.lastFrame(project), false);
      this.dirty = true;
    }
  }

  private draw(frame: number): void {
    if (this.compositor.context.lost) return;
    const { scale, compare, scopes, soloClip, calm } = this;
    const start = performance.now();
    this.dirty = false;
    this.drawnFrame = frame;
    this.sources.sparing = this.isBesideExport;
    this.sources.prepare(frame, this.shuttleRate);
    try {
      const options = { scale, compare, scopes, soloClip, inPieces: true, later: this.plain !== null };
      if (!this.compositor.render(this.project(), frame, this.sources, options)) {
        if (this.compositor.waits) this.drawOn();
        else {
          this.watchMotion(false);
          this.report(0, scale);
          if (!this.playing) this.warmUp();
        }
        return;
      }
      this.watchMotion(true);
    } catch (error) {
      console.error("[kivo] render failed", error);
      return;
    }
    this.drawing = true;
    const { compositor, plain } = this;
    void (plain ? compositor.showOn(plain) : compositor.context.finished()).then(async () => {
      const ms = performance.now() - start;
      if (this.isBesideExport)
        await new Promise((resolve) => setTimeout(resolve, Math.min(longestRest, restAside * ms)));
      this.drawing = false;
      if (this.disposed) return;
      if (this.playing && !calm) this.adapt(ms);
      this.report(ms, scale);
      if (this.dirty) this.request();
      else this.warmUp();
    });
  }

  /** More stills while the card is busy with the last ones would make the page wait for it. */
  private drawOn(): void {
    this.drawing = true;
    void this.compositor.context.finished().then(() => {
      this.drawing = false;
      this.invalidate();
    });
  }

  /** Makes the film's looks ready while it rests, one after the other. */
  private warmUp(): void {
    requestIdleCallback(() => {
      const idle = !this.disposed && !this.playing && !this.drawing && !this.dirty;
      if (idle && this.compositor.warmUp(this.project(), this.sources))
        void this.compositor.context.finished().then(() => this.warmUp());
    });
  }

  /** Without a card, picture and export are made by the same processor. */
  private get isBesideExport(): boolean {
    return this.aside && !this.compositor.context.hasGraphicsCard;
  }

  private watchMotion(moves: boolean): void {
    this.against = moves === this.calm ? this.against + 1 : 0;
    if (this.against < (this.calm ? untilMoving : untilCalm)) return;
    this.calm = !this.calm;
    this.against = 0;
  }

  /** The call returns long before the picture is there, so only the finished one tells how fast this computer is. */
  private adapt(ms: number): void {
    if (this.quality !== "auto") return;
    if (ms > slow) this.autoScale = Math.max(lowestAuto, this.autoScale * 0.8);
    else if (ms < quick) this.autoScale = Math.min(1, this.autoScale * 1.08);
  }

  private report(ms: number, scale: number): void {
    const now = performance.now();
    this.counted += 1;
    if (now - this.countedSince > 500) {
      this.shownFps = (this.counted * 1000) / (now - this.countedSince);
      this.counted = 0;
      this.countedSince = now;
    }
    this.onStats({ ms, scale, fps: this.playing ? this.shownFps : 0 });
  }

  private newCompositor(): Compositor {
    const canvas = document.createElement("canvas");
    const compositor = new Compositor(canvas);
    compositor.context.onLost = () => setTimeout(() => this.recover(), recovery);
    if (!compositor.context.hasGraphicsCard)
      this.plain ??= document
        .createElement("canvas")
        .getContext("2d", { alpha: false, willReadFrequently: true });
    const shown = this.plain?.canvas ?? canvas;
    shown.style.cssText = "display: block; width: 100%; height: 100%";
    this.screen.replaceChildren(shown);
    return compositor;
  }

  /** A canvas that lost the graphics card never gets its picture back, so another one takes its place. */
  private recover(): void {
    if (this.disposed) return;
    try {
      const lost = this.compositor;
      this.compositor = this.newCompositor();
      lost.dispose();
      this.drawing = false;
      this.invalidate();
    } catch {
      setTimeout(() => this.recover(), recovery * 10);
    }
  }
}
