import { expect, test } from "vitest";
import { designFromArtboards } from "../design/document.ts";
import { createLayer } from "../design/layer-factory.ts";
import { stripNonRedistributablePhotos } from "./share.ts";

test("a template takes only what its pages show: no photo that may not be passed on, no other book of the user's", () => {
  const layers = [
    createLayer("text", { text: "Salt", bind: { bookID: "salt", field: "title" } }),
    createLayer("image", { name: "Sea", assetID: "photo" }),
  ];
  const page = designFromArtboards([
    { name: "Page", width: 500, height: 500, background: "#ffffff", layers },
  ]);
  const design = {
    ...page,
    assets: { photo: { src: "picture:sea", metadata: { provider: "pexels" } } } as const,
    books: { salt: { title: "Salt" }, secret: { title: "Ashes", rating: 1, quote: "I cried" } },
  };
  const { doc, removed } = stripNonRedistributablePhotos(design, [page.artboards[0].id]);
  expect([removed, Object.keys(doc.assets), Object.keys(doc.books!)]).toEqual([1, [], ["salt"]]);
  expect(doc.artboards[0].layers[1]).toMatchObject({ name: "Sea (add your own)" });
});
