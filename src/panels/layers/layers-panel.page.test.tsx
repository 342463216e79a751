import { beforeEach, expect, test } from "vitest";
import { showInEditor } from "../../../tests/page/editor.tsx";
import { hand } from "../../../tests/page/hand.ts";
import { named } from "../../../tests/page/show.tsx";
import type { Editor } from "../../canvas/editor/editor.ts";
import { designFromArtboards } from "../../design/document.ts";
import { defaultOuterGlow } from "../../design/layer-effects.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { LayerKind, LayerPatch } from "../../design/records/index.ts";
import { LayersPanel } from "./layers-panel.tsx";

beforeEach(() => localStorage.clear());

const layer = (id: string, z: number, fields: LayerPatch = {}, kind: LayerKind = "shape") =>
  createLayer(kind, { id, name: id, z, ...fields });

/** From the top: A, B, Group with C and D, E */
const design = () =>
  designFromArtboards([
    {
      name: "Page",
      width: 1000,
      height: 1000,
      background: "#fff",
      layers: [
        layer("E", 10),
        layer("Group", 20, {}, "group"),
        layer("D", 10, { parent: "Group" }),
        layer("C", 20, { parent: "Group" }),
        layer("B", 30),
        layer("A", 40),
      ],
    },
  ]);

const open = (doc = design()) =>
  showInEditor(
    <div style={{ height: 600 }}>
      <LayersPanel docked />
    </div>,
    doc,
  );

const layers = (editor: Editor) => editor.history.doc.artboards[0].layers;
const where = (editor: Editor, test: (fields: LayerPatch) => unknown) =>
  layers(editor)
    .filter(test)
    .map(({ id }) => id)
    .sort();
const row = (id: string) => document.querySelector<HTMLElement>(`[data-layer="${id}"]`)!;
const eye = (id: string) => row(id).querySelector(".eye")!;
const frame = () => new Promise((resolve) => setTimeout(resolve, 40));
const press = async (key: string, modifiers: KeyboardEventInit = {}) => {
  document.activeElement!.dispatchEvent(
    new KeyboardEvent("keydown", { key, bubbles: true, cancelable: true, ...modifiers }),
  );
  await frame();
};

test("rows swept over take the new state of the first eye, in one step", async () => {
  const { editor } = open();
  await hand.press(eye("A"));
  await hand.dragBy(0, 32 * 4);
  await hand.release();
  expect(where(editor, ({ hidden }) => hidden)).toEqual(["A", "B", "C", "D", "Group"]);
  expect(editor.history.store.past).toHaveLength(1);
  expect(editor.state.get().sel.ids).toEqual([]);
  await hand.click(eye("C"));
  expect(where(editor, ({ hidden }) => hidden)).toEqual(["A", "B", "D", "Group"]);
  editor.history.undo();
  editor.history.undo();
  expect(where(editor, ({ hidden }) => hidden)).toEqual([]);
});

test("keys walk the rows, select ranges, move a layer into a group and name it", async () => {
  const { editor } = open();
  await hand.click(row("A").querySelector(".name")!);
  // After a click the arrows are for the layer on its page.
  await press("ArrowDown");
  expect(editor.state.get().sel.ids).toEqual(["A"]);
  row("A").blur();
  row("A").focus();
  await press("ArrowDown");
  expect(editor.state.get().sel.ids).toEqual(["B"]);
  await press("ArrowUp", { shiftKey: true });
  expect(editor.state.get().sel.ids).toEqual(["A", "B"]);
  await press("ArrowDown");
  await press("ArrowDown", { altKey: true });
  expect(layers(editor).find(({ id }) => id === "B")!.parent).toBe("Group");
  expect(document.activeElement).toBe(row("B"));
  await press("Enter");
  const field = named<HTMLInputElement>("Layer name");
  expect(document.activeElement).toBe(field);
  field.value = "Bright star";
  await press("Enter");
  expect(layers(editor).find(({ id }) => id === "B")!.name).toBe("Bright star");
  expect(document.activeElement).toBe(row("B"));
  // A command has selected something else.
  editor.setSel({ ...editor.state.get().sel, ids: ["Group"] });
  await frame();
  expect(document.activeElement).toBe(row("Group"));
});

test("clicks with Shift and Ctrl select as in any list, over the rows that are seen", async () => {
  const { editor } = open();
  const click = async (id: string, keys: MouseEventInit = {}) => {
    row(id).dispatchEvent(new MouseEvent("click", { bubbles: true, ...keys }));
    await frame();
    return editor.state.get().sel.ids;
  };
  expect(await click("E", { shiftKey: true })).toEqual(["E"]);
  expect(await click("C", { shiftKey: true })).toEqual(["C", "D", "E"]);
  expect(await click("A", { ctrlKey: true })).toEqual(["C", "D", "E", "A"]);
  expect(await click("D", { metaKey: true })).toEqual(["C", "E", "A"]);
  expect(await click("B")).toEqual(["B"]);
});

test("rows that move together keep their order and their groups", async () => {
  open();
  for (const [id, shiftKey] of [["A", false] as const, ["C", true] as const]) {
    row(id).dispatchEvent(new MouseEvent("click", { bubbles: true, shiftKey }));
    await frame();
  }
  row("A").focus();
  await press("ArrowDown", { altKey: true });
  const listed = [...document.querySelectorAll<HTMLElement>("[data-layer]")].map(
    ({ dataset }) => dataset.layer,
  );
  expect(listed).toEqual(["E", "A", "B", "Group", "C", "D"]);
});

test("showing only one layer leaves it and what is in other groups alone", async () => {
  const { editor } = open();
  const alone = async (id: string) => {
    eye(id).dispatchEvent(new MouseEvent("click", { bubbles: true, altKey: true, detail: 1 }));
    await frame();
    return where(editor, ({ hidden }) => hidden);
  };
  expect(await alone("C")).toEqual(["D"]);
  expect(await alone("C")).toEqual([]);
});

test("opacity of several layers is one step, and only hidden layers are removed", async () => {
  const { editor, told } = open();
  editor.setSel({ boardID: editor.history.doc.artboards[0].id, ids: ["A", "B"], board: false });
  await frame();
  await hand.press(named("Opacity").parentElement!.querySelector("span")!);
  await hand.dragBy(-40, 0);
  await hand.release();
  expect(where(editor, ({ opacity }) => opacity === 0.6)).toEqual(["A", "B"]);
  expect(editor.history.store.past).toHaveLength(1);

  const removeHidden = async () => {
    named("Layer tools").click();
    await frame();
    named("Delete hidden layers").click();
    await frame();
  };
  await removeHidden();
  await hand.click(eye("E"));
  await removeHidden();
  expect(told).toEqual(["No hidden layers here", "Removed 1 hidden layer"]);
  expect(layers(editor)).toHaveLength(5);
});

test("a typed opacity stays with its layer when the next press selects another", async () => {
  const { editor } = open();
  const select = (id: string) =>
    editor.setSel({ boardID: editor.history.doc.artboards[0].id, ids: [id], board: false });
  select("A");
  await frame();
  named<HTMLInputElement>("Opacity").select();
  document.execCommand("insertText", false, "60");
  // As the board does: what is pressed is selected at once.
  row("B").addEventListener("pointerdown", () => select("B"));
  await hand.click(row("B"));
  await frame();
  expect(where(editor, ({ opacity }) => opacity === 0.6)).toEqual(["A"]);
});

test("a blend mode shows while it is pointed at; only choosing it is a step", async () => {
  const { editor } = open();
  editor.setSel({ boardID: editor.history.doc.artboards[0].id, ids: ["A", "B"], board: false });
  await frame();
  await hand.click(named("Blend mode: Normal"));
  await hand.move(named("Screen"));
  const screen = { blendMode: "screen" };
  expect(editor.state.get().overrides).toEqual({ A: screen, B: screen });
  await hand.move({ x: 900, y: 500 });
  expect([editor.state.get().overrides, editor.history.canUndo]).toEqual([{}, false]);
  await hand.click(named("Multiply"));
  expect(where(editor, ({ blendMode }) => blendMode === "multiply")).toEqual(["A", "B"]);
  expect([editor.state.get().overrides, editor.history.store.past.length]).toEqual([{}, 1]);
});

test("other artboards take layers in, also empty ones, and show their layers' effects", async () => {
  const page = { width: 100, height: 100, background: "#fff" };
  const { editor } = open(
    designFromArtboards([
      { ...page, name: "Front", layers: [layer("A", 10)] },
      { ...page, name: "Empty", layers: [] },
      { ...page, name: "Back", layers: [layer("Sun", 10, { effects: { outerGlow: defaultOuterGlow } })] },
    ]),
  );
  const back = editor.history.doc.artboards[2];
  named("fx", row("Sun")).click();
  expect(editor.state.get().sel).toEqual({ boardID: back.id, ids: ["Sun"], board: false });
  expect(editor.state.get().dialog?.detail).toEqual({ layerID: "Sun", page: "outerGlow" });

  const note = document.querySelector(".vm3-layer-note")!;
  for (const [type, target] of [
    ["dragstart", row("Sun")],
    ["dragover", note],
    ["drop", note],
  ] as const) {
    const dataTransfer = new DataTransfer();
    target.dispatchEvent(new DragEvent(type, { bubbles: true, cancelable: true, dataTransfer }));
    await frame();
  }
  expect(editor.history.doc.artboards.map((board) => [board.name, board.layers.length])).toEqual([
    ["Front", 1],
    ["Empty", 1],
    ["Back", 0],
  ]);
  const [moved] = editor.history.doc.artboards[1].layers;
  expect(editor.state.get().sel.ids).toEqual([moved!.id]);
});

test("an artboard that is chosen on the board shows its layers, not those of its copies", async () => {
  const page = { name: "Slide", width: 100, height: 100, background: "#fff" };
  const slide = (number: number) => ({
    ...page,
    layers: Array.from({ length: 30 }, (_, place) => layer(`${number}-${place}`, place)),
  });
  const { editor } = open(designFromArtboards([1, 2, 3].map(slide)));
  const seen = (id: string) => {
    const list = document.querySelector(".vm3-layer-list")!.getBoundingClientRect();
    const box = row(id)?.getBoundingClientRect();
    return !!box && box.top >= list.top && box.bottom <= list.bottom;
  };
  const [first, second] = editor.history.doc.artboards;
  for (const [board, top] of [
    [second, "2-29"],
    [first, "1-29"],
  ] as const) {
    editor.setSel({ boardID: board.id, ids: [], board: true });
    await expect.poll(() => seen(top)).toBe(true);
  }
  // A layer pressed in the list stays under the pointer.
  editor.setSel({ boardID: second.id, ids: ["2-5"], board: false });
  await expect.poll(() => seen("2-5")).toBe(true);
  expect(seen("2-29")).toBe(false);
});
