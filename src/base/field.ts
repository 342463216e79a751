import { clamp } from "./maths.ts";

/**
 * A field of a record from outside: gives the value itself when it is sound, the nearest sound one otherwise, then
 * the fallback. `undefined` leaves the field out; one that was never there stays out, since readers know their
 * defaults.
 */
export type Field = (value: unknown) => unknown;

type Fields = Readonly<Record<string, Field>>;

const given = (value: unknown, fallback: unknown): unknown => (value === undefined ? undefined : fallback);

/** Numbers may come as text. The limits are those of what can be drawn in time, not the ends of a slider. */
export const number =
  (least: number, most: number, fallback?: number): Field =>
  (value) => {
    if (value === undefined) return undefined;
    const given = typeof value === "string" && value.trim() ? Number(value) : value;
    if (typeof given !== "number" || !Number.isFinite(given)) return fallback;
    return clamp(given, least, most);
  };

export const whole = (least: number, most: number, fallback?: number): Field => {
  const read = number(least, most, fallback);
  return (value) => {
    const given = read(value);
    return typeof given === "number" ? Math.round(given) : given;
  };
};

export const flag =
  (fallback?: boolean): Field =>
  (value) =>
    typeof value === "boolean" ? value : value === 0 || value === 1 ? value === 1 : given(value, fallback);

export const text =
  (fallback?: string): Field =>
  (value) =>
    typeof value === "string" ? value : typeof value === "number" ? String(value) : given(value, fallback);

export const oneOf =
  (choices: readonly string[], fallback?: string): Field =>
  (value) =>
    choices.includes(value as string) ? value : given(value, fallback);

/** Hexadecimal digits, "none", a name or a function of numbers: nothing that could make the page fetch something */
const colourText = /^\s*(?:#[0-9a-f]{3,8}|[a-z]{3,24}|(?:rgb|hsl)a?\([\d\s.,%/+-]{1,60}\))\s*$/i;

export const colour =
  (fallback?: string): Field =>
  (value) =>
    typeof value === "string" && (value === "" || colourText.test(value)) ? value : given(value, fallback);

/** A field that nobody does without. */
export const always =
  (fallback: unknown, field: Field): Field =>
  (value) =>
    field(value) ?? fallback;

/** `null` means something there, such as "no parent". */
export const orNull =
  (field: Field): Field =>
  (value) =>
    value === null ? null : field(value);

/** A record of these fields; what the table doesn't name, such as fields of a later version, stays as it is. */
export const record =
  (fields: Fields, fallback?: object): Field =>
  (value) =>
    isRecord(value) ? readFields(value, fields) : given(value, fallback);

/** A record of any names whose members are all of one kind */
export const recordOf =
  (field: Field, fallback?: object): Field =>
  (value) => {
    if (!isRecord(value)) return given(value, fallback);
    return readFields(value, Object.fromEntries(Object.keys(value).map((key) => [key, field])));
  };

/** Members that say nothing are left out. */
export const list =
  (field: Field, longest = Infinity, fallback?: readonly unknown[]): Field =>
  (value) => {
    if (!Array.isArray(value)) return given(value, fallback);
    let changed = value.length > longest;
    const sound: unknown[] = [];
    for (const member of changed ? value.slice(0, longest) : value) {
      const read = field(member);
      if (read !== member) changed = true;
      if (read !== undefined) sound.push(read);
    }
    return changed ? sound : value;
  };

/** A list of exactly these members, or nothing */
export const tuple =
  (...fields: readonly Field[]): Field =>
  (value) => {
    if (!Array.isArray(value) || value.length !== fields.length) return undefined;
    const read = fields.map((field, place) => field(value[place]));
    if (read.includes(undefined)) return undefined;
    return read.every((member, place) => member === value[place]) ? value : read;
  };

/** What a record with this marker can't do without it is no record at all. */
export const needing =
  (names: readonly string[], field: Field): Field =>
  (value) => {
    const read = field(value);
    return isRecord(read) && names.every((name) => read[name] !== undefined) ? read : undefined;
  };

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value);

/** The record itself when all its fields are sound. */
export function readFields<Value extends Readonly<Record<string, unknown>>>(
  value: Value,
  fields: Fields,
): Value {
  let copy: Record<string, unknown> | null = null;
  for (const name of Object.keys(fields)) {
    const given = value[name];
    const read = fields[name](given);
    if (read === given) continue;
    copy ??= { ...value };
    if (read === undefined) delete copy[name];
    else copy[name] = read;
  }
  return (copy ?? value) as Value;
}
