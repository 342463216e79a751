import type { MeshBuilder } from "../mesh/mesh-builder.ts";
import { add, cross, middleOf, mul, normalized, sub, type Vector } from "../mesh/vectors.ts";

/** The front of a stone in a wall or a road, worn round towards the mortar: ten triangles. Corners run counter-clockwise. */
export function addRelief(mesh: MeshBuilder, face: readonly Vector[], deep: number): void {
  const normal = normalized(cross(sub(face[1]!, face[0]!), sub(face[3]!, face[0]!)));
  const middle = middleOf(face);
  const front = face.map((corner) =>
    mesh.addVertex(add(corner, mul(normalized(sub(middle, corner)), deep)), normal),
  );
  const back = face.map((corner) =>
    mesh.addVertex(sub(corner, mul(normal, deep)), add(normal, mul(normalized(sub(corner, middle)), 0.9))),
  );
  mesh.quad(front[0]!, front[1]!, front[2]!, front[3]!);
  for (let side = 0; side < 4; side++) {
    const next = (side + 1) % 4;
    mesh.quad(back[side]!, back[next]!, front[next]!, front[side]!);
  }
}
