import { lightRecord, newScene, type SceneObject, vec3 } from "../../model/records/index.ts";
import { shot } from "./sample-scene.ts";

/** From the front left, warm and soft */
const sun = lightRecord.make({
  kind: "sun",
  colorHex: "FFE6C6",
  brightness: 0.8,
  transform: { position: vec3(-3, 6, 4), rotation: vec3(-48, -38, 0), scale: vec3(1, 1, 1) },
});

export interface LineUp {
  /** Between two of them, in metres */
  readonly apart: number;
  /** Of the tallest, in metres */
  readonly tall: number;
  /** Degrees that all of them are turned by */
  readonly turn?: number;
  /** Only from this height on, for faces */
  readonly from?: number;
  readonly width?: number;
  readonly height?: number;
}

/** Vertical, in degrees: from afar, so that all are seen from the same side */
const field = 22;

/** Some things side by side on a dark stage */
export function lineUp(name: string, objects: readonly SceneObject[], way: LineUp) {
  const { apart, tall, turn = 0, from = -0.06 * way.tall, width = 1560, height = 330 } = way;
  const made = newScene();
  const placed = objects.map((object, index) => ({
    ...object,
    transform: {
      ...object.transform,
      position: vec3((index - (objects.length - 1) / 2) * apart, 0, 0),
      rotation: vec3(0, turn + (object.transform.rotation.y || 0), 0),
    },
  }));
  const scene = {
    ...made,
    environment: {
      ...made.environment,
      groundHex: "4A443F",
      timeOfDay: 15,
      vignette: 0,
      fog: 0,
    },
    objects: placed,
    lights: [sun],
  };
  const middle = (from + tall * 1.06) / 2;
  const away =
    Math.max((tall * 1.06 - from) / 2, (objects.length * apart * height) / width / 2) /
    Math.tan((field / 2 / 180) * Math.PI);
  return shot(name, {
    scene,
    eye: [0, middle + away * 0.1, away],
    target: [0, middle, 0],
    field,
    width,
    height,
    samples: 6,
    tier: "low",
  });
}
