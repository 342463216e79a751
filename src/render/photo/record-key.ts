import { createPassingMap } from "../../base/passing-map.ts";

const keys = new WeakMap<object, string>();
const tableNumbers = createPassingMap<number>(8, 60_000);
let lastNumber = 0;

/**
 * The content of a photo record as a text for cache keys, worked out once a record. A stored colour table is
 * long: a number of its own stands for its whole text.
 */
export function recordKey(record: object | undefined): string {
  if (!record) return "";
  let key = keys.get(record);
  if (key === undefined) {
    key = JSON.stringify(record, (name, value) =>
      name === "cube" && typeof value === "string" ? tableNumber(value) : value,
    );
    keys.set(record, key);
  }
  return key;
}

function tableNumber(text: string): number {
  let number = tableNumbers.get(text);
  if (number === undefined) tableNumbers.set(text, (number = ++lastNumber));
  return number;
}
