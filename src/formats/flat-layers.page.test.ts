import { expect, test } from "vitest";
import { sampleDesign } from "../render/artboard/sample-design.ts";
import { ImageCache } from "../render/image-cache.ts";
import { flattenArtboardLayers } from "./flat-layers.ts";

test("layers come out alone and at full strength, in their groups, with their place and settings", async () => {
  const design = sampleDesign(
    [
      { name: "group", kind: "group", collapsed: true },
      {
        name: "dot",
        parent: "group",
        x: 25,
        y: 50,
        w: 10,
        h: 10,
        opacity: 0.5,
        hidden: true,
        background: "#f00",
      },
      { name: "words", kind: "text", text: "" },
    ],
    { width: 200, height: 100, background: "#00ff00" },
  );
  const [artboard] = design.artboards;
  const [background, group, words] = await flattenArtboardLayers(design, artboard, new ImageCache());
  expect(background).toMatchObject({ name: "Background", canvas: { width: 200, height: 100 } });
  expect(group).toMatchObject({ name: "group", collapsed: true });
  const [dot] = "children" in group ? group.children : [];
  expect(dot).toMatchObject({ name: "dot", opacity: 0.5, hidden: true, left: 50, top: 50 });
  const canvas = "canvas" in dot ? dot.canvas! : null;
  expect([canvas!.width, canvas!.height]).toEqual([20, 10]);
  expect([...canvas!.getContext("2d")!.getImageData(9, 5, 1, 1).data]).toEqual([255, 0, 0, 255]);
  expect(words).toMatchObject({ canvas: null });
});
