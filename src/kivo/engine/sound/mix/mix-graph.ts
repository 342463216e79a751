import { dbToGain } from "../../../model/decibels.ts";
import type { KivoProject, KivoTrack } from "../../../model/records/project.ts";
import { ChannelStrip } from "./channel-strip.ts";
import { lookAhead } from "./compressors.ts";
import { createMeters, type SoundLevels, silence } from "./meters.ts";
import type { MixRoom } from "./mix-room.ts";

/** The way from all tracks to the speakers, or into a file */
export interface MixGraph {
  readonly room: MixRoom;
  /** By the ids of audio tracks */
  readonly strips: ReadonlyMap<string, ChannelStrip>;
  /** Seconds from a track's strip to the end */
  readonly latency: number;
  /** Takes over faders, effects, mute and solo. */
  update(project: KivoProject): void;
  levels(): SoundLevels;
  /** Goes silent within a hundredth of a second, echoes too. */
  fadeOut(): void;
  disconnect(): void;
}

export function trackAudible(project: KivoProject, track: KivoTrack): boolean {
  if (track.muted) return false;
  return track.solo || !project.tracks.some(({ kind, solo }) => kind === "audio" && solo);
}

/** One way for what is heard at once and for what is written into files */
export function buildMixGraph(room: MixRoom, project: KivoProject): MixGraph {
  const { ctx, compressors } = room;
  const master = new ChannelStrip(room, project.master.fx, project.master.volume);
  const limiter = compressors.take();
  const out = new GainNode(ctx);
  master.output.connect(limiter).connect(out).connect(ctx.destination);
  const meters = room.live ? createMeters(out) : null;
  const strips = new Map<string, ChannelStrip>();
  update(project);

  function update(next: KivoProject): void {
    const { fx, volume, ceiling, limiter: limits } = next.master;
    const put = (param: AudioParam, value: number) => param.setValueAtTime(value, ctx.currentTime);
    master.set(fx, volume);
    put(limiter.threshold, limits ? ceiling - 1 : 0);
    put(limiter.ratio, limits ? 20 : 1);
    put(limiter.attack, 0.002);
    put(limiter.release, 0.12);
    put(limiter.knee, 0);
    put(out.gain, limits ? dbToGain(Math.min(0, ceiling + 0.3)) : 1);
    for (const track of next.tracks) {
      if (track.kind !== "audio") continue;
      const settings = [track.fx, track.volume, track.pan, trackAudible(next, track)] as const;
      const known = strips.get(track.id);
      if (known) known.set(...settings);
      else addStrip(track.id, new ChannelStrip(room, ...settings));
    }
  }

  function addStrip(id: string, strip: ChannelStrip): void {
    strip.output.connect(master.input);
    meters?.addTrack(id, strip.output);
    strips.set(id, strip);
  }

  return {
    room,
    strips,
    get latency() {
      return master.latency + lookAhead;
    },
    update,
    levels: () => meters?.read() ?? silence,
    fadeOut: () => void out.gain.setTargetAtTime(0, ctx.currentTime, 0.002),
    disconnect() {
      for (const strip of [...strips.values(), master]) strip.disconnect();
      limiter.disconnect();
      compressors.giveBack(limiter);
      out.disconnect();
    },
  };
}
