/*
 * Puts new objects, a light or a camera at the end of a scene's lists. Each function copies the
 * list, leaves the given scene as it was and passes the result through touchScene. Lights and
 * cameras are made here, so their ids are returned with the scene.
 */
import { vec3 } from "../mesh/vectors.ts";
import {
  defaultCamera,
  defaultLight,
  type LightKind,
  lightKindOptions,
  optionLabel,
  type SceneDocument,
  type SceneObject,
  type SceneTransform,
  type Vector,
} from "../records/index.ts";
import { touchScene } from "./touch.ts";

/**
 * With nothing to add, the very same scene comes back, untouched.
 */
export const addSceneObjects = (scene: SceneDocument, objects: readonly SceneObject[]): SceneDocument =>
  objects.length ? touchScene({ ...scene, objects: [...scene.objects, ...objects] }) : scene;

/** Above a point of the ground: a sun high up, a lamp over the heads */
export function addSceneLight(
  scene: SceneDocument,
  kind: LightKind,
  ground: Vector,
): { readonly scene: SceneDocument; readonly id: string } {
  // Counted within its kind: beside two suns and one lamp, the next lamp is number 2.
  const number = scene.lights.filter((light) => light.kind === kind).length + 1;
  const light = {
    ...defaultLight(`${optionLabel(lightKindOptions, kind)} ${number}`, kind),
    ...(kind === "spotlight" ? { brightness: 0.8, coneAngle: 40 } : {}),
    transform: {
      position: vec3(ground.x, kind === "sun" ? 8 : ground.y + 2.4, ground.z),
      rotation: vec3(kind === "lamp" ? 0 : -55, 30, 0),
      scale: vec3(1, 1, 1),
    },
  };
  return { scene: touchScene({ ...scene, lights: [...scene.lights, light] }), id: light.id };
}

/** The first camera is the shot camera. */
export function addSceneCamera(
  scene: SceneDocument,
  transform: SceneTransform,
): { readonly scene: SceneDocument; readonly id: string } {
  // The given transform comes last and so replaces the default one.
  const camera = { ...defaultCamera(`Camera ${scene.cameras.length + 1}`), transform };
  // A camera that is already active stays so; only a scene without one takes the new camera.
  const activeCameraID = scene.activeCameraID ?? camera.id;
  return {
    scene: touchScene({ ...scene, cameras: [...scene.cameras, camera], activeCameraID }),
    id: camera.id,
  };
}
