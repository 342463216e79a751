import { type Box3, type OrthographicCamera, type PerspectiveCamera, Vector3 } from "three";

/** A part of the picture, in pixels from its lower left corner */
export interface Patch {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export interface Shade {
  /** The way that light goes */
  readonly away: Vector3;
  /** The height at which all shadows have met something */
  readonly lowest: number;
}

/** Metres round a thing that its soft edges and the pixels of a shadow map take up */
const margin = 0.15;

/**
 * The parts of a picture in which these places show, with the shadows that are thrown from there. Null when they may
 * be anywhere, since some lie behind the eye.
 */
export function patchesOf(
  places: readonly Box3[],
  shade: Shade | null,
  camera: PerspectiveCamera | OrthographicCamera,
  [width, height]: readonly [width: number, height: number],
): Patch[] | null {
  const patches: Patch[] = [];
  for (const place of places) {
    if (place.isEmpty()) continue;
    let [left, bottom, right, top] = [width, height, 0, 0];
    for (const point of outlineOf(place, shade)) {
      const depth = -point.applyMatrix4(camera.matrixWorldInverse).z;
      if (depth < camera.near) return null;
      point.applyMatrix4(camera.projectionMatrix);
      const [x, y] = [(point.x * 0.5 + 0.5) * width, (point.y * 0.5 + 0.5) * height];
      [left, bottom] = [Math.min(left, x), Math.min(bottom, y)];
      [right, top] = [Math.max(right, x), Math.max(top, y)];
    }
    [left, bottom] = [Math.max(0, Math.floor(left) - 1), Math.max(0, Math.floor(bottom) - 1)];
    [right, top] = [Math.min(width, Math.ceil(right) + 1), Math.min(height, Math.ceil(top) + 1)];
    if (right > left && top > bottom)
      patches.push({ x: left, y: bottom, width: right - left, height: top - bottom });
  }
  return joined(patches);
}

/** The corners of a box, and where their shadows end */
function outlineOf({ min, max }: Box3, shade: Shade | null): Vector3[] {
  const points: Vector3[] = [];
  for (const x of [min.x - margin, max.x + margin])
    for (const y of [min.y - margin, max.y + margin])
      for (const z of [min.z - margin, max.z + margin]) points.push(new Vector3(x, y, z));
  if (!shade) return points;
  const { away, lowest } = shade;
  const length = Math.max(0, max.y + margin - lowest) / Math.max(0.02, -away.y);
  return [...points, ...points.map((point) => point.clone().addScaledVector(away, length))];
}

/** Patches that overlap are one, where that takes no more pixels. */
function joined(patches: Patch[]): Patch[] {
  const apart: Patch[] = [];
  for (let patch of patches) {
    for (let other = 0; other < apart.length; other++) {
      const both = around(patch, apart[other]!);
      if (size(both) > size(patch) + size(apart[other]!)) continue;
      patch = both;
      apart.splice(other, 1);
      // The larger one may take in those before.
      other = -1;
    }
    apart.push(patch);
  }
  return apart;
}

const size = ({ width, height }: Patch): number => width * height;

function around(one: Patch, other: Patch): Patch {
  const [x, y] = [Math.min(one.x, other.x), Math.min(one.y, other.y)];
  return {
    x,
    y,
    width: Math.max(one.x + one.width, other.x + other.width) - x,
    height: Math.max(one.y + one.height, other.y + other.height) - y,
  };
}
