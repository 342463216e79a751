import { newScene, newSceneObject } from "../../model/records/index.ts";
import { groundOptions } from "../../model/records/options.ts";
import { shot } from "./sample-scene.ts";

/** Every ground under a chair, as one sees it when one stands there */
export default groundOptions.map(({ value, label }) => {
  const made = newScene();
  const scene = {
    ...made,
    environment: { ...made.environment, ground: value, groundHex: "", timeOfDay: 16 },
    objects: [newSceneObject("Chair", "bv.starter.chair", "furniture")],
  };
  return shot(label, { scene, width: 520, height: 340, eye: [1.6, 1.6, 2.6], target: [0, 0.1, -0.4] });
});
