import { clamp, smoothstep } from "../../../base/maths.ts";
import { hexToVec3, type Vector } from "../mesh/vectors.ts";
import { GradientNoise } from "../random/gradient-noise.ts";
import type { Terrain } from "../records/index.ts";
import type { HeightField } from "./height-field.ts";

/**
 * The colours of a landscape as bytes, four a pixel, in the order of the field's rows: grass, earth on slopes, rock
 * where it is steep, sand below, snow above. `waterLevel` is that of the water over it, in its own metres.
 */
export function paintTerrainTexture(
  field: HeightField,
  terrain: Terrain,
  pixels: number,
  waterLevel?: number,
): Uint8ClampedArray<ArrayBuffer> {
  const side = clamp(Math.trunc(pixels), 16, 2048);
  return paintPart(field, terrain, side, { left: 0, right: side, top: 0, bottom: side }, waterLevel);
}

/** Columns and rows of pixels; those at `right` and `bottom` no longer belong to it. */
export interface Patch {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

export function paintPart(
  field: HeightField,
  terrain: Terrain,
  side: number,
  { left, right, top, bottom }: Patch,
  waterLevel?: number,
): Uint8ClampedArray<ArrayBuffer> {
  const bytes = new Uint8ClampedArray((right - left) * (bottom - top) * 4);
  const { size, snowLine, sandLine } = terrain;
  const [grass, dirt, rock, snow, sand] = [
    terrain.grassHex,
    terrain.dirtHex,
    terrain.rockHex,
    terrain.snowHex,
    terrain.sandHex,
  ].map(hexToVec3) as [Vector, Vector, Vector, Vector, Vector];
  const noise = new GradientNoise(terrain.seed + 55);
  const height = Math.max(0.5, terrain.height);
  const steep = 0.34 - 0.26 * terrain.rockAmount;
  const shore = sandLine + Math.max(0, waterLevel ?? 0) / height;
  const hollow = 3 / side;
  // Numbers in variables that a function shares with its maker are slow to write.
  const mixed = new Float64Array(3);
  const lay = (colour: Vector, brightness: number, amount: number): void => {
    mixed[0]! += (colour.x * brightness - mixed[0]!) * amount;
    mixed[1]! += (colour.y * brightness - mixed[1]!) * amount;
    mixed[2]! += (colour.z * brightness - mixed[2]!) * amount;
  };
  for (let row = top, at = 0; row < bottom; row++) {
    const v = (row + 0.5) / side;
    for (let column = left; column < right; column++, at += 4) {
      const u = (column + 0.5) / side;
      const here = field.sample(u, v);
      const slope = 1 - upness(field, u, v);
      const patches = noise.fbm(0.18 * u * size, 0.18 * v * size, 3, 0.5);
      const grain = noise.noise(1.3 * u * size, 1.3 * v * size);
      const part = here / height;
      lay(grass, 1 + 0.22 * patches, 1);
      const bare = Math.max(
        smoothstep(0.45 * steep, 0.9 * steep, slope),
        0.55 * smoothstep(0.35, 0.6, patches),
      );
      lay(dirt, 1 + 0.1 * grain, bare);
      lay(rock, 1 + 0.18 * grain + 0.1 * patches, smoothstep(steep, steep + 0.12, slope + 0.03 * grain));
      if (sandLine > 0) {
        const low = 1 - smoothstep(shore - 0.02, shore + 0.02, part + 0.015 * patches);
        lay(sand, 1 + 0.06 * grain, low * (1 - smoothstep(0.25, 0.45, slope)));
      }
      if (snowLine < 1.02) {
        const high = smoothstep(snowLine - 0.03, snowLine + 0.04, part + 0.06 * patches);
        lay(snow, 1 + 0.03 * grain, high * (1 - smoothstep(0.35, 0.55, slope)));
      }
      let light = 255;
      if (waterLevel !== undefined && here < waterLevel + 0.15)
        light *= 0.62 + 0.38 * smoothstep(waterLevel - 1.5, waterLevel + 0.15, here);
      const around =
        (field.sample(u - hollow, v) +
          field.sample(u + hollow, v) +
          field.sample(u, v - hollow) +
          field.sample(u, v + hollow)) /
        4;
      light *= 1 - 0.35 * clamp(0.6 * (around - here), 0, 1);
      bytes[at] = mixed[0]! * light;
      bytes[at + 1] = mixed[1]! * light;
      bytes[at + 2] = mixed[2]! * light;
      bytes[at + 3] = 255;
    }
  }
  return bytes;
}

/** How much the ground looks upwards, without making a vector for each pixel */
function upness(field: HeightField, u: number, v: number): number {
  const step = 1 / field.n;
  const x = field.sample(u - step, v) - field.sample(u + step, v);
  const z = field.sample(u, v - step) - field.sample(u, v + step);
  const y = 2 * field.cell;
  return y / Math.sqrt(x * x + y * y + z * z);
}
