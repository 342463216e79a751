/*
 * Joins the parts of a thing into as few geometries as their surfaces allow, so that it takes few
 * draws. Parts are grouped by what their material must be, then their points are written one after
 * another into common arrays, with colour and finish stored at each point. Frames are worked into
 * the points on the way, and joints are added where a part rides on a skeleton. Each finished
 * geometry is then tested for being closed.
 */
import { BufferAttribute, BufferGeometry, Color } from "three";
import { clamp } from "../../../base/maths.ts";
import type { AffineFrame } from "../../model/mesh/frame.ts";
import type { MeshData } from "../../model/mesh-piece.ts";
import { colourFromHex } from "../surface/colours.ts";
import { isRich, type Surface } from "../surface/surface.ts";

/** Joints by their place in the skeleton */
export interface Riding {
  /**
   * Stored as bytes later on, so a place in the skeleton must be below 256.
   */
  readonly joints: readonly number[];
  /** As many numbers a point as there are joints; absent when all points follow the first */
  readonly weights?: Float32Array;
}

/**
 * One mesh with its look and its place, before it is joined with others. The arrays of the mesh
 * are only read, so several parts may use the same one.
 */
export interface Part {
  readonly mesh: MeshData;
  readonly surface: Surface;
  /** Another colour that shows through, by so much at each point */
  readonly over?: { readonly colour: string; readonly shares: Float32Array };
  /** From the part's own space to that of the object */
  readonly frame?: AffineFrame;
  readonly riding?: Riding;
}

/** What one draw shows: all parts whose surfaces can share a material */
export interface Shape {
  readonly geometry: BufferGeometry;
  /** Stands for all of them: the first */
  readonly surface: Surface;
  /** Nobody sees its inside, so half of its triangles need not be drawn. */
  readonly closed: boolean;
}

/** Parts that look alike in all but colour and finish become one shape. */
export function joinParts(parts: readonly Part[]): Shape[] {
  const groups = new Map<string, Part[]>();
  for (const part of parts) {
    // An empty mesh would add nothing to draw, and without it each group is sure to have
    // triangles.
    if (!part.mesh.indices.length) continue;
    const { surface } = part;
    // A rich surface shares only with its equal, colour included. Others need just to agree on
    // whether they are see-through, since their colour and finish go into the points.
    const key = isRich(surface) ? JSON.stringify(surface) : surface.opacity < 1 ? "clear" : "solid";
    const group = groups.get(key);
    if (group) group.push(part);
    else groups.set(key, [part]);
  }
  return [...groups.values()].map((group) => {
    const geometry = join(group);
    // Judged for the group as a whole: one open part leaves the whole shape open.
    return { geometry, surface: group[0]!.surface, closed: isClosed(geometry) };
  });
}

/**
 * Where a surface is closed, each edge is walked once each way. So a sum over all edges of something that changes its
 * sign with the way is nothing, and the volume is positive when all triangles face outwards.
 */
function isClosed(geometry: BufferGeometry): boolean {
  const at = geometry.getAttribute("position").array;
  const corners = geometry.index!.array;
  let [sum, all, volume] = [0, 0, 0];
  for (let i = 0; i < corners.length; i += 3)
    for (let side = 0; side < 3; side++) {
      const [a, b, c] = [
        corners[i + side]! * 3,
        corners[i + ((side + 1) % 3)]! * 3,
        corners[i + ((side + 2) % 3)]! * 3,
      ];
      // The offsets move points off the axes. Without them an edge along the x axis would give 0
      // and an opening there could go unnoticed.
      const [ax, ay, az] = [at[a]! + 0.37, at[a + 1]! + 0.71, at[a + 2]! + 0.13];
      const [bx, by, bz] = [at[b]! + 0.37, at[b + 1]! + 0.71, at[b + 2]! + 0.13];
      // Swapping a and b turns the sign. It is made from positions, not from indices, so edges
      // still cancel where two triangles have separate points at the same place, as along a hard
      // crease.
      const way = (ax + ay * az) * (by + bx * bz * bz) - (bx + by * bz) * (ay + ax * az * az);
      sum += way;
      all += Math.abs(way);
      // Over the three sides this adds up to the determinant of the corners, six times the signed
      // volume between the triangle and the origin.
      volume += at[a]! * (at[b + 1]! * at[c + 2]! - at[b + 2]! * at[c + 1]!);
    }
  // Rounding leaves a small rest, so the sum is measured against the size of all that went into
  // it. The strict comparison makes a geometry without extent count as open.
  return volume > 0 && Math.abs(sum) < 1e-9 * all;
}

const fullTint = 65_535;
/**
 * One colour used again for each point, to spare an allocation; its values must be read before the
 * next point overwrites them.
 */
const blended = new Color();

function join(parts: readonly Part[]): BufferGeometry {
  const points = parts.reduce((sum, { mesh }) => sum + mesh.positions.length / 3, 0);
  const corners = parts.reduce((sum, { mesh }) => sum + mesh.indices.length, 0);
  const positions = new Float32Array(points * 3);
  const normals = new Float32Array(points * 3);
  const tints = new Uint16Array(points * 4);
  const finishes = new Uint8Array(points * 4);
  // With 65,535 points the highest index is 65,534. One point more would use 65,535, which WebGL 2
  // reads as a restart and not as a point.
  const indices = points > 65_535 ? new Uint32Array(corners) : new Uint16Array(corners);
  const rich = isRich(parts[0]!.surface);
  const uvs = rich ? new Float32Array(points * 2) : null;
  const riding = parts.some((part) => part.riding);
  // Once one part rides, all points of the geometry need joints, also those of parts that don't.
  const joints = riding ? new Uint8Array(points * 4) : null;
  const weights = riding ? new Float32Array(points * 4) : null;

  let first = 0;
  let corner = 0;
  for (const part of parts) {
    const { mesh, surface } = part;
    const count = mesh.positions.length / 3;
    place(mesh, part.frame, positions, normals, first);
    uvs?.set(mesh.uvs, first * 2);
    // All parts of a rich group have the same surface, so their points needn't carry its colour:
    // white leaves only the shade, and the `over` colour where there is one.
    const colour = rich ? new Color(1, 1, 1) : colourFromHex(surface.colour);
    // Four values from 0 to 1 become the four bytes of a point: a roughness of 0.5 is stored as
    // 128.
    const finish = [surface.roughness, surface.metal, surface.glow, surface.velvet].map((value) =>
      Math.round(clamp(value, 0, 1) * 255),
    );

    const over = part.over && colourFromHex(part.over.colour);
    for (let i = 0; i < count; i++) {
      const shade = mesh.shades[i]! * fullTint;
      const at = (first + i) * 4;
      const share = part.over?.shares[i] ?? 0;
      const { r, g, b } = over && share > 0 ? blended.copy(colour).lerp(over, share) : colour;
      // A Uint16Array wraps round instead of stopping at its end: a shade of 1.2 on full red would
      // be 78,642 and be stored as 13,106, nearly dark.
      tints[at] = Math.min(fullTint, r * shade);
      tints[at + 1] = Math.min(fullTint, g * shade);
      tints[at + 2] = Math.min(fullTint, b * shade);
      tints[at + 3] = surface.opacity * fullTint;
      finishes.set(finish, at);
    }
    if (joints && weights) ride(part.riding, joints, weights, first, count);
    // A mirroring frame turns triangles inside out. Swapping their last two corners makes them
    // face outwards again, which culling and the volume in `isClosed` rely on.
    const mirrored = part.frame ? part.frame.isMirrored() : false;
    for (let i = 0; i < mesh.indices.length; i += 3) {
      indices[corner++] = mesh.indices[i]! + first;
      indices[corner++] = mesh.indices[i + (mirrored ? 2 : 1)]! + first;
      indices[corner++] = mesh.indices[i + (mirrored ? 1 : 2)]! + first;
    }
    // Moves on only after the indices, which still need the start of this part.
    first += count;
  }

  const geometry = new BufferGeometry();
  geometry.setAttribute("position", new BufferAttribute(positions, 3));
  geometry.setAttribute("normal", new BufferAttribute(normals, 3));
  // Normalised: the shader reads 65,535 as 1 again, and 255 in the finish likewise.
  geometry.setAttribute("tint", new BufferAttribute(tints, 4, true));
  geometry.setAttribute("finish", new BufferAttribute(finishes, 4, true));
  if (uvs) geometry.setAttribute("uv", new BufferAttribute(uvs, 2));
  if (joints && weights) {
    geometry.setAttribute("skinIndex", new BufferAttribute(joints, 4));
    geometry.setAttribute("skinWeight", new BufferAttribute(weights, 4));
  }
  geometry.setIndex(new BufferAttribute(indices, 1));
  geometry.computeBoundingBox();
  geometry.computeBoundingSphere();
  return geometry;
}

function place(
  mesh: MeshData,
  frame: AffineFrame | undefined,
  positions: Float32Array,
  normals: Float32Array,
  first: number,
): void {
  if (!frame) {
    positions.set(mesh.positions, first * 3);
    normals.set(mesh.normals, first * 3);
    return;
  }
  const { c0, c1, c2, t } = frame;
  for (let i = 0; i < mesh.positions.length; i += 3) {
    const [x, y, z] = [mesh.positions[i]!, mesh.positions[i + 1]!, mesh.positions[i + 2]!];
    const at = first * 3 + i;
    positions[at] = c0.x * x + c1.x * y + c2.x * z + t.x;
    positions[at + 1] = c0.y * x + c1.y * y + c2.y * z + t.y;
    positions[at + 2] = c0.z * x + c1.z * y + c2.z * z + t.z;
    // Under uneven scaling a normal doesn't turn as a point does, and it must not be moved by `t`,
    // so the frame has its own way for it.
    const normal = frame.normal({ x: mesh.normals[i]!, y: mesh.normals[i + 1]!, z: mesh.normals[i + 2]! });
    normals[at] = normal.x;
    normals[at + 1] = normal.y;
    normals[at + 2] = normal.z;
  }
}

function ride(
  riding: Riding | undefined,
  joints: Uint8Array,
  weights: Float32Array,
  first: number,
  count: number,
): void {
  // A part without joints follows the first one entirely, since a point with no weight at all
  // would collapse when skinned.
  const names = riding?.joints ?? [0];
  const each = riding?.weights;
  for (let i = 0; i < count; i++) {
    const at = (first + i) * 4;
    let taken = 0;
    for (let j = 0; j < names.length && taken < 4; j++) {
      const weight = each ? each[i * names.length + j]! : j === 0 ? 1 : 0;
      // Tiny weights don't use up one of the four places. Weights of 0.6, 0.005 and 0.395 fill two
      // places, with the first and third joint; the places left over stay 0.
      if (weight < 0.01) continue;
      joints[at + taken] = names[j]!;
      weights[at + taken++] = weight;
    }
  }
}
