import { Ray, Vector3 } from "three";
import { type Figure, medianTime } from "../../../../tests/bench/figure.ts";
import { characterPresets } from "../../model/catalogs/characters.ts";
import {
  defaultGrass,
  defaultTerrain,
  newScene,
  newSceneObject,
  type SceneObject,
  vec3,
} from "../../model/records/index.ts";
import { qualityForStep, qualityTiers } from "../quality/tiers.ts";
import { Stage } from "../stage.ts";
import { hitsAlong } from "./hits.ts";

/** Twenty people in a row, one behind the other, on a hill with high grass */
const objects: SceneObject[] = [
  newSceneObject("Hill", "bv.terrain", "terrain", { terrain: defaultTerrain("hills") }),
  newSceneObject("Grass", "bv.grass", "greenery", {
    grassPatch: { ...defaultGrass(), radius: 20, density: 1 },
  }),
  ...Array.from({ length: 20 }, (_, place) => {
    const character = characterPresets[place % characterPresets.length]!;
    const person = newSceneObject(character.name, "bv.character", "character", { character });
    return { ...person, transform: { ...person.transform, position: vec3(0, 0, -place) } };
  }),
];

export default [
  {
    name: "Brontivo: find what is under the pointer among grass and people",
    limit: 5,
    async measure() {
      const stage = new Stage({
        canvas: new OffscreenCanvas(4, 4),
        tier: "ultra",
        assetURL: () => "",
        changed: () => {},
      });
      stage.setQuality(qualityForStep(qualityTiers.ultra, 0, 1));
      stage.show({ ...newScene(), objects });
      await stage.complete();
      const ray = new Ray(new Vector3(0, 1.2, 6), new Vector3(0, -0.02, -1).normalize());
      const met = hitsAlong(ray, stage.cast.values()).length;
      if (met < 20) throw new Error(`Only ${met} things were met.`);
      const time = await medianTime(() => hitsAlong(ray, stage.cast.values()), 40);
      stage.dispose();
      return time;
    },
  },
] satisfies readonly Figure[];
