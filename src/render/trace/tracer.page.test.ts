/*
 * Draws one circle on a canvas and has it traced twice in a row by the same tracer, checking that
 * the first request fails and that the second gives the circle's colour, box and nodes.
 */
import { expect, it } from "vitest";
import { traceDefaults } from "./options.ts";
import { createTracer } from "./tracer.ts";

it("traces beside the page in the units asked for, and drops a request for a newer one", async () => {
  const canvas = document.createElement("canvas");
  canvas.width = 2000;
  canvas.height = 1000;
  const context = canvas.getContext("2d")!;
  context.fillStyle = "#2a1530";
  context.arc(500, 500, 400, 0, 2 * Math.PI);
  context.fill();
  const tracer = createTracer();
  const older = tracer.trace(canvas, traceDefaults);
  const newer = tracer.trace(canvas, traceDefaults, { width: 200, height: 100 }, 500);
  await expect(older).rejects.toThrow(expect.objectContaining({ name: "AbortError" }));
  const [shape] = await newer;
  expect(shape.color).toBe("#2a1530");
  // The circle's left edge is at 500 - 400 = 100 of 2000 pixels, which is 10 in a width of 200.
  expect(Math.abs(shape.box.x - 10)).toBeLessThan(0.3);
  expect(Math.abs(shape.box.w - 80)).toBeLessThan(0.5);
  expect(shape.path.contours[0].nodes).toHaveLength(4);
  expect(shape.path.contours[0].nodes[0].smooth).toBe(true);
});
