import { beforeEach, expect, onTestFinished, test } from "vitest";
import { createLayer } from "../../../design/layer-factory.ts";
import { insertLayers } from "../../../design/operations/layers.ts";
import type { Design, Layer } from "../../../design/records/index.ts";
import { pictures } from "../../../store/pictures.ts";
import { square, testWorkspace } from "../test-workspace.ts";
import { listenToClipboard } from "./clipboard-events.ts";
import { fullLayersText, readLayersText } from "./clipboard-text.ts";
import { clipOfSelection, type LayerClip, pasteLayers } from "./layer-clip.ts";

let data: DataTransfer;
beforeEach(() => {
  data = new DataTransfer();
});

function desk(layers: Layer[] = []) {
  const opened = testWorkspace(layers);
  onTestFinished(listenToClipboard(opened.workspace));
  const pasted = async () => {
    const { session } = opened;
    const steps = session.past.length;
    send("paste");
    await expect.poll(() => session.past.length).toBe(steps + 1);
    const { sel } = opened.editor.state.get();
    return sel.ids.map((id) => opened.layer(id)!);
  };
  return { ...opened, pasted };
}

function send(type: "copy" | "cut" | "paste"): boolean {
  const event = new ClipboardEvent(type, { clipboardData: data, bubbles: true, cancelable: true });
  document.body.dispatchEvent(event);
  return event.defaultPrevented;
}

const dot = async (): Promise<File> => {
  const canvas = new OffscreenCanvas(40, 20);
  canvas.getContext("2d")!.fillRect(0, 0, 40, 20);
  return new File([await canvas.convertToBlob()], "image.png", { type: "image/png" });
};

test("a text bound to a book brings the book into another design", async () => {
  const books = { tide: { id: "tide", title: "Low Tide" } } as unknown as Design["books"];
  const text = createLayer("text", { id: "it", bind: { field: "title", bookID: "tide" } });
  const from = testWorkspace([text], { books }).editor;
  from.setSel({ boardID: "page", ids: ["it"], board: false });
  const { editor } = testWorkspace();
  pasteLayers(editor, clipOfSelection(from)!);
  expect(editor.history.doc.books).toMatchObject({ tide: { title: "Low Tide" } });
});

test("pasted layers keep their size and place in pixels on a page of another size", async () => {
  const { editor, select, pasted } = desk([square("a"), square("b")]);
  select("a");
  expect(send("copy")).toBe(true);
  const [beside] = await pasted();
  expect(beside).toMatchObject({ x: 22, y: 44, w: 10, h: 20 });
  editor.setSel({ boardID: "other", ids: [], board: false });
  await new Promise((resolve) => setTimeout(resolve, 420));
  const [elsewhere] = await pasted();
  expect(elsewhere).toMatchObject({ x: 5, y: 5, w: 5, h: 5 });
  expect(elsewhere!.id).not.toBe(beside!.id);
});

test("what would lie beside a smaller page comes into its middle", () => {
  const { editor } = testWorkspace();
  const far = square("far", { x: 80, y: 80, w: 5, h: 5 });
  editor.commit(insertLayers(editor.history.doc, "other", [far]));
  editor.setSel({ boardID: "other", ids: ["far"], board: false });
  const clip = clipOfSelection(editor)!;
  editor.setSel({ boardID: "page", ids: [], board: false });
  pasteLayers(editor, clip);
  expect(editor.history.doc.artboards[0]!.layers).toMatchObject([
    { x: expect.closeTo(45), y: expect.closeTo(40), w: 10, h: 20 },
  ]);
});

test("a letter gets the words of copied layers and nothing else", () => {
  const line = (id: string, text: string, y: number) => createLayer("text", { id, text, y });
  const { select } = desk([line("author", "Ada Finch", 80), square("a"), line("title", "Salt", 10)]);
  select("author", "a", "title");
  send("copy");
  expect(data.getData("text/plain")).toBe("Salt\nAda Finch");
});

test("one paste that arrives twice pastes once", async () => {
  const { select, pasted, session } = desk([square("a")]);
  select("a");
  send("copy");
  await pasted();
  send("paste");
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(session.past).toHaveLength(1);
});

test("cut takes the layers away, and another design gets them with all their pictures", async () => {
  const names = ["one", "two", "three", "four", "five"];
  const from = desk(names.map((id) => createLayer("image", { id, assetID: id })));
  const assets = await Promise.all(
    names.map(async (id) => [id, { id, src: await pictures.add(await dot()) }] as const),
  );
  from.editor.commit({ ...from.editor.history.doc, assets: Object.fromEntries(assets) });
  from.select(...names);
  send("cut");
  expect(from.layer("one")).toBeUndefined();

  const to = testWorkspace();
  const stop = listenToClipboard(to.workspace);
  onTestFinished(stop);
  send("paste");
  await expect.poll(() => Object.keys(to.editor.history.doc.assets).length).toBe(5);
});

test("a pasted picture leaves the one alone that has the same id here", async () => {
  const designs = await Promise.all(
    ["theirs", "ours"].map(async () => {
      const { editor, select, pasted } = desk([createLayer("image", { id: "mark", assetID: "logo" })]);
      const src = await pictures.add(await dot());
      editor.commit({ ...editor.history.doc, assets: { logo: { id: "logo", src } } });
      return { editor, select, pasted, src };
    }),
  );
  const [theirs, ours] = designs;
  theirs.select("mark");
  send("copy");
  const [copy] = await ours.pasted();
  const { assets } = ours.editor.history.doc;
  expect([assets.logo.src, assets[copy!.assetID!].src]).toEqual([ours.src, theirs.src]);
});

test("layers of another window come in checked, with their pictures", async () => {
  const { pasted, editor, said } = desk();
  const text = (record: object) => JSON.stringify({ ...record, width: 200, height: 100 });
  const type = "application/x-vemble-layers";
  const bytes = new Uint8Array(await (await dot()).arrayBuffer());
  const src = `data:image/png;base64,${btoa(String.fromCharCode(...bytes))}`;
  const layers = [createLayer("image", { id: "photo", assetID: "dot" })];
  data.setData(type, text({ layers, assets: { dot: { id: "dot", src } } }));
  const [photo] = await pasted();
  expect(editor.history.doc.assets[photo!.assetID!]?.src).toMatch(/^picture:/);

  const before = editor.history.doc;
  const svg = `data:image/svg+xml,${encodeURIComponent("<svg onload='alert(1)'/>")}`;
  data.setData(type, text({ layers, assets: { dot: { id: "dot", src: svg } } }));
  send("paste");
  await expect.poll(() => said).toEqual(["This project contains an unsafe SVG asset."]);
  expect(editor.history.doc).toBe(before);
});

test("another window gets what a smart object shows, and the inks in it", async () => {
  const gold = { id: "gold", name: "Gold", color: "#b8860b", spot: { cmyk: [0, 0.2, 1, 0] } } as const;
  const smart = createLayer("image", { id: "smart", smart: { boardID: "other" } });
  const from = testWorkspace([smart], { colorSwatches: [gold] });
  const badge = square("badge", { background: "#b8860b" });
  from.editor.commit(insertLayers(from.editor.history.doc, "other", [badge]));
  from.select("smart");
  const text = await fullLayersText(clipOfSelection(from.editor)!);
  const { editor } = testWorkspace();
  editor.commit({ ...editor.history.doc, artboards: editor.history.doc.artboards.slice(0, 1) });
  pasteLayers(editor, await readLayersText(text));
  const { artboards, colorSwatches } = editor.history.doc;
  expect(artboards[1]!.layers).toMatchObject([{ background: "#b8860b" }]);
  expect(artboards[0]!.layers).toMatchObject([{ smart: { boardID: artboards[1]!.id } }]);
  expect(colorSwatches).toEqual([gold]);

  // Made from the same file, where that ink has become another one since
  const silver = { ...gold, name: "Silver", color: "#a8a9ad" };
  const later = testWorkspace([], { colorSwatches: [silver] }).editor;
  pasteLayers(later, await readLayersText(text));
  expect(later.history.doc.colorSwatches!.map(({ name }) => name)).toEqual(["Silver", "Gold"]);
});

test("a smart object shows the same book in another design that was made from the same template", () => {
  const smart = createLayer("image", { id: "smart", smart: { boardID: "other" } });
  const withCover = (...cover: Layer[]) => {
    const { editor, select } = testWorkspace([smart]);
    editor.commit(insertLayers(editor.history.doc, "other", cover));
    select("smart");
    return editor;
  };
  const [tide, salt] = [withCover(square("tide")), withCover(square("salt"))];
  const shown = (editor: typeof tide) => {
    pasteLayers(editor, clip);
    const { artboards } = editor.history.doc;
    const pasted = artboards[0]!.layers.at(-1)!.smart!.boardID;
    return [artboards.length, artboards.findIndex(({ id }) => id === pasted)];
  };
  const clip = clipOfSelection(tide)!;
  tide.commit(insertLayers(tide.history.doc, "other", [square("sticker")]));
  expect([shown(salt), shown(tide)]).toEqual([
    [3, 2],
    [2, 1],
  ]);
});

test("a symbol keeps its new look in another design that has the old one, and changes none there", () => {
  const logo = createLayer("group", { id: "logo", symbolID: "logo", name: "Logo" });
  const withMark = (background: string) => {
    const layers = [logo, square("mark", { parent: "logo", background })];
    const { editor, select } = testWorkspace(layers, { symbols: [{ id: "logo", name: "Logo" }] });
    select("logo");
    return editor;
  };
  const [newer, older] = [withMark("#ff0000"), withMark("#0000ff")];
  const pasted = (clip: LayerClip) => {
    pasteLayers(older, clip);
    const { artboards, symbols } = older.history.doc;
    return [
      artboards[0]!.layers.flatMap(({ background, kind }) => (kind === "shape" ? background : [])),
      symbols!.length,
    ];
  };
  expect(pasted(clipOfSelection(newer)!)).toEqual([["#0000ff", "#ff0000"], 2]);
  expect(pasted(clipOfSelection(withMark("#0000ff"))!)).toEqual([["#0000ff", "#ff0000", "#0000ff"], 2]);
});

test("what another program copied later is pasted, not the old layers", async () => {
  const { select, pasted } = desk([square("a")]);
  select("a");
  send("copy");
  data = new DataTransfer();
  data.items.add(await dot());
  expect((await pasted())[0]).toMatchObject({ kind: "image", w: 20, h: 20, name: "image.png" });
  data = new DataTransfer();
  data.setData("text/plain", "Chapter one\r\nIt was late.");
  expect((await pasted())[0]).toMatchObject({ name: "Pasted text", text: "Chapter one\nIt was late." });
});

test("text fills a text layer that waits for its words, and a long one says that it was cut", async () => {
  const title = createLayer("text", {
    id: "title",
    text: "Your words",
    runs: [{ text: "Your", fontWeight: 700 }, { text: " words" }],
  });
  const { select, pasted, said } = desk([title]);
  select("title");
  data.setData("text/plain", "The Glasshouse");
  const [layer] = await pasted();
  expect(layer).toMatchObject({
    id: "title",
    text: "The Glasshouse",
    runs: [{ text: "The Glasshouse", fontWeight: 700 }],
  });
  data.setData("text/plain", "a word ".repeat(15_000));
  const [long] = await pasted();
  expect([long!.id === "title", long!.text!.length, said.length]).toEqual([false, 100_000, 1]);
});

test("text is not pasted under the words of a book", async () => {
  const bind = { field: "countdown", bookID: "", date: "2030-01-01" };
  const { select, pasted } = desk([createLayer("text", { id: "days", text: "Your words", bind })]);
  select("days");
  data.setData("text/plain", "Out in spring");
  expect((await pasted())[0]).toMatchObject({ name: "Pasted text", text: "Out in spring" });
});
