import { clamp } from "../../../base/maths.ts";
import type { MeshBuilder } from "../mesh/mesh-builder.ts";
import { vec3 } from "../mesh/vectors.ts";
import type { Structure } from "../records/index.ts";
import { addVault, archRise } from "./arches.ts";
import type { Site } from "./site.ts";

const deck = 0.45;

export function buildBridge(site: Site, { width, height, depth, archShape, railings }: Structure): void {
  const { main, trim } = site;
  const thick = Math.min(deck, height);
  addRow(site, main, { width, high: thick, deep: depth, y: height - thick, z: 0 }, 1.1, 1);
  const under = height - thick;
  const arched = archShape !== "flat";
  const arch = Math.min(height - 0.75, 0.36 * width);
  if (arched && arch > 0.05) {
    const span = 0.72 * width;
    const rise = archRise(span, archShape);
    const stretch = arch / Math.max(0.01, rise);
    const top = rise + 0.4;
    const at = vec3(0, under - top * stretch, 0);
    addVault(site, main, { span, shape: archShape, side: 0.4, depth: 0.9 * depth, top, at, stretch });
    const foot = (width - span) / 2;
    for (const way of [-1, 1]) {
      const courses = site.coarse ? 1 : Math.max(1, Math.round(under / 0.5));
      for (let course = 0; course < courses; course++) {
        site.shade(main, course + (way > 0 ? 100 : 200));
        const size = vec3(
          foot * (course % 2 ? 0.995 : 1),
          under / courses,
          depth * (course % 2 ? 0.9 : 0.91),
        );
        site.block(main, size, vec3(way * (span / 2 + foot / 2), ((course + 0.5) * under) / courses, 0));
      }
    }
  } else if (!arched && under > 0.05) {
    const piers = Math.max(2, Math.trunc(width / 4));
    for (let i = 0; i <= piers; i++) {
      site.shade(main, 300 + i);
      // The outer two stand under the ends of the deck, not beyond them.
      const x = clamp(-width / 2 + (width * i) / piers, -width / 2 + 0.3, width / 2 - 0.3);
      site.block(main, vec3(0.6, under, 0.8 * depth), vec3(x, under / 2, 0));
    }
  }
  main.shade = 1;
  if (!railings) return;
  for (const way of [-1, 1]) {
    const z = way * (depth / 2 - 0.12);
    addRow(site, trim, { width, high: 0.76, deep: 0.2, y: height, z }, 0.9, 400 + way * 50);
    addRow(site, trim, { width, high: 0.14, deep: 0.24, y: height + 0.76, z }, 1.5, 600 + way * 50);
  }
}

interface Row {
  readonly width: number;
  readonly high: number;
  readonly deep: number;
  /** The foot of the row */
  readonly y: number;
  readonly z: number;
}

/** A beam of stones side by side */
function addRow(site: Site, mesh: MeshBuilder, row: Row, long: number, first: number): void {
  const count = site.coarse ? 1 : clamp(Math.round(row.width / long), 1, 60);
  for (let i = 0; i < count; i++) {
    site.shade(mesh, first + i, 0.14);
    const x = ((i + 0.5) / count - 0.5) * row.width;
    site.block(mesh, vec3(row.width / count, row.high, row.deep), vec3(x, row.y + row.high / 2, row.z));
  }
  mesh.shade = 1;
}
