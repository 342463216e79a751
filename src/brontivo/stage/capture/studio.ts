import { Vector3 } from "three";
import { radians } from "../../../base/maths.ts";
import { libraryFileURL } from "../../../bridge/scene-files.ts";
import type { QualityName } from "../../model/quality.ts";
import { lensFieldOfView, type SceneDocument } from "../../model/records/index.ts";
import { orbitEye } from "../orbit.ts";
import { captureTier, qualityForStep } from "../quality/tiers.ts";
import { Stage } from "../stage.ts";
import type { Eye } from "./capture-request.ts";

/* What pictures and films have in common: a stage in a worker. */

/** Without a graphics card, sharp patterns at flat angles take six times as long. */
export const stageTier = (tier: QualityName): QualityName => (tier === "low" ? "low" : "high");

export const createWorkerStage = (canvas: OffscreenCanvas, tier: QualityName, finished = false): Stage =>
  new Stage({
    canvas,
    tier: stageTier(tier),
    finished,
    assetURL: (name) => new URL(libraryFileURL(`Assets/${name}`), self.location.origin).href,
    changed: () => undefined,
  });

/** Shows the scene in the size and quality of a picture, once all of it is there. */
export async function setUp(
  stage: Stage,
  scene: SceneDocument,
  { width, height, tier, time }: { width: number; height: number; tier: QualityName; time: number },
): Promise<void> {
  stage.setQuality(qualityForStep(captureTier(tier), 0, 1));
  stage.resize(width, height);
  stage.show(stage.evaluate(scene, time));
  await stage.complete();
  // Now that the land is there, people stand on it.
  stage.show(stage.evaluate(scene, time));
}

/** Through a camera just as its lens sees, or from a point of the orbit */
export function aim(shown: Stage, eye: Eye, aspect: number): void {
  const { camera } = shown;
  if ("around" in eye) {
    const box = shown.boundsOf([eye.around]);
    const centre = box.getCenter(new Vector3());
    const half = Math.max(0.05, box.getSize(new Vector3()).length() / 2);
    const distance = (half / Math.sin(radians(14))) * 0.92 * Math.max(1, 0.8 / aspect);
    camera.position.copy(centre).addScaledVector(new Vector3(0.5, 0.3, 0.82).normalize(), distance);
    camera.lookAt(centre);
    camera.fov = 28;
  } else if ("camera" in eye) {
    const { transform, lens } = eye.camera;
    const { position, rotation } = transform;
    camera.position.set(position.x, position.y, position.z);
    camera.rotation.set(radians(rotation.x), radians(rotation.y), 0, "YXZ");
    camera.fov = lensFieldOfView(lens);
  } else {
    camera.position.set(...orbitEye(eye.orbit));
    camera.up.set(0, 1, 0);
    camera.lookAt(...eye.orbit.target);
    camera.fov = eye.field ?? 50;
  }
  camera.aspect = aspect;
  camera.updateProjectionMatrix();
  camera.updateMatrixWorld(true);
}
