/*
 * Runs the hand-off in a real page with a picture too large for session storage, then reads back
 * what was left there.
 */
import { afterEach, expect, it } from "vitest";
import { handOffToGlimmet } from "./glimmet.ts";

afterEach(() => sessionStorage.clear());

it("halves a picture that is too large for the hand-off until it fits", async () => {
  const canvas = document.createElement("canvas");
  canvas.width = canvas.height = 2400;
  const context = canvas.getContext("2d")!;
  const noise = context.createImageData(2400, 2400);
  // Noise hardly compresses as a PNG, so the data URL stays far beyond what session storage takes.
  for (let index = 0; index < noise.data.length; index++)
    noise.data[index] = (index * 7919 * (index % 97)) >> 3;
  for (let index = 3; index < noise.data.length; index += 4) noise.data[index] = 255;
  context.putImageData(noise, 0, 0);
  let calls = 0;
  window.addEventListener("plimsa-open-glimmet", () => calls++, { once: true });

  const post = { caption: "Out now", assetDataURL: canvas.toDataURL(), assetName: "out-now.png" };
  await handOffToGlimmet(post);

  const left = JSON.parse(sessionStorage.getItem("plimsa.glimmet.handoff.v1")!);
  expect(left).toMatchObject({ caption: "Out now", assetName: "out-now.png" });
  const picture = new Image();
  picture.src = left.assetDataURL;
  await picture.decode();
  // One, two or three halvings of 2400; the full width would mean that nothing was halved.
  expect([1200, 600, 300]).toContain(picture.width);
  expect(calls).toBe(1);
});
