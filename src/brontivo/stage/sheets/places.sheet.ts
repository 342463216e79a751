/*
 * Applies each starter set after the first option to a new scene and draws it from the set's own
 * view, whose orbit orbitEye turns into an eye position.
 */
import { applyStarterSet } from "../../model/operations/apply-starter-set.ts";
import { newScene, starterSetOptions } from "../../model/records/index.ts";
import { starterSetView } from "../../model/sets/starter-sets.ts";
import { orbitEye } from "../orbit.ts";
import { shot } from "./sample-scene.ts";

/** The starter sets as they open */
export default starterSetOptions.slice(1).map(({ value, label }) => {
  // Each of these options needs a view: one without would throw here and stop the whole list from
  // being built.
  const view = starterSetView(value)!;
  const scene = applyStarterSet(newScene(label), value, true);
  return shot(label, { scene, eye: orbitEye(view), target: view.target });
});
