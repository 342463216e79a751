import { clamp, degrees, roundTo } from "../../../../base/maths.ts";
import {
  cameraDistance,
  cameraMatrix,
  type FramePoint,
  parentMatrix,
  projectPoints,
  transformMatrix,
} from "../../../engine/geometry/layer-geometry.ts";
import { type Matrix, mat4Chain, mat4Scale, mat4Translate } from "../../../engine/geometry/matrix.ts";
import { animatedTransform } from "../../../model/evaluation/animated-transform.ts";
import { clipValueAt } from "../../../model/evaluation/keyframes.ts";
import { setStillValue, setValueAt } from "../../../model/evaluation/still-values.ts";
import { updateClips } from "../../../model/operations/changes.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import type { KivoProject } from "../../../model/records/project.ts";
import type { KeyframedTransformField } from "../../../model/records/transform.ts";

/** What stood at the press: every move is worked out from it. */
export interface Held {
  readonly project: KivoProject;
  readonly clip: KivoClip;
  readonly frame: number;
}

const valueNow = ({ clip, frame }: Held, field: KeyframedTransformField): number =>
  clipValueAt(clip, field, clip.transform[field], frame);

const write = ({ clip, frame }: Held, values: Partial<Record<KeyframedTransformField, number>>): KivoClip =>
  Object.entries(values).reduce((next, [field, value]) => setValueAt(next, field, frame, value), clip);

/** What moves the clip beside its own transform: its parents and the camera */
const surroundings = ({ project, clip, frame }: Held): Matrix =>
  mat4Chain(
    cameraMatrix(project, clip, frame) ?? mat4Scale(1, 1),
    parentMatrix(project, clip, frame) ?? mat4Scale(1, 1),
  );

/** Where the pivot is seen when the clip is moved by so much inside its parents */
function pivotSeen(held: Held, around: Matrix, right: number, down: number): FramePoint {
  const { x, y, z } = animatedTransform(held.clip, held.frame, held.project);
  const place = mat4Chain(around, mat4Translate(x + right, y + down, z));
  return projectPoints(place, cameraDistance(held.project), [[0, 0]])[0];
}

/** Flat layers are met by the first step, those seen in perspective by the next ones. */
const steps = 4;

/** How far the clip has to move inside its parents for its pivot to be seen at a point of the frame */
function wayTo(held: Held, [x, y]: FramePoint): FramePoint {
  const around = surroundings(held);
  let [right, down] = [0, 0];
  for (let step = 0; step < steps; step++) {
    const here = pivotSeen(held, around, right, down);
    const byRight = pivotSeen(held, around, right + 1, down);
    const byDown = pivotSeen(held, around, right, down + 1);
    const [a, b] = [byRight[0] - here[0], byDown[0] - here[0]];
    const [c, d] = [byRight[1] - here[1], byDown[1] - here[1]];
    const area = a * d - b * c;
    // A layer seen from its edge can't follow.
    if (Math.abs(area) < 1e-6) break;
    right += ((x - here[0]) * d - b * (y - here[1])) / area;
    down += (a * (y - here[1]) - c * (x - here[0])) / area;
  }
  return [right, down];
}

export interface Moved {
  readonly clip: KivoClip;
  /** The pivot was drawn to the middle of the frame: across, and from top to bottom. */
  readonly centred: readonly [boolean, boolean];
}

/**
 * Moves the clip with the hand, by pixels of the frame. Near the middle of the frame it snaps; `straight` keeps to the
 * longer of the two ways.
 */
export function moveByHand(held: Held, [right, down]: FramePoint, straight: boolean, reach: number): Moved {
  const from = pivotSeen(held, surroundings(held), 0, 0);
  const isAcross = Math.abs(right) >= Math.abs(down);
  const stays = [straight && !isAcross, straight && isAcross] as const;
  const target = [from[0] + (stays[0] ? 0 : right), from[1] + (stays[1] ? 0 : down)] as const;
  const centred = [
    !stays[0] && Math.abs(target[0]) < reach,
    !stays[1] && Math.abs(target[1]) < reach,
  ] as const;
  const way = wayTo(held, [centred[0] ? 0 : target[0], centred[1] ? 0 : target[1]]);
  return {
    clip: write(held, {
      x: roundTo(valueNow(held, "x") + way[0], 2),
      y: roundTo(valueNow(held, "y") + way[1], 2),
    }),
    centred,
  };
}

const least = 0.01;

export const scaleByHand = (held: Held, by: number): KivoClip =>
  write(held, { scale: roundTo(Math.max(least, valueNow(held, "scale") * by), 4) });

export const stretchByHand = (held: Held, field: "scaleX" | "scaleY", by: number): KivoClip =>
  write(held, { [field]: roundTo(Math.max(least, valueNow(held, field) * by), 4) });

/** By radians; `coarse` stops at every 15 degrees. */
export function turnByHand(held: Held, by: number, coarse: boolean): KivoClip {
  const angle = valueNow(held, "rotation") + degrees(by);
  return write(held, { rotation: coarse ? Math.round(angle / 15) * 15 : roundTo(angle, 1) });
}

/**
 * Moves the pivot to a point of the layer. The picture stays, also where keyframes move it: all of them shift. So do
 * those of its children, whose places count from the pivot.
 */
export function movePivot(
  film: KivoProject,
  { project, clip, frame }: Held,
  [x, y]: FramePoint,
): KivoProject {
  const { width, height } = project;
  const { anchorX, anchorY } = clip.transform;
  const pivot = {
    anchorX: roundTo(clamp(x, -width * 4, width * 4), 1),
    anchorY: roundTo(clamp(y, -height * 4, height * 4), 1),
  };
  const m = transformMatrix(animatedTransform(clip, frame, project));
  const [right, down] = [pivot.anchorX - anchorX, pivot.anchorY - anchorY];
  const shifts = {
    x: m[0] * right + m[4] * down,
    y: m[1] * right + m[5] * down,
    z: m[2] * right + m[6] * down,
  };
  const moved: KivoClip = { ...clip, transform: { ...clip.transform, ...pivot } };
  const shifted = (start: KivoClip, by: Partial<typeof shifts>) =>
    Object.entries(by).reduce((next, [field, way]) => shiftValue(next, field as "x", way), start);
  const children = film.clips.filter(({ parent }) => parent === clip.id);
  return updateClips(film, new Set([clip, ...children].map(({ id }) => id)), (one) =>
    one.id === clip.id ? shifted(moved, shifts) : shifted(one, { x: -right, y: -down }),
  );
}

function shiftValue(clip: KivoClip, field: "x" | "y" | "z", by: number): KivoClip {
  if (Math.abs(by) < 1e-9) return clip;
  const keys = clip.keys[field];
  if (!keys?.length) return setStillValue(clip, field, roundTo(clip.transform[field] + by, 3));
  const shifted = keys.map((key) => ({ ...key, v: roundTo(key.v + by, 3) }));
  return { ...clip, keys: { ...clip.keys, [field]: shifted } };
}
