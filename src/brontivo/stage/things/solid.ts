import { Group, Mesh } from "three";
import { layers } from "../layers.ts";
import { castByOutside } from "../light/sun-shadow.ts";
import type { Part } from "./shape.ts";
import type { Thing, Workshop } from "./thing.ts";

/** How much of its detail a thing keeps where its radius is below so many pixels */
const sizes = [
  { below: 14, detail: 0.05 },
  { below: 44, detail: 0.15 },
  { below: 110, detail: 0.35 },
] as const;

/**
 * A thing of solid parts that only stands where it is put; equal keys share their shapes. `make` is told how much
 * detail is wanted.
 */
export function solidThing(
  { shapes, materials, quality }: Workshop,
  name: string,
  make: (detail: number) => readonly Part[],
  casts = true,
): Thing {
  const root = new Group();
  const build = (detail: number): Group & { give(): void } => {
    const key = `${name} ${detail} ${quality.physical}`;
    const group = new Group();
    const taken = shapes
      .take(key, () => make(detail))
      .map(({ geometry, surface, closed }) => {
        const material = materials.take(surface, closed);
        const mesh = new Mesh(geometry, material);
        if (casts && !material.transparent) mesh.layers.enable(layers.casts);
        if (closed) castByOutside(mesh);
        group.add(mesh);
        return material;
      });
    root.add(group);
    const give = () => {
      shapes.release(key);
      for (const material of taken) materials.release(material);
    };
    return Object.assign(group, { give });
  };
  const made = new Map<number, ReturnType<typeof build>>();
  let shown = 0;
  const show = (detail: number): boolean => {
    if (shown === detail) return false;
    shown = detail;
    if (!made.has(detail)) {
      made.set(detail, build(detail));
      root.updateMatrixWorld(true);
    }
    for (const [its, group] of made) group.visible = its === detail;
    return true;
  };
  show(quality.segmentScale);
  return {
    root,
    showFor: (pixels) => show(sizes.find(({ below }) => pixels < below)?.detail ?? quality.segmentScale),
    dispose() {
      for (const group of made.values()) group.give();
    },
  };
}
