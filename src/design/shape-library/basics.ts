/*
 * A table of plain geometric shapes, each with the parameters it offers and a `make` that turns
 * their values into a path. The outlines are laid out around a box from 0 to 100; shapes whose
 * points don't fill that box by themselves go through `fitPathToBox` last. Percent parameters are
 * divided by 100 before they serve as fractions.
 */
import type { Contour, Point } from "../records/index.ts";
import {
  circleContour,
  closedContour,
  fitPathToBox,
  parametricContour,
  polarPoint,
  quarterHandle,
  regularPolygonPoints,
  roundPolygonCorners,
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

/**
 * Runs right along the top first, then down; the hole of the frame is listed the other way round.
 */
const square = cornerPoints([0, 0], [100, 0], [100, 100], [0, 100]);

export const basicShapes: readonly LibraryShape[] = [
  {
    id: "circle",
    name: "Circle",
    group: "Basics",
    params: [],
    make: () => pathOf(circleContour(50, 50, 50)),
  },
  {
    id: "rounded-square",
    name: "Rounded square",
    group: "Basics",
    params: [percentParam("round", "Corner", 0, 100, 25)],
    make: ({ round }) => pathOf(roundPolygonCorners(square, round / 100)),
  },
  {
    id: "squircle",
    name: "Squircle",
    group: "Basics",
    keywords: "app icon superellipse",
    params: [shapeParam("power", "Squareness", 2, 12, 5, 0.5)],
    make: ({ power }) => {
      // A power of 2 leaves the exponent at 1 and gives a circle. At 5 the point at 45 degrees
      // moves from 85.4 out to about 93.5 on both axes, towards the corner.
      const bulge = (value: number) => 50 + 50 * Math.sign(value) * Math.abs(value) ** (2 / power);
      const pointAt = (fraction: number): Point => {
        const angle = fraction * 2 * Math.PI;
        return { x: bulge(Math.cos(angle)), y: bulge(Math.sin(angle)) };
      };
      return fitPathToBox(pathOf(parametricContour(pointAt, 128)));
    },
  },
  {
    id: "triangle",
    name: "Triangle",
    group: "Basics",
    params: [percentParam("round", "Rounding", 0, 100, 0)],
    make: ({ round }) => fitPathToBox(pathOf(roundPolygonCorners(regularPolygonPoints(3), round / 100))),
  },
  {
    id: "diamond",
    name: "Diamond",
    group: "Basics",
    params: [percentParam("round", "Rounding", 0, 100, 0)],
    make: ({ round }) =>
      pathOf(roundPolygonCorners(cornerPoints([50, 0], [100, 50], [50, 100], [0, 50]), round / 100)),
  },
  {
    id: "polygon",
    name: "Polygon",
    group: "Basics",
    params: [shapeParam("sides", "Sides", 3, 16, 6), percentParam("round", "Rounding", 0, 100, 0)],
    make: ({ sides, round }) =>
      fitPathToBox(pathOf(roundPolygonCorners(regularPolygonPoints(Math.round(sides)), round / 100))),
  },
  {
    id: "semicircle",
    name: "Half circle",
    group: "Basics",
    params: [],
    make: () => {
      // The half circle is stretched to fill the box, 50 wide on each side but 100 high, so
      // upright and level handles need different lengths.
      const [side, top] = [100 * quarterHandle, 50 * quarterHandle];
      // The two null handles leave the base between the last node and the first straight.
      return closedPath(
        curveNode([0, 100], null, [0, 100 - side]),
        curveNode([50, 0], [50 - top, 0], [50 + top, 0], true),
        curveNode([100, 100], [100, 100 - side], null),
      );
    },
  },
  {
    id: "ring",
    name: "Ring",
    group: "Basics",
    keywords: "donut circle outline",
    params: [percentParam("inner", "Hole", 10, 95, 62)],
    // `inner` is a percentage of the outer diameter, which is 100, so half of it is the radius: 62
    // gives 31.
    make: ({ inner }) => pathWithHoles(circleContour(50, 50, 50), circleContour(50, 50, inner / 2, true)),
  },
  {
    id: "arch",
    name: "Arch",
    group: "Basics",
    keywords: "rainbow",
    params: [percentParam("thick", "Thickness", 5, 90, 30)],
    make: ({ thick }) => {
      // 49 points make 48 equal steps, so both ends of the half turn are included.
      const half = (radius: number) =>
        Array.from({ length: 49 }, (_, index) => polarPoint(50, 100, radius, Math.PI * (1 + index / 48)));
      // Reversed, so that the line goes out along the outer arc and comes back along the inner
      // one; otherwise the joins would cross. A thickness of 30 gives an inner radius of 35.
      const inner = half(50 * (1 - thick / 100)).reverse();
      return fitPathToBox(pathOf(closedContour([...half(50), ...inner])));
    },
  },
  {
    id: "frame",
    name: "Frame",
    group: "Basics",
    keywords: "border outline",
    params: [percentParam("thick", "Thickness", 2, 45, 12), percentParam("round", "Corner", 0, 100, 20)],
    make: ({ thick, round }) => {
      // At the greatest thickness, 45, the hole still spans 45 to 55.
      const far = 100 - thick;
      const hole = cornerPoints([thick, thick], [thick, far], [far, far], [far, thick]);
      const contours = [square, hole].map((corners): Contour => roundPolygonCorners(corners, round / 100));
      return pathWithHoles(...contours);
    },
  },
];
