/*
 * Turns a scene and a camera into a sample with a name, a size and a draw method, and offers props
 * and a ready clearing to fill such scenes. Draws of one quality tier share one Stage, so each
 * sets size, scene and camera again before its frames. As draw waits in the middle for the stage
 * to complete, two draws of a tier have to run one after the other, or the second would change the
 * scene under the first.
 */
import type { QualityName } from "../../model/quality.ts";
import {
  lightRecord,
  newScene,
  type SceneDocument,
  type SceneEnvironment,
  type SceneLight,
  type SceneObject,
  sceneObjectRecord,
  vec3,
} from "../../model/records/index.ts";
import { Stage } from "../stage.ts";

/** A model of the studio, by the end of its asset id */
export const thing = (key: string, x: number, z: number, turn = 0, y = 0, size = 1): SceneObject =>
  sceneObjectRecord.make({
    name: key,
    assetID: `bv.starter.${key}`,
    category: "prop",
    transform: { position: vec3(x, y, z), rotation: vec3(0, turn, 0), scale: vec3(size, size, size) },
  });

/**
 * The patch comes last, so a transform in it replaces the whole position given by x, y and z.
 */
export const lamp = (x: number, y: number, z: number, patch: Partial<SceneLight> = {}): SceneLight =>
  lightRecord.make({
    kind: "lamp",
    transform: { position: vec3(x, y, z), rotation: vec3(), scale: vec3(1, 1, 1) },
    ...patch,
  });

/** A table in a clearing, somebody's lantern on it, trees behind and far */
export function clearing(environment: Partial<SceneEnvironment> = {}): SceneDocument {
  const made = newScene("Clearing");
  const trees = Array.from({ length: 26 }, (_, i) => {
    // Spreads the trees without random numbers, so the clearing is the same each time. Tree 1
    // stands 13.9 metres back and, with a side of 0.06, about 1.6 to the right. As the side is
    // multiplied by the distance, the wood widens away from the viewer.
    const far = 7 + (i % 5) * 6 + i * 0.9;
    const side = ((i * 7.3) % 13) / 13 - 0.5;
    // Every third tree, from the first on, is an oak, and sizes run from 1.5 to about 2.36.
    return thing(i % 3 ? "pine" : "oak", side * far * 1.9, -far, i * 77, 0, 1.5 + ((i * 5) % 7) / 7);
  });
  // What the caller passes is spread last and wins over the grass set here. Lantern, mug and book
  // are raised by 0.75 to stand on the table, and the lamp hangs just above the lantern.
  return {
    ...made,
    environment: { ...made.environment, ground: "grass", groundHex: "5E7F3E", ...environment },
    objects: [
      thing("table", 0, 0, 12),
      thing("chair", -0.2, 0.9, 170),
      thing("chair", 1.4, -0.3, 250),
      thing("lantern", 0.35, 0.1, 0, 0.75),
      thing("mug", -0.3, 0.15, 40, 0.75),
      thing("book", -0.05, -0.2, 24, 0.75),
      thing("barrel", -2.2, -1.1),
      thing("crate", -2.9, -0.3, 20),
      thing("low-wall", 3, -2.5),
      thing("archway", 3.6, -4, -24),
      thing("boulder", -4.4, -3.2, 30),
      thing("stump", -1.2, 1.9),
      ...trees,
    ],
    lights: [lamp(0.35, 1.0, 0.12, { brightness: 0.35, reach: 4 })],
  };
}

export interface Shot {
  readonly scene: SceneDocument;
  readonly eye?: readonly [number, number, number];
  readonly target?: readonly [number, number, number];
  /** Vertical, in degrees */
  readonly field?: number;
  readonly tier?: QualityName;
  readonly time?: number;
  /** Only the quick frame, as it shows while something moves */
  readonly quick?: boolean;
  /** Frames that are averaged; all of them when absent */
  readonly samples?: number;
  readonly width?: number;
  readonly height?: number;
}

/**
 * Stages stay here for as long as the page lives, one for each tier that was asked for.
 */
const stages = new Map<QualityName, Stage>();

/** One stage for all shots of a tier: what one scene leaves behind would show in the next. */
function stageFor(tier: QualityName): Stage {
  const known = stages.get(tier);
  if (known) return known;
  // The size is only a start, as each draw resizes the stage before it shows a scene.
  const canvas = new OffscreenCanvas(4, 4);
  const stage = new Stage({ canvas, tier, assetURL: () => "", changed: () => {} });
  stages.set(tier, stage);
  return stage;
}

export const shot = (name: string, { width = 760, height = 430, ...wish }: Shot) => ({
  name,
  width,
  height,
  async draw(canvas: HTMLCanvasElement) {
    const {
      scene,
      eye = [-2.6, 1.75, 6.2],
      target = [0.2, 1.25, 0],
      field = 42,
      tier = "low",
      time = 0,
      quick,
      samples = 32,
    } = wish;
    const stage = stageFor(tier);
    stage.resize(width, height);
    stage.show(scene);
    await stage.complete();
    stage.camera.position.set(...eye);
    stage.camera.fov = field;
    stage.camera.lookAt(...target);
    stage.drawQuick(time);
    // Each refine counts as two frames: 32 samples make 16 calls, and an odd 5 makes 3.
    if (!quick) for (let drawn = 0; drawn < samples; drawn += 2) stage.refine();
    stage.drawMoving(time);
    // Copied straight after the last frame, without waiting in between, because a WebGL canvas may
    // lose its content once control goes back to the browser.
    canvas.getContext("2d")!.drawImage(stage.renderer.domElement, 0, 0);
  },
});
