import { createElement } from "react";
import { flushSync } from "react-dom";
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { show } from "../../../tests/page/show.tsx";
import type { PresetID } from "../../commands/keys/key-presets.ts";
import { saveKeymap } from "../../commands/keys/keymap.ts";
import type { MenuItem } from "../../commands/menu-item.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import { Overlays } from "../../kit/index.ts";
import { editorContextMenu } from "./context-menu.ts";
import { buildEditorMenus } from "./editor-commands.ts";
import { listenToEditorKeys } from "./keys/keyboard.ts";
import { square, testWorkspace } from "./test-workspace.ts";

beforeEach(() => {
  localStorage.clear();
  setPreset("vemble");
});

const setPreset = (preset: PresetID, overrides = {}) => saveKeymap({ preset, overrides });

const codes: Readonly<Record<string, string>> = { "[": "BracketLeft", "]": "BracketRight", "/": "Slash" };

/** "ctrl shift z" as a US keyboard sends it; tells whether somebody took it */
function press(text: string, on: EventTarget = document.body): boolean {
  const held = text.split(" ");
  const key = held.pop()!;
  const letter = /^[a-z]$/i.test(key);
  const event = new KeyboardEvent("keydown", {
    key: letter && held.includes("shift") ? key.toUpperCase() : key,
    code: letter ? `Key${key.toUpperCase()}` : (codes[key] ?? key.replace(/^(\d)$/, "Digit$1")),
    ctrlKey: held.includes("ctrl"),
    altKey: held.includes("alt"),
    shiftKey: held.includes("shift"),
    bubbles: true,
    cancelable: true,
  });
  on.dispatchEvent(event);
  return event.defaultPrevented;
}

function typing() {
  const desk = testWorkspace([square("a"), square("b", { x: 40, z: 20 }), square("c", { x: 70, z: 30 })]);
  onTestFinished(listenToEditorKeys(desk.workspace));
  return { ...desk, state: desk.editor.state.get };
}

test("letters pick tools, and chords run what the menus show beside them", () => {
  const { state, select, called, layer } = typing();
  const tools = ["p", "m", "v"].map((key) => {
    press(key);
    return state().tool;
  });
  expect(tools).toEqual(["pen", "marquee", "select"]);

  select("a", "b");
  press("ctrl g");
  expect(layer(state().sel.ids[0])?.kind).toBe("group");
  press("ctrl shift g");
  expect(state().sel.ids.toSorted()).toEqual(["a", "b"]);
  press("ctrl z");
  press("ctrl z");
  expect([state().canUndo, state().sel.ids.length]).toEqual([false, 2]);

  press("ctrl s");
  press("ctrl shift s");
  expect(called).toEqual(["save", "save as"]);
});

test("a key that can't act now says what it needs", () => {
  const { select, layer } = typing();
  const page = show(createElement(Overlays));
  select();
  flushSync(() => press("ctrl j"));
  expect(page.textContent).toContain("Select a layer first.");
  select("a");
  flushSync(() => press("ctrl shift g"));
  expect(page.textContent).toContain("Select a group first.");
  expect(page.textContent).not.toContain("Select a layer first.");
  expect(layer("a")).toBeDefined();
});

test("digits set the layers' opacity, and the brush's while painting", () => {
  const { state, select, layer, editor, said } = typing();
  select("a", "b");
  press("5");
  expect([layer("a")?.opacity, layer("b")?.opacity, layer("c")?.opacity]).toEqual([0.5, 0.5, 1]);
  editor.setTool("brush");
  press("3");
  press("shift 0");
  expect([state().options.brushOpacity, state().options.brushFlow, layer("a")?.opacity]).toEqual([
    30, 100, 0.5,
  ]);
  expect(said).toEqual(["Opacity 50%", "Brush opacity 30%", "Brush flow 100%"]);
});

test.each([
  [24, "]", 29],
  [24, "[", 20],
  [1000, "]", 1000],
  [1, "[", 1],
])("a brush of %i pixels and %s make one of %i", (from, key, to) => {
  const { editor, state } = typing();
  editor.setTool("brush");
  editor.setOption("brushSize", from);
  press(key);
  expect(state().options.brushSize).toBe(to);
});

test("arrows nudge what is free, and a run of them is one step", () => {
  const { editor, select, layer, session } = typing();
  select("b");
  press("ctrl l");
  select("a", "b");
  press("ArrowRight");
  press("shift ArrowDown");
  expect(layer("a")).toMatchObject({ x: 10.5, y: 30 });
  expect(layer("b")).toMatchObject({ x: 40, y: 20 });
  expect(session.past).toHaveLength(2);
  editor.history.undo();
  expect(layer("a")).toMatchObject({ x: 10, y: 20 });
});

test("Escape leaves one thing at a time", () => {
  const { editor, select, state } = typing();
  select("a", "b");
  press("ctrl g");
  const [group] = state().sel.ids;
  press("Enter");
  select("a");
  editor.setTool("pen");
  const seen = [1, 2, 3].map(() => {
    press("Escape");
    return [state().tool, state().scope, state().sel.ids];
  });
  expect(seen).toEqual([
    ["select", group, ["a"]],
    ["select", null, [group]],
    ["select", null, []],
  ]);
});

test("keys typed into a field, and those under an open dialog, never reach the design", () => {
  const { editor, select, layer, state } = typing();
  select("a");
  const field = document.body.appendChild(document.createElement("input"));
  expect(press("Delete", field)).toBe(false);
  field.remove();
  editor.openDialog("export");
  press("Delete");
  press("p");
  expect([layer("a") !== undefined, state().tool]).toEqual([true, "select"]);
});

test("another keymap: menus show the new keys, they act, and the old ones are dead", () => {
  const { workspace, select, layer, state } = typing();
  setPreset("illustrator");
  const shown = keysOf(workspace);
  expect(shown["Object/Lock"]).toBe("Ctrl+2");
  expect(shown["Edit/Duplicate"]).toBe("Ctrl+J");
  select("a");
  press("ctrl 2");
  expect(layer("a")?.locked).toBe(true);
  expect(press("ctrl l")).toBe(true);
  expect(layer("a")?.locked).toBe(true);
  press("m");
  expect(state().tool).toBe("shape");
  press("e");
  expect(state().tool).toBe("shape");

  setPreset("vemble", { "menu:Object/Lock": "Mod+D" });
  expect(keysOf(workspace)).toMatchObject({ "Object/Unlock": "Ctrl+D", "Select/Deselect": undefined });
  press("ctrl alt shift k");
  expect(state().dialog?.id).toBe("keys");
});

/** The shortcut beside each item */
function keysOf(workspace: Parameters<typeof buildEditorMenus>[0]): Record<string, string | undefined> {
  const walk = (items: readonly MenuItem[], path: string): [string, string | undefined][] =>
    items.flatMap((item) => {
      if (item === "divider") return [];
      const name = `${path}/${item.label}`;
      return item.items ? walk(item.items, name) : [[name, item.shortcut]];
    });
  return Object.fromEntries(buildEditorMenus(workspace).flatMap(({ label, items }) => walk(items, label)));
}

test("the context menu offers what fits the selection", () => {
  const { workspace, select } = typing();
  const labels = () => editorContextMenu(workspace).flatMap((item) => (item === "divider" ? [] : item.label));
  expect(labels()).toContain("Add artboard beside this");
  select("a");
  expect(labels()).toContain("Mark for asset export");
  expect(labels()).not.toContain("Ungroup");
  select("a", "b");
  expect(labels()).not.toContain("Mark for asset export");
  press("ctrl g");
  expect(labels()).toContain("Ungroup");
});

test("Enter begins typing in a text, but not in a locked one", () => {
  const { editor, state, select, said } = typing();
  const words = { kind: "text", text: "Salt", name: "Title" } as const;
  editor.commit(updateLayers(state().doc, state().sel.boardID, ["a"], { ...words, locked: true }));
  editor.commit(updateLayers(state().doc, state().sel.boardID, ["b"], words));
  select("a");
  press("Enter");
  expect([state().editing, said]).toEqual([null, ["“Title” is locked. Unlock it in Layers to edit it."]]);
  select("b");
  press("Enter");
  expect(state().editing).toBe("b");
});

test("locked layers stay when the others beside them are moved once more or deleted", () => {
  const { workspace, editor, state, select, layer } = typing();
  editor.commit(updateLayers(state().doc, state().sel.boardID, ["a"], { locked: true }));
  select("a", "b");
  workspace.memory.patch({ lastTransform: { kind: "move", dx: 20, dy: 0, copy: false } });
  press("ctrl shift t");
  expect([layer("a")?.x, layer("b")?.x]).toEqual([10, 50]);
  select("a", "b");
  press("Delete");
  expect([layer("a")?.id, layer("b"), state().sel.ids]).toEqual(["a", undefined, ["a"]]);
  const before = state().doc;
  press("Delete");
  expect(state().doc).toBe(before);
});
