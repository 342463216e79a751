import { BeyondData, type ByteReader } from "./byte-reader.ts";

/** What Photoshop stores of settings: named values, lists and records within records */
export type Setting = number | string | boolean | readonly Setting[] | Settings | null;
export interface Settings {
  readonly [name: string]: Setting;
}

const deepest = 40;

/** Its version, then the record */
export function readSettings(reader: ByteReader): Settings {
  reader.u32();
  return readRecord(reader, 0);
}

function readRecord(reader: ByteReader, depth: number): Settings {
  if (depth > deepest) throw new BeyondData("These settings are nested too deeply.");
  reader.unicode();
  readKey(reader);
  const settings: Record<string, Setting> = Object.create(null);
  for (let count = reader.u32(); count > 0; count--) {
    const name = readKey(reader);
    settings[name] = readValue(reader, reader.text(4), depth + 1);
  }
  return settings;
}

/** Names of four letters stand without their length. */
const readKey = (reader: ByteReader): string => reader.text(reader.u32() || 4).trimEnd();

function readValue(reader: ByteReader, type: string, depth: number): Setting {
  switch (type) {
    case "Objc":
    case "GlbO":
      return readRecord(reader, depth);
    case "VlLs":
      return Array.from({ length: listLength(reader) }, () => readValue(reader, reader.text(4), depth + 1));
    case "doub":
      return reader.f64();
    case "UntF":
      reader.skip(4);
      return reader.f64();
    case "TEXT":
      return reader.unicode();
    case "enum":
      readKey(reader);
      return readKey(reader);
    case "long":
      return reader.i32();
    case "comp":
      return reader.u64();
    case "bool":
      return reader.u8() !== 0;
    case "type":
    case "GlbC":
      reader.unicode();
      return readKey(reader);
    case "alis":
    case "tdta":
      reader.skip(reader.u32());
      return null;
    case "obj ":
      return readReference(reader);
    case "ObAr":
      return readArrays(reader, depth);
    case "UnFl":
      reader.skip(4);
      return Array.from({ length: listLength(reader) }, reader.f64);
    default:
      throw new BeyondData(`Settings of an unknown kind: ${type}`);
  }
}

function listLength(reader: ByteReader): number {
  const length = reader.u32();
  if (length > reader.bytes.length) throw new BeyondData("This list breaks off.");
  return length;
}

/** Rows of equal records, told by columns */
function readArrays(reader: ByteReader, depth: number): Setting {
  reader.u32();
  return readRecord(reader, depth);
}

function readReference(reader: ByteReader): null {
  for (let count = reader.u32(); count > 0; count--) {
    const type = reader.text(4);
    if (type === "Idnt" || type === "indx") {
      reader.u32();
      continue;
    }
    reader.unicode();
    readKey(reader);
    if (type === "prop" || type === "Enmr") readKey(reader);
    if (type === "Enmr") readKey(reader);
    if (type === "rele") reader.u32();
    if (type === "name") reader.unicode();
  }
  return null;
}

export const recordIn = (settings: Settings | null | undefined, name: string): Settings | null => {
  const value = settings?.[name];
  return typeof value === "object" && value && !Array.isArray(value) ? (value as Settings) : null;
};

export const listIn = (settings: Settings | null | undefined, name: string): readonly Settings[] => {
  const value = settings?.[name];
  return Array.isArray(value) ? value.filter((item) => typeof item === "object" && item) : [];
};

export const numberIn = (settings: Settings | null | undefined, name: string, usual = 0): number => {
  const value = settings?.[name];
  return typeof value === "number" && Number.isFinite(value) ? value : usual;
};
