import {
  cameraDistance,
  clipMatrix,
  type FramePoint,
  heldBox,
  layerSize,
  layerToPicture,
  pictureToLayer,
  projectPoints,
  type Size,
  unprojectPoint,
} from "../../../engine/geometry/layer-geometry.ts";
import { mat4Scale } from "../../../engine/geometry/matrix.ts";
import type { LayerBox } from "../../../engine/pictures.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import type { KivoProject } from "../../../model/records/project.ts";

/** Where a clip is seen. Points of the screen are pixels of the page from the picture's top left corner. */
export interface LayerPlace {
  /** In pixels of the project: of the layer, and of what masks count in, without the room that letters need on their way */
  readonly whole: Size;
  readonly size: Size;
  /** What the hand takes hold of: a title without the room that its letters need on their way */
  readonly held: LayerBox;
  /** Layer points count from its middle. */
  layerToScreen(point: FramePoint): FramePoint;
  screenToLayer(point: FramePoint): FramePoint;
  /** Masks and windows are told in fractions of the picture from its top left, which a mirrored clip turns over. */
  pictureToScreen(fractions: FramePoint): FramePoint;
  screenToPicture(point: FramePoint): FramePoint;
}

/** Frame points count from the middle, in pixels of the project. */
const frameToScreen = (project: KivoProject, { w, h }: Size, [x, y]: FramePoint): FramePoint => [
  (x / project.width + 0.5) * w,
  (y / project.height + 0.5) * h,
];

export const screenToFrame = (project: KivoProject, { w, h }: Size, [x, y]: FramePoint): FramePoint => [
  (x / w - 0.5) * project.width,
  (y / h - 0.5) * project.height,
];

/** By the same matrix that draws the clip. `raster` is the size of texts and shapes as they were last drawn. */
export function placeLayer(
  project: KivoProject,
  clip: KivoClip,
  frame: number,
  raster: Parameters<typeof heldBox>[2],
  box: Size,
): LayerPlace {
  const whole = layerSize(project, clip, raster);
  const size = raster?.own ?? whole;
  // An adjustment covers the whole frame, wherever it was moved.
  const matrix = clip.kind === "adjustment" ? mat4Scale(1, 1) : clipMatrix(project, clip, frame);
  const distance = cameraDistance(project);
  const layerToScreen = (point: FramePoint) =>
    frameToScreen(project, box, projectPoints(matrix, distance, [point])[0]);
  const screenToLayer = (point: FramePoint) =>
    unprojectPoint(matrix, distance, screenToFrame(project, box, point));
  return {
    whole,
    size,
    held: heldBox(project, clip, raster),
    layerToScreen,
    screenToLayer,
    pictureToScreen: (fractions) => layerToScreen(pictureToLayer(clip, size, fractions)),
    screenToPicture: (point) => layerToPicture(clip, size, screenToLayer(point)),
  };
}
