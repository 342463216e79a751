import { latinKey } from "../base/latin-key.ts";
import type { MenuNode } from "./menu-tree.ts";

/** The parts of a key press that a shortcut is compared with */
export type KeyPress = Pick<KeyboardEvent, "key" | "code" | "ctrlKey" | "metaKey" | "altKey" | "shiftKey">;

/** The item whose shortcut was pressed: one that is enabled and whose shortcut acts. */
export function itemForKeys(tree: readonly MenuNode[], press: KeyPress, mac: boolean): MenuNode | null {
  const pressed = chordOf(press);
  if (!pressed) return null;
  const search = (nodes: readonly MenuNode[]): MenuNode | null => {
    for (const node of nodes) {
      if (!node.enabled) continue;
      if (node.submenu) {
        const inner = search(node.submenu);
        if (inner) return inner;
      } else if (node.id && node.acts && node.accelerator && chordFrom(node.accelerator, mac) === pressed) {
        return node;
      }
    }
    return null;
  };
  return search(tree);
}

/** Keys that a text field needs itself: typing, moving, deleting and the editing chords. */
export function belongsToTextField(press: KeyPress): boolean {
  if (press.key.length > 1) return !/^F\d/.test(press.key) && press.key !== "Escape";
  if (!press.ctrlKey && !press.metaKey) return true;
  return !press.altKey && isEditingKey(press);
}

/** With Ctrl or Cmd: select all, copy, paste, cut, redo and undo */
export const isEditingKey = (press: KeyPress): boolean => /^[acvxyz]$/.test(latinKey(press));

/** "C-A-M-S-KEY": one spelling for pressed keys and for shortcuts as menus write them */
function spell(control: boolean, alt: boolean, meta: boolean, shift: boolean, key: string): string {
  return `${control ? "C-" : ""}${alt ? "A-" : ""}${meta ? "M-" : ""}${shift ? "S-" : ""}${key}`;
}

function chordFrom(accelerator: string, mac: boolean): string {
  const words = accelerator.split("+");
  const key = words.pop()!.toUpperCase();
  const has = (...names: string[]) => words.some((word) => names.includes(word));
  const either = has("CmdOrCtrl", "CommandOrControl");
  return spell(
    has("Ctrl", "Control") || (either && !mac),
    has("Alt", "Option"),
    has("Cmd", "Command", "Meta") || (either && mac),
    has("Shift") && key !== "PLUS",
    key,
  );
}

function chordOf(press: KeyPress): string | null {
  const key = keyName(press);
  if (!key) return null;
  const shift = press.shiftKey && key !== "PLUS";
  return spell(press.ctrlKey, press.altKey, press.metaKey, shift, key);
}

const namedKeys: Readonly<Record<string, string>> = {
  " ": "SPACE",
  ArrowLeft: "LEFT",
  ArrowRight: "RIGHT",
  ArrowUp: "UP",
  ArrowDown: "DOWN",
  "+": "PLUS",
  "=": "PLUS",
};

const unshifted: Readonly<Record<string, string>> = {
  Minus: "-",
  Equal: "PLUS",
  BracketLeft: "[",
  BracketRight: "]",
  Semicolon: ";",
  Quote: "'",
  Comma: ",",
  Period: ".",
  Slash: "/",
  Backslash: "\\",
  Backquote: "`",
};

/** What is printed on the key, whatever Shift, Alt or another alphabet make of it. */
function keyName({ key, code, shiftKey, altKey }: KeyPress): string | null {
  if (["Control", "Shift", "Alt", "Meta", "Dead", "Unidentified"].includes(key)) return null;
  if (namedKeys[key]) return namedKeys[key];
  if (key.length > 1 || /^[a-z]$/i.test(key)) return key.toUpperCase();
  const plain = !shiftKey && !altKey && /^[!-~]$/.test(key);
  if (plain) return key;
  return /^(?:Key|Digit|Numpad)([A-Z0-9])$/.exec(code)?.[1] ?? unshifted[code] ?? key.toUpperCase();
}
