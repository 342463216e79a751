import { radians } from "../../../base/maths.ts";
import { SplitMix64 } from "../random/split-mix.ts";
import { isCoarse, isFine } from "./detail.ts";
import type { MeshBuilder } from "./mesh-builder.ts";
import { addSolid, blockShape, boxCorners, type SolidShape, solidShape } from "./solids.ts";
import { cross, dot, lengthOf, middleOf, mix, normalized, sub, type Vector, vec3 } from "./vectors.ts";

export interface Solid {
  readonly shape: SolidShape;
  readonly corners: readonly Vector[];
}

/** A convex body while it is being cut: faces hold the numbers of its points. */
interface Body {
  readonly points: Vector[];
  faces: number[][];
}

/** Cuts off what lies beyond the plane through `normal * distance`. */
function cut(body: Body, normal: Vector, distance: number): void {
  const { points } = body;
  const heights = points.map((point) => dot(point, normal) - distance);
  /** The new point on each edge that is cut, by the numbers of its ends: both faces of the edge share it. */
  const made = new Map<number, number>();
  const crossing = (a: number, b: number): number => {
    const [low, high] = a < b ? [a, b] : [b, a];
    const known = made.get(low * 4096 + high);
    if (known !== undefined) return known;
    const t = heights[low]! / (heights[low]! - heights[high]!);
    const number = points.push(mix(points[low]!, points[high]!, t)) - 1;
    made.set(low * 4096 + high, number);
    return number;
  };
  const kept: number[][] = [];
  for (const face of body.faces) {
    if (face.every((point) => heights[point]! <= 0)) {
      kept.push(face);
      continue;
    }
    const left: number[] = [];
    for (const [i, here] of face.entries()) {
      const next = face[(i + 1) % face.length]!;
      const inside = heights[here]! <= 0;
      if (inside) left.push(here);
      if (inside !== heights[next]! <= 0) left.push(crossing(here, next));
    }
    if (left.length > 2) kept.push(left);
  }
  if (made.size > 2) kept.push(sorted([...made.values()], points, normal));
  body.faces = kept;
}

/** Round their middle, counter-clockwise seen against the normal */
function sorted(face: readonly number[], points: readonly Vector[], normal: Vector): number[] {
  const middle = middleOf(face.map((number) => points[number]!));
  const right = normalized(sub(points[face[0]!]!, middle));
  const up = cross(normal, right);
  const angles = new Map(
    face.map((number) => {
      const way = sub(points[number]!, middle);
      return [number, Math.atan2(dot(way, up), dot(way, right))];
    }),
  );
  return [...face].sort((a, b) => angles.get(a)! - angles.get(b)!);
}

const golden = Math.PI * (3 - Math.sqrt(5));

/**
 * A stone of about 1 m, hewn by blows from all sides. The rougher it is, the more unequal they are. What is `square`
 * keeps more of the block that it came from.
 */
function hewnStone(roughness: number, seed: number, blows: number, square: number): Solid {
  const random = new SplitMix64(seed);
  const body: Body = {
    points: boxCorners(vec3(2, 2, 2)),
    faces: blockShape.faces.map((face) => [...face]),
  };
  const turn = random.range(0, 2 * Math.PI);
  for (let i = 0; i < blows; i++) {
    const y = 1 - (2 * (i + 0.5)) / blows;
    const flat = Math.sqrt(1 - y * y);
    const shake = () => random.range(-0.55, 0.55) * roughness;
    const normal = normalized(
      vec3(
        flat * Math.sin(turn + i * golden) + shake(),
        y + shake(),
        flat * Math.cos(turn + i * golden) + shake(),
      ),
    );
    cut(body, normal, (0.8 + 0.4 * square) * (1 - 0.38 * roughness * random.unit() ** 2));
  }
  cut(body, vec3(0, -1, 0), 0.5);
  return withoutShortEdges(body);
}

/** Edges shorter than this are drawn together to one corner: they would leave no room to round the others. */
const shortest = 0.12;

function withoutShortEdges({ points, faces }: Body): Solid {
  const joined = points.map((_, index) => index);
  const home = (index: number): number => (joined[index] === index ? index : home(joined[index]!));
  for (const face of faces)
    for (const [i, corner] of face.entries()) {
      const next = face[(i + 1) % face.length]!;
      if (lengthOf(sub(points[corner]!, points[next]!)) < shortest) joined[home(next)] = home(corner);
    }
  const kept = faces
    .map((face) => face.map(home).filter((corner, i, all) => corner !== all[(i + 1) % all.length]))
    .filter((face) => face.length > 2);
  return { shape: solidShape(kept), corners: fittedToUnit(points, new Set(kept.flat())) };
}

/** Stretched to 1 m each way, standing on the ground */
function fittedToUnit(points: readonly Vector[], used: ReadonlySet<number>): Vector[] {
  const axis = (pick: (point: Vector) => number) => {
    const values = points.filter((_, index) => used.has(index)).map(pick);
    const low = Math.min(...values);
    return { low, length: Math.max(...values) - low };
  };
  const [x, y, z] = [axis((point) => point.x), axis((point) => point.y), axis((point) => point.z)];
  return points.map((point) =>
    vec3(
      (point.x - x.low) / x.length - 0.5,
      (point.y - y.low) / y.length,
      (point.z - z.low) / z.length - 0.5,
    ),
  );
}

export interface StonePlace {
  readonly at?: Vector;
  /** Degrees about the vertical */
  readonly turn?: number;
  readonly size: Vector;
}

/** The shape of a stone of about that size, stretched to 1 m each way: large ones are cut more finely. */
export function hewnShape(size: Vector, roughness: number, seed: number, detail = 1, square = 0): Solid {
  const small = longest(size) < 1 || Math.min(size.x, size.y, size.z) < 0.6;
  return hewnStone(roughness, seed, isCoarse(detail) || isPebble(size) ? 12 : small ? 20 : 28, square);
}

const longest = ({ x, y, z }: Vector): number => Math.max(x, y, z);

/** Too small for rounded edges */
export const isPebble = (size: Vector): boolean => longest(size) < 0.35;

/** Adds a stone that fills the given size. The edges of large ones are worn. */
export function addStone(mesh: MeshBuilder, { shape, corners }: Solid, place: StonePlace, detail = 1): void {
  const { at = vec3(), turn = 0, size } = place;
  const [sin, cos] = [Math.sin(radians(turn)), Math.cos(radians(turn))];
  const placed = corners.map((corner) => {
    const [x, y, z] = [corner.x * size.x, corner.y * size.y, corner.z * size.z];
    return vec3(at.x + x * cos + z * sin, at.y + y, at.z - x * sin + z * cos);
  });
  const edge = isFine(detail) && !isPebble(size) ? 0.02 + 0.012 * longest(size) : 0;
  addSolid(mesh, shape, placed, edge, 0.14);
}
