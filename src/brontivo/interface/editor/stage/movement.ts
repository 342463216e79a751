import { AffineFrame } from "../../../model/mesh/frame.ts";
import { anglesOf } from "../../../model/mesh/turning.ts";
import { add, mul, origin, sub, type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import type { SceneTransform } from "../../../model/records/index.ts";
import { rounded } from "./landing.ts";

/** Sizes count as grown alike while they differ by less than this part. */
const alike = 1e-3;

/**
 * What happened to one thing between two of its transforms, to be done to others as well: they turn and grow about it.
 * Anchors are the places that positions are measured from.
 */
export function movement(
  from: SceneTransform,
  to: SceneTransform,
  anchor: Vector = origin,
): (other: SceneTransform, otherAnchor?: Vector) => SceneTransform {
  const [x, y, z] = [to.scale.x / from.scale.x, to.scale.y / from.scale.y, to.scale.z / from.scale.z];
  const growth = Math.abs(x / y - 1) < alike && Math.abs(z / y - 1) < alike ? y : 1;
  const [pivot, place] = [add(from.position, anchor), add(to.position, anchor)];
  const { rotation } = to;
  const hasTurned = (["x", "y", "z"] as const).some((axis) => rotation[axis] !== from.rotation[axis]);
  const back = hasTurned ? AffineFrame.make(origin, from.rotation).inverse() : undefined;
  const turn = back ? AffineFrame.make(origin, rotation).concat(back) : AffineFrame.identity;
  return (other, otherAnchor = origin) => {
    const away = sub(add(other.position, otherAnchor), pivot);
    const seen = add(place, mul(turn.vector(away), growth));
    const { c0, c1, c2 } = turn.concat(AffineFrame.make(origin, other.rotation));
    return {
      position: rounded(sub(seen, otherAnchor)),
      rotation: hasTurned ? anglesOf(c0, c1, c2) : other.rotation,
      scale: growth === 1 ? other.scale : grown(other.scale, growth),
    };
  };
}

const grown = ({ x, y, z }: Vector, by: number): Vector => {
  const side = (size: number): number => Math.max(0.02, Math.round(size * by * 1000) / 1000);
  return vec3(side(x), side(y), side(z));
};
