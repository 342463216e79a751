/** The levels of nesting that a project file may have below its root */
export const deepest = 30;

const unsafeKeys = new Set(["__proto__", "prototype", "constructor"]);

export const isUnsafeKey = (key: string): boolean => unsafeKeys.has(key);

/** A record of the kind that parsing JSON gives: no list, date, buffer or instance of a class. */
export function isPlainRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== "object" || value === null || Array.isArray(value)) return false;
  const prototype: unknown = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}

/**
 * What JSON can hold of a value. Numbers that are not finite become 0; what JSON has no word for is left out
 * of records and null in lists; deeper than the limit everything is left out.
 */
export function toPlainData(value: unknown, depth = 0): unknown {
  if (depth > deepest) return undefined;
  if (value === null || typeof value === "string" || typeof value === "boolean") return value;
  if (typeof value === "number") return Number.isFinite(value) ? value : 0;
  if (typeof value !== "object") return undefined;
  if (Array.isArray(value)) return value.map((element) => toPlainData(element, depth + 1) ?? null);
  if (!isPlainRecord(value)) return toPlainData(throughJson(value), depth);
  const plain: Record<string, unknown> = {};
  for (const [key, member] of Object.entries(value)) {
    if (isUnsafeKey(key)) continue;
    const kept = toPlainData(member, depth + 1);
    if (kept !== undefined) plain[key] = kept;
  }
  return plain;
}

function throughJson(value: object): unknown {
  try {
    return JSON.parse(JSON.stringify(value));
  } catch {
    return undefined;
  }
}

/** Called for every text in plain data, with the name of its member and the record that holds it */
export type TextVisitor<Result> = (text: string, key: string, owner: Record<string, unknown>) => Result;

const nobody = {};

export function visitTexts(
  value: unknown,
  visit: TextVisitor<void>,
  key = "",
  owner: Record<string, unknown> = nobody,
): void {
  if (typeof value === "string") visit(value, key, owner);
  else if (Array.isArray(value)) for (const element of value) visitTexts(element, visit);
  else if (isPlainRecord(value))
    for (const name of Object.keys(value)) visitTexts(value[name], visit, name, value);
}

/** The same data with other texts. */
export function mapTexts(
  value: unknown,
  change: TextVisitor<string>,
  key = "",
  owner: Record<string, unknown> = nobody,
): unknown {
  if (typeof value === "string") return change(value, key, owner);
  if (Array.isArray(value)) return value.map((element) => mapTexts(element, change));
  if (!isPlainRecord(value)) return value;
  const copy: Record<string, unknown> = {};
  for (const name of Object.keys(value)) copy[name] = mapTexts(value[name], change, name, value);
  return copy;
}
