import { expect, test } from "vitest";
import { belongsToTextField, itemForKeys, type KeyPress } from "./menu-keys.ts";
import { describeMenu, findMenuItem, menuTree } from "./menu-tree.ts";

const item = (id: string, more = {}) => ({ label: id, id, ...more });
const around = { platform: "linux", recent: [], development: false };

test("Open Recent stands after Open, with twelve files at most", () => {
  const recent = Array.from({ length: 15 }, (_, index) => `/a/${index}.vemble`);
  const tree = (items: ReturnType<typeof item>[], paths: string[]) =>
    menuTree({ menus: [{ label: "File", items }] }, { ...around, recent: paths })[0].submenu!;
  const menu = tree([item("new"), item("app:open"), item("save")], recent);
  expect(menu.map(({ label }) => label)).toEqual(["new", "app:open", "Open Recent", "save"]);
  expect(menu[2].submenu!.length).toBe(14);
  expect(describeMenu(tree([item("save")], [])[0])).toBe("Open Recent { No recent designs (off) }");
});

test("the window menu lists the tabs, and macOS has a menu of the application", () => {
  const tabs = [{ id: "t1", title: "• Papermoth", active: true }];
  const linux = menuTree({ tabs }, around);
  expect(findMenuItem(linux, ["Window", "• Papermoth"])).toMatchObject({ id: "app:tab:t1", checked: true });
  expect(findMenuItem(linux, ["Window", "Papermoth"])).toBeNull();
  expect(menuTree({ tabs }, { ...around, platform: "darwin" }).map(({ label }) => label)).toEqual([
    "Vemble",
    "Window",
  ]);
});

const press = (key: string, code: string, held = ""): KeyPress => ({
  key,
  code,
  ctrlKey: held.includes("C"),
  altKey: held.includes("A"),
  shiftKey: held.includes("S"),
  metaKey: held.includes("M"),
});

test.each([
  ["CmdOrCtrl+S", press("s", "KeyS", "C"), true],
  ["CmdOrCtrl+S", press("S", "KeyS", "CS"), false],
  ["Shift+CmdOrCtrl+S", press("S", "KeyS", "CS"), true],
  ["CmdOrCtrl+Plus", press("=", "Equal", "C"), true],
  ["CmdOrCtrl+Plus", press("+", "Equal", "CS"), true],
  ["CmdOrCtrl+-", press("-", "Minus", "C"), true],
  ["Alt+CmdOrCtrl+L", press("ł", "KeyL", "CA"), true],
  ["CmdOrCtrl+S", press("ы", "KeyS", "C"), true],
  ["Shift+CmdOrCtrl+1", press("!", "Digit1", "CS"), true],
  ["CmdOrCtrl+[", press("[", "BracketLeft", "C"), true],
  ["F6", press("F6", "F6"), true],
  ["Backspace", press("Backspace", "Backspace"), true],
])("%s is pressed by %j: %s", (accelerator, keys, expected) => {
  const tree = menuTree({ menus: [{ label: "Edit", items: [item("it", { accelerator })] }] }, around);
  expect(itemForKeys(tree, keys, false)?.id === "it").toBe(expected);
});

test("a text field keeps its own chords on every keyboard", () => {
  const paste = [press("v", "KeyV", "C"), press("м", "KeyV", "C"), press("ω", "KeyV", "M")];
  expect(paste.map(belongsToTextField)).toEqual([true, true, true]);
  expect(belongsToTextField(press("ы", "KeyS", "C"))).toBe(false);
});
