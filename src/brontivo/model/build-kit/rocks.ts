import { clamp } from "../../../base/maths.ts";
import { addStone, hewnShape, isPebble, type StonePlace } from "../mesh/hewn.ts";
import { add, vec3 } from "../mesh/vectors.ts";
import type { Structure } from "../records/index.ts";
import type { Site } from "./site.ts";

/** Nobody tells pebbles apart: so many shapes serve for all of them, turned and stretched. */
const pebbleShapes = 20;

export function addRock(site: Site, place: StonePlace, roughness: number, seed: number, square = 0): void {
  const { size } = place;
  site.shade(site.main, seed, 0.16);
  const shape = isPebble(size)
    ? site.once(`pebble ${seed % pebbleShapes}`, () =>
        hewnShape(size, roughness, seed % pebbleShapes, site.detail),
      )
    : hewnShape(size, roughness, seed, site.detail, square);
  addStone(site.main, shape, place, site.detail);
  site.main.shade = 1;
}

export function buildRock(site: Site, { width, height, depth, roughness, seed }: Structure): void {
  addRock(site, { size: vec3(width, height, depth) }, roughness, seed);
}

export function buildBoulder(site: Site, structure: Structure): void {
  const { width, height, depth, roughness, seed, count } = structure;
  buildRock(site, structure);
  for (let i = 1; i < count; i++) {
    const angle = site.random.range(0, 2 * Math.PI);
    const part = site.random.range(0.25, 0.45);
    const at = vec3(0.52 * width * Math.cos(angle), 0, 0.52 * depth * Math.sin(angle));
    const size = vec3(part * width, part * height, part * depth);
    addRock(site, { at, size, turn: site.random.range(0, 360) }, roughness, seed + 31 * i);
  }
}

export function buildPebbles(site: Site, { width, height, depth, roughness, seed, count }: Structure): void {
  const { random } = site;
  for (let i = 0; i < clamp(count, 1, 160); i++) {
    const away = Math.sqrt(random.unit());
    const angle = random.range(0, 2 * Math.PI);
    const wide = random.range(0.08, 0.32) * Math.max(0.3, height / 0.25);
    const size = vec3(wide, wide * random.range(0.45, 0.75), wide * random.range(0.7, 1.1));
    const at = vec3((away * width * Math.cos(angle)) / 2, 0, (away * depth * Math.sin(angle)) / 2);
    addRock(site, { at, size, turn: random.range(0, 360) }, 0.6 * roughness, seed + 7 * i);
  }
}

export function buildCliff(site: Site, { width, height, depth, roughness, seed, count }: Structure): void {
  const { random } = site;
  const slabs = Math.max(3, count);
  for (let i = 0; i < slabs; i++) {
    const along = i / (slabs - 1);
    const x = (along - 0.5) * 0.85 * width + random.range(-0.4, 0.4);
    const high = height * random.range(0.55, 1) * (1 - 0.5 * Math.abs(along - 0.5));
    const long = (width / slabs) * random.range(1.3, 1.9);
    const size = vec3(long, high, depth * random.range(0.7, 1.1));
    const at = vec3(x, 0, random.range(-0.15 * depth, 0.15 * depth));
    addLayers(
      site,
      { at, size, turn: random.range(-20, 20) },
      roughness,
      seed + 17 * i,
      Math.ceil(40 / slabs),
    );
    if (random.unit() <= 0.4) continue;
    const ledge = vec3(x + random.range(-0.5, 0.5), 0.25 * high, 0.2 * depth);
    addRock(
      site,
      { at: ledge, size: vec3(0.8 * long, 0.35 * high, 0.8 * depth) },
      roughness,
      seed + 31 * i,
      1,
    );
  }
}

/** A tall rock in layers, as water and frost leave it */
function addLayers(
  site: Site,
  { at, size, turn }: Required<StonePlace>,
  roughness: number,
  seed: number,
  most: number,
): void {
  const layers = site.coarse ? 1 : clamp(Math.round(size.y / 1.5), 1, Math.min(5, most));
  const high = size.y / (layers * 0.72 + 0.28);
  for (let layer = 0; layer < layers; layer++) {
    const [a, b] = [site.luck(seed, layer), site.luck(seed, layer + 20)];
    const narrow = 1.12 - (0.3 * layer) / layers;
    const wide = vec3(size.x * narrow * (0.8 + 0.2 * a), high, size.z * narrow * (0.8 + 0.2 * b));
    const shift = vec3((a - 0.5) * 0.2 * size.x, layer * 0.72 * high, (b - 0.5) * 0.16 * size.z);
    addRock(
      site,
      { at: add(at, shift), size: wide, turn: turn + (a - b) * 24 },
      roughness,
      seed + layer * 101,
      1,
    );
  }
}
