/*
 * Checks the cut on small random grids against the cheapest of all divisions, found by trying each
 * one. The function made for a grid is called with three sets of terminals in turn, so the flow
 * kept from earlier calls is tested too.
 */
import { expect, test } from "vitest";
import { seededRandom } from "../../base/random.ts";
import { createMinimumCut, directions } from "./minimum-cut.ts";

test("no other division costs less, also after the terminals have changed", () => {
  const random = seededRandom(7);
  const [w, h] = [4, 3];
  for (let round = 0; round < 40; round++) {
    const capacities = new Float32Array(w * h * 8);
    const edges: [from: number, to: number, cost: number][] = [];
    for (let pixel = 0; pixel < w * h; pixel++) {
      directions.forEach(([dx, dy], k) => {
        const [x, y] = [(pixel % w) + dx, Math.floor(pixel / w) + dy];
        if (x < 0 || y < 0 || x >= w || y >= h) return;
        const next = y * w + x;
        // Both directions of an edge get one cost: the earlier pixel draws it, the later one reads
        // it back. Pixel 5 looking left (k = 4) takes what pixel 4 stored for k = 0.
        const cost = next > pixel ? Math.floor(random() * 9) : capacities[next * 8 + ((k + 4) % 8)];
        capacities[pixel * 8 + k] = cost;
        edges.push([pixel, next, cost]);
      });
    }
    const cut = createMinimumCut(w, h, capacities);
    for (let turn = 0; turn < 3; turn++) {
      const terminals = Float64Array.from({ length: w * h }, () => Math.round((random() - 0.5) * 40));
      /** A bit for each pixel on the source's side */
      const costOf = (side: number): number => {
        const on = (pixel: number) => (side >> pixel) & 1;
        const parted = edges.reduce((sum, [from, to, cost]) => sum + (on(from) && !on(to) ? cost : 0), 0);
        return terminals.reduce((sum, value, pixel) => sum - (on(pixel) ? value : 0), parted);
      };
      const found = cut(terminals).reduce((side, value, pixel) => side | (value << pixel), 0);
      const least = Math.min(...Array.from({ length: 2 ** (w * h) }, (_, side) => costOf(side)));
      // Costs are compared, not sides, since several divisions may be equally cheap.
      expect(costOf(found)).toBe(least);
    }
  }
});
