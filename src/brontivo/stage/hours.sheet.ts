/*
 * Draws the same five blocks and one lamp at six hours between morning and night, to show how the
 * light changes. Each sample builds its own stage, refines the picture until no step is left,
 * copies it to the given canvas and frees the stage.
 */
import type { Sample } from "../../../tests/sheet/sample.ts";
import {
  lightRecord,
  type SceneDocument,
  sceneObjectRecord,
  sceneRecord,
  vec3,
} from "../model/records/index.ts";
import { Stage } from "./stage.ts";

/**
 * Scale is the wished size divided by 0.6: a height of 1.7 becomes about 2.83.
 */
const block = (x: number, z: number, w: number, h: number, d: number) =>
  sceneObjectRecord.make({
    name: "Block",
    assetID: "none",
    category: "prop",
    transform: { position: vec3(x, 0, z), rotation: vec3(), scale: vec3(w / 0.6, h / 0.6, d / 0.6) },
  });

const scene = (timeOfDay: number): SceneDocument => {
  const made = sceneRecord.make();
  return {
    ...made,
    environment: { ...made.environment, timeOfDay },
    objects: [
      block(0, 0, 1, 1.7, 0.6),
      block(2, -2, 2, 3, 2),
      block(-3, -1, 1, 1, 1),
      block(-6, -14, 3, 8, 3),
      block(9, -30, 5, 12, 5),
    ],
    lights: [
      lightRecord.make({
        kind: "lamp",
        transform: { position: vec3(0.9, 1.6, 0.4), rotation: vec3(), scale: vec3(1, 1, 1) },
      }),
    ],
  };
};

const samples: Sample[] = [9, 14, 17.6, 18.4, 19.5, 23].map((hour) => ({
  name: `${hour} h`,
  width: 760,
  height: 430,
  async draw(canvas) {
    const stage = new Stage({
      canvas: new OffscreenCanvas(4, 4),
      tier: "low",
      assetURL: () => "",
      changed: () => {},
    });
    // Same numbers as `width` and `height` above, since the copy below isn't scaled.
    stage.resize(760, 430);
    stage.show(scene(hour));
    stage.camera.position.set(-2, 1.7, 8);
    stage.camera.lookAt(0, 1.4, 0);
    const start = performance.now();
    stage.drawQuick(0);
    // The condition does the work: the loop ends at the first call that returns something falsy.
    while (stage.refine());
    stage.drawMoving(0);
    // Copied without waiting after the last drawing, as a WebGL canvas may lose its picture once
    // the task ends.
    canvas.getContext("2d")!.drawImage(stage.renderer.domElement, 0, 0);
    console.error(hour, Math.round(performance.now() - start), "ms");
    stage.dispose();
  },
}));
export default samples;
