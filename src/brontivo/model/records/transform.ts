/*
 * Makes and reads the vectors and transforms of stored records. One check, readVector, serves them
 * all; they differ in what a failed read becomes: the field's own default for vector, undefined
 * for optionalVector and point.
 */
import { type Vector, vec3 } from "../mesh/vectors.ts";
import { type Field, inner, isRecord, type RecordOf, type RecordTable, record } from "./fields.ts";

/** Nothing unless all three numbers are there */
export function readVector(stored: unknown): Vector | undefined {
  if (!isRecord(stored)) return undefined;
  const { x, y, z } = stored;
  // Number.isFinite converts nothing, so "1" and null fail just as NaN does.
  return Number.isFinite(x) && Number.isFinite(y) && Number.isFinite(z)
    ? { x: x as number, y: y as number, z: z as number }
    : undefined;
}

export function vector(x: number, y: number, z: number): Field<Vector> {
  // The fallback is whole: { x: 5 } reads as the default vector, not as 5 with two numbers filled
  // in.
  return { fresh: () => vec3(x, y, z), read: (stored) => readVector(stored) ?? vec3(x, y, z) };
}

export const optionalVector: Field<Vector | undefined> = { fresh: () => undefined, read: readVector };

/** For lists of points */
export const point: Pick<RecordTable<Vector>, "read"> = { read: readVector };

export const transformRecord = record({
  position: vector(0, 0, 0),
  /** Degrees; a point is turned about z first, then x, then y. */
  rotation: vector(0, 0, 0),
  scale: vector(1, 1, 1),
});
export interface SceneTransform extends RecordOf<typeof transformRecord> {}

export const identityTransform = (): SceneTransform => transformRecord.make();

export const transform: Field<SceneTransform> = inner(transformRecord);
