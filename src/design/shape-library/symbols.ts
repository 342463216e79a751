/*
 * Lists the signs and symbols, from plain corner outlines to curves with handles set by hand.
 * Coordinates are written straight into the 0 to 100 box, so nothing is stretched to fit
 * afterwards. The arrow and the speech bubble take no parameters and reuse the outlines that shape
 * layers draw.
 */
import { smoothPoints } from "../path-editing.ts";
import { arrowPath, speechBubblePath } from "../shapes.ts";
import { circleContour, closedContour, polarPoint, roundPolygonCorners } from "./outlines.ts";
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

const group = "Symbols";

export const symbolShapes: readonly LibraryShape[] = [
  {
    id: "cross",
    name: "Plus",
    group,
    keywords: "cross add",
    params: [percentParam("thick", "Thickness", 8, 70, 32), percentParam("round", "Rounding", 0, 100, 0)],
    make: ({ thick, round }) => {
      // Edges of the bars: thickness 32 gives 34 and 66. The twelve corners then run clockwise
      // from the top arm.
      const [a, b] = [50 - thick / 2, 50 + thick / 2];
      const top = cornerPoints([a, 0], [b, 0], [b, a], [100, a], [100, b], [b, b]);
      const bottom = cornerPoints([b, 100], [a, 100], [a, b], [0, b], [0, a], [a, a]);
      // Dividing by 200 stops at half the possible cut, so the ends of the arms keep a flat part:
      // at full rounding and thickness 32 each corner loses 8 of 32.
      return pathOf(roundPolygonCorners([...top, ...bottom], round / 200));
    },
  },
  { id: "arrow", name: "Arrow", group, params: [], make: arrowPath },
  {
    id: "chevron",
    name: "Chevron",
    group,
    params: [percentParam("thick", "Thickness", 8, 60, 28)],
    // The notch at the back is as deep as the tip is long, so the band measures `thick` across at
    // any height: with 28, from 72 to 100 in the middle.
    make: ({ thick }) =>
      closedPath(...cornerPoints([0, 0], [thick, 0], [100, 50], [thick, 100], [0, 100], [100 - thick, 50])),
  },
  {
    id: "bolt",
    name: "Lightning",
    group,
    keywords: "flash energy",
    params: [],
    make: () => closedPath(...cornerPoints([60, 0], [8, 58], [46, 58], [34, 100], [92, 38], [54, 38])),
  },
  { id: "bubble", name: "Speech bubble", group, params: [], make: speechBubblePath },
  {
    id: "pin",
    name: "Map pin",
    group,
    keywords: "location",
    params: [percentParam("hole", "Hole", 0, 60, 30)],
    make: ({ hole }) => {
      // The first node is the tip; it is not smooth, which keeps it pointed. The widest part lies
      // at y 38, where the hole is centred too.
      const drop = closedContour([
        curveNode([50, 100], [40, 80], [60, 80]),
        curveNode([100, 38], [100, 62], [100, 17], true),
        curveNode([50, 0], [78, 0], [22, 0], true),
        curveNode([0, 38], [0, 17], [0, 62], true),
      ]);
      return hole > 0 ? pathWithHoles(drop, circleContour(50, 38, hole / 2, true)) : pathWithHoles(drop);
    },
  },
  {
    id: "book",
    name: "Open book",
    group,
    keywords: "reading pages",
    params: [percentParam("curve", "Page curve", 0, 30, 12)],
    make: ({ curve }) => {
      // More curve lowers the outer top corners while it lifts the handles, which arches the page.
      // 12 gives 22, 4 and 86; 0 puts corner and handle both at 10.
      const [edge, top, bottom] = [10 + curve, 10 - curve / 2, 92 - curve / 2];
      const left = closedContour([
        curveNode([0, edge], null, [20, top]),
        curveNode([48, 14], [30, 8], null),
        curveNode([48, 100], null, [30, 92]),
        curveNode([0, 96], [20, bottom], null),
      ]);
      const right = closedContour([
        curveNode([52, 14], null, [70, 8]),
        curveNode([100, edge], [80, top], null),
        curveNode([100, 96], null, [80, bottom]),
        curveNode([52, 100], [70, 92], null),
      ]);
      // Two separate outlines, with a gap from 48 to 52 as the fold.
      return pathOf(left, right);
    },
  },
  {
    id: "spiral",
    name: "Spiral",
    group,
    keywords: "swirl line",
    open: true,
    params: [shapeParam("turns", "Turns", 1, 8, 3, 0.5)],
    make: ({ turns }) => {
      // 36 steps a turn are 10 degrees each. Three turns need 108 steps and 109 points, as an open
      // line includes both its ends.
      const count = Math.round(turns * 36);
      const points = Array.from({ length: count + 1 }, (_, index) =>
        polarPoint(50, 50, (50 * index) / count, (index / count) * turns * 2 * Math.PI),
      );
      return pathOf({ closed: false, nodes: smoothPoints(points, false, 0.5) });
    },
  },
];
