/*
 * Scatters a patch of grass and gives its three meshes their colours. Pointing at grass doesn't
 * test the blades: a box around the patch answers instead, with the spot where the ray leaves it.
 * Anything standing among the blades is thus nearer along the ray than the grass itself.
 */
import { Box3, type Object3D, type Ray, Vector3 } from "three";
import { type GrassBlades, scatterGrass } from "../../../model/plants/grass.ts";
import type { GrassSettings } from "../../../model/records/index.ts";
import { colourSurface } from "../../surface/surface.ts";
import type { Part } from "../shape.ts";
import { solidThing } from "../solid.ts";
import type { Kind, Meeting, Thing, Workshop } from "../thing.ts";

/** Blades, their tips and the flowers among them */
export const grassParts = (
  { base, tip, flowers }: GrassBlades,
  ...hexes: readonly [base: string, tip: string, flowers: string]
): Part[] =>
  [base, tip, flowers].map((mesh, index) => ({
    mesh: mesh.data(),
    surface: { ...colourSurface(hexes[index]!), roughness: 0.9 },
  }));

/** Where a ray leaves the patch again: all that stands in the grass comes first. Blades are too many to be asked. */
function leaveBox(ray: Ray, box: Box3, root: Object3D): Meeting | undefined {
  // In the patch's own space the box stays square to the axes, however the patch is turned. The
  // clones keep the caller's ray and the root's matrix as they were.
  const back = ray.clone().applyMatrix4(root.matrixWorld.clone().invert());
  // The ray starts again 1000 units further on and looks back, so the first side it hits is the
  // one where the original ray leaves.
  back.at(1000, back.origin);
  back.direction.negate();
  const point = back.intersectBox(box, new Vector3());
  if (!point) return undefined;
  const isGround = point.y < 0.001;
  point.applyMatrix4(root.matrixWorld);
  // The way out lies behind the start, so the whole box does too. A ray that starts inside the box
  // still meets the grass.
  if (point.clone().sub(ray.origin).dot(ray.direction) < 0) return undefined;
  return { point, normal: isGround ? new Vector3(0, 1, 0) : ray.direction.clone().negate() };
}

export function buildGrass(patch: GrassSettings, workshop: Workshop): Thing {
  const budget = workshop.quality.grassBudget;
  const make = () => grassParts(scatterGrass(patch, budget), patch.colorHex, patch.tipHex, patch.flowerHex);
  // The budget is in the name because it changes what is scattered, though the record stays the
  // same.
  return solidThing(workshop, `grass ${budget} ${JSON.stringify(patch)}`, make, false);
}

export const grassKind: Kind<"grassPatch"> = {
  key: (patch) => JSON.stringify(patch),
  build(patch, _object, _scene, workshop) {
    const thing = buildGrass(patch, workshop);
    const { radius, height } = patch;
    const box = new Box3(new Vector3(-radius, 0, -radius), new Vector3(radius, height, radius));
    return { ...thing, meet: (ray) => leaveBox(ray, box, thing.root) };
  },
};
