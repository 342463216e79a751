/*
 * Turns a terrain's style into a function that gives the height at one place. Looking up the style
 * runs its builder once: there the noise is scaled, the widths are fixed and craters are drawn.
 * The builder returns a closure over these values, which is then asked place by place, so work
 * that is the same for the whole landscape belongs outside it. Heights are not clamped here: an
 * island's sea bed lies below 0, and sharp mountains can rise above 1.
 */
import { smoothstep } from "../../../base/maths.ts";
import type { GradientNoise } from "../random/gradient-noise.ts";
import { SplitMix64 } from "../random/split-mix.ts";
import type { Terrain, TerrainStyle } from "../records/index.ts";

/** A place in a landscape */
export interface Place {
  /** From 0 to 1 along either side */
  readonly u: number;
  readonly v: number;
  /** In the noise, whose hills are one wide */
  readonly x: number;
  readonly z: number;
}

export interface Shaping {
  readonly noise: GradientNoise;
  readonly octaves: number;
  readonly gain: number;
  /**
   * Narrows ridges, walls and crests as it grows; hills, plains, islands and craters don't read
   * it.
   */
  readonly sharpness: number;
}

/** Gives heights, as parts of the landscape's own. */
export type Shape = (place: Place) => number;

/** Distance from the middle: 1 at the middle of a side */
const fromMiddle = ({ u, v }: Place): number => 2 * Math.hypot(u - 0.5, v - 0.5);

/** Soft noise between 0 and 1, with hills `1 / scale` wide */
function softly({ noise, octaves, gain }: Shaping, scale: number, many = octaves, weight = gain): Shape {
  return ({ x, z }) => noise.fbm(scale * x, scale * z, many, weight) * 0.5 + 0.5;
}

function mountains(shaping: Shaping, steepness: number): Shape {
  const { noise, octaves, gain, sharpness } = shaping;
  const base = softly(shaping, 0.6, 3, 0.5);
  const ridges = 0.35 + 0.5 * sharpness;
  return (place) => {
    const low = base(place);
    const ridge = noise.ridged(place.x, place.z, octaves, gain, sharpness);
    // The power binds before the last factor. With sharpness 1, `low` 0.5 and a ridge of 1 the sum
    // is 0.925, which gives about 1.2 at steepness 1.5. Without the floor at 0, a negative sum to
    // a broken power would be NaN.
    return Math.max(0, low * (1 - ridges) + ridge * ridges * (0.6 + 0.8 * low)) ** steepness * 1.35;
  };
}

const styles: Readonly<Record<TerrainStyle, (shaping: Shaping, terrain: Terrain) => Shape>> = {
  hills(shaping) {
    const base = softly(shaping, 1);
    return (place) => Math.max(0, base(place)) ** 1.35 * 1.25;
  },
  plains(shaping) {
    const base = softly(shaping, 0.7);
    return (place) => base(place) * 0.6;
  },
  mountains: (shaping) => mountains(shaping, 1.5),
  alps: (shaping) => mountains(shaping, 1.25),
  canyon(shaping) {
    const { noise, sharpness } = shaping;
    const base = softly(shaping, 0.4, 3, 0.45);
    const wall = 0.05 + 0.12 * (1 - sharpness);
    return (place) => {
      const low = base(place);
      // Noise crosses 0 along winding lines, and its absolute value makes valleys of them. With
      // `low` 0.5 the floor lies at 0.375 and the plateau beyond the wall at 0.875.
      const course = Math.abs(noise.fbm(0.55 * place.x + 3.1, 0.55 * place.z - 1.7, 4, 0.5));
      return 0.25 + 0.25 * low + smoothstep(0, wall, course) * (0.45 + 0.1 * low);
    };
  },
  mesa(shaping) {
    const base = softly(shaping, 0.8);
    const wall = 0.58 - 0.04 * shaping.sharpness;
    return (place) => {
      const low = base(place);
      return 0.15 + 0.75 * smoothstep(0.52, wall, low) + 0.12 * low;
    };
  },
  dunes(shaping) {
    const { noise, sharpness } = shaping;
    const base = softly(shaping, 0.6, 3, 0.5);
    return (place) => {
      const { x, z } = place;
      const bend = noise.fbm(0.35 * x, 0.35 * z, 3, 0.5);
      const wave = Math.sin(2.2 * x + 3.5 * bend + 0.4 * z) * 0.5 + 0.5;
      // The higher the power, the narrower the crests and the wider the troughs between them.
      return wave ** (1.8 + 2 * sharpness) * (0.55 + 0.45 * base(place));
    };
  },
  island(shaping) {
    const base = softly(shaping, 1);
    return (place) => {
      const low = base(place);
      // The noise shifts the distance before the coast is cut, so the shore is no circle.
      const land = 1 - smoothstep(0.35, 0.95, fromMiddle(place) + 0.35 * (low - 0.5));
      return 1.1 * low * land - 0.28 * (1 - land);
    };
  },
  volcano({ noise, octaves, gain, sharpness }) {
    return (place) => {
      const { x, z } = place;
      const away = fromMiddle(place);
      const rough = noise.fbm(x, z, octaves, gain);
      // The gullies are multiplied by the cone and so fade out with it, while the pit is taken
      // away afterwards and leaves a rim around the middle.
      const cone = Math.max(0, 1 - smoothstep(0, 0.95, away + 0.06 * rough)) ** 1.7;
      const pit = 1 - smoothstep(0.06, 0.16, away);
      const gullies = 1 + 0.12 * noise.ridged(1.5 * x, 1.5 * z, 3, 0.5, sharpness);
      return cone * gullies - 0.32 * pit + 0.04 * rough;
    };
  },
  craters({ noise, octaves, gain }, { seed }) {
    const random = new SplitMix64(seed + 404);
    // The second remainder keeps negative seeds in range: -3 gives 2, and so 6 craters. The number
    // lies between 4 and 8.
    const craters = Array.from({ length: 4 + (((seed % 5) + 5) % 5) }, () => {
      const u = random.range(0.15, 0.85);
      const v = random.range(0.15, 0.85);
      return { u, v, radius: random.range(0.05, 0.18) };
    });
    return ({ u, v, x, z }) => {
      let height = 0.4 + 0.18 * noise.fbm(0.8 * x, 0.8 * z, octaves, gain);
      for (const crater of craters) {
        const { radius } = crater;
        const away = Math.hypot(u - crater.u, v - crater.v);
        // A bowl that ends at the radius, with a bell-shaped rim on its edge. For a radius of 0.1
        // the middle sinks by 0.24 and the edge rises by 0.12.
        if (away < radius) height -= (1 - (away / radius) ** 2) * 2.4 * radius;
        const rim = (away - radius) / (0.35 * radius);
        height += Math.exp(-rim * rim) * 1.2 * radius;
      }
      return height;
    };
  },
};

export const shapeOf = (terrain: Terrain, shaping: Shaping): Shape => styles[terrain.style](shaping, terrain);
