import { expect, test } from "vitest";
import { vec3 } from "../mesh/vectors.ts";
import { defaultGrass, defaultPlant } from "../records/index.ts";
import { scatterGrass, scatterGrassOnTerrain } from "./grass.ts";
import { plantMeshes, plantPresets } from "./plant-meshes.ts";

test.each(plantPresets.map((plant) => [plant.kind, plant] as const))("%s grows from its seed", (_, plant) => {
  const full = { ...plant, fullness: 1, flowers: 1, lean: 20 };
  for (const each of [plant, full])
    for (const { role, mesh } of plantMeshes(each, 0.5))
      expect([...mesh.positions, ...mesh.normals].every(Number.isFinite), role).toBe(true);
  expect(plantMeshes(plant)).toEqual(plantMeshes(plant));
  expect(plantMeshes({ ...plant, seed: 2 })).not.toEqual(plantMeshes(plant));
  const lowest = Math.min(
    ...plantMeshes(plant).map(({ mesh }) =>
      mesh.positions.reduce((low, y, i) => (i % 3 === 1 && y < low ? y : low), 9),
    ),
  );
  expect(lowest).toBeLessThan(0.02 * plant.height);
});

test("bare trees have no leaves, and thin cactuses one arm", () => {
  const roles = plantMeshes(defaultPlant("deadTree")).map(({ role }) => role);
  expect(roles).toEqual(["trunk"]);
  const arms = (fullness: number) => {
    const arm = plantMeshes({ ...defaultPlant("cactus"), fullness }).find(({ role }) => role === "leaf2")!;
    return Math.min(...arm.mesh.positions.filter((_, i) => i % 3 === 0)) < 0 ? 2 : 1;
  };
  expect([arms(0.2), arms(0.6)]).toEqual([1, 2]);
});

test("grass keeps to its budget, and gives up where nothing grows", () => {
  const blades = (density: number, budget: number) =>
    scatterGrass({ ...defaultGrass(), density }, budget).tip.triangleCount;
  // Where so few are drawn, each is a tuft of three.
  expect([blades(0.5, 0), blades(0, 100), blades(0.5, 100)]).toEqual([0, 0, 300]);
  let tries = 0;
  scatterGrassOnTerrain(50, 0.3, 0, 1, () => {
    tries++;
    return undefined;
  });
  expect(tries).toBe(150);
  expect(scatterGrassOnTerrain(50, 0.3, 0, 1, () => vec3()).tip.triangleCount).toBe(50);
});
