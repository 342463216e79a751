import { clamp, roundTo } from "../../../base/maths.ts";

/** dB at the ends of a fader, and where its finer part begins; `bend` is that place on its way. */
const [quietest, finer, loudest] = [-60, -20, 12];
const bend = 0.35;

/** The place of a level on a fader, 0 to 1: most of the way is for the levels that one mixes at. */
export function faderPlace(decibels: number): number {
  const place =
    decibels < finer
      ? ((decibels - quietest) / (finer - quietest)) * bend
      : bend + ((decibels - finer) / (loudest - finer)) * (1 - bend);
  return clamp(place, 0, 1);
}

/** The level at a place; near 0 dB it is exactly that. */
export function faderLevel(place: number): number {
  const at = clamp(place, 0, 1);
  const decibels =
    at < bend
      ? quietest + (at / bend) * (finer - quietest)
      : finer + ((at - bend) / (1 - bend)) * (loudest - finer);
  return Math.abs(decibels) < 0.4 ? 0 : roundTo(decibels, 1);
}

/** "+2.5 dB" */
export const levelText = (decibels: number): string => `${decibels >= 0 ? "+" : ""}${decibels.toFixed(1)} dB`;
