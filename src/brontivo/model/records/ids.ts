/*
 * Builds the id and date fields of the stored records. Dates come out as UTC ISO texts, and a
 * change date that can't be read falls back to createdAt.
 */
import { type Field, made } from "./fields.ts";
import { newSceneId } from "./scene-id.ts";

export const now = (): string => new Date().toISOString();

export const id: Field<string> = made(newSceneId, (stored) => stored || undefined);

const dateTime = /^\d{4}-\d\d-\d\dT\d\d:\d\d/;

function readDate(stored: unknown): string | undefined {
  if (typeof stored !== "string" || !dateTime.test(stored)) return undefined;
  const time = Date.parse(stored);
  return Number.isNaN(time) ? undefined : new Date(time).toISOString();
}

export const date: Field<string> = made(now, readDate);

/** The date of the last change, which is that of the making until something changes */
export const changeDate: Field<string> = {
  // createdAt must come earlier in the same record, as it is looked up here.
  fresh: (earlier) => String(earlier["createdAt"]),
  read: (stored, _reading, earlier) => readDate(stored) ?? String(earlier["createdAt"]),
};
