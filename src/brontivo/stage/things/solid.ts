import { Group, Mesh } from "three";
import { layers } from "../layers.ts";
import type { Part } from "./shape.ts";
import type { Thing, Workshop } from "./thing.ts";

/** A thing of solid parts that only stands where it is put; equal keys share their shapes. */
export function solidThing(
  { shapes, materials }: Workshop,
  key: string,
  make: () => readonly Part[],
  casts = true,
): Thing {
  const root = new Group();
  const taken = shapes.take(key, make).map(({ geometry, surface }) => {
    const material = materials.take(surface);
    const mesh = new Mesh(geometry, material);
    if (casts && !material.transparent) mesh.layers.enable(layers.casts);
    root.add(mesh);
    return material;
  });
  return {
    root,
    dispose() {
      shapes.release(key);
      for (const material of taken) materials.release(material);
    },
  };
}
