import { radians } from "../../../base/maths.ts";
import { add, cross, dot, mul, normalized, origin, unitScale, type Vector, vec3 } from "./vectors.ts";

const xAxis = vec3(1, 0, 0);
const yAxis = vec3(0, 1, 0);
const zAxis = vec3(0, 0, 1);

/** Where something stands, how it is turned and how large it is: the images of the three axes, and the place of the origin */
export class AffineFrame {
  /** Meshes recognise this very instance and copy without any sums. */
  static readonly identity = new AffineFrame();

  readonly c0: Vector;
  readonly c1: Vector;
  readonly c2: Vector;
  readonly t: Vector;

  constructor(c0 = xAxis, c1 = yAxis, c2 = zAxis, t = origin) {
    this.c0 = c0;
    this.c1 = c1;
    this.c2 = c2;
    this.t = t;
  }

  /** Degrees for each axis: turned about z first, then x, then y. */
  static make(position = origin, rotationDegrees = origin, scale = unitScale): AffineFrame {
    const [cx, sx] = turn(rotationDegrees.x);
    const [cy, sy] = turn(rotationDegrees.y);
    const [cz, sz] = turn(rotationDegrees.z);
    return new AffineFrame(
      mul(vec3(cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz), scale.x),
      mul(vec3(-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz), scale.y),
      mul(vec3(sy * cx, -sx, cy * cx), scale.z),
      position,
    );
  }

  static of(transform: { position: Vector; rotation: Vector; scale: Vector }): AffineFrame {
    return AffineFrame.make(transform.position, transform.rotation, transform.scale);
  }

  point(p: Vector): Vector {
    return add(this.vector(p), this.t);
  }

  vector(v: Vector): Vector {
    const { c0, c1, c2 } = this;
    return vec3(
      c0.x * v.x + c1.x * v.y + c2.x * v.z,
      c0.y * v.x + c1.y * v.y + c2.y * v.z,
      c0.z * v.x + c1.z * v.y + c2.z * v.z,
    );
  }

  /** Normals lean the other way where an axis is stretched. An axis without length gives nothing. */
  normal(n: Vector): Vector {
    return normalized(this.vector(vec3(n.x * shrink(this.c0), n.y * shrink(this.c1), n.z * shrink(this.c2))));
  }

  /** Applies the other frame first, then this one. */
  concat(first: AffineFrame): AffineFrame {
    return new AffineFrame(
      this.vector(first.c0),
      this.vector(first.c1),
      this.vector(first.c2),
      this.point(first.t),
    );
  }

  isMirrored(): boolean {
    return dot(this.c0, cross(this.c1, this.c2)) < 0;
  }

  /** None for what was pressed flat */
  inverse(): AffineFrame | undefined {
    const { c0, c1, c2, t } = this;
    const [r0, r1, r2] = [cross(c1, c2), cross(c2, c0), cross(c0, c1)];
    const determinant = dot(c0, r0);
    if (Math.abs(determinant) < 1e-9) return undefined;
    const by = 1 / determinant;
    const turned = new AffineFrame(
      mul(vec3(r0.x, r1.x, r2.x), by),
      mul(vec3(r0.y, r1.y, r2.y), by),
      mul(vec3(r0.z, r1.z, r2.z), by),
    );
    return new AffineFrame(turned.c0, turned.c1, turned.c2, mul(turned.vector(t), -1));
  }

  /** 16 numbers, column by column, as graphics cards want them */
  elements(): number[] {
    const { c0, c1, c2, t } = this;
    return [c0.x, c0.y, c0.z, 0, c1.x, c1.y, c1.z, 0, c2.x, c2.y, c2.z, 0, t.x, t.y, t.z, 1];
  }
}

function turn(degrees: number): [cosine: number, sine: number] {
  return [Math.cos(radians(degrees)), Math.sin(radians(degrees))];
}

function shrink(axis: Vector): number {
  const squared = dot(axis, axis);
  return squared > 1e-12 ? 1 / squared : 0;
}
