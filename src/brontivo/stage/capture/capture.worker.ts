import { Vector3 } from "three";
import { radians } from "../../../base/maths.ts";
import { answerRequests } from "../../../base/worker-pool.ts";
import { libraryFileURL } from "../../../bridge/scene-files.ts";
import { evaluateSceneAnimation } from "../../model/animation/evaluate.ts";
import { lensFieldOfView, type SceneDocument } from "../../model/records/index.ts";
import { orbitEye } from "../orbit.ts";
import { captureTier, qualityForStep } from "../quality/tiers.ts";
import { Stage } from "../stage.ts";
import type { CaptureAnswer, CaptureRequest, Eye } from "./capture-request.ts";
import { withNews } from "./scene-news.ts";

let stage: Stage | null = null;
let scene: SceneDocument | null = null;
let canvas: OffscreenCanvas | null = null;
/** Milliseconds in which pictures and land may still come */
const patience = 5000;

answerRequests(async ({ news, wish }: CaptureRequest): Promise<CaptureAnswer> => {
  scene = withNews(scene, news);
  const { width, height, tier, time, eye, samples, type } = wish;
  canvas ??= new OffscreenCanvas(width, height);
  stage ??= new Stage({
    canvas,
    tier: "high",
    assetURL: (name) => new URL(libraryFileURL(`Assets/${name}`), self.location.origin).href,
    changed: () => undefined,
  });
  stage.setQuality(qualityForStep(captureTier(tier), 0, 1));
  stage.resize(width, height);
  stage.show(evaluateSceneAnimation(scene, time));
  await Promise.race([stage.complete(), new Promise((resolve) => setTimeout(resolve, patience))]);
  aim(stage, eye, width / height);
  stage.drawQuick(time);
  // In pieces: the page draws on the same graphics card.
  for (let drawn = 0; drawn < samples; drawn += 2) {
    stage.refine();
    await new Promise((resolve) => setTimeout(resolve));
  }
  stage.drawMoving(time);
  // The canvas keeps its pixels only until this task is over.
  const picture = canvas.transferToImageBitmap();
  const copy = new OffscreenCanvas(width, height);
  copy.getContext("2d")!.drawImage(picture, 0, 0);
  picture.close();
  return copy.convertToBlob({ type, quality: 0.9 });
});

/** Through a camera just as its lens sees, or from a point of the orbit */
function aim(shown: Stage, eye: Eye, aspect: number): void {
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
