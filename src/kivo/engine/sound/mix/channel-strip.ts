import { clamp } from "../../../../base/maths.ts";
import { dbToGain } from "../../../model/decibels.ts";
import type { AudioFx } from "../../../model/records/audio-effects.ts";
import type { MixRoom } from "./mix-room.ts";
import { chain, type Put, type Stage, type StageKind, sends } from "./stages.ts";

/** Seconds in which a change made while playing is two thirds done: no click is heard. */
const glide = 0.015;

/** Two channels always: a mono sound is as loud as it is on both sides of a stereo one, whatever effects it meets. */
export const stereo = { channelCount: 2, channelCountMode: "explicit" } as const;

/**
 * Effects, pan and fader of a clip, a track or the master, as a chain of nodes. It has only what its settings call for;
 * what was once there stays and lets the sound through while it is off, so that no switch is heard as a gap.
 */
export class ChannelStrip {
  readonly input: GainNode;
  readonly output: GainNode;
  /** Seconds by which the effects delay the sound */
  latency = 0;
  private readonly room: MixRoom;
  private readonly stages = new Map<StageKind, Stage | null>();
  private panner: StereoPannerNode | null = null;
  private isSet = false;

  /** Volume in dB, pan from -1 to 1 */
  constructor(room: MixRoom, fx: AudioFx, volume: number, pan = 0, audible = true) {
    this.room = room;
    this.input = new GainNode(room.ctx, stereo);
    // In a mixdown nothing changes later, so that one node does where there are no effects.
    const isPlain = !room.live && pan === 0 && ![...chain, ...sends].some((kind) => kind.isNeeded(fx));
    this.output = isPlain ? this.input : new GainNode(room.ctx);
    if (!isPlain) this.input.connect(this.output);
    this.set(fx, volume, pan, audible);
    this.isSet = true;
  }

  set(fx: AudioFx, volume: number, pan = 0, audible = true): void {
    const { ctx, live } = this.room;
    const glides = live && this.isSet;
    const put: Put = (param, value) => {
      if (glides) param.setTargetAtTime(value, ctx.currentTime, glide);
      else param.setValueAtTime(value, ctx.currentTime);
    };
    const missing = [...chain, ...sends].filter((kind) => !this.stages.has(kind) && kind.isNeeded(fx));
    for (const kind of missing) this.stages.set(kind, kind.create(this.room));
    const pans = pan !== 0 && !this.panner;
    if (pans) this.panner = new StereoPannerNode(ctx, stereo);
    this.latency = 0;
    for (const [kind, stage] of this.stages) {
      stage?.set(fx, put);
      if (stage) this.latency += kind.latency?.(fx) ?? 0;
    }
    if (this.panner) put(this.panner.pan, clamp(pan, -1, 1));
    put(this.output.gain, audible ? dbToGain(volume) : 0);
    if (missing.length || pans) this.link();
  }

  disconnect(): void {
    for (const stage of this.stages.values()) {
      stage?.output.disconnect();
      stage?.end?.();
    }
    this.input.disconnect();
    this.panner?.disconnect();
    this.output.disconnect();
  }

  private link(): void {
    const present = (kinds: readonly StageKind[]): Stage[] =>
      kinds.flatMap((kind) => this.stages.get(kind) ?? []);
    const added = present(sends);
    const end = this.panner ?? this.output;
    let last: AudioNode = this.input;
    last.disconnect();
    for (const stage of present(chain)) {
      last.connect(stage.input);
      last = stage.output;
      last.disconnect();
    }
    last.connect(end);
    for (const send of added) {
      last.connect(send.input);
      send.output.disconnect();
      send.output.connect(end);
    }
    if (this.panner) {
      this.panner.disconnect();
      this.panner.connect(this.output);
    }
  }
}
