import { clamp, degrees, radians } from "../../../base/maths.ts";
import { personStride, petStride } from "../living/strides.ts";
import { lengthOf, mix, sub, vec3 } from "../mesh/vectors.ts";
import type { MovementPath, SceneObject, Vector } from "../records/index.ts";

/** Height of the ground in metres; nothing stands for level ground at 0. */
export type GroundHeight = (x: number, z: number) => number;

const levelGround: GroundHeight = () => 0;

/** Where a path has its subject at a time, in scene space */
interface Station {
  readonly point: Vector;
  readonly heading: Vector;
  /** Along the path, in metres */
  readonly distance: number;
}

export const isInTime = ({ startTime, travelDuration }: MovementPath, time: number): boolean =>
  time >= startTime && time <= startTime + travelDuration;

/**
 * The object as the path carries it. It keeps its own height above the ground, and outside the path's time it stands
 * still in its own pose.
 */
export function moveAlong(
  path: MovementPath,
  subject: SceneObject,
  time: number,
  groundHeight: GroundHeight = levelGround,
): SceneObject {
  const station = stationAt(path, time);
  if (!station) return subject;
  const { position, rotation, scale } = subject.transform;
  const { point, heading } = station;
  const height = position.y - groundHeight(position.x, position.z) + groundHeight(point.x, point.z);
  const turns = path.faceAlong && Math.hypot(heading.x, heading.z) > 0.0001;
  const moved: SceneObject = {
    ...subject,
    transform: {
      position: vec3(point.x, height, point.z),
      rotation: turns ? { ...rotation, y: degrees(Math.atan2(heading.x, heading.z)) } : rotation,
      scale,
    },
  };
  if (!isInTime(path, time)) return moved;
  const turn = radians(moved.transform.rotation.y);
  // Whoever was enlarged takes longer steps.
  const size = Math.max(0.01, scale.z);
  const rise = riseAhead(point, turn, groundHeight, size * reachOf(moved.pet));
  return striding(moved, path, station.distance / size, rise);
}

/** Half a step of a person in metres, and half the way between an animal's legs as a part of its height */
const reachOf = (pet: SceneObject["pet"]): number => (pet ? 0.35 * pet.height : 0.25);

/** How much the ground rises on the way that somebody looks, in metres a metre */
function riseAhead({ x, z }: Vector, turn: number, groundHeight: GroundHeight, reach: number): number {
  if (groundHeight === levelGround) return 0;
  const [dx, dz] = [Math.sin(turn) * reach, Math.cos(turn) * reach];
  return (groundHeight(x + dx, z + dz) - groundHeight(x - dx, z - dz)) / (2 * reach);
}

function stationAt(path: MovementPath, time: number): Station | undefined {
  const { points } = path;
  const ways = points.slice(1).map((point, index) => sub(point, points[index]!));
  const total = ways.reduce((sum, way) => sum + lengthOf(way), 0);
  if (total <= 0.001) return undefined;
  const distance = clamp((time - path.startTime) / path.travelDuration, 0, 1) * total;
  let left = distance;
  for (const [index, way] of ways.entries()) {
    const length = lengthOf(way);
    if (length >= left || index === ways.length - 1) {
      const part = length > 0 ? Math.min(1, left / length) : 1;
      return { point: mix(points[index]!, points[index + 1]!, part), heading: way, distance };
    }
    left -= length;
  }
  return undefined;
}

function striding(
  object: SceneObject,
  { style }: MovementPath,
  distance: number,
  gaitRise: number,
): SceneObject {
  const isFast = style === "run" || style === "chase";
  const { character, pet } = object;
  const slope = gaitRise && { gaitRise };
  if (character) {
    const gaitPhase = (distance / personStride(isFast)) % 1;
    const pose = isFast ? "run" : "walk";
    return { ...object, character: { ...character, pose, gaitPhase, ...slope } };
  }
  if (!pet) return object;
  const stride = petStride(pet.height, isFast);
  const pose = style === "fly" ? "fly" : isFast ? "run" : "walk";
  return { ...object, pet: { ...pet, pose, gaitPhase: (distance / stride) % 1, ...slope } };
}
