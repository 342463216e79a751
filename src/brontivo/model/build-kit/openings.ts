import { boxMesh } from "../mesh/solids.ts";
import { vec3 } from "../mesh/vectors.ts";
import type { Structure } from "../records/index.ts";
import { addVault, archRise } from "./arches.ts";
import { addColumn } from "./columns.ts";
import { Site } from "./site.ts";

export function buildArch(site: Site, { width, height, depth, archShape, ruin }: Structure): void {
  const { main, trim, accent } = site;
  const side = Math.max(0.2, 0.7 * depth);
  const rise = archRise(width, archShape);
  const pier = Math.max(0.4, height - rise - side);
  for (const way of [-1, 1]) {
    const x = way * (width / 2 + side / 2);
    const stones = site.coarse ? 1 : Math.max(1, Math.round(pier / 0.42));
    for (let i = 0; i < stones; i++) {
      site.shade(main, i + (way > 0 ? 50 : 0));
      const narrow = i % 2 ? 0.985 : 1;
      const y = ((i + 0.5) * pier) / stones;
      site.block(main, vec3(side * narrow, pier / stones, depth * narrow), vec3(x, y, 0));
    }
    main.shade = 1;
    site.block(trim, vec3(1.25 * side, 0.12, 1.1 * depth), vec3(x, pier + 0.06, 0));
    site.block(trim, vec3(1.3 * side, 0.16, 1.12 * depth), vec3(x, 0.08, 0));
  }
  const at = vec3(0, pier + 0.12, 0);
  const gap = ruin > 0.05 ? 0.22 * width * ruin : 0;
  addVault(site, main, { span: width, shape: archShape, side, depth, top: rise + side, at, gap });
  if (archShape === "flat" || ruin >= 0.05) return;
  const keystone = (y: number, wide: number) =>
    [-1, 1, 1, -1].map((x, i) =>
      vec3(x * wide * side, at.y + rise + y * side, (i < 2 ? -0.53 : 0.53) * depth),
    );
  site.solid(accent, [...keystone(-0.1, 0.17), ...keystone(0.9, 0.225)], site.edge(side));
}

export function buildColonnade(site: Site, structure: Structure): void {
  const { width, height, depth, radius, columnStyle, ruin } = structure;
  const { main, trim, accent, random } = site;
  const count = Math.max(2, structure.count);
  const spacing = width / (count - 1);
  const beam = Math.max(0.25, 0.1 * height);
  const top = height - beam;
  const placeOf = (column: number) => -width / 2 + column * spacing;
  const carrying: number[] = [];
  // All whole columns are one and the same.
  const whole = new Site(structure.seed, site.detail);
  addColumn(whole, { at: vec3(), height: top, radius, style: columnStyle, ruin: 0 });
  for (let i = 0; i < count; i++) {
    const x = placeOf(i);
    const broken = ruin > 0.05 && random.unit() < ruin;
    if (broken) addColumn(site, { at: vec3(x), height: top, radius, style: columnStyle, ruin });
    else {
      carrying.push(x);
      site.place(main, whole.main, vec3(x));
      site.place(trim, whole.trim, vec3(x));
    }
    // An arch needs a whole column at either end.
    if (!broken && carrying.at(-2) === placeOf(i - 1)) addBay(site, structure, x - spacing / 2, spacing, top);
  }

  const length = width + 3.4 * radius;
  if (ruin < 0.35) {
    // Beams meet above the columns, where something carries them.
    for (let bay = 0; bay < count - 1; bay++) {
      const from = bay === 0 ? -length / 2 : -width / 2 + bay * spacing;
      const to = bay === count - 2 ? length / 2 : -width / 2 + (bay + 1) * spacing;
      site.shade(trim, bay, 0.1);
      site.block(trim, vec3(to - from, 0.6 * beam, depth), vec3((from + to) / 2, top + 0.3 * beam, 0));
      site.shade(main, bay, 0.1);
      const [left, right] = [from * 1.02, to * 1.02].map((end) =>
        Math.abs(end) > width / 2 ? end : end / 1.02,
      );
      site.block(
        main,
        vec3(right! - left!, 0.4 * beam, 1.08 * depth),
        vec3((left! + right!) / 2, top + 0.8 * beam, 0),
      );
    }
    trim.shade = main.shade = 1;
    if (site.fine) addTeeth(site, length, top + 0.53 * beam, depth, 0.13 * beam);
  } else
    for (let x = -length / 2; x < length / 2; ) {
      const piece = random.range(0.6 * spacing, 1.4 * spacing);
      const held =
        random.unit() > 0.7 * ruin ? carrying.filter((column) => column > x && column < x + piece) : [];
      if (held.length) {
        // What no column carries has fallen: beyond the last one a stump is left.
        const from = Math.max(x, -length / 2, held[0]! - 0.4 * spacing);
        const to = Math.min(x + 0.96 * piece, length / 2, held.at(-1)! + 0.4 * spacing);
        site.block(trim, vec3(to - from, 0.6 * beam, depth), vec3((from + to) / 2, top + 0.3 * beam, 0));
      }
      x += piece;
    }
  site.block(accent, vec3(length + 0.6, 0.08, depth + 1.2), vec3(0, 0.04, 0));
}

function addBay(site: Site, structure: Structure, x: number, spacing: number, top: number): void {
  const { radius, archShape, seed } = structure;
  const span = spacing - 3 * radius;
  const rise = archRise(span, archShape);
  const [side, depth] = [0.9 * radius, 2.4 * radius];
  const foot = top - rise - side;
  if (archShape === "flat" || span <= 0.3 || foot <= 0.5) return;
  const vault = site.once("vault", () => {
    const one = new Site(seed, site.detail);
    addVault(one, one.main, { span, shape: archShape, side, depth, top: rise + side, at: vec3() });
    return one.main;
  });
  site.place(site.main, vault, vec3(x, foot, 0));
}

/** A row of small blocks under a cornice, in front and at the back */
function addTeeth(site: Site, length: number, y: number, depth: number, size: number): void {
  const count = Math.min(60, Math.floor(length / (2.2 * size)));
  for (let i = 0; i < count; i++) {
    const x = ((i + 0.5) / count - 0.5) * length;
    site.place(site.trim, boxMesh(vec3(size, size, 1.06 * depth)), vec3(x, y, 0));
  }
}
