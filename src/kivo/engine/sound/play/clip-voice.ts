import type { PcmAudio } from "../../../../media/sound/pcm.ts";
import { mixRate } from "../../../../media/sound/resample.ts";
import { type AudioFx, createAudioFx } from "../../../model/records/audio-effects.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import type { MediaItem } from "../../../model/records/media.ts";
import { bufferOf } from "../../media/playable-sound.ts";
import { reversed, sectionLength } from "../../media/sound-store.ts";
import { ChannelStrip } from "../mix/channel-strip.ts";
import type { MixGraph } from "../mix/mix-graph.ts";
import { echoTime } from "../mix/stages.ts";
import type { ClipSound } from "./clip-sound.ts";

/** A stretch of the timeline on its way through a mix */
export interface Run {
  readonly mix: MixGraph;
  readonly fps: number;
  /** 1 is normal speed. */
  readonly rate: number;
  /** This frame leaves the mix at `start`, in seconds of the context's clock. */
  readonly from: number;
  readonly start: number;
}

interface Piece {
  readonly source: AudioBufferSourceNode;
  /** The source itself where its samples sound as they are */
  readonly output: AudioNode;
  /** Seconds on the context's clock */
  readonly end: number;
}

/** Samples of a file that lie in memory in one piece, and can be played without a copy */
const section = sectionLength * mixRate;
/** Seconds between now and the first sample that can still be heard in time */
const tooLate = 0.01;

const plain = createAudioFx();
const hasEffects = (fx: AudioFx): boolean => Object.values(fx).some(({ on }) => on);

/**
 * One clip that sounds. It is handed over in pieces that follow each other without a gap: a long file never lies in
 * memory whole. All places are samples: `next` and `last` on the context's clock, `position` in the file.
 */
export class ClipVoice {
  readonly media: MediaItem;
  readonly sound: ClipSound;
  private readonly run: Run;
  private readonly track: AudioNode;
  private readonly isReversed: boolean;
  /** Samples of the file for each one that is heard */
  private readonly step: number;
  private readonly latency: number;
  private strip: ChannelStrip | null = null;
  private echoes = 0;
  private readonly pieces = new Set<Piece>();
  private next: number;
  private readonly last: number;
  private position: number;

  constructor(run: Run, track: ChannelStrip, clip: KivoClip, media: MediaItem, sound: ClipSound) {
    this.run = run;
    this.track = track.input;
    this.media = media;
    this.sound = sound;
    this.isReversed = clip.reverse ?? false;
    this.step = clip.speed * run.rate;
    this.setEffects(clip);
    this.latency = run.mix.latency + track.latency + (this.strip?.latency ?? 0);
    this.next = this.sampleOf(Math.max(run.from, clip.start));
    this.last = this.sampleOf(sound.end);
    // From the sample itself: both sides of a cut are rounded alike then, or the sound would slip by one there.
    const done = ((this.frameOf(this.next) - clip.start) / run.fps) * clip.speed;
    const length = (clip.length / run.fps) * clip.speed;
    this.position = Math.round((clip.in + (this.isReversed ? length - done : done)) * mixRate);
  }

  get isOver(): boolean {
    return this.next >= this.last;
  }

  /** Seconds of the file that have to come next, when the sound isn't handed over up to a time of the clock yet */
  wanted(until: number): { readonly from: number; readonly to: number } | null {
    const { ctx, live } = this.run.mix.room;
    for (const piece of this.pieces) if (piece.end < ctx.currentTime) this.drop(piece);
    if (live) this.beginAt(ctx.currentTime + tooLate);
    if (this.isOver || this.next >= until * mixRate) return null;
    const { position } = this;
    // What lies between two samples is worked out from both.
    const more = Number.isInteger(this.step) ? 0 : 2;
    const length = Math.ceil(this.nextLength() * this.step) + more;
    const [from, to] = this.isReversed ? [position - length, position] : [position, position + length];
    return { from: from / mixRate, to: to / mixRate };
  }

  /** Hands over what was wanted; null where the file has nothing. */
  add(audio: PcmAudio | null): void {
    const length = this.nextLength();
    if (audio) this.play(this.isReversed ? reversed(audio) : audio, length);
    this.skipTo(this.next + length);
  }

  /** Knobs act while the clip sounds. */
  setEffects({ audioFx = plain, pan }: KivoClip): void {
    this.echoes = echoTime(audioFx);
    if (this.strip) this.strip.set(audioFx, 0, pan);
    else if (hasEffects(audioFx) || pan !== 0) {
      this.strip = new ChannelStrip(this.run.mix.room, audioFx, 0, pan);
      this.strip.output.connect(this.track);
      for (const { output } of this.pieces) {
        output.disconnect();
        output.connect(this.strip.input);
      }
    }
  }

  /** What lies before a time of the clock is left out. */
  beginAt(time: number): void {
    this.skipTo(Math.round(time * mixRate));
  }

  /** Ends the sound at a time of the clock, or now. */
  stop(at = 0): void {
    for (const { source } of this.pieces) source.stop(at);
  }

  /** Gives its effects back after its last echo: 40 MB for each reverb, and a film may have hundreds. */
  leaveWhenSilent(): void {
    const silence = this.last / mixRate + this.latency + this.echoes;
    if (this.isOver && this.run.mix.room.ctx.currentTime > silence) this.disconnect();
  }

  /** Once nothing of it is heard any more */
  disconnect(): void {
    for (const piece of this.pieces) this.drop(piece);
    this.strip?.disconnect();
    this.strip = null;
  }

  private sampleOf(frame: number): number {
    const { from, start, fps, rate } = this.run;
    return Math.round((start + (frame - from) / fps / rate - this.latency) * mixRate);
  }

  private frameOf(sample: number): number {
    const { from, start, fps, rate } = this.run;
    return from + (sample / mixRate + this.latency - start) * fps * rate;
  }

  private skipTo(sample: number): void {
    const skipped = sample - this.next;
    if (skipped <= 0) return;
    this.next = sample;
    this.position = Math.round(this.position + skipped * this.step * (this.isReversed ? -1 : 1));
  }

  /**
   * Samples of the mix up to the end of a section. At odd speeds a piece ends where a sample of the file falls onto one
   * of the mix: else each seam would click.
   */
  private nextLength(): number {
    const left = this.last - this.next;
    const isWhole = Number.isInteger(this.step);
    const within = this.position % section;
    const near = this.isReversed ? within || section : section - within;
    const most = (isWhole || near > 2 * mixRate ? near : section) / Math.max(1, this.step);
    if (left <= most) return left;
    if (isWhole) return Math.ceil(most);
    let best = Math.floor(most);
    let smallest = 1;
    for (let length = best; length > most - 2000 && smallest > 1e-6; length--) {
      const miss = Math.abs(length * this.step - Math.round(length * this.step));
      if (miss >= smallest) continue;
      smallest = miss;
      best = length;
    }
    return best;
  }

  private play(audio: PcmAudio, length: number): void {
    const { ctx } = this.run.mix.room;
    const start = this.next / mixRate;
    const end = (this.next + length) / mixRate;
    const { buffer, offset } = bufferOf(audio);
    const source = new AudioBufferSourceNode(ctx, { buffer, playbackRate: this.step });
    const gain = this.gainOf(length);
    const output = gain ? source.connect(gain) : source;
    output.connect(this.strip?.input ?? this.track);
    source.start(start, offset);
    source.stop(end);
    this.pieces.add({ source, output, end });
  }

  /** A value for each frame, a plain number where all are the same, and null where that is 1 */
  private gainOf(length: number): GainNode | null {
    const first = this.frameOf(this.next);
    const frames = this.frameOf(this.next + length) - first;
    const steps = Math.max(1, Math.ceil(frames));
    const curve = Float32Array.from({ length: steps + 1 }, (_, index) =>
      this.sound.gainAt(first + (frames * index) / steps),
    );
    const isSteady = curve.every((value) => value === curve[0]);
    if (isSteady && curve[0] === 1) return null;
    const node = new GainNode(this.run.mix.room.ctx, { gain: curve[0] });
    if (!isSteady) node.gain.setValueCurveAtTime(curve, this.next / mixRate, length / mixRate);
    return node;
  }

  private drop(piece: Piece): void {
    this.pieces.delete(piece);
    piece.output.disconnect();
  }
}
