import { radians } from "../../../base/maths.ts";
import { animatedTransform, type EvaluatedTransform } from "../../model/evaluation/animated-transform.ts";
import { isThereAt } from "../../model/operations/edges.ts";
import { composePose, parentPose } from "../../model/operations/parenting.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import { type KivoProject, mediaOf } from "../../model/records/project.ts";
import type { LayerBox } from "../pictures.ts";
import {
  type Matrix,
  mat4Chain,
  mat4Multiply,
  mat4RotateX,
  mat4RotateY,
  mat4RotateZ,
  mat4Scale,
  mat4Translate,
} from "./matrix.ts";

// Every clip is a flat rectangle in front of a camera. The frame's origin is its middle, x points right, y down and z
// to the viewer, in pixels of the project. A layer's own origin is its middle, too.

export interface Size {
  readonly w: number;
  readonly h: number;
}

export type FramePoint = readonly [x: number, y: number];

/** Degrees from top to bottom */
export const cameraFov = 39.6;

/** From the camera to the frame, where a layer shows at its true size */
export const cameraDistance = (project: KivoProject): number =>
  project.height / (2 * Math.tan(((cameraFov / 2) * Math.PI) / 180));

/** Parents beyond this are left out, which also ends a chain that bites its tail. */
const mostParents = 12;

/** Texts and shapes are as large as they were last drawn: `raster`, which the content provider knows. */
export function layerSize(project: KivoProject, clip: KivoClip, raster?: Size | null): Size {
  const frame = { w: project.width, h: project.height };
  switch (clip.kind) {
    case "video":
    case "image": {
      const media = mediaOf(project, clip);
      return media?.width && media.height ? fitted(clip, { w: media.width, h: media.height }, frame) : frame;
    }
    case "null":
      return { w: 120, h: 120 };
    case "camera":
    case "solid":
    case "particles":
    case "title3d":
    case "adjustment":
      return frame;
    default:
      return raster ?? { w: frame.w * 0.5, h: frame.h * 0.2 };
  }
}

/** A layer with room around what masks and crops count in */
export interface RoomySize extends Size {
  readonly own?: Size | undefined;
}

/** How much of each side is cut away, left, top, right and bottom, as fractions of the whole layer */
export function cropInLayer(
  crop: readonly [number, number, number, number],
  { w, h, own }: RoomySize,
): readonly [number, number, number, number] {
  if (!own) return crop;
  const cut = (share: number, of: number) => (share > 0 ? (1 - of) / 2 + share * of : 0);
  const [across, down] = [own.w / w, own.h / h];
  return [cut(crop[0], across), cut(crop[1], down), cut(crop[2], across), cut(crop[3], down)];
}

/** How large a picture becomes in the frame, by the clip's `fit` */
export function fitted(clip: KivoClip, picture: Size, frame: Size): Size {
  if (clip.fit === "stretch") return frame;
  if (clip.fit === "none") return picture;
  const across = frame.w / picture.w;
  const down = frame.h / picture.h;
  const scale = clip.fit === "fill" ? Math.max(across, down) : Math.min(across, down);
  return { w: picture.w * scale, h: picture.h * scale };
}

export const transformMatrix = (t: EvaluatedTransform): Matrix =>
  mat4Chain(
    mat4Translate(t.x, t.y, t.z),
    mat4RotateZ(radians(t.rotation)),
    mat4RotateY(radians(t.rotY)),
    mat4RotateX(radians(t.rotX)),
    mat4Scale(t.scale * t.sx, t.scale * t.sy),
  );

/** From the nearest to the farthest */
function* parentsOf({ clips }: KivoProject, clip: KivoClip): Generator<KivoClip> {
  let child = clip;
  for (let level = 0; level < mostParents && child.parent; level++) {
    const parent = clips.find(({ id }) => id === child.parent);
    if (!parent) return;
    yield parent;
    child = parent;
  }
}

/** Children follow place, turn and size of their parents, not the anchors. */
export function parentMatrix(project: KivoProject, clip: KivoClip, frame: number): Matrix | null {
  let matrix: Matrix | null = null;
  for (const parent of parentsOf(project, clip)) {
    const own = transformMatrix(animatedTransform(parent, frame, project));
    matrix = matrix ? mat4Multiply(own, matrix) : own;
  }
  return matrix;
}

/** The camera that films this frame: of several, the one on the highest track. Hidden with its track, it is off. */
export function activeCamera(project: KivoProject, frame: number): KivoClip | undefined {
  const cameras = project.clips.filter(
    (clip) =>
      clip.kind === "camera" &&
      clip.enabled &&
      isThereAt(clip, frame) &&
      !project.tracks[trackPlace(project, clip)]?.hidden,
  );
  return cameras.length > 1
    ? cameras.sort((a, b) => trackPlace(project, a) - trackPlace(project, b))[0]
    : cameras[0];
}

const trackPlace = (project: KivoProject, clip: KivoClip): number =>
  project.tracks.findIndex((track) => track.id === clip.track);

/** A camera moves what lies on the tracks below its own. */
export function cameraMatrix(project: KivoProject, clip: KivoClip, frame: number): Matrix | null {
  if (clip.kind === "camera" || clip.kind === "null") return null;
  const camera = activeCamera(project, frame);
  if (!camera || trackPlace(project, clip) <= trackPlace(project, camera)) return null;
  const own = animatedTransform(camera, frame, project);
  const { x, y, rot, scale } = composePose(parentPose(project, camera, frame), {
    ...own,
    rot: own.rotation,
  });
  // What carries the camera also tilts it, and takes it nearer.
  let { rotX, rotY, z } = own;
  for (const parent of parentsOf(project, camera)) {
    const carrier = animatedTransform(parent, frame, project);
    rotX += carrier.rotX;
    rotY += carrier.rotY;
    z += carrier.z;
  }
  const zoom = Math.max(0.01, scale);
  return mat4Chain(
    mat4Scale(zoom, zoom),
    mat4RotateX(radians(-rotX)),
    mat4RotateY(radians(-rotY)),
    mat4RotateZ(radians(-rot)),
    mat4Translate(-x, -y, z),
  );
}

/** From the layer's own pixels to the frame, before the perspective */
export function clipMatrix(project: KivoProject, clip: KivoClip, frame: number): Matrix {
  const t = animatedTransform(clip, frame, project);
  const own = mat4Multiply(transformMatrix(t), mat4Translate(-t.ax, -t.ay, 0));
  const parents = parentMatrix(project, clip, frame);
  const placed = parents ? mat4Multiply(parents, own) : own;
  const camera = cameraMatrix(project, clip, frame);
  return camera ? mat4Multiply(camera, placed) : placed;
}

/** From the frame to the GPU's clip coordinates. All layers land at one depth: the order of drawing decides. */
export function projection(project: KivoProject): Matrix {
  const far = -1 / cameraDistance(project);
  return [2 / project.width, 0, 0, 0, 0, -2 / project.height, 0, 0, 0, 0, 0, far, 0, 0, 0, 1];
}

/** Where points of a layer are seen in the frame. Those behind the camera are held 20 times enlarged. */
export function layerToFrame(
  project: KivoProject,
  clip: KivoClip,
  frame: number,
  points: readonly FramePoint[],
): FramePoint[] {
  return projectPoints(clipMatrix(project, clip, frame), cameraDistance(project), points);
}

export const projectPoints = (m: Matrix, distance: number, points: readonly FramePoint[]): FramePoint[] =>
  points.map(([px, py]) => {
    const near = Math.max(0.05, 1 - (m[2] * px + m[6] * py + m[14]) / distance);
    return [(m[0] * px + m[4] * py + m[12]) / near, (m[1] * px + m[5] * py + m[13]) / near];
  });

/** The point of the layer that is seen at a point of the frame: what `projectPoints` began with */
export function unprojectPoint(m: Matrix, distance: number, [x, y]: FramePoint): FramePoint {
  const [a, b] = [m[0] + (x * m[2]) / distance, m[4] + (x * m[6]) / distance];
  const [c, d] = [m[1] + (y * m[2]) / distance, m[5] + (y * m[6]) / distance];
  const [right, down] = [x * (1 - m[14] / distance) - m[12], y * (1 - m[14] / distance) - m[13]];
  // Seen from its edge a layer has no area.
  const area = a * d - b * c || 1;
  return [(right * d - b * down) / area, (a * down - c * right) / area];
}

/** The corners of a layer, or of a part of it, clockwise from its top left */
export const layerCorners = ({ x = 0, y = 0, w, h }: Size & Partial<LayerBox>): FramePoint[] => [
  [x - w / 2, y - h / 2],
  [x + w / 2, y - h / 2],
  [x + w / 2, y + h / 2],
  [x - w / 2, y + h / 2],
];

/** What of a clip a hand takes hold of */
export const heldBox = (
  project: KivoProject,
  clip: KivoClip,
  raster?: (RoomySize & { readonly held?: LayerBox | undefined }) | null,
): LayerBox => raster?.held ?? { x: 0, y: 0, ...layerSize(project, clip, raster) };

/**
 * The point of a layer that shows this place of its picture, given as fractions from the top left. Masks and windows
 * belong to the picture, which a mirrored clip turns over last.
 */
export function pictureToLayer(clip: KivoClip, { w, h }: Size, [u, v]: FramePoint): FramePoint {
  const { flipH, flipV } = clip.transform;
  return [((flipH ? 1 - u : u) - 0.5) * w, ((flipV ? 1 - v : v) - 0.5) * h];
}

/** The other way round */
export function layerToPicture(clip: KivoClip, { w, h }: Size, [x, y]: FramePoint): FramePoint {
  const { flipH, flipV } = clip.transform;
  const [u, v] = [x / w + 0.5, y / h + 0.5];
  return [flipH ? 1 - u : u, flipV ? 1 - v : v];
}
