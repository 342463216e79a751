import { clamp } from "../../../base/maths.ts";
import { decodeHeightField } from "../height-field-blob.ts";
import { GradientNoise } from "../random/gradient-noise.ts";
import type { Terrain } from "../records/index.ts";
import { HeightField } from "./height-field.ts";

export type Brush = "raise" | "lower" | "smooth" | "flatten" | "roughen";

/** Cells a side of what the hand adds */
export const layerCells = 128;

/** Metres that the hand may add or take away */
const most = 300;

/** What the hand has added so far, in the resolution that brushes work on */
export function sculptLayerOf({ sculpt }: Pick<Terrain, "sculpt">): Float32Array<ArrayBuffer> {
  const layer = new Float32Array((layerCells + 1) ** 2);
  if (!sculpt) return layer;
  const kept = decodeHeightField(sculpt) as Float32Array<ArrayBuffer>;
  if (sculpt.resolution === layerCells) return kept;
  const field = new HeightField(sculpt.resolution, 1, kept);
  return layer.map((_, i) =>
    field.sample((i % (layerCells + 1)) / layerCells, Math.trunc(i / (layerCells + 1)) / layerCells),
  );
}

export interface Dab {
  readonly brush: Brush;
  /** The middle, in metres of the landscape's own */
  readonly x: number;
  readonly z: number;
  /** Metres */
  readonly radius: number;
  /** Metres at the middle; below 0 it does the opposite. */
  readonly strength: number;
  /** What "flatten" aims at */
  readonly level: number;
  readonly seed: number;
}

/** The rows and columns of the layer that a dab changed, both ends included */
export interface Touched {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

/** One touch of the brush on the layer, in place; `heightAt` tells how high the land is, from 0 to 1 along either side. */
export function sculptTerrain(
  layer: Float32Array,
  resolution: number,
  size: number,
  { brush, x, z, radius, strength, level, seed }: Dab,
  heightAt: (u: number, v: number) => number,
): Touched | undefined {
  const middleX = (x / size + 0.5) * resolution;
  const middleZ = (z / size + 0.5) * resolution;
  const reach = Math.max(1, (radius / size) * resolution);
  const left = Math.max(0, Math.trunc(middleX - reach));
  const right = Math.min(resolution, Math.trunc(middleX + reach) + 1);
  const top = Math.max(0, Math.trunc(middleZ - reach));
  const bottom = Math.min(resolution, Math.trunc(middleZ + reach) + 1);
  if (left > right || top > bottom) return undefined;
  const noise = brush === "roughen" ? new GradientNoise(seed) : null;
  const isBlending = brush === "smooth" || brush === "flatten";
  const cell = 1 / resolution;
  for (let row = top; row <= bottom; row++)
    for (let column = left; column <= right; column++) {
      const away = Math.hypot(column - middleX, row - middleZ) / reach;
      if (away >= 1) continue;
      const falloff = (1 - away * away) ** 2;
      const i = row * (resolution + 1) + column;
      let change = strength * falloff;
      if (brush === "lower") change = -change;
      else if (noise) change *= noise.noise(0.7 * column, 0.7 * row);
      else if (isBlending) {
        const [u, v] = [column * cell, row * cell];
        const aim =
          brush === "flatten"
            ? level
            : (heightAt(u - cell, v) +
                heightAt(u + cell, v) +
                heightAt(u, v - cell) +
                heightAt(u, v + cell)) /
              4;
        change = (aim - heightAt(u, v)) * Math.min(1, falloff * Math.min(1, 1.5 * strength));
      }
      layer[i] = clamp(layer[i]! + change, -most, most);
    }
  return { left, right, top, bottom };
}

/** One stroke of the hand: writes into the land as it lies there, and keeps what belongs into the record. */
export function beginStroke(field: HeightField, terrain: Terrain) {
  const layer = sculptLayerOf(terrain);
  const added = new HeightField(layerCells, field.size, layer);
  const { n, heights } = field;
  const base = heights.map(
    (height, i) => height - added.sample((i % (n + 1)) / n, Math.trunc(i / (n + 1)) / n),
  );
  return {
    layer,
    /** Gives the columns and rows of the field that changed. */
    dab(dab: Dab): Touched | undefined {
      const touched = sculptTerrain(layer, layerCells, field.size, dab, (u, v) => field.sample(u, v));
      if (!touched) return undefined;
      // Between two points of the layer the land follows both.
      const cell = (own: number, more: number) => clamp(Math.round(((own + more) / layerCells) * n), 0, n);
      const [left, right] = [cell(touched.left, -1), cell(touched.right, 1)];
      const [top, bottom] = [cell(touched.top, -1), cell(touched.bottom, 1)];
      for (let row = top; row <= bottom; row++)
        for (let column = left; column <= right; column++) {
          const i = row * (n + 1) + column;
          heights[i] = base[i]! + added.sample(column / n, row / n);
        }
      return { left, right, top, bottom };
    },
  };
}
