import { answerRequests } from "../../../../base/worker-pool.ts";
import { Compositor } from "../../../engine/compositor/compositor.ts";
import type { ContentProvider } from "../../../engine/pictures.ts";
import { createEffect, effectById } from "../../../model/catalogs/effects.ts";
import { type KivoClip, newClip } from "../../../model/records/clip.ts";
import { createProject, type KivoProject } from "../../../model/records/project.ts";
import { createTransform } from "../../../model/records/transform.ts";
import { paintScene, type SceneName } from "./scenes.ts";

export interface LookTask {
  readonly kind: "transition" | "effect";
  readonly id: string;
}

/** Small, so that what looks do by pixels is seen in a tile */
const [width, height] = [390, 150];
const bare = { ...createProject("Looks", width, height, 30), background: "#8f8a85" };
const scenes = {
  evening: paintScene("evening", width, height),
  morning: paintScene("morning", width, height),
};

const sources: ContentProvider<KivoClip> = {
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

function filmOf({ kind, id }: LookTask): { film: KivoProject; frame: number } {
  if (kind === "effect") {
    const effects = [createEffect(effectById(id)!)];
    const transform = { ...createTransform(), scale: around.has(id) ? 0.7 : 1 };
    return { film: { ...bare, clips: [scene("evening", 0, { effects, transform })] }, frame: moment };
  }
  const clips = [scene("evening", 0), scene("morning", length, { transIn: { type: id, length } })];
  const done = early.has(id) ? earlyProgress : progress;
  return { film: { ...bare, clips }, frame: Math.round((0.5 + done) * length) };
}

let compositor: Compositor | undefined;

answerRequests<LookTask, ImageBitmap>(
  (task) => {
    if (compositor?.context.lost) compositor = undefined;
    compositor ??= new Compositor(new OffscreenCanvas(width, height), true);
    const { film, frame } = filmOf(task);
    compositor.redraw(film, frame, sources, { scale: 1 });
    return (compositor.canvas as OffscreenCanvas).transferToImageBitmap();
  },
  (picture) => [picture],
);
