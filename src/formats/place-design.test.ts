import { expect, test } from "vitest";
import { designFromArtboards } from "../design/document.ts";
import { createLayer } from "../design/layer-factory.ts";
import { childLayers } from "../design/layer-tree.ts";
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
