/*
 * Renders texts whose letters reach far out of their lines and checks that the painted pixels lie
 * within what `layerInkBounds` tells without drawing.
 */
import { expect, test } from "vitest";

import { rectContains } from "../../design/geometry.ts";
import type { LayerPatch } from "../../design/records/index.ts";
import { ImageCache } from "../image-cache.ts";
import { measureTextLayer } from "../text/layout.ts";
import { layerInkBounds } from "./ink-bounds.ts";
import { contentBounds } from "./ready-renders.ts";
import { renderArtboard } from "./render-artboard.ts";
import { sampleDesign } from "./sample-design.ts";

test.each<[string, LayerPatch]>([
  ["the tail of a last letter", { text: "IRAQ", fontFamily: "IM Fell English" }],
  ["accents on lines that stand close", { text: "ÉTÉ\nÅR", fontFamily: "Pacifico", lineHeight: 0.7 }],
  ["leaning swashes", { text: "jTK", fontFamily: "Great Vibes", fontStyle: "italic" }],
])("%s lies within the bounds of its layer", async (_, fields) => {
  const words = { kind: "text", fontSize: 100, textSizing: "auto", color: "#000000", ...fields } as const;
  // Takes pixels and gives the layer percent of the 800 pixel board: 400 / 8 = 50 percent, which
  // is 400 pixels again.
  const make = (w: number, h: number) =>
    sampleDesign([{ ...words, x: 30, y: 30, w: w / 8, h: h / 8 }], {
      width: 800,
      height: 800,
      transparent: true,
    });
  await renderArtboard(make(400, 200), make(400, 200).artboards[0]!, new ImageCache());
  const { width, height } = measureTextLayer(make(400, 200).artboards[0]!.layers[0]!, 400);
  // The box now fits the measured text, so that swashes and accents have to be covered by the
  // bounds themselves and not by spare room in a box that is too large.
  const design = make(width, height);
  const [board] = design.artboards;
  const ink = contentBounds(await renderArtboard(design, board!, new ImageCache()), 0)!;
  expect(rectContains(layerInkBounds(board!.layers[0]!, board!), ink)).toBe(true);
});
