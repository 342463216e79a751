import { clamp } from "../../../../base/maths.ts";
import { mixRate } from "../../../../media/sound/resample.ts";
import { dbToGain } from "../../../model/decibels.ts";
import type { AudioFx } from "../../../model/records/audio-effects.ts";
import { type CharacterValue, characterValues, pitchDelay } from "../effects/character.ts";
import { lookAhead } from "./compressors.ts";
import { driveCurve, longestRoom, reverbImpulse } from "./curves.ts";
import type { MixRoom } from "./mix-room.ts";

/** Brings a parameter to a value: at once in a mixdown, gliding while it is heard. */
export type Put = (param: AudioParam, value: number) => void;

/** One effect of a strip, as long as the strip lives: switched off it lets the sound through unchanged. */
export interface Stage {
  readonly input: AudioNode;
  readonly output: AudioNode;
  set(fx: AudioFx, put: Put): void;
  /** Gives back what others may use. */
  end?(): void;
}

export interface StageKind {
  /** The strip does without this stage until the settings call for it. */
  isNeeded(fx: AudioFx): boolean;
  /** Null when it can't be had here */
  create(room: MixRoom): Stage | null;
  /** Seconds by which the stage delays the sound */
  latency?(fx: AudioFx): number;
}

type FilterOptions = Omit<BiquadFilterOptions, keyof AudioNodeOptions>;

const filter = (
  options: FilterOptions,
  isNeeded: (fx: AudioFx["eq"]) => boolean,
  /** `on` is false while the filter shall change nothing. */
  set: (node: BiquadFilterNode, eq: AudioFx["eq"], put: Put, on: boolean) => void,
): StageKind => {
  const isOn = ({ eq }: AudioFx) => eq.on && isNeeded(eq);
  return {
    isNeeded: isOn,
    create({ ctx }) {
      const node = new BiquadFilterNode(ctx, options);
      return { input: node, output: node, set: (fx, put) => set(node, fx.eq, put, isOn(fx)) };
    },
  };
};

const highest = (node: AudioNode): number => Math.min(22_000, node.context.sampleRate / 2 - 100);

const hum = (harmonic: number): StageKind =>
  filter(
    { type: "notch", frequency: 50 * harmonic, Q: 30 },
    (eq) => eq.hum > 0,
    (node, eq, put, on) => {
      node.type = on ? "notch" : "allpass";
      put(node.frequency, (eq.hum || 50) * harmonic);
      put(node.Q, on ? 30 : 0.0001);
    },
  );

/** A worklet's processor has to be told when its node is done with. */
function workletStage(
  { ctx, worklets }: MixRoom,
  name: string,
  set: (put: (name: string, value: number) => void, fx: AudioFx, glide: Put) => void,
): Stage | null {
  if (!worklets) return null;
  const node = new AudioWorkletNode(ctx, name, { outputChannelCount: [2] });
  return {
    input: node,
    output: node,
    set: (fx, glide) =>
      set((param, value) => node.parameters.get(param)!.setValueAtTime(value, ctx.currentTime), fx, glide),
    end: () => node.port.postMessage("end"),
  };
}

const gate: StageKind = {
  isNeeded: (fx) => fx.gate.on,
  create: (room) =>
    workletStage(room, "kivo-gate", (put, fx) => {
      put("bypass", fx.gate.on ? 0 : 1);
      put("threshold", fx.gate.threshold);
      put("release", fx.gate.release);
    }),
};

/** A shaper cuts at full scale even when its curve is straight, so it stands here only while it is used. */
const saturation: StageKind = {
  latency: () => 128 / mixRate,
  isNeeded: (fx) => fx.sat.on,
  create({ ctx }) {
    const node = new WaveShaperNode(ctx, { oversample: "2x" });
    let shown = -1;
    return {
      input: node,
      output: node,
      set({ sat }) {
        const drive = sat.on ? sat.drive : -1;
        if (drive === shown) return;
        shown = drive;
        node.curve = sat.on ? driveCurve(drive) : null;
      },
    };
  },
};

const modulations: readonly string[] = ["chorus", "flanger", "phaser", "tremolo", "autopan"];

function characterOf(fx: AudioFx): Readonly<Record<CharacterValue, number>> {
  const { pitch, robot, lofi, mod, deess, width } = fx;
  return {
    pitchOn: Number(pitch.on),
    semitones: pitch.semitones,
    pitchMix: pitch.mix,
    robotOn: Number(robot.on),
    robotFreq: robot.freq,
    robotMix: robot.mix,
    lofiOn: Number(lofi.on),
    bits: lofi.bits,
    lofiRate: lofi.rate,
    modOn: Number(mod.on),
    modType: modulations.indexOf(mod.type),
    modRate: mod.rate,
    modDepth: mod.depth,
    modMix: mod.mix,
    deessOn: Number(deess.on),
    deess: deess.amount,
    widthOn: Number(width.on),
    width: width.amount,
  };
}

const character: StageKind = {
  latency: ({ pitch }) => (pitch.on && pitch.mix > 0.5 ? pitchDelay : 0),
  isNeeded: ({ pitch, robot, lofi, mod, deess, width }) =>
    [pitch, robot, lofi, mod, deess, width].some(({ on }) => on),
  create: (room) =>
    workletStage(room, "kivo-fx", (put, fx) => {
      const values = characterOf(fx);
      for (const name in characterValues) put(name, values[name as CharacterValue]);
    }),
};

export const needsWorklet = (fx: AudioFx): boolean => [gate, character].some((kind) => kind.isNeeded(fx));

const compressor: StageKind = {
  latency: () => lookAhead,
  isNeeded: (fx) => fx.comp.on,
  create({ ctx, compressors }) {
    const node = compressors.take();
    const makeup = new GainNode(ctx);
    node.connect(makeup);
    return {
      input: node,
      output: makeup,
      set({ comp }, put) {
        put(node.threshold, comp.on ? comp.threshold : 0);
        put(node.ratio, comp.on ? comp.ratio : 1);
        put(node.attack, comp.attack / 1000);
        put(node.release, comp.release / 1000);
        put(node.knee, comp.knee);
        put(makeup.gain, comp.on ? dbToGain(comp.makeup) : 1);
      },
      end: () => {
        node.disconnect();
        compressors.giveBack(node);
      },
    };
  },
};

/** The sound passes through these one after another. */
export const chain: readonly StageKind[] = [
  filter(
    { type: "highpass", frequency: 10, Q: Math.SQRT1_2 },
    (eq) => eq.hp > 0,
    (node, eq, put, on) => put(node.frequency, on ? eq.hp : 10),
  ),
  filter(
    { type: "lowpass", frequency: 20_000, Q: Math.SQRT1_2 },
    (eq) => eq.lp > 0,
    (node, eq, put, on) => put(node.frequency, on ? eq.lp : highest(node)),
  ),
  filter(
    { type: "lowshelf", frequency: 120 },
    (eq) => eq.lowG !== 0,
    (node, eq, put, on) => {
      put(node.frequency, eq.lowF);
      put(node.gain, on ? eq.lowG : 0);
    },
  ),
  filter(
    { type: "peaking", frequency: 1200 },
    (eq) => eq.midG !== 0,
    (node, eq, put, on) => {
      put(node.frequency, eq.midF);
      put(node.gain, on ? eq.midG : 0);
      put(node.Q, eq.midQ);
    },
  ),
  filter(
    { type: "highshelf", frequency: 8000 },
    (eq) => eq.highG !== 0,
    (node, eq, put, on) => {
      put(node.frequency, eq.highF);
      put(node.gain, on ? eq.highG : 0);
    },
  ),
  ...[1, 2, 3].map(hum),
  gate,
  saturation,
  character,
  compressor,
];

/** Milliseconds for which a knob has to rest: another room takes the page a tenth of a second. */
const roomRest = 120;

const reverb: StageKind = {
  isNeeded: (fx) => fx.reverb.on,
  create({ ctx }) {
    const node = new ConvolverNode(ctx);
    const wet = new GainNode(ctx, { gain: 0 });
    node.connect(wet);
    let resting: ReturnType<typeof setTimeout> | undefined;
    return {
      input: node,
      output: wet,
      set({ reverb }, put) {
        clearTimeout(resting);
        const enter = () => {
          const room = reverbImpulse(ctx.sampleRate, reverb);
          if (node.buffer !== room) node.buffer = room;
        };
        if (reverb.on && node.buffer) resting = setTimeout(enter, roomRest);
        else if (reverb.on) enter();
        put(wet.gain, reverb.on ? reverb.mix * 1.4 : 0);
      },
      end() {
        clearTimeout(resting);
        // Its 40 MB are free at once; the browser may collect the node minutes later.
        node.buffer = null;
      },
    };
  },
};

const echo: StageKind = {
  isNeeded: (fx) => fx.delay.on,
  create({ ctx }) {
    const node = new DelayNode(ctx, { maxDelayTime: 2, delayTime: 0.3 });
    const feedback = new GainNode(ctx, { gain: 0 });
    const wet = new GainNode(ctx, { gain: 0 });
    node.connect(feedback).connect(node);
    node.connect(wet);
    return {
      input: node,
      output: wet,
      set({ delay }, put) {
        put(node.delayTime, clamp(delay.time, 0.01, 2));
        put(feedback.gain, delay.on ? clamp(delay.feedback, 0, 0.92) : 0);
        put(wet.gain, delay.on ? delay.mix : 0);
      },
      // A loop would go on for as long as its context.
      end: () => feedback.disconnect(),
    };
  },
};

/** These are added to the sound that leaves the chain. */
export const sends: readonly StageKind[] = [reverb, echo];

/** Seconds until nothing is heard any more of a sound that has ended */
export function echoTime({ reverb, delay }: AudioFx): number {
  const rounds = 1 + Math.log(0.0001) / Math.log(clamp(delay.feedback, 0.01, 0.92));
  return Math.max(reverb.on ? longestRoom + reverb.preDelay : 0, delay.on ? delay.time * rounds : 0);
}
