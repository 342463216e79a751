import { expect, test } from "vitest";
import { pictures } from "../../store/pictures.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { changeable, nextVersion, type Pixels } from "./picture-versions.ts";

const [w, h] = [2200, 2000];
const changedRows = 1900;

/** As it is seen on white */
const rowOf = (picture: Pixels, y: number): readonly number[] => {
  const context = context2D(createCanvas(w, 1));
  context.fillStyle = "#ffffff";
  context.fillRect(0, 0, w, 1);
  context.drawImage(picture, 0, -y);
  return [...context.getImageData(0, 0, w, 1).data];
};

test("a change of most of a cut-out leaves its other pixels and the picture before it exactly as they are", async () => {
  const canvas = createCanvas(w, h);
  const context = context2D(canvas);
  const fade = context.createLinearGradient(0, 0, w, 0);
  fade.addColorStop(0, "rgb(200 90 30 / 0)");
  fade.addColorStop(1, "rgb(40 160 250)");
  context.fillStyle = fade;
  context.fillRect(0, 0, w, h);
  const source = pictures.addCanvas(canvas);
  const [top, edge] = [rowOf(canvas, 5), rowOf(canvas, h - 1)];

  const before = await changeable(source);
  const data = new Uint8ClampedArray(4 * w * changedRows).fill(255);
  const large = (await nextVersion(before, [{ x: 0, y: 0, w, h: changedRows, data }]))();
  const after = await changeable(large);
  expect(rowOf(after.picture, 5).every((value) => value === 255)).toBe(true);
  expect(rowOf(after.picture, h - 1)).toEqual(edge);
  expect(rowOf((await changeable(source)).picture, 5)).toEqual(top);
  expect((await pictures.blob(large)).type).toBe("image/png");

  const spot = new Uint8ClampedArray(4 * 10 * 10).fill(255);
  const small = (await nextVersion(after, [{ x: w - 10, y: h - 10, w: 10, h: 10, data: spot }]))();
  const last = rowOf((await changeable(small)).picture, h - 1);
  expect(last.slice(-40).every((value) => value === 255)).toBe(true);
  expect(last.slice(0, -40)).toEqual(edge.slice(0, -40));
});
