import { MeshBuilder } from "./mesh-builder.ts";

/** A point of an outline that turns about the upright axis, with its outward normal where the outline has an edge */
export interface ProfilePoint {
  readonly r: number;
  readonly y: number;
  readonly nr?: number;
  readonly ny?: number;
}

export const profilePoints = (pairs: readonly (readonly [r: number, y: number])[]): ProfilePoint[] =>
  pairs.map(([r, y]) => ({ r, y }));

/** An outline whose sharp corners stay sharp: where it bends by more than 35 degrees, a point stands twice. */
export function edgedProfile(pairs: readonly (readonly [r: number, y: number])[]): ProfilePoint[] {
  const sides = pairs.slice(1).map(([r, y], index) => {
    const [fromR, fromY] = pairs[index]!;
    const length = Math.hypot(r - fromR, y - fromY) || 1;
    return { nr: (y - fromY) / length, ny: (fromR - r) / length };
  });
  return pairs.flatMap(([r, y], index) => {
    const [before, after] = [sides[index - 1] ?? sides[index]!, sides[index] ?? sides[index - 1]!];
    if (before.nr * after.nr + before.ny * after.ny < 0.82)
      return [
        { r, y, ...before },
        { r, y, ...after },
      ];
    return { r, y, nr: before.nr + after.nr, ny: before.ny + after.ny };
  });
}

/**
 * Turns an outline about the upright axis. One that runs upwards faces outwards; a point given twice, with two
 * normals, makes a hard edge.
 */
export function latheMesh(profile: readonly ProfilePoint[], segments = 24, closed = false): MeshBuilder {
  const mesh = new MeshBuilder();
  const points = closed && profile.length ? [...profile, profile[0]!] : profile;
  if (points.length < 2) return mesh;
  const around = Math.max(3, Math.round(segments));
  const normals = points.map((point, index) => normalOf(point, index, points, closed));
  const lengths = runningLengths(points);
  const total = Math.max(1e-6, lengths.at(-1)!);

  for (let column = 0; column <= around; column++) {
    const angle = (column / around) * 2 * Math.PI;
    const [sin, cos] = [Math.sin(angle), Math.cos(angle)];
    for (const [index, { r, y }] of points.entries()) {
      const { nr, ny } = normals[index]!;
      mesh.addRaw(r * sin, y, r * cos, nr * sin, ny, nr * cos, column / around, 1 - lengths[index]! / total);
    }
  }
  for (let index = 0; index + 1 < points.length; index++) {
    const [low, high] = [points[index]!, points[index + 1]!];
    if (low.r === high.r && low.y === high.y) continue;
    for (let column = 0; column < around; column++) {
      const here = column * points.length + index;
      const next = here + points.length;
      // At a pole one of the two triangles has no area.
      if (low.r > 1e-6) mesh.tri(here, next, next + 1);
      if (high.r > 1e-6) mesh.tri(here, next + 1, here + 1);
    }
  }
  return mesh;
}

function normalOf(
  point: ProfilePoint,
  index: number,
  points: readonly ProfilePoint[],
  closed: boolean,
): { nr: number; ny: number } {
  let { nr, ny } = point;
  if (nr === undefined || ny === undefined) {
    const last = points.length - 1;
    const before = points[index > 0 ? index - 1 : closed ? last - 1 : 0]!;
    const after = points[index < last ? index + 1 : closed ? 1 : last]!;
    nr = after.y - before.y;
    ny = before.r - after.r;
  }
  const length = Math.hypot(nr, ny) || 1;
  return { nr: nr / length, ny: ny / length };
}

function runningLengths(points: readonly ProfilePoint[]): number[] {
  let length = 0;
  return points.map((point, index) => {
    const before = points[index - 1] ?? point;
    length += Math.hypot(point.r - before.r, point.y - before.y);
    return length;
  });
}
