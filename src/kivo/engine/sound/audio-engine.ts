import type { PcmAudio } from "../../../media/sound/pcm.ts";
import { mixRate } from "../../../media/sound/resample.ts";
import { dbToGain } from "../../model/decibels.ts";
import { sourceTimeAt } from "../../model/evaluation/clip-values.ts";
import { isThereAt } from "../../model/operations/edges.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import type { MediaItem } from "../../model/records/media.ts";
import { type KivoProject, mediaOf } from "../../model/records/project.ts";
import { bufferOf } from "../media/playable-sound.ts";
import type { SoundStore } from "../media/sound-store.ts";
import { loadAudioWorklets } from "./effects/load-worklets.ts";
import { createWarmCompressors } from "./mix/compressors.ts";
import { type SoundLevels, silence } from "./mix/meters.ts";
import { buildMixGraph, trackAudible } from "./mix/mix-graph.ts";
import { isHeard } from "./play/clip-sound.ts";
import type { Run } from "./play/clip-voice.ts";
import { Voices } from "./play/voices.ts";

/** Seconds between the start of a run and its first sample */
const headRoom = 0.06;
/** Seconds that are handed over ahead, and milliseconds between two looks at them */
const ahead = 2;
const interval = 120;
/** Milliseconds that a start waits for its first sounds at most, and for the sound card */
const patience = 200;
const cardPatience = 4000;
/** Milliseconds after which nothing of a stopped run is heard any more */
const fading = 80;
/** Milliseconds of rest after which the sound card is given back */
const restAfter = 30_000;

const pause = (ms: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, ms));

interface Playing extends Run {
  readonly voices: Voices;
  readonly timer: ReturnType<typeof setInterval>;
}

/** The sound of a film while it plays forwards, and the clock that its pictures follow */
export class AudioEngine {
  readonly store: SoundStore;
  private readonly ctx = new AudioContext({ latencyHint: "interactive", sampleRate: mixRate });
  private readonly compressors = createWarmCompressors(this.ctx);
  private readonly worklets = loadAudioWorklets(this.ctx);
  private project: KivoProject | null = null;
  private playing: Playing | null = null;
  /** Where it was stopped or sent */
  private from = 0;
  /** Counts orders: one that had to wait goes on only while no other came. */
  private orders = 0;
  private lastScrub = 0;
  private preview: AudioBufferSourceNode | null = null;
  private resting: ReturnType<typeof setTimeout> | undefined;
  private preparing: ReturnType<typeof setTimeout> | undefined;
  /** Without a sound card the film plays on by the clock of the page. */
  private hasCard = true;

  constructor(store: SoundStore) {
    this.store = store;
    this.restSoon();
  }

  /** The frame that is heard now, also between two frames; at rest, where it was stopped or sent */
  frame(fps: number): number {
    if (!this.playing) return this.from;
    const { from, start, rate } = this.playing;
    return from + Math.max(0, this.heard() - start) * fps * rate;
  }

  /** The clock begins to run once the first sounds are there, or soon without them. */
  async play(project: KivoProject, from: number, rate = 1): Promise<void> {
    this.stop();
    this.project = project;
    this.from = from;
    const order = ++this.orders;
    await this.wake();
    const worklets = await this.worklets;
    await Promise.race([this.prepare(project, from), pause(patience)]);
    if (order !== this.orders) return;
    const { ctx, compressors } = this;
    // It may have been edited meanwhile.
    const mix = buildMixGraph({ ctx, live: true, worklets, compressors }, this.project);
    const run: Run = { mix, fps: this.project.fps, rate, from, start: this.now() + headRoom + mix.latency };
    const timer = setInterval(() => this.pump(), interval);
    this.playing = { ...run, voices: new Voices(run), timer };
    this.pump();
  }

  stop(): void {
    this.orders += 1;
    const { playing } = this;
    if (!playing) return;
    this.from = this.frame(playing.fps);
    this.playing = null;
    clearInterval(playing.timer);
    playing.mix.fadeOut();
    setTimeout(() => {
      playing.voices.stop();
      playing.voices.disconnect();
      playing.mix.disconnect();
    }, fading);
    this.restSoon();
  }

  seek(frame: number): void {
    this.from = frame;
    this.prepareSoon();
  }

  /** Takes over any edit while it plays: faders and effects at once, clips within a moment. */
  update(project: KivoProject): void {
    if (this.project === project) return;
    this.project = project;
    const { playing } = this;
    if (!playing) this.prepareSoon();
    else if (playing.fps === project.fps) playing.mix.update(project);
    else void this.play(project, this.frame(playing.fps), playing.rate);
  }

  /** A short sound while the hand pulls the playhead: clips as they are, without effects */
  scrub(project: KivoProject, frame: number): void {
    const now = performance.now();
    if (this.playing || now - this.lastScrub < 45) return;
    this.lastScrub = now;
    void this.wake();
    const start = this.ctx.currentTime + 0.01;
    const envelope = new GainNode(this.ctx, { gain: 0 });
    envelope.gain.setValueAtTime(0, start);
    envelope.gain.linearRampToValueAtTime(0.9, start + 0.008);
    envelope.gain.setValueAtTime(0.9, start + 0.055);
    envelope.gain.linearRampToValueAtTime(0, start + 0.07);
    envelope.connect(this.ctx.destination);
    for (const { clip, media } of clipsAt(project, frame)) {
      const track = project.tracks.find(({ id }) => id === clip.track);
      if (!track || !trackAudible(project, track)) continue;
      const time = Math.min(sourceTimeAt(clip, frame, project.fps, media), media.duration - 0.08);
      const audio = this.store.get(media, Math.max(0, time), Math.max(0, time) + 0.08);
      if (!audio) continue;
      const gain = new GainNode(this.ctx, { gain: dbToGain(track.volume + clip.volume) });
      const { buffer, offset } = bufferOf(audio);
      const source = new AudioBufferSourceNode(this.ctx, { buffer });
      source.connect(gain).connect(envelope);
      source.start(start, offset, 0.075);
    }
    setTimeout(() => envelope.disconnect(), 200);
  }

  /** While it plays; asked for with every picture */
  levels(): SoundLevels {
    return this.playing?.mix.levels() ?? silence;
  }

  /** Plays a sound by itself, past the mix, in place of the last one; null only ends that. */
  async audition(audio: PcmAudio | null): Promise<void> {
    this.preview?.stop();
    this.preview = null;
    if (!audio) return;
    const { buffer, offset } = bufferOf(audio);
    const source = new AudioBufferSourceNode(this.ctx, { buffer });
    this.preview = source;
    source.onended = () => {
      if (this.preview === source) this.preview = null;
    };
    await this.wake();
    if (this.preview !== source) return;
    source.connect(this.ctx.destination);
    source.start(0, offset);
  }

  dispose(): void {
    this.stop();
    clearTimeout(this.resting);
    clearTimeout(this.preparing);
    void this.ctx.close();
  }

  private pump(): void {
    const { project, playing, ctx } = this;
    if (!project || !playing || playing.rate <= 0 || !this.hasCard) return;
    const until = ctx.currentTime + ahead;
    const frame = playing.from + (until - playing.start) * playing.fps * playing.rate;
    for (const voice of playing.voices.before(frame, project)) {
      for (let stretch = voice.wanted(until); stretch; stretch = voice.wanted(until)) {
        const audio = this.store.get(voice.media, stretch.from, stretch.to);
        if (!audio) break;
        voice.add(audio);
      }
    }
  }

  /** At rest what lies under the playhead is made ready, so that Play never waits for it. */
  private prepareSoon(): void {
    clearTimeout(this.preparing);
    this.preparing = setTimeout(() => {
      if (!this.project || this.playing) return;
      this.compressors.stock(compressorsOf(this.project));
      void this.prepare(this.project, this.from);
    }, interval);
  }

  /** Has the sounds decoded that a start at this frame needs first. */
  private async prepare(project: KivoProject, frame: number): Promise<void> {
    await Promise.all(
      clipsAt(project, frame).map(({ clip, media }) => {
        const time = sourceTimeAt(clip, frame, project.fps, media);
        return this.store.ensure(media, time, time + 1);
      }),
    );
  }

  /** The moment of the clock that leaves the speakers now */
  private heard(): number {
    const { outputLatency, baseLatency } = this.ctx;
    const rough = this.now() - (outputLatency || 0) - (baseLatency || 0);
    // The clock itself moves in steps of a hundredth of a second and more, at which pictures would stutter. This is
    // exact, but old where the card has only just begun.
    const { contextTime = 0, performanceTime = 0 } = this.ctx.getOutputTimestamp();
    const exact = contextTime + (performance.now() - performanceTime) / 1000;
    return Math.abs(exact - rough) < 0.05 ? exact : rough;
  }

  private now(): number {
    return this.hasCard ? this.ctx.currentTime : performance.now() / 1000;
  }

  private async wake(): Promise<void> {
    clearTimeout(this.resting);
    if (this.ctx.state !== "running")
      await Promise.race([this.ctx.resume().catch(() => undefined), pause(cardPatience)]);
    this.hasCard = this.ctx.state === "running";
    this.restSoon();
  }

  private restSoon(): void {
    clearTimeout(this.resting);
    this.resting = setTimeout(() => {
      if (this.playing || this.preview) this.restSoon();
      else this.ctx.suspend().catch(() => undefined);
    }, restAfter);
  }
}

/** Those that are on, and the limiter */
const compressorsOf = ({ tracks, clips, master }: KivoProject): number =>
  1 +
  [...tracks, ...clips.map(({ audioFx }) => ({ fx: audioFx })), master].filter(({ fx }) => fx?.comp.on)
    .length;

/** Clips that sound at a frame */
function clipsAt(project: KivoProject, frame: number): { clip: KivoClip; media: MediaItem }[] {
  return project.clips.flatMap((clip) => {
    const media = mediaOf(project, clip);
    return media && isHeard(clip) && isThereAt(clip, frame) ? [{ clip, media }] : [];
  });
}
