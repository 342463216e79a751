/*
 * Checks the vector tools by what they leave on a page: covered areas, bounds, node counts and the
 * order of layers. Pages are 1000 by 1000 pixels, so a layer's per cent is a tenth of its pixels,
 * and path coordinates run from 0 to 100 within the layer's box. Tools that return a patch are
 * applied through the helpers below before the result is measured; tools that return a design are
 * read from its first artboard. Layers are found by name, so names within a page have to differ.
 */
import { describe, expect, it } from "vitest";
import { layerRectPx } from "../geometry.ts";
import { layerRings } from "../layer-outline.ts";
import { layerPointMapping } from "../layer-space.ts";
import { layersInPaintOrder } from "../layer-tree.ts";
import { insertLayers, moveLayersBy, updateLayers } from "../operations/layers.ts";
import { polygonBooleanOps } from "../polygon-booleans.ts";
import { circlePolygon, polygonSetBounds } from "../polygons.ts";
import type { Design, Layer, Point } from "../records/index.ts";
import { findLibraryShape, makeLibraryShape } from "../shape-library/shape-library.ts";
import { ellipsePath, polygonPath, roundedRectPath, starPath } from "../shapes.ts";
import { flattenContour } from "../vector-path.ts";
import { blobBrush } from "./blob-brush.ts";
import { gridLayers } from "./grid-layers.ts";
import { applyLiveCorners, liveCornerHandles, roundCorners } from "./live-corners.ts";
import { fitPencilPath, pencilJoinPath } from "./pencil.ts";
import { polygonArea } from "./pieces.ts";
import { replaceVectorPath } from "./replace-path.ts";
import { shadeBrush } from "./shade-brush.ts";
import { smoothBrushPath } from "./smooth-brush.ts";
import { strokeOutline } from "./stroke-outline.ts";
import { coveredArea, testPage } from "./test-page.ts";
import { vectorErase } from "./vector-eraser.ts";

const at = (x: number, y: number): Point => ({ x, y });
/**
 * Both ends are included: 20 steps give 21 evenly spaced points.
 */
const stroke = (from: Point, to: Point, steps = 20) =>
  Array.from({ length: steps + 1 }, (_, step) =>
    at(from.x + ((to.x - from.x) * step) / steps, from.y + ((to.y - from.y) * step) / steps),
  );
const layersOf = (design: Design) => layersInPaintOrder(design.artboards[0].layers);
const named = (design: Design, name: string): Layer => layersOf(design).find((layer) => layer.name === name)!;
/**
 * A null patch is applied as an empty one, so a tool that declined shows up as an unchanged layer
 * in the expectations.
 */
const patched = (design: Design, layer: Layer, patch: Partial<Layer> | null): Layer =>
  named(updateLayers(design, design.artboards[0].id, [layer.id], patch ?? {}), layer.name!);

describe("the pencil on a selected path", () => {
  const setup = (rotation = 0) => {
    const path = roundedRectPath();
    const { design, artboard } = testPage(["Box", "vector", 200, 200, 200, 200, { path, rotation }]);
    return { design, artboard, box: named(design, "Box") };
  };

  it("redraws the shorter way round between the ends of the stroke", () => {
    const { design, artboard, box } = setup();
    // The box spans 200 to 400 both ways. The stroke begins 3 pixels below its top edge and ends 4
    // above it, so it need not hit the outline exactly, and bulges up to y 150 between.
    const bulge = [at(250, 203), ...stroke(at(260, 150), at(340, 150)), at(350, 196)];
    const next = patched(design, box, pencilJoinPath(artboard, box, bulge, 12, 2));
    const bounds = polygonSetBounds(layerRings(artboard, next));
    expect(Math.abs(bounds.y - 150)).toBeLessThan(2);
    // The lower edge must stay at 400: had the long way round been redrawn, the rest of the box
    // would be gone.
    expect(Math.abs(bounds.y + bounds.h - 400)).toBeLessThan(0.1);
    // The square has 40,000 square pixels and the bulge must add more than 3,600, a little less
    // than the 80 by 50 under its flat top.
    expect(coveredArea(artboard, next)).toBeGreaterThan(200 * 200 + 80 * 45);
    expect(next.path!.contours[0].nodes.length).toBeLessThan(14);
  });

  it("draws a new line when it begins elsewhere, and ends on a closed path or not at all", () => {
    const { artboard, box } = setup();
    // This stroke begins 20 pixels above the top edge. The next one begins right on it but ends in
    // the middle of the box, 100 pixels from any side.
    expect(pencilJoinPath(artboard, box, stroke(at(300, 180), at(300, 300)), 12, 2)).toBeNull();
    expect(pencilJoinPath(artboard, box, stroke(at(300, 200), at(300, 300)), 12, 2)).toBeNull();
  });

  it("continues an open line from its ends only, and leaves a stroke that closes itself alone", () => {
    // In the box at 200 with a side of 200, this is a level line from (200, 300) to (400, 300).
    const nodes = [at(0, 50), at(100, 50)];
    const { artboard, design } = testPage([
      ...(["Trunk", "vector", 200, 200, 200, 200] as const),
      { path: { contours: [{ closed: false, nodes }] } },
    ]);
    const trunk = named(design, "Trunk");
    const drawn = (...points: Point[]) => pencilJoinPath(artboard, trunk, points, 12, 2);
    // The stroke starts 2 pixels from the line, but at its middle, 100 pixels from either end.
    expect(drawn(...stroke(at(300, 302), at(320, 400)))).toBeNull();
    // The last angle is 39 / 6.2, about 6.29, just over a full turn, so the stroke ends where it
    // began. It starts at (300, 300), on the line itself.
    const ring = Array.from({ length: 40 }, (_, step) =>
      at(300 + 60 * Math.sin(step / 6.2), 240 + 60 * Math.cos(step / 6.2)),
    );
    expect(drawn(...ring)).toBeNull();
    const grown = patched(design, trunk, drawn(...stroke(at(201, 300), at(120, 300))));
    // The line now reaches from 120 to 400 pixels, which is 12 and 28 in per cent of the page.
    expect([grown.x, grown.w].map(Math.round)).toEqual([12, 28]);
  });

  it("gives a turned path back upright, drawn where it was", () => {
    const { design, artboard, box } = setup(45);
    const middle = layerRectPx(artboard, box);
    // Turned by 45 degrees, the square has its upper corner about 141 pixels above the middle. At
    // 101 the two edges are some 81 apart, so this stroke of 80 runs from one to the other and
    // cuts the corner off.
    const dent = stroke(at(middle.cx - 40, middle.cy - 101), at(middle.cx + 40, middle.cy - 101));
    const next = patched(design, box, pencilJoinPath(artboard, box, dent, 12, 1));
    expect(next.rotation).toBe(0);
    const bounds = polygonSetBounds(layerRings(artboard, next));
    // The left and right corners are untouched, so the width is still the diagonal of the square,
    // about 283.
    expect(Math.abs(bounds.w - 200 * Math.SQRT2)).toBeLessThan(1);
  });

  it("never repeats the first node of a closed line at its end", () => {
    const round = flattenContour(ellipsePath().contours[0]);
    // The first point is handed in twice, as in a stroke that comes back to its start. The gap
    // measured below shows that the fitted path holds it once.
    const { nodes } = fitPencilPath([...round, round[0]], 1, true).path.contours[0];
    expect(nodes.length).toBeLessThan(9);
    expect(Math.hypot(nodes[0].x - nodes.at(-1)!.x, nodes[0].y - nodes.at(-1)!.y)).toBeGreaterThan(10);
  });
});

it("smooths the nodes under the brush, but never the ends of a line", () => {
  const nodes = [at(0, 50), at(25, 0), at(50, 100), at(75, 0), at(100, 50)];
  const { artboard, design } = testPage([
    ...(["Line", "vector", 0, 0, 400, 400] as const),
    { path: { contours: [{ closed: false, nodes }] } },
  ]);
  const line = named(design, "Line");
  // The brush reaches every node, but the two ends are fixed. The third node would move from y 400
  // to 240 pixels, which brings it within 159 of the second; that is less than 0.18 × 1000, so it
  // is dropped. Index 2 below is therefore the former fourth node, drawn from 0 down to about 117
  // pixels, or 29 in path units.
  const patch = smoothBrushPath(artboard, line, at(200, 200), 1000)!;
  const smooth = patch.path!.contours[0].nodes;
  expect([smooth[0], smooth.at(-1)]).toEqual([nodes[0], nodes[4]]);
  expect(smooth[2].y).toBeLessThan(80);
  // The nearest node is hundreds of pixels from this brush of radius 20.
  expect(smoothBrushPath(artboard, line, at(900, 900), 20)).toBeNull();
});

describe("the blob brush", () => {
  it("unites touching strokes of one colour in the place of the older, and keeps other colours apart", () => {
    const { design, artboard } = testPage();
    const first = blobBrush(design, artboard, stroke(at(100, 100), at(300, 100)), 10, "#ff0000");
    // Each stroke is drawn on the design that the one before returned; with the first design the
    // strokes would not meet.
    const second = blobBrush(
      first.doc,
      first.doc.artboards[0],
      stroke(at(200, 50), at(200, 200)),
      10,
      "#ff0000",
    );
    // This stroke crosses the first one too, so only its colour keeps it apart.
    const third = blobBrush(
      second.doc,
      second.doc.artboards[0],
      stroke(at(250, 50), at(250, 200)),
      10,
      "#0000ff",
    );
    expect(layersOf(third.doc).map((layer) => [layer.name, layer.fill])).toEqual([
      ["Blob", "#ff0000"],
      ["Blob", "#0000ff"],
    ]);
    expect(layersOf(second.doc)[0].z).toBe(layersOf(first.doc)[0].z);
    // An empty stroke gives back the very design it was handed and no id.
    expect(blobBrush(design, artboard, [], 10, "#ff0000")).toEqual({ doc: design, id: null });
  });

  it("covers what the pen covered, with sides that run straight", () => {
    const { design, artboard } = testPage();
    const { doc } = blobBrush(design, artboard, stroke(at(100, 100), at(300, 160), 200), 20, "#ff0000");
    const [blob] = layersOf(doc);
    const length = Math.hypot(200, 60);
    // The expected area is a band 40 wide and about 209 long, plus a half circle of radius 20 at
    // each end: some 9,609 square pixels, give or take one per cent.
    expect(Math.abs(coveredArea(artboard, blob) / (length * 40 + Math.PI * 400) - 1)).toBeLessThan(0.01);
    // 201 points on a straight way must not leave a node each; the sides need hardly more than
    // their ends.
    expect(blob.path!.contours[0].nodes.length).toBeLessThan(12);
  });
});

it("covers every dab of a stroke, however it turns and swells", () => {
  // A fixed seed gives the same 40 strokes on every run, so a failure can be repeated. The state
  // stays between 1 and 2147483646, so each draw lies strictly between 0 and 1.
  let state = 7;
  const draw = () => (state = (state * 16807) % 2147483647) / 2147483647;
  for (let round = 0; round < 40; round++) {
    let [x, y, heading] = [500, 500, 0];
    const points = Array.from({ length: 30 }, () => {
      // A turn can be up to 3 radians either way, almost straight back, with steps of 25 pixels
      // against radii between 7 and 33. Sharp bends and dabs that swallow their neighbours both
      // come up.
      heading += (draw() - 0.5) * 6;
      x += 25 * Math.cos(heading);
      y += 25 * Math.sin(heading);
      return { x, y, pressure: draw() };
    });
    // The circles follow the same formula for pressure as the outline, less 3 pixels. That leaves
    // room for the dabs that the outline skips or steadies.
    const inner = points.map((point) => circlePolygon(point, 20 * (0.35 + 1.3 * point.pressure) - 3));
    const missed = polygonBooleanOps.difference(polygonBooleanOps.union(inner), strokeOutline(points, 20));
    expect(missed.reduce((sum, polygon) => sum + polygonArea(polygon), 0)).toBeLessThan(1);
  }
});

describe("the vector eraser", () => {
  it("splits a shape that it crosses and removes one that it covers", () => {
    // The stroke runs down x 245 with radius 10, so it covers 235 to 255. That takes in the whole
    // of Dot and cuts Bar, which spans 100 to 400, in two.
    const { design, artboard } = testPage(
      ["Bar", "shape", 100, 100, 300, 60, { background: "#123456", radius: 20 }],
      ["Dot", "shape", 240, 10, 10, 10],
      ["Far", "shape", 600, 600, 50, 50],
    );
    const doc = vectorErase(design, artboard, stroke(at(245, 0), at(245, 300)), 10);
    expect(layersOf(doc).map((layer) => layer.name)).toEqual(["Bar", "Far"]);
    // Both halves stay in one layer as two contours, and the background has become the fill of the
    // path.
    expect(named(doc, "Bar")).toMatchObject({
      kind: "vector",
      fill: "#123456",
      path: { contours: { length: 2 } },
    });
    expect(named(doc, "Bar").radius).toBeUndefined();
    // The very same object is expected, not an equal one: a layer out of reach must not be
    // rewritten.
    expect(named(doc, "Far")).toBe(named(design, "Far"));
  });

  it("spares what is locked, also by its group, and what is not among the ids", () => {
    // The stroke crosses Inside, Paper and Leaf alike. Inside is among the ids and not locked
    // itself, so only the lock of its group can spare it; Paper is spared by the ids alone.
    const { design, artboard } = testPage(
      ["Group", "group", 0, 0, 10, 10, { locked: true }],
      ["Inside", "shape", 0, 0, 100, 100, { parent: "Group" }],
      ["Paper", "shape", 0, 0, 1000, 1000],
      ["Leaf", "shape", 0, 0, 100, 100],
    );
    const doc = vectorErase(design, artboard, stroke(at(0, 50), at(200, 50)), 10, ["Leaf", "Inside"]);
    expect(layersOf(doc).map((layer) => layer.kind)).toEqual(["group", "shape", "shape", "vector"]);
  });
});

it("gathers the shade of a shape in one layer just above it, cut to the shape", () => {
  const { design, artboard } = testPage(
    ["Moon", "shape", 100, 100, 200, 200, { shape: "ellipse", background: "#e8c15a" }],
    ["Title", "text", 0, 0, 100, 20],
  );
  // The page and the moon are looked up afresh in the given design, so that the second stroke
  // finds the shadow made by the first.
  const shade = (doc: Design, y: number) => {
    const [page] = doc.artboards;
    const moon = named(doc, "Moon");
    return shadeBrush(doc, page, moon, stroke(at(0, y), at(400, y)), 10, "shade", "#3b2a5c", 0.4).doc;
  };
  const once = shade(design, 150);
  const twice = shade(once, 250);
  // Title lies above the moon from the start, so this order shows that the shadow went in between
  // and not on top.
  expect(layersOf(twice).map((layer) => layer.name)).toEqual(["Moon", "Shadow on Moon", "Title"]);
  const shadow = named(twice, "Shadow on Moon");
  expect(shadow).toMatchObject({ blendMode: "multiply", opacity: 0.4, shadeOf: "Moon" });
  // The strokes at 150 and 250 are 20 wide and do not touch, hence two contours in the one layer.
  expect(shadow.path?.contours).toHaveLength(2);
  // It goes where the shape goes.
  const moved = named(moveLayersBy(twice, artboard.id, ["Moon"], 100, 0), "Shadow on Moon");
  // 100 pixels are 10 per cent of the page, the unit of a layer's x.
  expect(moved.x - shadow.x).toBeCloseTo(10);
  const bounds = polygonSetBounds(layerRings(artboard, shadow));
  // The strokes run from 0 to 400, but the moon only from 100 to 300; the slack of a pixel or two
  // is for the fitting of curves.
  expect(bounds.x).toBeGreaterThan(99);
  expect(bounds.w).toBeLessThan(202);
});

describe("live corners", () => {
  it("round a rectangle fully when dragged to half its shorter side", () => {
    const { design, artboard } = testPage(["Card", "shape", 0, 0, 300, 100]);
    const card = named(design, "Card");
    const handles = liveCornerHandles(artboard, card);
    expect(handles.map((handle) => Math.round(handle.maxRadius))).toEqual([50, 50, 50, 50]);
    // The tool is handed pixels, while the layer's radius is not in pixels here: 50, the most
    // there is room for, is stored as 100.
    expect(applyLiveCorners(artboard, card, handles, [50])).toMatchObject({ radius: 100 });
  });

  it("round one corner of a path alone, remember it, and give the path back at 0", () => {
    const { design, artboard } = testPage(["Star", "vector", 0, 0, 200, 200, { path: starPath() }]);
    const star = named(design, "Star");
    const handles = liveCornerHandles(artboard, star);
    expect(handles).toHaveLength(10);
    const radii = handles.map((_, index) => (index === 2 ? 5 : 0));
    const rounded = { ...star, ...applyLiveCorners(artboard, star, handles, radii) } as Layer;
    // A rounded corner is drawn with two nodes in place of one, so ten become eleven.
    expect(rounded.path!.contours[0].nodes).toHaveLength(11);
    const again = liveCornerHandles(artboard, rounded);
    // Radii are compared to a thousandth, since they are worked out again from the path.
    const rounds = (layer: Layer) =>
      liveCornerHandles(artboard, layer).map(({ radius }) => Math.round(1000 * radius) / 1000);
    expect(rounds(rounded)).toEqual(radii);
    // Twice as large, its corner is too.
    expect(rounds({ ...rounded, w: 2 * rounded.w, h: 2 * rounded.h })).toEqual(
      radii.map((radius) => 2 * radius),
    );
    const back = applyLiveCorners(
      artboard,
      rounded,
      again,
      radii.map(() => 0),
    );
    // The path must equal the first one exactly, not just look like it, and nothing may be
    // remembered any more.
    expect(back).toEqual({ path: star.path, liveCorners: undefined });
    // Any other edit makes the path its own again.
    const edited = { ...rounded, path: roundCorners(rounded.path!, [3], 200, 200) };
    // The layer still carries what it remembered, but its path no longer matches that, so each
    // corner counts as sharp.
    expect(liveCornerHandles(artboard, edited).every((handle) => handle.radius === 0)).toBe(true);
  });

  it("set the rounding of a library shape", () => {
    const path = makeLibraryShape(findLibraryShape("star")!);
    const gen = { kind: "star", params: {} };
    const { design, artboard } = testPage(["Star", "vector", 0, 0, 200, 200, { path, gen }]);
    const star = named(design, "Star");
    const handles = liveCornerHandles(artboard, star);
    const patch = applyLiveCorners(artboard, star, handles, [handles[0].maxRadius / 2]);
    // Half of the largest radius becomes 50 in the shape's own setting, so the star can still be
    // adjusted as a library shape.
    expect(patch?.gen).toEqual({ kind: "star", params: { round: 50 } });
  });

  it("show no handles on a shape with more corners than can be told apart, nor on a locked one", () => {
    // The nodes jump between y 0 and 50, so almost all 70 of them are corners.
    const nodes = Array.from({ length: 70 }, (_, index) => at(index, index % 2 ? 0 : 50));
    const comb = { contours: [{ closed: true, nodes }] };
    const { design, artboard } = testPage(
      ["Comb", "vector", 0, 0, 700, 200, { path: comb }],
      ["Locked", "vector", 0, 0, 200, 200, { path: polygonPath(5), locked: true }],
    );
    expect(liveCornerHandles(artboard, named(design, "Comb"))).toEqual([]);
    expect(liveCornerHandles(artboard, named(design, "Locked"))).toEqual([]);
  });
});

it("keeps an edited path and its mask where they are, in a layer that is turned and mirrored", () => {
  const wipe = { points: [at(20, 30)], size: 10, opacity: 1, hardness: 50, mode: "erase" as const };
  const cut = { type: "bitmap", src: "cut", mode: "erase" } as const;
  const { design, artboard } = testPage([
    ...(["Kite", "vector", 300, 300, 200, 100] as const),
    { path: polygonPath(4), rotation: 30, flipX: true, mask: { strokes: [wipe], ops: [cut] } },
  ]);
  const kite = named(design, "Kite");
  const [contour] = kite.path!.contours;
  // The second node moves to x 160, outside the box of 0 to 100. The box has to change with it,
  // and so must all that is measured in it, the mask included.
  const edited = { contours: [{ ...contour, nodes: contour.nodes.with(1, at(160, 20)) }] };
  const shown = (layer: Layer) => {
    const { toWorld } = layerPointMapping(artboard, layer);
    // An entry without `from` and `to` is read as covering the whole box. Once the box has
    // changed, the old corners must show up as values of their own to land in the same places.
    const { from = at(0, 0), to = at(100, 100) } = layer.mask!.ops[0] as typeof cut & {
      from?: Point;
      to?: Point;
    };
    return [...layer.path!.contours[0].nodes, ...layer.mask!.strokes[0].points, from, to].map(toWorld);
  };
  // What is expected is the edited path shown in the old box, turned and mirrored as it was.
  // Comparing on the board leaves the new box free to be any that draws the same.
  const before = shown({ ...kite, path: edited });
  const after = shown(named(replaceVectorPath(design, artboard, kite, edited), "Kite"));
  after.forEach((point, index) => {
    expect(point.x).toBeCloseTo(before[index].x, 6);
    expect(point.y).toBeCloseTo(before[index].y, 6);
  });
});

it("lets no setting of a library shape undo what was done to its points", () => {
  const path = makeLibraryShape(findLibraryShape("star")!);
  const gen = { kind: "star", params: {} };
  const { design, artboard } = testPage(["Star", "vector", 0, 0, 200, 200, { path, gen }]);
  const [contour] = path.contours;
  const edited = { contours: [{ ...contour, nodes: contour.nodes.with(0, at(50, 30)) }] };
  const star = named(replaceVectorPath(design, artboard, named(design, "Star"), edited), "Star");
  // With the settings gone, the star cannot be generated anew over the moved point.
  expect(star.gen).toBeUndefined();
  // The ten corners now come from the path itself, so they can still be rounded.
  expect(liveCornerHandles(artboard, star)).toHaveLength(10);
});

it("erases a piece of a grid's border and leaves its lines where they are", () => {
  const { design, artboard } = testPage();
  const look = { rows: 2, cols: 3, fill: "none", stroke: "none" };
  // Three columns and two rows between x 100 and 400 and y 0 and 200 put the inner lines at x 200,
  // x 300 and y 100.
  const doc = insertLayers(design, artboard.id, gridLayers(artboard, { x: 100, y: 0, w: 300, h: 200 }, look));
  // The stroke passes over the upper left corner and reaches only to x 130 and y 20, so it takes a
  // bite out of the border and meets no inner line.
  const cut = vectorErase(doc, doc.artboards[0], stroke(at(90, 0), at(110, 0)), 20);
  const [grid] = layersOf(cut);
  const { toWorld } = layerPointMapping(cut.artboards[0], grid);
  const lines = grid.path!.contours.filter(({ closed }) => !closed).map(({ nodes }) => nodes.map(toWorld));
  expect(lines.map(([from]) => [from.x, from.y].map(Math.round))).toEqual([
    [200, 0],
    [300, 0],
    [100, 100],
  ]);
});

it("lays a grid as lines or as cells", () => {
  const { design, artboard } = testPage();
  const rect = { x: 0, y: 0, w: 300, h: 200 };
  const look = { rows: 2, cols: 3, fill: "none", stroke: "none" };
  const [lines] = gridLayers(artboard, rect, look);
  // The four contours are the border, two lines between the columns and one between the rows. With
  // neither fill nor stroke the grid would be invisible, so a stroke is expected although "none"
  // was asked for.
  expect(lines).toMatchObject({ name: "Grid 3 × 2", stroke: "#2a222d", path: { contours: { length: 4 } } });
  const cells = gridLayers(artboard, rect, { ...look, cells: true, gutter: 10 });
  const doc = insertLayers(design, artboard.id, cells);
  const first = layerRectPx(artboard, named(doc, "Cell 1"));
  // Two gutters of 10 leave 280 of the width for three cells, 93.33 each; one gutter leaves 190 of
  // the height for two, 95 each.
  expect([first.w, first.h].map((side) => Math.round(side * 100) / 100)).toEqual([93.33, 95]);
  expect(layersOf(doc).map((layer) => layer.name)).toEqual([
    "Cells 3 × 2",
    ...[1, 2, 3, 4, 5, 6].map((index) => `Cell ${index}`),
  ]);
  // Two gutters of 200 take more than the width of 300, so no room is left for cells and nothing
  // is made.
  expect(gridLayers(artboard, rect, { ...look, cells: true, gutter: 200 })).toEqual([]);
});
