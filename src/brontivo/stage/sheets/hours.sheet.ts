/*
 * Shows one clearing at six hours from morning to night.
 */
import { clearing, shot } from "./sample-scene.ts";

export default [7, 12, 17, 18, 18.8, 23].map((timeOfDay) =>
  shot(`${timeOfDay} h`, { scene: clearing({ timeOfDay }) }),
);
