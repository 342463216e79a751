/*
 * Lists the stars, badges and related shapes, each with a `make` that computes its outline from
 * the parameter values. Most start from points on circles around the centre (50, 50). Where the
 * outermost points need not touch all four sides, `fitPathToBox` stretches the result at the end;
 * shapes built to reach the sides, and the gear, skip that step. Counts are rounded before use,
 * because a fraction of a point cannot be drawn.
 */
import { smoothPoints } from "../path-editing.ts";
import {
  circleContour,
  closedContour,
  fitPathToBox,
  lerpPoint,
  polarPoint,
  roundPolygonCorners,
  starPoints,
} from "./outlines.ts";
import {
  closedPath,
  cornerPoints,
  curveNode,
  type LibraryShape,
  pathOf,
  pathWithHoles,
  percentParam,
  shapeParam,
} from "./shape.ts";

const group = "Stars & badges";

export const starShapes: readonly LibraryShape[] = [
  {
    id: "star",
    name: "Star",
    group,
    params: [
      shapeParam("points", "Points", 3, 24, 5),
      percentParam("inner", "Inner", 10, 95, 42),
      percentParam("round", "Rounding", 0, 100, 0),
    ],
    // Inner 42 puts the inner corners at radius 21. An unfitted star with 5 points would end at
    // about y 90, since its lowest tips lie 36 degrees off the vertical.
    make: ({ points, inner, round }) =>
      fitPathToBox(pathOf(roundPolygonCorners(starPoints(Math.round(points), inner / 100), round / 100))),
  },
  {
    id: "sparkle",
    name: "Sparkle",
    group,
    keywords: "twinkle magic",
    params: [percentParam("pinch", "Pinch", 5, 60, 22)],
    make: ({ pinch }) => {
      const tips = cornerPoints([50, 0], [100, 50], [50, 100], [0, 50]);
      const nodes = tips.map((tip) => {
        // Both handles share one spot on the way to the centre, which makes the tip a sharp cusp.
        // Pinch 22 goes 78 % of the way, so the top tip has its handles at (50, 39); a smaller
        // pinch gives thinner arms.
        const handle = lerpPoint(tip, { x: 50, y: 50 }, 1 - pinch / 100);
        return { ...tip, in: handle, out: handle };
      });
      return closedPath(...nodes);
    },
  },
  {
    id: "burst",
    name: "Burst",
    group,
    keywords: "sale sticker explosion",
    params: [shapeParam("points", "Points", 6, 40, 14), percentParam("inner", "Inner", 40, 95, 72)],
    make: ({ points, inner }) =>
      fitPathToBox(pathOf(closedContour(starPoints(Math.round(points), inner / 100)))),
  },
  {
    id: "seal",
    name: "Seal",
    group,
    keywords: "badge rosette scalloped",
    params: [shapeParam("bumps", "Scallops", 8, 40, 18), percentParam("depth", "Depth", 2, 30, 8)],
    make: ({ bumps, depth }) => {
      // Depth is taken off the radius of 50: 8 leaves 42, a ratio of 0.84. 18 scallops give 36
      // points, which are then smoothed into waves.
      const points = starPoints(Math.round(bumps), (50 - depth) / 50);
      return fitPathToBox(pathOf(closedContour(smoothPoints(points, true, 0.5))));
    },
  },
  {
    id: "sunburst",
    name: "Sunburst",
    group,
    keywords: "rays sun",
    params: [shapeParam("rays", "Rays", 6, 48, 16), percentParam("inner", "Centre", 5, 80, 24)],
    make: ({ rays, inner }) => {
      const count = Math.round(rays);
      // Half the angle of a ray at its base, so that rays take 55 % of the turn there and gaps the
      // rest. With 16 rays the step is 22.5 degrees and a base about 12.4 degrees wide; the outer
      // end spans half that angle.
      const half = (Math.PI / count) * 0.55;
      const nodes = Array.from({ length: count }, (_, ray) => {
        const angle = -Math.PI / 2 + (ray * 2 * Math.PI) / count;
        return [
          polarPoint(50, 50, inner / 2, angle - half),
          polarPoint(50, 50, 50, angle - half / 2),
          polarPoint(50, 50, 50, angle + half / 2),
          polarPoint(50, 50, inner / 2, angle + half),
        ];
      });
      // The flat list runs from the last corner of one ray straight to the first of the next, so
      // these short lines close the centre.
      return fitPathToBox(pathOf(closedContour(nodes.flat())));
    },
  },
  {
    id: "shield",
    name: "Shield",
    group,
    keywords: "crest emblem",
    params: [percentParam("point", "Point", 0, 100, 60)],
    make: ({ point }) => {
      // All three values sharpen the tip together. Point 60 gives side 64, reach 28 and low 83.6;
      // at 0 the side handles fall onto their nodes and the bottom is broad and nearly flat.
      const side = 46 + (30 * point) / 100;
      const reach = 40 * (1 - point / 200);
      const low = 92 - (14 * point) / 100;
      return closedPath(
        curveNode([0, 6], null, [18, 6]),
        curveNode([50, 0], [30, 0], [70, 0], true),
        curveNode([100, 6], [82, 6], null),
        curveNode([100, 46], null, [100, side]),
        curveNode([50, 100], [50 + reach, low], [50 - reach, low]),
        curveNode([0, 46], [0, side], null),
      );
    },
  },
  {
    id: "ribbon",
    name: "Ribbon banner",
    group,
    keywords: "banner label",
    params: [percentParam("notch", "Notch", 0, 40, 18)],
    make: ({ notch }) =>
      closedPath(...cornerPoints([0, 0], [100, 0], [100 - notch, 50], [100, 100], [0, 100], [notch, 50])),
  },
  {
    id: "gear",
    name: "Gear",
    group,
    keywords: "cog settings",
    params: [
      shapeParam("teeth", "Teeth", 5, 32, 10),
      percentParam("depth", "Tooth depth", 4, 30, 14),
      percentParam("hole", "Hole", 0, 70, 30),
    ],
    make: ({ teeth, depth, hole }) => {
      const count = Math.round(teeth);
      // One step holds a tooth and its gap. With 10 teeth it is 36 degrees: the flank rises over
      // 4.3, the top lasts until 15.1, the other flank ends at 19.4, and the rest is gap.
      const step = (2 * Math.PI) / count;
      const nodes = Array.from({ length: count }, (_, tooth) => {
        const angle = tooth * step;
        return [
          polarPoint(50, 50, 50 - depth, angle),
          polarPoint(50, 50, 50, angle + 0.12 * step),
          polarPoint(50, 50, 50, angle + 0.42 * step),
          polarPoint(50, 50, 50 - depth, angle + 0.54 * step),
        ];
      });
      const rim = closedContour(nodes.flat());
      // The hole is given as a diameter, so 30 makes a radius of 15. At 0 the circle is left out
      // altogether rather than added with no size.
      return hole > 0 ? pathWithHoles(rim, circleContour(50, 50, hole / 2, true)) : pathWithHoles(rim);
    },
  },
];
