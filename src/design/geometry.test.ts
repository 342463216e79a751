/*
 * Checks the board's geometry with fixed numbers: conversions between percent, board and screen,
 * hits, snapping, resizing, aligning and tidying. Conversions are led there and back, while the
 * tables compare with exact boxes. The sample boxes are shared between tables, so no function
 * under test may change its input.
 */
import { expect, test } from "vitest";
import { alignOffsets, distributeOffsets, tidyGridOffsets } from "./alignment.ts";
import {
  artboardAt,
  fitZoom,
  hitTestLayer,
  layerPercentToPoint,
  layerRectPx,
  pointToLayerPercent,
  rectToPercent,
  rotatedBounds,
  screenToWorld,
  turnedRect,
  zoomAt,
} from "./geometry.ts";
import { type ResizeHandle, resizeRect, resizeRotated } from "./resizing.ts";
import { snapEdges, snapRect } from "./snapping.ts";

/**
 * Rounds to six places, since turning and dividing leave tiny remainders. Adding 0 turns a rounded
 * -0 into 0, which toEqual tells apart.
 */
const close = (value: unknown) =>
  JSON.parse(JSON.stringify(value), (_, member) =>
    typeof member === "number" ? Math.round(member * 1e6) / 1e6 + 0 : member,
  );

test("percent, board and screen lead back to each other", () => {
  const artboard = { x: 300, y: -40, width: 1080, height: 1350 };
  const layer = { x: 10, y: 20, w: 30, h: 8, rotation: 33 };
  const rect = layerRectPx(artboard, layer);
  expect(rect).toMatchObject({ x: 408, y: 230, w: 324, h: 108, cx: 570, cy: 284, rotation: 33 });
  expect(close(rectToPercent(artboard, rect))).toEqual({ x: 10, y: 20, w: 30, h: 8 });
  const point = { x: 612, y: 255 };
  expect(close(layerPercentToPoint(rect, pointToLayerPercent(rect, point)))).toEqual(point);

  const view = { x: 12, y: -80, zoom: 0.7 };
  // A zoom of 100 is cut to 32, and the board point under the cursor must stay put even then.
  const zoomed = zoomAt(view, { x: 200, y: 90 }, 100);
  expect(zoomed.zoom).toBe(32);
  expect(close(screenToWorld(zoomed, { x: 200, y: 90 }))).toEqual(
    close(screenToWorld(view, { x: 200, y: 90 })),
  );
});

test.each([
  [
    { x: 0, y: 0, w: 1200, h: 1500 },
    { x: 231.2, y: 64, zoom: 0.448 },
  ],
  [
    { x: 0, y: 0, w: 10, h: 10 },
    { x: 480, y: 380, zoom: 4 },
  ],
])("fitting %o", (rect, view) => {
  // The margin of 64 on each side leaves 872 by 672. The height decides for the large box: 672 /
  // 1500 = 0.448, and (1000 - 1200 * 0.448) / 2 = 231.2. The small one would reach 67.2 but stops
  // at 4.
  expect(close(fitZoom(rect, { w: 1000, h: 800 }))).toEqual(view);
});

test("hits follow the turn of the box and reach as far as the tolerance", () => {
  // Turned about its centre (50, 10), the box covers x 40 to 60 and y -40 to 60. So x 63 misses by
  // 3, which a tolerance of 3 just reaches.
  const standing = turnedRect({ x: 0, y: 0, w: 100, h: 20 }, 90);
  expect(rotatedBounds(standing)).toMatchObject({ x: 40, w: 20 });
  expect(hitTestLayer(standing, { x: 50, y: -30 })).toBe(true);
  expect(hitTestLayer(standing, { x: 90, y: 10 })).toBe(false);
  expect(hitTestLayer(standing, { x: 63, y: 10 })).toBe(false);
  expect(hitTestLayer(standing, { x: 63, y: 10 }, 3)).toBe(true);
  // Both boards hold (100, 100), as edges count as inside; the later one lies on top and wins.
  const boards = [0, 50].map((x) => ({ x, y: 0, width: 100, height: 100 }));
  expect(artboardAt(boards, { x: 100, y: 100 })).toBe(boards[1]);
  expect(artboardAt(boards, { x: 151, y: 0 })).toBe(null);
});

test.each([
  ["the centre to the nearest line", 100, [127], 102, 127],
  ["the earlier of two equally near lines", 100, [98, 102], 98, 98],
  ["at exactly the threshold", 100, [94], 94, 94],
  ["not beyond it", 100, [93], 100, undefined],
])("a box snaps %s", (_, x, xs, movedTo, guide) => {
  const result = snapRect({ x, y: 0, w: 50, h: 50 }, { xs, ys: [] }, 6);
  expect(result).toEqual({ rect: { x: movedTo, y: 0, w: 50, h: 50 }, ...(guide && { x: guide }) });
});

const box = { x: 0, y: 0, w: 50, h: 50 };
const wide = { x: 0, y: 0, w: 100, h: 50 };
const line = { x: 0, y: 0, w: 400, h: 4 };
// With proportions the side that grows more leads: "nw" gives 1.2 by width against 1.08 by height,
// so the box becomes 120 by 60 and its bottom right corner stays. The line is the exception: its
// height would double, yet its length leads with 1.1.
test.each([
  ["past the opposite edge", box, "e", -70, 0, {}, { x: -20, y: 0, w: 20, h: 50 }],
  ["to nothing", box, "e", -50, 0, {}, { x: 0, y: 0, w: 1, h: 50 }],
  ["a side with proportions", wide, "e", 20, 0, { aspect: true }, { x: 0, y: -5, w: 120, h: 60 }],
  ["a corner with proportions", wide, "nw", -20, -4, { aspect: true }, { x: -20, y: -10, w: 120, h: 60 }],
  ["about the centre", wide, "se", 10, 5, { centre: true }, { x: -10, y: -5, w: 120, h: 60 }],
  ["a line by its length", line, "se", 40, 4, { aspect: true }, { x: 0, y: 0, w: 440, h: 4.4 }],
  ["a hairline, which gets no thicker", { ...line, h: 0.1 }, "e", 40, 0, {}, { ...line, w: 440, h: 0.1 }],
  ["both", wide, "n", 0, -10, { centre: true, aspect: true }, { x: -20, y: -10, w: 140, h: 70 }],
])("resizing %s", (_, rect, handle, dx, dy, options, expected) => {
  expect(close(resizeRect(rect, handle as ResizeHandle, dx, dy, options))).toEqual(expected);
});

// Only edges that the handle moves may snap. In the second case the pulled edge stands at -20 and
// goes to -18, while the still edge at 0 ignores the line at 2. About the centre, 70 goes to 68
// and the left edge answers with -18.
test.each([
  ["the moving edge, to the nearest line", "e", 0, 52, false, [45, 50], { x: 0, w: 50 }],
  ["the one that is pulled past the other", "e", -20, 20, false, [-18, 2], { x: -18, w: 18 }],
  ["both edges alike about the centre", "e", -20, 90, true, [68], { x: -18, w: 86 }],
  ["no edge that stays", "s", 0, 50, false, [48], { x: 0, w: 50 }],
  ["nothing onto its other edge", "e", 0, 4, false, [0], { x: 0, w: 4 }],
] as const)("a resized box snaps %s", (_, handle, x, w, centred, xs, expected) => {
  const { rect } = snapEdges({ ...box, x, w }, box, handle, centred, { xs, ys: [] }, 6);
  expect(rect).toEqual({ ...box, ...expected });
});

test("a turned box keeps the edge opposite the handle on screen", () => {
  // At 90 degrees the "e" handle points down the screen, so a pull of 30 in y makes the width 130.
  const start = turnedRect({ x: 0, y: 0, w: 100, h: 40 }, 90);
  const resized = resizeRotated(start, "e", { x: 0, y: 30 });
  expect(close(resized)).toMatchObject({ w: 130, h: 40, rotation: 90 });
  // The middle of the left side is opposite the handle. As the centre moves with the new width,
  // the unturned x and y must shift to hold it there.
  expect(close(layerPercentToPoint(resized, { x: 0, y: 50 }))).toEqual(
    close(layerPercentToPoint(start, { x: 0, y: 50 })),
  );
});

test("boxes align, spread evenly and tidy into a grid", () => {
  const row = [0, 10, 100].map((x) => ({ x, y: 0, w: 10, h: 10 }));
  // The outer boxes stay. Of the span of 110, the boxes take 30, which leaves two gaps of 40 and
  // puts the middle box at 50.
  expect(distributeOffsets(row, "x").map((offset) => offset.x)).toEqual([0, 40, 0]);
  expect(distributeOffsets(row.slice(1), "x").map((offset) => offset.x)).toEqual([0, 0]);
  expect(alignOffsets([row[1]], "center", { x: 0, y: 0, w: 100, h: 100 })).toEqual([{ x: 35, y: 0 }]);
  const scattered = [
    { x: 2, y: 3, w: 10, h: 10 },
    { x: 88, y: 0, w: 12, h: 10 },
    { x: 0, y: 90, w: 10, h: 10 },
    { x: 90, y: 88, w: 10, h: 12 },
  ];
  // Compares centres, because the boxes differ in size. The whole is 100 wide and high and the
  // largest side is 12, so the outer centres come to 6 and 94.
  const tidied = tidyGridOffsets(scattered).map((offset, place) => ({
    x: scattered[place].x + offset.x + scattered[place].w / 2,
    y: scattered[place].y + offset.y + scattered[place].h / 2,
  }));
  expect(tidied).toEqual([
    { x: 6, y: 6 },
    { x: 94, y: 6 },
    { x: 6, y: 94 },
    { x: 94, y: 94 },
  ]);
});

test.each([
  [2, 4],
  [5, 3],
  [1, 6],
])("a neat grid of %i by %i photos stays as it is, wherever it lies", (columns, rows) => {
  // The columns must be found from the places: a guess from the count alone could break up the
  // single column of six.
  const photos = Array.from({ length: columns * rows }, (_, place) => ({
    x: 3000 + 120 * (place % columns),
    y: 2000 + 150 * Math.floor(place / columns),
    w: 100,
    h: 100,
  }));
  for (const { x, y } of tidyGridOffsets(photos)) expect([x, y].map(Math.round)).toEqual([0, 0]);
});
