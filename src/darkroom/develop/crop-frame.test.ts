/*
 * Checks the geometry of the crop frame in plain numbers, without a page. A crop goes through
 * straightening, quarter turns and drags, and the results are compared as shapes, grips and stage
 * positions.
 */
import { expect, test } from "vitest";
import { cropInsidePhoto, identityCrop, type PhotoCrop } from "../../photo/edits/crop.ts";
import {
  cropPlace,
  draggedCrop,
  frameOnStage,
  gripAt,
  straightened,
  swapped,
  turned,
  withAspect,
} from "./crop-frame.ts";

const photo = { width: 3000, height: 2000 };
/**
 * Less 45 pixels of air on each side, 1000 by 800 are left. The upright photo gets the scale
 * min(1000 / 3000, 800 / 2000) = 1/3, so its frame runs from x 45 to 1045.
 */
const stage = { width: 1090, height: 890 };
/**
 * Measured in photo pixels: the whole photo has w and h of 1, yet a shape of 1.5.
 */
const shape = ({ w, h }: PhotoCrop) => (w * photo.width) / (h * photo.height);

test("straightened by one drag and back, the whole photo is there again", () => {
  const tilted = straightened(identityCrop, 10, photo);
  expect(tilted.w).toBeLessThan(0.9);
  expect(cropInsidePhoto(tilted, photo)).toBe(true);
  expect(straightened(identityCrop, 0, photo)).toEqual(identityCrop);
});

test("a crop that is put on its side keeps all that it showed, and the list of shapes follows it", () => {
  const lying = withAspect({ crop: identityCrop, aspect: "free" }, "3:2", photo);
  const upright = turned(lying, photo, -1);
  expect(upright).toMatchObject({ aspect: "2:3", crop: { angle: -90 } });
  expect(shape(upright.crop)).toBeCloseTo(2 / 3);
  expect(cropInsidePhoto(upright.crop, photo)).toBe(true);
  // The sides become 2/3 and 3/2 of the photo's width and height, so their product stays 1.
  expect(upright.crop.w * upright.crop.h).toBeCloseTo(1);
  expect(turned(upright, photo, 1)).toMatchObject({ aspect: "3:2", crop: { angle: 0 } });
  expect(swapped(lying, photo).aspect).toBe("2:3");
  const original = turned({ crop: identityCrop, aspect: "original" }, photo, 1);
  expect(original.aspect).toBe("original");
});

test("edges are dragged along their whole line, stop before each other, and never leave the photo", () => {
  const place = cropPlace(identityCrop, photo, stage);
  const frame = frameOnStage(identityCrop, photo, place);
  // At y 5 this is far above the frame, but still on the line of its right edge.
  expect(gripAt({ x: frame.right + 5, y: 5 }, frame)).toBe("e");
  expect(gripAt({ x: frame.left - 5, y: frame.top + 5 }, frame)).toBe("nw");
  expect(gripAt({ x: 500, y: 400 }, frame)).toBe("move");
  expect(gripAt({ x: 5, y: 5 }, frame)).toBe("rotate");
  const press = { at: { x: frame.right, y: 400 }, crop: identityCrop, place, ratio: undefined };
  const narrow = draggedCrop({ ...press, grip: "e" }, { x: frame.left - 200, y: 400 }, photo)!;
  expect(frameOnStage(narrow, photo, place).right - frame.left).toBeCloseTo(20);
  expect(draggedCrop({ ...press, grip: "e" }, { x: frame.right + 40, y: 400 }, photo)).toBe(null);
  expect(draggedCrop({ ...press, grip: "move" }, { x: frame.right + 40, y: 400 }, photo)).toBe(null);
  // The pointer asks for 300 pixels of width and about 88 of height. The larger one wins, so the
  // square gets sides of 300.
  const corner = draggedCrop({ ...press, grip: "se", ratio: 1 }, { x: frame.left + 300, y: 200 }, photo)!;
  expect(shape(corner)).toBeCloseTo(1);
});
