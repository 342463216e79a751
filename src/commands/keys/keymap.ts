import { createStore } from "../../base/store.ts";
import { readStoredJson, writeStoredJson } from "../../base/stored-json.ts";
import type { KeyCommand } from "../command.ts";
import type { Chord } from "./chord.ts";
import { type KeyPresets, keyPresets, type PresetID } from "./key-presets.ts";

export interface Keymap {
  readonly preset: PresetID;
  /** By command id; an empty chord took the shortcut away, a missing one follows the preset */
  readonly overrides: Readonly<Record<string, Chord>>;
}

const storageKey = "vemble-keymap-v1";

export function loadKeymap(): Keymap {
  const { preset, overrides } = readStoredJson<Partial<Keymap>>(storageKey, {});
  if (!preset || !Object.hasOwn(keyPresets, preset)) return { preset: "vemble", overrides: {} };
  return { preset, overrides: overrides ?? {} };
}

const store = createStore(loadKeymap());

/** The user's keymap, one for all apps: their ids differ. */
export const keymap = { get: store.get, subscribe: store.subscribe };

export function saveKeymap(next: Keymap): void {
  store.set(next);
  writeStoredJson(storageKey, next);
}

/** The command's chord: the user's own, else the preset's, else the built-in one. */
export function shortcutFor(map: Keymap, command: KeyCommand, presets?: KeyPresets): Chord | null {
  for (const chords of [map.overrides, presets?.[map.preset] ?? {}]) {
    const id = command.ids.find((name) => Object.hasOwn(chords, name));
    if (id !== undefined) return chords[id] || null;
  }
  return command.builtIn;
}

export interface KeyTable {
  /** Chords that the keymap gave to a command: the user's own choice wins, else the first in the list */
  readonly owners: ReadonlyMap<Chord, KeyCommand>;
  /** Built-in chords whose commands moved elsewhere: they do nothing */
  readonly left: ReadonlySet<Chord>;
}

/** What the keymap changes. Every other chord is still the built-in one's. */
export function keyTable(map: Keymap, commands: readonly KeyCommand[], presets?: KeyPresets): KeyTable {
  const owners = new Map<Chord, KeyCommand>();
  const left = new Set<Chord>();
  const isOwn = ({ ids }: KeyCommand) => ids.some((id) => map.overrides[id]);
  for (const command of [...commands.filter(isOwn), ...commands.filter((one) => !isOwn(one))]) {
    const chord = shortcutFor(map, command, presets);
    if (chord === command.builtIn) continue;
    if (chord && !owners.has(chord)) owners.set(chord, command);
    if (command.builtIn) left.add(command.builtIn);
  }
  return { owners, left };
}
