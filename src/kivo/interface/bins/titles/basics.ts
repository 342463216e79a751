/*
 * Lists the ready-made graphics and particle looks as plain data: a label, an icon, a clip kind
 * and the fields a new clip of that kind starts with. Two small helpers build the entries, the one
 * for particles on top of the general one. The lists are built once at load, so each use of an
 * entry gets the same content objects.
 */
import type { IconName } from "../../../../kit/index.ts";
import type { ClipKind, KivoClip } from "../../../model/records/clip.ts";
import { createTitle3D, defaultShape, defaultSolid, defaultText } from "../../../model/records/contents.ts";
import { defaultParticles, type ParticlePreset } from "../../../model/records/particles.ts";

/** Something plain to build with */
export interface BasicGraphic {
  /**
   * Also the key by which a look picture finds its graphic, across both lists together. Two
   * entries of one name would both get the picture of the first.
   */
  readonly name: string;
  readonly icon: IconName;
  readonly kind: ClipKind;
  /**
   * Goes into newClip as it is, so what is left out here is left to newClip.
   */
  readonly content: Partial<KivoClip>;
  /** Of its clip, where that differs */
  readonly clipName?: string;
}

/**
 * The clip name is added only when there is one, so entries without it lack the key altogether.
 */
const graphic = (
  name: string,
  icon: IconName,
  kind: ClipKind,
  content: Partial<KivoClip> = {},
  clipName?: string,
): BasicGraphic => ({ name, icon, kind, content, ...(clipName && { clipName }) });

/**
 * The label is the preset's id with a capital: "snow" becomes "Snow". Values in the look replace
 * the preset's own, and the rest stay.
 */
const particles = (
  preset: ParticlePreset,
  look: Partial<ReturnType<typeof defaultParticles>> = {},
  icon: IconName = "particles",
) =>
  graphic(preset[0].toUpperCase() + preset.slice(1), icon, "particles", {
    particles: { ...defaultParticles(preset), ...look },
  });

/**
 * In each spread the default comes first and the changed values after it; the other way round the
 * defaults would win. Circle, Ring and Star set width and height alike to come out as wide as
 * high, while the lines, the arrow and the underline change just their height.
 */
export const basicGraphics: readonly BasicGraphic[] = [
  graphic("Text", "text", "text", { text: defaultText("Your title") }),
  graphic("Rectangle", "rect", "shape", { shape: defaultShape("rect") }),
  graphic("Circle", "ellipse", "shape", { shape: { ...defaultShape("ellipse"), w: 400, h: 400 } }),
  graphic(
    "Line (draws on)",
    "line",
    "shape",
    { shape: { ...defaultShape("line"), h: 20, drawIn: 18 } },
    "Line",
  ),
  graphic("Arrow", "arrow", "shape", { shape: { ...defaultShape("arrow"), h: 90, drawIn: 16 } }),
  graphic("Ring", "ellipse", "shape", { shape: { ...defaultShape("ring"), w: 420, h: 420, drawIn: 20 } }),
  graphic("Star", "star", "shape", { shape: { ...defaultShape("star"), w: 360, h: 360, fill: "#ffd98a" } }),
  graphic(
    "Underline swoosh",
    "wave",
    "shape",
    { shape: { ...defaultShape("underline"), h: 70, drawIn: 16 } },
    "Underline",
  ),
  graphic("Null (controller)", "keyframe", "null", {}, "Null"),
  graphic("3D camera", "cube", "camera", {}, "Camera"),
  graphic("Colour", "solid", "solid", { solid: defaultSolid("#1a1426") }),
  graphic("Gradient", "solid", "solid", {
    solid: { ...defaultSolid("#ff9ec7"), color2: "#b9a2ff", gradient: "linear", angle: 120 },
  }),
  graphic("Adjustment layer", "adjust", "adjustment"),
  graphic("3D title", "cube", "title3d", { title3d: createTitle3D("KIVO") }),
];

/**
 * The last entry goes round the particles helper because its label isn't its preset's id and its
 * clip has a name of its own.
 */
export const particleGraphics: readonly BasicGraphic[] = [
  particles("confetti"),
  particles("snow", { color: "#ffffff", color2: "#dfe8ff" }),
  particles("embers", { color: "#ffb35c", color2: "#ff6a3d" }),
  particles("bokeh", { color: "#ffd98a", color2: "#ff9ec7", count: 40 }),
  particles("sparkles", { color: "#ffe7a3", color2: "#ffffff", count: 50 }, "sparkle"),
  particles("fireworks", {}, "sparkle"),
  particles("bubbles"),
  particles("smoke"),
  particles("fireflies"),
  particles("leaves"),
  particles("glitter", {}, "sparkle"),
  particles("magic", {}, "sparkle"),
  graphic(
    "Particle emitter",
    "particles",
    "particles",
    { particles: defaultParticles("custom") },
    "Particles",
  ),
];
