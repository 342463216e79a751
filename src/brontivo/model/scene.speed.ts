import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import {
  defaultCharacter,
  defaultPlant,
  defaultStructure,
  keyframeRecord,
  newScene,
  newSceneObject,
  type SceneDocument,
  trackRecord,
} from "./records/index.ts";
import { readScene, writeScene } from "./scene-file.ts";

/** Some 3 MB as text: 400 people, 800 plants and stones, 1,000 keys */
const scene: SceneDocument = {
  ...newScene("Speed"),
  objects: Array.from({ length: 1200 }, (_, place) => {
    if (place % 3 === 0)
      return newSceneObject(`Person ${place}`, "bv.character", "character", {
        character: defaultCharacter(),
      });
    return place % 3 === 1
      ? newSceneObject(`Tree ${place}`, "bv.plant.pine", "greenery", { greenery: defaultPlant("pine") })
      : newSceneObject(`Rock ${place}`, "bv.structure.rock", "terrain", {
          structure: defaultStructure("rock"),
        });
  }),
  animation: {
    duration: 20,
    loop: true,
    tracks: Array.from({ length: 100 }, () =>
      trackRecord.make({
        keys: Array.from({ length: 10 }, (_, time) => keyframeRecord.make({ time, transform: undefined })),
      }),
    ),
  },
};
const text = writeScene(scene);

export default [
  {
    name: `Brontivo: write ${(text.length / 1e6).toFixed(1)} MB of scene`,
    limit: 15,
    measure: () => medianTime(() => writeScene(scene)),
  },
  {
    name: "Brontivo: check a read scene, against parsing it",
    limit: () => medianTime(() => JSON.parse(text)),
    measure: () => {
      const parsed = JSON.parse(text);
      return medianTime(() => readScene(parsed));
    },
  },
] satisfies readonly Figure[];
