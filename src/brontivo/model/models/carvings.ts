import { lumpMesh } from "../mesh/ball.ts";
import { flatShaded } from "../mesh/changes.ts";
import { addStone, hewnShape } from "../mesh/hewn.ts";
import { edgedProfile, latheMesh } from "../mesh/lathe.ts";
import { MeshBuilder } from "../mesh/mesh-builder.ts";
import { addSolid, blockShape, boxMesh } from "../mesh/solids.ts";
import { cross, normalized, sub, type Vector, vec3 } from "../mesh/vectors.ts";
import { GradientNoise } from "../random/gradient-noise.ts";
import { carved, type EditMesh, editMesh } from "./edit-mesh.ts";
import type { Triple } from "./workshop.ts";

/** Turned on a lathe: the outline from the foot upwards, as distances from the axis and heights */
export const turned = (outline: readonly (readonly [r: number, y: number])[], segments = 16): EditMesh =>
  carved(latheMesh(edgedProfile(outline), segments));

/** A drop that burns: round below, its tip a little aside */
export const flame = (width: number, height: number, lean = 0.15): EditMesh => {
  const outline = [
    [0, -0.5],
    [0.32, -0.42],
    [0.5, -0.24],
    [0.42, 0],
    [0.2, 0.28],
    [0, 0.5],
  ] as const;
  const mesh = latheMesh(
    outline.map(([r, y]) => ({ r: r * width, y: y * height })),
    8,
  );
  for (let i = 0; i < mesh.vertexCount; i++)
    mesh.positions.array[i * 3]! += lean * width * (mesh.positions.array[i * 3 + 1]! / height + 0.5) ** 2;
  return carved(mesh);
};

/** A box with sharp edges, for walls and floors that another one continues */
export const slab = ([x, y, z]: Triple): EditMesh => carved(boxMesh(vec3(x, y, z)));

/** A stone of an arch, narrower at its lower end */
export function wedgeStone(below: number, above: number, height: number, depth: number): EditMesh {
  const ring = (wide: number, y: number) =>
    [-1, 1, 1, -1].map((side, i) => vec3((side * wide) / 2, y, ((i < 2 ? -1 : 1) * depth) / 2));
  const mesh = new MeshBuilder();
  addSolid(mesh, blockShape, [...ring(below, -height / 2), ...ring(above, height / 2)], 0.012);
  return carved(mesh);
}

/** A bow of the given span and height, standing on its ends: thick at its middle, thin at the tips */
export function limb(span: number, high: number, deep: number): EditMesh {
  const mesh = new MeshBuilder();
  const ring = (t: number) => {
    const angle = Math.PI * (1 - t);
    const thick = 0.012 + 0.022 * Math.sin(Math.PI * t) ** 0.7;
    const wide = deep * (0.55 + 0.45 * Math.sin(Math.PI * t));
    // Tips bend forwards again.
    const curl = 0.22 * high * Math.exp(-((Math.min(t, 1 - t) / 0.06) ** 2));
    const [x, y] = [(Math.cos(angle) * span) / 2, Math.sin(angle) * high + curl - high / 2];
    return [-1, 1].map((side) => vec3(x, y + (side * thick) / 2, wide / 2));
  };
  const steps = 16;
  for (let i = 0; i < steps; i++) {
    const [here, next] = [ring(i / steps), ring((i + 1) / steps)];
    const flip = (point: Vector) => vec3(point.x, point.y, -point.z);
    const [a, b, c, d] = [here[0]!, next[0]!, here[1]!, next[1]!];
    addSolid(mesh, blockShape, [flip(a), flip(b), b, a, flip(c), flip(d), d, c]);
  }
  return carved(mesh);
}

/** A hewn stone of the given size about its middle */
export function hewn([x, y, z]: Triple, roughness: number, seed: number): EditMesh {
  const mesh = new MeshBuilder();
  const size = vec3(x, y, z);
  addStone(mesh, hewnShape(size, roughness, seed), { size, at: vec3(0, -y / 2) });
  return carved(mesh);
}

export interface Lump {
  /** 0 is an even ball, 1 a wild one */
  readonly rough?: number;
  readonly seed?: number;
  /** How finely it is cut: 1 gives 80 faces, 2 gives 320. */
  readonly level?: number;
  /** Cut flat at so much of its height below the middle */
  readonly flatFrom?: number;
}

/** Stone or leaves: a ball that noise has pulled about, within the given size */
export function lump(
  size: Triple,
  { rough = 0.5, seed = 1, level = 2, flatFrom = 0.5 }: Lump = {},
): EditMesh {
  const noise = new GradientNoise(seed);
  const raw = lumpMesh(level, (n) => {
    const wide = noise.fbm(1.6 * n.x + 0.7 * n.z + 5, 1.6 * n.y - 0.4 * n.z, 2, 0.5);
    const fine = noise.noise(3.1 * n.x + 11, 3.1 * n.z + 2.3 * n.y);
    const r = 1 + rough * (0.6 * wide + 0.3 * fine);
    return vec3(n.x * r, Math.max(n.y * r, -2 * flatFrom), n.z * r);
  });
  return carved(fitted(raw, size), false);
}

/** Stretches a mesh to a size, its middle on the origin. */
export function fitted(mesh: MeshBuilder, [w, h, d]: Triple): MeshBuilder {
  const { min, max } = mesh.bounds()!;
  const { array } = mesh.positions;
  const stretch = (value: number, low: number, high: number, length: number) =>
    ((value - low) / (high - low || 1) - 0.5) * length;
  for (let i = 0; i < mesh.positions.n; i += 3) {
    array[i] = stretch(array[i]!, min.x, max.x, w);
    array[i + 1] = stretch(array[i + 1]!, min.y, max.y, h);
    array[i + 2] = stretch(array[i + 2]!, min.z, max.z, d);
  }
  return mesh;
}

/** Needles that hang in points all round, as a low cone */
export function bough([w, h, d]: Triple, points: number, seed: number): EditMesh {
  const noise = new GradientNoise(seed);
  const rim = Array.from({ length: points * 2 }, (_, i) => {
    const angle = (i / points) * Math.PI;
    const tip = i % 2 === 0;
    const r = (tip ? 0.5 : 0.4) * (1 + 0.1 * noise.noise(i * 0.7, 3.3));
    return vec3(Math.sin(angle) * r * w, (tip ? -0.5 : -0.42) * h, Math.cos(angle) * r * d);
  });
  const faces: number[][] = [];
  for (let i = 0; i < rim.length; i++) {
    const next = (i + 1) % rim.length;
    faces.push([i, next, rim.length], [next, i, rim.length + 1]);
  }
  return editMesh(faces, [...rim, vec3(0, h / 2, 0), vec3(0, -0.3 * h, 0)]);
}

/** A six-sided crystal with a cut tip */
export function crystal([w, h, d]: Triple, seed = 1): EditMesh {
  const noise = new GradientNoise(seed);
  const ring = (r: number, y: number) =>
    Array.from({ length: 6 }, (_, i) => {
      const angle = (i / 6) * 2 * Math.PI;
      const wide = r * (1 + 0.25 * noise.noise(i * 1.3, 0.5));
      return vec3(
        Math.sin(angle) * wide * w,
        (y + 0.08 * noise.noise(i * 1.7, y * 9)) * h,
        Math.cos(angle) * wide * d,
      );
    });
  const points = [...ring(0.36, -0.5), ...ring(0.48, 0.12), vec3(0.05 * w, h / 2, 0)];
  const faces: number[][] = [[5, 4, 3, 2, 1, 0]];
  for (let i = 0; i < 6; i++) {
    const next = (i + 1) % 6;
    faces.push([i, next, next + 6, i + 6], [i + 6, next + 6, 12]);
  }
  return editMesh(faces, points);
}

/** A double-edged blade that runs to a point, with a ridge along its middle */
export function blade([w, h, d]: Triple): EditMesh {
  const ring = (wide: number, y: number) => [
    vec3(wide * w, y * h, 0),
    vec3(0, y * h, d / 2),
    vec3(-wide * w, y * h, 0),
    vec3(0, y * h, -d / 2),
  ];
  const points = [...ring(0.5, -0.5), ...ring(0.36, 0.36), vec3(0, h / 2, 0)];
  const faces = [[0, 1, 2, 3]];
  for (let i = 0; i < 4; i++) {
    const next = (i + 1) % 4;
    faces.push([next, i, i + 4, next + 4], [next + 4, i + 4, 8]);
  }
  return editMesh(faces, points);
}

/**
 * Cloth, paper or a curved board: `place` bends a flat sheet, given by two numbers from 0 to 1. Its upper side is
 * the one from which the first runs to the right and the second upwards.
 */
export function sheet(
  columns: number,
  rows: number,
  thickness: number,
  place: (u: number, v: number) => Triple,
  smooth = true,
): EditMesh {
  const at = (u: number, v: number): Vector => vec3(...place(u, v));
  const mesh = new MeshBuilder();
  const outline: number[] = [];
  for (const side of [0.5, -0.5]) {
    const first = mesh.vertexCount;
    for (let row = 0; row <= rows; row++)
      for (let column = 0; column <= columns; column++) {
        const [u, v] = [column / columns, row / rows];
        const across = sub(at(u + 0.01, v), at(u - 0.01, v));
        const n = normalized(cross(across, sub(at(u, v + 0.01), at(u, v - 0.01))));
        const p = at(u, v);
        const off = side * thickness;
        const way = Math.sign(side);
        mesh.addRaw(p.x + n.x * off, p.y + n.y * off, p.z + n.z * off, n.x * way, n.y * way, n.z * way, u, v);
      }
    for (let row = 0; row < rows; row++)
      for (let column = 0; column < columns; column++) {
        const a = first + row * (columns + 1) + column;
        const above = a + columns + 1;
        if (side > 0) mesh.quad(a, a + 1, above + 1, above);
        else mesh.quad(above, above + 1, a + 1, a);
      }
  }
  for (let column = 0; column < columns; column++) outline.push(column);
  for (let row = 0; row < rows; row++) outline.push(row * (columns + 1) + columns);
  for (let column = columns; column > 0; column--) outline.push(rows * (columns + 1) + column);
  for (let row = rows; row > 0; row--) outline.push(row * (columns + 1));
  const under = mesh.vertexCount / 2;
  for (const [i, upper] of outline.entries()) {
    const next = outline[(i + 1) % outline.length]!;
    const corners = [upper, upper + under, next + under, next].map((index) => mesh.position(index));
    const normal = cross(sub(corners[1]!, corners[0]!), sub(corners[3]!, corners[0]!));
    const [a, b, c, d] = corners.map((corner) => mesh.addVertex(corner, normal));
    mesh.quad(a!, b!, c!, d!);
  }
  return carved(smooth ? mesh : flatShaded(mesh), smooth);
}

/** One of the boards of a barrel: bulging, and as wide as its share of the way round */
export function stave(height: number, wide: number, narrow: number, count: number): EditMesh {
  const half = (Math.PI / count) * 0.96;
  return sheet(1, 4, 0.022, (u, v) => {
    const r = narrow + (wide - narrow) * (1 - (2 * v - 1) ** 2) - 0.011;
    const angle = (2 * u - 1) * half;
    return [Math.sin(angle) * r, (v - 0.5) * height, Math.cos(angle) * r];
  });
}

/** A leaf that arches outwards from its stem along +z */
export const leaf = (length: number, width: number, rise: number, droop: number): EditMesh =>
  sheet(2, 3, 0.004, (u, v) => {
    const wide = width * Math.sin(Math.PI * Math.min(0.98, 0.12 + 0.86 * v)) * (0.5 - u);
    return [wide, rise * v - droop * v * v - 0.25 * Math.abs(wide), length * v];
  });
