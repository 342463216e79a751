import { clamp, smoothstep } from "../../../../base/maths.ts";
import { MeshBuilder } from "../../mesh/mesh-builder.ts";
import { add, cross, dot, lengthOf, mul, sub, type Vector, vec3 } from "../../mesh/vectors.ts";
import type { Frames } from "../clay.ts";
import type { Joint } from "../skeleton.ts";
import type { PersonRole, Tailor } from "./tailor.ts";

/** Cloth at one height above the hips: half its width and depth, and how far forwards its middle lies. Metres */
export interface Ring {
  readonly y: number;
  readonly wide: number;
  readonly deep: number;
  readonly z?: number;
}

export interface Drape {
  /** The part of the way round that stays open, in radians, and where its middle is: 0 is in front */
  readonly open?: number;
  readonly openAt?: number;
  readonly folds?: number;
  /** Of the folds at the hem, as a part of the width */
  readonly deep?: number;
  /** Cloth that hangs from the shoulders follows the legs less, and lies on the arms. */
  readonly loose?: boolean;
}

/** Cloth that hangs round the body and follows back, thighs and knees, so that it covers them in every pose */
export function drape(tailor: Tailor, role: PersonRole, rings: readonly Ring[], way: Drape = {}): void {
  const { detail, pieces, frames } = tailor;
  const { open = 0, openAt = 0, folds = 7, deep = 0.05 } = way;
  const columns = Math.max(16, Math.round(44 * Math.min(1, detail)));
  const rows = Math.max(5, Math.round(Math.max(13, 2.4 * (rings.length - 1)) * Math.min(1, detail)));
  const hips = frames.get("pelvis")!.t;
  const closed = open === 0;
  const point = (column: number, row: number): Vector => {
    const angle = openAt + open / 2 + ((2 * Math.PI - open) * column) / columns;
    const t = Math.min(row, rows) / rows;
    const ring = ringAt(rings, t);
    const fold = 1 + deep * t ** 1.4 * Math.sin(angle * folds);
    // The last row is turned in: a hem that one sees the thickness of.
    const inwards = row > rows ? 0.94 : 1;
    const x = Math.sin(angle) * ring.wide * fold * inwards;
    return vec3(
      x,
      ring.y + hips.y + (row > rows ? 0.012 : 0),
      hips.z + (ring.z ?? 0) + Math.cos(angle) * ring.deep * fold * inwards,
    );
  };
  const mesh = new MeshBuilder();
  for (let row = 0; row <= rows + 1; row++)
    for (let column = 0; column <= columns; column++) {
      const [before, after] = closed
        ? [point(column - 1, row), point(column + 1, row)]
        : [point(Math.max(0, column - 1), row), point(Math.min(columns, column + 1), row)];
      const down = sub(
        point(column, Math.min(rows, row + 1)),
        point(column, Math.max(0, Math.min(rows, row) - 1)),
      );
      mesh.shade = row > rows ? 0.8 : 1;
      mesh.addVertex(point(column, row), cross(down, sub(after, before)), column / columns, row / rows);
    }
  for (let row = 0; row <= rows; row++)
    for (let column = 0; column < columns; column++) {
      const a = row * (columns + 1) + column;
      mesh.quad(a, a + columns + 1, a + columns + 2, a + 1);
    }
  const data = mesh.data();
  pieces.push({
    role,
    mesh: data,
    joints: way.loose ? withArms : followed,
    weights: following(tailor, data.positions, way.loose),
  });
}

function ringAt(rings: readonly Ring[], t: number): Ring {
  const place = t * (rings.length - 1);
  const i = Math.min(rings.length - 2, Math.floor(place));
  const [a, b] = [rings[i]!, rings[i + 1]!];
  const share = place - i;
  const soft = share * share * (3 - 2 * share) * 0.4 + share * 0.6;
  const between = (one: number, other: number): number => one + (other - one) * soft;
  return {
    y: between(a.y, b.y),
    wide: between(a.wide, b.wide),
    deep: between(a.deep, b.deep),
    z: between(a.z ?? 0, b.z ?? 0),
  };
}

const followed = ["spine", "pelvis", "hipL", "hipR", "kneeL", "kneeR"] as const;
const withArms = [...followed, "cloakL", "cloakR"] as const;

/** Joints that a point can follow */
const most = 4;

function following({ body, frames }: Tailor, positions: Float32Array, loose = false): Float32Array {
  const { height: H, thigh, hipHalf } = body;
  const hips = frames.get("pelvis")!.t.y;
  const count = loose ? withArms.length : followed.length;
  const weights = new Float32Array((positions.length / 3) * count);
  for (let i = 0, at = 0; i < positions.length; i += 3, at += count) {
    const y = positions[i + 1]! - hips;
    const back = loose ? smoothstep(-0.1 * H, 0.1 * H, y) : smoothstep(-0.02 * H, 0.05 * H, y);
    const still = (1 - back) * smoothstep(-0.09 * H, 0.03 * H, y);
    const legs = 1 - back - still;
    const left = smoothstep(-1.5 * hipHalf, 1.5 * hipHalf, positions[i]!);
    const low = 0.72 * smoothstep(0.06 * H - thigh, -0.08 * H - thigh, y);
    const shares = [
      back,
      still,
      legs * left * (1 - low),
      legs * (1 - left) * (1 - low),
      legs * left * low,
      legs * (1 - left) * low,
    ];
    if (!loose) {
      weights.set(shares, at);
      continue;
    }
    const point = vec3(positions[i]!, positions[i + 1]!, positions[i + 2]!);
    const [armL, armR] = [armShare(point, "L", frames, H), armShare(point, "R", frames, H)];
    const rest = 1 - armL - armR;
    weights.set(strongest([...shares.map((share) => share * rest), armL, armR]), at);
  }
  return weights;
}

/**
 * Joints between the shoulder blades and the cloth: an arm drawn back pushes the whole cloak, one stretched forwards
 * comes out from under it.
 */
export function cloakJoints(joints: readonly Joint[], height: number) {
  return (["L", "R"] as const).map((side) => {
    const { parent, offset, rotation } = joints.find(({ name }) => name === `shoulder${side}`)!;
    const { x, y, z } = rotation;
    return {
      name: `cloak${side}`,
      parent,
      offset: vec3(offset.x, offset.y, -0.08 * height),
      rotation: vec3(x > 0 ? 1.1 * x : 0.4 * x, 0.4 * y, z),
    };
  });
}

/** How far cloth at a point goes along with the arm under it, so that no elbow comes through */
function armShare(point: Vector, side: "L" | "R", frames: Frames, H: number): number {
  const [shoulder, elbow, hand] = (["shoulder", "elbow", "hand"] as const).map(
    (joint) => frames.get(`${joint}${side}`)!.t,
  ) as [Vector, Vector, Vector];
  const below = add(hand, mul(sub(hand, elbow), 0.8));
  const away = Math.min(distanceTo(point, shoulder, elbow), distanceTo(point, elbow, below));
  // From the elbow on cloth hangs down, as far behind as that.
  const drop = (shoulder.y - elbow.y) / Math.max(shoulder.y - elbow.y, shoulder.y - point.y);
  return drop ** 1.4 * smoothstep(0.17 * H, 0.09 * H, away);
}

/** From a point to the line between two others */
function distanceTo(point: Vector, from: Vector, to: Vector): number {
  const [way, off] = [sub(to, from), sub(point, from)];
  const share = clamp(dot(off, way) / dot(way, way), 0, 1);
  return lengthOf(sub(off, mul(way, share)));
}

/** Only so many weights as a point can have, which add up to one */
function strongest(weights: readonly number[]): number[] {
  const least = weights.toSorted((one, other) => other - one)[most - 1]!;
  const kept = weights.map((weight) => (weight >= least ? weight : 0));
  const sum = kept.reduce((total, weight) => total + weight, 0);
  return kept.map((weight) => weight / sum);
}
