/*
 * Times two heavy jobs of the vector tools, each against a limit of its own. The input is built
 * before the timed callback, so that only the polygon work counts.
 */
import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { polygonBooleanOps } from "../polygon-booleans.ts";
import { polygonsToPath } from "../polygons-to-path.ts";
import type { Ring } from "../records/index.ts";
import { strokeOutline } from "./stroke-outline.ts";

/**
 * The radius stays between 680 and 920, with waves of two lengths. The first point is repeated at
 * the end to close the ring.
 */
function wavyRing(centre: number, count: number): Ring {
  const ring = Array.from({ length: count }, (_, index) => {
    const angle = (index / count) * 2 * Math.PI;
    const radius = 800 + 100 * Math.sin(angle * 40) + 20 * Math.sin(angle * 333);
    return [centre + radius * Math.cos(angle), 1000 + radius * Math.sin(angle)] as const;
  });
  return [...ring, ring[0]];
}

export default [
  {
    name: "Vector tools: union of two outlines of 10,000 points",
    limit: 15,
    measure: () => {
      // The centres lie 300 apart, far less than either radius, so the outlines overlap and cross.
      const [left, right] = [wavyRing(1000, 10_000), wavyRing(1300, 10_000)];
      return medianTime(() => polygonBooleanOps.union([[left]], [[right]]));
    },
  },
  {
    name: "Vector tools: a brush stroke of 500 points becomes a path",
    limit: 100,
    measure: () => {
      // The stroke is 1996 pixels long, and its pressure swings between 0.1 and 0.9, so its width
      // changes along the way.
      const stroke = Array.from({ length: 500 }, (_, index) => ({
        x: index * 4,
        y: 300 + 200 * Math.sin(index / 15),
        pressure: 0.5 + 0.4 * Math.sin(index / 9),
      }));
      return medianTime(() => polygonsToPath(strokeOutline(stroke, 24)));
    },
  },
] satisfies readonly Figure[];
