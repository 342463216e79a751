import { expect, test } from "vitest";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import type { Layer, LayerMask, LayerPatch } from "../../design/records/index.ts";
import { createEditor } from "./editor.ts";
import { newSession } from "./session.ts";

const cut = { type: "bitmap", id: "bg-remove", mode: "erase", src: "picture:mask" } as const;
const stroke = {
  ...({ type: "stroke", mode: "restore", opacity: 1, hardness: 100 } as const),
  ...{ points: [{ x: 50, y: 50 }], size: 10 },
};

/** Half as high as wide, as the 200 × 100 picture in it, which shows whole */
const box = { x: 0, y: 0, w: 20, h: 10 };

function opened(mask: LayerMask) {
  const layers = [createLayer("image", { ...box, id: "figure", src: "picture:figure", mask })];
  const initial = designFromArtboards([
    { name: "Cover", width: 1000, height: 1000, background: "#fff", layers },
  ]);
  const editor = createEditor({ initial, session: newSession(), notify: () => undefined });
  Object.assign(editor.images, { get: () => ({ width: 200, height: 100 }) });
  const layer = (): Layer => editor.state.get().doc.artboards[0].layers[0];
  const change = (patch: LayerPatch) => {
    const { doc } = editor.state.get();
    return updateLayers(doc, doc.artboards[0].id, ["figure"], patch);
  };
  return { editor, layer, change };
}

test("a cut-out stays on its figure when the frame changes, and is the old one when the frame is", () => {
  const mask = { strokes: [], ops: [cut, stroke] };
  const { editor, layer, change } = opened(mask);
  // The picture is now twice as large and loses a quarter at the top and at the bottom.
  editor.checkpoint();
  editor.live(change({ w: 30 }));
  editor.live(change({ w: 40 }));
  expect(layer().mask?.ops).toEqual([
    { ...cut, from: { x: 0, y: -50 }, to: { x: 100, y: 150 } },
    { ...stroke, points: [{ x: 50, y: 50 }], size: 10 },
  ]);
  editor.commit(change({ ...box }));
  expect(layer().mask).toEqual(mask);
  editor.commit(change({ crop: { x: 0, y: 50, zoom: 2 } }));
  expect(layer().mask?.ops[0]).toEqual({ ...cut, from: { x: 0, y: -50 }, to: { x: 200, y: 150 } });
  expect(layer().mask?.ops[1]).toMatchObject({ points: [{ x: 100, y: 50 }], size: 20 });
});

test("a soft edge that was painted stays with the frame", () => {
  const mask = { strokes: [], ops: [stroke] };
  const { editor, layer, change } = opened(mask);
  editor.commit(change({ w: 40 }));
  expect(layer().mask).toEqual(mask);
});
