import { clamp, degrees } from "../../../base/maths.ts";
import { boxProjectUVs, darkenFoot } from "../mesh/changes.ts";
import { isCoarse, isFine } from "../mesh/detail.ts";
import { AffineFrame } from "../mesh/frame.ts";
import { MeshBuilder } from "../mesh/mesh-builder.ts";
import { cylinderMesh } from "../mesh/round-shapes.ts";
import { addSolid, blockShape, boxCorners } from "../mesh/solids.ts";
import { add, lengthOf, mul, sub, type Vector, vec3 } from "../mesh/vectors.ts";
import type { MeshPiece } from "../mesh-piece.ts";
import { SplitMix64 } from "../random/split-mix.ts";

export type BuiltRole = "main" | "trim" | "accent";

/** Stone whose edges were worn by weather, in metres */
const wornEdge = 0.014;

/** Where one piece is built: its three materials, its chance, and how finely it is worked */
export class Site {
  readonly main = new MeshBuilder();
  readonly trim = new MeshBuilder();
  readonly accent = new MeshBuilder();
  /** Scenes hang on the order in which numbers are drawn from it. All that came later takes `luck`. */
  readonly random: SplitMix64;
  readonly detail: number;
  private readonly seed: number;
  private readonly made = new Map<string, unknown>();

  constructor(seed: number, detail = 1) {
    this.random = new SplitMix64(seed);
    this.seed = seed;
    this.detail = detail;
  }

  get fine(): boolean {
    return isFine(this.detail);
  }

  get coarse(): boolean {
    return isCoarse(this.detail);
  }

  /** What is needed again and again here is made once. */
  once<Value>(name: string, make: () => Value): Value {
    if (!this.made.has(name)) this.made.set(name, make());
    return this.made.get(name) as Value;
  }

  /** From 0 to 1, always the same for the same stone, whatever is built beside it */
  luck(stone: number, about = 0): number {
    return new SplitMix64(Math.imul(this.seed + 101, 7919) + stone * 613 + about * 104_729).unit();
  }

  /** The edge that a block of that size has got */
  edge(...sides: readonly number[]): number {
    return !this.fine ? 0 : Math.min(wornEdge, 0.12 * Math.min(...sides));
  }

  /** A block about its centre; `turn` in degrees */
  block(mesh: MeshBuilder, size: Vector, centre: Vector, turn?: Vector, taper = 0): void {
    const corners = boxCorners(size, taper);
    const frame = turn && AffineFrame.make(centre, turn);
    this.solid(
      mesh,
      frame ? corners.map((corner) => frame.point(corner)) : corners.map((corner) => add(corner, centre)),
      this.edge(size.x, size.y, size.z),
    );
  }

  /** A block of any shape by its eight corners, the lower four first */
  solid(mesh: MeshBuilder, corners: readonly Vector[], edge = this.edge(1)): void {
    addSolid(mesh, blockShape, corners, edge);
  }

  /** Stones beside each other differ by a few per cent. */
  shade(mesh: MeshBuilder, stone: number, by = 0.2): void {
    mesh.shade = 1 + by * (this.luck(stone, 1) - 0.5);
  }

  place(mesh: MeshBuilder, shape: MeshBuilder, position: Vector, turn?: Vector): void {
    mesh.append(shape, AffineFrame.make(position, turn));
  }

  /** `sides` of a round thing that has so many when seen from near */
  sides(most: number): number {
    return Math.max(6, Math.round(most * Math.min(1, this.detail)));
  }

  rod(mesh: MeshBuilder, from: Vector, to: Vector, radius: number): void {
    mesh.append(rodBetween(from, to, radius, this.sides(8)));
  }

  pieces(mainScale: number, otherScale: number): MeshPiece<BuiltRole>[] {
    const roles = ["main", "trim", "accent"] as const;
    return roles
      .filter((role) => !this[role].isEmpty)
      .map((role) => {
        boxProjectUVs(this[role], role === "main" ? mainScale : otherScale);
        darkenFoot(this[role]);
        return { role, mesh: this[role].data() };
      });
  }
}

export function rodBetween(from: Vector, to: Vector, radius: number, segments = 8): MeshBuilder {
  const way = sub(to, from);
  const length = lengthOf(way);
  if (length <= 0.001) return new MeshBuilder();
  const tilt = degrees(Math.acos(clamp(way.y / length, -1, 1)));
  const turn = degrees(Math.atan2(way.x, way.z));
  const frame = AffineFrame.make(mul(add(from, to), 0.5), vec3(tilt, turn, 0));
  return cylinderMesh(vec3(2 * radius, length, 2 * radius), 0, segments).transformed(frame);
}
