/*
 * Draws single pictures of a scene in a worker. Each request first brings the kept scene up to
 * date, and one with a wish then has it drawn, refined and encoded. Scene and studio outlive a
 * request: later news build on the scene, and the stage is opened anew only for another tier or
 * after its graphics card was lost.
 */
import { untilDrawn } from "../../../base/graphics-card.ts";
import { answerRequests } from "../../../base/worker-pool.ts";
import type { QualityName } from "../../model/quality.ts";
import type { SceneDocument } from "../../model/records/index.ts";
import { oneByOne, type Steps } from "../picture/steps.ts";
import type { Stage } from "../stage.ts";
import type { CaptureAnswer, CaptureRequest, CaptureWish } from "./capture-request.ts";
import { withNews } from "./scene-news.ts";
import { aim, createWorkerStage, setUp, stageTier } from "./studio.ts";

interface Studio {
  readonly canvas: OffscreenCanvas;
  readonly stage: Stage;
  readonly tier: QualityName;
}

let studio: Studio | null = null;
let scene: SceneDocument | null = null;

answerRequests(async ({ news, wish, reports }: CaptureRequest): Promise<CaptureAnswer> => {
  scene = withNews(scene, news);
  if (!wish) return undefined;
  const tell = (share: number) => reports?.postMessage(share);
  // The second try runs only when the first gave null, which also cleared the studio, so it starts
  // on a new canvas and context. Errors that are thrown aren't tried again.
  const picture = (await photograph(scene, wish, tell)) ?? (await photograph(scene, wish, tell));
  if (!picture) throw new Error("The graphics card stopped before the picture was done. Try it again.");
  return picture;
});

function openStudio({ width, height, tier }: CaptureWish): Studio {
  const canvas = new OffscreenCanvas(width, height);
  return { canvas, stage: createWorkerStage(canvas, tier), tier: stageTier(tier) };
}

/** Null when the graphics card was lost meanwhile; the next try gets a new one. */
async function photograph(
  shown: SceneDocument,
  wish: CaptureWish,
  tell: (share: number) => void,
): Promise<Blob | null> {
  if (studio && studio.tier !== stageTier(wish.tier)) {
    studio.stage.dispose();
    studio = null;
  }
  studio ??= openStudio(wish);
  const { canvas, stage } = studio;
  const { width, height, time, eye, samples, type } = wish;
  const card = stage.renderer.getContext() as WebGL2RenderingContext;
  await setUp(stage, shown, wish);
  aim(stage, eye, width / height);
  // The page draws on the same card. Work that piled up there would keep it waiting, until the system takes the card for
  // dead.
  const finished = () => untilDrawn(card);
  // Waits before the first step too, so that work left from the previous stage of the picture is
  // done before more is added.
  const draw = async (steps: Steps<unknown>) => {
    await finished();
    await oneByOne(steps, finished);
  };
  await draw(stage.keepViewInSteps());
  // Each round counts for two frames: 32 samples take 16 rounds, and the first reports 2 / 32. A
  // lost card ends the loop early.
  for (let drawn = 0; drawn < samples && !card.isContextLost(); drawn += 2) {
    await draw(stage.refineInSteps());
    tell((drawn + 2) / samples);
  }
  await draw(stage.drawMovingInSteps(time));
  if (card.isContextLost()) {
    studio = null;
    return null;
  }
  // The canvas keeps its pixels only until this task is over.
  const picture = canvas.transferToImageBitmap();
  // A bitmap can't encode itself, so it goes through a 2D canvas, which can.
  const copy = new OffscreenCanvas(width, height);
  copy.getContext("2d")!.drawImage(picture, 0, 0);
  picture.close();
  return copy.convertToBlob({ type, quality: 0.92 });
}
