import { expect, test } from "vitest";
import { designFromArtboards } from "../document.ts";
import { createLayer } from "../layer-factory.ts";
import { layersInPaintOrder } from "../layer-tree.ts";
import { ringsToArea } from "../polygon-booleans.ts";
import { polygonSetBounds } from "../polygons.ts";
import type { LayerPatch, PolygonSet } from "../records/index.ts";
import { brushAlongLine, brushAlongPath, densifyRing } from "./brush-along-path.ts";
import { strokeProfiles, taperOutline } from "./brush-art.ts";
import { brushPaths, brushSources, withBrushedPaths } from "./brush-layers.ts";

const settings = { art: "dots", width: 10, spacing: 0, flip: false, jitter: 0 };
const straight = {
  closed: false,
  points: [
    [0, 0],
    [100, 0],
  ],
} as const;

const boxes = (pieces: PolygonSet) => pieces.map((piece) => polygonSetBounds([piece]));

test("tiles are stretched until a whole number of them fills the path", () => {
  const dots = boxes(brushAlongLine(straight, settings));
  expect(dots.map(({ x, w }) => x + w / 2)).toEqual(
    [0, 1, 2, 3, 4, 5].map((place) => expect.closeTo((100 / 6) * (place + 0.5), 5)),
  );
  const overlapping = boxes(brushAlongLine(straight, { ...settings, spacing: -50 }));
  expect(overlapping).toHaveLength(13);
  for (const { w } of overlapping) expect(w).toBeCloseTo((0.6 * 2 * 100) / 13, 5);
  expect(
    brushAlongLine(
      {
        closed: false,
        points: [
          [0, 0],
          [0.9, 0],
        ],
      },
      settings,
    ),
  ).toEqual([]);
});

test("scattered copies differ in size, angle and place, and the same way each time", () => {
  const scatter = (jitter: number) => brushAlongLine(straight, { ...settings, art: "petals", jitter });
  for (const { y, h } of boxes(scatter(0)))
    expect([y + h / 2, h]).toEqual([0, 3.6].map((n) => expect.closeTo(n, 5)));
  expect(scatter(80)).toEqual(scatter(80));
  // The generator's first three numbers
  const [size, turn, shift] = [117649, 1977326743, 621132276].map((n) => n / 2147483647 - 0.5);
  const [[[first]]] = scatter(100);
  const reach = 0.45 * 16 * (1 + size!);
  expect(first).toEqual([
    expect.closeTo(50 / 6 + reach * Math.cos(turn! * Math.PI), 5),
    expect.closeTo(10 * shift! + reach * Math.sin(turn! * Math.PI), 5),
  ]);
});

test("art bends along the path alone", () => {
  const ribbon = strokeProfiles.find(({ id }) => id === "ribbon")!.shapes[0]![0]!;
  expect(densifyRing(ribbon, 0.1)).toHaveLength(25);
  expect(taperOutline()[0]).toHaveLength(83);
});

const page = (...layers: LayerPatch[]) =>
  designFromArtboards([
    {
      name: "Page",
      width: 1000,
      height: 1000,
      background: "#ffffff",
      layers: layers.map((fields, z) => createLayer("shape", { shape: "ellipse", z, ...fields })),
    },
  ]);

test("a ring that is stretched or linked around a circle closes without a seam", () => {
  const design = page({ id: "circle", x: 20, y: 20, w: 60, h: 60 });
  const [board] = design.artboards;
  for (const art of ["ribbon", "chain", "rail"]) {
    const rings = brushAlongPath(board!, board!.layers[0]!, { ...settings, art, width: 40 });
    const area = ringsToArea(rings, "evenodd");
    expect([art, area.length]).toEqual([art, 1]);
    const { w, h } = polygonSetBounds(area);
    expect(Math.abs(w - h)).toBeLessThan(8);
  }
});

test("the topmost shape is laid along the others, with its holes; they stay hidden beneath", () => {
  const ring = (radius: number) => ({
    closed: true,
    nodes: [
      [50 - radius, 50 - radius],
      [50 + radius, 50 - radius],
      [50 + radius, 50 + radius],
      [50 - radius, 50 + radius],
    ].map(([x, y]) => ({ x: x!, y: y! })),
  });
  const frame = createLayer("vector", { path: { contours: [ring(50), ring(20)], fillRule: "evenodd" } });
  const design = page(
    { id: "line", name: "Line", shape: "line", x: 10, y: 50, w: 80, h: 2 },
    { ...frame, id: "art", x: 0, y: 0, w: 5, h: 5, z: 9 },
  );
  const board = design.artboards[0]!;
  const sources = brushSources(board, ["art", "line"]);
  const made = brushPaths(sources, {
    ...settings,
    width: 40,
    spacing: 25,
    colour: "#c94a70",
    useSelectedArt: true,
  });
  const { doc, ids } = withBrushedPaths(design, board.id, made);
  const find = (id: string) => doc.artboards[0]!.layers.find((layer) => layer.id === id)!;
  expect(find(ids[0]!)).toMatchObject({
    name: "Line brushed",
    fill: "#c94a70",
    stroke: "none",
    hidden: false,
  });
  expect(find(ids[0]!).path!.contours).toHaveLength(2 * 16);
  expect([find("line").hidden, find("art").hidden]).toEqual([true, undefined]);
});

test("a photo's frame gets a border and keeps the photo", () => {
  const design = page(
    { id: "frame", shape: "rect", x: 10, y: 10, w: 80, h: 80, z: 1 },
    { kind: "image", id: "photo", x: 0, y: 0, w: 100, h: 100, z: 2, clip: true },
  );
  const board = design.artboards[0]!;
  const plain = { ...settings, colour: "#c94a70", useSelectedArt: false };
  const made = brushPaths(brushSources(board, ["frame"]), plain);
  const { layers } = withBrushedPaths(design, board.id, made).doc.artboards[0]!;
  expect(layersInPaintOrder(layers).map(({ id, hidden }) => [id, hidden ?? false])).toEqual([
    ["frame", false],
    ["photo", false],
    [made[0]!.layer.id, false],
  ]);
});
