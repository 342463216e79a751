/*
 * Checks the way from overlapping shapes to pieces, from pieces to built layers, and from a click
 * to what live paint fills, then how well outlines survive as paths. Most cases build a small page
 * with `testPage`, pick pieces by a point inside them and compare names, owners or areas. Areas
 * are compared with a margin, since curves are handled as polygons and fitted again.
 */
import { describe, expect, it } from "vitest";
import { turnedRect } from "../geometry.ts";
import { layersInPaintOrder } from "../layer-tree.ts";
import { pathToPolygons } from "../path-polygons.ts";
import { polygonBooleanOps, ringsToArea } from "../polygon-booleans.ts";
import { circlePolygon } from "../polygons.ts";
import { polygonsToPath } from "../polygons-to-path.ts";
import type { Design, LayerMask, PolygonSet } from "../records/index.ts";
import { roundedRectPath } from "../shapes.ts";
import { livePaintTarget } from "./live-paint.ts";
import { pieceAt, polygonArea, shapeBuilderPieces } from "./pieces.ts";
import { buildShapePieces } from "./shape-builder.ts";
import { coveredArea, testPage } from "./test-page.ts";

const circle = { shape: "ellipse" } as const;
/**
 * From the bottom to the top, so a test can see the place of a new layer as well as its name.
 */
const names = (design: Design) => layersInPaintOrder(design.artboards[0].layers).map((layer) => layer.name);

/** Two circles between a background and a title. */
const logo = () =>
  testPage(
    ["Paper", "shape", 0, 0, 1000, 1000],
    ["Sun", "shape", 100, 100, 200, 200, { ...circle, background: "#ffaa00" }],
    ["Moon", "shape", 200, 100, 200, 200, { ...circle, background: "#0033aa" }],
    ["Title", "text", 100, 180, 300, 40, { text: "Sun & Moon" }],
  );
/**
 * The upper circle comes first on purpose of no order: pieces follow the paint order, not this
 * list.
 */
const ids = ["Moon", "Sun"];
/**
 * The circles have radius 100 and centres at x = 200 and x = 300. This point is 70 from the centre
 * of Sun and 170 from that of Moon; `inLens` is 50 from both, and `inMoon` mirrors this one.
 */
const inSun = { x: 130, y: 200 };
const inLens = { x: 250, y: 200 };
const inMoon = { x: 370, y: 200 };

describe("the shape builder", () => {
  it("cuts two circles into two crescents and a lens that belongs to the upper one", () => {
    const { artboard } = logo();
    const pieces = shapeBuilderPieces(artboard, ids);
    expect(pieces).toHaveLength(3);
    const owners = [inSun, inLens, inMoon].map((point) => pieces[pieceAt(pieces, point)].owner.name);
    expect(owners).toEqual(["Sun", "Moon", "Moon"]);
    expect(pieceAt(pieces, { x: 20, y: 20 })).toBe(-1);
    const covered = pieces.reduce((sum, piece) => sum + piece.area, 0);
    // Two overlapping circles cover more than one circle and less than two; counting the lens
    // twice would break the upper limit.
    expect(covered).toBeGreaterThan(Math.PI * 100 ** 2);
    expect(covered).toBeLessThan(2 * Math.PI * 100 ** 2);
  });

  it("cuts no slivers where circles touch, and leaves no gap in their place", () => {
    // A head that touches the body from within, a back that touches the head: rounded as they are typed.
    const { artboard } = testPage(
      ["Body", "shape", 402, 255, 1056, 1056, circle],
      ["Head", "shape", 936.9, 331.2, 404.8, 404.8, circle],
      ["Back", "shape", -75, -244.2, 1056, 1056, circle],
    );
    // The rounded numbers make Head miss the edge of Body by about 0.01 pixels and overlap Back by
    // about 0.05. Five pieces remain: Head, what Back and Body share, the rest of Back, and the
    // rest of Body, which Head parts in two.
    const pieces = shapeBuilderPieces(artboard, ["Body", "Head", "Back"]);
    expect(pieces).toHaveLength(5);
    const covered = pieces.reduce((sum, piece) => sum + piece.area, 0);
    const whole = polygonBooleanOps.union(pieces.map((piece) => piece.poly));
    // One polygon with one ring means that no gap or hole is left between the pieces.
    expect(whole).toHaveLength(1);
    expect(whole[0]).toHaveLength(1);
    // The sum of the pieces equals the area of their union, so they do not overlap either.
    expect(Math.abs(polygonArea(whole[0]) / covered - 1)).toBeLessThan(0.0001);
  });

  it("merges what a drag crosses to one outline of few nodes, in the place of the upper shape", () => {
    const { design, artboard } = logo();
    const pieces = shapeBuilderPieces(artboard, ids);
    const built = buildShapePieces(design, artboard, ids, pieces, [0, 1, 2]);
    expect(names(built.doc)).toEqual(["Paper", "Built shape", "Title"]);
    const shape = built.doc.artboards[0].layers.find((layer) => layer.id === built.ids[0])!;
    expect(shape.path?.contours).toHaveLength(1);
    // The circles reach the builder as polygons of many points; so few nodes show that curves were
    // fitted to them.
    expect(shape.path?.contours[0].nodes.length).toBeLessThan(12);
    const total = pieces.reduce((sum, piece) => sum + piece.area, 0);
    // The fitted outline may differ from the pieces by 0.2 percent of the area.
    expect(Math.abs(coveredArea(artboard, shape) / total - 1)).toBeLessThan(0.002);
  });

  it("drops the lens and leaves two crescents named after their circles", () => {
    const { design, artboard } = logo();
    const pieces = shapeBuilderPieces(artboard, ids);
    // The last argument makes the chosen piece go instead of being built; the pieces not chosen
    // stay as layers.
    const { doc } = buildShapePieces(design, artboard, ids, pieces, [pieceAt(pieces, inLens)], true);
    expect(names(doc)).toEqual(["Paper", "Sun piece", "Moon piece", "Title"]);
    // With nothing chosen the very same design object comes back, not an equal copy.
    expect(buildShapePieces(design, artboard, ids, pieces, []).doc).toBe(design);
  });

  it("keeps the colours of a gradient and the mask where they are in a piece left over", () => {
    // In percent of the layer: a quarter of the 200 pixel wide Band, so 50 pixels from its left
    // edge.
    const faded = { x: 25, y: 50 };
    const mask = {
      ...{ enabled: true, strokes: [], invert: false },
      ops: [{ id: "fade", type: "gradient", mode: "erase", from: faded, to: faded }],
    } as unknown as LayerMask;
    const fillGradient = {
      type: "linear" as const,
      angle: 90,
      stops: [
        { offset: 0, color: "#000000" },
        { offset: 1, color: "#ffffff" },
      ],
    };
    const { design, artboard } = testPage(
      ["Band", "shape", 0, 0, 200, 100, { fillGradient, mask }],
      ["Cover", "shape", 100, 0, 200, 100],
    );
    const pieces = shapeBuilderPieces(artboard, ["Band", "Cover"]);
    // The overlap from x = 100 to 200 is dropped, which leaves the left half of Band.
    const { doc } = buildShapePieces(
      design,
      artboard,
      ["Band", "Cover"],
      pieces,
      [pieceAt(pieces, { x: 150, y: 50 })],
      true,
    );
    const left = doc.artboards[0].layers.find((layer) => layer.name === "Band piece")!;
    // The mask point must stay 50 pixels from the left edge. The piece is 100 pixels wide, so 25
    // percent becomes 50; the height is unchanged and so is `y`.
    expect(left).toMatchObject({ x: 0, w: 10, mask: { ops: [{ from: { x: 50, y: 50 } }] } });
    expect(left.fillGradient?.from?.x).toBeCloseTo(0, 6);
    // Here 1 is the width of the piece. The gradient still runs over the 200 pixels of the old
    // shape, so it ends at 2, beyond the piece.
    expect(left.fillGradient?.to?.x).toBeCloseTo(2, 6);
  });
});

describe("live paint", () => {
  it("fills a whole shape, or just the region where shapes overlap", () => {
    const { artboard } = testPage(
      ["Sun", "shape", 100, 100, 200, 200, circle],
      ["Moon", "shape", 200, 100, 200, 200, circle],
      ["Far", "shape", 600, 600, 100, 100],
      ["Gone", "shape", 600, 600, 100, 100, { hidden: true }],
    );
    // Gone lies exactly on Far and above it, but is hidden, so Far counts as a shape that stands
    // alone and is filled whole.
    expect(livePaintTarget(artboard, { x: 650, y: 650 })).toMatchObject({
      kind: "shape",
      target: { id: "Far" },
    });
    // Both circles cover this point; the new layer goes above Moon, the upper of them.
    expect(livePaintTarget(artboard, inLens)).toMatchObject({
      kind: "piece",
      above: { id: "Moon" },
      layer: { name: "Live paint", stroke: "none" },
    });
    expect(livePaintTarget(artboard, { x: 900, y: 50 })).toBeNull();
  });

  it("keeps to what a frame shows of the shapes in it", () => {
    const { artboard } = testPage(
      ["Paper", "shape", 0, 0, 1000, 1000],
      ["Frame", "shape", 100, 100, 200, 200],
      ["Sun", "shape", 50, 50, 200, 200, { clip: true }],
      ["Moon", "shape", 150, 150, 200, 200, { clip: true }],
    );
    const at = (x: number, y: number) => livePaintTarget(artboard, { x, y });
    // Moon reaches to 350, but Frame shows it just to 300, so the click falls through to Paper.
    expect(at(340, 340)).toMatchObject({ target: { id: "Paper" } });
    // Sun, Moon and Frame all cover this point. The new layer takes `clip` from Moon, so that the
    // frame cuts it too.
    expect(at(200, 200)).toMatchObject({ above: { id: "Moon" }, layer: { clip: true } });
  });

  it("does not fill the hole of a path", () => {
    const outer = roundedRectPath().contours[0];
    // Half the size around the same centre: 0 to 100 percent becomes 25 to 75, a hole from 150 to
    // 250 pixels on the board.
    const inner = { ...outer, nodes: outer.nodes.map(({ x, y }) => ({ x: 25 + x / 2, y: 25 + y / 2 })) };
    const { artboard } = testPage([
      ...(["Frame", "vector", 100, 100, 200, 200] as const),
      { path: { contours: [outer, inner] } },
    ]);
    // The point lies in the bounding box of the path but in its hole, so there is no hit.
    expect(livePaintTarget(artboard, { x: 200, y: 200 })).toBeNull();
    expect(livePaintTarget(artboard, { x: 110, y: 200 })).toMatchObject({ kind: "shape" });
  });
});

describe("outlines as paths", () => {
  const covered = (polygons: PolygonSet) => polygons.reduce((sum, polygon) => sum + polygonArea(polygon), 0);

  it("keep the corners of a square plain", () => {
    const square = polygonsToPath([
      [
        [
          [0, 0],
          [9, 0],
          [9, 9],
          [0, 9],
          [0, 0],
        ],
      ],
    ]);
    // The box is in the units of the input, while the nodes are relative to it, so a square of any
    // size matches the plain rectangle.
    expect(square?.box).toEqual({ x: 0, y: 0, w: 9, h: 9 });
    expect(square?.path.contours[0].nodes).toEqual(roundedRectPath().contours[0].nodes);
  });

  it.each([1, 2, 5, 30, 400, 5000])("cover what they covered, for a lens and a drop of size %d", (size) => {
    const disc = (x: number) => [circlePolygon({ x, y: 0 }, size, 200)];
    // The centres are one radius apart, which gives a lens with two sharp corners between arcs.
    const lens = polygonBooleanOps.intersection(disc(0), disc(size));
    // A disc with a triangle whose tip lies two radii from the centre: straight sides, a corner
    // and a round back in one outline.
    const drop = polygonBooleanOps.union(disc(0), [
      [
        [
          [0, -size],
          [2 * size, 0],
          [0, size],
          [0, -size],
        ],
      ],
    ]);
    for (const shape of [lens, drop]) {
      const { path, box } = polygonsToPath(shape)!;
      // The path goes back to polygons in its own box, so that both areas are measured in the same
      // units.
      const area = covered(ringsToArea(pathToPolygons(path, turnedRect(box))));
      // Sizes 1, 2 and 5 may be off by a tenth, the larger ones by a hundredth.
      expect(Math.abs(area / covered(shape) - 1)).toBeLessThan(size < 10 ? 0.1 : 0.01);
    }
  });
});
