import { degrees } from "../../../base/maths.ts";
import { edgedProfile, latheMesh } from "../mesh/lathe.ts";
import type { MeshBuilder } from "../mesh/mesh-builder.ts";
import { cylinderMesh } from "../mesh/round-shapes.ts";
import { vec3 } from "../mesh/vectors.ts";
import type { Structure } from "../records/index.ts";
import { addRelief } from "./relief.ts";
import { addRock } from "./rocks.ts";
import type { Site } from "./site.ts";

/** How far stones stand out of the mortar */
const proud = 0.035;
const mostStones = 700;

export function buildTower(site: Site, structure: Structure): void {
  const { radius: r, height, ruin, roof } = structure;
  const { main, trim, accent, random } = site;
  const floors = Math.max(1, structure.count);
  const whole = ruin < 0.05;
  const standing = height * (1 - 0.4 * ruin);
  const upright = (x: number, y: number, z: number) => vec3(x, y, z);
  const radiusAt = (y: number) => r * (1 + 0.08 * Math.max(0, 1 - y / (0.12 * height)));
  addRoundWall(site, radiusAt, standing, whole ? 0 : Math.min(1.2, 0.12 * standing));

  const between = height / floors;
  for (let floor = 1; floor <= floors; floor++) {
    const y = floor * between;
    if (y >= standing - 0.2) continue;
    site.place(
      trim,
      cylinderMesh(vec3(2.1 * r, 0.14, 2.1 * r), 0, site.sides(32), site.edge(0.14)),
      upright(0, y, 0),
    );
    for (const side of [0, 1]) {
      const angle = side * Math.PI + 0.9 * floor;
      const high = Math.min(1.1, 0.35 * between);
      const middle = y - 0.45 * between;
      const turn = vec3(0, 90 - degrees(angle), 0);
      const at = (out: number, up: number) =>
        upright(out * Math.cos(angle), middle + up, out * Math.sin(angle));
      site.block(accent, vec3(0.45, high, 0.1), at(1.005 * r, 0), turn);
      site.block(trim, vec3(0.74, 0.13, 0.24), at(r, -high / 2 - 0.05), turn);
      site.block(trim, vec3(0.7, 0.2, 0.2), at(r, high / 2 + 0.08), turn);
    }
  }
  const sill = 0.01 * height;
  site.block(accent, vec3(1, 1.9, 0.12), vec3(0, 0.95 + sill, 1.05 * r));
  for (const side of [-1, 1])
    for (let stone = 0; stone < 4; stone++) {
      const wide = stone % 2 ? 0.2 : 0.28;
      site.shade(trim, stone + side);
      site.block(
        trim,
        vec3(wide, 0.46, 0.3),
        vec3(side * (0.48 + wide / 2), sill + 0.25 + stone * 0.475, 1.05 * r - 0.07),
      );
    }
  trim.shade = 1;
  site.block(trim, vec3(1.7, 0.3, 0.34), vec3(0, sill + 2.05, 1.05 * r - 0.08));

  if (!whole) {
    for (let stone = 0; stone < Math.trunc(6 * ruin + 2); stone++) {
      const [angle, away] = [random.range(0, 2 * Math.PI), random.range(1.2 * r, 2 * r)];
      const seed = Math.trunc(random.unit() * 999);
      const at = vec3(away * Math.cos(angle), 0, away * Math.sin(angle));
      addRock(site, { at, size: vec3(0.6, 0.4, 0.5) }, 0.5, seed);
    }
    return;
  }
  site.place(
    trim,
    cylinderMesh(vec3(2.35 * r, 0.3, 2.35 * r), 0, site.sides(32), site.edge(0.3)),
    upright(0, height + 0.15, 0),
  );
  const merlons = Math.max(8, Math.trunc(4 * r));
  for (let i = 0; i < merlons; i++) {
    const angle = (2 * Math.PI * i) / merlons;
    const at = upright(1.1 * r * Math.cos(angle), height + 0.62, 1.1 * r * Math.sin(angle));
    site.shade(main, 5000 + i);
    site.block(main, vec3(0.5, 0.65, 0.35), at, vec3(0, 90 - degrees(angle), 0));
  }
  main.shade = 1;
  if (roof) addRoof(site, accent, 1.1 * r, height + 0.3, 1.8 * r);
}

/** Courses of slates, each lying on the one below */
function addRoof(site: Site, mesh: MeshBuilder, wide: number, foot: number, high: number): void {
  const rows = site.fine ? 9 : 1;
  const at = (row: number) => ({ r: wide * (1 - row / rows), y: (high * row) / rows });
  for (let row = 0; row < rows; row++) {
    const [low, top] = [at(row), at(row + 1)];
    site.shade(mesh, 6000 + row, 0.3);
    const lip = rows > 1 ? 0.05 : 0;
    const outline = [
      [0, low.y],
      [low.r, low.y],
      [Math.max(0, top.r - lip), top.y],
    ] as const;
    site.place(mesh, latheMesh(edgedProfile(outline), site.sides(32)), vec3(0, foot, 0));
  }
  mesh.shade = 1;
}

/** A round body of mortar with stones in it; a broken one ends in single stones of the last `crown` metres. */
function addRoundWall(site: Site, radiusAt: (y: number) => number, height: number, crown: number): void {
  const { main } = site;
  const body = height - crown;
  const { fine } = site;
  const inset = fine ? proud : 0;
  const knee = radiusAt(0) > radiusAt(body) ? body * 0.14 : 0;
  main.shade = fine ? 0.72 : 1;
  const outline = [
    [0, 0],
    [radiusAt(0) - inset, 0],
    [radiusAt(knee) - inset, knee],
    [radiusAt(body) - inset, body],
    [0, body],
  ] as const;
  site.place(main, latheMesh(edgedProfile(outline), site.sides(32)), vec3());
  main.shade = 1;
  const round = 2 * Math.PI * radiusAt(height);
  let high = 0.5;
  while ((height / high) * (round / (1.7 * high)) > mostStones) high *= 1.1;
  const rows = Math.max(1, Math.round(body / high));
  const around = Math.max(8, Math.round(round / (1.7 * high)));
  const point = (angle: number, y: number, out: number) => {
    const wide = radiusAt(y) + out;
    return vec3(wide * Math.sin(angle), y, wide * Math.cos(angle));
  };
  if (fine)
    for (let row = 0; row < rows; row++)
      for (let stone = 0; stone < around; stone++) {
        const [left, right] = [0.015, 0.985].map(
          (end) => ((stone + end + (row % 2) / 2) / around) * 2 * Math.PI,
        ) as [number, number];
        const [low, top] = [((row + 0.03) * body) / rows, ((row + 0.97) * body) / rows];
        site.shade(main, row * 100 + stone, 0.24);
        const face = [point(left, low, 0), point(right, low, 0), point(right, top, 0), point(left, top, 0)];
        addRelief(main, face, proud);
      }
  if (crown)
    for (let stone = 0; stone < around; stone++) {
      const top = body + crown * site.luck(stone, 7) ** 1.5;
      if (top < body + 0.08) continue;
      const [left, right] = [stone / around, (stone + 1) / around].map((part) => part * 2 * Math.PI) as [
        number,
        number,
      ];
      const thick = 0.3 * radiusAt(body);
      const ring = (y: number) => [
        point(left, y, -thick),
        point(right, y, -thick),
        point(right, y, 0),
        point(left, y, 0),
      ];
      site.shade(main, 9000 + stone);
      site.solid(main, [...ring(body - 0.05), ...ring(top)]);
    }
  main.shade = 1;
}
