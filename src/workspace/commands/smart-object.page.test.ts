import { expect, test } from "vitest";
import { plainCarousel } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { removeArtboard, resizeArtboard } from "../../design/operations/artboards.ts";
import { removeLayers } from "../../design/operations/layers.ts";
import { ownPages } from "../../design/own-pages.ts";
import type { Layer } from "../../design/records/index.ts";
import { withBackgroundEverywhere } from "../../panels/inspector/sections/background.tsx";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { context2D } from "../../render/canvas.ts";
import {
  editContents,
  finishSmartObject,
  flattenAll,
  rasterizeSmartLayer,
  smartObjectsOf,
} from "./smart-object.ts";
import { square, testWorkspace } from "./test-workspace.ts";

/** How far the colours of the page are apart on average, of 255 */
async function difference(desk: ReturnType<typeof testWorkspace>, change: () => unknown): Promise<number> {
  const draw = async () => {
    const { doc } = desk.editor.history;
    const canvas = await renderArtboard(doc, doc.artboards[0], desk.editor.images, {
      spill: false,
      scale: 2,
    });
    return context2D(canvas).getImageData(0, 0, canvas.width, canvas.height).data;
  };
  const before = await draw();
  await change();
  const after = await draw();
  return before.reduce((sum, value, place) => sum + Math.abs(value - after[place]), 0) / before.length;
}

const look = {
  opacity: 0.5,
  rotation: 30,
  effects: {
    dropShadow: { enabled: true, color: "#0000ff", opacity: 1, angle: 90, distance: 6, blur: 0, spread: 0 },
  },
};
const path = {
  contours: [
    {
      closed: false,
      nodes: [
        { x: 0, y: 0 },
        { x: 100, y: 100 },
      ],
    },
  ],
};

test.each<[string, Layer[]]>([
  ["a turned shape with a shadow", [square("it", { ...look, background: "#ff0000" })]],
  [
    "a thick line, which reaches beyond its box",
    [
      createLayer("vector", {
        id: "it",
        x: 30,
        y: 30,
        w: 20,
        h: 20,
        path,
        stroke: "#ff0000",
        strokeWidth: 12,
      }),
    ],
  ],
  [
    "a group",
    [
      createLayer("group", { id: "it", opacity: 0.5, x: 10, y: 20, w: 25, h: 20, z: 10 }),
      square("a", { parent: "it", background: "#ff0000" }),
      square("b", { parent: "it", x: 25, rotation: 45, background: "#00ff00" }),
    ],
  ],
  [
    "a clipped layer",
    [
      square("base", { z: 5, background: "#ffff00" }),
      square("it", { x: 15, z: 10, clip: true, background: "#ff0000" }),
    ],
  ],
])("%s looks the same as a smart object, and again as a plain picture", async (_, layers) => {
  const desk = testWorkspace(layers);
  const { editor, workspace, session } = desk;
  desk.select("it");
  expect(await difference(desk, () => editContents(editor))).toBeLessThan(0.5);
  expect(session.past).toHaveLength(1);
  expect(editor.state.get().sel).toMatchObject({ ids: [], board: true });
  finishSmartObject(editor);
  const [smart] = editor.state.get().sel.ids;
  expect(await difference(desk, () => rasterizeSmartLayer(workspace, desk.layer(smart!)!))).toBeLessThan(0.5);
  expect(desk.layer(smart!)?.smart).toBeUndefined();
});

test("Undo ends the editing of its contents, and shows the page as it was seen before", () => {
  const { editor, select } = testWorkspace([square("it")]);
  editor.patch({ stage: { x: 0, y: 0, w: 800, h: 600, mounted: true }, view: { x: 300, y: 250, zoom: 1 } });
  select("it");
  const { view } = editor.state.get();
  editContents(editor);
  expect(editor.state.get().view).not.toBe(view);
  editor.history.undo();
  expect(editor.state.get()).toMatchObject({ smartEdit: null, sel: { boardID: "page", ids: ["it"] } });
  expect(editor.state.get().view).toBe(view);
});

test("what a smart object shows stays as a picture when its artboard goes", async () => {
  const desk = testWorkspace([square("it", { ...look, background: "#ff0000" })]);
  const { editor, select } = desk;
  select("it");
  editContents(editor);
  const contents = editor.state.get().sel.boardID;
  const away = await difference(desk, async () => {
    const flat = await flattenAll(editor, smartObjectsOf(editor.history.doc, contents));
    editor.commit(removeArtboard(flat(editor.history.doc), contents));
  });
  expect(away).toBeLessThan(0.5);
  expect(editor.history.doc.artboards[0]!.layers[0]!.smart).toBeUndefined();
});

test("it shows its art where it was and as large when its artboard gets more room, or less", async () => {
  const desk = testWorkspace([square("it", { ...look, background: "#ff0000" })]);
  const { editor, select } = desk;
  select("it");
  editContents(editor);
  const contents = editor.state.get().sel.boardID;
  const { x, y } = editor.history.doc.artboards.at(-1)!;
  const resize = (w: number, h: number) => () =>
    editor.commit(resizeArtboard(editor.history.doc, contents, { x: x - 12, y: y - 4, w, h }));
  expect(await difference(desk, resize(64, 34))).toBeLessThan(0.5);
  expect(await difference(desk, resize(40, 28))).toBeLessThan(0.5);
});

test("its artboard is no page: no number tells of it, and it stays see-through when all pages get one background", async () => {
  const numbered = { carousel: { ...plainCarousel, pageNumbers: true } };
  const desk = testWorkspace([square("it", { w: 80, h: 70, opacity: 0.5, background: "#ff0000" })], numbered);
  const { editor, select } = desk;
  select("it");
  expect(await difference(desk, () => editContents(editor))).toBeLessThan(0.5);
  expect(ownPages(editor.history.doc.artboards).map(({ id }) => id)).toEqual(["page", "other"]);
  const away = await difference(desk, () =>
    editor.commit(withBackgroundEverywhere(editor.history.doc, "page")),
  );
  expect(away).toBe(0);
  // Nor does it become one when its smart object goes.
  const [{ layers }] = editor.history.doc.artboards;
  const without = removeLayers(editor.history.doc, "page", [layers[0].id]);
  expect(ownPages(without.artboards).map(({ id }) => id)).toEqual(["page", "other"]);
});

test("its artboard is as large as the layer itself, which is still marked for export", () => {
  const mark = { layerID: "it", boardID: "page", name: "Logo" };
  const { editor, select } = testWorkspace([square("it", look)], { exportAssets: [mark] });
  select("it");
  editContents(editor);
  const { artboards, exportAssets } = editor.history.doc;
  expect(artboards.at(-1)).toMatchObject({ width: 20, height: 20, transparent: true });
  expect(exportAssets).toEqual([{ ...mark, layerID: artboards[0]!.layers[0]!.id }]);
});
