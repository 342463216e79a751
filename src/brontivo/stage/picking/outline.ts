import { Box3, Matrix4, Mesh, type Object3D, SkinnedMesh, Vector3 } from "three";
import type { Vector } from "../../model/records/index.ts";
import { boundSkin } from "./joint-boxes.ts";

/**
 * The eight corners of the box around a thing, turned as the thing is: bit 1 of the place means right, 2 top and 4
 * front. Nothing for what has no shape.
 */
export function outlineOf(root: Object3D): readonly Vector[] | undefined {
  const box = new Box3();
  const inward = new Matrix4().copy(root.matrixWorld).invert();
  const own = new Box3();
  const way = new Matrix4();
  root.traverseVisible((node) => {
    if (node instanceof SkinnedMesh) return boundSkin(node, inward, box);
    if (!(node instanceof Mesh)) return;
    const bounds = node.geometry.boundingBox;
    // In one step: a box that is turned there and back again grows each time.
    if (bounds) box.union(own.copy(bounds).applyMatrix4(way.multiplyMatrices(inward, node.matrixWorld)));
  });
  if (box.isEmpty()) return undefined;
  return Array.from({ length: 8 }, (_, corner) =>
    new Vector3(
      corner & 1 ? box.max.x : box.min.x,
      corner & 2 ? box.max.y : box.min.y,
      corner & 4 ? box.max.z : box.min.z,
    ).applyMatrix4(root.matrixWorld),
  );
}
