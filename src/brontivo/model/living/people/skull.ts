import { degrees } from "../../../../base/maths.ts";
import { AffineFrame } from "../../mesh/frame.ts";
import type { MeshBuilder } from "../../mesh/mesh-builder.ts";
import { normalized, type Vector, vec3 } from "../../mesh/vectors.ts";
import type { MeshPiece } from "../../mesh-piece.ts";
import { Clay, type Lump } from "../clay.ts";
import type { PersonRole, Tailor } from "./tailor.ts";

export type Place = readonly [x: number, y: number, z: number];

/** The height of the head that all places on it are measured on, in metres */
const drawnHeight = 0.266;

/** A head to put features on. Places are measured from its middle, as on one of 26.6 cm. */
export class Skull {
  readonly size: number;
  readonly clay: Clay;
  private readonly middle: number;
  private readonly tailor: Tailor;

  constructor(tailor: Tailor) {
    const { head } = tailor.body;
    this.tailor = tailor;
    // Larger than life, on the same chin
    this.size = (1.2 * head) / drawnHeight;
    this.middle = 0.48 * head;
    const ear = tailor.character.ears === "small" ? 0.78 : 1;
    this.clay = this.form(
      [
        this.lump([0, 0.03, -0.01, 0, 0.032, -0.01], [0.1035], { deep: 1.045 }),
        this.lump([0, -0.035, 0.016, 0, -0.055, 0.02], [0.084, 0.076]),
        this.lump([0, -0.098, 0.044, 0, -0.1, 0.045], [0.03]),
        this.lump([0, -0.03, 0.102, 0, -0.017, 0.106], [0.0135, 0.0115]),
        ...[1, -1].map((side) =>
          this.lump(
            [0.1, -0.011 - 0.015 * ear, -0.012, 0.11, -0.011 + 0.015 * ear, -0.018],
            [0.0135 * ear, 0.0185 * ear],
            { wide: 0.62, deep: 0.9 },
            side,
          ),
        ),
      ],
      0.026,
    );
  }

  at([x, y, z]: Place): Vector {
    const { size, middle } = this;
    return vec3(x * size, middle + y * size, z * size);
  }

  /** Places are three numbers each; `side` mirrors them. */
  lump(places: readonly number[], radii: readonly number[], more: Partial<Lump> = {}, side = 1): Lump {
    const [from, to] = [0, 3].map((i) => this.at([places[i]! * side, places[i + 1]!, places[i + 2]!]));
    return { joint: "head", from: from!, to: to!, radii: radii.map((r) => r * this.size), ...more };
  }

  /** A bent strand as lumps that follow each other; the radii belong to its places. */
  strand(places: readonly number[], radii: readonly number[], side = 1): Lump[] {
    return radii.slice(1).map((r, i) => this.lump(places.slice(i * 3, i * 3 + 6), [radii[i]!, r], {}, side));
  }

  form(lumps: readonly Lump[], blend: number): Clay {
    return new Clay(lumps, own, blend * this.size);
  }

  /** What grows on the head, cut off along the hairline from the forehead to the nape */
  capped(thick: number): Clay {
    const lumps = [
      this.lump([0, 0.03, -0.01, 0, 0.032, -0.01], [0.1035 + thick], { deep: 1.045 }),
      this.lump([0, -0.02, -0.002, 0, -0.045, -0.002], [0.084 + thick, 0.07 + thick]),
    ];
    const [front, nape] = [this.at([0, 0.064, 0.094]), this.at([0, -0.07, -0.095])];
    const tilt = degrees(Math.atan2(front.y - nape.y, front.z - nape.z));
    const frames = new Map([...own, ["hairline", AffineFrame.make(front, vec3(-tilt, 0, 0))]]);
    return new Clay(lumps, frames, 0.02 * this.size, { joint: "hairline", y: 0 });
  }

  /** Where the face is, so far in front of the middle, and which way it looks there */
  onFace(x: number, y: number, lift = 0): { readonly point: Vector; readonly normal: Vector } {
    const { size } = this;
    const trace = (dx: number, dy: number): Vector =>
      this.clay.pointTowards(this.at([x + dx, y + dy, 0]), vec3(0, 0, -1), 0.2 * size);
    const [point, right, above] = [trace(0, 0), trace(0.004, 0), trace(0, 0.004)];
    const [step, rise] = [0.004 * size, 0.004 * size];
    const normal = normalized(vec3((point.z - right.z) / step, (point.z - above.z) / rise, 1));
    const by = lift * size;
    return { point: vec3(point.x + normal.x * by, point.y + normal.y * by, point.z + normal.z * by), normal };
  }

  add(role: PersonRole, mesh: MeshBuilder, frame = AffineFrame.identity): void {
    this.tailor.solid.add(role, "head", mesh, frame);
  }

  /** Puts a form onto the head, `cell` as measured on it. */
  addForm(
    role: PersonRole,
    clay: Clay,
    cell: number,
    finish?: (piece: MeshPiece<PersonRole>) => Partial<MeshPiece<PersonRole>>,
  ): void {
    const { weights: _, ...piece } = clay.piece(role, (cell * this.size) / this.tailor.detail);
    this.tailor.pieces.push({ ...piece, ...finish?.(piece) });
  }

  /** Back from a point to the place that it is measured as */
  placeOf(positions: Float32Array, index: number): Place {
    const { size, middle } = this;
    return [
      positions[index * 3]! / size,
      (positions[index * 3 + 1]! - middle) / size,
      positions[index * 3 + 2]! / size,
    ];
  }
}

const own = new Map([["head", AffineFrame.identity]]);
