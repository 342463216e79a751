/*
 * Raises one wall out of solid pieces: courses of blocks, a plain slab, or upright strips with
 * sloping tops when it is broken, and then a trim along the foot. Style and ruin choose the way,
 * and a function from x to height tells the courses where the broken edge runs. Battlements below
 * half ruin also get a coping and merlons. Shade is state on the shared materials, so code that
 * changes it sets it back to 1.
 */
import { clamp } from "../../../base/maths.ts";
import { vec3 } from "../mesh/vectors.ts";
import type { Structure } from "../records/index.ts";
import type { Site } from "./site.ts";

/** More would take longer than a frame. */
const mostBlocks = 500;

/** Parts of a broken wall that end at heights of their own */
const strips = 12;

export function buildWall(site: Site, structure: Structure): void {
  const { width, height, depth, wallStyle, ruin } = structure;
  const { main, trim, random } = site;
  const broken = ruin > 0.05;
  // Both ends keep the full height and the edge sags between them. It is lowest where the sine is
  // 1, about 0.38 of the way along: at ruin 1 that leaves 1 - 0.8 * 0.55 = 0.56 of the height.
  const lineAt = (x: number) =>
    broken
      ? height * (1 - Math.max(0, Math.sin(1.3 * Math.PI * (x / width + 0.5)) - 0.2) * 0.55 * ruin)
      : height;

  if (wallStyle === "blocks") addCourses(site, structure, lineAt, () => random.range(-0.012, 0.012));
  else {
    const tops = broken
      ? Array.from(
          { length: strips },
          (_, i) => lineAt(-width / 2 + (width * (i + 0.5)) / strips) - random.range(0, 0.15 * height * ruin),
        )
      : [];
    // An intact wall has no tops, so every lookup falls back to the full height.
    const topAt = (x: number) => tops[Math.floor((x / width + 0.5) * strips)] ?? height;
    if (wallStyle === "battlement" && !site.coarse)
      addCourses(site, structure, topAt, (stone) => (site.luck(stone, 3) - 0.5) * 0.02, 0.5);
    else if (broken) addBrokenSlab(site, structure, tops);
    else site.block(main, vec3(width, height, depth), vec3(0, height / 2, 0));
  }

  site.block(trim, vec3(width + 0.1, 0.12, depth + 0.12), vec3(0, 0.06, 0));
  if (wallStyle !== "battlement" || ruin >= 0.5) return;
  site.block(trim, vec3(width + 0.1, 0.16, depth + 0.16), vec3(0, height + 0.08, 0));
  // The first merlon is flush with the left end, and 0.001 keeps a last one that rounding would
  // drop. Width 3 gives centres at -1.225, -0.225 and 0.775.
  for (let x = -width / 2 + 0.275; x <= width / 2 - 0.275 + 0.001; x += 1) {
    if (random.unit() <= ruin) continue;
    site.shade(main, Math.round(x * 10));
    site.block(main, vec3(0.55, 0.7, depth), vec3(x, height + 0.51, 0));
  }
  main.shade = 1;
}

/** Broken plaster ends in slopes, each its own way. */
function addBrokenSlab(site: Site, { width, height, depth }: Structure, tops: readonly number[]): void {
  const wide = width / strips;
  for (const [i, top] of tops.entries()) {
    const slope = (site.luck(i) - 0.5) * 0.9 * Math.min(wide, 0.3 * top);
    const [left, right] = [Math.min(height, top - slope), Math.min(height, top + slope)];
    const x = -width / 2 + wide * (i + 0.5);
    const corner = (way: number, y: number, z: number) => vec3(x + (way * wide) / 2, y, (z * depth) / 2);
    const ring = (low: number, high: number) => [
      corner(-1, low, -1),
      corner(1, high, -1),
      corner(1, high, 1),
      corner(-1, low, 1),
    ];
    site.solid(site.main, [...ring(0, 0), ...ring(left, right)], 0);
  }
}

/** Courses of blocks, each half a block further; behind them mortar fills the joints as far as blocks stand. */
function addCourses(
  site: Site,
  { width, height, depth, ruin }: Structure,
  lineAt: (x: number) => number,
  proudOf: (stone: number) => number,
  usual = 0.35,
): void {
  const { main, trim } = site;
  const blocksAt = (high: number) => Math.round(height / high) * Math.ceil(width / (2.1 * high) + 0.5);
  let high = clamp(height / Math.max(1, Math.round(height / usual)), 0.2, 0.6);
  // While the estimate is over the limit, courses get fewer and taller: ten become round(10 /
  // 1.08) - 1 = 8.
  while (blocksAt(high) > mostBlocks) high = height / Math.max(1, Math.round(height / (high * 1.08)) - 1);
  const courses = Math.max(1, Math.round(height / high));
  // Whole courses must fill the height exactly: 2.6 at the usual 0.35 gives 7 courses of about
  // 0.371.
  high = height / courses;
  const long = 2.1 * high;
  const joint = 0.018;
  for (let course = 0; course < courses; course++) {
    const y = course * high;
    let run: { from: number; to: number } | undefined;
    const fillRun = () => {
      if (run) addMortar(site, run.from, run.to, y, high, depth);
      run = undefined;
    };
    for (let x = -width / 2 - (course % 2 ? long / 2 : 0), stone = 0; x < width / 2; x += long, stone++) {
      const [from, to] = [Math.max(-width / 2, x), Math.min(width / 2, x + long)];
      if (to - from <= 0.05) continue;
      const middle = (from + to) / 2;
      // The mortar run must end before the gap, or it would bridge it.
      if (ruin > 0.05 && y + high > lineAt(middle)) {
        fillRun();
        continue;
      }
      const number = course * 100 + stone;
      const proud = proudOf(number);
      site.shade(main, number);
      // Moving the block by its extra depth pushes the front out by 1.5 times proud and draws the
      // back in by half of it.
      site.block(
        main,
        vec3(to - from - joint, high - joint, depth + proud),
        vec3(middle, y + high / 2, proud),
      );
      run = { from: run?.from ?? from, to };
    }
    fillRun();
  }
  main.shade = trim.shade = 1;
}

function addMortar(site: Site, from: number, to: number, y: number, high: number, depth: number): void {
  // Mortar dips 0.03 into the course below, but not under the ground.
  const [low, top] = [Math.max(0, y - 0.03), y + high - 0.03];
  site.trim.shade = 0.72;
  site.block(
    site.trim,
    vec3(to - from - 0.04, top - low, 0.9 * depth),
    vec3((from + to) / 2, (low + top) / 2, 0),
  );
  site.trim.shade = 1;
}
