import { createStore } from "../../../base/store.ts";
import { readStoredJson, writeStoredJson } from "../../../base/stored-json.ts";
import type { Chord } from "../../../commands/keys/chord.ts";
import type { KeyCommand } from "./key-commands.ts";
import { keymapPresets, type PresetID } from "./keymap-presets.ts";

export interface Keymap {
  readonly preset: PresetID;
  /** By command id; an empty chord took the shortcut away, a missing one follows the preset */
  readonly overrides: Readonly<Record<string, Chord>>;
}

const storageKey = "vemble-keymap-v1";

export function loadKeymap(): Keymap {
  const { preset, overrides } = readStoredJson<Partial<Keymap>>(storageKey, {});
  if (!preset || !Object.hasOwn(keymapPresets, preset)) return { preset: "vemble", overrides: {} };
  return { preset, overrides: overrides ?? {} };
}

const store = createStore(loadKeymap());

/** The user's keymap, the same in all designs. */
export const keymap = { get: store.get, subscribe: store.subscribe };

export function saveKeymap(next: Keymap): void {
  store.set(next);
  writeStoredJson(storageKey, next);
}

/** The command's chord: the user's own, else the preset's, else the built-in one. */
export function shortcutFor({ preset, overrides }: Keymap, command: KeyCommand): Chord | null {
  for (const map of [overrides, keymapPresets[preset].map]) {
    const id = command.ids.find((name) => Object.hasOwn(map, name));
    if (id !== undefined) return map[id] || null;
  }
  return command.builtIn;
}

export interface KeyTable {
  /** Chords that the keymap gave to a command; the first in the list wins */
  readonly owners: ReadonlyMap<Chord, KeyCommand>;
  /** Built-in chords whose commands moved elsewhere: they do nothing */
  readonly left: ReadonlySet<Chord>;
}

/** What the keymap changes. Every other chord is still the built-in one's. */
export function keyTable(map: Keymap, commands: readonly KeyCommand[]): KeyTable {
  const owners = new Map<Chord, KeyCommand>();
  const left = new Set<Chord>();
  for (const command of commands) {
    const chord = shortcutFor(map, command);
    if (chord === command.builtIn) continue;
    if (chord && !owners.has(chord)) owners.set(chord, command);
    if (command.builtIn) left.add(command.builtIn);
  }
  return { owners, left };
}
