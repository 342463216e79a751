/*
 * Measures how long it takes to write a large scene as text and to check the same scene once it is
 * parsed. Scene and text are built when the module loads, outside both timings, and both figures
 * work on that same content so that they can be compared.
 */
import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { encodeHeightField } from "./height-field-blob.ts";
import {
  defaultCharacter,
  defaultPlant,
  defaultStructure,
  defaultTerrain,
  identityTransform,
  keyframeRecord,
  modelPartRecord,
  modelRecord,
  newScene,
  newSceneObject,
  type SceneDocument,
  trackRecord,
} from "./records/index.ts";
import { readScene, writeScene } from "./scene-file.ts";

/**
 * The list gives the order in which the 900 things take their kinds, 300 of each. Its names must
 * also be keys of kinds and field names of a scene object, as they serve as both below.
 */
const shapes = ["character", "greenery", "structure"] as const;
/**
 * One record of each kind serves all its things. The text doesn't shrink for that, since JSON
 * writes a shared value out in full wherever it occurs.
 */
const kinds = {
  character: defaultCharacter(),
  greenery: defaultPlant("pine"),
  structure: defaultStructure("rock"),
};

/** A ball of 24 × 24 faces that somebody has edited */
const editMesh = {
  positions: Array.from({ length: 25 * 25 * 3 }, (_, place) => Math.round(Math.sin(place) * 1e5) / 1e5),
  faceSizes: Array.from({ length: 24 * 24 }, () => 4),
  faceIndices: Array.from({ length: 24 * 24 * 4 }, (_, place) => (place * 7) % 625),
  smooth: true,
};

/** Some 3 MB as text: 900 people, trees and stones, 5 sculpted landscapes, 20 edited models and 1,000 keys */
const scene: SceneDocument = {
  ...newScene("Speed"),
  objects: [
    ...Array.from({ length: 900 }, (_, place) => {
      const shape = shapes[place % 3]!;
      return newSceneObject(`Thing ${place}`, "bv.thing", "prop", { [shape]: kinds[shape] });
    }),
    ...Array.from({ length: 5 }, () =>
      newSceneObject("Land", "bv.terrain", "terrain", {
        terrain: {
          ...defaultTerrain("hills"),
          sculpt: encodeHeightField(new Float32Array(129 ** 2).fill(1)),
        },
      }),
    ),
  ],
  models: Array.from({ length: 20 }, () => modelRecord.make({ parts: [modelPartRecord.make({ editMesh })] })),
  animation: {
    duration: 20,
    loop: true,
    tracks: Array.from({ length: 100 }, () =>
      trackRecord.make({
        keys: Array.from({ length: 10 }, (_, time) =>
          keyframeRecord.make({ time, transform: identityTransform() }),
        ),
      }),
    ),
  },
};
/**
 * Needed ahead of the figures: its length goes into a name, and the second figure parses it.
 */
const text = writeScene(scene);

export default [
  {
    name: `Brontivo: write ${(text.length / 1e6).toFixed(1)} MB of scene`,
    limit: 15,
    measure: () => medianTime(() => writeScene(scene), 40),
  },
  {
    // As long as parsing takes at most; the built page needs about the same for both.
    name: "Brontivo: check the same scene after parsing",
    limit: 20,
    measure: () => {
      // Parsing stays outside the timed function, so only the check is measured. Every run reads
      // this one value.
      const parsed = JSON.parse(text);
      return medianTime(() => readScene(parsed), 40);
    },
  },
] satisfies readonly Figure[];
