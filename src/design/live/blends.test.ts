import { expect, test } from "vitest";
import { designFromArtboards } from "../document.ts";
import { createDesignHistory } from "../history.ts";
import { createLayer } from "../layer-factory.ts";
import { childLayers } from "../layer-tree.ts";
import { updateLayers } from "../operations/layers.ts";
import type { Layer } from "../records/index.ts";
import { expandBlend, makeBlend, withBlend } from "./blends.ts";

function blended(last: Partial<Layer> = {}) {
  const disc = createLayer("shape", {
    shape: "ellipse",
    x: 0,
    y: 0,
    w: 10,
    h: 10,
    z: 1,
    background: "#000000",
  });
  const star = createLayer("shape", {
    shape: "star",
    x: 80,
    y: 0,
    w: 20,
    h: 20,
    z: 2,
    background: "#1e1e1e",
    ...last,
  });
  const page = { name: "Page", width: 1000, height: 1000, background: "#ffffff", layers: [disc, star] };
  const history = createDesignHistory(designFromArtboards([page]));
  const [{ id: boardID }] = history.doc.artboards;
  const { doc, id } = makeBlend(history.doc, boardID, [star.id, disc.id]);
  history.commit(doc);
  const layers = () => history.doc.artboards[0]!.layers;
  const steps = () => layers().filter(({ blendStep }) => blendStep);
  return { history, boardID, disc, star, id: id!, layers, steps };
}

test("steps lie evenly between two shapes, and follow when one of them is moved or recoloured", () => {
  const { history, boardID, star, id, layers, steps } = blended();
  // 30 shades of grey, a step for each three
  expect(steps()).toHaveLength(10);
  const group = () => layers().find((layer) => layer.id === id)!;
  history.commit(withBlend(history.doc, boardID, id, { ...group().blendSpec!, steps: 3, smooth: false }));
  expect(steps().map(({ x, w }) => Math.round(x + w / 2))).toEqual([26, 48, 69]);
  expect(steps()[1]!.fill).toBe("#0f0f0f");
  history.commit(updateLayers(history.doc, boardID, [star.id], { x: 40, background: "#ff0000" }));
  expect(steps().map(({ x, w }) => Math.round(x + w / 2))).toEqual([16, 28, 39]);
  expect(steps()[1]!.fill).toBe("#800000");
  history.undo();
  expect(steps()[1]!.fill).toBe("#0f0f0f");

  const expanded = expandBlend(history.doc, boardID, id, true).artboards[0]!.layers;
  expect(expanded.filter(({ parent, locked }) => parent === id && !locked)).toHaveLength(5);
  expect(expandBlend(history.doc, boardID, id, false).artboards[0]!.layers).toHaveLength(3);
});

test("gradients flow into each other", () => {
  const stops = [
    { offset: 0, color: "#ffffff" },
    { offset: 1, color: "#000000" },
  ];
  const { history, boardID, id, steps, layers } = blended({
    fillGradient: { type: "linear", angle: 90, stops },
  });
  const spec = layers().find((layer) => layer.id === id)!.blendSpec!;
  history.commit(withBlend(history.doc, boardID, id, { ...spec, steps: 1, smooth: false }));
  expect(steps()[0]!.fillGradient?.stops.map(({ color }) => color)).toEqual(["#808080", "#000000"]);
});

test("a photo in one of the shapes stays in it, below the steps", () => {
  const frame = createLayer("shape", { id: "frame", x: 0, y: 0, w: 20, h: 20, z: 1 });
  const photo = createLayer("image", { id: "photo", x: 0, y: 0, w: 30, h: 30, z: 2, clip: true });
  const other = createLayer("shape", { id: "other", x: 70, y: 0, w: 20, h: 20, z: 3 });
  for (const layers of [
    [frame, photo, other],
    [{ ...other, z: 0 }, frame, photo],
  ]) {
    const page = { name: "Page", width: 1000, height: 1000, background: "#ffffff", layers };
    const design = designFromArtboards([page]);
    const { doc, id } = makeBlend(design, design.activeArtboardID, ["frame", "other"]);
    const order = childLayers(doc.artboards[0]!.layers, id).map((layer) => layer.id);
    expect(order.indexOf("photo")).toBe(order.indexOf("frame") + 1);
  }
});

test("only two shapes or paths can be blended", () => {
  const { history, boardID, disc } = blended();
  const { error } = makeBlend(history.doc, boardID, [disc.id]);
  expect(error).toBe("Select exactly two shapes or paths to blend between.");
});
