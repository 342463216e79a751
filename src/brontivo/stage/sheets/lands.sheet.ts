import { characterPresets } from "../../model/catalogs/characters.ts";
import { generateTerrain } from "../../model/land/generate.ts";
import type { HeightField } from "../../model/land/height-field.ts";
import { defaultTerrain, newScene, newSceneObject, terrainOptions, vec3 } from "../../model/records/index.ts";
import { shot } from "./sample-scene.ts";

const hero = newSceneObject("Hero", "bv.character", "character", { character: characterPresets[0]! });

/** A level place from which the highest one is seen, both as parts of the side */
function viewOf(field: HeightField): readonly [x: number, z: number, toX: number, toZ: number] {
  let [from, to] = [
    [0, 0.4],
    [0, 0],
  ];
  let [best, top] = [-Infinity, -Infinity];
  for (let i = 0; i < 900; i++) {
    const [u, v] = [0.12 + (0.76 * (i % 30)) / 29, 0.12 + (0.76 * Math.floor(i / 30)) / 29];
    const y = field.sample(u, v);
    if (y > top) {
      top = y;
      to = [u - 0.5, v - 0.5];
    }
    const level = field.normalUV(u, v).y * 60 - y - 12 * Math.abs(Math.hypot(u - 0.5, v - 0.5) - 0.3);
    if (v > 0.5 && level > best) {
      best = level;
      from = [u - 0.5, v - 0.5];
    }
  }
  return [from[0]!, from[1]!, to[0]!, to[1]!];
}

/** Each landscape from above, and as somebody sees it who walks there */
export default terrainOptions.flatMap(({ value, label }) => {
  const made = newScene(label);
  const terrain = {
    ...defaultTerrain(value),
    seed: 7,
    grass: value === "hills" || value === "plains" ? 0.6 : 0,
  };
  const land = newSceneObject(label, "bv.terrain", "terrain", { terrain });
  const scene = {
    ...made,
    environment: { ...made.environment, timeOfDay: 16.5, vignette: 0 },
    objects: [land],
  };
  const { size, height } = terrain;
  const field = generateTerrain(terrain);
  const on = (x: number, z: number): number => field.height(x * size, z * size) ?? 0;
  const [x, z, toX, toZ] = viewOf(field);
  const ahead = Math.hypot(toX - x, toZ - z) * size;
  const [hx, hz] = [x + ((toX - x) * 7) / ahead + 1.5 / size, z + ((toZ - z) * 7) / ahead];
  const walker = {
    ...hero,
    transform: { ...hero.transform, position: vec3(hx * size, on(hx, hz), hz * size) },
  };
  return [
    shot(`${label}, from above`, {
      scene,
      eye: [-0.5 * size, 1.1 * height + 0.32 * size, 0.72 * size],
      target: [0, 0.1 * height, 0],
    }),
    shot(`${label}, by a walker`, {
      scene: { ...scene, objects: [land, walker] },
      eye: [x * size, on(x, z) + 1.8, z * size],
      target: [toX * size, Math.max(on(x, z) + 1.8, on(toX, toZ) * 0.6), toZ * size],
    }),
  ];
});
