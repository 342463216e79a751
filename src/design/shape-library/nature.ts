/*
 * A table of organic shapes in the same form as the other shape lists: parameters and a `make`
 * that builds a path from them. Some are drawn from hand-placed curve nodes, some smooth a ring of
 * points, and the cloud and moon combine circles by boolean operations. The results of smoothing
 * and combining are fitted to the box at the end, since their extent depends on the parameters.
 */
import { smoothPoints } from "../path-editing.ts";
import { heartPath } from "../shapes.ts";
import { splitCubic } from "../vector-path.ts";
import {
  booleanShapePaths,
  circlePoints,
  closedContour,
  fitPathToBox,
  polarPoint,
  starPoints,
} from "./outlines.ts";
import { closedPath, curveNode, type LibraryShape, pathOf, percentParam, shapeParam } from "./shape.ts";

const group = "Nature & cosy";

export const natureShapes: readonly LibraryShape[] = [
  { id: "heart", name: "Heart", group, params: [], make: heartPath },
  {
    id: "drop",
    name: "Drop",
    group,
    keywords: "water tear",
    params: [percentParam("point", "Point", 0, 100, 50)],
    make: ({ point }) => {
      // Half the spread of the tip's handles: 50 puts them at x 46 and 54. At 0 both lie straight
      // below the tip, which makes it sharpest.
      const shoulder = (8 * point) / 100;
      return closedPath(
        curveNode([50, 0], [50 - shoulder, 8], [50 + shoulder, 8]),
        curveNode([100, 66], [100, 42], [100, 85], true),
        curveNode([50, 100], [78, 100], [22, 100], true),
        curveNode([0, 66], [0, 85], [0, 42], true),
      );
    },
  },
  {
    id: "leaf",
    name: "Leaf",
    group,
    params: [percentParam("width", "Fullness", 10, 100, 70)],
    make: ({ width }) => {
      // The control points lie this far from the middle line, but the curve reaches only three
      // quarters of it: a fullness of 70 gives 49, and the left side comes to x 13.25.
      const belly = (70 * width) / 100;
      const tip = { x: 50, y: 0 };
      const stalk = { x: 50, y: 100 };
      // Two nodes alone would enclose only half of it: their line has no way back. So each side has a middle.
      const side = (x: number) => splitCubic([tip, { x, y: 30 }, { x, y: 70 }, stalk], 0.5);
      const [left, right] = [side(50 - belly), side(50 + belly)];
      // The outline goes down the right side and back up the left. Both sides were split from tip
      // to stalk, so on the left the incoming and outgoing handles change places.
      return closedPath(
        { ...tip, in: left.left[1], out: right.left[1] },
        { ...right.left[3], in: right.left[2], out: right.right[1], smooth: true },
        { ...stalk, in: right.right[2], out: left.right[2] },
        { ...left.left[3], in: left.right[1], out: left.left[2], smooth: true },
      );
    },
  },
  {
    id: "flower",
    name: "Flower",
    group,
    keywords: "daisy petals",
    params: [shapeParam("petals", "Petals", 3, 16, 6), percentParam("depth", "Depth", 10, 80, 45)],
    make: ({ petals, depth }) => {
      const points = starPoints(Math.round(petals), 1 - depth / 100);
      return fitPathToBox(pathOf(closedContour(smoothPoints(points, true, 0.9))));
    },
  },
  {
    id: "cloud",
    name: "Cloud",
    group,
    params: [shapeParam("puffs", "Puffs", 3, 9, 5)],
    make: ({ puffs }) => {
      const count = Math.round(puffs);
      const circles = Array.from({ length: count }, (_, puff) => {
        // Runs from 0 to 1 across the cloud; the check avoids dividing by zero for a single puff.
        const along = count > 1 ? puff / (count - 1) : 0.5;
        // 0 at both ends and 1 in the middle: the outer puffs have radius 14 at height 58, the
        // middle one radius 24 at height 32.
        const swell = Math.sin(along * Math.PI);
        return circlePoints(16 + 68 * along, 58 - 26 * swell, 14 + 10 * swell);
      });
      return fitPathToBox(booleanShapePaths("union", [circlePoints(50, 68, 30)], circles));
    },
  },
  {
    id: "moon",
    name: "Crescent moon",
    group,
    params: [percentParam("phase", "Phase", 10, 90, 45)],
    make: ({ phase }) => {
      // A larger phase moves the shadow further right and leaves more moon: at 45 its centre is at
      // x 90.5. Even at 90 the two circles overlap, so a bite remains.
      const shadow = circlePoints(50 + 0.9 * phase, 42, 46, 96);
      return fitPathToBox(booleanShapePaths("difference", [circlePoints(50, 50, 50, 96)], [shadow]));
    },
  },
  {
    id: "blob",
    name: "Blob",
    group,
    keywords: "organic random",
    params: [shapeParam("seed", "Shape", 1, 99, 7), percentParam("wobble", "Wobble", 0, 60, 30)],
    make: ({ seed, wobble }) => {
      // Stored designs count on this very sequence: the same seed is the same blob.
      let state = Math.round(seed) * 9301 + 49297;
      // Gives a fraction from 0 up to but not including 1, and moves `state` on.
      const draw = () => {
        state = (state * 9301 + 49297) % 233280;
        return state / 233280;
      };
      // One draw for each point, in order; an extra draw or another count would change existing
      // blobs. A wobble of 30 keeps the radii between 35 and 50.
      const points = Array.from({ length: 7 }, (_, index) =>
        polarPoint(50, 50, 50 * (1 - (wobble / 100) * draw()), (index * 2 * Math.PI) / 7),
      );
      return fitPathToBox(pathOf(closedContour(smoothPoints(points, true, 0.9))));
    },
  },
];
