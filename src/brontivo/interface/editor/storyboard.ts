import { errorText } from "../../../base/error-text.ts";
import { desktop } from "../../../bridge/desktop.ts";
import { notify, notifyWhile } from "../../../kit/index.ts";
import { evaluateSceneKeys } from "../../model/animation/evaluate.ts";
import { touchScene } from "../../model/operations/touch.ts";
import { frameAspect, newSceneId, storyboardFrameRecord } from "../../model/records/index.ts";
import type { CaptureWish } from "../../stage/capture/capture-request.ts";
import { cutPicture } from "../../stage/capture/cut.ts";
import type { EditorContext } from "./context.ts";

const longSide = 1920;
const thumbnailWidth = 360;

/** Keeps the shot as a picture of the storyboard: through the camera looked through, else the shot camera. */
export function captureFrame(editor: EditorContext, cameraID?: string): Promise<void> {
  return editor.finish(
    takeFrame(editor, cameraID).catch((error) =>
      notify(errorText(error, "The frame couldn't be captured."), "error"),
    ),
  );
}

async function takeFrame(editor: EditorContext, cameraID?: string): Promise<void> {
  const { history, state, playhead } = editor;
  const viewport = editor.viewport.get();
  const host = desktop().brontivo;
  if (!viewport || !host) return;
  const scene = history.doc;
  const wanted = cameraID ?? state.get().looking ?? scene.activeCameraID;
  const time = playhead.get();
  // As its keys have it now, also while the scene plays
  const camera = evaluateSceneKeys(scene, time).cameras.find(({ id }) => id === wanted);
  const aspect = frameAspect(camera?.frameFormat ?? "landscape");
  const width = aspect >= 1 ? longSide : Math.round(longSide * aspect);
  const height = Math.round(width / aspect);
  const wish: CaptureWish = {
    width,
    height,
    eye: camera ? { camera } : { orbit: viewport.orbit },
    time,
    tier: viewport.tier,
    samples: 32,
    type: "image/png",
  };
  const picture = await notifyWhile("Capturing…", (say) =>
    editor
      .photographer()
      .take(scene, wish, undefined, (share) => say(`Capturing… ${Math.round(share * 100)} %`)),
  );
  const id = newSceneId();
  await host.writeAsset("Frames", `${id}.png`, await bytesOf(picture));
  await host.writeAsset("Frames", `${id}-thumb.png`, await bytesOf(await smaller(picture, thumbnailWidth)));
  const frame = storyboardFrameRecord.make({
    id,
    ...(camera && { cameraID: camera.id }),
    cameraName: camera?.name ?? "View",
    lens: camera?.lens ?? "standard",
    frameFormat: camera?.frameFormat ?? "landscape",
    imageFile: `Frames/${id}.png`,
    thumbnailFile: `Frames/${id}-thumb.png`,
    pixelWidth: width,
    pixelHeight: height,
  });
  await editor.untilFree();
  editor.change((now) => touchScene({ ...now, storyboard: [...now.storyboard, frame] }), "Capture frame");
  state.patch({ timeline: true });
  notify(`Frame ${history.doc.storyboard.length} captured`);
}

const bytesOf = async (picture: Blob): Promise<Uint8Array> => new Uint8Array(await picture.arrayBuffer());

async function smaller(picture: Blob, width: number): Promise<Blob> {
  const bitmap = await createImageBitmap(picture);
  return cutPicture(bitmap, width, Math.round((width * bitmap.height) / bitmap.width));
}
