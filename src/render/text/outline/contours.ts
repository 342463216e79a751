/*
 * Turns drawing commands into closed contours whose nodes carry their own curve handles. Each
 * command adds its end point as a node and, for a curve, also sets the outgoing handle of the node
 * before it, so nodes stay changeable until their contour is closed. Width and height must not be
 * zero.
 */
import type { Contour, PathNode } from "../../../design/records/index.ts";
import type { PathCommand } from "./path-command.ts";

type Draft = { -readonly [Key in keyof PathNode]: PathNode[Key] };

/** Closed contours in percent of a box of that size; what encloses nothing is left out. */
export function glyphCommandsToContours(
  commands: readonly PathCommand[],
  width: number,
  height: number,
): Contour[] {
  const contours: Contour[] = [];
  let nodes: Draft[] = [];
  const place = (x: number, y: number) => ({ x: (x / width) * 100, y: (y / height) * 100 });
  const close = () => {
    const first = nodes[0];
    const last = nodes.at(-1);
    if (first && last && nodes.length > 1) {
      // An outline that returns to its start would have that point twice; the first node takes
      // over the incoming handle before the copy goes.
      if (Math.abs(first.x - last.x) < 1e-6 && Math.abs(first.y - last.y) < 1e-6) {
        if (last.in) first.in = last.in;
        nodes.pop();
      }
      if (nodes.length > 1) contours.push({ closed: true, nodes });
    }
    nodes = [];
  };
  for (const command of commands) {
    if (command.type === "Z") {
      close();
      continue;
    }
    const end: Draft = place(command.x, command.y);
    const start = nodes.at(-1);
    if (command.type === "M") close();
    else if (start && command.type === "C") {
      start.out = place(command.x1, command.y1);
      end.in = place(command.x2, command.y2);
    } else if (start && command.type === "Q") {
      // A curve of one handle as one of two
      const handle = place(command.x1, command.y1);
      start.out = towards(start, handle);
      end.in = towards(end, handle);
    }
    nodes.push(end);
  }
  // The last contour may lack a closing command.
  close();
  return contours;
}

/**
 * Two thirds of the way: from 0 with the handle at 30 gives 20.
 */
const towards = (point: PathNode, handle: { x: number; y: number }) => ({
  x: point.x + ((handle.x - point.x) * 2) / 3,
  y: point.y + ((handle.y - point.y) * 2) / 3,
});
