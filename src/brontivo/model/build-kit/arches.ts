import type { MeshBuilder } from "../mesh/mesh-builder.ts";
import { addSolid, blockShape } from "../mesh/solids.ts";
import { add, type Vector, vec3 } from "../mesh/vectors.ts";
import type { ArchShape } from "../records/index.ts";
import type { Site } from "./site.ts";

/** From where the opening begins to bend up to its crown */
export function archRise(span: number, shape: ArchShape): number {
  if (shape === "flat") return 0;
  if (shape === "round") return span / 2;
  const { radius, centre } = pointedArc(span);
  return Math.sqrt(radius ** 2 - centre ** 2);
}

const pointedArc = (span: number) => ({ radius: 0.8 * span, centre: 0.8 * span - span / 2 });

export interface CurvePoint {
  readonly x: number;
  readonly y: number;
  /** Away from the opening */
  readonly nx: number;
  readonly ny: number;
}

/** The underside of an opening, from left to right */
export function archCurve(span: number, shape: ArchShape, segments: number): CurvePoint[] {
  if (shape === "flat") return [-1, 1].map((side) => ({ x: (side * span) / 2, y: 0, nx: 0, ny: 1 }));
  if (shape === "round")
    return Array.from({ length: segments + 1 }, (_, i) => {
      const angle = Math.PI * (1 - i / segments);
      const [nx, ny] = [Math.cos(angle), Math.sin(angle)];
      return { x: (nx * span) / 2, y: (ny * span) / 2, nx, ny };
    });
  const { radius, centre } = pointedArc(span);
  const crown = Math.atan2(archRise(span, shape), -centre);
  const steps = Math.max(1, Math.trunc(segments / 2));
  const left = Array.from({ length: steps + 1 }, (_, i) => {
    const angle = Math.PI + ((crown - Math.PI) * i) / steps;
    const [nx, ny] = [Math.cos(angle), Math.sin(angle)];
    return { x: centre + radius * nx, y: radius * ny, nx, ny };
  });
  const right = left.slice(0, -1).reverse();
  return [...left, ...right.map(({ x, y, nx, ny }) => ({ x: -x, y, nx: -nx, ny }))];
}

export interface Vault {
  readonly span: number;
  readonly shape: ArchShape;
  /** How wide the masonry stands beside the opening */
  readonly side: number;
  readonly depth: number;
  /** The height of the flat top above the springing */
  readonly top: number;
  /** Where the springing lies */
  readonly at: Vector;
  /** Flattens or stretches the height */
  readonly stretch?: number;
  /** Leaves out what stands between these, above more than half of the rise */
  readonly gap?: number;
}

/**
 * Masonry with an opening cut from below: a ring of wedge stones carries what lies above it. A flat one is a single
 * beam.
 */
export function addVault(site: Site, mesh: MeshBuilder, vault: Vault): void {
  const { span, shape, side, depth, top, at, stretch = 1, gap = 0 } = vault;
  if (shape === "flat") {
    site.block(mesh, vec3(span + 2 * side, side, depth), add(at, vec3(0, side / 2, 0)));
    return;
  }
  const rise = archRise(span, shape);
  const falls = (x: number, y: number) => Math.abs(x) < gap && y > 0.55 * rise;
  const place = (x: number, y: number, z: number) => vec3(at.x + x, at.y + y * stretch, at.z + z);

  // What fills the corners keeps behind the ring on all sides, so that no two faces share a plane.
  const behind = 0.03;
  const [ring, back] = [0.8 * side, depth / 2 - 0.02];
  const wider = 1 + (2 * behind) / span;
  const curve = archCurve(span, shape, site.sides(20));
  for (let i = 0; i + 1 < curve.length; i++) {
    const [a, b] = [curve[i]!, curve[i + 1]!];
    if (falls((a.x + b.x) / 2, (a.y + b.y) / 2)) continue;
    const [low, high] = [a, b].map(({ y, ny }) => Math.min(top - 0.01, y + behind * ny));
    addSlice(mesh, place, a.x * wider, b.x * wider, low!, high!, top, back);
  }
  mesh.shade = 1;
  for (const way of [-1, 1]) {
    const [inner, outer] = [way * (span / 2 + behind), way * (span / 2 + side)];
    const [left, right] = way < 0 ? [outer, inner] : [inner, outer];
    addSlice(mesh, place, left, right, 0, 0, top, back);
  }

  const stones = Math.max(5, 2 * Math.round((1.6 * span) / Math.max(0.35, 0.9 * ring) / 2) + 1);
  const count = Math.min(stones, site.coarse ? 7 : 25);
  const joints = archCurve(span, shape, shape === "pointed" ? count + 1 : count);
  for (let i = 0; i + 1 < joints.length; i++) {
    const [a, b] = [joints[i]!, joints[i + 1]!];
    if (falls((a.x + b.x) / 2, (a.y + b.y) / 2)) continue;
    site.shade(mesh, 3000 + i);
    const proud = depth / 2 - 0.008 * site.luck(i, 2);
    const corners = [-1, 1].flatMap((z) =>
      [a, b].map(({ x, y, nx, ny }) => {
        const up = Math.abs(x) < 1e-6 ? { nx: 0, ny: 1 } : { nx, ny };
        return { inner: place(x, y, z * proud), outer: place(x + up.nx * ring, y + up.ny * ring, z * proud) };
      }),
    );
    const [backLeft, backRight, frontLeft, frontRight] = corners as [Ends, Ends, Ends, Ends];
    const order = [backLeft, backRight, frontRight, frontLeft];
    site.solid(
      mesh,
      [...order.map(({ inner }) => inner), ...order.map(({ outer }) => outer)],
      site.edge(0.2),
    );
  }
  mesh.shade = 1;
}

interface Ends {
  readonly inner: Vector;
  readonly outer: Vector;
}

function addSlice(
  mesh: MeshBuilder,
  place: (x: number, y: number, z: number) => Vector,
  left: number,
  right: number,
  leftFoot: number,
  rightFoot: number,
  top: number,
  back: number,
): void {
  addSolid(mesh, blockShape, [
    place(left, leftFoot, -back),
    place(right, rightFoot, -back),
    place(right, rightFoot, back),
    place(left, leftFoot, back),
    place(left, top, -back),
    place(right, top, -back),
    place(right, top, back),
    place(left, top, back),
  ]);
}
