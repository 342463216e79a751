import { expect, test } from "vitest";
import { designFromArtboards } from "./document.ts";
import { layerRectPx } from "./geometry.ts";
import { createLayer } from "./layer-factory.ts";
import { offsetLayers } from "./offset-path.ts";
import type { Layer } from "./records/index.ts";

const square = { shape: "rect", x: 40, y: 40, w: 20, h: 20, background: "#c94a70" } as const;
const line = {
  kind: "vector",
  path: {
    contours: [
      {
        closed: false,
        nodes: [
          { x: 0, y: 50 },
          { x: 100, y: 50 },
        ],
      },
    ],
  },
};

test.each([
  ["grown", square, 24, { x: 376, y: 376, w: 248, h: 248 }],
  ["shrunk", square, -30, { x: 430, y: 430, w: 140, h: 140 }],
  [
    "as a band around a line",
    { ...square, ...line, stroke: "#000000" },
    10,
    { x: 390, y: 490, w: 220, h: 20 },
  ],
] as const)("an offset lies beneath its path, %s", (_, fields, offset, box) => {
  const layer = createLayer("shape", { ...(fields as Partial<Layer>), z: 5 });
  const page = { name: "Page", width: 1000, height: 1000, background: "#ffffff", layers: [layer] };
  const design = designFromArtboards([page]);
  const [board] = design.artboards;
  const made = offsetLayers(design, board!.id, [layer.id], offset, "miter")!;
  const added = made.doc.artboards[0]!.layers.find(({ id }) => id === made.ids[0])!;
  const { x, y, w, h } = layerRectPx(board!, added);
  expect({ x, y, w, h }).toEqual({
    x: expect.closeTo(box.x, 0),
    y: expect.closeTo(box.y, 0),
    w: expect.closeTo(box.w, 0),
    h: expect.closeTo(box.h, 0),
  });
  expect(added.z).toBeLessThan(5);
});

test("shapes that vanish when they shrink leave nothing behind", () => {
  const layer = createLayer("shape", square);
  const page = { name: "Page", width: 1000, height: 1000, background: "#ffffff", layers: [layer] };
  const design = designFromArtboards([page]);
  expect(offsetLayers(design, design.artboards[0]!.id, [layer.id], -150, "round")).toBeNull();
});
