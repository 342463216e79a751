/*
 * Draws small films into real pixels and compares them: splitting clips must leave the pictures as
 * they were, and a mask and a crop must stay put when a title gets a way out or a glow. The
 * builders at the top make projects from clip records, `draw` renders chosen frames of one project
 * through rasters and compositor, and `differ` compares two results byte by byte. The videos are
 * made up by `pictureAt`, so a wrong source time shows as a wrong colour.
 */
import { expect, onTestFinished, test } from "vitest";
import { createEffect, effectById } from "../../model/catalogs/effects.ts";
import { splitClips } from "../../model/operations/cutting.ts";
import { type ClipKind, clipEnd, type KivoClip, newClip } from "../../model/records/clip.ts";
import {
  createTitle3D,
  defaultShape,
  defaultSolid,
  defaultText,
  type TextContent,
} from "../../model/records/contents.ts";
import { createMask } from "../../model/records/look.ts";
import { defaultParticles } from "../../model/records/particles.ts";
import { createProject, type KivoProject } from "../../model/records/project.ts";
import type { ContentProvider, FrameSource } from "../pictures.ts";
import { DrawnClips } from "../rasters/drawn-clips.ts";
import { Compositor } from "./compositor.ts";

const [width, height] = [160, 90];
const empty = createProject("Cut", 1920, 1080, 30);
const talk = { id: "talk", path: "/talk", name: "talk", kind: "video", size: 1, modified: 1 } as const;
const media = [{ ...talk, duration: 20, width, height, fps: 30, hasAudio: false }];
const [top, middle] = empty.tracks.map(({ id }) => id);

const clip = (kind: ClipKind, start: number, length: number, fields: Partial<KivoClip>, track = top) =>
  newClip(kind, track, start, length, fields);
const title = (text: Partial<TextContent>) => [
  clip("text", 0, 60, { text: { ...defaultText("Two words"), size: 300, ...text } }),
];
const film = (start: number, fields: Partial<KivoClip> = {}) =>
  clip("video", start, 60, { media: "talk", in: 3, ...fields });

/** A film each picture of which has a colour of its own */
function pictureAt(time: number): FrameSource {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  // Neighbouring pictures lie 47 degrees of hue apart, and as 47 and 360 share no divisor, 360
  // pictures pass before a hue returns. Time 3 gives picture 90 and hue 4230 % 360 = 270. The
  // 0.001 keeps a time that rounding left just below a picture from counting as the one before.
  const version = `hsl(${(Math.floor(time * 30 + 0.001) * 47) % 360} 80% 50%)`;
  context.fillStyle = version;
  context.fillRect(0, 0, width, height);
  return { image: canvas, w: width, h: height, version };
}

async function draw(project: KivoProject, frames: readonly number[]): Promise<Uint8ClampedArray[]> {
  const drawn = new DrawnClips();
  const compositor = new Compositor(new OffscreenCanvas(1, 1), true);
  const context = new OffscreenCanvas(width, height).getContext("2d", { willReadFrequently: true })!;
  onTestFinished(() => {
    drawn.dispose();
    compositor.dispose();
  });
  // Has to finish first: `raster` below is called in the middle of a redraw, which does not wait.
  await drawn.load(project);
  const sources: ContentProvider<KivoClip> = {
    frame: (_clip, _media, time) => pictureAt(time),
    lut: () => null,
    raster: (clip, frame, scale) => drawn.get(project, clip, frame, scale),
  };
  return frames.map((frame) => {
    compositor.redraw(project, frame, sources, { scale: width / project.width });
    context.drawImage(compositor.canvas, 0, 0);
    return context.getImageData(0, 0, width, height).data;
  });
}

/**
 * Rounding may shift a value by up to 12, and four larger outliers pass; the fifth makes the
 * pictures differ. Values are single channels, not pixels.
 */
const differ = (a: Uint8ClampedArray, b: Uint8ClampedArray): boolean =>
  a.filter((value, at) => Math.abs(value - b[at]!) > 12).length > 4;

test("a mask and a crop stay on their words when these get a way out and a glow", async () => {
  const [plain] = title({ size: 200 }) as [KivoClip];
  const mask = { ...createMask("rect"), y: 0.3, w: 1, h: 0.4, feather: 0 };
  const cut = { ...plain, masks: [mask], transform: { ...plain.transform, cropL: 0.3 } };
  const glow = createEffect(effectById("glow")!);
  const films = [
    cut,
    { ...cut, text: { ...cut.text!, animOut: "letterFall" } },
    { ...cut, effects: [{ ...glow, params: { ...glow.params, radius: 80, intensity: 0 } }] },
  ].map((clip) => ({ ...empty, clips: [clip] }));
  const [first, ...others] = await Promise.all(films.map(async (film) => (await draw(film, [30]))[0]!));
  // Without a bright red value somewhere, three empty pictures would count as equal.
  expect(first!.some((value, at) => at % 4 === 0 && value > 200)).toBe(true);
  expect(others.map((picture) => differ(first!, picture))).toEqual([false, false]);
});

/**
 * Its way out fills the last 15 of 60 frames, after the cut at 30, so the second half must still
 * carry the layer along.
 */
const mover = clip("null", 0, 60, { anim: { in: "none", out: "slideLeft", inLen: 15, outLen: 15 } }, middle);
const scribble = { ...defaultShape("scribble"), w: 1500, h: 800, strokeWidth: 40 };
const ring = { ...defaultShape("ring"), w: 900, h: 900, drawIn: 50, drawOut: 20 };
/**
 * Centred on the join at 60, it spans 45 to 75: the cuts at 44 and 76 fall just outside it.
 */
const dissolve = { type: "cross", length: 30 };

test.each<[string, number, readonly KivoClip[]]>([
  ["a plate that closes in the end", 30, title({ animIn: "slideUp", animOut: "fade", bgColor: "#336699" })],
  ["a marker under its words", 30, title({ animIn: "highlight", color2: "#ff0000" })],
  ["words that are being typed", 30, title({ animIn: "typewriter", animInLen: 50 })],
  ["a ring that is being drawn", 30, [clip("shape", 0, 60, { shape: ring })]],
  ["waving words that leave", 30, title({ animIn: "wave", animOut: "letterFall" })],
  ["a title in 3D that turns", 30, [clip("title3d", 0, 60, { title3d: { ...createTitle3D(), spin: 90 } })]],
  ["a scribble", 30, [clip("shape", 0, 60, { shape: scribble })]],
  ["snow", 30, [clip("particles", 0, 60, { particles: defaultParticles("snow") })]],
  ["a film that runs backwards", 31, [film(0, { reverse: true, speed: 1.5 })]],
  ["a film just behind its dissolve", 76, [film(0), film(60, { in: 9, transIn: dissolve })]],
  ["a film just before a dissolve", 44, [film(0), film(60, { in: 9, transIn: dissolve })]],
  [
    "a layer with its parent",
    30,
    [clip("solid", 0, 60, { solid: defaultSolid("#ff9ec7"), parent: mover.id }), mover],
  ],
])("a cut through %s changes no picture", async (_, at, clips) => {
  const whole = { ...empty, media, clips };
  const cut = splitClips(whole, new Set(clips.map(({ id }) => id)), at);
  // Guards against a split that did nothing, which would compare a film with itself.
  expect(cut.clips.length).toBeGreaterThan(clips.length);
  const frames = Array.from({ length: Math.max(...clips.map(clipEnd)) / 3 }, (_, index) => index * 3);
  // Every third frame may miss the seam, so it is added with its neighbours: a cut at 76 adds 75,
  // 76 and 77.
  frames.push(at - 1, at, at + 1);
  const [before, after] = [await draw(whole, frames), await draw(cut, frames)];
  expect(frames.filter((_, index) => differ(before[index]!, after[index]!))).toEqual([]);
});
