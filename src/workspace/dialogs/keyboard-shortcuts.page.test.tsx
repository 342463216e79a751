/*
 * Drives the shortcuts dialog in a real page and compares what it shows with what the keymap
 * stores. Buttons are found by a label that holds the command's present shortcut, a click on one
 * starts a recording, and key events then go to whichever element has the focus.
 */
import { flushSync } from "react-dom";
import { beforeEach, expect, test } from "vitest";
import { named, show } from "../../../tests/page/show.tsx";
import { keymap, saveKeymap } from "../../commands/keys/keymap.ts";
import { testWorkspace } from "../commands/test-workspace.ts";
import { WorkspaceContext } from "../workspace.ts";
import { EditorShortcuts } from "./keyboard-shortcuts.tsx";

// The keymap lives outside the component, so changes made by one test would reach the next without
// this.
beforeEach(() => saveKeymap({ preset: "vemble", overrides: {} }));

function openDialog() {
  let closed = false;
  const close = () => {
    closed = true;
  };
  show(
    <WorkspaceContext value={testWorkspace().workspace}>
      <EditorShortcuts onClose={close} />
    </WorkspaceContext>,
  );
  return { isClosed: () => closed };
}

const record = (label: string) => flushSync(() => named(label).click());

function press(key: string, code: string, ctrlKey = false): void {
  // It bubbles, so handlers on ancestors of the focused element get it as well.
  const event = new KeyboardEvent("keydown", { key, code, ctrlKey, bubbles: true, cancelable: true });
  flushSync(() => document.activeElement!.dispatchEvent(event));
}

const note = () => document.querySelector(".vemble-keys [role=status]")?.textContent;

test("a pressed chord is the command's from now on, and whoever had it loses it", () => {
  openDialog();
  record("Shortcut of Transform again: Ctrl+Shift+T");
  // A modifier alone doesn't finish the recording: the note stays empty and the next key still
  // counts.
  press("Shift", "ShiftLeft");
  expect(note()).toBe("");
  press("d", "KeyD", true);
  expect(note()).toBe("Ctrl+D moved from “Deselect”.");
  // Ctrl is stored as Mod, and the empty string records that Deselect now has no shortcut at all.
  expect(keymap.get().overrides).toEqual({
    "menu:Object/Transform/Transform again": "Mod+D",
    "menu:Select/Deselect": "",
  });
  expect(JSON.parse(localStorage.getItem("vemble-keymap-v1")!)).toEqual(keymap.get());

  // The label has changed with the binding, so the old one would no longer find this button.
  record("Shortcut of Transform again: Ctrl+D");
  press("Backspace", "Backspace");
  expect(note()).toBe("Shortcut cleared.");
  flushSync(() => named("Reset my changes").click());
  expect(keymap.get().overrides).toEqual({});
});

test("what is typed into the search is no shortcut, and copying keeps its keys", () => {
  openDialog();
  named("Shortcut of Pen tool: P").focus();
  record("Shortcut of Pen tool: P");
  // Moving the focus away ends the recording, so the "u" that follows binds nothing.
  flushSync(() => named("Find a command or a shortcut").focus());
  press("u", "KeyU");
  expect([note(), keymap.get().overrides]).toEqual(["", {}]);
  record("Shortcut of Pen tool: P");
  press("c", "KeyC", true);
  // Copy's chord is refused with a note, and the overrides stay empty.
  expect([note(), keymap.get().overrides]).toEqual(["Ctrl+C stays with “Copy”.", {}]);
});

test("Escape ends a recording first, and then closes the dialog", () => {
  const { isClosed } = openDialog();
  record("Shortcut of Pen tool: P");
  press("Escape", "Escape");
  expect([isClosed(), keymap.get().overrides, named("Shortcut of Pen tool: P").textContent]).toEqual([
    false,
    {},
    "P",
  ]);
  press("Escape", "Escape");
  expect(isClosed()).toBe(true);
});
