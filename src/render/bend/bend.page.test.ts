/*
 * Bends real canvases through `bendPicture` and its workers, then reads single bytes of the
 * patches. One field is written by hand, the other comes from `fieldThrough` and is open.
 */
import { expect, test } from "vitest";
import { createCanvas } from "../canvas.ts";
import { bendPicture } from "./bend-picture.ts";
import { fieldThrough } from "./field-through.ts";

/** White on the left half, nothing on the right one, moved by half a pixel within the left part of the field */
test("edges of a cut-out keep their colour, and what doesn't move is left alone", async () => {
  const canvas = createCanvas(1100, 40);
  const context = canvas.getContext("2d")!;
  context.fillStyle = "#ffffff";
  context.fillRect(0, 0, 50, 40);
  const field = { w: 110, h: 4, dx: new Float32Array(440), dy: new Float32Array(440) };
  // A cell is 1100 / 110 = 10 pixels wide, so 0.05 cells fetch from half a pixel further right.
  for (let row = 0; row < 4; row++) field.dx.fill(0.05, row * 110, row * 110 + 30);
  const patches = await bendPicture(canvas, field);
  // Cells 0 to 29 reach into the squares at 0 and 256; the one at 512 begins at cell 51, where all
  // is zero.
  expect(patches.map(({ x }) => x)).toEqual([0, 256]);
  const [patch] = patches;
  const pixel = (x: number) => [...patch.data.subarray(4 * x, 4 * x + 4)];
  // Halfway between white and clear: alpha halves, but the colour stays white because pixels are
  // mixed multiplied by alpha.
  expect(pixel(49)).toEqual([255, 255, 255, 128]);
  expect(pixel(20)).toEqual([255, 255, 255, 255]);
  expect(pixel(50)).toEqual([0, 0, 0, 0]);
});

test("beside a turned picture there is nothing, also on the way between cells", async () => {
  const canvas = createCanvas(1600, 1067);
  // The default fill is opaque black, so only alpha tells the picture from nothing.
  canvas.getContext("2d")!.fillRect(0, 0, 1600, 1067);
  for (const turn of [0.32, 0.35, 0.48]) {
    const map = ({ x, y }: { x: number; y: number }) => ({
      x: 225 + (x - 225) * Math.cos(turn) - (y - 150) * Math.sin(turn),
      y: 150 + (x - 225) * Math.sin(turn) + (y - 150) * Math.cos(turn),
    });
    const patches = await bendPicture(canvas, fieldThrough(450, 300, { map, count: 30 }));
    const corner = patches.find(({ x, y }) => x + y === 0)!;
    // 100 pixels of the top row, about 28 cells. At 0.32 the picture begins near cell 37 and the
    // ring around it near 22, so the jump from `nowhere` is among them.
    expect(corner.data.subarray(0, 400).every((value) => value === 0)).toBe(true);
  }
});
