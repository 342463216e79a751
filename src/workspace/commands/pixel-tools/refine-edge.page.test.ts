import { expect, test } from "vitest";
import { paintedCanvas } from "../../../../tests/page/painted-canvas.ts";
import { patchRecord } from "../../../base/patch-record.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { withBackgroundRemovalMask } from "../../../photo/cut-out/background-mask.ts";
import { edgeDefaults } from "../../../photo/cut-out/refine-edge.ts";
import { edgeSource } from "../../../photo/cut-out/refine-mask.ts";
import { context2D } from "../../../render/canvas.ts";
import { pictures } from "../../../store/pictures.ts";
import { selectionOf } from "../selection.ts";
import { testWorkspace } from "../test-workspace.ts";
import { framedPicture } from "./picture-pixels.ts";
import { applyRefinedEdge } from "./refine-edge.ts";

test("a rough mask finds the edge in the colours, in one step, and makes room for the next cut-out", async () => {
  const canvas = paintedCanvas(400, 200, "#2040c0", ["#f0d020", 0, 0, 200, 200]);
  const rough = [0, 47].flatMap((x, side) => (side ? [100, 0] : [0, 100]).map((y) => ({ x, y })));
  const mask = {
    enabled: true,
    strokes: [],
    ops: [{ type: "lasso", points: rough, feather: 0, mode: "restore" }],
    invert: true,
  } as const;
  const photo = createLayer("image", { id: "photo", assetID: "two", x: 0, y: 0, w: 100, h: 100, mask });
  const desk = testWorkspace([photo], { assets: { two: { id: "two", src: pictures.addCanvas(canvas) } } });
  const { editor, layer } = desk;
  const before = editor.history.doc;
  const shown = (bare = false) => {
    const { doc, board } = selectionOf(editor);
    const now = layer("photo")!;
    return framedPicture(doc, board, bare ? patchRecord(now, { mask: undefined }) : now, editor.images);
  };
  const source = edgeSource(await shown(true), await shown());
  const marks = { w: 1, h: 1, data: new Uint8Array(1) };
  const settings = { ...edgeDefaults, radius: 16, decontaminate: 100 };
  await applyRefinedEdge(desk.workspace, "page", "photo", source, { marks, painted: 0, settings });

  const pixels = context2D(await shown()).getImageData(0, 100, 400, 1).data;
  const alpha = [20, 194, 206, 380].map((x) => Math.round(pixels[4 * x + 3] / 255));
  expect(alpha).toEqual([1, 1, 0, 0]);
  const next = withBackgroundRemovalMask(layer("photo")!, "picture:next");
  expect(next.mask).toMatchObject({ invert: false, ops: [{ src: "picture:next" }] });
  editor.history.undo();
  expect(editor.history.doc).toBe(before);
});
