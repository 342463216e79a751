import { clamp, hypotenuse } from "../../../base/maths.ts";
import { animatedTransform } from "../../model/evaluation/animated-transform.ts";
import { effectParamAt, fadeGainAt, pictureTimeAt } from "../../model/evaluation/clip-values.ts";
import { clipValueAt } from "../../model/evaluation/keyframes.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import type { TransitionSpec } from "../../model/records/look.ts";
import type { MediaItem } from "../../model/records/media.ts";
import { type KivoProject, mediaOf } from "../../model/records/project.ts";
import {
  cameraDistance,
  clipMatrix,
  type FramePoint,
  fitted,
  layerCorners,
  layerSize,
  projectPoints,
  type Size,
} from "../geometry/layer-geometry.ts";
import type { Matrix } from "../geometry/matrix.ts";
import { adjustmentSteps, layerSteps } from "../looks/looks.ts";
import type { ContentProvider, FrameSource } from "../pictures.ts";
import { partsOfFrame } from "./frame-parts.ts";

/** A clip with all that the frame asks of it, worked out */
export type PlannedClip = PlannedLayer | PlannedAdjustment;

export interface PlannedLayer {
  readonly kind: "layer";
  readonly clip: KivoClip;
  /** Frame of the timeline whose content is shown */
  readonly held: number;
  readonly opacity: number;
  readonly matrix: Matrix;
  /** Project pixels of blur that the clip's animation asks for */
  readonly blur: number;
  /** Fractions cut away: left, top, right, bottom */
  readonly crop: readonly [number, number, number, number];
  /** Null while there is no new picture */
  readonly source: FrameSource | null;
  readonly media: MediaItem | null;
}

export interface PlannedAdjustment {
  readonly kind: "adjustment";
  readonly clip: KivoClip;
  readonly held: number;
  readonly opacity: number;
}

export interface PlannedTransition {
  readonly kind: "transition";
  /** Null for a clip that shows nothing */
  readonly from: PlannedClip | null;
  readonly to: PlannedClip | null;
  readonly spec: TransitionSpec;
  readonly progress: number;
}

export interface FramePlan {
  /** From the lowest to the highest */
  readonly parts: readonly (PlannedClip | PlannedTransition)[];
  /** All that the picture depends on: of two frames with the same values, the second needs no drawing. */
  readonly look: readonly unknown[];
}

/** Nothing is drawn larger than this for its own scale: beyond, a picture shows its pixels anyway. */
const mostEnlarged = 8;

/** Works out a frame without drawing anything. `outputScale` is pixels drawn for each pixel of the project. */
export function planFrame(
  project: KivoProject,
  frame: number,
  sources: ContentProvider,
  outputScale: number,
  soloClip?: string | null,
): FramePlan {
  const plan = (clip: KivoClip) => planClip(project, clip, frame, sources, outputScale);
  const parts: (PlannedClip | PlannedTransition)[] = [];
  const look: unknown[] = [project.width, project.height, project.background];
  for (const part of partsOfFrame(project, frame, soloClip)) {
    if (part.kind === "clip") {
      const planned = plan(part.clip);
      if (!planned) continue;
      parts.push(planned);
      look.push(...lookOf(planned, sources));
    } else {
      const [from, to] = [plan(part.from), plan(part.to)];
      parts.push({ ...part, from, to });
      look.push(frame, part.spec, ...(from ? lookOf(from, sources) : []), ...(to ? lookOf(to, sources) : []));
    }
  }
  return { parts, look };
}

function planClip(
  project: KivoProject,
  clip: KivoClip,
  frame: number,
  sources: ContentProvider,
  outputScale: number,
): PlannedClip | null {
  const fade = fadeGainAt(clip, frame);
  const held = heldFrame(project, clip, frame);
  if (clip.kind === "adjustment") {
    // It has no place of its own that could be animated.
    const opacity = clamp(clipValueAt(clip, "opacity", clip.transform.opacity, frame) * fade, 0, 1);
    return opacity > 0.001 ? { kind: "adjustment", clip, held, opacity } : null;
  }
  const now = animatedTransform(clip, frame, project);
  const opacity = clamp(now.opacity * fade, 0, 1);
  const flat = Math.min(Math.abs(now.scale * now.sx), Math.abs(now.scale * now.sy)) < 0.0001;
  if (opacity <= 0.001 || flat) return null;
  const matrix = clipMatrix(project, clip, frame);
  const media = mediaOf(project, clip) ?? null;
  if (!media && (clip.kind === "video" || clip.kind === "image")) return null;
  const { cropL, cropT, cropR, cropB } = clip.transform;
  const cut = (path: string, still: number) => clipValueAt(clip, path, still, frame);
  return {
    kind: "layer",
    clip,
    held,
    opacity,
    matrix,
    blur: now.blur,
    crop: [cut("cropL", cropL), cut("cropT", cropT), cut("cropR", cropR), cut("cropB", cropB)],
    media,
    source: media
      ? sources.frame(clip, media, pictureTimeAt(clip, held, project.fps, media))
      : sources.raster(clip, held - clip.start, outputScale * rasterScale(project, clip, matrix)),
  };
}

/** Moments of one clip look alike when these are equal. */
function lookOf(planned: PlannedClip, sources: ContentProvider): unknown[] {
  const own = [...pictureLookOf(planned, sources), planned.opacity];
  return planned.kind === "layer" ? [...own, ...planned.matrix, ...planned.crop] : own;
}

/** The same for the clip's picture alone, wherever it lies in the frame */
export function pictureLookOf(planned: PlannedClip, sources: ContentProvider): unknown[] {
  const { clip, held } = planned;
  const steps = planned.kind === "layer" ? layerSteps : adjustmentSteps;
  const states = steps.flatMap((step) => (step.needed(clip) && step.state?.(clip, held, sources)) || []);
  const maskMoves = Object.keys(clip.keys).some((path) => path.startsWith("mask."));
  const common = [clip, maskMoves && held, ...states];
  return planned.kind === "layer" ? [...common, planned.blur, planned.source?.version] : common;
}

/** "Posterize time" holds a clip's picture for some frames, while the clip itself moves on. */
function heldFrame(project: KivoProject, clip: KivoClip, frame: number): number {
  const hold = clip.effects.find(({ type, enabled }) => type === "stutter" && enabled);
  if (!hold) return frame;
  const step = Math.max(1, Math.round(project.fps / Math.max(1, effectParamAt(clip, hold, "fps", frame))));
  return clip.start + Math.floor((frame - clip.start) / step) * step;
}

/** How many frame pixels a layer pixel spans where the layer is nearest, parents and camera counted */
export function enlargement(
  project: KivoProject,
  matrix: Matrix,
  size: Size,
): { across: number; down: number } {
  const [a, b, c, d] = projectPoints(matrix, cameraDistance(project), layerCorners(size));
  const length = (from: FramePoint, to: FramePoint) => hypotenuse(to[0] - from[0], to[1] - from[1]);
  const within = (scale: number) => clamp(scale, 0.001, mostEnlarged);
  return {
    across: within(Math.max(length(a, b), length(d, c)) / size.w),
    down: within(Math.max(length(a, d), length(b, c)) / size.h),
  };
}

/** Raster pixels that a drawn clip needs for each of its own. One that grows isn't drawn anew at every frame. */
function rasterScale(project: KivoProject, clip: KivoClip, matrix: Matrix): number {
  const { across, down } = enlargement(project, matrix, layerSize(project, clip));
  const scale = Math.max(across, down);
  const grows = clip.anim || clip.parent || growing.some((path) => path in clip.keys);
  return grows ? 2 ** (Math.ceil(Math.log2(scale) * 2 - 0.001) / 2) : scale;
}

const growing = ["scale", "scaleX", "scaleY", "z", "rotX", "rotY"];

/** How large a clip's file lies in the frame; `said` counts where nothing is known of the file. */
export function sizeInFrame(project: KivoProject, clip: KivoClip, media: MediaItem, said: Size): Size {
  const known = media.width && media.height ? { w: media.width, h: media.height } : { w: said.w, h: said.h };
  return fitted(clip, known, { w: project.width, h: project.height });
}

/** Written as "#rrggbb"; what can't be read is black. */
export function backgroundOf({ background }: KivoProject): [number, number, number] {
  const digits = /^#([0-9a-f]{1,6})$/i.exec(background)?.[1].padEnd(6, "0") ?? "000000";
  const colour = Number.parseInt(digits, 16);
  return [(colour >> 16) / 255, ((colour >> 8) & 255) / 255, (colour & 255) / 255];
}
