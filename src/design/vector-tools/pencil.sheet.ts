/*
 * Draws samples that set a raw pencil line beside the path fitted to it. Five lines are turned
 * into unsteady, whole-pixel points when the module loads, and each is paired with fidelities 1, 3
 * and 5, which gives fifteen samples. Each sample paints the raw points as dots, the fitted path
 * over them and its nodes on top, smooth nodes in another colour than corners.
 */
import type { Sample } from "../../../tests/sheet/sample.ts";
import type { Point } from "../records/index.ts";
import { tracePath } from "../vector-path.ts";
import { fitPencilPath, pencilTolerances } from "./pencil.ts";

/** What a mouse reports: whole pixels, and a hand that is never quite steady. */
const drawn = (pointAt: (t: number) => Point, count = 120): Point[] =>
  Array.from({ length: count }, (_, index) => {
    // Divided by `count - 1`, so that `t` reaches both 0 and 1 and the last point lies on the end
    // of the line.
    const { x, y } = pointAt(index / (count - 1));
    // Sines of the index instead of random numbers: at most 1.3 pixels off, and the same on every
    // run.
    const tremble = Math.sin(index * 12.9898) * 0.7 + Math.sin(index * 0.9) * 0.6;
    return { x: Math.round(x + tremble), y: Math.round(y - tremble) };
  });

const lines: Record<string, { points: Point[]; closed?: boolean }> = {
  wave: { points: drawn((t) => ({ x: 30 + 240 * t, y: 150 + 70 * Math.sin(t * 9) })) },
  "straight line": { points: drawn((t) => ({ x: 40 + 220 * t, y: 60 + 170 * t })) },
  corner: { points: drawn((t) => ({ x: 50 + 200 * t, y: t < 0.5 ? 240 - 360 * t : 60 + 360 * (t - 0.5) })) },
  loop: {
    points: drawn((t) => ({ x: 150 + 100 * Math.cos(t * 6.2), y: 150 + 80 * Math.sin(t * 6.2) })),
    closed: true,
  },
  "box by hand": {
    points: drawn((t) => {
      // At `t` = 1 the side would be 4; the remainder makes it 0 with part 0, so the box ends on
      // its first corner.
      const [side, part] = [Math.floor(t * 4) % 4, (t * 4) % 1];
      const way = 180 * part;
      return [
        { x: 60 + way, y: 60 },
        { x: 240, y: 60 + way },
        { x: 240 - way, y: 240 },
        { x: 60, y: 240 - way },
      ][side];
    }, 160),
    closed: true,
  },
};

const samples = Object.entries(lines).flatMap(([name, { points, closed = false }]) =>
  [1, 3, 5].map(
    (fidelity): Sample => ({
      name: `${name}, fidelity ${fidelity}`,
      width: 300,
      height: 300,
      draw(canvas) {
        const context = canvas.getContext("2d")!;
        context.fillStyle = "#fffaf1";
        context.fillRect(0, 0, 300, 300);
        context.fillStyle = "#efb14e";
        for (const { x, y } of points) context.fillRect(x - 1, y - 1, 2, 2);
        const { path, box } = fitPencilPath(points, pencilTolerances[fidelity - 1], closed);
        context.strokeStyle = "#2a1530";
        context.lineWidth = 2;
        context.beginPath();
        tracePath(context, path, box.w, box.h, box.x, box.y);
        context.stroke();
        const { nodes } = path.contours[0];
        for (const node of nodes) {
          context.fillStyle = node.smooth ? "#6f2d72" : "#ff4f6d";
          // Nodes are in percent of the path's box, so they are scaled back to canvas pixels here.
          context.fillRect(box.x + (node.x / 100) * box.w - 3, box.y + (node.y / 100) * box.h - 3, 6, 6);
        }
        context.fillText(`${nodes.length} nodes`, 8, 14);
      },
    }),
  ),
);

export default samples;
