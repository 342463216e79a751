import { MeshBuilder } from "./mesh-builder.ts";
import { add, cross, dot, mul, normalized, sub, type Vector, vec3 } from "./vectors.ts";

/**
 * A round rod along a bent line: branches, horns, tails and stems. Its radii belong to the points of the line, and
 * `scale` is a metre of theirs.
 */
export function sweptMesh(
  line: readonly Vector[],
  radii: readonly number[],
  segments = 8,
  scale = 1,
): MeshBuilder {
  const mesh = new MeshBuilder();
  if (line.length < 2) return mesh;
  const around = Math.max(3, Math.round(segments));
  const way = (index: number): Vector =>
    normalized(sub(line[Math.min(index + 1, line.length - 1)]!, line[Math.max(index - 1, 0)]!));
  let side = normalized(cross(way(0), Math.abs(way(0).y) < 0.9 ? vec3(0, 1, 0) : vec3(0, 0, 1)));
  for (const [index, point] of line.entries()) {
    const along = way(index);
    // Carried on from ring to ring, so that the rod never twists.
    side = normalized(sub(side, mul(along, dot(side, along))));
    const other = cross(along, side);
    for (let i = 0; i <= around; i++) {
      const angle = (i / around) * 2 * Math.PI;
      const out = add(mul(side, Math.cos(angle)), mul(other, Math.sin(angle)));
      mesh.addVertex(add(point, mul(out, radii[index]! * scale)), out, i / around, index / (line.length - 1));
    }
  }
  const ring = around + 1;
  for (let index = 0; index + 1 < line.length; index++)
    for (let i = 0; i < around; i++) {
      const a = index * ring + i;
      mesh.quad(a, a + 1, a + ring + 1, a + ring);
    }
  for (const end of [0, line.length - 1]) {
    if (radii[end]! * scale < 1e-4) continue;
    const out = mul(way(end), end ? 1 : -1);
    const tip = mesh.addVertex(add(line[end]!, mul(out, radii[end]! * scale * 0.5)), out, 0.5, end ? 1 : 0);
    for (let i = 0; i < around; i++) {
      const a = end * ring + i;
      if (end) mesh.tri(a, a + 1, tip);
      else mesh.tri(a + 1, a, tip);
    }
  }
  return mesh;
}

/** Points of a line that starts in one direction and bends evenly into another */
export function bentLine(start: Vector, from: Vector, to: Vector, length: number, steps: number): Vector[] {
  const line = [start];
  for (let step = 0; step < steps; step++) {
    const t = (step + 0.5) / steps;
    const way = normalized(add(mul(from, 1 - t), mul(to, t)));
    line.push(add(line.at(-1)!, mul(way, length / steps)));
  }
  return line;
}
