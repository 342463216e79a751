/*
 * Builds polygon meshes from a part's measures, from a triangle mesh or from an outline. fromPart
 * writes shapes with plain walls straight as polygons over rings of shared points, while the
 * curved ones go through ball or through fromTriangles, which reads finished triangles back.
 * Corners run counter-clockwise seen from outside, so a face that looks down lists its ring in
 * reverse. Where points can fall on one place, weld runs first and removingDegenerate after it.
 */
import { clamp } from "../../../base/maths.ts";
import type { MeshBuilder } from "../mesh/mesh-builder.ts";
import { archMesh, capsuleMesh, torusMesh, tubeMesh } from "../mesh/round-shapes.ts";
import { blockShape, boxCorners } from "../mesh/solids.ts";
import { type Vector, vec3 } from "../mesh/vectors.ts";
import type { ModelPart } from "../records/index.ts";
import { type EditMesh, editMesh, fixWindingOutward, removingDegenerate, weld } from "./edit-mesh.ts";

const turnFull = 2 * Math.PI;

/** The shape of a part as polygons that can be edited */
export function fromPart(part: ModelPart): EditMesh {
  const { size, roundness, taper, segments } = part;
  const [w, h, d] = [size.x / 2, size.y / 2, size.z / 2];
  const count = clamp(segments, 6, 48);
  // The angle turns from +x towards -z, which is counter-clockwise from above, so a face listing
  // the ring in order looks up. Half width and half depth are scaled apart, so unequal sides give
  // an ellipse.
  const ring = (sides: number, y: number, factor: number, offset = 0): Vector[] =>
    Array.from({ length: sides }, (_, i) => {
      const angle = (i / sides) * turnFull + offset;
      return vec3(w * Math.cos(angle) * factor, y, -d * Math.sin(angle) * factor);
    });
  const order = (sides: number) => Array.from({ length: sides }, (_, i) => i);

  switch (part.shape) {
    case "plane":
      return editMesh([[0, 1, 2, 3]], [vec3(-w, 0, d), vec3(w, 0, d), vec3(w, 0, -d), vec3(-w, 0, -d)]);
    case "disc":
      return editMesh([order(count)], ring(count, 0, 1));
    case "cylinder":
    case "cone":
    case "pyramid": {
      const square = part.shape === "pyramid";
      const sides = square ? 4 : count;
      // Four points at 45 degrees would lie inside the box; the factor √2 brings them to its
      // corners, as cos 45° × √2 = 1 gives x = w.
      const [wide, offset] = square ? [Math.SQRT2, Math.PI / 4] : [1, 0];
      const foot = ring(sides, -h, wide, offset);
      const under = order(sides).reverse();
      // The tip comes after the foot, so its index equals `sides`: a pyramid has the walls [0, 1,
      // 4] to [3, 0, 4]. Taper plays no part here.
      if (part.shape !== "cylinder")
        return editMesh(
          [...order(sides).map((i) => [i, (i + 1) % sides, sides]), under],
          [...foot, vec3(0, h, 0)],
        );
      // At least 0.02 of the radius is left, so the top ring keeps its points apart. A taper of
      // 0.25 leaves 0.75.
      const top = ring(sides, h, 1 - Math.min(0.98, taper));
      // Point i of the top is `sides + i`, and the remainder closes the round: with 6 sides the
      // last wall is [5, 0, 6, 11].
      const walls = order(sides).map((i) => [i, (i + 1) % sides, sides + ((i + 1) % sides), sides + i]);
      return editMesh([...walls, order(sides).map((i) => sides + i), under], [...foot, ...top]);
    }
    case "sphere":
      return ball(size, count);
    case "capsule":
      return fromTriangles(capsuleMesh(size, taper, segments), true);
    case "torus":
      return fromTriangles(torusMesh(size, roundness, Math.max(16, segments)), true);
    case "tube":
      return fromTriangles(tubeMesh(size, roundness, segments), true);
    case "arch":
      return fromTriangles(archMesh(size, roundness, segments), true);
    default: {
      const corners = boxCorners(size, taper);
      // The front of a wedge has come down to its foot.
      if (part.shape === "wedge")
        corners.splice(4, 4, vec3(-w, h, -d), vec3(w, h, -d), vec3(w, -h, d), vec3(-w, -h, d));
      // Two of a wedge's new corners lie on its front foot. Once they are joined, the front face
      // has no area left and has to go.
      return removingDegenerate(weld(editMesh(blockShape.faces, corners)));
    }
  }
}

/**
 * Index 0 is the lower pole, then come the rings from below, then the upper pole. Eight columns
 * give 4 rows, so 3 rings and 26 points.
 */
function ball({ x, y, z }: Vector, columns: number): EditMesh {
  const rows = Math.max(4, Math.floor(columns / 2));
  const places = [vec3(0, -y / 2, 0)];
  for (let row = 1; row < rows; row++)
    for (let column = 0; column < columns; column++) {
      // Latitude from -90 to 90 degrees, poles left out: of 4 rows, row 2 is the equator, where
      // `wide` is its full 0.5.
      const height = (row / rows - 0.5) * Math.PI;
      const angle = (column / columns) * turnFull;
      const wide = Math.cos(height) / 2;
      places.push(vec3(x * wide * Math.cos(angle), (y / 2) * Math.sin(height), -z * wide * Math.sin(angle)));
    }
  const top = places.push(vec3(0, y / 2, 0)) - 1;
  // The 1 steps over the lower pole, and the remainder leads the last column back to the first.
  const at = (row: number, column: number) => 1 + (row - 1) * columns + (column % columns);
  const faces: number[][] = [];
  for (let column = 0; column < columns; column++) {
    faces.push([0, at(1, column + 1), at(1, column)]);
    for (let row = 1; row < rows - 1; row++)
      faces.push([at(row, column), at(row, column + 1), at(row + 1, column + 1), at(row + 1, column)]);
    faces.push([at(rows - 1, column), at(rows - 1, column + 1), top]);
  }
  return fixWindingOutward(editMesh(faces, places, true));
}

/**
 * Joining points at one place lets neighbouring triangles share edges. The solidify modifier
 * counts edges by point index and would otherwise take such seams for rims.
 */
export function fromTriangles(mesh: MeshBuilder, smooth: boolean): EditMesh {
  const places = Array.from({ length: mesh.vertexCount }, (_, index) => mesh.position(index));
  const corners = [...mesh.indices.view()];
  const faces = Array.from({ length: mesh.triangleCount }, (_, index) =>
    corners.slice(index * 3, index * 3 + 3),
  );
  return removingDegenerate(weld(editMesh(faces, places, smooth)));
}

/** Turns an outline, given as distance from the axis and height, by so many degrees. */
export function lathe(
  outline: readonly { readonly x: number; readonly y: number }[],
  segments: number,
  degrees = 360,
  caps = true,
): EditMesh {
  // Points that are not finite are dropped, and those beyond the axis are drawn onto it.
  const line = outline
    .filter(({ x, y }) => Number.isFinite(x) && Number.isFinite(y))
    .map(({ x, y }) => ({ x: Math.max(0, x), y }));
  if (line.length < 2) return editMesh([], [], true);
  const count = clamp(Math.round(segments), 3, 96);
  const full = degrees >= 359.9;
  // A part turn needs a column at both ends: 180 degrees in 4 segments stand at 0, 45, 90, 135 and
  // 180. A full turn ends on its first column.
  const columns = full ? count : count + 1;
  const places = line.flatMap(({ x, y }) =>
    Array.from({ length: columns }, (_, column) => {
      const angle = (((column / count) * degrees) / 360) * turnFull;
      return vec3(x * Math.cos(angle), y, -x * Math.sin(angle));
    }),
  );
  const at = (row: number, column: number) => row * columns + (column % columns);
  const ring = (row: number) => Array.from({ length: columns }, (_, column) => at(row, column));
  const faces: number[][] = [];
  for (let row = 0; row + 1 < line.length; row++)
    for (let column = 0; column < count; column++)
      faces.push([at(row, column), at(row, column + 1), at(row + 1, column + 1), at(row + 1, column)]);
  // Only a full turn is capped, and an end that already lies on the axis needs no cap.
  if (caps && full) {
    if (line[0]!.x > 0.001) faces.push(ring(0).reverse());
    if (line.at(-1)!.x > 0.001) faces.push(ring(line.length - 1));
  }
  // An outline point on the axis makes a whole row at one place; welding turns the quads there
  // into triangles. The outline may run up or down, so the winding is settled last.
  return fixWindingOutward(removingDegenerate(weld(editMesh(faces, places, true))));
}
