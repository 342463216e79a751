import { answerRequests } from "../../../../base/worker-pool.ts";
import { startText } from "../../../../render/text/start.ts";
import { Compositor } from "../../../engine/compositor/compositor.ts";
import type { ContentProvider } from "../../../engine/pictures.ts";
import { DrawnClips } from "../../../engine/rasters/drawn-clips.ts";
import type { SoundKind } from "../../../engine/sound/designer/presets.ts";
import { createEffect, effectById } from "../../../model/catalogs/effects.ts";
import { type KivoClip, newClip } from "../../../model/records/clip.ts";
import { createProject, type KivoProject } from "../../../model/records/project.ts";
import { createTransform } from "../../../model/records/transform.ts";
import { insertTitle, TITLES } from "../../../model/templates/titles.ts";
import { basicGraphics, particleGraphics } from "../titles/basics.ts";
import { cutToContent } from "./cut-to-content.ts";
import { paintScene, type SceneName } from "./scenes.ts";
import { drawSound } from "./sound-look.ts";

export interface LookTask {
  readonly kind: "transition" | "effect" | "title" | "graphic" | "sound";
  /** Graphics go by their name. */
  readonly id: string;
}

/** Small, so that what looks do by pixels is seen in a tile */
const [width, height] = [390, 150];
const bare = { ...createProject("Looks", width, height, 30), background: "#8f8a85" };
const scenes = {
  evening: paintScene("evening", width, height),
  morning: paintScene("morning", width, height),
};

const painted: ContentProvider<KivoClip> = {
  frame: () => null,
  lut: () => null,
  raster: ({ name }) => ({ image: scenes[name as SceneName], w: width, h: height, version: name }),
};

/** Frames into a clip at which moving effects have begun */
const moment = 12;
const length = 100;
const progress = 0.42;
/** In their middle they are all black or white. */
const early: ReadonlySet<string> = new Set(["dipblack", "dipwhite", "additive", "flash"]);
const earlyProgress = 0.2;
/** They work on the edges of a picture, so those have to be seen. */
const around: ReadonlySet<string> = new Set(["shadow", "stroke"]);

const scene = (name: SceneName, start: number, more: Partial<KivoClip> = {}): KivoClip =>
  newClip("solid", bare.tracks[0].id, start, length, { name, ...more });

interface Moment {
  readonly film: KivoProject;
  readonly frame: number;
}

function lookAt(kind: "transition" | "effect", id: string): Moment {
  if (kind === "effect") {
    const effects = [createEffect(effectById(id)!)];
    const transform = { ...createTransform(), scale: around.has(id) ? 0.7 : 1 };
    return { film: { ...bare, clips: [scene("evening", 0, { effects, transform })] }, frame: moment };
  }
  const clips = [scene("evening", 0), scene("morning", length, { transIn: { type: id, length } })];
  const done = early.has(id) ? earlyProgress : progress;
  return { film: { ...bare, clips }, frame: Math.round((0.5 + done) * length) };
}

/** As large as a film, for what is drawn to its measures; the tile shows the part where something is. */
const large = { ...createProject("Titles", 1920, 1080, 30), background: "#181716" };
const largeScale = 0.5;
/** By then all has come in and nothing goes yet. */
const middle = 0.55;

/** A part of a frame, so that flakes and sparks are more than dots */
const small = { ...large, width: 640, height: 246 };

function titleAt(id: string): Moment {
  const { project } = insertTitle(large, TITLES.find((title) => title.id === id)!, 0);
  const end = Math.max(...project.clips.map((clip) => clip.start + clip.length));
  return { film: project, frame: Math.round(middle * end) };
}

function graphicAt(name: string): Moment {
  const graphics = [...basicGraphics, ...particleGraphics];
  const { kind, content } = graphics.find((graphic) => graphic.name === name)!;
  const film = kind === "particles" ? small : large;
  const clip = newClip(kind, film.tracks[0].id, 0, length, content);
  return { film: { ...film, clips: [clip] }, frame: Math.round(middle * length) };
}

let compositor: Compositor | undefined;
let fonts: Promise<void> | undefined;

function draw({ film, frame }: Moment, sources: ContentProvider<KivoClip>, scale: number): OffscreenCanvas {
  if (compositor?.context.lost) compositor = undefined;
  compositor ??= new Compositor(new OffscreenCanvas(width, height), true);
  compositor.redraw(film, frame, sources, { scale });
  return compositor.canvas as OffscreenCanvas;
}

answerRequests<LookTask, ImageBitmap>(
  async ({ kind, id }) => {
    if (kind === "sound") return drawSound(id as SoundKind, width, height);
    if (kind === "transition" || kind === "effect")
      return draw(lookAt(kind, id), painted, 1).transferToImageBitmap();
    const shown = kind === "title" ? titleAt(id) : graphicAt(id);
    fonts ??= startText();
    await fonts;
    const drawn = new DrawnClips();
    await drawn.load(shown.film);
    const sources: ContentProvider<KivoClip> = {
      frame: () => null,
      lut: () => null,
      raster: (clip, frame, scale) => drawn.get(shown.film, clip, frame, scale),
    };
    const picture = cutToContent(draw(shown, sources, largeScale), width, height);
    drawn.dispose();
    return picture;
  },
  (picture) => [picture],
);
