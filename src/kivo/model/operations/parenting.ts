import { radians, roundTo } from "../../../base/maths.ts";
import { animatedTransform } from "../evaluation/animated-transform.ts";
import { mapKeys } from "../evaluation/keyframes.ts";
import type { KivoClip } from "../records/clip.ts";
import type { KivoProject } from "../records/project.ts";
import { type Ids, updateClip } from "./changes.ts";
import { isThereAt } from "./edges.ts";

/** A place on the flat frame: pixels from its middle, degrees, and a scale */
export interface Pose2D {
  readonly x: number;
  readonly y: number;
  readonly rot: number;
  readonly scale: number;
}

/** Plain 0 in place of -0 */
const rounded = (value: number, decimals: number): number => roundTo(value, decimals) + 0;

/** Ancestors that count; a broken file may name clips as each other's parents. */
const mostAncestors = 12;

/** The pose of all that a clip is parented to. */
export function parentPose(project: KivoProject, clip: KivoClip, frame: number, depth = 0): Pose2D {
  const parent =
    clip.parent !== undefined && depth < mostAncestors
      ? project.clips.find(({ id }) => id === clip.parent)
      : undefined;
  if (!parent) return { x: 0, y: 0, rot: 0, scale: 1 };
  return composePose(parentPose(project, parent, frame, depth + 1), flatPose(project, parent, frame));
}

/**
 * A clip that just pops in is next to nothing large. It counts as full size, or its children would be enormous, or
 * nothing, for good.
 */
function flatPose(project: KivoProject, clip: KivoClip, frame: number): Pose2D {
  const { x, y, rotation, scale, sx, sy } = animatedTransform(clip, frame, project);
  const size = scale * Math.sqrt(Math.abs(sx * sy));
  return { x, y, rot: rotation, scale: Math.abs(size) < 0.01 ? 1 : size };
}

function turned(x: number, y: number, degrees: number) {
  const [cos, sin] = [Math.cos(radians(degrees)), Math.sin(radians(degrees))];
  return { x: cos * x - sin * y, y: sin * x + cos * y };
}

export function composePose(parent: Pose2D, child: Pose2D): Pose2D {
  const place = turned(child.x, child.y, parent.rot);
  return {
    x: parent.x + place.x * parent.scale,
    y: parent.y + place.y * parent.scale,
    rot: parent.rot + child.rot,
    scale: parent.scale * child.scale,
  };
}

/** The pose inside the parent that stands there in the world. */
export function relativePose(parent: Pose2D, world: Pose2D): Pose2D {
  const { scale } = parent;
  const place = turned((world.x - parent.x) / scale, (world.y - parent.y) / scale, -parent.rot);
  return { ...place, rot: world.rot - parent.rot, scale: world.scale / scale };
}

/**
 * Parents a clip, or frees it, so that it stays where it is at the frame. If it isn't there then, half-way through it
 * counts: before its time, a parent that slides in is still outside of the picture. Nobody becomes its own ancestor.
 */
export function setParent(
  project: KivoProject,
  clipId: string,
  parentId: string | undefined,
  frame?: number,
): KivoProject {
  const clip = project.clips.find(({ id }) => id === clipId);
  if (!clip || parentId === clipId) return project;
  if (parentId !== undefined && descendantsOf(project, clipId).has(parentId)) return project;
  const isSeen = frame !== undefined && isThereAt(clip, frame);
  const at = isSeen ? frame : Math.floor(clip.start + clip.length / 2);
  const from = parentPose(project, clip, at);
  const to = parentPose(project, { ...clip, parent: parentId }, at);
  const convert = (pose: Pose2D) => relativePose(to, composePose(from, pose));
  const { transform } = clip;
  const still = convert(poseOf(transform));
  return updateClip(project, clipId, {
    parent: parentId,
    transform: {
      ...transform,
      x: rounded(still.x, 2),
      y: rounded(still.y, 2),
      rotation: rounded(still.rot, 2),
      scale: rounded(still.scale, 4),
    },
    keys: convertKeys(clip, convert),
  });
}

interface PoseFields {
  readonly x: number;
  readonly y: number;
  readonly rotation: number;
  readonly scale: number;
}

const poseOf = ({ x, y, rotation, scale }: PoseFields): Pose2D => ({ x, y, rot: rotation, scale });

const poseFields = { x: "x", y: "y", rotation: "rot", scale: "scale" } as const;

/** Each keyframe with what the other three have at the same frame: a keyframe there, else their still value. */
function convertKeys(clip: KivoClip, convert: (pose: Pose2D) => Pose2D) {
  const valueAt = (field: keyof PoseFields, f: number) =>
    clip.keys[field]?.find((key) => key.f === f)?.v ?? clip.transform[field];
  return mapKeys(clip.keys, (key, path) => {
    if (!Object.hasOwn(poseFields, path)) return key;
    const pose = convert({
      x: valueAt("x", key.f),
      y: valueAt("y", key.f),
      rot: valueAt("rotation", key.f),
      scale: valueAt("scale", key.f),
    });
    return { ...key, v: rounded(pose[poseFields[path as keyof PoseFields]], 3) };
  });
}

export function descendantsOf(project: KivoProject, clipId: string): Ids {
  const found = new Set<string>();
  const isChild = ({ parent }: KivoClip) => parent !== undefined && (parent === clipId || found.has(parent));
  for (let known = -1; known < found.size; ) {
    known = found.size;
    for (const clip of project.clips) if (isChild(clip)) found.add(clip.id);
  }
  return found;
}

/** Frees the children of clips that are about to go. */
export function unparentChildren(project: KivoProject, removed: Ids, frame?: number): KivoProject {
  const orphans = project.clips.filter(
    (clip) => clip.parent !== undefined && removed.has(clip.parent) && !removed.has(clip.id),
  );
  return orphans.reduce((freed, clip) => setParent(freed, clip.id, undefined, frame), project);
}
