import { expect, test } from "vitest";
import { createLayer } from "../../../design/layer-factory.ts";
import { layersInPaintOrder } from "../../../design/layer-tree.ts";
import { frameFor } from "../../../design/photo-frames.ts";
import type { Design } from "../../../design/records/index.ts";
import { sampleHeif } from "../../../formats/camera-raw/sample-heif.ts";
import { testWorkspace } from "../test-workspace.ts";
import { placeFiles } from "./place-files.ts";
import { placePictures } from "./place-picture.ts";

const picture = async (name: string, width: number, height: number, type = "image/png"): Promise<File> => {
  const canvas = new OffscreenCanvas(width, height);
  canvas.getContext("2d")!.fillRect(0, 0, width, height);
  return new File([await canvas.convertToBlob({ type })], name, { type });
};

test.each([
  [4000, 1000, { x: 25, y: 37.5, w: 50, h: 25 }],
  [30, 300, { x: 48.25, y: 15, w: 3.5, h: 70 }],
  [20, 10, { x: 45, y: 45, w: 10, h: 10 }],
  [200, 100, { x: 0, y: 0, w: 100, h: 100 }],
])(
  "a picture of %i × %i pixels is placed in the middle, never enlarged; as large as the page it covers it",
  async (width, height, box) => {
    const { workspace, editor, layer } = testWorkspace();
    await placePictures(workspace, [{ asset: { id: "p", src: "", metadata: { width, height } } }]);
    const placed = layer(editor.state.get().sel.ids[0])!;
    for (const [key, value] of Object.entries(box)) expect(placed[key as "x"]).toBeCloseTo(value);
  },
);

test("a picture that is dropped into a frame for one fills it, and anywhere else it lies as large as it is", async () => {
  const box = { x: 50, y: 10, w: 40, h: 80, radius: 4 };
  const frame = createLayer("shape", { ...box, name: frameFor("Book cover") });
  const words = createLayer("text", { ...box, y: 40, h: 10, text: "Book cover" });
  const { workspace, editor } = testWorkspace([frame, words]);
  const kinds = () => layersInPaintOrder(editor.history.doc.artboards[0].layers).map(({ kind }) => kind);
  await placeFiles(workspace, [await picture("beside.png", 20, 10)], { x: 20, y: 50 });
  expect(kinds()).toEqual(["shape", "text", "image"]);
  await placeFiles(workspace, [await picture("cover.png", 200, 300)], { x: 120, y: 60 });
  expect(kinds()).toEqual(["image", "image"]);
  expect(editor.history.doc.artboards[0].layers[0]).toMatchObject({
    ...box,
    fit: "cover",
    name: "cover.png",
  });
});

test("art that the library has drawn anew leaves the older piece on the page as it was", async () => {
  const { workspace, editor } = testWorkspace();
  const metadata = { width: 20, height: 10 };
  const sources = ["picture:old", "picture:new", "picture:new"];
  await placePictures(
    workspace,
    sources.map((src) => ({ asset: { id: "vemble:moon", src, metadata } })),
  );
  const { artboards, assets } = editor.history.doc;
  const shown = artboards[0].layers.map(({ assetID }) => assets[assetID!].src);
  expect(shown).toEqual(["picture:old", "picture:new", "picture:new"]);
});

test("pictures dropped together, a phone's among them, keep their pixels and lie apart, each a step of its own", async () => {
  const { workspace, editor, session } = testWorkspace();
  const files = [
    await picture("one.png", 3000, 20),
    await picture("two.jpg", 40, 20, "image/jpeg"),
    new File([sampleHeif()], "IMG_3.HEIC"),
  ];
  await placeFiles(workspace, files, { x: 100, y: 50 });
  const { artboards, assets } = editor.history.doc;
  const middles = artboards[0].layers.map(({ x, w }) => Math.round((x + w / 2) * 2));
  expect(middles).toEqual([100, 130, 160]);
  expect(session.past).toHaveLength(3);
  expect(Object.values(assets).map(({ metadata }) => metadata?.width)).toEqual([3000, 40, 48]);
});

test("a drawing comes as layers, where and as large as a picture of it would", async () => {
  const { workspace, editor } = testWorkspace();
  const markup = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 100"><path d="M0 0h400v100H0z" fill="#a33"/><path d="M100 20v60" stroke="#000" stroke-width="8"/></svg>`;
  await placeFiles(workspace, [new File([markup], "logo.svg")], { x: 100, y: 50 });
  const [group, back, line] = editor.history.doc.artboards[0].layers;
  expect(group).toMatchObject({ kind: "group", name: "logo" });
  for (const [key, value] of Object.entries({ x: 25, y: 37.5, w: 50, h: 25 }))
    expect(back[key as "x"]).toBeCloseTo(value);
  expect(line.strokeWidth).toBeCloseTo(2);
  expect(editor.state.get().sel.ids).toEqual([group.id]);
});

test("a picture that arrives while something is dragged waits for the release", async () => {
  const { workspace, editor } = testWorkspace();
  let release = () => {};
  workspace.memory.patch({ pointerFree: new Promise((resolve) => (release = resolve)) });
  const placing = placeFiles(workspace, [await picture("late.png", 40, 20)]);
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(editor.history.doc.artboards[0].layers).toEqual([]);
  release();
  await placing;
  expect(editor.history.doc.artboards[0].layers).toHaveLength(1);
});

test("files that are read when another tab shows lie in the design that they were dropped on", async () => {
  const { workspace, editor, session } = testWorkspace();
  let tab = { doc: editor.history.doc, title: "" };
  Object.assign(workspace.callbacks(), {
    newest: () => tab,
    onChange: (doc: Design) => {
      tab = { doc, title: "" };
    },
  });
  workspace.memory.patch({ ended: true });
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 10"><path d="M0 0h40v10z"/></svg>`;
  await placeFiles(workspace, [await picture("sea.png", 40, 20), new File([drawing], "logo.svg")]);
  expect(tab.doc.artboards[0].layers.map(({ kind }) => kind)).toEqual(["image", "group", "vector"]);
  expect([session.past.length, session.sel?.ids]).toEqual([2, [tab.doc.artboards[0].layers[1].id]]);
});

test("when one file can't be read, none is placed", async () => {
  const { workspace, editor, said } = testWorkspace();
  const { doc } = editor.history;
  const broken = new File(["%PDF"], "broken.png", { type: "image/png" });
  await placeFiles(workspace, [await picture("good.png", 40, 20), broken]);
  await placeFiles(workspace, [new File(["text"], "notes.txt", { type: "text/plain" })]);
  expect(editor.history.doc).toBe(doc);
  expect(said[0]).toBe("broken.png couldn't be read as a picture.");
  expect(said[1]).toMatch(/^Drop .* pictures, or designs, to add them\.$/);
});
