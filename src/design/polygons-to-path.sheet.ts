/*
 * Draws a sheet of samples that shows how `polygonsToPath` turns areas of many points into paths
 * of few nodes. Each entry of `shapes` and `strokes` is a function that builds a polygon set,
 * called when its sample is drawn. The fitted path is filled on a board of 300 × 300, then its
 * handles, nodes and their number are drawn over it.
 */
import type { Sample } from "../../tests/sheet/sample.ts";
import { turnedRect } from "./geometry.ts";
import { pathToPolygons } from "./path-polygons.ts";
import { polygonBooleanOps, ringsToArea } from "./polygon-booleans.ts";
import { circlePolygon } from "./polygons.ts";
import { polygonsToPath } from "./polygons-to-path.ts";
import type { PolygonSet, VectorPath } from "./records/index.ts";
import { findLibraryShape, makeLibraryShape } from "./shape-library/shape-library.ts";
import { ellipsePath, heartPath, roundedRectPath, speechBubblePath } from "./shapes.ts";
import { tracePath } from "./vector-path.ts";
import { strokeOutline, strokeTolerance } from "./vector-tools/stroke-outline.ts";

const placed = (path: VectorPath, x: number, y: number, w: number, h = w, rotation = 0): PolygonSet =>
  ringsToArea(pathToPolygons(path, turnedRect({ x, y, w, h }, rotation)));

const circle = (x: number, y: number, size: number) => placed(ellipsePath(), x, y, size);
/**
 * The `!` checks nothing at run time, so the id has to be one that the library knows.
 */
const library = (id: string, size = 260) => placed(makeLibraryShape(findLibraryShape(id)!), 20, 20, size);

const shapes: Record<string, () => PolygonSet> = {
  circle: () => circle(20, 20, 260),
  "turned ellipse": () => placed(ellipsePath(), 20, 80, 260, 120, 33),
  union: () => polygonBooleanOps.union(circle(20, 60, 160), circle(120, 60, 160)),
  // The circles' boxes lie 80 apart and are 180 wide, which leaves a lens 100 wide, with a corner
  // at each of the two crossings.
  lens: () => polygonBooleanOps.intersection(circle(20, 60, 180), circle(100, 60, 180)),
  crescent: () => polygonBooleanOps.difference(circle(20, 40, 200), circle(80, 40, 200)),
  "rounded rectangle": () => placed(roundedRectPath(40, 260, 180), 20, 60, 260, 180),
  "turned rounded rectangle": () => placed(roundedRectPath(40, 220, 140), 40, 80, 220, 140, 20),
  bubble: () => placed(speechBubblePath(), 20, 20, 260),
  heart: () => placed(heartPath(), 20, 20, 260),
  star: () => library("star"),
  gear: () => library("gear"),
  flower: () => library("flower"),
  seal: () => library("seal"),
  cloud: () => library("cloud"),
  "circle of 18 sides": () => [circlePolygon({ x: 150, y: 150 }, 30)],
  "small circle": () => circle(140, 140, 8),
  "ring cut by a bar": () =>
    polygonBooleanOps.difference(library("ring"), placed(roundedRectPath(), 0, 130, 300, 40, 10)),
};

/** A hand that trembles a little and presses more on the way down, as whole screen pixels. */
const handStroke = (loops: number, wide: number) =>
  Array.from({ length: 240 }, (_, index) => {
    // Runs from 0 to 1 with both ends included. The tremble has nothing random: it is a wave of
    // about 15 points and at most 0.6 pixels, so each drawing gets the same stroke. Pressure stays
    // between 0.1 and 0.9.
    const t = index / 239;
    const tremble = Math.sin(index * 12.9898) * 0.6;
    return {
      x: Math.round(50 + 200 * t + wide * Math.sin(t * loops * 2 * Math.PI) + tremble),
      y: Math.round(150 + 80 * Math.cos(t * loops * 2 * Math.PI) + tremble),
      pressure: 0.5 - 0.4 * Math.sin(t * loops * 2 * Math.PI),
    };
  });

/**
 * Kept apart from `shapes` because `draw` chooses the tolerance by whether a name is found in
 * here.
 */
const strokes: Record<string, () => PolygonSet> = {
  "brush stroke": () => strokeOutline(handStroke(2, 0), 12),
  "brush stroke with loops": () => strokeOutline(handStroke(3, 40), 8),
  "broad stroke there and back": () =>
    strokeOutline(
      [0, 1, 0.2, 0.9].map((t) => ({ x: 70 + 160 * t, y: 150 + 10 * t })),
      30,
      false,
    ),
  "single dab": () => strokeOutline([{ x: 150, y: 150 }], 40),
  // Its sides meet at about 17°, so the outline has to turn sharply at each end.
  zigzag: () =>
    strokeOutline(
      Array.from({ length: 9 }, (_, index) => ({ x: 40 + 27 * index, y: index % 2 ? 60 : 240 })),
      9,
      false,
    ),
};

const samples = Object.entries({ ...shapes, ...strokes }).map(([name, polygons]): Sample => {
  return {
    name,
    width: 300,
    height: 300,
    draw(canvas) {
      const context = canvas.getContext("2d")!;
      // Shapes go by the usual tolerance, 0.25 for boxes of this size; strokes share the one for
      // 12, whatever their own width. An area of nothing would give null and throw here.
      const { path, box } = polygonsToPath(polygons(), name in strokes ? strokeTolerance(12) : undefined)!;
      context.fillStyle = "#f6d9e1";
      context.fillRect(0, 0, 300, 300);
      context.fillStyle = "#c94a70";
      context.beginPath();
      tracePath(context, path, box.w, box.h, box.x, box.y);
      // The same rule as the path's own `fillRule`: holes stay empty whichever way their contours
      // turn.
      context.fill("evenodd");
      context.lineWidth = 1;
      // Nodes and handles are in percent of the box: 50 in a box that starts at 20 and is 260 wide
      // lands at 150.
      const at = (point: { x: number; y: number }) =>
        [box.x + (point.x / 100) * box.w, box.y + (point.y / 100) * box.h] as const;
      let count = 0;
      for (const node of path.contours.flatMap((contour) => contour.nodes)) {
        count++;
        context.strokeStyle = "#2a1530";
        // Drawn before the node's square, which then covers where the lines start. A node may lack
        // either handle.
        for (const handle of [node.in, node.out]) {
          if (!handle) continue;
          context.beginPath();
          context.moveTo(...at(node));
          context.lineTo(...at(handle));
          context.stroke();
        }
        // Dark squares are smooth nodes, white ones corners, so a corner put in the middle of a
        // curve stands out.
        context.fillStyle = node.smooth ? "#2a1530" : "#ffffff";
        const [x, y] = at(node);
        context.fillRect(x - 3, y - 3, 6, 6);
        context.strokeRect(x - 3, y - 3, 6, 6);
      }
      context.fillStyle = "#2a1530";
      context.fillText(`${count} nodes`, 8, 14);
    },
  };
});

export default samples;
