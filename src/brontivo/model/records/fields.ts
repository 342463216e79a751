import { mapChanged } from "../../../base/changed-list.ts";
import { clamp } from "../../../base/maths.ts";
import { type OptionTable, optionValues } from "./option-table.ts";
import { newSceneId } from "./scene-id.ts";

/**
 * A record is written once, as a table of its fields in file order; type, maker and reader follow from it.
 * `read` takes what a file holds, whatever it is, and gives a value that the rest of the app can trust.
 */
export interface Field<Value> {
  /** `earlier` holds the fields of the same record that stand before this one. */
  fresh(earlier: Earlier): Value;
  read(stored: unknown, reading: Reading, earlier: Earlier): Value;
  /** For fields that hold records: the same with all keys in file order, itself when they are */
  inOrder?(value: Value): Value;
}

type Earlier = Readonly<Record<string, unknown>>;

/** What a reader notes on its way */
export interface Reading {
  /** Entries of lists that were left out */
  dropped: number;
}

type Fields = Readonly<Record<string, Field<unknown>>>;
type ValueOf<Entry> = Entry extends Field<infer Value> ? Value : never;
type Flat<Shape> = { [Key in keyof Shape]: Shape[Key] };
type ShapeOf<Table extends Fields> = Flat<
  {
    readonly [Key in keyof Table as undefined extends ValueOf<Table[Key]> ? never : Key]: ValueOf<Table[Key]>;
  } & {
    readonly [Key in keyof Table as undefined extends ValueOf<Table[Key]> ? Key : never]?: ValueOf<
      Table[Key]
    >;
  }
>;

export type Stored = Readonly<Record<string, unknown>>;

export interface RecordTable<Shape> {
  readonly fields: Fields;
  /** A fresh record with the patch laid over its defaults */
  make(patch?: Partial<Shape>): Shape;
  /** Nothing when the stored value is no such record */
  read(stored: unknown, reading: Reading): Shape | undefined;
  /** The record with its keys in file order, whatever edits did to them; itself when they are */
  inOrder(record: Shape): Shape;
}

export type RecordOf<Table> = Table extends RecordTable<infer Shape> ? Shape : never;

export function isRecord(value: unknown): value is Stored {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

/**
 * `accept` sees the stored record before its fields are read: it refuses it (undefined) or hands on one in which
 * defaults that hang on later fields are filled in.
 */
export function record<const Table extends Fields>(
  fields: Table,
  accept: (stored: Stored) => Stored | undefined = (stored) => stored,
): RecordTable<ShapeOf<Table>> {
  const keys = Object.keys(fields);
  const readers = Object.values<Field<unknown>>(fields);
  const nested = keys.filter((key) => fields[key]!.inOrder);
  const optionals = keys.filter((key) => fields[key]!.fresh({}) === undefined);
  /** By which optional fields a record has, a bit each */
  const moulds = new Map<number, Record<string, unknown>>();

  /**
   * A record with its keys in order and nothing in them yet. Copied and filled in, it is several times as fast as
   * adding one key after the other, and the engine keeps it in its compact form.
   */
  function mouldFor(given: Stored): Record<string, unknown> {
    let present = 0;
    for (let place = 0; place < optionals.length; place++)
      if (given[optionals[place]!] !== undefined) present |= 1 << place;
    let mould = moulds.get(present);
    if (!mould) {
      const filled = keys.filter((key) => !optionals.includes(key) || given[key] !== undefined);
      mould = JSON.parse(`{${filled.map((key) => `${JSON.stringify(key)}:null`).join()}}`) as Record<
        string,
        unknown
      >;
      moulds.set(present, mould);
    }
    return { ...mould };
  }

  return {
    fields,
    make(patch = {}) {
      const made = mouldFor(patch);
      for (const key of keys) {
        const value = (patch as Stored)[key] ?? fields[key]!.fresh(made);
        if (value !== undefined) made[key] = value;
      }
      return made as ShapeOf<Table>;
    },
    read(value, reading) {
      const stored = isRecord(value) ? accept(value) : undefined;
      if (!stored) return undefined;
      const found = mouldFor(stored);
      let isWhole = true;
      for (let place = 0; place < keys.length; place++) {
        const key = keys[place]!;
        const known = readers[place]!.read(stored[key], reading, found);
        if (known !== undefined) found[key] = known;
        else if (key in found) {
          found[key] = undefined;
          isWhole = false;
        }
      }
      return (isWhole ? found : pick(found, keys)) as ShapeOf<Table>;
    },
    inOrder(record) {
      let tidy: Stored = record;
      for (const key of nested) {
        const value = (record as Stored)[key];
        if (value === undefined) continue;
        const ordered = fields[key]!.inOrder!(value);
        if (ordered !== value) tidy = { ...tidy, [key]: ordered };
      }
      return (areInOrder(tidy, keys) ? tidy : pick(tidy, keys)) as ShapeOf<Table>;
    },
  };
}

function areInOrder(record: Stored, keys: readonly string[]): boolean {
  let place = 0;
  for (const key in record) {
    while (place < keys.length && keys[place] !== key) place++;
    if (place++ >= keys.length) return false;
  }
  return true;
}

const pick = (record: Stored, keys: readonly string[]): Stored =>
  Object.fromEntries(keys.filter((key) => record[key] !== undefined).map((key) => [key, record[key]]));

export function text(usual = ""): Field<string> {
  return { fresh: () => usual, read: (stored) => (typeof stored === "string" ? stored : usual) };
}

const isFiniteNumber = (value: unknown): value is number =>
  typeof value === "number" && Number.isFinite(value);

export function number(usual: number, low = -Infinity, high = Infinity): Field<number> {
  return {
    fresh: () => usual,
    read: (stored) => (isFiniteNumber(stored) ? clamp(stored, low, high) : usual),
  };
}

/** From 0 to 1, as most sliders */
export const share = (usual: number): Field<number> => number(usual, 0, 1);

export function whole(usual: number, low = -Infinity, high = Infinity): Field<number> {
  return {
    fresh: () => usual,
    read: (stored) => (isFiniteNumber(stored) ? clamp(Math.round(stored), low, high) : usual),
  };
}

export function flag(usual: boolean): Field<boolean> {
  return { fresh: () => usual, read: (stored) => (typeof stored === "boolean" ? stored : usual) };
}

const colourDigits = /^[0-9a-f]{6}$/i;

/** Six hexadecimal digits, without a sign: stored text reaches styles and shaders. */
export function colour(usual: string): Field<string> {
  return { fresh: () => usual, read: (stored) => readColour(stored) ?? usual };
}

export const optionalColour: Field<string | undefined> = { fresh: () => undefined, read: readColour };

function readColour(stored: unknown): string | undefined {
  return typeof stored === "string" && colourDigits.test(stored) ? stored.toUpperCase() : undefined;
}

export function option<Value extends string>(table: OptionTable<Value>, usual: Value): Field<Value> {
  const values = optionValues(table);
  return {
    fresh: () => usual,
    read: (stored) => (values.has(stored as Value) ? (stored as Value) : usual),
  };
}

/** Absent when nothing is stored; an unknown text reads as `unknown`. */
export function optionalOption<Value extends string>(
  table: OptionTable<Value>,
  unknown: Value,
): Field<Value | undefined> {
  const known = option(table, unknown);
  return {
    fresh: () => undefined,
    read: (stored, reading, earlier) =>
      typeof stored === "string" && stored ? known.read(stored, reading, earlier) : undefined,
  };
}

/** Several options at once, sorted and without repeats; an unknown text counts as `unknown`. */
export function optionSet<Value extends string>(
  table: OptionTable<Value>,
  unknown: Value,
): Field<readonly Value[]> {
  const values = optionValues(table);
  return {
    fresh: () => [],
    read: (stored) => {
      const texts = Array.isArray(stored) ? stored.filter((entry) => typeof entry === "string") : [];
      return [
        ...new Set(texts.map((entry) => (values.has(entry as Value) ? (entry as Value) : unknown))),
      ].sort();
    },
  };
}

export const optionalText: Field<string | undefined> = {
  fresh: () => undefined,
  read: (stored) => (typeof stored === "string" && stored ? stored : undefined),
};

export function optionalNumber(low = -Infinity, high = Infinity): Field<number | undefined> {
  return {
    fresh: () => undefined,
    read: (stored) => (isFiniteNumber(stored) ? clamp(stored, low, high) : undefined),
  };
}

/** A field that is made anew for each record, such as an id or the time of making */
export function made(make: () => string, fits: (stored: string) => string | undefined): Field<string> {
  return { fresh: make, read: (stored) => (typeof stored === "string" ? fits(stored) : undefined) ?? make() };
}

export function texts(): Field<readonly string[]> {
  return {
    fresh: () => [],
    read: (stored) =>
      Array.isArray(stored) ? stored.filter((entry): entry is string => typeof entry === "string") : [],
  };
}

/** A record that is always there */
export function inner<Shape>(table: RecordTable<Shape>): Field<Shape> {
  return {
    fresh: () => table.make(),
    read: (stored, reading) => table.read(stored, reading) ?? table.make(),
    inOrder: table.inOrder,
  };
}

export function optional<Shape>(table: RecordTable<Shape>): Field<Shape | undefined> {
  return {
    fresh: () => undefined,
    read: (stored, reading) => table.read(stored, reading),
    inOrder: (value) => value && table.inOrder(value),
  };
}

/** Entries that can't be read are left out and counted. */
export function list<Shape>(
  table: Pick<RecordTable<Shape>, "read"> & Partial<Pick<RecordTable<Shape>, "inOrder">>,
  most = Infinity,
): Field<readonly Shape[]> {
  const { inOrder } = table;
  return {
    fresh: () => [],
    read: (stored, reading) => {
      if (!Array.isArray(stored)) return [];
      const found: Shape[] = [];
      for (const entry of stored) {
        const known = table.read(entry, reading);
        if (known === undefined) reading.dropped++;
        else if (found.length < most) found.push(known);
      }
      return found;
    },
    inOrder: inOrder && ((values) => mapChanged(values, inOrder)),
  };
}

/** A list of things with ids of their own: in a file that was merged by hand, the later of two namesakes gets a new one. */
export function things<Shape extends { readonly id: string }>(
  table: RecordTable<Shape>,
): Field<readonly Shape[]> {
  const entries = list(table);
  return {
    ...entries,
    read: (stored, reading, earlier) => {
      const taken = new Set<string>();
      return mapChanged(entries.read(stored, reading, earlier), (thing) => {
        const own = taken.has(thing.id) ? { ...thing, id: newSceneId() } : thing;
        taken.add(own.id);
        return own;
      });
    },
  };
}
