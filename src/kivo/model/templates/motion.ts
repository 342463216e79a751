import { clamp, radians } from "../../../base/maths.ts";
import { easingPresets } from "../evaluation/easing-library.ts";
import { makeKeyframe } from "../evaluation/keyframes.ts";
import type { KivoClip } from "../records/clip.ts";
import type { BezierHandles, KivoKeyframe } from "../records/keyframe.ts";
import type { ClipTransform, KeyframedTransformField } from "../records/transform.ts";

export type MotionGroup = "Enter" | "Exit" | "Emphasis" | "Loop" | "Camera" | "3D";

/** Writes plain keyframes, so that everything can be tuned afterwards. */
export interface MotionPreset {
  readonly id: string;
  readonly name: string;
  readonly group: MotionGroup;
  readonly icon: string;
  apply(clip: KivoClip, fps: number, width: number, height: number): KivoClip;
}

type MotionKeys = { readonly [Path in KeyframedTransformField]?: readonly KivoKeyframe[] };

/** What a preset works with: the frame, and the clip as it stands without keyframes */
interface Scene extends ClipTransform {
  readonly clip: KivoClip;
  /** Frames of a second */
  readonly rate: number;
  readonly width: number;
  readonly height: number;
  readonly last: number;
  readonly middle: number;
}

/** Stills may end between two frames; keyframes stay on whole ones. */
export const lastFrame = (length: number): number => Math.max(0, Math.ceil(length - 0.001) - 1);

/** Replaces the keyframes of the given paths. What lies outside the clip comes to its edge, once for each frame. */
export function setMotionKeys(clip: KivoClip, lists: MotionKeys, length = clip.length): KivoClip {
  const keys = { ...clip.keys };
  for (const [path, list] of Object.entries(lists)) {
    const kept: KivoKeyframe[] = [];
    for (const key of list) {
      const f = clamp(key.f, 0, lastFrame(length));
      if (!kept.length || f > kept.at(-1)!.f) kept.push({ ...key, f });
    }
    keys[path] = kept;
  }
  return { ...clip, keys };
}

const curves = Object.fromEntries(easingPresets.map(({ id, bz }) => [id, bz]));

const key = (frame: number, value: number, curve?: string): KivoKeyframe =>
  makeKeyframe(frame, value, curve === undefined ? undefined : curves[curve]);

function steps(clip: KivoClip, step: number): readonly number[] {
  return Array.from({ length: Math.floor(clip.length / step) + 1 }, (_, index) => index * step);
}

/** Up and down about a value; `phase` 1 begins with down. */
export function oscillateKeys(
  clip: KivoClip,
  base: number,
  amplitude: number,
  period: number,
  phase = 0,
): readonly KivoKeyframe[] {
  return steps(clip, Math.max(2, period / 2)).map((frame, index) =>
    key(frame, (index + phase) % 2 ? base - amplitude : base + amplitude, "ioSine"),
  );
}

/** Wanders about a value, for the same seed always the same way. */
export function randomWalkKeys(
  clip: KivoClip,
  base: number,
  amplitude: number,
  step: number,
  seed: number,
): readonly KivoKeyframe[] {
  const most = 2_147_483_647;
  let random = seed;
  return steps(clip, Math.max(1, step)).map((frame) => {
    random = (random * 16_807) % most;
    return key(frame, base + ((2 * random) / most - 1) * amplitude, "ioSine");
  });
}

function preset(
  id: string,
  name: string,
  group: MotionGroup,
  icon: string,
  keysOf: (scene: Scene) => MotionKeys,
): MotionPreset {
  return {
    id,
    name,
    group,
    icon,
    apply: (clip, rate, width, height) => {
      const [last, middle] = [lastFrame(clip.length), clip.length / 2];
      const scene = { ...clip.transform, clip, rate, width, height, last, middle };
      return setMotionKeys(clip, keysOf(scene));
    },
  };
}

/** By how much a picture that fills the frame has to grow to fill it still when it leans by some degrees */
function coverLeaning(degrees: number, width: number, height: number): number {
  const angle = radians(degrees);
  return Math.cos(angle) + (Math.sin(angle) * Math.max(width, height)) / Math.min(width, height);
}

/**
 * The size at which a picture that moves still fills the frame. Smaller things, such as the layers of a design, grow by
 * as much: at the size of a picture they would cover each other.
 */
const withRoomToMove = (scale: number, least: number): number => Math.max(scale, least * Math.min(1, scale));

export const MOTION: readonly MotionPreset[] = [
  preset("popIn", "Pop in", "Enter", "sparkle", ({ rate, scale, opacity }) => ({
    scale: [key(0, 0, "outBack"), key(0.5 * rate, scale)],
    opacity: [key(0, 0, "outExpo"), key(0.25 * rate, opacity)],
  })),
  preset("bounceIn", "Bounce in", "Enter", "chevron-down", ({ rate, height, y }) => ({
    y: [makeKeyframe(0, y - 0.6 * height, undefined, "bounce"), key(0.8 * rate, y)],
  })),
  preset("slideIn", "Slide & settle", "Enter", "chevron", ({ rate, width, x, opacity }) => ({
    x: [key(0, x - 0.5 * width, "outExpo"), key(0.6 * rate, x)],
    opacity: [key(0, 0, "outExpo"), key(0.24 * rate, opacity)],
  })),
  preset("riseIn", "Rise up", "Enter", "chevron-up", ({ rate, height, y, opacity }) => ({
    y: [key(0, y + 0.08 * height, "outExpo"), key(0.6 * rate, y)],
    opacity: [key(0, 0, "outExpo"), key(0.36 * rate, opacity)],
  })),
  preset("zoomIn", "Zoom in", "Enter", "zoom", ({ rate, scale, opacity }) => ({
    scale: [key(0, 1.6 * scale, "outExpo"), key(0.55 * rate, scale)],
    opacity: [key(0, 0, "outExpo"), key(0.275 * rate, opacity)],
  })),
  preset("swingIn", "Swing in", "Enter", "reset", ({ rate, rotation, opacity }) => ({
    rotation: [
      key(0, rotation - 28, "outExpo"),
      key(0.495 * rate, rotation + 7, "easy"),
      key(0.9 * rate, rotation),
    ],
    opacity: [key(0, 0, "outExpo"), key(0.27 * rate, opacity)],
  })),
  preset("stretchIn", "Stretch in", "Enter", "expand", ({ rate, scaleX, scaleY }) => ({
    scaleX: [key(0, 0, "outExpo"), key(0.35 * rate, 1.18 * scaleX, "easy"), key(0.7 * rate, scaleX)],
    scaleY: [
      key(0, 1.6 * scaleY, "outExpo"),
      key(0.35 * rate, 0.88 * scaleY, "easy"),
      key(0.7 * rate, scaleY),
    ],
  })),
  preset("popOut", "Pop out", "Exit", "sparkle", ({ rate, last, scale, opacity }) => ({
    scale: [key(last - 0.4 * rate, scale, "inBack"), key(last, 0)],
    opacity: [key(last - 0.2 * rate, opacity, "inExpo"), key(last, 0)],
  })),
  preset("dropOut", "Drop out", "Exit", "chevron-down", ({ rate, last, height, y }) => ({
    y: [key(last - 0.6 * rate, y, "inExpo"), key(last, y + height)],
  })),
  preset("fadeShrink", "Fade & shrink", "Exit", "minus", ({ rate, last, scale, opacity }) => ({
    scale: [key(last - 0.5 * rate, scale, "inExpo"), key(last, 0.7 * scale)],
    opacity: [key(last - 0.5 * rate, opacity, "inExpo"), key(last, 0)],
  })),
  preset("slideOut", "Slide away", "Exit", "chevron", ({ rate, last, width, x }) => {
    const pullBack: BezierHandles = [0.6, -0.3, 0.7, 1];
    return { x: [makeKeyframe(last - 0.5 * rate, x, pullBack), key(last, x + width)] };
  }),
  preset("spinOut", "Spin out", "Exit", "reset", ({ rate, last, rotation, scale }) => ({
    rotation: [key(last - 0.6 * rate, rotation, "inExpo"), key(last, rotation + 360)],
    scale: [key(last - 0.6 * rate, scale, "inExpo"), key(last, 0)],
  })),
  preset("pulse", "Pulse", "Emphasis", "adjust", ({ rate, middle, scale }) => ({
    scale: [-2, -1, 0, 1, 2].map((beat) =>
      key(middle + 0.2 * rate * beat, beat % 2 ? 1.15 * scale : scale, beat < 2 ? "easy" : undefined),
    ),
  })),
  preset("shake", "Shake", "Emphasis", "hand", ({ rate, middle, width, x }) => ({
    x: [-4, -3, -2, -1, 0, 1, 2, 3, 4].map((beat) => {
      const reach = Math.abs(beat) === 4 ? 0 : 0.012 * width * (1 - Math.abs(beat) / 5);
      return key(middle + 0.05 * rate * beat, beat % 2 ? x + reach : x - reach);
    }),
  })),
  preset("jello", "Jello", "Emphasis", "wave", ({ rate, middle, scaleX, scaleY }) => {
    const wobble = (size: number, values: readonly number[]) =>
      values.map((value, index) => key(middle - 0.4 * rate + 0.1 * rate * index, value * size, "easy"));
    return {
      scaleX: wobble(scaleX, [1, 1.25, 0.75, 1.15, 0.95, 1.05, 1]),
      scaleY: wobble(scaleY, [1, 0.75, 1.25, 0.85, 1.05, 0.95, 1]),
    };
  }),
  preset("wobble", "Wobble", "Emphasis", "reset", ({ rate, middle, rotation }) => ({
    rotation: [0, 10, -8, 6, -4, 2, 0].map((turn, index) =>
      key(middle - 0.5 * rate + 0.12 * rate * index, rotation + turn, "easy"),
    ),
  })),
  preset("heartbeat", "Heartbeat", "Emphasis", "adjust", ({ rate, middle, scale }) => ({
    scale: [
      [0, 1],
      [0.12, 1.18],
      [0.24, 1],
      [0.36, 1.12],
      [0.6, 1],
    ].map(([second, size]) => key(middle - 0.4 * rate + second! * rate, size! * scale, "easy")),
  })),
  preset("float", "Float", "Loop", "wave", ({ clip, rate, height, y }) => ({
    y: oscillateKeys(clip, y, 0.012 * height, 2.4 * rate),
  })),
  preset("breathe", "Breathe", "Loop", "adjust", ({ clip, rate, scale }) => ({
    scale: oscillateKeys(clip, scale, 0.03 * scale, 3 * rate),
  })),
  preset("spin", "Spin forever", "Loop", "reset", ({ clip, rate, last, rotation }) => ({
    rotation: [key(0, rotation), key(last, rotation + (360 * clip.length) / (3 * rate))],
  })),
  preset("pendulum", "Pendulum", "Loop", "reset", ({ clip, rate, rotation }) => ({
    rotation: oscillateKeys(clip, rotation, 14, 1.6 * rate),
  })),
  preset("wiggle", "Wiggle", "Loop", "hand", ({ clip, rate, width, x, y }) => ({
    x: randomWalkKeys(clip, x, 0.012 * width, Math.round(rate / 3), 11),
    y: randomWalkKeys(clip, y, 0.012 * width, Math.round(rate / 3), 29),
  })),
  preset("bob", "Bob", "Loop", "chevron-down", ({ clip, rate, height, y }) => ({
    y: steps(clip, 0.6 * rate).flatMap((frame) => [
      key(frame, y, "outExpo"),
      key(frame + 0.3 * rate, y - 0.03 * height, "inExpo"),
    ]),
  })),
  // As much larger as it lies beside the middle, or the ground would show at its edge.
  preset("kenburns", "Ken Burns", "Camera", "image", ({ last, width, x, scale }) => ({
    scale: [key(0, 1.04 * scale, "easy"), key(last, 1.18 * scale)],
    x: [key(0, x - 0.02 * width, "easy"), key(last, x + 0.03 * width)],
  })),
  preset("pushIn", "Slow push in", "Camera", "zoom", ({ last, scale }) => ({
    scale: [key(0, scale, "easy"), key(last, 1.2 * scale)],
  })),
  preset("pullOut", "Pull out", "Camera", "minus", ({ last, scale }) => ({
    scale: [key(0, 1.2 * scale, "easy"), key(last, scale)],
  })),
  preset("panRight", "Pan right", "Camera", "chevron", ({ last, width, x, scale }) => ({
    scale: [key(0, withRoomToMove(scale, 1.2))],
    x: [key(0, x + 0.08 * width, "easy"), key(last, x - 0.08 * width)],
  })),
  preset("crash", "Crash zoom", "Camera", "bolt", ({ rate, middle, scale }) => {
    const hit = Math.round(middle);
    return {
      scale: [
        key(hit - 2, scale, "whip"),
        key(hit + 0.15 * rate, 1.6 * scale, "easy"),
        key(hit + 0.9 * rate, 1.5 * scale),
      ],
    };
  }),
  preset(
    "handheld",
    "Handheld",
    "Camera",
    "hand",
    ({ clip, rate, width, height, x, y, rotation, scale }) => ({
      scale: [key(0, withRoomToMove(scale, 1.04))],
      x: randomWalkKeys(clip, x, 0.006 * width, Math.round(0.7 * rate), 5),
      y: randomWalkKeys(clip, y, 0.005 * height, Math.round(0.8 * rate), 17),
      rotation: randomWalkKeys(clip, rotation, 0.6, rate, 23),
    }),
  ),
  preset("dutch", "Dutch drift", "Camera", "reset", ({ last, width, height, rotation, scale }) => ({
    rotation: [key(0, rotation, "easy"), key(last, rotation + 4)],
    scale: [key(0, withRoomToMove(scale, coverLeaning(4, width, height)))],
  })),
  preset("flipIn", "Flip in", "3D", "cube", ({ rate, rotY, opacity }) => ({
    rotY: [key(0, rotY - 90, "outExpo"), key(0.7 * rate, rotY)],
    opacity: [key(0, 0, "outExpo"), key(0.2 * rate, opacity)],
  })),
  preset("tiltIn", "Tilt in", "3D", "cube", ({ rate, rotX, z }) => ({
    rotX: [key(0, rotX + 70, "outExpo"), key(0.8 * rate, rotX)],
    z: [key(0, z - 600, "outExpo"), key(0.8 * rate, z)],
  })),
  preset("orbit", "Orbit", "3D", "cube", ({ last, rotY }) => ({
    rotY: [key(0, rotY - 24, "ioCubic"), key(last, rotY + 24)],
  })),
  preset("cardFlip", "Card flip", "3D", "cube", ({ rate, middle, rotY }) => {
    const half = Math.round(middle);
    return { rotY: [key(half - 0.4 * rate, rotY, "ioCubic"), key(half + 0.4 * rate, rotY + 180)] };
  }),
  preset("dolly", "Dolly in", "3D", "cube", ({ last, z }) => ({
    z: [key(0, z, "easy"), key(last, z + 380)],
  })),
];
