import { clamp, degrees, radians, roundTo } from "../../../base/maths.ts";
import { AffineFrame } from "./frame.ts";
import { add, cross, dot, mul, type Vector, vec3 } from "./vectors.ts";

/** A direction turned about an axis of length 1 */
function turnAbout(way: Vector, axis: Vector, angle: number): Vector {
  const [cos, sin] = [Math.cos(radians(angle)), Math.sin(radians(angle))];
  return add(add(mul(way, cos), mul(cross(axis, way), sin)), mul(axis, dot(axis, way) * (1 - cos)));
}

/** The angles of a thing, as records hold them, after it was turned about an axis of the scene. Degrees */
export function turnedRotation(rotation: Vector, axis: Vector, angle: number): Vector {
  const { c0, c1, c2 } = AffineFrame.make(vec3(), rotation);
  return anglesOf(turnAbout(c0, axis, angle), turnAbout(c1, axis, angle), turnAbout(c2, axis, angle));
}

/** Angles about y, then x, then z of the three axes of a thing; looking straight up or down, all turn is about y. */
export function anglesOf(c0: Vector, c1: Vector, c2: Vector): Vector {
  const pitch = Math.asin(clamp(-c2.y, -1, 1));
  const isUpright = Math.abs(c2.y) < 0.99999;
  const yaw = isUpright ? Math.atan2(c2.x, c2.z) : Math.atan2(-c0.z, c0.x);
  const roll = isUpright ? Math.atan2(c0.y, c1.y) : 0;
  const angle = (value: number): number => roundTo(degrees(value), 3) + 0;
  return vec3(angle(pitch), angle(yaw), angle(roll));
}
