import { clamp } from "../../../base/maths.ts";
import { edgedProfile, latheMesh } from "../mesh/lathe.ts";
import { MeshBuilder } from "../mesh/mesh-builder.ts";
import { cylinderMesh } from "../mesh/round-shapes.ts";
import { add, type Vector, vec3 } from "../mesh/vectors.ts";
import type { ColumnStyle } from "../records/index.ts";
import type { Site } from "./site.ts";

export interface Column {
  readonly at: Vector;
  readonly height: number;
  readonly radius: number;
  readonly style: ColumnStyle;
  readonly ruin: number;
}

/** Foot, shaft and capital; a broken one ends early, and a drum of it lies beside. */
export function addColumn(site: Site, { at, height, radius: r, style, ruin }: Column): void {
  const { main, trim, random } = site;
  const turned = (outline: readonly (readonly [number, number])[], y: number) =>
    site.place(trim, latheMesh(edgedProfile(outline), site.sides(24)), add(at, vec3(0, y, 0)));

  const plinth = clamp(0.05 * height, 0.08, 0.3);
  const b = 0.8 * plinth;
  site.block(trim, vec3(2.9 * r, plinth, 2.9 * r), add(at, vec3(0, plinth / 2, 0)));
  if (style === "square") site.block(trim, vec3(2.3 * r, b, 2.3 * r), add(at, vec3(0, plinth + b / 2, 0)));
  else
    turned(
      [
        [0, 0],
        [1.26 * r, 0],
        [1.32 * r, 0.12 * b],
        [1.32 * r, 0.34 * b],
        [1.24 * r, 0.48 * b],
        [1.12 * r, 0.52 * b],
        [1.1 * r, 0.68 * b],
        [1.15 * r, 0.74 * b],
        [1.15 * r, 0.88 * b],
        [1.04 * r, b],
        [0, b],
      ],
      plinth,
    );

  const capital = clamp(0.08 * height, 0.1, 0.45);
  const foot = plinth + b;
  const broken = ruin > 0.05;
  const length = (height - foot - capital) * (broken ? 1 - 0.65 * ruin : 1);
  if (length <= 0.05) return;

  if (style === "square") addPost(site, add(at, vec3(0, foot, 0)), 1.9 * r, length);
  else
    site.place(
      main,
      shaftMesh(site, {
        radius: r,
        length,
        flutes: style === "plain" ? 0 : 16,
        twist: style === "twisted" ? 1.6 : 0,
        ruin: broken ? ruin : 0,
      }),
      add(at, vec3(0, foot, 0)),
    );

  if (broken) {
    const fallen = Math.min(length, 0.18 * height);
    const angle = random.range(0, 360);
    const radians = (angle * Math.PI) / 180;
    const drum = cylinderMesh(vec3(1.9 * r, fallen, 1.9 * r), 0, site.sides(18), site.edge(r));
    const lies = add(at, vec3(2.6 * r * Math.cos(radians), 0.95 * r, 2.6 * r * Math.sin(radians)));
    site.place(main, drum, lies, vec3(90, angle, random.range(-10, 10)));
    return;
  }
  const k = capital;
  turned(
    [
      [0, 0],
      [0.98 * r, 0],
      [1.04 * r, 0.06 * k],
      [1.04 * r, 0.14 * k],
      [0.97 * r, 0.18 * k],
      [1.02 * r, 0.34 * k],
      [1.3 * r, 0.54 * k],
      [1.4 * r, 0.62 * k],
      [0, 0.62 * k],
    ],
    foot + length,
  );
  site.block(trim, vec3(3 * r, 0.38 * k, 3 * r), add(at, vec3(0, foot + length + 0.81 * k, 0)));
}

/** A square shaft of as many stones as a mason would take */
function addPost(site: Site, foot: Vector, side: number, length: number): void {
  const count = site.coarse ? 1 : Math.max(1, Math.round(length / 0.7));
  for (let i = 0; i < count; i++) {
    site.shade(site.main, i + Math.round(foot.x * 10));
    const y = ((i + 0.5) * length) / count;
    site.block(site.main, vec3(side, length / count, side), add(foot, vec3(0, y, 0)));
  }
  site.main.shade = 1;
}

interface Shaft {
  readonly radius: number;
  readonly length: number;
  readonly flutes: number;
  /** Half turns from foot to top */
  readonly twist: number;
  readonly ruin: number;
}

/** Points round a shaft of radius 1, with their normals; an edge between two flutes stands twice. */
function shaftOutline(flutes: number, sides: number): { angle: number; r: number; turn: number }[] {
  if (!flutes)
    return Array.from({ length: sides + 1 }, (_, i) => ({ angle: (i / sides) * 2 * Math.PI, r: 1, turn: 0 }));
  const hollow = [0, 0.052, 0.066, 0.052, 0];
  return Array.from({ length: flutes }, (_, flute) =>
    hollow.map((deep, i) => ({
      angle: ((flute + i / 4) / flutes) * 2 * Math.PI,
      r: 1 - deep,
      // A flute looks inwards: its left side faces right.
      turn: 0.75 * (1 - i / 2),
    })),
  ).flat();
}

function shaftMesh(site: Site, { radius, length, flutes, twist, ruin }: Shaft): MeshBuilder {
  // One number for each of the places round a broken top
  const places = flutes ? 3 * flutes : 24;
  const chips = Array.from({ length: places }, () =>
    ruin > 0 ? -site.random.range(0, 0.12 * length * ruin) : 0,
  );
  const chipAt = (angle: number) => chips[Math.floor((angle / (2 * Math.PI)) * places + 1e-6) % places]!;

  const outline = shaftOutline(site.fine ? flutes : 0, site.sides(24));
  const drums = site.coarse ? 1 : Math.max(1, Math.round(length / 0.85));
  const rows = twist ? Math.max(2, Math.round(10 / drums)) : 1;
  const mesh = new MeshBuilder();
  const ring = (f: number, chipped: boolean): number => {
    const wide = radius * (1 - 0.1 * f + 0.04 * Math.sin(Math.PI * f));
    const first = mesh.vertexCount;
    for (const { angle, r, turn } of outline) {
      const at = angle + twist * Math.PI * f;
      const y = f * length + (chipped ? chipAt(angle) : 0);
      const faces = at + turn;
      mesh.addRaw(
        Math.cos(at) * r * wide,
        y,
        Math.sin(at) * r * wide,
        Math.cos(faces),
        0,
        Math.sin(faces),
        angle,
        f,
      );
    }
    return first;
  };
  for (let drum = 0; drum < drums; drum++) {
    site.shade(mesh, drum + 40, 0.12);
    let below = ring(drum / drums, false);
    for (let row = 1; row <= rows; row++) {
      const above = ring((drum + row / rows) / drums, drum === drums - 1 && row === rows);
      for (let i = 0; i + 1 < outline.length; i++)
        if (outline[i]!.angle !== outline[i + 1]!.angle)
          mesh.quad(below + i + 1, below + i, above + i, above + i + 1);
      below = above;
    }
  }
  // The top is fresh stone where it broke.
  mesh.shade = ruin ? 1.12 : 1;
  const centre = mesh.addRaw(0, length * (1 - 0.05 * ruin), 0, 0, 1, 0, 0.5, 0.5);
  const rim = ring(1, true);
  for (let i = 0; i < outline.length; i++) mesh.normals.array.set([0, 1, 0], (rim + i) * 3);
  for (let i = 0; i + 1 < outline.length; i++) mesh.tri(centre, rim + i + 1, rim + i);
  mesh.shade = 1;
  return mesh;
}
