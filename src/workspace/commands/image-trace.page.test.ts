import { expect, test } from "vitest";
import { paintedCanvas } from "../../../tests/page/painted-canvas.ts";
import { designCredits } from "../../design/design-summary.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { context2D } from "../../render/canvas.ts";
import { traceDefaults } from "../../render/trace/options.ts";
import { createTracer } from "../../render/trace/tracer.ts";
import { pictures } from "../../store/pictures.ts";
import { applyImageTrace, openImageTrace, traceSource } from "./image-trace.ts";
import { square, testWorkspace } from "./test-workspace.ts";

test("a traced photo stays in its frame, as faint as it was", async () => {
  const canvas = paintedCanvas(100, 100, "#0000ff", ["#ff0000", 0, 0, 100, 50]);
  const src = pictures.addCanvas(canvas);
  const box = { x: 0, y: 0, w: 50, h: 100 };
  const photo = createLayer("image", { id: "photo", src, ...box, clip: true, opacity: 0.5, z: 20 });
  const frame = square("frame", { x: 0, y: 0, w: 25, h: 100, background: "#ffffff" });
  const { workspace, editor, layer, select } = testWorkspace([frame, photo]);
  select("photo");
  const look = async () => {
    const { doc } = editor.history;
    const drawn = context2D(await renderArtboard(doc, doc.artboards[0]!, editor.images));
    return [20, 80].flatMap((x) => [20, 80].map((y) => [...drawn.getImageData(x, y, 1, 1).data].join()));
  };
  const before = await look();
  const { doc } = editor.history;
  const source = await traceSource(doc, doc.artboards[0]!, photo, editor.images);
  const options = { ...traceDefaults, colors: 2 };
  expect(await applyImageTrace(workspace, createTracer(), photo, source, options)).toBe(true);
  expect(layer("photo")?.hidden).toBe(true);
  expect(await look()).toEqual(before);
});

test("what was clipped to a photo shows on its trace", async () => {
  const source = paintedCanvas(100, 100, "#0000ff");
  const box = { x: 0, y: 0, w: 50, h: 100 };
  const photo = createLayer("image", { id: "photo", src: pictures.addCanvas(source), ...box, z: 5 });
  const label = square("label", { ...box, z: 10, clip: true, background: "#ffff00" });
  const { workspace, editor } = testWorkspace([photo, label]);
  await applyImageTrace(workspace, createTracer(), photo, source, traceDefaults);
  const { doc } = editor.history;
  const drawn = context2D(await renderArtboard(doc, doc.artboards[0]!, editor.images));
  expect([...drawn.getImageData(50, 50, 1, 1).data]).toEqual([255, 255, 0, 255]);
});

test("a picture that its first trace has hidden can be traced again", async () => {
  const src = pictures.addCanvas(paintedCanvas(10, 10, "#0000ff"));
  const photo = createLayer("image", { id: "photo", src, hidden: true, maskOnly: true });
  const { editor } = testWorkspace([photo]);
  const { doc } = editor.history;
  const source = await traceSource(doc, doc.artboards[0]!, photo, editor.images);
  expect([...context2D(source).getImageData(5, 5, 1, 1).data]).toEqual([0, 0, 255, 255]);
});

test("whoever took a photo is named beside its trace, too", async () => {
  const source = paintedCanvas(10, 10, "#0000ff");
  const metadata = { provider: "pexels", assetID: "1", name: "Sky", photographer: "Ada" } as const;
  const photo = createLayer("image", { id: "photo", assetID: "sky" });
  const { workspace, editor } = testWorkspace([photo], {
    assets: { sky: { id: "sky", src: pictures.addCanvas(source), metadata } },
  });
  await applyImageTrace(workspace, createTracer(), photo, source, traceDefaults);
  const saved = normalizeDesign(JSON.parse(JSON.stringify(editor.history.doc)));
  expect(designCredits(saved)).toMatchObject([{ text: "Photo by Ada on Pexels" }]);
});

test("art that is to be used as it is becomes no shapes", () => {
  const { workspace, editor, select, said } = testWorkspace([
    createLayer("image", { id: "art", licenceLocked: true }),
    createLayer("image", { id: "own" }),
  ]);
  select("art");
  openImageTrace(workspace);
  expect(editor.state.get().dialog).toBeNull();
  expect(said).toEqual([expect.stringContaining("as-is")]);
  select("own");
  openImageTrace(workspace);
  expect(editor.state.get().dialog?.id).toBe("trace");
});
