import { clamp } from "../../../base/maths.ts";
import type { KivoClip } from "../records/clip.ts";
import type { ClipAnimationId } from "../records/look.ts";
import type { KivoProject } from "../records/project.ts";
import type { KeyframedTransformField } from "../records/transform.ts";
import { effectParamAt } from "./clip-values.ts";
import { applyEase } from "./easing.ts";
import { clipValueAt } from "./keyframes.ts";

/** Where a clip stands at a frame; places in pixels of the project from the middle of the frame. */
export interface EvaluatedTransform {
  readonly x: number;
  readonly y: number;
  readonly scale: number;
  readonly sx: number;
  readonly sy: number;
  /** Degrees */
  readonly rotation: number;
  readonly rotX: number;
  readonly rotY: number;
  /** Towards the viewer */
  readonly z: number;
  readonly ax: number;
  readonly ay: number;
  /** Without the fades */
  readonly opacity: number;
  /** Pixels of blur that the clip's animation asks for */
  readonly blur: number;
}

type Moving = { -readonly [Field in keyof EvaluatedTransform]: EvaluatedTransform[Field] };
type FrameOfProject = Pick<KivoProject, "width" | "height" | "fps">;

/** Keyframes, the moves at the clip's start and end, and a shaking camera, all in one. */
export function animatedTransform(
  clip: KivoClip,
  frame: number,
  project: FrameOfProject,
): EvaluatedTransform {
  const { transform } = clip;
  const at = (field: KeyframedTransformField) => clipValueAt(clip, field, transform[field], frame);
  const now: Moving = {
    x: at("x"),
    y: at("y"),
    scale: at("scale"),
    sx: at("scaleX"),
    sy: at("scaleY"),
    rotation: at("rotation"),
    rotX: at("rotX"),
    rotY: at("rotY"),
    z: at("z"),
    ax: transform.anchorX,
    ay: transform.anchorY,
    opacity: at("opacity"),
    blur: 0,
  };
  animate(now, clip, frame, project);
  shake(now, clip, frame, project);
  return now;
}

function animate(now: Moving, clip: KivoClip, frame: number, project: FrameOfProject): void {
  if (!clip.anim) return;
  const { in: enter, out: leave, inLen, outLen } = clip.anim;
  const done = frame - clip.start;
  if (enter !== "none") {
    const progress = clamp(done / Math.max(1, inLen), 0, 1);
    if (progress < 1) applyEntrance(now, enter, progress, project);
  }
  if (leave !== "none") {
    const progress = clamp((done - (clip.length - outLen)) / Math.max(1, outLen), 0, 1);
    if (progress > 0) applyExit(now, leave, progress, project);
  }
}

function applyEntrance(now: Moving, id: ClipAnimationId, progress: number, project: FrameOfProject): void {
  const away = 1 - applyEase("out", progress);
  switch (id) {
    case "zoomIn":
      now.scale *= 1 - 0.7 * away;
      now.opacity *= 1 - away;
      return;
    case "zoomOut":
      now.scale *= 1 + 1.2 * away;
      now.opacity *= 1 - away;
      return;
    // These two bounce by themselves: they take the plain progress.
    case "pop":
      now.scale *= Math.max(0.0001, applyEase("back", progress));
      return;
    case "drop":
      now.y -= (1 - applyEase("bounce", progress)) * 0.8 * project.height;
      return;
    default:
      applyEitherWay(now, id, away, 1, project);
  }
}

function applyExit(now: Moving, id: ClipAnimationId, progress: number, project: FrameOfProject): void {
  const away = applyEase("in", progress);
  switch (id) {
    case "zoomIn":
      now.scale *= 1 + 1.5 * away;
      now.opacity *= 1 - away;
      return;
    case "zoomOut":
      now.scale *= 1 - 0.7 * away;
      now.opacity *= 1 - away;
      return;
    case "pop":
      now.scale *= 1 - away;
      return;
    case "drop":
      now.y += 0.8 * away * project.height;
      return;
    default:
      applyEitherWay(now, id, away, -1, project);
  }
}

/** Moves that leave the way they came, on the other side: `side` is 1 for the way in, -1 for the way out. */
function applyEitherWay(
  now: Moving,
  id: ClipAnimationId,
  away: number,
  side: 1 | -1,
  { width, height }: FrameOfProject,
): void {
  switch (id) {
    case "fade":
      now.opacity *= 1 - away;
      return;
    case "slideLeft":
      now.x -= side * away * width;
      return;
    case "slideRight":
      now.x += side * away * width;
      return;
    case "slideUp":
      now.y += side * away * height;
      return;
    case "slideDown":
      now.y -= side * away * height;
      return;
    case "spin":
      now.rotation -= side * 360 * away;
      now.scale *= 1 - 0.8 * away;
      now.opacity *= 1 - away;
      return;
    case "blur":
      now.blur = Math.max(now.blur, 40 * away);
      now.opacity *= 1 - 0.8 * away;
  }
}

/** By the time of the timeline, so that clips with equal settings shake in step. */
function shake(now: Moving, clip: KivoClip, frame: number, { width, height, fps }: FrameOfProject): void {
  const effect = clip.effects.find(({ type, enabled }) => type === "shake" && enabled);
  if (!effect) return;
  const amount = effectParamAt(clip, effect, "amount", frame);
  const time = (frame / fps) * effectParamAt(clip, effect, "speed", frame);
  const wobble = (phase: number) =>
    0.5 * Math.sin(6.1 * time + phase) +
    0.3 * Math.sin(13.7 * time + 2.1 * phase) +
    0.2 * Math.sin(27.3 * time + 3.7 * phase);
  now.x += wobble(1) * amount;
  now.y += wobble(5) * amount;
  now.rotation += wobble(9) * effectParamAt(clip, effect, "rotation", frame);
  // A little larger, so that the moving edges stay outside the frame
  now.scale *= 1 + (1.2 * amount) / Math.min(width, height);
}
