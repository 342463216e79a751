/*
 * Checks how a chord comes from a key press or a menu's text, how it is written on each platform,
 * and which command a keymap gives it to. Presses are plain records, and platform and keymap are
 * passed in, so the results don't depend on the machine or on stored settings.
 */
import { expect, test } from "vitest";
import type { KeyCommand } from "../command.ts";
import { formatShortcut, parseShortcut, pressedChord } from "./chord.ts";
import type { KeyPresets } from "./key-presets.ts";
import { type Keymap, keyTable } from "./keymap.ts";

/**
 * `held` is searched for names: "ctrl shift" sets two modifiers.
 */
const press = (key: string, code: string, held = "") => ({
  key,
  code,
  ctrlKey: held.includes("ctrl"),
  metaKey: held.includes("meta"),
  altKey: held.includes("alt"),
  shiftKey: held.includes("shift"),
});

test.each([
  [press("z", "KeyZ", "ctrl"), "Mod+Z"],
  [press("Z", "KeyY", "ctrl shift"), "Mod+Shift+Z"], // German: the printed letter counts
  [press("-", "Slash", "ctrl"), "Mod+-"], // German
  [press("+", "Equal", "ctrl shift"), "Mod+="],
  [press("я", "KeyZ", "ctrl"), "Mod+Z"],
  [press("%", "Digit5", "shift"), "Shift+5"],
  [press("å", "KeyA", "alt"), "Alt+A"],
  [press("?", "Minus", "shift"), "Shift+/"],
  [press("5", "Numpad5"), "5"],
  [press("F6", "F6"), "F6"],
  [press("Shift", "ShiftLeft", "shift"), null],
])("the press %o is %s", (event, chord) => {
  expect(pressedChord(event, false)).toBe(chord);
});

test("on a Mac, Cmd is Mod and Control stays itself", () => {
  expect(pressedChord(press("z", "KeyZ", "meta ctrl"), true)).toBe("Mod+Ctrl+Z");
});

test.each([
  ["⇧⌘S", "Mod+Shift+S", "⇧⌘S", "Ctrl+Shift+S"],
  ["⇧Ctrl+S", "Mod+Shift+S", "⇧⌘S", "Ctrl+Shift+S"],
  ["Ctrl++", "Mod+=", "⌘=", "Ctrl+="],
  ["⌥⌘0", "Mod+Alt+0", "⌥⌘0", "Ctrl+Alt+0"],
  ["?", "Shift+/", "⇧/", "Shift+/"],
  ["↵", "Enter", "↵", "Enter"],
  ["F6", "F6", "F6", "F6"],
])("the menu's %s is the chord %s", (text, chord, mac, other) => {
  expect(parseShortcut(text)).toBe(chord);
  // Not always the text that was parsed: "⇧Ctrl+S" comes back as "⇧⌘S" on a Mac, since both
  // spellings mean the same chord.
  expect([formatShortcut(chord, true), formatShortcut(chord, false)]).toEqual([mac, other]);
});

test("a command that moved leaves its old key dead, and the first to claim a key has it", () => {
  const command = (ids: readonly string[], builtIn: string | null): KeyCommand => ({
    ids,
    label: "",
    group: "",
    builtIn,
    enabled: () => true,
    run: () => undefined,
  });
  const shapes = command(["tool:shape"], "R");
  const marquee = command(["tool:marquee"], "M");
  const eraser = command(["tool:eraser"], "E");
  // Two ids for one command, as a menu entry with an opposite has them.
  const lock = command(["menu:Object/Lock", "menu:Object/Unlock"], "Mod+L");
  const commands = [shapes, marquee, eraser, lock];
  const presets: KeyPresets = {
    vemble: {},
    illustrator: { "tool:shape": "M", "tool:eraser": "", "menu:Object/Lock": "Mod+2" },
    photoshop: {},
  };
  const table = (overrides: Keymap["overrides"]) =>
    keyTable({ preset: "illustrator", overrides }, commands, presets);

  const plain = table({});
  expect(plain.owners.get("M")).toBe(shapes);
  expect(plain.owners.get("Mod+2")).toBe(lock);
  // "M" is missing here: the marquee still has its built-in chord and so counts as unmoved, though
  // the shapes now own the key. The eraser's "E" is left because the preset's empty chord takes it
  // away.
  expect([...plain.left]).toEqual(["R", "E", "Mod+L"]);

  // Chosen under another preset
  expect(table({ "tool:marquee": "Mod+2", "menu:Object/Lock": "M" }).owners.get("M")).toBe(lock);

  // The lock's override stands under its second id and still beats the preset's entry under the
  // first, as all overrides are asked before the preset. The eraser's override equals its built-in
  // chord, so it changes nothing and "E" isn't left.
  const changed = table({ "menu:Object/Unlock": "Mod+9", "tool:eraser": "E" });
  expect(changed.owners.get("Mod+9")).toBe(lock);
  expect(changed.left.has("E")).toBe(false);
});
