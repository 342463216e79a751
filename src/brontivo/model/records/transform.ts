import { type Field, inner, isRecord, type RecordOf, type RecordTable, record } from "./fields.ts";

export interface Vec3 {
  readonly x: number;
  readonly y: number;
  readonly z: number;
}

export const vec3 = (x = 0, y = 0, z = 0): Vec3 => ({ x, y, z });

/** Nothing unless all three numbers are there */
export function readVector(stored: unknown): Vec3 | undefined {
  if (!isRecord(stored)) return undefined;
  const { x, y, z } = stored;
  return Number.isFinite(x) && Number.isFinite(y) && Number.isFinite(z)
    ? { x: x as number, y: y as number, z: z as number }
    : undefined;
}

export function vector(x: number, y: number, z: number): Field<Vec3> {
  return { fresh: () => vec3(x, y, z), read: (stored) => readVector(stored) ?? vec3(x, y, z) };
}

export const optionalVector: Field<Vec3 | undefined> = { fresh: () => undefined, read: readVector };

/** For lists of points */
export const point: Pick<RecordTable<Vec3>, "read"> = { read: readVector };

export const transformRecord = record({
  position: vector(0, 0, 0),
  /** Degrees; a point is turned about z first, then x, then y. */
  rotation: vector(0, 0, 0),
  scale: vector(1, 1, 1),
});
export interface SceneTransform extends RecordOf<typeof transformRecord> {}

export const identityTransform = (): SceneTransform => transformRecord.make();

export const transform: Field<SceneTransform> = inner(transformRecord);
