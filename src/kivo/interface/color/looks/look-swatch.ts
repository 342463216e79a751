/*
 * Turns a look's settings into three CSS colours, dark to light, by shifting fixed base tones and
 * then scaling their saturation.
 */
import { clamp } from "../../../../base/maths.ts";
import type { GradeLook } from "../../../engine/looks/grade/looks-catalog.ts";
import type { ColourBalance } from "../../../model/records/grade.ts";

type Colour = readonly [red: number, green: number, blue: number];

const neutral: ColourBalance = [0, 0, 0, 0];

/** What a look does to shadows, middle tones and lights, as stops of a gradient */
export function lookSwatch({ patch }: GradeLook): string {
  const { temperature = 0, saturation = 1, lift = neutral, gain = neutral, exposure = 0 } = patch;
  const warmth: Colour = [temperature * 40, 0, -temperature * 40];
  const shade = (base: Colour, wheel: ColourBalance, strength: number) =>
    base.map((value, channel) => {
      const moved = value + (wheel[channel] + wheel[3]) * strength + warmth[channel];
      return clamp(Math.round(moved * (1 + exposure * 0.3)), 0, 255);
    });
  const stops = [
    shade([40, 38, 44], lift, 160),
    shade([140, 120, 110], neutral, 0),
    shade([225, 215, 200], gain, 200),
  ];
  return stops
    .map(([red, green, blue]) => {
      // Saturation stretches each channel's distance from grey: 0 leaves plain grey, 1 changes
      // nothing. With only a temperature of 0.5, the shadow base 40, 38, 44 becomes 60, 38, 24,
      // whose grey is about 43.
      const grey = 0.3 * red + 0.59 * green + 0.11 * blue;
      return `rgb(${[red, green, blue].map((value) => Math.round(grey + (value - grey) * saturation))})`;
    })
    .join();
}
