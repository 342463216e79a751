import { expect, test } from "vitest";
import { defaultShape, type ShapeContent, type ShapeKind } from "../../model/records/contents.ts";
import { defaultParticles } from "../../model/records/particles.ts";
import type { RasterResult } from "../pictures.ts";
import { drawSample } from "./draw-sample.ts";
import { particleRasterizer } from "./particles/particles.ts";
import { shapeRasterizer } from "./shape/shape.ts";

function alphaOf({ canvas }: RasterResult): (x: number, y: number) => number {
  const { width, height } = canvas;
  const { data } = canvas.getContext("2d")!.getImageData(0, 0, width, height);
  return (x, y) => data[4 * (Math.round(y * (height - 1)) * width + Math.round(x * (width - 1))) + 3];
}

const along = Array.from({ length: 400 }, (_, index) => index / 399);

test("shapes stay within their picture, a scribble with its wobble too", () => {
  const kinds: ShapeKind[] = ["rect", "ellipse", "arrow", "star", "burst", "scribble", "underline"];
  for (const shape of kinds) {
    for (const seed of [48, 53, 57, 97, 102]) {
      const content = { ...defaultShape(shape), w: 1600, h: 900, stroke: "#ffffff", strokeWidth: 10 };
      const alpha = alphaOf(drawSample(shapeRasterizer, content, 0, { seed, scale: 0.5 }));
      const edges = along.flatMap((at) => [alpha(at, 0), alpha(at, 1), alpha(0, at), alpha(1, at)]);
      expect(Math.max(...edges), `${shape} ${seed}`).toBe(0);
    }
  }
});

test("what is drawn on and off is the outline, an arrow's head comes last", () => {
  const shown = (content: Partial<ShapeContent>, frame: number) => {
    const full = { ...defaultShape(content.shape), w: 400, h: 200, strokeWidth: 10, ...content };
    return alphaOf(drawSample(shapeRasterizer, full, frame, { length: 60 }));
  };
  const trimmed = shown({ shape: "rect", stroke: "#ffffff", trimStart: 0.3, trimEnd: 0.3 }, 30);
  expect([trimmed(0.5, 0.5), trimmed(0.5, 0.055)]).toEqual([255, 0]);
  // The upper barb of the head, and the shaft near its start
  const arrow = (frame: number) => {
    const alpha = shown({ shape: "arrow", drawIn: 20, drawOut: 20 }, frame);
    return [alpha(0.1, 0.5) > 0, alpha(0.806, 0.27) > 0];
  };
  expect([0, 10, 30, 50].map(arrow)).toEqual([
    [false, false],
    [true, false],
    [true, true],
    [false, true],
  ]);
});

test("particles are the same whenever they are asked for, and others for another seed", () => {
  const draw = (preset: "embers" | "fireworks", frame: number, seed = 3) => {
    const content = { ...defaultParticles(preset), seed };
    const { canvas } = drawSample(particleRasterizer, content, frame, { scale: 0.2 });
    return canvas.getContext("2d")!.getImageData(0, 0, canvas.width, canvas.height).data;
  };
  for (const preset of ["embers", "fireworks"] as const) {
    const before = draw(preset, 20);
    draw(preset, 70);
    expect(draw(preset, 20)).toEqual(before);
    expect(draw(preset, 20, 4)).not.toEqual(before);
    expect(before.some((value) => value > 0)).toBe(true);
  }
});
