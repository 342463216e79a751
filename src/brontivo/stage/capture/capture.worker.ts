import { Vector3 } from "three";
import { radians } from "../../../base/maths.ts";
import { answerRequests } from "../../../base/worker-pool.ts";
import { libraryFileURL } from "../../../bridge/scene-files.ts";
import type { QualityName } from "../../model/quality.ts";
import { lensFieldOfView, type SceneDocument } from "../../model/records/index.ts";
import { orbitEye } from "../orbit.ts";
import { captureTier, qualityForStep } from "../quality/tiers.ts";
import { Stage } from "../stage.ts";
import type { CaptureAnswer, CaptureRequest, CaptureWish, Eye } from "./capture-request.ts";
import { withNews } from "./scene-news.ts";

interface Studio {
  readonly canvas: OffscreenCanvas;
  readonly stage: Stage;
  readonly tier: QualityName;
}

let studio: Studio | null = null;
let scene: SceneDocument | null = null;

/** Milliseconds in which pictures and land may still come */
const patience = 5000;

answerRequests(async ({ news, wish }: CaptureRequest): Promise<CaptureAnswer> => {
  scene = withNews(scene, news);
  const picture = (await photograph(scene, wish)) ?? (await photograph(scene, wish));
  if (!picture) throw new Error("The graphics card stopped before the picture was done. Try it again.");
  return picture;
});

/** Without a graphics card, sharp patterns at flat angles take six times as long. */
const stageTier = (tier: QualityName): QualityName => (tier === "low" ? "low" : "high");

function openStudio({ width, height, tier }: CaptureWish): Studio {
  const canvas = new OffscreenCanvas(width, height);
  const stage = new Stage({
    canvas,
    tier: stageTier(tier),
    assetURL: (name) => new URL(libraryFileURL(`Assets/${name}`), self.location.origin).href,
    changed: () => undefined,
  });
  return { canvas, stage, tier: stageTier(tier) };
}

/** Null when the graphics card was lost meanwhile; the next try gets a new one. */
async function photograph(shown: SceneDocument, wish: CaptureWish): Promise<Blob | null> {
  if (studio && studio.tier !== stageTier(wish.tier)) {
    studio.stage.dispose();
    studio = null;
  }
  studio ??= openStudio(wish);
  const { canvas, stage } = studio;
  const { width, height, tier, time, eye, samples, type } = wish;
  const card = stage.renderer.getContext();
  stage.setQuality(qualityForStep(captureTier(tier), 0, 1));
  stage.resize(width, height);
  stage.show(stage.evaluate(shown, time));
  await Promise.race([stage.complete(), new Promise((resolve) => setTimeout(resolve, patience))]);
  // Now that the land is there, people stand on it.
  stage.show(stage.evaluate(shown, time));
  aim(stage, eye, width / height);
  stage.drawQuick(time);
  const pixel = new Uint8Array(4);
  for (let drawn = 0; drawn < samples && !card.isContextLost(); drawn += 2) {
    stage.refine();
    // The page draws on the same card. Work that piles up there would keep it waiting, until the system takes the
    // card for dead: reading a pixel waits until all is drawn.
    stage.renderer.setRenderTarget(null);
    card.readPixels(0, 0, 1, 1, card.RGBA, card.UNSIGNED_BYTE, pixel);
    await new Promise((resolve) => setTimeout(resolve));
  }
  stage.drawMoving(time);
  if (card.isContextLost()) {
    studio = null;
    return null;
  }
  // The canvas keeps its pixels only until this task is over.
  const picture = canvas.transferToImageBitmap();
  const copy = new OffscreenCanvas(width, height);
  copy.getContext("2d")!.drawImage(picture, 0, 0);
  picture.close();
  return copy.convertToBlob({ type, quality: 0.9 });
}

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
