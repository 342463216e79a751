import type { PictureRef } from "../design/records/index.ts";

export const referencePrefix = "picture:";

/** Exactly the forms that the store gives, so that a text like "picture: a cat" stays a text. */
const form = /^picture:(?:[0-9a-f]{32}|[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12})$/;

export const isStoredPicture = (source: unknown): source is PictureRef =>
  typeof source === "string" && source.length <= 44 && form.test(source);

const known = new WeakMap<object, readonly PictureRef[]>();

/**
 * Every picture that a record holds anywhere inside. Records never change, so the answer of each record is
 * remembered, and the next version of a design costs only what is new in it.
 */
export function picturesIn(value: unknown): readonly PictureRef[] {
  if (isStoredPicture(value)) return [value];
  if (typeof value !== "object" || value === null || ArrayBuffer.isView(value)) return none;
  const remembered = known.get(value);
  if (remembered) return remembered;
  const found = new Set<PictureRef>();
  for (const member of Object.values(value)) for (const reference of picturesIn(member)) found.add(reference);
  const result = found.size ? [...found] : none;
  known.set(value, result);
  return result;
}

const none: readonly PictureRef[] = [];
