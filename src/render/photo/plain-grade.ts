/*
 * Develops a picture in place: the plan's numbers turn each pixel's colour into its graded one,
 * while alpha is only read. The blurred copies are made before the loop starts writing, so every
 * detail step compares with the ungraded picture. After that each pixel runs alone through a fixed
 * chain, from detail and light through colour, curves and wash to vignette and grain. The order
 * matters, because every step takes the channels as the one before left them, even below 0 or
 * above 255.
 */
import { hslToRgb, rgbToHsl } from "../../base/colour.ts";
import { clamp } from "../../base/maths.ts";
import type { PixelPicture } from "../../design/records/index.ts";
import { cellHash, luminance } from "./colour.ts";
import type { ActiveBand, Frame, GradePlan } from "./grade-plan.ts";
import { plainBlur } from "./plain-blur.ts";

/** Values that are whole but for rounding look up their own entry. */
const curveSlack = 1 / 1024;

/**
 * The develop steps of a plan, one pixel after another in double precision: the measure of what the fast pass
 * must give. Values are clamped only when they are stored.
 */
export function plainGrade(
  picture: PixelPicture,
  plan: GradePlan,
  frame: Frame = { top: 0, height: picture.height },
): void {
  const { data, width, height } = picture;
  // An amount of 0 gives null, which saves the blur and later skips the step.
  const copy = ({ amount, radius }: { amount: number; radius: number }) =>
    amount ? plainBlur(picture, radius) : null;
  const denoised = copy(plan.detail.denoise);
  const textured = copy(plan.detail.texture);
  const cleared = copy(plan.detail.clarity);
  const sharpened = copy(plan.detail.sharpen);
  // Half the diagonal, so that the vignette measures 1 at the corner; an empty frame gets 1 and
  // not a division by zero.
  const corner = Math.hypot(width / 2, frame.height / 2) || 1;
  const { wheels, span, wash } = plan;
  const toned = wheels.shadows || wheels.mids || wheels.highlights;

  for (let i = 0; i < width * height; i++) {
    const at = i * 4;
    if (!data[at + 3]) continue;
    const x = i % width;
    // Rows count from the top of the frame, so a band gets the vignette and grain of its place in
    // the whole.
    const y = frame.top + Math.floor(i / width);
    let [r, g, b] = [data[at], data[at + 1], data[at + 2]];
    // Red is already replaced when green is worked out. Whatever mixes the channels, such as a
    // luminance, has to be taken before the call.
    const each = (change: (channel: number, index: 0 | 1 | 2) => number) => {
      r = change(r, 0);
      g = change(g, 1);
      b = change(b, 2);
    };

    if (denoised) {
      const distance =
        Math.abs(r - denoised[at]) + Math.abs(g - denoised[at + 1]) + Math.abs(b - denoised[at + 2]);
      // The further a pixel is from its blurred self, the less it is smoothed: full amount at
      // distance 0, half at 35, none from 70 on, which keeps edges.
      const weight = plan.detail.denoise.amount * Math.max(0, 1 - distance / 70);
      each((c, k) => c + (denoised[at + k] - c) * weight);
    }
    if (textured) each((c, k) => c + (c - textured[at + k]) * plan.detail.texture.amount);
    if (cleared) each((c, k) => c + (c - cleared[at + k]) * plan.detail.clarity.amount);
    if (sharpened) each((c, k) => c + (c - sharpened[at + k]) * plan.detail.sharpen.amount);

    each((c) => c * plan.gain);
    if (span) each((c) => ((c - plan.black) * 255) / span);
    if (plan.highlights || plan.shadows) {
      const l = luminance(r, g, b) / 255;
      // At full shadows black rises by 114.75 and white not at all; at middle brightness both
      // settings count a quarter.
      const lift = (plan.shadows * (1 - l) ** 2 + plan.highlights * l ** 2) * 0.45 * 255;
      each((c) => c + lift);
    }
    each((c) => (c - 127.5) * plan.contrast + 127.5);
    r += plan.warmth;
    b -= plan.warmth;
    g -= plan.tint;
    if (plan.dehaze > 0) {
      each((c) => (c - plan.dehaze * 46) / (1 - plan.dehaze * 0.2));
      const l = luminance(r, g, b);
      each((c) => l + (c - l) * (1 + plan.dehaze * 0.3));
    } else if (plan.dehaze < 0) {
      const haze = [215, 218, 224];
      each((c, k) => c + (haze[k] - c) * -plan.dehaze * 0.45);
    }

    if (wheels.global) each((c, k) => c + wheels.global![k]);
    if (toned) {
      // Without the clamp, unclamped channels could give a negative base, and a broken power of
      // that is NaN.
      const t = clamp(luminance(r, g, b) / 255 + plan.balance, 0, 1);
      const offset = toneOffset(plan, t);
      each((c, k) => c + offset[k]);
    }
    if (plan.saturation !== 1 || plan.vibrance) {
      const l = luminance(r, g, b);
      const high = Math.max(r, g, b);
      // Channels below black would count as endlessly vivid and turn deep shadows into confetti.
      const vividness = high > 0 ? Math.min(1, (high - Math.min(r, g, b)) / high) : 1;
      // Vibrance works most on dull colours: a grey has the full factor, a fully vivid colour only
      // the plain saturation.
      const factor = plan.saturation * (1 + plan.vibrance * (1 - vividness) * 1.2);
      each((c) => l + (c - l) * factor);
    }
    if (plan.hue || plan.bands.length) [r, g, b] = mixBands(r, g, b, plan.hue, plan.bands);
    if (plan.curves) each((c, k) => plan.curves![k][Math.trunc(clamp(c + curveSlack, 0, 255))]);

    if (wash) each((c, k) => c + (wash[k] - c) * wash[3]);
    if (plan.grayscale) {
      const l = luminance(r, g, b);
      each((c) => c + (l - c) * plan.grayscale);
    }
    if (plan.sepia) {
      const brown = [
        0.393 * r + 0.769 * g + 0.189 * b,
        0.349 * r + 0.686 * g + 0.168 * b,
        0.272 * r + 0.534 * g + 0.131 * b,
      ];
      each((c, k) => c + (brown[k] - c) * plan.sepia);
    }
    if (plan.fade) each((c) => c * (1 - plan.fade) + 255 * plan.fade * 0.55);
    if (plan.vignette) {
      const distance = Math.hypot(x - width / 2, y - frame.height / 2) / corner;
      each((c) => c * (1 - (plan.vignette * Math.max(0, distance - 0.35)) / 0.65));
    }
    if (plan.grain) {
      const cell = plan.grainCell;
      const noise = (cellHash(Math.floor(x / cell), Math.floor(y / cell)) - 0.5) * plan.grain;
      each((c) => c + noise);
    }
    data[at] = r;
    data[at + 1] = g;
    data[at + 2] = b;
  }
}

/** What the shadows, mids and highlights wheels add at a brightness 0..1. */
export function toneOffset({ wheels, power }: GradePlan, t: number): [number, number, number] {
  const dark = (1 - t) ** power;
  const light = t ** power;
  // With a power of 2, brightness 0.5 is shared as 0.25 dark, 0.5 middle and 0.25 light. Powers
  // below 1 would make the middle negative, hence the floor.
  const middle = Math.max(0, 1 - dark - light);
  const sum = (k: 0 | 1 | 2) =>
    (wheels.shadows?.[k] ?? 0) * dark +
    (wheels.mids?.[k] ?? 0) * middle +
    (wheels.highlights?.[k] ?? 0) * light;
  return [sum(0), sum(1), sum(2)];
}

function mixBands(
  r: number,
  g: number,
  b: number,
  turn: number,
  bands: readonly ActiveBand[],
): [number, number, number] {
  let [hue, saturation, lightness] = rgbToHsl(clamp(r, 0, 255), clamp(g, 0, 255), clamp(b, 0, 255));
  hue += turn;
  for (const band of bands) {
    // The shorter way round the colour circle: hue 350 and centre 10 are 20 apart, not 340.
    const apart = Math.abs((((((hue % 360) + 360) % 360) - band.centre + 540) % 360) - 180);
    const weight = Math.max(0, 1 - apart / 45) * Math.min(1, saturation * 3);
    if (!weight) continue;
    // Later bands weigh the hue and saturation already changed here, so their order counts.
    hue += band.h * 0.6 * weight;
    saturation = clamp(saturation * (1 + (band.s / 100) * weight), 0, 1);
    lightness = clamp(lightness + (band.l / 100) * 0.35 * weight, 0, 1);
  }
  return hslToRgb(hue, saturation, lightness);
}
