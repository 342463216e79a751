/*
 * Draws a page with an emoji line below a plain line and expects path, picture, path: the emoji
 * layer must fall back to a picture, while the white background and the plain text, whose letters
 * have outlines, remain shapes in their stacking order.
 */
import { expect, test, vi } from "vitest";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { drawPage } from "./draw-page.ts";

test("emoji that the computer draws in colour don't become black shapes", async () => {
  // Makes this a computer that has every font.
  vi.spyOn(FontFace.prototype, "load").mockResolvedValue(new FontFace("any", "local(any)"));
  const layers = ["Out now 🎉", "Out now"].map((text, z) => createLayer("text", { text, z }));
  const design = designFromArtboards([
    { name: "Post", width: 200, height: 200, background: "#ffffff", layers },
  ]);
  const { primitives } = await drawPage(design, design.artboards[0], new ImageCache(), { scale: 1 });
  expect(primitives.map(({ kind }) => kind)).toEqual(["path", "picture", "path"]);
});
