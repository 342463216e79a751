/** A point, a direction or a size; +y is up, lengths are metres. Never changed once made. */
export interface Vector {
  readonly x: number;
  readonly y: number;
  readonly z: number;
}

export const vec3 = (x = 0, y = 0, z = 0): Vector => ({ x, y, z });

export const origin: Vector = vec3();
export const unitScale: Vector = vec3(1, 1, 1);

export const add = (a: Vector, b: Vector): Vector => vec3(a.x + b.x, a.y + b.y, a.z + b.z);

/** `a` without `b`: the way from `b` to `a` */
export const sub = (a: Vector, b: Vector): Vector => vec3(a.x - b.x, a.y - b.y, a.z - b.z);

export const mul = (a: Vector, by: number): Vector => vec3(a.x * by, a.y * by, a.z * by);

export const dot = (a: Vector, b: Vector): number => a.x * b.x + a.y * b.y + a.z * b.z;

/** Right-handed: x cross y is z. */
export const cross = (a: Vector, b: Vector): Vector =>
  vec3(a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x);

export const lengthOf = (a: Vector): number => Math.sqrt(dot(a, a));

/** Of length 1; what has no length stays zero, so that no mesh ever holds a NaN. */
export function normalized(a: Vector): Vector {
  const length = lengthOf(a);
  return length > 0 ? mul(a, 1 / length) : origin;
}

export const mix = (a: Vector, b: Vector, t: number): Vector =>
  vec3(a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t, a.z + (b.z - a.z) * t);

export function middleOf(points: readonly Vector[]): Vector {
  let sum = origin;
  for (const point of points) sum = add(sum, point);
  return points.length ? mul(sum, 1 / points.length) : sum;
}

/** Six hexadecimal digits, with or without "#", as red, green and blue from 0 to 1; middle grey for anything else */
export function hexToVec3(text: string): Vector {
  const digits = text.replace("#", "").slice(0, 6);
  const value = /^[0-9a-f]+$/i.test(digits) ? Number.parseInt(digits, 16) : Number.NaN;
  if (Number.isNaN(value)) return vec3(0.5, 0.5, 0.5);
  return vec3(((value >> 16) & 255) / 255, ((value >> 8) & 255) / 255, (value & 255) / 255);
}
