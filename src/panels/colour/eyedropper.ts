/*
 * Wraps the browser's EyeDropper, which not every browser has, so that callers get a hex colour or
 * null and needn't handle errors.
 */
import { readColourText, rgbToHex } from "../../base/colour.ts";

interface ScreenSampler {
  open(): Promise<{ readonly sRGBHex: string }>;
}

const sampler = (): (new () => ScreenSampler) | undefined =>
  (globalThis as { EyeDropper?: new () => ScreenSampler }).EyeDropper;

export const canPickFromScreen = (): boolean => sampler() !== undefined;

/** Any colour on the screen as "#rrggbb", or null when nothing was picked. */
export async function pickFromScreen(): Promise<string | null> {
  const Sampler = sampler();
  if (!Sampler) return null;
  try {
    const { sRGBHex } = await new Sampler().open();
    // Used only if readColourText gives null. Text such as "rgb(18, 52, 86)" yields 18, 52 and 86,
    // hence "#123456".
    const [r = 0, g = 0, b = 0] = sRGBHex.match(/\d+/g)?.map(Number) ?? [];
    return readColourText(sRGBHex) ?? rgbToHex(r, g, b);
  } catch {
    // Cancelling the picker rejects its promise, so that counts as picking nothing.
    return null;
  }
}
