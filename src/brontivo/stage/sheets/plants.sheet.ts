/*
 * Draws a row of four for each plant preset, three that differ only in their seed and one with
 * raised sliders, then two patches of grass without and with flowers. Spacing and frame follow the
 * height of the plant, so small and large kinds fill their pictures alike. A tree of 4 metres
 * stands 5 metres from the next in a frame made for 4.32.
 */
import { plantPresets } from "../../model/plants/plant-meshes.ts";
import { defaultGrass, newSceneObject, type Plant } from "../../model/records/index.ts";
import { lineUp } from "./line-up.ts";

const growing = (greenery: Plant) => newSceneObject(greenery.kind, "bv.plant", "greenery", { greenery });

/** Every kind grown from three seeds, then with all sliders up */
export default [
  ...plantPresets.map((plant) =>
    lineUp(
      plant.kind,
      [
        ...[1, 2, 3].map((seed) => growing({ ...plant, seed })),
        growing({ ...plant, fullness: 1, spread: 1, flowers: 1, autumn: 0.8, trunkThickness: 1 }),
      ],
      {
        apart: plant.height * (plant.kind === "flowers" ? 2.6 : 1.25),
        tall: plant.height * 1.08,
        width: 770,
        height: 300,
      },
    ),
  ),
  lineUp(
    "grass",
    [0, 1].map((flowers) =>
      newSceneObject("Grass", "bv.grass", "greenery", {
        grassPatch: { ...defaultGrass(), radius: 2, flowers },
      }),
    ),
    { apart: 4.2, tall: 1.5, width: 770, height: 300 },
  ),
];
