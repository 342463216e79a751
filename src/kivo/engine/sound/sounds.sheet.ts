/*
 * Draws waveform pictures by which effects and made sounds can be compared by eye. For each entry
 * of the effect settings, one synthetic tone is plotted as it is and again after it went through a
 * channel strip offline with that effect on. For each designer preset, five seeds are made in the
 * workers and plotted one below another. Both lists share the same plotting function, and a sound
 * is rendered only when its sample is drawn.
 */
import type { Sample } from "../../../../tests/sheet/sample.ts";
import { type AudioFx, createAudioFx } from "../../model/records/audio-effects.ts";
import { defaultSoundControls, soundDesignerPresets } from "./designer/presets.ts";
import { loadAudioWorklets } from "./effects/load-worklets.ts";
import { ChannelStrip } from "./mix/channel-strip.ts";
import { newCompressors, warmUp } from "./mix/compressors.ts";
import { makeSound } from "./tools/sound-work.ts";

const rate = 48_000;
const length = 0.5;

/** A quiet tone that grows loud, a pause, and a click */
function source(): AudioBuffer {
  // A new buffer is silent, so only what sounds is written: tone up to 0.2 s, nothing up to 0.3 s,
  // then 20 samples of click. The rest, up to 0.5 s, leaves room for tails.
  const buffer = new AudioBuffer({ numberOfChannels: 2, length: length * rate, sampleRate: rate });
  for (const channel of [0, 1]) {
    const samples = buffer.getChannelData(channel);
    for (let index = 0; index < 0.2 * rate; index++) {
      const loud = index < 0.1 * rate ? 0.15 : 0.8;
      const hiss = Math.sin((index * 2 * Math.PI * 9000) / rate) * 0.25;
      // The factors 0.75 and 0.25 add up to 1, so `loud` bounds the peak. Left has 220 Hz and
      // right 330 Hz, which makes the sides distinguishable.
      samples[index] = loud * (Math.sin((index * 2 * Math.PI * (220 + 110 * channel)) / rate) * 0.75 + hiss);
    }
    samples.fill(0.9, 0.3 * rate, 0.3 * rate + 20);
  }
  return buffer;
}

async function through(fx: AudioFx): Promise<AudioBuffer> {
  // The tone starts only after `warmUp` seconds, so the rendering is longer by that much and
  // whoever plots it must cut the beginning off.
  const ctx = new OfflineAudioContext(2, (warmUp + length) * rate, rate);
  const worklets = await loadAudioWorklets(ctx);
  const room = { ctx, live: false, worklets, compressors: newCompressors(ctx) };
  const strip = new ChannelStrip(room, fx, 0);
  strip.output.connect(ctx.destination);
  const node = new AudioBufferSourceNode(ctx, { buffer: source() });
  node.connect(strip.input);
  node.start(warmUp);
  return ctx.startRendering();
}

/** Every effect as it is when switched on, but for what would change nothing */
const settings: { readonly [Name in keyof AudioFx]: Partial<AudioFx[Name]> } = {
  eq: { hp: 300, highG: 9 },
  comp: {},
  gate: { threshold: -12, release: 20 },
  sat: {},
  delay: { time: 0.06, feedback: 0.5, mix: 0.6 },
  reverb: { mix: 0.6 },
  pitch: { semitones: 7 },
  robot: {},
  lofi: { bits: 3, rate: 0.1 },
  mod: { type: "tremolo", rate: 20, depth: 1 },
  deess: { amount: 1 },
  width: { amount: 0 },
};

function plot(context: CanvasRenderingContext2D, samples: Float32Array, top: number, colour: string): void {
  const { width } = context.canvas;
  // Samples per column, 24000 / 500 = 48 for the tone. Where it is a fraction, `subarray` cuts
  // both ends down alike, so neighbouring columns neither overlap nor leave a gap.
  const step = samples.length / width;
  context.fillStyle = colour;
  for (let x = 0; x < width; x++) {
    const part = samples.subarray(x * step, (x + 1) * step);
    // Starting from 0 ties each column to the middle line, and an empty part gives a flat line.
    const [low, high] = part.reduce(([a, b], value) => [Math.min(a, value), Math.max(b, value)], [0, 0]);
    context.fillRect(x, top - high * 38, 1, Math.max(1, (high - low) * 38));
  }
}

/** Left and right before (grey) and after */
const effects: readonly Sample[] = Object.entries(settings).map(([name, fields]) => ({
  name,
  width: 500,
  height: 320,
  async draw(canvas) {
    const context = canvas.getContext("2d")!;
    const fx = createAudioFx();
    // Later spreads win: defaults first, then `on`, then the chosen fields. The other effects stay
    // as they were created.
    const on = { ...fx, [name]: { ...fx[name as keyof AudioFx], on: true, ...fields } };
    const [before, after] = [source(), await through(on)];
    for (const channel of [0, 1]) {
      plot(context, before.getChannelData(channel), 40 + channel * 160, "#8a8a94");
      plot(context, after.getChannelData(channel).subarray(warmUp * rate), 120 + channel * 160, "#e0a050");
    }
  },
}));

/** Each made sound by five neighbouring seeds */
const made: readonly Sample[] = soundDesignerPresets.map(({ id, name }) => ({
  name,
  width: 240,
  height: 400,
  async draw(canvas) {
    const context = canvas.getContext("2d")!;
    for (const seed of [1, 2, 3, 4, 5]) {
      const sound = await makeSound(id, { ...defaultSoundControls(id), seed });
      plot(context, sound.channels[0], seed * 80 - 40, "#80b0e0");
    }
  },
}));

export default [...effects, ...made];
