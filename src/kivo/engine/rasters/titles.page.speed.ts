/*
 * Measures how long titles and glowing particles take to draw, and sets each time against a
 * simpler drawing timed on the same machine. Clips are loaded before timing starts, so only
 * drawing counts. A line goes through the compositor as well, while particles are read straight
 * from their canvas. Both ways run twenty frames and wait for the drawing to be done.
 */
import { type Figure, medianTime } from "../../../../tests/bench/figure.ts";
import { type KivoClip, newClip } from "../../model/records/clip.ts";
import { defaultText } from "../../model/records/contents.ts";
import { createEmitter, defaultParticles } from "../../model/records/particles.ts";
import { createProject } from "../../model/records/project.ts";
import { Compositor } from "../compositor/compositor.ts";
import type { ContentProvider } from "../pictures.ts";
import { DrawnClips } from "./drawn-clips.ts";

const film = createProject("Titles", 1920, 1080, 30);

/** Canvases put drawing off until somebody reads them. */
const finish = (canvas: OffscreenCanvas) => canvas.getContext("2d")!.getImageData(0, 0, 1, 1);

/** The first twenty frames of a clip, which all differ */
async function twentyFrames(clip: KivoClip): Promise<number> {
  const drawn = new DrawnClips();
  await drawn.load({ ...film, clips: [clip] });
  return medianTime(() => {
    for (let frame = 0; frame < 20; frame += 1)
      finish(drawn.get(film, clip, frame, 1)!.image as OffscreenCanvas);
  });
}

/** The same of a line, drawn and shown */
async function comingIn(animIn: string): Promise<number> {
  const text = { ...defaultText("The last page of the book"), size: 110, animIn, animInLen: 20 };
  const clips = [newClip("text", film.tracks[0].id, 0, 90, { text })];
  const drawn = new DrawnClips();
  await drawn.load({ ...film, clips });
  const compositor = new Compositor(new OffscreenCanvas(1920, 1080));
  const sources: ContentProvider<KivoClip> = {
    frame: () => null,
    lut: () => null,
    raster: (clip, frame, scale) => drawn.get(film, clip, frame, scale),
  };
  const time = await medianTime(async () => {
    // The animation lasts 20 frames, so each of these falls within it.
    for (let frame = 0; frame < 20; frame += 1)
      compositor.render({ ...film, clips }, frame, sources, { scale: 1 });
    // Timing has to include this wait, or it would count only the handing over of work.
    await compositor.context.finished();
  });
  compositor.dispose();
  return time;
}

const emitter = { ...createEmitter(), shape: "dot" as const, glow: 0.8, fadeIn: 0, fadeOut: 0 };
const sparks = { ...defaultParticles("magic"), count: 20, emitter };

const canvas = new OffscreenCanvas(1920, 1080);
const context = canvas.getContext("2d", { willReadFrequently: true })!;

/** As many discs that add light, with the canvas's own glow */
function withShadows(): void {
  context.reset();
  context.globalCompositeOperation = "lighter";
  context.fillStyle = sparks.color;
  context.shadowColor = sparks.color;
  context.shadowBlur = 18;
  // Twenty discs, 90 apart, from 60 to 1770: all lie within the width of 1920.
  for (let index = 0; index < 20; index += 1) {
    context.beginPath();
    context.arc(90 * index + 60, 540, 5, 0, 2 * Math.PI);
    context.fill();
  }
  finish(canvas);
}

const figures: Figure[] = [
  {
    name: "Titles: a line blurs in, three times one that fades in",
    measure: () => comingIn("blurIn"),
    // A limit relative to the machine: where the fade takes 4 ms, the blur may take 12.
    limit: async () => 3 * (await comingIn("fade")),
  },
  {
    name: "Titles: 20 glowing particles, a twentieth of canvas shadows",
    // Divided by the frames, this is the time of one picture with all its particles. The limit is
    // divided by the discs: if all twenty take 40 ms, a picture may take 2.
    measure: async () => (await twentyFrames(newClip("particles", "V1", 0, 90, { particles: sparks }))) / 20,
    limit: async () => (await medianTime(withShadows)) / 20,
  },
];

export default figures;
