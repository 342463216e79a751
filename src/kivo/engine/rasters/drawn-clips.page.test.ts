/*
 * Checks the pixels that DrawnClips gives. One test draws a film here and in a worker and wants
 * equal bytes; the other follows one 3D title from null, through its first picture, to a content
 * that isn't prepared yet.
 */
import { expect, onTestFinished, test } from "vitest";
import { type KivoClip, newClip } from "../../model/records/clip.ts";
import { createTitle3D, defaultShape, defaultText } from "../../model/records/contents.ts";
import { defaultParticles } from "../../model/records/particles.ts";
import { createProject } from "../../model/records/project.ts";
import type { FrameSource } from "../pictures.ts";
import { DrawnClips } from "./drawn-clips.ts";

const bare = createProject("Titles", 640, 360, 30);
const clip = (kind: KivoClip["kind"], extra: Partial<KivoClip>) =>
  newClip(kind, bare.tracks[0].id, 0, 90, extra);

/**
 * Four bytes for each pixel, alpha last, row after row. A null source throws here and so fails the
 * test.
 */
function pixelsOf(source: FrameSource | null): Uint8ClampedArray {
  const canvas = source!.image as OffscreenCanvas;
  return canvas.getContext("2d")!.getImageData(0, 0, canvas.width, canvas.height).data;
}

test("titles look the same on the page and in a worker", async () => {
  const text = { ...defaultText("Łódź 👩‍🚀 שלום"), size: 60, font: "Fredoka", animIn: "blurIn" };
  const film = {
    ...bare,
    clips: [
      clip("text", { text }),
      clip("shape", { shape: defaultShape("scribble") }),
      clip("particles", { particles: defaultParticles("fireworks") }),
      clip("title3d", { title3d: createTitle3D("Gold") }),
    ],
  };
  const worker = new Worker(new URL("./draw-sample.worker.ts", import.meta.url), { type: "module" });
  onTestFinished(() => worker.terminate());
  const answer = new Promise<Uint8ClampedArray[]>((resolve, reject) => {
    worker.onmessage = ({ data }) => resolve(data);
    worker.onerror = ({ message }) => reject(new Error(message));
  });
  worker.postMessage({ film, frame: 9, scale: 0.5 });

  const drawn = new DrawnClips();
  await drawn.load(film);
  const inWorker = await answer;
  for (const [index, one] of film.clips.entries()) {
    const here = pixelsOf(drawn.get(film, one, 9, 0.5));
    expect(here.length, one.kind).toBe(inWorker[index].length);
    const differing = here.reduce((count, value, i) => count + Number(value !== inWorker[index][i]), 0);
    expect(differing, one.kind).toBe(0);
    // Two blank pictures would be equal too, so some pixel must have an alpha above 100.
    expect(Math.max(...here.filter((_, i) => i % 4 === 3))).toBeGreaterThan(100);
  }
});

test("the last picture of a 3D title stays until the next can be drawn, and its letters have their holes", async () => {
  const title = clip("title3d", { title3d: { ...createTitle3D("O"), font: "serif" } });
  // Looked up only when called, since the promise puts its resolver here after DrawnClips has been
  // made.
  let ready = () => {};
  const drawn = new DrawnClips(() => ready());
  const come = new Promise<void>((resolve) => (ready = resolve));
  // Asking starts the import of the rasterizer, whose arrival ends the wait below.
  expect(drawn.get(bare, title, 0, 0.5)).toBeNull();
  await come;
  await drawn.load({ ...bare, clips: [title] });
  const first = drawn.get(bare, title, 0, 0.5);
  const pixels = pixelsOf(first);
  // Half of 640 by 360 is 320 by 180, so row 90 runs through the middle: the hole of the O at 160,
  // letter to its left and right.
  const middle = Array.from({ length: 320 }, (_, x) => pixels[4 * (90 * 320 + x) + 3] > 128);
  expect([middle[160], middle.slice(0, 160).includes(true), middle.slice(160).includes(true)]).toEqual([
    false,
    true,
    true,
  ]);
  // The clip's id stays but the content is a new object, so nothing is prepared for it and the
  // kept source itself comes back.
  const other = { ...title, title3d: createTitle3D("Other words") };
  expect(drawn.get(bare, other, 0, 0.5)).toBe(first);
});
