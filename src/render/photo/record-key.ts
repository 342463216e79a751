import { crc32 } from "../../base/crc32.ts";
import { createPassingMap } from "../../base/passing-map.ts";
import type { LocalStroke } from "../../design/records/index.ts";
import { packStroke } from "./brush-mask.ts";

const keys = new WeakMap<object, string>();
const tableNumbers = createPassingMap<number>(8, 60_000);
let lastNumber = 0;

/**
 * The content of a photo record as a text for cache keys, worked out once a record. Long things are named by a number:
 * a stored colour table by one of its own, a stroke of a mask by a sum over its points.
 */
export function recordKey(record: object | undefined): string {
  if (!record) return "";
  let key = keys.get(record);
  if (key === undefined) {
    key = JSON.stringify(record, (name, value) => {
      if (name === "cube" && typeof value === "string") return tableNumber(value);
      return name === "strokes" ? (value as readonly LocalStroke[]).map(strokeName) : value;
    });
    keys.set(record, key);
  }
  return key;
}

function tableNumber(text: string): number {
  let number = tableNumbers.get(text);
  if (number === undefined) tableNumbers.set(text, (number = ++lastNumber));
  return number;
}

const strokeNames = new WeakMap<LocalStroke, string>();

function strokeName(stroke: LocalStroke): string {
  let name = strokeNames.get(stroke);
  if (name === undefined) {
    const numbers = packStroke(stroke);
    name = `${numbers.length}:${crc32(new Uint8Array(numbers.buffer))}`;
    strokeNames.set(stroke, name);
  }
  return name;
}
