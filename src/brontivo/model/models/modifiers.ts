/*
 * Runs a part's enabled modifiers over its polygon mesh, each working on what the one before it
 * left. Twist, taper and bend only move points, through `placed`, and keep the faces. Mirror,
 * array and solidify append copies of the points and shift the face corners by the number of
 * points before them. One limit holds back a single step that would make too many faces, another
 * the work of the whole list.
 */
import { clamp, radians } from "../../../base/maths.ts";
import { add, mul, normalized, sub, type Vector, vec3 } from "../mesh/vectors.ts";
import type { PartModifier } from "../records/index.ts";
import {
  boundsOf,
  type EditMesh,
  editMesh,
  faceNormal,
  facesOf,
  points,
  removingDegenerate,
  weld,
} from "./edit-mesh.ts";
import { edgeKey, subdivided } from "./edit-operations.ts";

/** A few bytes in a file could ask for millions: what would make more faces is left out. */
const mostFaces = 60_000;

type Modifier = (mesh: EditMesh, modifier: PartModifier) => EditMesh;

/**
 * Keyed by every kind, so a new kind of modifier does not compile until it has an entry here.
 */
const modifiers: Readonly<Record<PartModifier["kind"], Modifier>> = {
  mirror,
  array: repeated,
  subdivide(mesh, { count }) {
    let made = mesh;
    // Each corner becomes a face, so the corners are counted before each step: a cube goes from 6
    // faces to 24, 96 and 384.
    for (let step = 0; step < clamp(count, 1, 3) && cornersOf(made) <= mostFaces; step++)
      made = subdivided(made);
    return made;
  },
  solidify,
  bend,
  // The low end stays and the far end turns by the full amount in degrees: with 90, the middle
  // turns by 45.
  twist: (mesh, { axis, amount }) =>
    placed(mesh, (point, t) => turned(point, axis, radians(t * amount)), axis),
  taper(mesh, { axis, amount }) {
    const { min, max } = boundsOf(mesh);
    const middle = mul(add(min, max), 0.5);
    return placed(
      mesh,
      (point, t) => {
        // At the far end 0.5 leaves half the width and -1 doubles it; the cap of 0.99 keeps the
        // end from shrinking to a point.
        const scaled = add(middle, mul(sub(point, middle), 1 - clamp(amount, -1, 0.99) * t));
        // Only the two directions across the axis are scaled; the length stays.
        return { ...scaled, [axis]: point[axis] };
      },
      axis,
    );
  },
};

/** Faces that all modifiers of a part may go through together: a file can name thousands of modifiers. */
const mostWork = 20 * mostFaces;

/** All that are switched on, in their order */
export function applyPartModifiers(list: readonly PartModifier[], mesh: EditMesh): EditMesh {
  let made = mesh;
  let work = 0;
  for (const modifier of list) {
    if (!modifier.enabled) continue;
    // Counts the faces going in, before the work is done. At 60,000 faces, twenty modifiers pass
    // and the next one ends the list, with all that follow it.
    work += made.faceSizes.length;
    if (work > mostWork) break;
    made = modifiers[modifier.kind](made, modifier);
  }
  return made;
}

/** As many faces as a subdivided mesh has */
const cornersOf = (mesh: EditMesh): number => mesh.faceIndices.length;

/** Gives every point a new place; `t` runs from 0 to 1 along the axis. */
function placed(
  mesh: EditMesh,
  place: (point: Vector, t: number) => Vector,
  axis: PartModifier["axis"],
): EditMesh {
  const { min, max } = boundsOf(mesh);
  // A mesh that is flat along the axis would divide by zero; with this floor `t` is 0 for all its
  // points.
  const length = Math.max(0.0001, max[axis] - min[axis]);
  const positions = points(mesh).flatMap((point) => {
    const { x, y, z } = place(point, (point[axis] - min[axis]) / length);
    return [x, y, z];
  });
  // The faces still refer to points by index, so `place` gives one point for one, in the same
  // order.
  return { ...mesh, positions };
}

/**
 * Right-handed, about the axis through the part's origin and not through the middle of the mesh.
 */
function turned({ x, y, z }: Vector, axis: PartModifier["axis"], angle: number): Vector {
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  if (axis === "y") return vec3(x * cos + z * sin, y, -x * sin + z * cos);
  if (axis === "x") return vec3(x, y * cos - z * sin, y * sin + z * cos);
  return vec3(x * cos - y * sin, x * sin + y * cos, z);
}

function mirror(mesh: EditMesh, { axis }: PartModifier): EditMesh {
  const faces = facesOf(mesh);
  if (faces.length * 2 > mostFaces) return mesh;
  const old = points(mesh);
  const beyond = old.map((point) => ({ ...point, [axis]: -point[axis] }));
  // A reflection turns a polygon inside out; reversing its corners makes it look outward again.
  const reflected = faces.map((face) => face.map((corner) => corner + old.length).reverse());
  return removingDegenerate(
    weld(editMesh([...faces, ...reflected], [...old, ...beyond], mesh.smooth), 0.002),
  );
}

function repeated(mesh: EditMesh, { axis, count, offset, circular }: PartModifier): EditMesh {
  const copies = clamp(Math.round(count), 1, 64);
  const faces = facesOf(mesh);
  if (copies === 1 || faces.length * copies > mostFaces) return mesh;
  const old = points(mesh);
  // For a circle, offset.x is the step in degrees; zero shares out a full turn, 60 degrees each
  // for 6 copies.
  const step = offset.x || 360 / copies;
  const places: Vector[] = [];
  const all: number[][] = [];
  for (let copy = 0; copy < copies; copy++) {
    // `places.length` is where this copy's points will begin, so its faces must be added before
    // its points.
    for (const face of faces) all.push(face.map((corner) => corner + places.length));
    for (const point of old)
      places.push(circular ? turned(point, axis, radians(copy * step)) : add(point, mul(offset, copy)));
  }
  return editMesh(all, places, mesh.smooth);
}

/** Gives a thin shell a thickness, and its rims a wall. */
function solidify(mesh: EditMesh, { amount }: PartModifier): EditMesh {
  const faces = facesOf(mesh);
  if (Math.abs(amount) <= 0.0001 || faces.length * 3 > mostFaces) return mesh;
  const old = points(mesh);
  const normals = old.map(() => vec3());
  // How many faces use each edge; an edge used once lies on an open rim.
  const used = new Map<number, number>();
  for (const face of faces) {
    const normal = faceNormal(mesh, face);
    for (const [i, corner] of face.entries()) {
      // The sum is made a unit length later, which gives a direction between the faces round the
      // point.
      normals[corner] = add(normals[corner]!, normal);
      const key = edgeKey(corner, face[(i + 1) % face.length]!);
      used.set(key, (used.get(key) ?? 0) + 1);
    }
  }
  // A positive amount puts the second shell behind the faces, a negative one in front.
  const inner = old.map((point, index) => sub(point, mul(normalized(normals[index]!), amount)));
  const shell = faces.map((face) => face.map((corner) => corner + old.length).reverse());
  const rims = faces.flatMap((face) =>
    face.flatMap((a, i) => {
      const b = face[(i + 1) % face.length]!;
      // The wall runs from b to a, against its face, so that neighbours agree on the outside. A
      // single quad gets [1, 0, 4, 5] on its first edge and ends with 6 faces; a closed mesh gets
      // no walls.
      return used.get(edgeKey(a, b)) === 1 ? [[b, a, a + old.length, b + old.length]] : [];
    }),
  );
  return editMesh([...faces, ...shell, ...rims], [...old, ...inner], mesh.smooth);
}

/** Bends the length along the axis round a circle. */
function bend(mesh: EditMesh, { axis, amount }: PartModifier): EditMesh {
  if (Math.abs(amount) <= 0.01) return mesh;
  const angle = radians(amount);
  const { min, max } = boundsOf(mesh);
  const low = min[axis];
  // Radius times angle is the length, so the line at height 0 keeps its length: 2 metres bent by
  // 90 degrees have a radius of about 1.27. A negative amount makes both negative and bends the
  // other way.
  const radius = Math.max(0.0001, max[axis] - low) / angle;
  return placed(
    mesh,
    ({ x, y, z }, t) => {
      const [sin, cos] = [Math.sin(t * angle), Math.cos(t * angle)];
      // At `t` = 0 this gives back the point itself, so the low end stays in place.
      if (axis === "x") return vec3(low + sin * (radius - y), radius - cos * (radius - y), z);
      if (axis === "z") return vec3(x, radius - cos * (radius - y), low + sin * (radius - y));
      return vec3(radius - cos * (radius - x), low + sin * (radius - x), z);
    },
    axis,
  );
}
