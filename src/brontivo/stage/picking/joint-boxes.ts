import {
  type Bone,
  Box3,
  type BufferGeometry,
  Matrix4,
  Ray,
  type Skeleton,
  type SkinnedMesh,
  Vector3,
} from "three";
import type { Meeting } from "../things/thing.ts";

const known = new WeakMap<BufferGeometry, readonly Box3[]>();

/** What hangs on each joint, as a box in its own space: ten thousand triangles of a skin need not be asked. */
function boxesOf({ geometry }: SkinnedMesh, { boneInverses }: Skeleton): readonly Box3[] {
  const before = known.get(geometry);
  if (before) return before;
  const boxes = boneInverses.map(() => new Box3());
  const places = geometry.getAttribute("position");
  const joints = geometry.getAttribute("skinIndex");
  const weights = geometry.getAttribute("skinWeight");
  const point = new Vector3();
  for (let i = 0; i < places.count; i++) {
    let most = 0;
    for (let k = 1; k < 4; k++) if (weights.getComponent(i, k) > weights.getComponent(i, most)) most = k;
    const joint = joints.getComponent(i, most);
    boxes[joint]!.expandByPoint(point.fromBufferAttribute(places, i).applyMatrix4(boneInverses[joint]!));
  }
  known.set(geometry, boxes);
  return boxes;
}

/** Adds all that hangs on the joints to a box, which lies in the space that `inward` leads to. */
export function boundSkin(skin: SkinnedMesh, inward: Matrix4, into: Box3): void {
  const way = new Matrix4();
  const own = new Box3();
  boxesOf(skin, skin.skeleton).forEach((box, joint) => {
    if (box.isEmpty()) return;
    const { matrixWorld } = skin.skeleton.bones[joint] as Bone;
    into.union(own.copy(box).applyMatrix4(way.multiplyMatrices(inward, matrixWorld)));
  });
}

/** Where a ray first meets people and animals, as they are posed */
export function meetSkins(ray: Ray, skins: readonly SkinnedMesh[]): Meeting | undefined {
  let nearest: Vector3 | undefined;
  let least = Number.POSITIVE_INFINITY;
  const own = new Ray();
  const inward = new Matrix4();
  const met = new Vector3();
  for (const skin of skins) {
    const { skeleton } = skin;
    boxesOf(skin, skeleton).forEach((box, joint) => {
      if (box.isEmpty()) return;
      const { matrixWorld } = skeleton.bones[joint] as Bone;
      own.copy(ray).applyMatrix4(inward.copy(matrixWorld).invert());
      if (!own.intersectBox(box, met)) return;
      const distance = met.applyMatrix4(matrixWorld).distanceTo(ray.origin);
      if (distance >= least) return;
      least = distance;
      nearest = met.clone();
    });
  }
  return nearest && { point: nearest, normal: ray.direction.clone().negate() };
}
