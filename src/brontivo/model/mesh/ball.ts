/*
 * Builds round bodies out of a ball of 20 triangles, split as often as the level asks. Each finer
 * ball is derived from the next coarser one and kept in a list, so that meshes of one level share
 * their directions and triangles. The caller then moves every direction to its place in a new
 * mesh.
 */
import { MeshBuilder } from "./mesh-builder.ts";
import { add, normalized, type Vector, vec3 } from "./vectors.ts";

const golden = (1 + Math.sqrt(5)) / 2;

const corners = [
  [-1, golden, 0],
  [1, golden, 0],
  [-1, -golden, 0],
  [1, -golden, 0],
  [0, -1, golden],
  [0, 1, golden],
  [0, -1, -golden],
  [0, 1, -golden],
  [golden, 0, -1],
  [golden, 0, 1],
  [-golden, 0, -1],
  [-golden, 0, 1],
].map(([x, y, z]) => normalized(vec3(x, y, z)));

const faces = [
  [0, 11, 5],
  [0, 5, 1],
  [0, 1, 7],
  [0, 7, 10],
  [0, 10, 11],
  [1, 5, 9],
  [5, 11, 4],
  [11, 10, 2],
  [10, 7, 6],
  [7, 1, 8],
  [3, 9, 4],
  [3, 4, 2],
  [3, 2, 6],
  [3, 6, 8],
  [3, 8, 9],
  [4, 9, 5],
  [2, 4, 11],
  [6, 2, 10],
  [8, 6, 7],
  [9, 8, 1],
] as const;

interface Ball {
  readonly directions: readonly Vector[];
  readonly triangles: readonly (readonly [number, number, number])[];
}

const balls: Ball[] = [{ directions: corners, triangles: faces }];

/** Directions spread evenly over a ball, without poles: 20 triangles, and four times as many for each level */
function evenBall(level: number): Ball {
  // Level 0 is there from the start and ends the recursion, so a level has to be a whole number
  // from 0 up.
  if (balls[level]) return balls[level];
  const coarse = evenBall(level - 1);
  const directions = [...coarse.directions];
  const halves = new Map<string, number>();
  const half = (a: number, b: number): number => {
    // Two triangles meet at an edge from opposite ends: 7 to 3 and 3 to 7 both give "3,7", hence
    // one shared point and no seam.
    const key = `${Math.min(a, b)},${Math.max(a, b)}`;
    let index = halves.get(key);
    if (index === undefined) {
      index = directions.push(normalized(add(directions[a]!, directions[b]!))) - 1;
      halves.set(key, index);
    }
    return index;
  };
  const triangles = coarse.triangles.flatMap(([a, b, c]): [number, number, number][] => {
    const [d, e, f] = [half(a, b), half(b, c), half(c, a)];
    // All four keep the winding of the triangle that they replace.
    return [
      [a, d, f],
      [d, b, e],
      [f, e, c],
      [d, e, f],
    ];
  });
  balls[level] = { directions, triangles };
  return balls[level];
}

/** A ball pulled into shape: `place` says where each direction ends. Its normals are those of the ball. */
export function lumpMesh(level: number, place: (direction: Vector) => Vector): MeshBuilder {
  const { directions, triangles } = evenBall(level);
  const mesh = new MeshBuilder();
  for (const n of directions) {
    const p = place(n);
    mesh.addRaw(p.x, p.y, p.z, n.x, n.y, n.z, 0, 0);
  }
  for (const [a, b, c] of triangles) mesh.tri(a, b, c);
  return mesh;
}
