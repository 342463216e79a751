/*
 * Runs Develop in a real page against the photo library: a test adds a drawn picture, shows the
 * view, works it with clicks, keys and pointer events, then reads the steps shown and the edits
 * stored. Drawing and storing finish later than the event that starts them, so most results are
 * polled for. Several tests go to another photo or start a drag while something is still
 * unfinished, as that is where work could get lost.
 */
import { useState } from "react";
import { expect, test } from "vitest";
import { hand } from "../../../tests/page/hand.ts";
import { named, show } from "../../../tests/page/show.tsx";
import { openLibraryPhoto } from "../../photo/edits/photo-design.ts";
import type { PhotoEdits } from "../../photo/edits/photo-edits.ts";
import { addLibraryPhoto, listLibraryPhotos } from "../../photo/library/library-store.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { samplePhoto } from "../../photo/library/sample-photo.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { canvasToBlob, context2D, createCanvas } from "../../render/canvas.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { DevelopView } from "./develop-view.tsx";

const [width, height] = [300, 200];

/**
 * Draws a picture of smooth tones with one hard-edged block and stores it with its record. Without
 * edits the record gets no such key, so stored gives undefined until something is written.
 */
async function addPhoto(id: string, edits?: PhotoEdits) {
  const picture = createCanvas(width, height);
  const context = context2D(picture);
  const colours = context.createLinearGradient(0, 0, width, height);
  // Three colours at 0, 0.5 and 1 along the diagonal.
  for (const [place, colour] of ["#203050", "#c08040", "#f0e0b0"].entries())
    colours.addColorStop(place / 2, colour);
  context.fillStyle = colours;
  context.fillRect(0, 0, width, height);
  context.fillStyle = "#305020";
  context.fillRect(60, 90, 80, 70);
  const photo = samplePhoto({
    id,
    name: `${id}.png`,
    width,
    height,
    thumb: picture.toDataURL("image/jpeg"),
    ...(edits && { edits }),
  });
  await addLibraryPhoto(photo, await canvasToBlob(picture, "image/png"));
  return photo;
}

/**
 * The newest step comes first, "Opened" last.
 */
const labels = () => [...document.querySelectorAll(".steps-list button")].map((each) => each.ariaLabel);
/**
 * Reads the library anew on each call, so it sees what was written and not what the view holds.
 */
const stored = async (id: string) => (await listLibraryPhotos()).find((photo) => photo.id === id)?.edits;

// Adjustments, a mask, a filter and a tilted crop go in together, so a difference in any of them,
// or in their order, can show up.
test("a photo looks in Develop as it does when it is opened as a design and exported", async () => {
  const photo = await addPhoto("alike", {
    adjustments: {
      exposure: 10,
      look: "golden",
      lookAmount: 80,
      locals: [
        { id: "m", kind: "linear", adj: { exposure: -40 }, from: { x: 0.5, y: 0 }, to: { x: 0.5, y: 0.7 } },
      ],
    },
    filters: [{ id: "f", kind: "lut", mode: "noir", amount: 60 }],
    crop: { cx: 0.5, cy: 0.55, w: 0.6, h: 0.7, angle: 6 },
  });
  const design = await openLibraryPhoto(photo);
  const exported = await renderArtboard(design, design.artboards[0]!, new ImageCache());
  const place = show(<DevelopView photo={photo} />);
  place.style.cssText = "display: flex; width: 1100px; height: 600px";
  // At 1:1 a photo pixel is a screen pixel, so neither picture has to be scaled for the
  // comparison.
  named("1:1").click();
  const wanted = context2D(exported).getImageData(0, 0, exported.width, exported.height).data;
  const furthest = () => {
    const canvas = place.querySelector<HTMLCanvasElement>(".develop-stage canvas")!;
    // The crop lies in the middle of the stage, so the export is compared with the middle of the
    // canvas. Half pixels are rounded, as a copy between pixels would blur.
    const [x, y] = [(canvas.width - exported.width) / 2, (canvas.height - exported.height) / 2];
    const copy = context2D(createCanvas(exported.width, exported.height));
    copy.drawImage(canvas, -Math.round(x), -Math.round(y));
    const shown = copy.getImageData(0, 0, exported.width, exported.height).data;
    // The pixel data is a typed array, and so is what map gives, which is why sort without a
    // function goes by number.
    const apart = shown.map((value, at) => Math.abs(value - wanted[at]!)).sort();
    // The difference that 99.5 percent of the values don't pass, so a few odd pixels along edges
    // can't fail the test.
    return apart[Math.floor(apart.length * 0.995)]!;
  };
  // 0.6 of the photo's 300 pixels.
  expect(exported.width).toBe(180);
  await expect.poll(furthest, { timeout: 30_000 }).toBeLessThan(4);
});

/**
 * One press, a run of values, one release: the slider gets it as a single gesture. The events have
 * to bubble, since React listens at the root.
 */
function drag(slider: HTMLInputElement, ...values: readonly number[]): void {
  slider.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true, button: 0 }));
  for (const value of values) {
    slider.valueAsNumber = value;
    slider.dispatchEvent(new Event("input", { bubbles: true }));
  }
  slider.dispatchEvent(new PointerEvent("pointerup", { bubbles: true }));
}

/**
 * Changes the photo under a DevelopView that stays mounted. Mounting a new one would pass by the
 * change of desks that these tests are about.
 */
function Photos({ first, second }: { readonly first: PhotoRecord; readonly second: PhotoRecord }) {
  const [photo, setPhoto] = useState(first);
  return (
    <>
      <button type="button" onClick={() => setPhoto(second)}>
        Next
      </button>
      <DevelopView photo={photo} />
    </>
  );
}

test("a frame that was not applied yet is kept when the next photo comes", async () => {
  const [first, second] = [await addPhoto("cropped"), await addPhoto("next")];
  const place = show(<Photos first={first} second={second} />);
  named("Crop", place).click();
  await expect.poll(() => place.querySelector("[aria-label='Turn left']")).not.toBeNull();
  named("Turn left", place).click();
  // Done was never pressed: leaving the photo is what applies the frame.
  named("Next", place).click();
  await expect.poll(() => stored("cropped")).toMatchObject({ crop: { angle: -90 } });
  expect(await stored("next")).toBe(undefined);
});

test("a drag is one step, and what is changed last is stored on the photo that was left", async () => {
  const [first, second] = [await addPhoto("first"), await addPhoto("second")];
  const place = show(<Photos first={first} second={second} />);
  drag(named("Exposure", place), 5, 18, 30);
  // Three values came in, but only the last makes a step.
  await expect.poll(labels).toEqual(["Exposure +30", "Opened"]);
  named("Undo", place).click();
  expect(await stored("first")).toBe(undefined);
  named("Redo", place).click();
  // Follows Redo without a wait, so the edit has to be stored on the way out, and under the first
  // photo's id.
  named("Next", place).click();
  await expect.poll(() => stored("first")).toMatchObject({ adjustments: { exposure: 30 } });
  expect(await stored("second")).toBe(undefined);
});

test("edits that a sidecar brings for the open photo show, and what is done next keeps them", async () => {
  const first = await addPhoto("open");
  // The same id with other edits, so the view keeps its desk and has to take them in.
  const second = { ...first, edits: { adjustments: { contrast: 130 } } };
  const place = show(<Photos first={first} second={second} />);
  named("Next", place).click();
  await expect.poll(labels).toEqual(["Contrast +30", "Opened"]);
  drag(named("Exposure", place), 20);
  await expect.poll(() => stored("open")).toMatchObject({ adjustments: { contrast: 130, exposure: 20 } });
});

test("a typed number is there before the mask that is drawn next, which is one step", async () => {
  const place = show(<DevelopView photo={await addPhoto("typed")} />);
  place.style.cssText = "display: flex; width: 1100px; height: 600px";
  const canvas = () => place.querySelector(".develop-stage canvas")!;
  await expect.poll(() => canvas().parentElement!.ariaBusy, { timeout: 30_000 }).toBe("false");
  named("Radial", place).click();
  named("Exposure", place).closest("label")!.querySelector("output")!.click();
  await expect.poll(() => document.activeElement?.ariaLabel).toBe("Exposure value");
  document.execCommand("insertText", false, "30");
  // Enter was never pressed. The press itself has to finish the typed number, and before the mask
  // begins: the steps below have Exposure under Masks.
  await hand.press(canvas());
  await hand.dragBy(40, 0);
  await hand.dragBy(40, 30);
  await hand.release();
  await expect.poll(labels).toEqual(["Masks", "Exposure +30", "Opened"]);
  // Without a mask it would be the photo that goes.
  const key = new KeyboardEvent("keydown", { key: "Delete", cancelable: true });
  window.dispatchEvent(key);
  // Shows that Develop took the key for the mask and held back its usual effect.
  expect(key.defaultPrevented).toBe(true);
  await expect.poll(async () => (await stored("typed"))?.adjustments).toMatchObject({ exposure: 30 });
  // The last mask leaves no empty list behind in what is stored.
  await expect.poll(async () => (await stored("typed"))?.adjustments?.locals).toBe(undefined);
  expect(place.querySelector(".vm3-local-row")).toBe(null);
});

test("a typed angle is there before the frame is dragged", async () => {
  const place = show(<DevelopView photo={await addPhoto("straightened")} />);
  place.style.cssText = "display: flex; width: 1100px; height: 600px";
  const stage = place.querySelector(".develop-stage")!;
  await expect.poll(() => stage.ariaBusy, { timeout: 30_000 }).toBe("false");
  named("Crop", place).click();
  await expect.poll(() => place.querySelector("[aria-label='Straighten']")).not.toBeNull();
  named("Straighten", place).closest("label")!.querySelector("output")!.click();
  await expect.poll(() => document.activeElement?.ariaLabel).toBe("Straighten value");
  document.execCommand("insertText", false, "0.5");
  // The corner is read while the number is still being typed. Two pixels inside it is well within
  // the 12 that gripAt allows.
  const { right, bottom } = place.querySelector(".crop-frame")!.getBoundingClientRect();
  await hand.press({ x: right - 2, y: bottom - 2 });
  await hand.dragBy(-60, -40);
  await hand.release();
  named("Done", place).click();
  // The angle shows that the typing counted, the width below that the drag did too; one working
  // from the older crop would have lost the 0.5.
  await expect.poll(() => stored("straightened")).toMatchObject({ crop: { angle: 0.5 } });
  expect((await stored("straightened"))!.crop!.w).toBeLessThan(0.95);
});
