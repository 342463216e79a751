import { isTextField } from "../base/text-field.ts";
import type { NativeMenu, NativeMenuItem } from "../bridge/records.ts";
import { editTarget, editTargets } from "./edit-target.ts";
import type { Menu, MenuItem } from "./menu-item.ts";

type Entry = Exclude<MenuItem, "divider">;

/** The system's own commands, which raise the page's clipboard events */
const roles: Readonly<Record<string, string>> = {
  "Edit/Cut": "cut",
  "Edit/Copy": "copy",
  "Edit/Paste": "paste",
};

/** Act on the text field that has the focus before they act on the design */
const textCommands: ReadonlySet<string> = new Set([
  "Edit/Undo",
  "Edit/Redo",
  "Edit/Select all",
  "Select/All",
]);

/**
 * The menus as the host can take them: without actions, and with an id on each command. An id is the road of
 * positions to its item, dividers counted, and holds for these very menus.
 */
export const toNativeMenus = (menus: readonly Menu[]): NativeMenu[] =>
  menus.map(({ label, items }, place) => ({ label, items: convert(items, label, [place]) }));

const convert = (items: readonly MenuItem[], path: string, places: readonly number[]): NativeMenuItem[] =>
  items.map((item, place) =>
    item === "divider" ? item : nativeItem(item, `${path}/${item.label}`, [...places, place]),
  );

function nativeItem(item: Entry, path: string, places: readonly number[]): NativeMenuItem {
  const { label, items, disabled = false, checked, shortcut } = item;
  if (roles[path]) return { label, role: roles[path], ...toAccelerator(shortcut) };
  if (items) return { label, enabled: !disabled, submenu: convert(items, path, places) };
  const kind = textCommands.has(path) ? "text" : "menu";
  return {
    label,
    id: path === "File/Open…" ? "app:open" : `${kind}:${places.join(".")}`,
    // What lies in front may have something to undo though the document beneath has nothing.
    enabled: !disabled || (kind === "text" && editTargets.get().length > 0),
    ...(checked !== undefined && { checked }),
    ...toAccelerator(shortcut),
  };
}

const modifiers = [
  ["⌃", "Ctrl"],
  ["⌥", "Alt"],
  ["Alt+", "Alt"],
  ["⇧", "Shift"],
  ["Shift+", "Shift"],
  ["⌘", "CmdOrCtrl"],
  ["Ctrl+", "CmdOrCtrl"],
] as const;

const keyNames: Readonly<Record<string, string>> = {
  "+": "Plus",
  "−": "-",
  "⌫": "Backspace",
  "↵": "Enter",
  "?": "/",
  "}": "]",
  "{": "[",
};

/** "⇧⌘S" becomes "Shift+CmdOrCtrl+S". Without Ctrl or Cmd it is only shown, so that plain letters stay the page's. */
export function toAccelerator(shortcut = ""): { accelerator?: string; registerAccelerator?: false } {
  let key = shortcut.replace(/\s/g, "");
  const held = new Set<string>();
  for (const [glyph, name] of modifiers) {
    if (!key.includes(glyph)) continue;
    held.add(name);
    key = key.replace(glyph, "");
  }
  if (!key) return {};
  const accelerator = [...held, keyNames[key] ?? key.toUpperCase()].join("+");
  return held.has("CmdOrCtrl") ? { accelerator } : { accelerator, registerAccelerator: false };
}

/**
 * The action of an id that the host sent back, or null when there is none to run. While a dialog lies over
 * everything, only commands for texts and for its own steps are left.
 */
export function resolveMenuCommand(
  menus: readonly Menu[],
  id: string,
  dialogOpen = false,
): (() => void) | null {
  const item = id === "app:open" ? openItem(menus) : itemAt(menus, id);
  if (!item) return null;
  if (id.startsWith("text:")) {
    const edit = textEdits[item.label] ?? "selectAll";
    if (isTextField(document.activeElement)) return () => void document.execCommand(edit);
    const target = editTarget(dialogOpen);
    if (target) return () => void target[edit]?.();
  }
  return (!dialogOpen && !item.disabled && item.action) || null;
}

const openItem = (menus: readonly Menu[]): Entry | undefined =>
  menus
    .find(({ label }) => label === "File")
    ?.items.find((item): item is Entry => item !== "divider" && item.label === "Open…");

function itemAt(menus: readonly Menu[], id: string): Entry | undefined {
  const places = id
    .replace(/^(menu|text):/, "")
    .split(".")
    .map(Number);
  let items: readonly MenuItem[] | undefined = menus[places.shift()!]?.items;
  let found: MenuItem | undefined;
  for (const place of places) {
    found = items?.[place];
    if (!found || found === "divider") return undefined;
    items = found.items;
  }
  return found as Entry | undefined;
}

const textEdits: Readonly<Record<string, "undo" | "redo">> = { Undo: "undo", Redo: "redo" };
