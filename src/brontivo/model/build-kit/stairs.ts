import { clamp } from "../../../base/maths.ts";
import { cylinderMesh } from "../mesh/round-shapes.ts";
import { vec3 } from "../mesh/vectors.ts";
import type { Structure } from "../records/index.ts";
import type { Site } from "./site.ts";

/** Rises from the front to the back */
export function buildStairs(site: Site, { width, height, depth, ruin, railings }: Structure): void {
  const { main, trim, random } = site;
  const steps = clamp(Math.round(height / 0.18), 2, 60);
  const rise = height / steps;
  const tread = depth / steps;
  const front = (step: number) => depth / 2 - tread * (step + 0.5);
  for (let step = 0; step < steps; step++) {
    const top = rise * (step + 1) - (ruin > 0.05 ? random.range(0, 0.6 * rise * ruin) : 0);
    // Two or three stones make a step, and none of their joints lies above another.
    const joint = width * (0.3 + 0.4 * site.luck(step)) - width / 2;
    for (const [stone, [from, to]] of [
      [-width / 2, joint],
      [joint, width / 2],
    ].entries()) {
      site.shade(main, step * 2 + stone);
      site.block(
        main,
        vec3(to! - from!, top - 0.004, tread),
        vec3((from! + to!) / 2, (top - 0.004) / 2, front(step)),
      );
    }
    site.block(trim, vec3(1.01 * width, 0.03, 0.05), vec3(0, top - 0.015, front(step) + tread / 2 - 0.02));
  }
  main.shade = 1;
  if (!railings) return;
  const every = Math.max(1, Math.trunc(steps / 5));
  for (const x of [-(width / 2 - 0.05), width / 2 - 0.05]) {
    for (let post = 0; post <= steps; post += every) {
      const step = Math.min(post, steps - 1);
      const rod = cylinderMesh(vec3(0.05, 0.9, 0.05), 0, site.sides(8));
      site.place(trim, rod, vec3(x, rise * (step + 1) + 0.45, front(step)));
    }
    site.rod(
      trim,
      vec3(x, rise + 0.9, depth / 2 - tread / 2),
      vec3(x, height + 0.9, -depth / 2 + tread / 2),
      0.035,
    );
  }
}

export function buildSpiralStairs(site: Site, { height, radius, turns, railings }: Structure): void {
  const { main, trim } = site;
  const steps = clamp(Math.round(height / 0.2), 6, 90);
  const rise = height / steps;
  const turn = (turns * 2 * Math.PI) / steps;
  const post = cylinderMesh(
    vec3(0.24 * radius, height + 0.2, 0.24 * radius),
    0,
    site.sides(16),
    site.edge(0.2),
  );
  site.place(main, post, vec3(0, (height + 0.2) / 2, 0));
  const thick = 0.06 + 0.35 * rise;
  for (let step = 0; step < steps; step++) {
    const angle = step * turn;
    const top = rise * (step + 1) - 0.2 * rise + thick / 2;
    // A wedge from the post outwards, as wide at its end as the next step needs it
    const corner = (r: number, side: number, y: number) => {
      const at = angle + side * Math.min(0.575 * turn, 0.6);
      return vec3(r * Math.cos(at), y, r * Math.sin(at));
    };
    const ring = (y: number) => [
      corner(0.09 * radius, 1, y),
      corner(0.09 * radius, -1, y),
      corner(0.99 * radius, -1, y),
      corner(0.99 * radius, 1, y),
    ];
    site.shade(main, step);
    site.solid(
      main,
      [...ring(top - thick), ...ring(top)].map((point) => point),
      site.edge(thick),
    );
  }
  main.shade = 1;
  if (!railings) return;
  const rail = (step: number) =>
    vec3(0.98 * radius * Math.cos(step * turn), rise * step + 0.95, 0.98 * radius * Math.sin(step * turn));
  for (let step = 0; step <= steps; step++) {
    const here = rail(step);
    if (step > 0) site.rod(trim, rail(step - 1), here, 0.03);
    if (step % 3 === 0)
      site.place(trim, cylinderMesh(vec3(0.04, 0.9, 0.04), 0, 6), vec3(here.x, here.y - 0.45, here.z));
  }
}
