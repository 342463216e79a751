/*
 * Holds the named skies and finds the one that fits an environment. A custom sky is made from the
 * user's two colours, a named one is taken as it stands, and an automatic one follows the height
 * of the sun through neighbouring skies. Named skies are handed out as shared objects, so callers
 * must clone a colour before changing it, as makeAir does.
 */
import { Color } from "three";
import { clamp, lerp } from "../../../base/maths.ts";
import type { SceneEnvironment } from "../../model/records/index.ts";
import { colourFromHex } from "../surface/colours.ts";

/** A sky at one moment; colours are linear light, the rest 0 and above. */
export interface SkyPalette {
  readonly top: Color;
  /** Between the two: skies turn pale there before they turn blue. */
  readonly middle: Color;
  readonly horizon: Color;
  readonly sun: Color;
  /**
   * Also sets the glow round the sun: setAir halves it and caps it at 1.3, so 3.2 gives 1.3 and
   * 0.38 gives 0.19.
   */
  readonly sunPower: number;
  readonly ambient: number;
  readonly stars: number;
  readonly aurora: number;
  readonly storm: number;
  readonly fantasy: number;
  readonly clouds: number;
}

/**
 * The extras come last, so a sky can replace the halfway middle colour or the cloud share of 0.6.
 */
const palette = (
  [top, horizon, sun]: readonly [string, string, string],
  [sunPower, ambient]: readonly [number, number],
  extras: Partial<SkyPalette> = {},
): SkyPalette => ({
  top: colourFromHex(top),
  middle: colourFromHex(top).lerp(colourFromHex(horizon), 0.5),
  horizon: colourFromHex(horizon),
  sun: colourFromHex(sun),
  sunPower,
  ambient,
  stars: 0,
  aurora: 0,
  storm: 0,
  fantasy: 0,
  clouds: 0.6,
  ...extras,
});

const skies = {
  clearDay: palette(["3f7fd6", "cfe3f5", "fff3dc"], [3.2, 0.8]),
  goldenHour: palette(["5b7fc4", "ffc98a", "ffc27a"], [2.6, 0.62], { middle: colourFromHex("aebfcc") }),
  sunset: palette(["3a3f86", "ff8a5c", "ff9a5a"], [1.9, 0.5], {
    stars: 0.05,
    middle: colourFromHex("8791a8"),
  }),
  overcast: palette(["8e98a6", "c9ced4", "e8ecf0"], [0.9, 1.05], { clouds: 1 }),
  stormy: palette(["2e3540", "6a7480", "b8c4d0"], [0.55, 0.7], { storm: 1, clouds: 0.3 }),
  night: palette(["0a1024", "1f2c4c", "9fb4ff"], [0.38, 0.28], {
    stars: 0.5,
    clouds: 0.25,
    middle: colourFromHex("15223a"),
  }),
  starry: palette(["05081a", "1a2246", "a8b8ff"], [0.32, 0.25], { stars: 1, clouds: 0 }),
  aurora: palette(["04101c", "123044", "9fe8d0"], [0.35, 0.3], { stars: 0.8, aurora: 1, clouds: 0 }),
  fantasy: palette(["3b2a7a", "f2a6d0", "ffd6f0"], [1.8, 0.7], { stars: 0.25, aurora: 0.3, fantasy: 1 }),
};

/** How high the sun stands at that hour: 1 at noon, 0 at six, -1 at midnight */
export const sunHeight = (hour: number): number => Math.sin(((hour - 6) / 12) * Math.PI);

export function skyPalette(environment: SceneEnvironment): SkyPalette {
  const { sky } = environment;
  // The hour has no say in this palette, though makeAir still dims the sunlight by it.
  if (sky === "custom") {
    const { skyTopHex, skyHorizonHex } = environment;
    return palette([skyTopHex, skyHorizonHex, "fff1d6"], [2.4, 0.75]);
  }
  if (sky !== "auto") return skies[sky];
  const height = sunHeight(environment.timeOfDay);
  if (height > 0.35) return skies.clearDay;
  // Each divisor is the width of its band, so neighbouring bands meet without a jump. At seven the
  // height is 0.26, which gives a share of about 0.66 and a sunPower near 3.
  if (height > 0.08) return blendSkyPalette(skies.goldenHour, skies.clearDay, (height - 0.08) / 0.27);
  // At six, morning or evening, the height is 0: halfway between sunset and golden hour.
  if (height > -0.08) return blendSkyPalette(skies.sunset, skies.goldenHour, (height + 0.08) / 0.16);
  if (height > -0.3) return blendSkyPalette(skies.night, skies.sunset, (height + 0.3) / 0.22);
  // The last light goes until the deep of the night.
  return blendSkyPalette(skies.starry, skies.night, (height + 0.6) / 0.3);
}

export function blendSkyPalette(from: SkyPalette, to: SkyPalette, share: number): SkyPalette {
  // Needed in deep night: at midnight the share is (-1 + 0.6) / 0.3, about -1.33, and would run
  // past the starry sky.
  const t = clamp(share, 0, 1);
  const mix = (field: "sunPower" | "ambient" | "stars" | "aurora" | "storm" | "fantasy" | "clouds") =>
    lerp(from[field], to[field], t);
  // Fresh colours take the result, so the shared skies stay unchanged.
  return {
    top: new Color().lerpColors(from.top, to.top, t),
    middle: new Color().lerpColors(from.middle, to.middle, t),
    horizon: new Color().lerpColors(from.horizon, to.horizon, t),
    sun: new Color().lerpColors(from.sun, to.sun, t),
    sunPower: mix("sunPower"),
    ambient: mix("ambient"),
    stars: mix("stars"),
    aurora: mix("aurora"),
    storm: mix("storm"),
    fantasy: mix("fantasy"),
    clouds: mix("clouds"),
  };
}
