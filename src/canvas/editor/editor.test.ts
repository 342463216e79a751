import { expect, test } from "vitest";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { applyArtboardCrop } from "../../design/operations/artboards.ts";
import { insertLayers, removeLayers } from "../../design/operations/layers.ts";
import { applyColour, shownColour } from "./colours.ts";
import { createEditor } from "./editor.ts";
import { givesHandles } from "./selectors.ts";
import { newSession } from "./session.ts";

const page = { width: 1000, height: 1000, background: "#ffffff" };

function openTwoPages() {
  const empty = designFromArtboards([
    { ...page, name: "One" },
    { ...page, name: "Two", x: 1200 },
  ]);
  const group = createLayer("group", { id: "group" });
  const initial = insertLayers(empty, empty.artboards[0].id, [group]);
  const editor = createEditor({ initial, session: newSession(), notify: () => undefined });
  editor.patch({ stage: { x: 20, y: 20, w: 700, h: 700, mounted: true }, view: { x: 80, y: 80, zoom: 0.5 } });
  const [one, two] = initial.artboards.map(({ id }) => ({ boardID: id, ids: [], board: true }));
  return { editor, one, two };
}

test("an artboard that is picked out of sight comes into sight, at the same zoom", () => {
  const { editor, one, two } = openTwoPages();
  editor.setSel(two);
  const { view } = editor.state.get();
  expect([view.zoom, view.y]).toEqual([0.5, 80]);
  const left = view.x + 1200 * 0.5;
  expect(left).toBeGreaterThanOrEqual(20);
  expect(left + 500).toBeLessThanOrEqual(720);
  editor.setView((old) => ({ ...old, x: 100 }));
  editor.setSel(one);
  expect(editor.state.get().view.x).toBe(100);
});

test("a tab keeps its view only once the board has shown it", () => {
  const initial = designFromArtboards([{ ...page, name: "One" }]);
  const session = newSession();
  const open = () => createEditor({ initial, session, notify: () => undefined });
  open().setTool("hand");
  const editor = open();
  expect(editor.viewRestored).toBe(false);
  const view = { x: 30, y: 40, zoom: 2 };
  editor.patch({ stage: { x: 0, y: 0, w: 700, h: 700, mounted: true }, view });
  const next = open();
  expect([next.viewRestored, next.state.get().view]).toEqual([true, view]);
});

test("an area that was selected is still selected when the tab shows again", () => {
  const initial = designFromArtboards([{ ...page, name: "One" }]);
  const session = newSession();
  const open = () => createEditor({ initial, session, notify: () => undefined });
  const shape = { op: "add", kind: "rect", x: 10, y: 10, w: 50, h: 50 } as const;
  const area = { boardID: initial.activeArtboardID, shapes: [shape] };
  open().setPixelSel(area);
  const again = open();
  expect(again.state.get().pixelSel).toBe(area);
  again.setPixelSel(null);
  const { pixelSel, lastPixelSel } = open().state.get();
  expect([pixelSel, lastPixelSel]).toEqual([null, area]);
});

test("a chosen colour goes to the selected shape and the next one, but only to the brush while painting or on a pixel layer", () => {
  const { editor, one } = openTwoPages();
  const shape = createLayer("shape", { id: "shape", background: "#111111" });
  const pixels = createLayer("image", { id: "pixels", paint: true });
  editor.commit(insertLayers(editor.history.doc, one.boardID, [shape, pixels]));
  const choose = (id: string, colour: string) => {
    editor.setSel({ boardID: one.boardID, ids: [id], board: false });
    applyColour(editor, "fill", colour);
    const { doc, options } = editor.state.get();
    return [doc.artboards[0].layers.find((layer) => layer.id === "shape")?.background, options.fill];
  };
  expect(choose("shape", "#222222")).toEqual(["#222222", "#222222"]);
  expect(choose("pixels", "#333333")).toEqual(["#222222", "#333333"]);
  for (const tool of ["blob", "fill", "brush"] as const) {
    editor.setTool(tool);
    expect(choose("shape", "#444444")).toEqual(["#222222", "#444444"]);
  }
  expect(shownColour(editor.state.get(), "fill")).toBe("#444444");
});

test("with a tool that draws, only what it has just drawn has handles", () => {
  const { editor, one } = openTwoPages();
  const select = (how: "setSel" | "selectDrawn") => {
    editor[how]({ boardID: one.boardID, ids: ["group"], board: false });
    return givesHandles(editor.state.get());
  };
  expect(select("setSel")).toBe(true);
  editor.setTool("shape");
  expect([givesHandles(editor.state.get()), select("selectDrawn"), select("setSel")]).toEqual([
    false,
    true,
    false,
  ]);
});

test("whoever goes to another artboard has left the group of the first", () => {
  const { editor, one, two } = openTwoPages();
  editor.setScope("group");
  editor.setSel({ ...one, board: false });
  expect(editor.state.get().scope).toBe("group");
  editor.setSel({ ...two, board: false });
  expect(editor.state.get().scope).toBeNull();
});

test("whoever takes back the group that was entered is in no group", () => {
  const { editor, one } = openTwoPages();
  editor.commit(insertLayers(editor.history.doc, one.boardID, [createLayer("group", { id: "new" })]));
  editor.setScope("new");
  editor.history.undo();
  expect(editor.state.get().scope).toBeNull();
});

test("Undo and Redo select what was selected then", () => {
  const { editor, one } = openTwoPages();
  const { history } = editor;
  const select = (...ids: string[]) => editor.setSel({ boardID: one.boardID, ids, board: false });
  const selected = () => editor.state.get().sel.ids;
  const shapes = ["first", "second"].map((id) => createLayer("shape", { id }));
  editor.commit(insertLayers(history.doc, one.boardID, shapes));
  select("first", "second");
  editor.commit(removeLayers(history.doc, one.boardID, ["first", "second"]));
  select();
  history.undo();
  expect(selected()).toEqual(["first", "second"]);
  select("second");
  history.redo();
  expect(selected()).toEqual([]);
  history.undo();
  expect(selected()).toEqual(["second"]);
});

test("after a crop the selection lies on the same pixels, and after Undo again", () => {
  const { editor, one } = openTwoPages();
  const shape = { op: "add", kind: "rect", x: 200, y: 300, w: 50, h: 50 } as const;
  editor.setPixelSel({ boardID: one.boardID, shapes: [shape] });
  const crop = { boardID: one.boardID, x: 100, y: 50, w: 500, h: 500 };
  editor.commit(applyArtboardCrop(editor.history.doc, crop));
  expect(editor.state.get().pixelSel!.shapes).toEqual([{ ...shape, x: 100, y: 250 }]);
  editor.history.undo();
  expect(editor.state.get().pixelSel!.shapes).toEqual([shape]);
});
