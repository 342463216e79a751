import { expect, onTestFinished, test } from "vitest";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { Adjustments, Layer } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import { createArtboardPainter } from "../artboard/artboard-painter.ts";
import { canvasToBlob, context2D, createCanvas } from "../canvas.ts";
import { ImageCache } from "../image-cache.ts";
import { gradeWorkers, gradeWorkersReady } from "./grade-pool.ts";
import { gradeHere, gradeRequest } from "./grade-request.ts";
import {
  type GradeRequest,
  gradedPicture,
  runGradeJob,
  runGradeJobs,
  setInteractivePreview,
  subscribeFullQuality,
  subscribeGradeReady,
} from "./graded-picture.ts";

const photo = paintedPhoto(3000, 2000);

function paintedPhoto(width: number, height: number): HTMLCanvasElement {
  const canvas = createCanvas(width, height);
  const context = context2D(canvas);
  const gradient = context.createLinearGradient(0, 0, width, height);
  for (const [i, colour] of ["#123", "#c84", "#9bd", "#fff"].entries()) gradient.addColorStop(i / 3, colour);
  context.fillStyle = gradient;
  context.fillRect(0, 0, width, height);
  return canvas;
}

const layer = (id: string, adjustments: Adjustments) =>
  ({ id, kind: "image", x: 0, y: 0, w: 100, h: 100, adjustments }) as Layer;

/**
 * Shifts the picture so that the wanted place falls on a canvas of one pixel. The place is a
 * fraction of the size, so grades of different sizes can be compared: 0.5 is column 1500 of 3000
 * and column 671 of 1342.
 */
const pixel = (picture: unknown, x = 0.5, y = 0.5) => {
  const { width, height } = picture as HTMLCanvasElement;
  const canvas = createCanvas(1, 1);
  context2D(canvas).drawImage(picture as HTMLCanvasElement, -Math.floor(width * x), -Math.floor(height * y));
  return [...context2D(canvas).getImageData(0, 0, 1, 1).data];
};

const size = (picture: unknown) => {
  const { width, height } = picture as HTMLCanvasElement;
  return [width, height];
};

/** Draws again whenever told to, as the board does, until the picture is as wanted. */
async function drawUntil(draw: () => unknown, done: (picture: unknown) => boolean): Promise<unknown> {
  let picture = draw();
  while (!done(picture)) {
    // No await stands between drawing and subscribing, so a grade that finishes in a later task
    // can't slip through in between. A picture that never comes ends in the test's timeout.
    await new Promise<void>((resolve) => {
      const stop = subscribeGradeReady(() => {
        stop();
        resolve();
      });
    });
    picture = draw();
  }
  return picture;
}

test("pictures are graded at the next step at or above the size wanted", () => {
  const images = new ImageCache();
  const item = layer("sizes", { exposure: 20 });
  const at = (factor: number) =>
    size(gradedPicture(item, photo, "p", 3000 * factor, 2000 * factor, { images }, 1000));
  // The steps expected here lie a factor of √2 apart. 0.3 falls between 0.25 and 0.354 and takes
  // the upper one, 3000 * 0.3536 = 1061. A factor of 2 stops at the picture's own size.
  expect([at(0.5), at(0.3), at(2)]).toEqual([
    [1500, 1000],
    [1061, 707],
    [3000, 2000],
  ]);
});

test.each(["image/jpeg", "image/png"])(
  "workers see the same pixels of a decoded %s as the page",
  async (type) => {
    const canvas = paintedPhoto(1200, 900);
    // Clearing first leaves the overlap with only the fill's alpha of 0x60, or 96. The PNG thus
    // has clear, half-transparent and opaque places, while a JPEG stores no alpha, so one case is
    // opaque and the other is not.
    context2D(canvas).clearRect(100, 300, 700, 300);
    context2D(canvas).fillStyle = "#c8408060";
    context2D(canvas).fillRect(300, 200, 700, 500);
    const decoded = await createImageBitmap(await canvasToBlob(canvas, type));
    const request = gradeRequest(layer(type, { clarity: 30, exposure: 10 }), decoded, type, 1, 1000);
    // Each pixel's four bytes are compared as one number, so a failure gives the index of the
    // pixel.
    const [there, here] = [await runGradeJob(request), gradeHere(request)].map(
      (graded) => new Uint32Array(context2D(graded).getImageData(0, 0, 1200, 900).data.buffer),
    );
    expect(there!.findIndex((value, at) => value !== here![at])).toBe(-1);
  },
);

test("photos of one size in two designs keep their own pixels", () => {
  // Kept base pixels are found by source key, size and retouching, not by layer. With size and
  // retouching equal, only the ids from the two separate caches keep the photos apart.
  const graded = ["#d02020", "#2020d0"].map((colour) => {
    const picture = createCanvas(60, 40);
    context2D(picture).fillStyle = colour;
    context2D(picture).fillRect(0, 0, 60, 40);
    const images = new ImageCache();
    const item = layer(colour, { contrast: 10 });
    return pixel(gradedPicture(item, picture, images.idFor(picture), 60, 40, { images }, 60));
  });
  expect(graded.map(([red, , blue]) => red! > blue!)).toEqual([true, false]);
});

test("a drag shows reduced grades and ends at the newest; letting go brings the full picture by itself", async () => {
  const images = new ImageCache();
  const draw = (exposure: number, asyncGrade = true) =>
    gradedPicture(layer("drag", { exposure }), photo, "p", 3000, 2000, { images, asyncGrade }, 1000);
  let released = 0;
  const stop = subscribeFullQuality(() => released++);
  onTestFinished(() => setInteractivePreview(false));
  setInteractivePreview(true);
  // All these draws run without a pause, so no worker's answer can arrive before the last one is
  // asked for.
  draw(0.5);
  for (let exposure = 1; exposure <= 40; exposure++) draw(exposure);
  // Graded on the page at 1200 pixels wide, while the preview is about 1342, hence the tolerance
  // of 2 per channel. Exposure 40 means a gain of 2 ** 0.6, about 1.52, so the ungraded photo
  // doesn't pass.
  const wanted = pixel(gradeHere(gradeRequest(layer("x", { exposure: 40 }), photo, "p", 0.4, 1000)));
  const near = (picture: unknown) => pixel(picture).every((value, k) => Math.abs(value - wanted[k]) <= 2);
  const reduced = await drawUntil(() => draw(40), near);
  expect(size(reduced)[0]).toBeCloseTo(1342, -1);
  expect(size(draw(40, false)), "files never get a preview").toEqual([3000, 2000]);

  // The listener is removed right after this, so the count of 1 shows that the signal comes during
  // this call and that none came during the drag.
  setInteractivePreview(false);
  stop();
  expect(released).toBe(1);
  // 41 was not drawn during the drag, so its full grade has to be made now; drawing it again must
  // return the very same canvas.
  const full = await drawUntil(
    () => draw(41),
    (picture) => size(picture)[0] === 3000,
  );
  expect(full).toBe(draw(41));
  // 10 was passed over during the drag; going back to it must still end in full size.
  const undone = await drawUntil(
    () => draw(10),
    (picture) => size(picture)[0] === 3000,
  );
  expect(pixel(undone)).toEqual(pixel(draw(10, false)));
});

test("a layer seen at two sizes at once gets both in full", async () => {
  const images = new ImageCache();
  const item = layer("twice", { exposure: 10 });
  const at = (factor: number) =>
    gradedPicture(item, photo, "p", 3000 * factor, 2000 * factor, { images, asyncGrade: true }, 1000);
  // All three sizes must be there in one pass, so the grade for one size may not push out
  // another's. The factor 0.7 goes up to 0.7071, which gives 2121.
  const sizes = () => [at(1), at(0.7), at(0.25)].map((picture) => size(picture)[0]);
  await drawUntil(sizes, (found) => String(found) === "3000,2121,750");
});

test.each([2, 0.5])("an artboard on screen at scale %d ends at the new grade", async (scale) => {
  const src = pictures.addCanvas(photo);
  const images = new ImageCache();
  await images.load(src);
  const canvas = createCanvas(600 * scale, 400 * scale);
  const painter = createArtboardPainter(canvas);
  const paint = (adjustments: Adjustments) => {
    // The fixed id makes both paints the same layer with only its adjustments changed.
    const item = { ...createLayer("image", { src, x: 0, y: 0, w: 100, h: 100 }), id: "shown", adjustments };
    const doc = designFromArtboards([
      { name: "Page", width: 600, height: 400, background: "#fff", layers: [item] },
    ]);
    return () => {
      painter.paint(doc.artboards[0], { doc, images, asyncGrade: true }, { scale, left: 0, top: 0 });
      return canvas;
    };
  };
  // The photo's middle has a red of about 178. Exposure -100 is a gain of 2 ** -1.5, which gives
  // about 63, and 100 is a gain of 2.83, which clips at 255. The ungraded photo meets neither
  // condition, and the old dark grade can't pass for the new one.
  const dark = paint({ exposure: -100 });
  await drawUntil(dark, (picture) => pixel(picture)[0] < 80);
  await drawUntil(paint({ exposure: 100 }), (picture) => pixel(picture)[0] === 255);
});

test("when workers die nothing hangs: jobs end as failed and the page grades", async () => {
  const requests = new Map<string, GradeRequest>();
  const images = new ImageCache();
  const item = layer("dead", { contrast: 130 });
  const draw = (more: object) => gradedPicture(item, photo, "p", 3000, 2000, { images, ...more }, 1000);
  // With `collect`, drawing returns the ungraded photo and notes the request in the map, to be run
  // below.
  expect(draw({ collect: requests })).toBe(photo);
  const before = await runGradeJobs(requests);
  expect([...before.values()].map(size)).toEqual([[3000, 2000]]);
  expect(draw({ pregraded: before })).toBe([...before.values()][0]);

  // Not awaited yet, so that the jobs are under way when the error strikes.
  const running = runGradeJobs(requests);
  // The event is handled before dispatchEvent returns: an error in one worker ends them all and
  // rejects every job, and the pool never starts again on this page.
  gradeWorkers()![0].dispatchEvent(new Event("error"));
  expect(await running).toEqual(new Map());
  expect(gradeWorkersReady()).toBe(false);
  expect(pixel(draw({}))).toEqual(pixel([...before.values()][0]));
});
