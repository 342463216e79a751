/*
 * Checks the quads that the perspective grid gives for a box, and how the grid changes when it is
 * shown, hidden or switched. The tests share one board of 1200 by 1500 and a box in its lower
 * middle.
 */
import { expect, test } from "vitest";
import { designFromArtboards } from "../document.ts";
import { defaultPerspective, planeQuad, setPerspectiveMode, togglePerspective } from "./perspective-grid.ts";
import { isSound } from "./warp-map.ts";

const page = designFromArtboards([
  { name: "Page", width: 1200, height: 1500, background: "#ffffff", layers: [] },
]);
const [board] = page.artboards;
const box = { x: board.x + 300, y: board.y + 700, w: 600, h: 600 };

test("art lies on every plane of both grids, never crossed over itself", () => {
  for (const mode of ["one", "two"] as const)
    for (const plane of ["left", "right", "floor"] as const) {
      const quad = planeQuad(board, defaultPerspective(board, mode), box, plane)!;
      // `isSound` compares with a fixed threshold meant for places of 0..1, so pixels are divided
      // by the box first.
      const inBox = quad.map(({ x, y }) => ({ x: (x - box.x) / box.w, y: (y - box.y) / box.h }));
      expect(isSound(inBox as unknown as typeof quad), `${mode} ${plane}`).toBe(true);
    }
  // This box ends 300 below the board's top, above the horizon at 630.
  const high = { ...box, y: board.y, h: 300 };
  expect(planeQuad(board, defaultPerspective(board), high, "floor")).toBeNull();
});

test("in a room the wall's own edge stays, the other stops short of the vanishing point", () => {
  const [topLeft, topRight] = planeQuad(board, defaultPerspective(board, "one"), box, "left")!;
  expect(topLeft).toEqual({ x: box.x, y: box.y });
  // The edge starts at 300 and goes at most 0.9 of the 300 to the vanishing point, so it ends at
  // 570.
  expect(topRight.x).toBeLessThan(board.x + 600);
});

test("each grid begins with its own vanishing point and keeps the horizon", () => {
  const shown = togglePerspective(page, board.id);
  expect(shown.artboards[0].perspective).toMatchObject({ horizon: 630, vp1: -360, vp2: 1560, ground: 1380 });
  const one = setPerspectiveMode(shown, board.id, "one").artboards[0].perspective;
  expect(one).toMatchObject({ mode: "one", horizon: 630, vp1: 600, show: true });
  expect(togglePerspective(shown, board.id).artboards[0].perspective?.show).toBe(false);
});
