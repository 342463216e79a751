/*
 * Edits polygon meshes by faces and points: pulling out, insetting, cutting, moving, deleting and
 * rounding. Each operation unpacks the mesh into lists of faces and points, changes or extends
 * those, and packs a new mesh, so the one passed in stays as it was. Old points keep their numbers
 * while new ones are pushed behind them, which lets existing faces stay valid during the work.
 * Operations that return `Edited` likewise keep the edited faces at their old numbers and append
 * the added ones, so a selection can be used again for the next step.
 */
import { clamp } from "../../../base/maths.ts";
import { add, lengthOf, middleOf, mix, mul, normalized, sub, type Vector, vec3 } from "../mesh/vectors.ts";
import {
  centroid,
  type EditMesh,
  editMesh,
  faceNormal,
  facesOf,
  points,
  removingUnusedVertices,
} from "./edit-mesh.ts";

/** Faces by their numbers */
export type FaceSet = ReadonlySet<number>;

/**
 * The result, with the faces to be selected after it; their numbers refer to the new mesh.
 */
export interface Edited {
  readonly mesh: EditMesh;
  readonly faces: FaceSet;
}

/** One number for both ways along an edge */
export const edgeKey = (a: number, b: number): number => Math.min(a, b) * 1_000_003 + Math.max(a, b);

/** Each edge once, in the order in which faces bring them */
export function edges(mesh: EditMesh): [number, number][] {
  const found = new Map<number, [number, number]>();
  for (const face of facesOf(mesh))
    for (const [a, b] of sides(face)) {
      // Both ways give one key: 2 to 5 and 5 to 2 are 2 * 1,000,003 + 5 = 2,000,011. Keys stay
      // distinct as long as point numbers are below 1,000,003.
      const key = edgeKey(a, b);
      if (!found.has(key)) found.set(key, [Math.min(a, b), Math.max(a, b)]);
    }
  return [...found.values()];
}

const sides = (face: readonly number[]): [number, number][] =>
  face.map((corner, i) => [corner, face[(i + 1) % face.length]!]);

/** Moves faces outwards and builds walls round them. */
export function extrude(mesh: EditMesh, faces: FaceSet, distance: number): Edited {
  if (!faces.size) return { mesh, faces };
  const all = facesOf(mesh);
  const used = new Map<number, number>();
  const normals = new Map<number, Vector>();
  for (const number of faces) {
    const face = all[number]!;
    const normal = faceNormal(mesh, face);
    for (const corner of face) normals.set(corner, add(normals.get(corner) ?? vec3(), normal));
    // Counts how many selected faces use each edge: 1 means the rim of the selection, where a wall
    // is needed, and 2 an edge inside it, where a wall would be hidden.
    for (const [a, b] of sides(face)) used.set(edgeKey(a, b), (used.get(edgeKey(a, b)) ?? 0) + 1);
  }
  const places = points(mesh);
  // One raised copy for each corner, shared by the selected faces round it, so they stay joined.
  // It moves along the sum of their normals: where two faces meet at a right angle, each rises by
  // only about 0.707 of the distance at that corner.
  const raised = new Map<number, number>();
  for (const [corner, normal] of normals)
    raised.set(corner, places.push(add(places[corner]!, mul(normalized(normal), distance))) - 1);
  const walls: number[][] = [];
  // The wall runs a to b as the face did, so it fits the neighbour left behind, and runs back
  // along the raised edge, against the moved face. Another order would turn the wall inside out.
  for (const number of faces)
    for (const [a, b] of sides(all[number]!))
      if (used.get(edgeKey(a, b)) === 1) walls.push([a, b, raised.get(b)!, raised.get(a)!]);
  // Moved faces keep their places in the list and walls follow them, so `faces` still names the
  // same faces.
  const moved = all.map((face, number) =>
    faces.has(number) ? face.map((corner) => raised.get(corner)!) : face,
  );
  return { mesh: editMesh([...moved, ...walls], places, mesh.smooth), faces };
}

/** Lays a smaller face into each, with a ring of four-cornered ones round it. */
export function inset(mesh: EditMesh, faces: FaceSet, amount: number): Edited {
  const places = points(mesh);
  const all = facesOf(mesh);
  const rings: number[][] = [];
  for (const number of faces) {
    const face = all[number]!;
    const middle = centroid(mesh, face);
    // Each face gets inner points of its own, even beside another selected one. The clamp keeps
    // them off both the rim and the middle, where faces would have no area. With 0.3, a corner at
    // (1, 1, 1) round the middle (0, 1, 0) goes to (0.7, 1, 0.7).
    const inner = face.map(
      (corner) => places.push(mix(places[corner]!, middle, clamp(amount, 0.01, 0.95))) - 1,
    );
    for (const [i, [a, b]] of sides(face).entries())
      rings.push([a, b, inner[(i + 1) % inner.length]!, inner[i]!]);
    // The smaller face takes the number of the old one; `bevel` relies on that to find it.
    all[number] = inner;
  }
  return { mesh: editMesh([...all, ...rings], places, mesh.smooth), faces };
}

/** An inset face that also rises */
export function bevel(mesh: EditMesh, faces: FaceSet, amount: number): Edited {
  const laid = inset(mesh, faces, amount).mesh;
  const places = points(laid);
  const all = facesOf(laid);
  for (const number of faces) {
    const face = all[number]!;
    // The rise follows the size of the inset face, measured from its middle to its first corner.
    // It uses the amount as given, whereas `inset` clamps its own.
    const rise = lengthOf(sub(centroid(laid, face), places[face[0]!]!)) * amount * 0.6;
    const way = mul(faceNormal(laid, face), rise);
    // No corner is raised twice, since inset faces share none with each other.
    for (const corner of face) places[corner] = add(places[corner]!, way);
  }
  return { mesh: editMesh(all, places, mesh.smooth), faces };
}

/**
 * The faces left close up in the list, so face and point numbers from before don't fit the result.
 */
export const deleting = (mesh: EditMesh, faces: FaceSet): EditMesh =>
  removingUnusedVertices(
    editMesh(
      facesOf(mesh).filter((_, number) => !faces.has(number)),
      points(mesh),
      mesh.smooth,
    ),
  );

export const flipping = (mesh: EditMesh, faces: FaceSet): EditMesh => ({
  ...mesh,
  faceIndices: facesOf(mesh).flatMap((face, number) => (faces.has(number) ? [...face].reverse() : face)),
});

/** The points themselves, and those of the faces */
export function affected(mesh: EditMesh, faces: FaceSet, vertices: ReadonlySet<number>): Set<number> {
  // A set, so that a corner shared by several faces moves once. Numbers without a face are passed
  // over.
  const all = facesOf(mesh);
  return new Set([...vertices, ...[...faces].flatMap((number) => all[number] ?? [])]);
}

/**
 * Only places change: sizes and indices are carried over, so selections stay valid.
 */
function replaced(mesh: EditMesh, which: ReadonlySet<number>, place: (point: Vector) => Vector): EditMesh {
  const positions = points(mesh).flatMap((point, index) => {
    const { x, y, z } = which.has(index) ? place(point) : point;
    return [x, y, z];
  });
  return { ...mesh, positions };
}

export const moving = (
  mesh: EditMesh,
  faces: FaceSet,
  vertices: ReadonlySet<number>,
  offset: Vector,
): EditMesh => replaced(mesh, affected(mesh, faces, vertices), (point) => add(point, offset));

/** About the middle of what is scaled */
export function scaling(
  mesh: EditMesh,
  faces: FaceSet,
  vertices: ReadonlySet<number>,
  factor: number,
): EditMesh {
  const which = affected(mesh, faces, vertices);
  const places = points(mesh);
  // The mean of the points, each counted once, and not the middle of their bounds. With nothing
  // selected it is the origin, and no point moves.
  const middle = middleOf([...which].map((index) => places[index]!));
  return replaced(mesh, which, (point) => add(middle, mul(sub(point, middle), factor)));
}

/** Along the way that the faces look; without any, that of the faces round the points */
export function pushing(
  mesh: EditMesh,
  faces: FaceSet,
  vertices: ReadonlySet<number>,
  distance: number,
): EditMesh {
  const looking = facesOf(mesh).filter((face, number) =>
    faces.size ? faces.has(number) : face.some((corner) => vertices.has(corner)),
  );
  // One common way for the whole selection. Opposite faces cancel out: with all six sides of a
  // cube the sum is zero, and nothing moves.
  const way = normalized(looking.reduce((sum, face) => add(sum, faceNormal(mesh, face)), vec3()));
  return moving(mesh, faces, vertices, mul(way, distance));
}

export function grow(mesh: EditMesh, faces: FaceSet): FaceSet {
  // One shared corner is enough, so faces that touch the selection only diagonally join it too.
  const corners = affected(mesh, faces, new Set());
  return new Set(
    facesOf(mesh).flatMap((face, number) =>
      faces.has(number) || face.some((corner) => corners.has(corner)) ? [number] : [],
    ),
  );
}

/**
 * Cuts a ring of four-cornered faces in two, from the given side (0 to 3) of a face to the one across and on, both
 * ways round. `t` is measured from the lower-numbered end of each edge, so that neighbours share their cuts.
 */
export function loopCut(mesh: EditMesh, start: number, side: number, t = 0.5): Edited {
  const all = facesOf(mesh);
  // Only a four-cornered face has a side across, so otherwise the same mesh comes back.
  if (all[start]?.length !== 4) return { mesh, faces: new Set([start]) };
  const owners = new Map<number, number[]>();
  for (const [number, face] of all.entries())
    for (const [a, b] of sides(face))
      owners.set(edgeKey(a, b), [...(owners.get(edgeKey(a, b)) ?? []), number]);

  /** For each face of the ring, its corners from the edge by which the cut enters */
  const ring = new Map<number, number[]>();
  const from = (face: readonly number[], first: number) => [0, 1, 2, 3].map((i) => face[(first + i) % 4]!);
  // Sides 0 and 2 lie across from each other and give the same ring, as do 1 and 3. For side 1,
  // the corners a, b, c, d are listed as b, c, d, a.
  const first = from(all[start]!, side % 2);
  ring.set(start, first);
  // First out through the far edge, then back through the near one. If the first way has come full
  // circle, the second finds no face that isn't yet in the ring.
  for (const leaving of [2, 0]) {
    let [a, b] = [first[leaving]!, first[leaving + 1]!];
    while (true) {
      const next = (owners.get(edgeKey(a, b)) ?? []).find(
        (number) => !ring.has(number) && all[number]!.length === 4,
      );
      // A neighbour wound the same way round runs the shared edge from b to a. The walk ends at a
      // border, at a face without four corners or where the winding differs; as faces in the ring
      // are skipped, it can't go on for ever.
      const entry = next === undefined ? -1 : sides(all[next]!).findIndex(([c, d]) => c === b && d === a);
      if (next === undefined || entry < 0) break;
      const corners = from(all[next]!, entry);
      ring.set(next, corners);
      [a, b] = [corners[2]!, corners[3]!];
    }
  }

  const places = points(mesh);
  const cuts = new Map<number, number>();
  // Neighbours ask for the same edge from opposite ends. The stored number gives both the same
  // point, without which a gap could open along the cut.
  const cutOn = (a: number, b: number): number => {
    const key = edgeKey(a, b);
    if (!cuts.has(key))
      cuts.set(key, places.push(mix(places[Math.min(a, b)]!, places[Math.max(a, b)]!, t)) - 1);
    return cuts.get(key)!;
  };
  const halves: number[][] = [];
  for (const [number, [a, b, c, d]] of ring as Map<number, [number, number, number, number]>) {
    const [p, q] = [cutOn(a, b), cutOn(c, d)];
    // Corners a, b, c, d with cuts p and q become a, p, q, d under the old number and p, b, c, q
    // at the end of the list. Both keep the winding.
    all[number] = [a, p, q, d];
    halves.push([p, b, c, q]);
  }
  const added = halves.map((_, i) => all.length + i);
  return {
    mesh: editMesh([...all, ...halves], places, mesh.smooth),
    faces: new Set([...ring.keys(), ...added]),
  };
}

/** Each face becomes as many four-cornered ones as it has corners, and the whole rounder. */
export function subdivided(mesh: EditMesh): EditMesh {
  // Catmull-Clark subdivision. New places are worked out from `old` and the face middles alone,
  // never from points already moved, so the order of the faces doesn't sway the shape.
  const all = facesOf(mesh);
  if (!all.length) return mesh;
  const old = points(mesh);
  const faceMiddles = all.map((face) => centroid(mesh, face));
  const edgeFaces = new Map<number, number[]>();
  const around = old.map(() => ({ faces: [] as number[], edges: [] as [number, number][] }));
  const found = edges(mesh);
  for (const [number, face] of all.entries()) {
    for (const corner of face) around[corner]!.faces.push(number);
    for (const [a, b] of sides(face)) {
      const key = edgeKey(a, b);
      edgeFaces.set(key, [...(edgeFaces.get(key) ?? []), number]);
    }
  }
  for (const edge of found) for (const end of edge) around[end]!.edges.push(edge);
  // An edge with one face is open; one with three or more is treated as a border too, as the
  // smooth rule needs exactly two.
  const isBorder = ([a, b]: [number, number]) => edgeFaces.get(edgeKey(a, b))!.length !== 2;
  const half = ([a, b]: [number, number]) => mix(old[a]!, old[b]!, 0.5);

  const places = old.map((point, index) => {
    const { faces, edges: meeting } = around[index]!;
    const borders = meeting.filter(isBorder);
    // A border is smoothed along itself, without regard to the faces, so an open sheet keeps a
    // clean rim: half the point and a quarter of each of two edge middles.
    if (borders.length > 1) return add(mul(point, 0.5), mul(add(half(borders[0]!), half(borders[1]!)), 0.25));
    if (borders.length || !faces.length) return point;
    const k = faces.length;
    const middles = middleOf(faces.map((face) => faceMiddles[face]!));
    const halves = middleOf(meeting.map(half));
    // For a corner of a cube from -1 to 1, three faces meet: the face middles average 1/3 and the
    // edge middles 2/3 on each axis, so it goes to (1/3 + 4/3 + 0) / 3, about 0.56.
    return mul(add(add(middles, mul(halves, 2)), mul(point, k - 3)), 1 / k);
  });
  const edgePoints = new Map<number, number>();
  for (const edge of found) {
    const [a, b] = edge;
    const beside = edgeFaces.get(edgeKey(a, b))!;
    const point = isBorder(edge)
      ? half(edge)
      : middleOf([old[a]!, old[b]!, faceMiddles[beside[0]!]!, faceMiddles[beside[1]!]!]);
    edgePoints.set(edgeKey(a, b), places.push(point) - 1);
  }
  // Each corner gives one face: the corner, the point on the edge ahead, the middle, the point on
  // the edge behind. That keeps the winding, and old corner numbers still fit because `places`
  // begins with the old points in order.
  const faces = all.flatMap((face, number) => {
    const middle = places.push(faceMiddles[number]!) - 1;
    return face.map((corner, i) => {
      const next = face[(i + 1) % face.length]!;
      const last = face[(i + face.length - 1) % face.length]!;
      return [corner, edgePoints.get(edgeKey(corner, next))!, middle, edgePoints.get(edgeKey(last, corner))!];
    });
  });
  return editMesh(faces, places, true);
}
