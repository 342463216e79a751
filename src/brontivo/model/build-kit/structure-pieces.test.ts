import { expect, test } from "vitest";
import { vec3 } from "../mesh/vectors.ts";
import type { MeshPiece } from "../mesh-piece.ts";
import { SplitMix64 } from "../random/split-mix.ts";
import { defaultStructure, defaultWalkway, type Structure, structureOptions } from "../records/index.ts";
import { structurePieces } from "./structure-pieces.ts";
import { resampleWalkway, walkwayPieces } from "./walkways.ts";

function sizeOf(pieces: readonly MeshPiece[]): { low: number[]; high: number[] } {
  const low = [Infinity, Infinity, Infinity];
  const high = [-Infinity, -Infinity, -Infinity];
  for (const { mesh } of pieces)
    mesh.positions.forEach((value, i) => {
      low[i % 3] = Math.min(low[i % 3]!, value);
      high[i % 3] = Math.max(high[i % 3]!, value);
    });
  return { low, high };
}

const build = (kind: Structure["kind"], patch: Partial<Structure> = {}, detail = 1) =>
  structurePieces({ ...defaultStructure(kind), ...patch }, detail);

test.each<[Structure["kind"], Partial<Structure>, number, number, number]>([
  ["column", {}, 0.9, 4, 0.9],
  ["arch", { archShape: "flat" }, 3.53, 3.72, 0.784],
  ["colonnade", {}, 11.62, 4, 2.1],
  ["stairs", { railings: false }, 2.02, 2, 3.21],
  ["wall", { wallStyle: "plain" }, 6.1, 3, 0.62],
  ["wall", { wallStyle: "battlement" }, 6.1, 3.86, 0.66],
  ["tower", {}, 5.19, 16.26, 5.19],
  ["bridge", {}, 12, 4.4, 3],
  ["bridge", { height: 0.3 }, 12, 1.2, 3],
  ["rock", {}, 1.6, 1.1, 1.3],
])("a %s %o is as large as stored scenes expect", (kind, patch, ...size) => {
  const { low, high } = sizeOf(build(kind, patch));
  for (const [axis, expected] of size.entries())
    expect(high[axis]! - low[axis]!, `axis ${axis}`).toBeCloseTo(expected, 1);
  expect(low[1]).toBeGreaterThan(-0.001);
});

test("whatever the sliders say gives sound meshes on the ground, and the same ones again", () => {
  const random = new SplitMix64(8);
  const pick = <Value>(...values: Value[]) => values[Math.floor(random.unit() * values.length)]!;
  for (let i = 0; i < 60; i++) {
    const patch: Partial<Structure> = {
      width: pick(0.1, 1, 6, 30, 200),
      height: pick(0.1, 0.5, 3, 20),
      depth: pick(0.05, 0.5, 4),
      radius: pick(0.03, 0.3, 3),
      count: pick(1, 3, 40),
      ruin: pick(0, 0.04, 0.5, 1),
      roughness: random.unit(),
      turns: pick(0.25, 6),
      archShape: pick("round", "pointed", "flat"),
      columnStyle: pick("fluted", "square", "plain", "twisted"),
      wallStyle: pick("blocks", "battlement", "plain"),
      seed: i - 40,
    };
    const kind = structureOptions[i % structureOptions.length]!.value;
    const detail = pick(1, 0.55, 0.2);
    const pieces = build(kind, patch, detail);
    const text = `${kind} ${JSON.stringify(patch)}`;
    for (const { mesh } of pieces) {
      expect(mesh.positions.every(Number.isFinite) && mesh.normals.every(Number.isFinite), text).toBe(true);
      expect(
        mesh.indices.every((index) => index < mesh.shades.length),
        text,
      ).toBe(true);
    }
    expect(pieces, text).toEqual(build(kind, patch, detail));
  }
});

test("a long high wall has stones up to its top, and loses them from there as it falls to ruin", () => {
  const topOf = (ruin: number) => {
    const { mesh } = build("wall", { width: 30, height: 6, ruin })[0]!;
    const middle = mesh.positions.filter((_, i) => i % 3 === 1 && Math.abs(mesh.positions[i - 1]!) < 1);
    return Math.max(...middle);
  };
  expect(topOf(0)).toBeGreaterThan(5.9);
  expect(topOf(1)).toBeLessThan(5);
  // Nothing else stands where the stones have gone.
  const { high } = sizeOf(build("wall", { ruin: 1, width: 6 }).filter(({ role }) => role === "trim"));
  expect(high[1]).toBeLessThan(3);
});

test("a column too low for a shaft ends with its foot", () => {
  expect(sizeOf(build("column", { height: 0.29 })).high[1]).toBeCloseTo(0.144, 3);
  expect(sizeOf(build("column", { height: 0.5 })).high[1]).toBeCloseTo(0.5, 2);
});

test("stations of a path are measured across its corners", () => {
  const path = [vec3(), vec3(0.5, 0, 0), vec3(0.5, 0, 0.5)];
  const stations = resampleWalkway({ path }, 0.6);
  expect(stations.map(({ p }) => [p.x, Number(p.z.toFixed(3))])).toEqual([
    [0, 0],
    [0.5, 0.1],
    [0.5, 0.5],
  ]);
  expect(resampleWalkway({ path: [vec3(1, 1, 1)] }, 0.5)).toEqual([]);
  expect(resampleWalkway({ path: [vec3(), vec3()] }, 0.5)).toHaveLength(1);
  const planks = { ...defaultWalkway("planks"), path: [vec3(), vec3(0, 0, 3)] };
  expect(sizeOf(walkwayPieces(planks)).high[1]).toBeCloseTo(0.25, 3);
  expect(sizeOf(walkwayPieces({ ...planks, railings: true })).high[1]).toBeCloseTo(1.13, 2);
  expect(walkwayPieces({ ...planks, style: "dirt", railings: true }).map(({ role }) => role)).toEqual([
    "main",
  ]);
});
