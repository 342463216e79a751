/*
 * Tests the land from its making to its colours: fixed heights for each style, wild settings,
 * rays, brushes, stored sculpting and painting. Most tests compare results with the field's own
 * sampling instead of fixed numbers; only the first pins the heights themselves.
 */
import { expect, test } from "vitest";
import { encodeHeightField } from "../height-field-blob.ts";
import { defaultTerrain, type Terrain, terrainOptions } from "../records/index.ts";
import { generateTerrain, withSculpting } from "./generate.ts";
import { HeightField } from "./height-field.ts";
import { meetGround } from "./meeting.ts";
import { paintTerrainTexture } from "./paint.ts";
import { type Dab, layerCells, sculptLayerOf, sculptTerrain } from "./sculpt.ts";

const styles = terrainOptions.map(({ value }) => value);

/** Houses stand on these heights: a change here moves the ground under all scenes that are kept. */
test("each style gives the same land for ever", () => {
  const heights = styles.map((style) => {
    // The coarse grid keeps this quick. Rounding to two decimals lets tiny floating-point
    // differences pass.
    const field = generateTerrain(defaultTerrain(style), 64);
    return [style, ...[0.3, 0.5, 0.8].map((u) => Number(field.sample(u, 0.6).toFixed(2)))];
  });
  expect(heights).toMatchInlineSnapshot(`
    [
      [
        "hills",
        4.62,
        5.15,
        7.18,
      ],
      [
        "mountains",
        12.94,
        16.52,
        6.48,
      ],
      [
        "alps",
        17.31,
        18.5,
        6.9,
      ],
      [
        "canyon",
        10.06,
        19.29,
        18.93,
      ],
      [
        "mesa",
        4.35,
        5.25,
        19.26,
      ],
      [
        "dunes",
        0.11,
        1.96,
        6.46,
      ],
      [
        "island",
        7.61,
        9.06,
        2.3,
      ],
      [
        "volcano",
        11.15,
        24.6,
        3.49,
      ],
      [
        "craters",
        4.25,
        3.3,
        3.75,
      ],
      [
        "plains",
        0.89,
        0.95,
        1.19,
      ],
    ]
  `);
});

test("numbers that no slider gives still make land, and soon", () => {
  const wild: Partial<Terrain> = {
    roughness: 10_000,
    detail: 7 / 6,
    sharpness: -3,
    terraces: 9,
    erosion: 50,
  };
  for (const style of styles) {
    // The 1000 cells asked for are cut to 256, hence 257² heights. Checking that they are finite
    // catches any NaN that a wild setting lets through.
    const { heights } = generateTerrain({ ...defaultTerrain(style), ...wild }, 1000);
    expect(heights.length).toBe(257 ** 2);
    expect(heights.every(Number.isFinite)).toBe(true);
  }
  expect(generateTerrain(defaultTerrain("hills"), 4).n).toBe(8);
});

test("a ray meets the ground where it lies, from above, from the side and straight down", () => {
  const field = generateTerrain(defaultTerrain("mountains"));
  for (const way of [
    { x: 0, y: -1, z: 0 },
    { x: 0.4, y: -0.8, z: 0.2 },
    { x: -0.3, y: -0.9, z: -0.4 },
  ]) {
    // Set back along the way, so that each ray passes over the middle of the land after 30 of its
    // lengths.
    const from = { x: -30 * way.x, y: 60, z: -30 * way.z };
    const times = meetGround(field, from, way)!;
    const [x, z] = [from.x + way.x * times, from.z + way.z * times];
    // The answer counts lengths of the way vector, not metres, as that vector needn't have length
    // 1.
    expect(from.y + way.y * times).toBeCloseTo(field.height(x, z)!, 3);
  }
  expect(meetGround(field, { x: 500, y: 5, z: 0 }, { x: 1, y: 0, z: 0 })).toBeUndefined();
  // Holds as long as the default side is below 82 metres, since the middle is at 0.
  expect(field.height(41, 0)).toBeUndefined();
});

const dab: Dab = { brush: "raise", x: 10, z: -20, radius: 4, strength: 0.5, level: 3, seed: 7 };
const flat = (_u: number, _v: number): number => 0;

test("brushes change the ground under them, and nothing else", () => {
  const side = layerCells + 1;
  // Index of the layer point nearest to the dab's centre: on a side of 80, x 10 is 0.625 of the
  // way across and z -20 is 0.25 of the way down.
  const middle = Math.round((-20 / 80 + 0.5) * layerCells) * side + Math.round((10 / 80 + 0.5) * layerCells);
  // Starts from an empty layer each time, so the result is what one dab alone adds.
  const after = (more: Partial<Dab>, heightAt = flat): Float32Array => {
    const layer = new Float32Array(side ** 2);
    sculptTerrain(layer, layerCells, 80, { ...dab, ...more }, heightAt);
    return layer;
  };
  expect(after({})[middle]).toBeCloseTo(0.5);
  expect(after({ brush: "lower" })[middle]).toBeCloseTo(-0.5);
  // At strength 0.5 one dab covers three quarters of the way from 0 to the level 3, which makes
  // 2.25.
  expect(after({ brush: "flatten" })[middle]).toBeCloseTo(3 * 0.75);
  // On an even slope the mean of the surroundings equals the middle, so smoothing leaves it alone.
  expect(after({ brush: "smooth" }, (u) => u * 10)[middle]).toBeCloseTo(0);
  expect(after({ strength: 1000 })[middle]).toBe(300);
  expect(after({ x: 400 }).some(Boolean)).toBe(false);
  // Even a brush much smaller than a cell must reach at least one point.
  expect(after({ radius: 0.01 }).filter(Boolean).length).toBeGreaterThan(0);
  const touched = [...after({})].flatMap((height, i) => (height ? [i] : []));
  expect(touched.length).toBeLessThan(150);
});

test("what was sculpted on another grid stays where it was, also under the next brush", () => {
  const coarse = new HeightField(32, 80);
  // The middle point of a grid with 33 points a row, so it lies at 0.5, 0.5.
  coarse.heights[16 * 33 + 16] = 5;
  const terrain = { ...defaultTerrain("plains"), sculpt: encodeHeightField(coarse.heights, 32) };
  const base = generateTerrain(terrain);
  const before = withSculpting(base, terrain);
  // Moves the coarse layer onto the brushes' grid, as the next stroke would find it.
  const layer = encodeHeightField(sculptLayerOf(terrain));
  const after = withSculpting(base, { ...terrain, sculpt: layer });
  expect(after.sample(0.5, 0.5) - base.sample(0.5, 0.5)).toBeCloseTo(5, 1);
  // The first two lie on the flanks of the peak, 0.32 of a coarse cell from its top, where about
  // 3.4 of the 5 remain; 0.7 lies where nothing was added.
  for (const u of [0.49, 0.51, 0.7]) expect(after.sample(u, 0.5)).toBeCloseTo(before.sample(u, 0.5), 1);
});

test("colours follow height and slope, and wet ground is darker", () => {
  const terrain = { ...defaultTerrain("alps"), size: 80 };
  const field = generateTerrain(terrain);
  const bytes = paintTerrainTexture(field, terrain, 128);
  const at = (index: number) => [bytes[index * 4]!, bytes[index * 4 + 1]!, bytes[index * 4 + 2]!];
  let peak = 0;
  for (let i = 0; i < 128 ** 2; i++) {
    // Takes the middle of the pixel, half a pixel in from its corner.
    const height = field.sample(((i % 128) + 0.5) / 128, (Math.floor(i / 128) + 0.5) / 128);
    const up = field.normalUV(((i % 128) + 0.5) / 128, (Math.floor(i / 128) + 0.5) / 128).y;
    // Keeps the last pixel that is both high and fairly level; steeper ground may be coloured
    // differently.
    if (up > 0.7 && height > 0.75 * terrain.height) peak = i;
  }
  expect(Math.min(...at(peak))).toBeGreaterThan(170);
  // A side of 8 is raised to 16, with four bytes a pixel.
  expect(paintTerrainTexture(field, terrain, 8).length).toBe(16 * 16 * 4);
  const wet = paintTerrainTexture(field, terrain, 128, 2);
  // Compares the green of the first pixel only.
  expect(wet[1]!).toBeLessThan(bytes[1]!);
});
