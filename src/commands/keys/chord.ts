import { isMac } from "../../base/platform.ts";

/** "Mod+Alt+Shift+K": the modifiers always in the order Mod, Ctrl, Alt, Shift. Mod is Cmd on a Mac, else Ctrl. */
export type Chord = string;

type KeyPress = Pick<KeyboardEvent, "key" | "code" | "ctrlKey" | "metaKey" | "altKey" | "shiftKey">;

const codeNames: Readonly<Record<string, string>> = {
  BracketLeft: "[",
  BracketRight: "]",
  Semicolon: ";",
  Quote: "'",
  Slash: "/",
  Backslash: "\\",
  Comma: ",",
  Period: ".",
  Minus: "-",
  Equal: "=",
  Backquote: "`",
  Space: "Space",
  Enter: "Enter",
  NumpadEnter: "Enter",
  Escape: "Escape",
  Backspace: "Backspace",
  Delete: "Delete",
  Tab: "Tab",
  Home: "Home",
  End: "End",
  ArrowUp: "Up",
  ArrowDown: "Down",
  ArrowLeft: "Left",
  ArrowRight: "Right",
  NumpadAdd: "=",
  NumpadSubtract: "-",
};

/**
 * What a key press is called, or null for a modifier alone. Letters and signs go by what is printed on the key, so
 * that Undo is where each keyboard has its Z; with Alt, which changes the sign, by the key's place.
 */
export function pressedChord(press: KeyPress, mac = isMac): Chord | null {
  const name = keyName(press);
  if (!name) return null;
  return joined(
    {
      Mod: mac ? press.metaKey : press.ctrlKey,
      Ctrl: mac && press.ctrlKey,
      Alt: press.altKey,
      // "+" needs Shift on some keyboards and none on others.
      Shift: press.shiftKey && press.key !== "+",
    },
    name,
  );
}

function keyName({ key, code, altKey, shiftKey }: KeyPress): string | undefined {
  if (!altKey) {
    if (/^[a-z]$/i.test(key)) return key.toUpperCase();
    if (key === "+") return "=";
    if (key === "?") return "/";
    if (!shiftKey && /^[[\];'/\\,.\-=`\d]$/.test(key)) return key;
  }
  return /^(?:Key([A-Z])|Digit(\d)|(F\d\d?))$/.exec(code)?.slice(1).find(Boolean) ?? codeNames[code];
}

const modifiers = ["Mod", "Ctrl", "Alt", "Shift"] as const;
type Held = Partial<Record<(typeof modifiers)[number], boolean>>;

const joined = (held: Held, key: string): Chord => [...modifiers.filter((name) => held[name]), key].join("+");

const glyphs = [
  ["⌃", "Ctrl"],
  ["⌥", "Alt"],
  ["Alt+", "Alt"],
  ["⇧", "Shift"],
  ["Shift+", "Shift"],
  ["⌘", "Mod"],
  ["Ctrl+", "Mod"],
] as const;

const glyphKeys: Readonly<Record<string, string>> = {
  "+": "=",
  "−": "-",
  "⌫": "Backspace",
  "↵": "Enter",
  "?": "/",
  "}": "]",
  "{": "[",
  "←": "Left",
  "→": "Right",
  "↑": "Up",
  "↓": "Down",
};

/** The chord of a menu's shortcut text, such as "⇧⌘S". */
export function parseShortcut(shortcut = ""): Chord | null {
  let key = shortcut.replace(/\s/g, "");
  const held: Held = {};
  for (const [glyph, name] of glyphs) {
    if (!key.includes(glyph)) continue;
    held[name] = true;
    key = key.replaceAll(glyph, "");
  }
  if (!key) return null;
  if (key === "?") held.Shift = true;
  return joined(held, glyphKeys[key] ?? (key.length > 1 ? key : key.toUpperCase()));
}

const arrows = { Up: "↑", Down: "↓", Left: "←", Right: "→" };
const macKeys: Readonly<Record<string, string>> = {
  ...arrows,
  Backspace: "⌫",
  Delete: "⌦",
  Enter: "↵",
  Escape: "esc",
  Tab: "⇥",
};

/** How a chord reads on this machine: "⇧⌘S" or "Ctrl+Shift+S"; nothing for no chord. */
export function formatShortcut(chord: Chord | null, mac = isMac): string {
  if (!chord) return "";
  const parts = chord.split("+");
  const key = parts.pop()!;
  if (!mac) {
    const names = parts.map((name) => (name === "Mod" ? "Ctrl" : name));
    return [...names, (arrows as Record<string, string>)[key] ?? key].join("+");
  }
  const held = [
    ["Ctrl", "⌃"],
    ["Alt", "⌥"],
    ["Shift", "⇧"],
    ["Mod", "⌘"],
  ].flatMap(([name, glyph]) => (parts.includes(name!) ? glyph : []));
  return held.join("") + (macKeys[key] ?? key);
}
