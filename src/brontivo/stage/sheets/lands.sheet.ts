/*
 * Draws two pictures of each terrain option, one from high above and one from the height of
 * somebody standing on the land. A height field is generated from the same terrain record that
 * goes into the scene, and viewOf searches it for the standing place with the best look at the
 * highest ground. That place gives the eye, the aim and the spot of the hiker, so field and drawn
 * land have to agree.
 */
import { characterPresets } from "../../model/catalogs/characters.ts";
import { generateTerrain } from "../../model/land/generate.ts";
import type { HeightField } from "../../model/land/height-field.ts";
import {
  defaultTerrain,
  newScene,
  newSceneObject,
  terrainOptions,
  type Vector,
  vec3,
} from "../../model/records/index.ts";
import { shot } from "./sample-scene.ts";

const hero = newSceneObject("Hero", "bv.character", "character", { character: characterPresets[0]! });

/** Where somebody walks and from where he is seen, with the highest place behind him and the sun on its side */
function viewOf(field: HeightField, size: number) {
  // A point for which the field has no height counts as 0, so the sums below stay numbers.
  const on = (x: number, z: number): number => field.height(x, z) ?? 0;
  // Forty middles of equal cells, from -0.4095 to 0.4095 of the size, so the outer rim is left
  // out.
  const steps = Array.from({ length: 40 }, (_, i) => ((i + 0.5) / 40 - 0.5) * 0.84 * size);
  const places = steps.flatMap((z) => steps.map((x) => vec3(x, on(x, z), z)));
  const top = places.reduce((one, other) => (other.y > one.y ? other : one));
  // Drops places too near the top to look at it: on land of size 100, those within 20. The far
  // corner of the grid lies beyond that wherever the top is, so the reduce at the end finds at
  // least one view.
  const below = places.filter(({ x, z }) => Math.hypot(x - top.x, z - top.z) > 0.2 * size);
  const views = below.map((place) => {
    const [x, z] = [top.x - place.x, top.z - place.z];
    const away = Math.max(1, Math.hypot(x, z));
    const eye = vec3(place.x, place.y + 1.8, place.z);
    // Goes along the unit direction to the top, then sideways, and takes the height from the field
    // there. With the top straight along x, ahead(7, 1.5) lies 7 further in x and 1.5 further in
    // z.
    const ahead = (metres: number, aside: number): Vector => {
      const at = [
        place.x + (x * metres - z * aside) / away,
        place.z + (z * metres + x * aside) / away,
      ] as const;
      return vec3(at[0], on(...at), at[1]);
    };
    const walker = ahead(7, 1.5);
    // Nothing may stand between both, nor much higher or lower ground.
    const rough = [2, 3, 4, 5, 6, 7, 8, 10].map((metres) =>
      Math.abs(ahead(metres, 0.2 * metres).y - place.y),
    );
    const rise = top.y - place.y;
    // A top towards positive x earns up to 0.3, and a place at height 0 earns 4 for its rise. The
    // largest step on the way costs its own metres. A climb above one in two costs 20 times the
    // excess, so 0.6 costs 2.
    const score =
      0.3 * (x / away) + (4 * rise) / top.y - Math.max(...rough) - Math.max(0, rise / away - 0.5) * 20;
    // Aims above eye height, but by no more than 0.12 of the distance. With a rise of 30 over 100
    // metres that is 12 instead of 18, so the foreground with the walker stays in the picture.
    const target = vec3(top.x, eye.y + Math.min(0.6 * rise, 0.12 * away), top.z);
    return { eye, walker, target, score };
  });
  return views.reduce((one, other) => (other.score > one.score ? other : one));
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
  const { eye, target, walker } = viewOf(field, size);
  const hiker = { ...hero, transform: { ...hero.transform, position: walker } };
  return [
    shot(`${label}, from above`, {
      scene,
      eye: [-0.5 * size, 1.1 * height + 0.32 * size, 0.72 * size],
      target: [0, 0.1 * height, 0],
    }),
    shot(`${label}, by a walker`, {
      scene: { ...scene, objects: [land, hiker] },
      eye: [eye.x, eye.y, eye.z],
      target: [target.x, target.y, target.z],
    }),
  ];
});
