import { radians } from "../../../base/maths.ts";
import { AffineFrame } from "../mesh/frame.ts";
import { MeshBuilder } from "../mesh/mesh-builder.ts";
import { discMesh, ellipsoidMesh } from "../mesh/round-shapes.ts";
import { add, lengthOf, mix, mul, normalized, sub, type Vector, vec3 } from "../mesh/vectors.ts";
import type { MeshPiece } from "../mesh-piece.ts";
import type { Walkway, WalkwayStyle, Waterfall } from "../records/index.ts";
import { addRelief } from "./relief.ts";
import { type BuiltRole, Site } from "./site.ts";

export interface Station {
  readonly p: Vector;
  /** The way on, flat */
  readonly tangent: Vector;
  /** To the right */
  readonly side: Vector;
  /** Metres from the first one */
  readonly distance: number;
}

const mostStations = 1200;

/** Places along a path, `step` metres apart measured across its corners, and one at its end */
export function resampleWalkway({ path }: Pick<Walkway, "path">, step: number): Station[] {
  if (path.length < 2) return [];
  const points = [path[0]!];
  let carried = 0;
  for (let i = 1; i < path.length; i++) {
    let from = path[i - 1]!;
    const to = path[i]!;
    let left = lengthOf(sub(to, from));
    while (carried + left >= step && points.length < mostStations) {
      from = mix(from, to, (step - carried) / Math.max(0.0001, left));
      points.push(from);
      left -= step - carried;
      carried = 0;
    }
    carried += left;
  }
  const end = path.at(-1)!;
  if (lengthOf(sub(end, points.at(-1)!)) > 0.3 * step) points.push(end);
  let distance = 0;
  return points.map((p, i) => {
    if (i) distance += lengthOf(sub(p, points[i - 1]!));
    const way = sub(points[i + 1] ?? p, points[i - 1] ?? p);
    const length = Math.hypot(way.x, way.z);
    const tangent = length > 0.00001 ? vec3(way.x / length, 0, way.z / length) : vec3(0, 0, 1);
    return { p, tangent, side: vec3(tangent.z, 0, -tangent.x), distance };
  });
}

/** A flat band along the stations */
export function walkwayRibbon(stations: readonly Station[], width: number, lift: number): MeshBuilder {
  const mesh = new MeshBuilder();
  for (const [i, { p, side, distance }] of stations.entries()) {
    for (const s of [-1, 0, 1]) {
      const at = add(p, mul(side, (s * width) / 2));
      mesh.addRaw(at.x, at.y + lift, at.z, 0, 1, 0, (s + 1) / 2, distance);
    }
    if (!i) continue;
    for (const across of [0, 1]) {
      const [a, c] = [3 * (i - 1) + across, 3 * i + across];
      mesh.tri(a, c, a + 1);
      mesh.tri(a + 1, c, c + 1);
    }
  }
  return mesh;
}

const steps: Readonly<Record<WalkwayStyle, number>> = {
  pavement: 0.5,
  cobbles: 0.24,
  flagstones: 0.6,
  planks: 0.28,
  gravel: 0.4,
  dirt: 0.4,
};

/** The paving, then kerbs, stones and railings */
export function walkwayPieces(walkway: Walkway, detail = 1): MeshPiece<BuiltRole>[] {
  const { style, width, edging, railings } = walkway;
  const step = steps[style];
  const stations = resampleWalkway(walkway, step);
  if (stations.length < 2) return [];
  const site = new Site((Math.imul(walkway.seed, 131) + 9) | 0, detail);
  const { main, trim } = site;
  const lift = style === "planks" ? walkway.raise : 0.02;
  if (style === "gravel" || style === "dirt") {
    site.place(main, walkwayRibbon(stations, width, lift), vec3());
    if (style === "gravel") addGravel(site, stations, width, lift);
  } else pave(site, stations, walkway, lift);

  const joints = jointsOf(stations);
  if (edging)
    for (const way of [-1, 1])
      for (const [i] of stations.entries()) {
        const middle = way * (width / 2 + 0.08);
        site.shade(trim, i * 2 + way);
        site.solid(
          trim,
          slab(joints, i, [middle - 0.07, middle + 0.07], [lift - 0.04, lift + 0.12]),
          site.edge(0.14),
        );
      }
  trim.shade = 1;
  if (railings && style === "planks")
    for (const way of [-1, 1]) {
      const rail = stations.map(({ p, side }) =>
        add(add(p, mul(side, (way * width) / 2)), vec3(0, lift + 0.9, 0)),
      );
      for (const [i, top] of rail.entries()) {
        if (i) site.rod(trim, rail[i - 1]!, top, 0.03);
        if (i % 5 === 0 || i === rail.length - 1) site.rod(trim, add(top, vec3(0, -0.95, 0)), top, 0.028);
      }
    }
  return site.pieces(0.9, 0.9);
}

/** Where one stone ends and the next begins */
interface Joint {
  readonly at: Vector;
  readonly side: Vector;
}

/** Halfway between the stations, and half a step beyond either end */
function jointsOf(stations: readonly Station[]): Joint[] {
  const first = stations[0]!;
  const last = stations.at(-1)!;
  const between = stations.slice(1).map(({ p, side }, i) => ({
    at: mix(stations[i]!.p, p, 0.5),
    side: normalized(add(stations[i]!.side, side)),
  }));
  return [
    { at: sub(mul(first.p, 2), between[0]!.at), side: first.side },
    ...between,
    { at: sub(mul(last.p, 2), between.at(-1)!.at), side: last.side },
  ];
}

type Range = readonly [from: number, to: number];

/**
 * The corners of a stone between two joints, which follows bends and slopes: how far it reaches across and upwards,
 * in metres. `turn` is in degrees.
 */
function slab(joints: readonly Joint[], index: number, across: Range, height: Range, turn = 0): Vector[] {
  const [near, far] = [joints[index]!, joints[index + 1]!];
  const way = normalized(sub(far.at, near.at));
  const [left, right] = across;
  const middle = (left + right) / 2;
  const corner = ({ at, side }: Joint, to: number, y: number) =>
    add(add(at, mul(side, to)), add(mul(way, (middle - to) * Math.sin(radians(turn))), vec3(0, y, 0)));
  const gap = 0.05;
  const ring = (y: number) => {
    const [a, b] = [corner(near, left, y), corner(near, right, y)];
    const [c, d] = [corner(far, right, y), corner(far, left, y)];
    return [mix(a, d, gap), mix(b, c, gap), mix(c, b, gap), mix(d, a, gap)];
  };
  return [...ring(height[0]), ...ring(height[1])];
}

function addGravel(site: Site, stations: readonly Station[], width: number, lift: number): void {
  for (const [i, { p, side }] of stations.entries()) {
    if (site.random.unit() > 0.5) continue;
    const at = add(p, mul(side, site.random.range(-0.45 * width, 0.45 * width)));
    const size = site.random.range(0.05, 0.12);
    site.shade(site.trim, i, 0.4);
    site.place(site.trim, ellipsoidMesh(vec3(size, 0.6 * size, size), 6), add(at, vec3(0, lift, 0)));
  }
  site.trim.shade = 1;
}

function pave(site: Site, stations: readonly Station[], { style, width }: Walkway, lift: number): void {
  const { main, random } = site;
  const joints = jointsOf(stations);
  if (style === "cobbles") {
    // Sand shows between the stones.
    main.shade = 0.62;
    site.place(main, walkwayRibbon(stations, width, lift + 0.025), vec3());
  }
  for (const [i] of stations.entries()) {
    const jitter = style === "flagstones" ? random.range(-6, 6) : 0;
    if (style !== "cobbles") {
      site.shade(main, i);
      const half = (style === "planks" ? width : 0.92 * width) / 2;
      site.solid(main, slab(joints, i, [-half, half], [lift - 0.05, lift + 0.05], jitter), site.edge(0.1));
      continue;
    }
    const wide = width * random.range(0.16, 0.22);
    for (let middle = -width / 2 + wide / 2, stone = 0; middle < width / 2; middle += 1.08 * wide, stone++) {
      site.shade(main, i * 20 + stone, 0.3);
      const across: Range = [middle - wide / 2, Math.min(middle + wide / 2, width / 2)];
      const [a, b, c, d] = slab(joints, i, across, [0, lift + 0.06], random.range(-10, 10)).slice(4);
      addRelief(main, [d!, c!, b!, a!], 0.03);
    }
  }
  main.shade = 1;
}

/** Falls forwards from `height` to the ground, and widens on its way. */
export function waterfallSheet({ height, width, lip }: Waterfall): MeshBuilder {
  const [columns, rows] = [6, 16];
  const mesh = new MeshBuilder();
  for (let row = 0; row <= rows; row++) {
    const l = row / rows;
    const y = Math.max(0, height * (1 - 0.85 * l - 0.15 * l * l));
    const z = 0.55 * lip * height * l ** 0.65;
    for (let column = 0; column <= columns; column++) {
      const p = column / columns;
      const x = (p - 0.5) * width * (1 + 0.3 * l);
      mesh.addVertex(vec3(x, y, z), vec3(0, 0.25 * (1 - l), 1), p * Math.max(1, width / 2), (l * height) / 2);
      if (!row || !column) continue;
      const here = mesh.vertexCount - 1;
      const above = here - columns - 1;
      mesh.quad(above - 1, here - 1, here, above);
    }
  }
  return mesh;
}

/** Under the foot of the sheet */
export function waterfallPoolMesh({ height, width, lip, pool }: Waterfall): MeshBuilder {
  if (!pool) return new MeshBuilder();
  const frame = AffineFrame.make(vec3(0, 0.04, 0.55 * lip * height));
  return discMesh(vec3(1.9 * width, 1, 1.3 * width), 28).transformed(frame);
}
