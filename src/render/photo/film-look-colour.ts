/*
 * Builds each film look as a chain of small colour steps. The table at the end lists the steps for
 * an id, and the lookup folds a colour through them from first to last. Steps take and return
 * triples in 0..1 and hold no state between colours, so a look can be baked into a table at any
 * size. Their order matters, since each one works on what the one before it made.
 */
import { hexToRgbBytes, hsvToRgb, rgbToHsv } from "../../base/colour.ts";
import { clamp, lerp } from "../../base/maths.ts";
import { luminance } from "./colour.ts";

type Triple = [number, number, number];
type Step = (colour: Triple) => Triple;

/** What a film look makes of a colour, channels 0..1, or null for an id that is none. */
export function filmLookColour(id: string): Step | null {
  // Only own keys count, so an id such as "toString" gives null and not an inherited function.
  const steps = Object.hasOwn(filmLookTransforms, id) ? filmLookTransforms[id] : null;
  return steps && ((colour) => steps.reduce((value, step) => step(value), colour));
}

const unit = (value: number) => clamp(value, 0, 1);
const each = (colour: Triple, change: (c: number, k: 0 | 1 | 2) => number): Triple => [
  change(colour[0], 0),
  change(colour[1], 1),
  change(colour[2], 2),
];

/**
 * Gain scales the channel, lift is added in proportion to its darkness, and gamma bends the
 * result, brightening above 1. The inner clamp keeps the base from going negative, where a
 * fractional power would give NaN. Black with lift 0.03 and gamma 1.02 comes out near 0.032.
 */
const liftGammaGain =
  (lift: Triple, gamma: Triple, gain: Triple): Step =>
  (colour) =>
    each(colour, (c, k) => unit(unit(c * gain[k] + lift[k] * (1 - c)) ** (1 / gamma[k])));

/**
 * An S-curve around 0.5. Dividing by the tanh of the steepness pins 0 to 0 and 1 to 1.
 */
function contrasted(c: number, strength: number): number {
  const steepness = 1 + 2.2 * strength;
  const curve = unit(0.5 + Math.tanh((c - 0.5) * steepness * 2) / (2 * Math.tanh(steepness)));
  // The curve is mixed in by 1.4 times the strength, and fully from about 0.71 up. With strength
  // 0.5, an input of 0.25 has a curve value near 0.097 and ends near 0.143.
  return c + (curve - c) * Math.min(1, 1.4 * strength);
}

const softContrast =
  (strength: number): Step =>
  (colour) =>
    each(colour, (c) => contrasted(c, strength));

/**
 * A factor below 1 draws channels towards the colour's luminance, above 1 pushes them away from
 * it. Greys stay as they are.
 */
const saturateAround =
  (factor: number): Step =>
  (colour) => {
    const light = luminance(...colour);
    return each(colour, (c) => unit(light + (c - light) * factor));
  };

const remapRange =
  (low: number, high: number): Step =>
  (colour) =>
    each(colour, (c) => lerp(low, high, c));

/**
 * Tints are measured from middle grey: a hex channel above half adds to the colour, one below
 * takes away. The weights fall off with the square of the distance from black or white, so at
 * level 0.5 each is a quarter of the strength. A positive offset hands more of the picture to the
 * light tint.
 */
function splitTone(shadow: string, light: string, strength: number, offset = 0): Step {
  const [dark, bright] = [hexToRgbBytes(shadow), hexToRgbBytes(light)];
  return (colour) => {
    const level = unit(luminance(...colour) + offset);
    const [inShadow, inLight] = [(1 - level) ** 2 * strength, level ** 2 * strength];
    return each(colour, (c, k) =>
      unit(c + (dark[k] / 255 - 0.5) * inShadow + (bright[k] / 255 - 0.5) * inLight),
    );
  };
}

/** Draws hues within `width` degrees of the centre towards the target, vivid ones more. */
const shiftHue =
  (centre: number, target: number, width: number, strength: number): Step =>
  (colour) => {
    // Channels 0..1 in place of 0..255 only scale `v`, and come back as they went.
    const { h, s, v } = rgbToHsv(...colour);
    // Distance the short way round the circle: hues 350 and 10 are 20 degrees apart, not 340.
    const apart = Math.min(Math.abs(h - centre), 360 - Math.abs(h - centre));
    // Fades to nothing at `width` degrees and reaches full strength from saturation 0.5. Greys
    // have no saturation, so their meaningless hue is never turned.
    const weight = Math.max(0, 1 - apart / width) * strength * Math.min(1, s * 2);
    if (!weight) return colour;
    // Brings the turn into -180..180. From hue 30 to target 320 it is -70, not 290. The second
    // remainder is needed because `%` keeps a negative sign.
    const turn = ((((target - h + 180) % 360) + 360) % 360) - 180;
    const turned = hsvToRgb({ h: (h + turn * weight + 360) % 360, s, v });
    return [turned.r, turned.g, turned.b];
  };

/**
 * The weights should add up to 1, as the defaults do, so that white stays white.
 */
const monoMix =
  (red = 0.3, green = 0.59, blue = 0.11): Step =>
  ([r, g, b]) => {
    const grey = r * red + g * green + b * blue;
    return [grey, grey, grey];
  };

/**
 * Keys are the ids of the looks on offer. In the black and white looks the mix to grey comes
 * first; after a split tone it would wipe out the tint.
 */
const filmLookTransforms: Readonly<Record<string, readonly Step[]>> = {
  portra: [
    liftGammaGain([0.03, 0.025, 0.035], [1.02, 1, 0.98], [1.02, 1, 0.96]),
    shiftHue(25, 30, 30, 0.4),
    splitTone("#4a7a86", "#ffd9b0", 0.18),
    saturateAround(0.92),
    softContrast(0.18),
  ],
  gold: [
    splitTone("#6b5a3a", "#ffcf6e", 0.28, 0.05),
    shiftHue(60, 48, 40, 0.5),
    saturateAround(1.12),
    softContrast(0.3),
  ],
  pastelFuji: [
    splitTone("#4f8f78", "#ffe9f2", 0.22),
    remapRange(0.07, 0.97),
    saturateAround(0.82),
    softContrast(0.1),
  ],
  tealOrange: [
    shiftHue(25, 28, 40, 0.6),
    shiftHue(120, 185, 70, 0.55),
    shiftHue(220, 195, 50, 0.4),
    splitTone("#0f5a66", "#ffb36b", 0.3, -0.02),
    saturateAround(1.08),
    softContrast(0.35),
  ],
  moonlight: [
    saturateAround(0.55),
    splitTone("#1d2f5c", "#bcd3ff", 0.35),
    liftGammaGain([0.02, 0.03, 0.06], [1, 1, 1.05], [0.9, 0.95, 1.02]),
    softContrast(0.25),
  ],
  goldenHour: [
    splitTone("#7a4a2a", "#ffc070", 0.32, 0.08),
    liftGammaGain([0.02, 0.01, 0], [1.05, 1, 0.95], [1.06, 1, 0.9]),
    saturateAround(1.1),
    softContrast(0.2),
  ],
  fadedFilm: [
    remapRange(0.12, 0.93),
    splitTone("#5a6e70", "#f2e2c8", 0.14),
    saturateAround(0.78),
    softContrast(0.05),
  ],
  bleach: [
    (colour) => {
      const light = luminance(...colour);
      return each(colour, (c) => c + (light - c) * 0.55);
    },
    softContrast(0.7),
  ],
  crossProcess: [
    ([r, g, b]) => [contrasted(r, 0.5), unit(contrasted(g, 0.3) * 1.04), unit(b * 0.78 + 0.12)],
    splitTone("#2a6e5a", "#fff2a0", 0.2),
    saturateAround(1.15),
  ],
  noir: [monoMix(0.36, 0.54, 0.1), softContrast(0.65), splitTone("#1a1a20", "#f2e8d8", 0.08)],
  sepiaLibrary: [monoMix(), splitTone("#4a2e1a", "#f3dcb0", 0.5), remapRange(0.06, 0.96), softContrast(0.15)],
  velvetRose: [
    splitTone("#5a1a3a", "#ffc2d6", 0.3),
    shiftHue(330, 340, 40, 0.3),
    saturateAround(1.02),
    softContrast(0.22),
  ],
  seaGlass: [
    splitTone("#1f6e66", "#d9fff2", 0.3),
    shiftHue(60, 140, 60, 0.25),
    saturateAround(0.86),
    remapRange(0.04, 0.99),
    softContrast(0.12),
  ],
  autumnReads: [
    shiftHue(100, 40, 80, 0.55),
    splitTone("#4a2a1a", "#ffb877", 0.26),
    saturateAround(1.1),
    softContrast(0.32),
  ],
  candlelight: [
    liftGammaGain([0.01, 0, 0], [1, 0.96, 0.88], [1.08, 0.98, 0.82]),
    splitTone("#3a1f12", "#ffcf8a", 0.28, 0.1),
    softContrast(0.28),
  ],
  polaroid: [
    splitTone("#2f6f73", "#fff1c9", 0.26),
    remapRange(0.08, 0.95),
    saturateAround(0.9),
    softContrast(0.12),
  ],
  cyberNeon: [
    splitTone("#3a0a6e", "#00e5ff", 0.32, 0.05),
    shiftHue(30, 320, 50, 0.45),
    saturateAround(1.3),
    softContrast(0.4),
  ],
  lavender: [
    splitTone("#4a3a6e", "#f1e2ff", 0.26),
    remapRange(0.05, 0.98),
    saturateAround(0.88),
    softContrast(0.1),
  ],
  silverScreen: [monoMix(0.25, 0.6, 0.15), remapRange(0.04, 0.98), softContrast(0.4)],
};
