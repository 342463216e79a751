/*
 * Checks both outcomes of matchCanvas: the disc passes, then a bar of 256 of the 4096 pixels, 6.25
 * %, exceeds the tolerance of 0.3 %.
 */
import { expect, test } from "vitest";
import { matchCanvas } from "./page.ts";

test("a canvas is compared with its kept picture", async () => {
  const canvas = document.createElement("canvas");
  canvas.width = canvas.height = 64;
  const context = canvas.getContext("2d")!;
  context.fillStyle = "#bda9f6";
  context.arc(32, 32, 24, 0, 2 * Math.PI);
  context.fill();
  await matchCanvas(canvas, "golden/disc");
  context.fillRect(0, 0, 32, 8);
  await expect(matchCanvas(canvas, "golden/disc")).rejects.toThrow("looks different");
});
