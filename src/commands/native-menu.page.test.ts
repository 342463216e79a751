/*
 * Checks how drawn shortcuts become accelerators, how an id made for the host leads back to an
 * action, and which edit target a text command reaches. The menus are literals: toNativeMenus
 * makes the host's copy, and resolveMenuCommand gets the same literals again with an id. Targets
 * taken with takeEditing outlive the call, so the last test gives back each one it takes.
 */
import { expect, test, vi } from "vitest";
import { takeEditing } from "./edit-target.ts";
import type { Menu } from "./menu-item.ts";
import { resolveMenuCommand, toAccelerator, toNativeMenus } from "./native-menu.ts";

// The modifier is cut out once, so "Ctrl++" leaves a "+", which is spelt Plus.
test.each([
  ["⇧⌘S", "Shift+CmdOrCtrl+S"],
  ["⇧Ctrl+S", "Shift+CmdOrCtrl+S"],
  ["⌥⇧⌘W", "Alt+Shift+CmdOrCtrl+W"],
  ["⌘+", "CmdOrCtrl+Plus"],
  ["Ctrl++", "CmdOrCtrl+Plus"],
  ["⌘−", "CmdOrCtrl+-"],
  ["⌘'", "CmdOrCtrl+'"],
])("the shortcut %s acts as %s", (shortcut, accelerator) => {
  expect(toAccelerator(shortcut)).toEqual({ accelerator });
});

// None of these holds CmdOrCtrl, and that alone sets registerAccelerator to false.
test.each([
  ["M", "M"],
  ["F6", "F6"],
  ["⌫", "Backspace"],
  ["↵", "Enter"],
  ["?", "/"],
])("the key %s is only shown, so that it stays the page's", (shortcut, accelerator) => {
  expect(toAccelerator(shortcut)).toEqual({ accelerator, registerAccelerator: false });
});

test("an id leads back to its item, dividers counted, and never to one that can't run", () => {
  const run = vi.fn();
  const menus: Menu[] = [
    { label: "File", items: [{ label: "Open…", action: () => run("open") }] },
    {
      label: "Edit",
      items: [
        { label: "Cut", action: () => run("cut") },
        "divider",
        { label: "Off", disabled: true, action: () => run("off") },
        { label: "More", items: [{ label: "Open…", action: () => run("inner") }] },
      ],
    },
  ];
  const [file, edit] = toNativeMenus(menus);
  expect(file.items).toMatchObject([{ id: "app:open", enabled: true }]);
  // The divider takes place 1, so "Off" is 1.2. The inner "Open…" has the path "Edit/More/Open…"
  // and therefore keeps an id of places.
  expect(edit.items).toMatchObject([
    { role: "cut" },
    "divider",
    { id: "menu:1.2", enabled: false },
    { submenu: [{ id: "menu:1.3.0" }] },
  ]);
  for (const id of ["app:open", "menu:1.3.0"]) resolveMenuCommand(menus, id)!();
  expect(run.mock.calls).toEqual([["open"], ["inner"]]);
  // In turn: a menu without an item, a divider, a disabled item, a submenu without an action, a
  // place outside the menus, and a place that is no number.
  for (const id of ["menu:1", "menu:1.1", "menu:1.2", "menu:1.3", "menu:9.9", "menu:x"]) {
    expect(resolveMenuCommand(menus, id)).toBeNull();
  }
});

test("Undo reaches what lies in front, also when the document beneath has nothing to undo", () => {
  const ran: string[] = [];
  const steps = (name: string, inDialog: boolean) =>
    takeEditing({ inDialog, undo: () => ran.push(name), redo: () => ran.push("redo") });
  const menus: Menu[] = [
    { label: "Edit", items: [{ label: "Undo", disabled: true, action: () => ran.push("menu") }] },
  ];
  const press = (dialogOpen: boolean) => resolveMenuCommand(menus, "text:0.0", dialogOpen)?.();
  const isEnabled = () => (toNativeMenus(menus)[0].items[0] as { enabled: boolean }).enabled;
  press(false);
  expect([isEnabled(), ran]).toEqual([false, []]);
  const leaveScene = steps("scene", false);
  // Only the scene's target is there, and it is not for dialogs; the item itself is disabled, so
  // nothing runs.
  press(true);
  const leaveDialog = steps("dialog", true);
  press(true);
  // The item is still disabled, but a target that has been taken is enough to enable a text
  // command.
  expect(isEnabled()).toBe(true);
  leaveDialog();
  press(false);
  leaveScene();
  press(false);
  expect(ran).toEqual(["dialog", "scene"]);
});
