import type { ReadableStore } from "../../base/store.ts";
import type { GestureCalls, KeyState } from "../../kit/index.ts";

export type RowValue = number | string | boolean;

interface AnyRow<Field extends string> {
  readonly label: string;
  /** What the source reads and writes */
  readonly field: Field;
  /** The undo step; without it the label */
  readonly name?: string;
  readonly title?: string;
  /** Where rows stand in pairs, numbers take half a line and all else a whole one, unless this says otherwise. */
  readonly wide?: boolean;
  /** Left out while this is false, which may depend on other fields */
  when?(read: (field: Field) => RowValue | undefined): boolean;
}

export interface NumberRow<Field extends string = string> extends AnyRow<Field> {
  readonly kind?: "number";
  readonly min: number;
  readonly max: number;
  /** 0.01 */
  readonly step?: number;
  /** What a double-click goes back to, and what shows while nothing is stored */
  readonly reset?: number;
  /** Decimals; without them as many as the step has */
  readonly digits?: number;
  readonly unit?: string;
  /** The shown number is the stored one times this: 100 for parts of one in percent. Range, step and reset are shown numbers. */
  readonly times?: number;
  /** A CSS gradient along the line */
  readonly gradient?: string;
  /** It can have keyframes. */
  readonly keyed?: boolean;
}

export interface ChoiceRow<Field extends string = string> extends AnyRow<Field> {
  readonly kind: "choice";
  /** Values may be numbers: the source gets back what stands here. */
  readonly options: readonly { readonly value: string | number; readonly label: string }[];
  /** All in sight, for a few short ones */
  readonly inSight?: boolean;
}

export interface SwitchRow<Field extends string = string> extends AnyRow<Field> {
  readonly kind: "switch";
}

export interface ColourRow<Field extends string = string> extends AnyRow<Field> {
  readonly kind: "colour";
  /** "none" is stored then, too. */
  readonly allowNone?: boolean;
  /** Colours to choose from under the field, such as "#d9a57e" */
  readonly palette?: readonly string[];
}

export interface TextRow<Field extends string = string> extends AnyRow<Field> {
  readonly kind: "text";
}

/** A line of an inspector as a line of a table */
export type Row<Field extends string = string> =
  NumberRow<Field> | ChoiceRow<Field> | SwitchRow<Field> | ColourRow<Field> | TextRow<Field>;

/** Where the values of a table come from, and what becomes of new ones */
export interface RowSource<Field extends string = string> {
  /** Tells of every change that `read` or `keys.state` may see. */
  readonly changes: Pick<ReadableStore<unknown>, "subscribe">;
  read(field: Field): RowValue | undefined;
  write(field: Field, value: RowValue, name: string): void;
  /** Makes a drag one step of the owner */
  readonly gesture?: GestureCalls;
  /** For rows that are `keyed` */
  readonly keys?: RowKeys<Field>;
}

export interface RowKeys<Field extends string = string> {
  state(field: Field): KeyState;
  toggle(field: Field): void;
  /** To the keyframe of this field before (-1) or after (1) the playhead */
  go(field: Field, way: -1 | 1): void;
}

/** The fields of one record in a store, as a source: the tables then name its fields. */
export function recordSource<State, Fields extends object>(
  store: ReadableStore<State>,
  pick: (state: State) => Fields | undefined,
  set: (patch: Partial<Fields>, name: string) => void,
  gesture: GestureCalls = {},
): RowSource<keyof Fields & string> {
  return {
    changes: store,
    read: (field) => pick(store.get())?.[field] as RowValue | undefined,
    write: (field, value, name) => set({ [field]: value } as unknown as Partial<Fields>, name),
    gesture,
  };
}
