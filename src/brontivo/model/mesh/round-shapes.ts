/*
 * Builds round solids, pipes, rings and thin sheets as new meshes centred on or hung from the
 * origin. Most shapes are an outline of radius and height with normals, which latheMesh turns
 * round the y axis at unit size before a frame stretches it to the wanted size. The capsule goes
 * through the rounded tube in metres instead, while arch, plane, disc and hanging sheet place
 * their vertices themselves. Where a unit outline is not 1 tall, as with torus and arch, the
 * height is divided by its own before scaling.
 */
import { clamp, radians } from "../../../base/maths.ts";
import { AffineFrame } from "./frame.ts";
import { latheMesh, type ProfilePoint } from "./lathe.ts";
import { MeshBuilder } from "./mesh-builder.ts";
import { addPolygon } from "./solids.ts";
import { middleOf, origin, type Vector, vec3 } from "./vectors.ts";

const scaled = (mesh: MeshBuilder, x: number, y: number, z: number): MeshBuilder =>
  mesh.transformed(AffineFrame.make(origin, origin, vec3(x, y, z)));

export function ellipsoidMesh(size: Vector, segments = 24): MeshBuilder {
  // Half as many rings as segments, since the outline covers half a turn: 24 segments give 12
  // rings and 13 points.
  const rings = Math.max(segments < 6 ? 3 : 4, Math.floor(segments / 2));
  const profile = Array.from({ length: rings + 1 }, (_, ring): ProfilePoint => {
    const angle = (ring / rings - 0.5) * Math.PI;
    return {
      r: ring % rings ? 0.5 * Math.cos(angle) : 0,
      y: 0.5 * Math.sin(angle),
      nr: Math.cos(angle),
      ny: Math.sin(angle),
    };
  });
  return scaled(latheMesh(profile, segments), size.x, size.y, size.z);
}

/** The top is narrower by `taper`. `edge` cuts both rims by so many metres, in one strip that looks round. */
export function cylinderMesh(size: Vector, taper = 0, segments = 24, edge = 0): MeshBuilder {
  // The cap of 0.98 keeps a top radius of at least 0.01, so the top never shrinks to a point.
  const top = 0.5 * (1 - Math.min(0.98, taper));
  // The radius falls by 0.5 - top over a height of 1, and the normal tilts up by as much: a taper
  // of 0.5 gives ny 0.25.
  const side = { nr: 1, ny: 0.5 - top };
  // Metres become unit lengths by dividing by the mean width, so on an oval the cut is only right
  // on average. The limits leave part of the top disc and of the side standing however large the
  // edge is.
  const wide = Math.min(edge / Math.max(0.001, (size.x + size.z) / 2), top * 0.6);
  const high = Math.min(edge / Math.max(0.001, size.y), 0.3);
  const profile: ProfilePoint[] = [
    { r: 0, y: -0.5, nr: 0, ny: -1 },
    { r: 0.5 - wide, y: -0.5, nr: 0, ny: -1 },
    { r: 0.5, y: -0.5 + high, ...side },
    { r: top, y: 0.5 - high, ...side },
    { r: top - wide, y: 0.5, nr: 0, ny: 1 },
    { r: 0, y: 0.5, nr: 0, ny: 1 },
  ];
  return scaled(latheMesh(profile, segments), size.x, size.y, size.z);
}

export function coneMesh(size: Vector, segments = 24): MeshBuilder {
  // The second and third points share a place but not a normal, which keeps the rim sharp between
  // base and side.
  const profile: ProfilePoint[] = [
    { r: 0, y: -0.5, nr: 0, ny: -1 },
    { r: 0.5, y: -0.5, nr: 0, ny: -1 },
    { r: 0.5, y: -0.5, nr: 1, ny: 0.5 },
    { r: 0, y: 0.5, nr: 1, ny: 0.5 },
  ];
  return scaled(latheMesh(profile, segments), size.x, size.y, size.z);
}

/** A rod with round ends along the height, as long as the largest side */
export function capsuleMesh(size: Vector, taper = 0, segments = 24): MeshBuilder {
  const wide = Math.max(size.x, size.z);
  const radius = wide / 2;
  // Never 0, because roundedTubeMesh gives an empty mesh for that. A size of (1, 3, 1) leaves 2
  // between the balls; a height below the width still yields a full ball.
  const straight = Math.max(0.001, Math.max(wide, size.y) - wide);
  const top = radius * (1 - Math.min(0.9, taper));
  const tube = roundedTubeMesh(straight, [radius, (radius + top) / 2, top], segments);
  // The tube starts at y = 0, so it is lowered by half its straight part. The narrower of x and z
  // is squeezed here, as the tube was built with the wider one.
  const frame = AffineFrame.make(vec3(0, -straight / 2, 0), origin, vec3(size.x / wide, 1, size.z / wide));
  return tube.transformed(frame);
}

/** A tube whose radius runs through the list from the foot to `height`, with a half ball at either end */
export function roundedTubeMesh(height: number, radii: readonly number[], segments = 20): MeshBuilder {
  // Written as a negation so that NaN is turned away too.
  if (radii.length < 2 || !(height > 0)) return new MeshBuilder();
  const cap = (radius: number, y: number, degrees: readonly number[]) =>
    degrees.map((angle): ProfilePoint => {
      const [nr, ny] = [Math.cos(radians(angle)), Math.sin(radians(angle))];
      return { r: Math.abs(angle) === 90 ? 0 : radius * nr, y: y + radius * ny };
    });
  // The caps stop 18 degrees short of level because the first and last radii supply those points.
  // The list is spread evenly: three radii over a height of 2 stand at 0, 1 and 2. No point
  // carries a normal.
  const profile = [
    ...cap(radii[0]!, 0, [-90, -72, -54, -36, -18]),
    ...radii.map((r, index): ProfilePoint => ({ r, y: (index / (radii.length - 1)) * height })),
    ...cap(radii.at(-1)!, height, [18, 36, 54, 72, 90]),
  ];
  return latheMesh(profile, segments);
}

/** A ring that lies flat */
export function torusMesh(size: Vector, roundness: number, segments = 32): MeshBuilder {
  // Radius of the ring's section; the outer rim stays at 0.5. A roundness of 0.75 gives 0.2 around
  // a circle of 0.3, and the limit of 0.24 keeps the hole open.
  const thick = clamp(0.05 + 0.2 * roundness, 0.01, 0.24);
  const count = Math.max(segments < 8 ? 3 : 5, Math.floor(segments / 2));
  // The last point stops one step before the first, and the `true` passed to latheMesh joins them.
  const profile = Array.from({ length: count }, (_, index): ProfilePoint => {
    const angle = (index / count) * 2 * Math.PI;
    const [nr, ny] = [Math.cos(angle), Math.sin(angle)];
    return { r: 0.5 - thick + thick * nr, y: thick * ny, nr, ny };
  });
  return scaled(latheMesh(profile, segments, true), size.x, size.y / (2 * thick), size.z);
}

/** A pipe that stands; more roundness makes its wall thicker. */
export function tubeMesh(size: Vector, roundness: number, segments = 32): MeshBuilder {
  const inner = 0.5 * (1 - clamp(0.15 + 0.8 * roundness, 0.06, 0.95));
  const wall = (from: [number, number], to: [number, number], nr: number, ny: number): ProfilePoint[] => [
    { r: from[0], y: from[1], nr, ny },
    { r: to[0], y: to[1], nr, ny },
  ];
  // The outline goes up outside, in over the top, down inside and back out below. Each corner is
  // listed twice with different normals, so the four edges stay sharp.
  const profile = [
    ...wall([0.5, -0.5], [0.5, 0.5], 1, 0),
    ...wall([0.5, 0.5], [inner, 0.5], 0, 1),
    ...wall([inner, 0.5], [inner, -0.5], -1, 0),
    ...wall([inner, -0.5], [0.5, -0.5], 0, -1),
  ];
  return scaled(latheMesh(profile, segments), size.x, size.y, size.z);
}

/** Half a ring that stands on both ends, flat in front and at the back */
export function archMesh(size: Vector, roundness: number, segments = 24): MeshBuilder {
  const inner = 0.5 * (1 - clamp(0.15 + 0.7 * roundness, 0.08, 0.9));
  const count = Math.max(6, segments);
  const mesh = new MeshBuilder();
  const at = (slice: number, radius: number, z: number) => {
    const angle = (slice / count) * Math.PI;
    // Half a ring reaches from 0 to 0.5, so lowering it by 0.25 centres it on the origin.
    return vec3(Math.cos(angle) * radius, Math.sin(angle) * radius - 0.25, z);
  };
  for (let slice = 0; slice < count; slice++) {
    const ring = (end: number) => [
      at(end, inner, -0.5),
      at(end, 0.5, -0.5),
      at(end, 0.5, 0.5),
      at(end, inner, 0.5),
    ];
    const [here, next] = [ring(slice), ring(slice + 1)];
    // The middle of the slice tells addPolygon which way is out, so the corner order below need
    // not care about direction.
    const inside = middleOf([...here, ...next]);
    for (const [side, corner] of here.entries()) {
      const beside = (side + 1) % 4;
      addPolygon(mesh, [corner, here[beside]!, next[beside]!, next[side]!], inside);
    }
    // Only the two feet are closed; between slices such faces would lie hidden inside.
    if (slice === 0) addPolygon(mesh, here, inside);
    if (slice === count - 1) addPolygon(mesh, next, inside);
  }
  return scaled(mesh, size.x, size.y / 0.5, size.z);
}

/** Seen from above and from below */
export function planeMesh(size: Vector): MeshBuilder {
  const [w, d] = [size.x / 2, size.z / 2];
  const mesh = new MeshBuilder();
  // A vertex has one normal, so each side needs its own four, and the lower side runs the other
  // way round.
  for (const up of [1, -1]) {
    const [a, b, c, e] = [
      mesh.addRaw(-w, 0, d, 0, up, 0, 0, 0),
      mesh.addRaw(w, 0, d, 0, up, 0, 1, 0),
      mesh.addRaw(w, 0, -d, 0, up, 0, 1, 1),
      mesh.addRaw(-w, 0, -d, 0, up, 0, 0, 1),
    ];
    if (up > 0) mesh.quad(a, b, c, e);
    else mesh.quad(e, c, b, a);
  }
  return mesh;
}

/** Seen from above and from below */
export function discMesh(size: Vector, segments = 32): MeshBuilder {
  const count = Math.max(6, segments);
  const mesh = new MeshBuilder();
  for (const up of [1, -1]) {
    const centre = mesh.addRaw(0, 0, 0, 0, up, 0, 0.5, 0.5);
    for (let i = 0; i <= count; i++) {
      const angle = (i / count) * 2 * Math.PI;
      const [x, z] = [0.5 * Math.sin(angle), 0.5 * Math.cos(angle)];
      mesh.addRaw(x, 0, z, 0, up, 0, 0.5 + x, 0.5 + z);
      // Rim vertex i is numbered centre + i + 1, so a triangle can be made only once i is 1. This
      // relies on vertices being numbered in the order they are added.
      if (i) mesh.tri(centre, centre + (up > 0 ? i : i + 1), centre + (up > 0 ? i + 1 : i));
    }
  }
  // The height is scaled by 1, since all points lie at y = 0 and a zero scale would leave the
  // frame without an inverse.
  return scaled(mesh, size.x, 1, size.z);
}

export interface HangingSheet {
  readonly length: number;
  readonly topRadius: number;
  readonly bottomRadius: number;
  /** How far it reaches round, in radians, and where its middle hangs */
  readonly arc: number;
  /**
   * 0 points towards +z and a quarter turn towards +x; left out, it is half a turn, towards -z.
   */
  readonly centreAngle?: number;
  readonly thickness?: number;
  /**
   * Columns and rows count the cells, not the vertices, and must be at least 1 because places are
   * divided by them.
   */
  readonly columns?: number;
  readonly rows?: number;
}

/** Cloth that hangs in a curve from y = 0, with an outer and an inner side */
export function hangingSheetMesh(sheet: HangingSheet): MeshBuilder {
  const { length, topRadius, bottomRadius, arc, centreAngle = Math.PI, thickness = 0.01 } = sheet;
  const { columns = 16, rows = 8 } = sheet;
  // How much the radius grows per metre of drop. Cloth that widens downwards has an outer normal
  // that tilts up by this amount: 0.3 to 0.5 over 1 metre gives 0.2.
  const slope = (bottomRadius - topRadius) / Math.max(0.001, length);
  const mesh = new MeshBuilder();
  for (const side of [1, -1]) {
    const first = mesh.vertexCount;
    for (let row = 0; row <= rows; row++)
      for (let column = 0; column <= columns; column++) {
        const f = row / rows;
        const angle = centreAngle - arc / 2 + (arc * column) / columns;
        // Folds grow from nothing at the top to 4 percent of the radius at the hem. Both sides use
        // the same factor, so they fold together; the normals leave it out.
        const wobble = 1 + 0.04 * Math.sin(1.7 * column) * f;
        const radius = (topRadius + (bottomRadius - topRadius) * f + (side * thickness) / 2) * wobble;
        const [sin, cos] = [Math.sin(angle), Math.cos(angle)];
        const normal = vec3(sin * side, slope * side, cos * side);
        mesh.addVertex(vec3(sin * radius, -f * length, cos * radius), normal, column / columns, f);
      }
    for (let row = 0; row < rows; row++)
      for (let column = 0; column < columns; column++) {
        // Each row holds columns + 1 vertices, so b lies straight below a.
        const a = first + row * (columns + 1) + column;
        const b = a + columns + 1;
        if (side > 0) mesh.quad(a, b, b + 1, a + 1);
        else mesh.quad(a + 1, b + 1, b, a);
      }
  }
  return mesh;
}
