/*
 * Builds 300 stones of one size, with roughness from 0 to 1, and checks that each is sound, fills
 * its size and has no holes.
 */
import { expect, test } from "vitest";
import { addStone, hewnShape } from "./hewn.ts";
import { MeshBuilder } from "./mesh-builder.ts";
import { vec3 } from "./vectors.ts";

test("stones of any roughness and seed are whole bodies that fill their size", () => {
  for (let seed = 0; seed < 300; seed++) {
    const mesh = new MeshBuilder();
    const size = vec3(1.5, 0.8, 1.2);
    addStone(mesh, hewnShape(size, (seed % 11) / 10, seed), { size });
    expect(mesh.isWellFormed).toBe(true);
    const { min, max } = mesh.bounds()!;
    // Stones stand on the ground, centred in x and z: hence half of 1.5 and of 1.2, but the whole
    // 0.8.
    for (const value of [max.x - 0.75, max.y - 0.8, min.y, min.z + 0.6])
      expect(Math.abs(value)).toBeLessThan(0.06);
    const edges = new Set<string>();
    const at = (index: number) =>
      Object.values(mesh.position(index))
        .map((value) => value.toFixed(4))
        .join();
    for (let i = 0; i < mesh.indices.n; i += 3)
      for (let side = 0; side < 3; side++) {
        const [a, b] = [at(mesh.indices.array[i + side]!), at(mesh.indices.array[i + ((side + 1) % 3)]!)];
        // In a closed surface each edge is run through once each way, so the pairs cancel out.
        if (a !== b && !edges.delete(`${b}>${a}`)) edges.add(`${a}>${b}`);
      }
    expect(edges.size).toBe(0);
  }
});
