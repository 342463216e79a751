import { clamp, lerp, smoothstep } from "../../../base/maths.ts";
import { decodeHeightField } from "../height-field-blob.ts";
import { GradientNoise } from "../random/gradient-noise.ts";
import type { Terrain } from "../records/index.ts";
import { erode } from "./erosion.ts";
import { fieldCells, HeightField } from "./height-field.ts";
import { shapeOf } from "./styles.ts";

/** The land as the seed made it, without what the hand added: houses stand on it, so the same record gives the same. */
export function generateTerrain(terrain: Terrain, resolution = fieldCells): HeightField {
  const n = clamp(Math.trunc(resolution), 8, fieldCells);
  const field = new HeightField(n, terrain.size, raiseRows(terrain, n, 0, n));
  wearDown(field, terrain);
  return field;
}

/** The heights of some rows before rain has run over them; both ends are included. */
export function raiseRows(terrain: Terrain, n: number, first: number, last: number) {
  const { size, height } = terrain;
  // A file may say anything: a roughness of 10,000 would take for ever.
  const [detail, roughness, sharpness] = [
    share(terrain.detail),
    share(terrain.roughness),
    share(terrain.sharpness),
  ];
  const terraces = share(terrain.terraces);
  const hill = (70 - 60 * detail) * clamp(size / 80, 0.35, 1.4);
  const shape = shapeOf(terrain, {
    noise: new GradientNoise(terrain.seed),
    octaves: 3 + Math.round(4 * roughness),
    gain: 0.32 + 0.28 * roughness,
    sharpness,
  });
  const isBlended = terrain.edge === "blend" && terrain.style !== "island";
  const heights = new Float32Array((last - first + 1) * (n + 1));
  for (let row = first, i = 0; row <= last; row++) {
    const v = row / n;
    const z = ((v - 0.5) * size) / hill + 0.1 * terrain.offsetZ;
    for (let column = 0; column <= n; column++, i++) {
      const u = column / n;
      const x = ((u - 0.5) * size) / hill + 0.1 * terrain.offsetX;
      let part = shape({ u, v, x, z });
      if (terraces > 0.01) part = onTerraces(part, terraces);
      if (isBlended) part *= smoothstep(0, 0.4, 2 * Math.min(u, 1 - u, v, 1 - v));
      heights[i] = part * height;
    }
  }
  return heights;
}

export function wearDown(field: HeightField, { erosion, height, seed }: Terrain): void {
  if (erosion > 0.01 && height > 0.1) erode(field, share(erosion), seed);
}

const share = (value: number): number => clamp(value, 0, 1);

function onTerraces(part: number, amount: number): number {
  const steps = 3 + 9 * amount;
  const step = part * steps;
  const level = (Math.floor(step) + smoothstep(0.35, 0.65, step - Math.floor(step))) / steps;
  return lerp(part, level, Math.min(1, 1.4 * amount));
}

/** Lays what the hand added onto the field; heights that don't fit their resolution are left out. */
export function addSculptLayer(layer: Float32Array, resolution: number, field: HeightField): void {
  if (layer.length !== (resolution + 1) ** 2) return;
  const added = new HeightField(resolution, field.size, layer as Float32Array<ArrayBuffer>);
  const { n, heights } = field;
  for (let row = 0, i = 0; row <= n; row++)
    for (let column = 0; column <= n; column++, i++) heights[i]! += added.sample(column / n, row / n);
}

/** The land as it lies there: what the seed made, and what the hand added */
export function withSculpting(base: HeightField, { sculpt }: Terrain): HeightField {
  const field = base.copy();
  if (sculpt) addSculptLayer(decodeHeightField(sculpt), sculpt.resolution, field);
  return field;
}
