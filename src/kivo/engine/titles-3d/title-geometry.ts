import { type BufferGeometry, ExtrudeGeometry, Path, Shape, ShapePath, Vector2 } from "three";
import { mergeGeometries, toCreasedNormals } from "three/addons/utils/BufferGeometryUtils.js";
import { letterArea } from "../../../design/polygon-booleans.ts";
import type { PathCommand } from "../../../render/text/outline/path-command.ts";
import type { Title3DSpec } from "../../model/records/contents.ts";
import type { TitleOutlines } from "./title-outlines.ts";

/** From one line to the next, in sizes of the font */
const lineAdvance = 1.25;
/** Edges sharper than this stay edges, the rest is round. */
const crease = Math.PI / 6;
/** Lines for each curve of a letter */
const curveSteps = 9;
/** Outlines are joined at a thousandth of a unit. */
const fine = 1000;

/** The letters as bodies, around the middle of all; null without any letter */
export function buildTitle(
  lines: TitleOutlines,
  { depth, bevel }: Pick<Title3DSpec, "depth" | "bevel">,
): BufferGeometry | null {
  const bodies = lines.flatMap((line, index) => {
    const body = new ExtrudeGeometry(shapesOf(line), {
      depth: Math.max(0.01, depth),
      bevelEnabled: bevel > 0,
      bevelThickness: bevel,
      bevelSize: 0.7 * bevel,
      bevelSegments: 4,
    });
    body.computeBoundingBox();
    const { min, max } = body.boundingBox!;
    if (!(max.x > min.x)) return [];
    return [body.translate(-(min.x + max.x) / 2, -lineAdvance * index, 0)];
  });
  if (!bodies.length) return null;
  const whole = bodies.length > 1 ? mergeGeometries(bodies) : bodies[0];
  whole.center();
  // Points count as one there when they are closer than a hundredth, which letters of size 1 are too small for.
  const round = toCreasedNormals(whole.scale(1000, 1000, 1000), crease);
  round.scale(0.001, 0.001, 0.001);
  flattenFaces(round);
  round.computeBoundingBox();
  return round;
}

/** Front and back are flat: rounded with their edges, their long triangles would look dented. */
function flattenFaces(geometry: BufferGeometry): void {
  const [place, normal] = [geometry.getAttribute("position"), geometry.getAttribute("normal")];
  for (let first = 0; first < place.count; first += 3) {
    const depth = place.getZ(first);
    if (Math.abs(place.getZ(first + 1) - depth) + Math.abs(place.getZ(first + 2) - depth) > 1e-5) continue;
    for (let i = first; i < first + 3; i += 1) normal.setXYZ(i, 0, 0, Math.sign(depth));
  }
}

function shapesOf(commands: readonly PathCommand[]) {
  const path = new ShapePath();
  for (const command of commands) {
    if (command.type === "Z") continue;
    const { x, y } = command;
    if (command.type === "C") path.bezierCurveTo(command.x1, -command.y1, command.x2, -command.y2, x, -y);
    else if (command.type === "Q") path.quadraticCurveTo(command.x1, -command.y1, x, -y);
    else if (command.type === "M") path.moveTo(x, -y);
    else path.lineTo(x, -y);
  }
  // Strokes that lie over one another become one outline.
  const rings = path.subPaths.map((contour) =>
    contour.getPoints(curveSteps).map((point): [number, number] => [point.x * fine, point.y * fine]),
  );
  return letterArea(rings).map((polygon) => {
    const [outline, ...holes] = polygon.map((ring) =>
      ring.slice(1).map(([x, y]) => new Vector2(x / fine, y / fine)),
    );
    const shape = new Shape(outline);
    shape.holes = holes.map((hole) => new Path(hole));
    return shape;
  });
}
