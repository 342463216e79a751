import { expect, test } from "vitest";
import { designFromArtboards } from "../design/document.ts";
import { createLayer } from "../design/layer-factory.ts";
import { childLayers } from "../design/layer-tree.ts";
import { bringContents } from "../design/operations/smart-contents.ts";
import { centreImportedDesign } from "./place-design.ts";

test("a placed design sits in the middle at its own size, in its own order", () => {
  const group = createLayer("group", { name: "G", z: 5 });
  const inside = createLayer("shape", { name: "inside", parent: group.id, x: 50, y: 0, w: 50, h: 100, z: 9 });
  const below = createLayer("shape", { name: "below", z: 1 });
  const doc = designFromArtboards([
    { name: "A", width: 500, height: 500, background: "#112233", layers: [inside, group, below] },
  ]);
  const { layers } = centreImportedDesign({ doc, title: "Logo" }, { width: 1000, height: 1000 });
  const [wrapper] = childLayers(layers, null);
  const box = { x: 25, y: 25, w: 50, h: 50 };
  expect(wrapper).toMatchObject({ kind: "group", name: "Logo", ...box });
  const children = childLayers(layers, wrapper.id);
  expect(children.map(({ name }) => name)).toEqual(["Background", "below", "G"]);
  expect(children[0]).toMatchObject({ background: "#112233", ...box });
  expect(childLayers(layers, children[2].id)[0]).toMatchObject({ x: 50, y: 25, w: 25, h: 50 });
  expect(layers.some(({ id }) => id === inside.id)).toBe(false);
});

test("a placed design keeps its gradient, and what its smart objects show comes along", () => {
  const smart = (boardID: string) => createLayer("image", { name: "smart", smart: { boardID } });
  const plain = { width: 100, height: 100, background: "#ffffff" };
  const doc = designFromArtboards([
    { ...plain, name: "Cover", gradient: true, backgroundAlt: "#000000", layers: [smart("badge")] },
    { ...plain, name: "Unused" },
    { ...plain, name: "Badge", id: "badge", layers: [smart("star")] },
    { ...plain, name: "Star", id: "star" },
  ]);
  const placed = centreImportedDesign({ doc, title: "Cover" }, { width: 200, height: 200 });
  const target = designFromArtboards([{ ...plain, name: "Page" }]);
  const { doc: complete, layers } = bringContents(target, placed.layers, placed.contents);
  const [, badge, star] = complete.artboards;
  expect(complete.artboards.map(({ name }) => name)).toEqual(["Page", "Badge", "Star"]);
  expect(layers.find(({ name }) => name === "smart")!.smart!.boardID).toBe(badge.id);
  expect(badge.layers[0].smart!.boardID).toBe(star.id);
  const ramp = layers.find(({ name }) => name === "Background")!.fillGradient!;
  expect(ramp.stops.map(({ color }) => color)).toEqual(["#ffffff", "#000000"]);
});
