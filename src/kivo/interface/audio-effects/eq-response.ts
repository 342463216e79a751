import type { EqSettings } from "../../model/records/audio-effects.ts";

const lowest = 20;
const places = 240;
const frequencies = Float32Array.from({ length: places }, (_, at) => lowest * 1000 ** (at / (places - 1)));

/** Where a frequency lies between 20 Hz (0) and 20 kHz (1), as the ear counts */
export const placeOfFrequency = (frequency: number): number => Math.log(frequency / lowest) / Math.log(1000);

let filter: BiquadFilterNode | undefined;

/** What the equaliser does to each of 240 places from 20 Hz to 20 kHz, in dB. The platform's own filter tells it. */
export function eqResponse(eq: EqSettings): Float32Array {
  filter ??= new BiquadFilterNode(new OfflineAudioContext(1, 1, 48_000));
  const { on } = eq;
  const gains = new Float32Array(places).fill(1);
  const gain = new Float32Array(places);
  const phase = new Float32Array(places);
  const pass = (type: BiquadFilterType, frequency: number, q: number, level = 0) => {
    filter!.type = type;
    filter!.frequency.value = frequency;
    filter!.Q.value = q;
    filter!.gain.value = on ? level : 0;
    filter!.getFrequencyResponse(frequencies, gain, phase);
    for (let at = 0; at < places; at++) gains[at]! *= gain[at]!;
  };
  pass("highpass", on && eq.hp > 0 ? eq.hp : 10, Math.SQRT1_2);
  pass("lowpass", on && eq.lp > 0 ? eq.lp : 23_000, Math.SQRT1_2);
  pass("lowshelf", eq.lowF, 1, eq.lowG);
  pass("peaking", eq.midF, eq.midQ, eq.midG);
  pass("highshelf", eq.highF, 1, eq.highG);
  if (on && eq.hum > 0) for (const harmonic of [1, 2, 3]) pass("notch", eq.hum * harmonic, 30);
  return gains.map((value) => 20 * Math.log10(Math.max(0.0001, value)));
}
