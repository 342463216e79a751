import type { AudioFx } from "./audio-effects.ts";
import type { ShapeContent, SolidContent, TextContent, Title3DSpec } from "./contents.ts";
import type { ClipGrade } from "./grade.ts";
import { newKivoId } from "./ids.ts";
import type { KeyframeMap } from "./keyframe.ts";
import type { ClipAnimation, ClipKey, ClipMask, EffectInstance, TransitionSpec } from "./look.ts";
import type { ParticleContent } from "./particles.ts";
import { type ClipTransform, createTransform } from "./transform.ts";

/**
 * An "adjustment" changes the picture below it, a "camera" moves every layer below its track, and a "null" is an
 * invisible handle that other clips are parented to.
 */
export type ClipKind =
  | "video"
  | "audio"
  | "image"
  | "text"
  | "shape"
  | "solid"
  | "particles"
  | "title3d"
  | "adjustment"
  | "camera"
  | "null";

export const fitModes = [
  { id: "fit", label: "Fit (letterbox)" },
  { id: "fill", label: "Fill (crop)" },
  { id: "stretch", label: "Stretch" },
  { id: "none", label: "Original size" },
] as const;

export type FitMode = (typeof fitModes)[number]["id"];

export const clipBlendModes = [
  { id: "normal", label: "Normal" },
  { id: "multiply", label: "Multiply" },
  { id: "screen", label: "Screen" },
  { id: "overlay", label: "Overlay" },
  { id: "softlight", label: "Soft light" },
  { id: "hardlight", label: "Hard light" },
  { id: "add", label: "Add" },
  { id: "lighten", label: "Lighten" },
  { id: "darken", label: "Darken" },
  { id: "difference", label: "Difference" },
  { id: "color", label: "Color" },
  { id: "luminosity", label: "Luminosity" },
] as const;

export type ClipBlendMode = (typeof clipBlendModes)[number]["id"];

export const clipLabels = ["red", "orange", "yellow", "green", "blue", "purple"] as const;

export type ClipLabel = (typeof clipLabels)[number];

/**
 * Places and lengths are frames of the project, places in media are seconds, volumes are dB. An absent field is
 * simply not there: it is never null or undefined.
 */
export interface KivoClip {
  readonly id: string;
  readonly track: string;
  readonly kind: ClipKind;
  readonly name: string;
  readonly start: number;
  /** Whole but for stills at a broken frame rate: five seconds at 29.97 are 149.85 frames. */
  readonly length: number;
  readonly enabled: boolean;
  /** Seconds at which the used part of the media begins: shown first, or last in a reversed clip */
  readonly in: number;
  readonly speed: number;
  readonly transform: ClipTransform;
  readonly fit: FitMode;
  readonly blend: ClipBlendMode;
  readonly keys: KeyframeMap;
  readonly effects: readonly EffectInstance[];
  readonly masks: readonly ClipMask[];
  readonly fadeIn: number;
  readonly fadeOut: number;
  readonly volume: number;
  readonly pan: number;
  readonly media?: string;
  /** Shared by clips that belong together, such as a picture and its sound */
  readonly link?: string;
  readonly transIn?: TransitionSpec;
  readonly reverse?: boolean;
  /** Shows the picture at `in` all the time */
  readonly freeze?: boolean;
  readonly parent?: string;
  readonly label?: ClipLabel;
  readonly anim?: ClipAnimation;
  readonly text?: TextContent;
  readonly shape?: ShapeContent;
  readonly solid?: SolidContent;
  readonly particles?: ParticleContent;
  readonly title3d?: Title3DSpec;
  readonly grade?: ClipGrade;
  readonly key?: ClipKey;
  readonly audioFx?: AudioFx;
}

export function newClip(
  kind: ClipKind,
  track: string,
  start: number,
  length: number,
  extra: Partial<KivoClip> = {},
): KivoClip {
  return {
    id: newKivoId("c"),
    track,
    kind,
    name: kind,
    start,
    length,
    enabled: true,
    in: 0,
    speed: 1,
    transform: createTransform(),
    fit: "fit",
    blend: "normal",
    keys: {},
    effects: [],
    masks: [],
    fadeIn: 0,
    fadeOut: 0,
    volume: 0,
    pan: 0,
    ...extra,
  };
}

/** The first frame after the clip */
export const clipEnd = (clip: KivoClip): number => clip.start + clip.length;
