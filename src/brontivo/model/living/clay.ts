import { clamp } from "../../../base/maths.ts";
import type { AffineFrame } from "../mesh/frame.ts";
import { MeshBuilder } from "../mesh/mesh-builder.ts";
import { lengthOf, type Vector, vec3 } from "../mesh/vectors.ts";
import type { MeshPiece } from "../mesh-piece.ts";

/** A round body along a line in the space of its joint: limbs, trunks, snouts and tails are made of these. */
export interface Lump {
  readonly joint: string;
  readonly from: Vector;
  readonly to: Vector;
  /** Evenly along the line, in metres */
  readonly radii: readonly number[];
  /** How far it reaches sideways (x) and forwards (z), as shares of its radii */
  readonly wide?: number;
  readonly deep?: number;
  /** Cut off straight at its far end, as a sleeve is */
  readonly cut?: boolean;
}

export type Frames = ReadonlyMap<string, AffineFrame>;

/** Nothing reaches below this height in the space of a joint: soles are flat. */
interface Floor {
  readonly frame: AffineFrame;
  readonly y: number;
}

/** Numbers alone, since the distance is asked for a hundred thousand times */
interface Ready {
  readonly joint: number;
  readonly frame: AffineFrame;
  readonly ax: number;
  readonly ay: number;
  readonly az: number;
  readonly dx: number;
  readonly dy: number;
  readonly dz: number;
  readonly length: number;
  readonly wide: number;
  readonly deep: number;
  readonly cut: boolean;
  readonly radii: Float64Array;
  readonly low: Vector;
  readonly high: Vector;
}

const radiusSteps = 24;
const far = 1e3;

/** Radii that swell and shrink softly from one given value to the next */
function softly(given: readonly number[]): Float64Array {
  const at = (index: number): number => given[clamp(index, 0, given.length - 1)]!;
  return Float64Array.from({ length: radiusSteps + 2 }, (_, step) => {
    const place = Math.min(step / radiusSteps, 1) * (given.length - 1);
    const i = Math.min(Math.floor(place), given.length - 2);
    const t = place - i;
    const [before, one, two, after] = [at(i - 1), at(i), at(i + 1), at(i + 2)];
    const [leaving, arriving] = [(two - before) / 2, (after - one) / 2];
    const rest = t * t * (3 - 2 * t);
    return Math.max(
      0.0005,
      one + (two - one) * rest + leaving * t * (1 - t) ** 2 - arriving * t * t * (1 - t),
    );
  });
}

function ready(lump: Lump, joint: number, frame: AffineFrame): Ready {
  const { from, to, wide = 1, deep = 1, cut = false } = lump;
  const way = vec3((to.x - from.x) / wide, to.y - from.y, (to.z - from.z) / deep);
  const reach = Math.max(...lump.radii) * Math.max(1, wide, deep) * 1.05;
  const [a, b] = [frame.point(from), frame.point(to)];
  const corner = (pick: (one: number, other: number) => number, by: number): Vector =>
    vec3(pick(a.x, b.x) + by, pick(a.y, b.y) + by, pick(a.z, b.z) + by);
  return {
    joint,
    frame,
    ax: from.x / wide,
    ay: from.y,
    az: from.z / deep,
    dx: way.x,
    dy: way.y,
    dz: way.z,
    length: Math.max(1e-6, lengthOf(way)),
    wide,
    deep,
    cut,
    radii: softly(lump.radii.length > 1 ? lump.radii : [lump.radii[0]!, lump.radii[0]!]),
    low: corner(Math.min, -reach),
    high: corner(Math.max, reach),
  };
}

/** Metres from the surface of a lump, less than 0 inside; exact near the surface only */
function distance(lump: Ready, x: number, y: number, z: number): number {
  const { c0, c1, c2, t } = lump.frame;
  const [px, py, pz] = [x - t.x, y - t.y, z - t.z];
  const qx = (px * c0.x + py * c0.y + pz * c0.z) / lump.wide - lump.ax;
  const qy = px * c1.x + py * c1.y + pz * c1.z - lump.ay;
  const qz = (px * c2.x + py * c2.y + pz * c2.z) / lump.deep - lump.az;
  const along = (qx * lump.dx + qy * lump.dy + qz * lump.dz) / lump.length ** 2;
  const place = clamp(along, 0, 1);
  const step = place * radiusSteps;
  const i = step | 0;
  const radius = lump.radii[i]! + (lump.radii[i + 1]! - lump.radii[i]!) * (step - i);
  const on = lump.cut && along > 1 ? along : place;
  const [vx, vy, vz] = [qx - lump.dx * on, qy - lump.dy * on, qz - lump.dz * on];
  const away = Math.sqrt(vx * vx + vy * vy + vz * vz);
  // Where space was pressed together, distances are too.
  const steep = away > 1e-9 ? Math.sqrt((vx / lump.wide) ** 2 + vy ** 2 + (vz / lump.deep) ** 2) / away : 1;
  const side = (away - radius) / steep;
  if (!lump.cut || along <= 1) return side;
  const beyond = (along - 1) * lump.length;
  return side > 0 ? Math.hypot(side, beyond) : Math.max(side, beyond);
}

/** The smaller of two distances, rounded where they are about equal */
function softMin(a: number, b: number, blend: number): number {
  const near = Math.max(blend - Math.abs(a - b), 0) / blend;
  return Math.min(a, b) - near * near * blend * 0.25;
}

/** Lumps that flow into each other where they meet */
export class Clay {
  private readonly lumps: readonly Ready[];
  private readonly joints: readonly string[];
  private readonly blend: number;
  private readonly floor: Floor | undefined;

  /** `blend` says how far around a seam two lumps become one, in metres. */
  constructor(lumps: readonly Lump[], frames: Frames, blend: number, floor?: { joint: string; y: number }) {
    this.joints = [...new Set(lumps.map(({ joint }) => joint))];
    this.lumps = lumps.map((lump) => ready(lump, this.joints.indexOf(lump.joint), frames.get(lump.joint)!));
    this.blend = blend;
    this.floor = floor && { frame: frames.get(floor.joint)!, y: floor.y };
  }

  /** Its surface as one skin over all joints. A larger `cell`, in metres, makes fewer triangles. */
  piece<Role extends string>(role: Role, cell: number): MeshPiece<Role> {
    const { lumps, joints, blend } = this;
    const mesh = netAround(lumps, cell, blend, this.floor).data();
    return { role, mesh, joints, weights: weightsOf(mesh.positions, lumps, joints.length, blend) };
  }

  /** Metres to the surface, less than 0 inside */
  distance(x: number, y: number, z: number): number {
    let least = far;
    for (const lump of this.lumps) {
      const d = distance(lump, x, y, z);
      least = least === far ? d : softMin(least, d, this.blend);
    }
    return least;
  }

  /** How far a ray goes until it meets the surface */
  meet(start: Vector, way: Vector, reach: number): number | undefined {
    let t = 0;
    for (let turn = 0; turn < 60 && t < reach; turn++) {
      const d = this.distance(start.x + way.x * t, start.y + way.y * t, start.z + way.z * t);
      if (d < 0.0004) return t;
      t += 0.9 * d;
    }
    return undefined;
  }

  /** The point of the surface that is seen from so far outside, looking inwards along `way` */
  pointTowards(inside: Vector, way: Vector, outside: number): Vector {
    const start = vec3(inside.x - way.x * outside, inside.y - way.y * outside, inside.z - way.z * outside);
    const t = this.meet(start, way, outside) ?? outside;
    return vec3(start.x + way.x * t, start.y + way.y * t, start.z + way.z * t);
  }
}

/** Each point follows the lumps that it lies nearest to. */
function weightsOf(
  positions: Float32Array,
  lumps: readonly Ready[],
  joints: number,
  blend: number,
): Float32Array {
  const weights = new Float32Array((positions.length / 3) * joints);
  const away = new Float64Array(joints);
  for (let i = 0, at = 0; i < positions.length; i += 3, at += joints) {
    away.fill(Infinity);
    let nearest = Infinity;
    for (const lump of lumps) {
      const d = distance(lump, positions[i]!, positions[i + 1]!, positions[i + 2]!);
      if (d < away[lump.joint]!) away[lump.joint] = d;
      if (d < nearest) nearest = d;
    }
    let sum = 0;
    for (let joint = 0; joint < joints; joint++) {
      const share = Math.max(0, 1 - (away[joint]! - nearest) / (1.6 * blend)) ** 2;
      weights[at + joint] = share;
      sum += share;
    }
    for (let joint = 0; joint < joints; joint++) weights[at + joint]! /= sum;
  }
  return weights;
}

/**
 * Looks in each cell that the surface goes through for its middle there, and joins the middles of neighbours. The
 * surface is closed and has no thin triangles.
 */
function netAround(lumps: readonly Ready[], cell: number, blend: number, floor?: Floor): MeshBuilder {
  const margin = blend + 2.5 * cell;
  const low = lumps.map((lump) => lump.low).reduce((a, b) => pick(Math.min, a, b));
  const high = lumps.map((lump) => lump.high).reduce((a, b) => pick(Math.max, a, b));
  const [ox, oy, oz] = [low.x - margin, low.y - margin, low.z - margin];
  const count = (from: number, to: number): number => Math.ceil((to + margin - from) / cell) + 1;
  const [nx, ny, nz] = [count(ox, high.x), count(oy, high.y), count(oz, high.z)];
  const field = new Float32Array(nx * ny * nz).fill(far);
  for (const lump of lumps) {
    const first = (value: number, from: number): number =>
      Math.max(0, Math.floor((value - margin - from) / cell));
    const last = (value: number, from: number, n: number): number =>
      Math.min(n - 1, Math.ceil((value + margin - from) / cell));
    const [x0, x1] = [first(lump.low.x, ox), last(lump.high.x, ox, nx)];
    const [y0, y1] = [first(lump.low.y, oy), last(lump.high.y, oy, ny)];
    const [z0, z1] = [first(lump.low.z, oz), last(lump.high.z, oz, nz)];
    for (let z = z0; z <= z1; z++)
      for (let y = y0; y <= y1; y++)
        for (let x = x0, at = (z * ny + y) * nx + x0; x <= x1; x++, at++) {
          const d = distance(lump, ox + x * cell, oy + y * cell, oz + z * cell);
          const known = field[at]!;
          field[at] = known === far ? d : softMin(known, d, blend);
        }
  }

  if (floor) {
    const { c1, t } = floor.frame;
    for (let z = 0, at = 0; z < nz; z++)
      for (let y = 0; y < ny; y++)
        for (let x = 0; x < nx; x++, at++) {
          const height =
            (ox + x * cell - t.x) * c1.x + (oy + y * cell - t.y) * c1.y + (oz + z * cell - t.z) * c1.z;
          field[at] = -softMin(-field[at]!, height - floor.y, 0.4 * blend);
        }
  }

  const mesh = new MeshBuilder();
  const places = new Int32Array(field.length).fill(-1);
  const steps = [1, nx, nx * ny] as const;
  const cells: number[] = [];
  for (let z = 1; z < nz - 2; z++)
    for (let y = 1; y < ny - 2; y++)
      for (let x = 1, at = (z * ny + y) * nx + 1; x < nx - 2; x++, at++) {
        if (!isCrossed(field, at, steps)) continue;
        const point = middleIn(field, at, steps);
        cells.push(at);
        places[at] = mesh.addVertex(
          vec3(ox + (x + point.x) * cell, oy + (y + point.y) * cell, oz + (z + point.z) * cell),
          slopeAt(field, at, steps, point),
        );
      }
  for (const at of cells) {
    const inside = field[at]! < 0;
    for (let axis = 0; axis < 3; axis++) {
      if (inside === field[at + steps[axis]!]! < 0) continue;
      const [one, other] = [steps[(axis + 1) % 3]!, steps[(axis + 2) % 3]!];
      const [a, b, c, d] = [places[at - one - other]!, places[at - other]!, places[at]!, places[at - one]!];
      if (a < 0 || b < 0 || d < 0) continue;
      if (inside) mesh.quad(a, b, c, d);
      else mesh.quad(d, c, b, a);
    }
  }
  return mesh;
}

/** The surface goes through a cell whose corners don't lie on the same side. */
function isCrossed(field: Float32Array, at: number, [sx, sy, sz]: Steps): boolean {
  const inside = field[at]! < 0;
  return (
    inside !== field[at + sx]! < 0 ||
    inside !== field[at + sy]! < 0 ||
    inside !== field[at + sz]! < 0 ||
    inside !== field[at + sx + sy]! < 0 ||
    inside !== field[at + sx + sz]! < 0 ||
    inside !== field[at + sy + sz]! < 0 ||
    inside !== field[at + sx + sy + sz]! < 0
  );
}

const pick = (by: (a: number, b: number) => number, a: Vector, b: Vector): Vector =>
  vec3(by(a.x, b.x), by(a.y, b.y), by(a.z, b.z));

type Steps = readonly [number, number, number];

/** The mean of all places where the surface crosses an edge of the cell, in cells */
function middleIn(field: Float32Array, at: number, [sx, sy, sz]: Steps): Vector {
  let [x, y, z, found] = [0, 0, 0, 0];
  for (let corner = 0; corner < 8; corner++) {
    const [cx, cy, cz] = [corner & 1, (corner >> 1) & 1, corner >> 2];
    const here = at + cx * sx + cy * sy + cz * sz;
    const a = field[here]!;
    for (let axis = 0; axis < 3; axis++) {
      if ((corner >> axis) & 1) continue;
      const b = field[here + (axis === 0 ? sx : axis === 1 ? sy : sz)]!;
      if (a < 0 === b < 0) continue;
      const t = a / (a - b);
      x += cx + (axis === 0 ? t : 0);
      y += cy + (axis === 1 ? t : 0);
      z += cz + (axis === 2 ? t : 0);
      found++;
    }
  }
  return vec3(x / found, y / found, z / found);
}

/** Where the distance grows fastest: outwards */
function slopeAt(field: Float32Array, at: number, [sx, sy, sz]: Steps, point: Vector): Vector {
  let [x, y, z] = [0, 0, 0];
  for (let corner = 0; corner < 8; corner++) {
    const [cx, cy, cz] = [corner & 1, (corner >> 1) & 1, corner >> 2];
    const here = at + cx * sx + cy * sy + cz * sz;
    const share = (cx ? point.x : 1 - point.x) * (cy ? point.y : 1 - point.y) * (cz ? point.z : 1 - point.z);
    x += share * (field[here + sx]! - field[here - sx]!);
    y += share * (field[here + sy]! - field[here - sy]!);
    z += share * (field[here + sz]! - field[here - sz]!);
  }
  return vec3(x, y, z);
}
