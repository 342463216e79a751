import { Group, Mesh } from "three";
import { layers } from "../layers.ts";
import type { Part } from "./shape.ts";
import type { Thing, Workshop } from "./thing.ts";

/** How much of its detail a thing keeps where it is small in the picture */
const farDetail = 0.35;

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
      .map(({ geometry, surface }) => {
        const material = materials.take(surface);
        const mesh = new Mesh(geometry, material);
        if (casts && !material.transparent) mesh.layers.enable(layers.casts);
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
  const near = build(quality.segmentScale);
  let far: ReturnType<typeof build> | null = null;
  return {
    root,
    showFar(isFar) {
      if (near.visible !== isFar) return;
      if (isFar && !far) {
        far = build(farDetail);
        root.updateMatrixWorld(true);
      }
      near.visible = !isFar;
      if (far) far.visible = isFar;
    },
    dispose() {
      near.give();
      far?.give();
    },
  };
}
