import { expect, test } from "vitest";
import { designFromArtboards } from "../design/document.ts";
import { createLayer } from "../design/layer-factory.ts";
import { childLayers } from "../design/layer-tree.ts";
import { bringBelongings } from "../design/operations/belongings.ts";
import type { Design } from "../design/records/index.ts";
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

test("a placed design keeps its gradient, and what its layers need comes along", () => {
  const smart = (boardID: string) => createLayer("image", { name: "smart", smart: { boardID } });
  const title = createLayer("text", { color: "#b8860b", bind: { bookID: "tide", field: "title" } });
  const plain = { width: 100, height: 100, background: "#ffffff" };
  const pages = designFromArtboards([
    { ...plain, name: "Cover", gradient: true, backgroundAlt: "#000000", layers: [smart("badge"), title] },
    { ...plain, name: "Unused" },
    {
      ...plain,
      name: "Badge",
      id: "badge",
      layers: [smart("star"), createLayer("image", { assetID: "logo" })],
    },
    { ...plain, name: "Star", id: "star" },
  ]);
  const logo = { id: "logo", src: "theirs" };
  const gold = { id: "1", name: "Gold", color: "#B8860B", spot: { cmyk: [0, 0.2, 1, 0] } } as const;
  const books = { tide: { title: "Low Tide" } };
  const doc: Design = {
    ...pages,
    assets: { logo },
    books,
    colorSwatches: [gold, { ...gold, color: "#111111" }],
  };
  const placed = centreImportedDesign({ doc, title: "Cover" }, { width: 200, height: 200 });
  const page = designFromArtboards([{ ...plain, name: "Page" }]);
  const target = { ...page, assets: { logo: { id: "logo", src: "ours" } } };
  const { doc: complete, layers } = bringBelongings(target, placed.layers, placed);
  const [, badge, star] = complete.artboards;
  expect(complete.artboards.map(({ name }) => name)).toEqual(["Page", "Badge", "Star"]);
  expect(layers.find(({ name }) => name === "smart")!.smart!.boardID).toBe(badge.id);
  expect(badge.layers[0].smart!.boardID).toBe(star.id);
  expect(complete.assets[badge.layers[1].assetID!].src).toBe("theirs");
  expect(complete.assets.logo.src).toBe("ours");
  expect(complete.books).toEqual(books);
  expect(complete.colorSwatches).toMatchObject([{ name: "Gold", color: "#B8860B" }]);
  const ramp = layers.find(({ name }) => name === "Background")!.fillGradient!;
  expect(ramp.stops.map(({ color }) => color)).toEqual(["#ffffff", "#000000"]);
});
