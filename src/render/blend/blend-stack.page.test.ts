/*
 * Blends a layer and a moved picture over an opaque ground, once through blend stacks and once
 * with plain canvas calls, and compares the pixels for each mode. The stacks' picture is joined
 * from two regions: one stack was read ahead by prepare, the other has to read within blend.
 * Columns left of 33 keep the bare ground on both sides.
 */
import { expect, test } from "vitest";
import { layerBlendModes } from "../../design/blend-modes.ts";
import type { Rect } from "../../design/records/index.ts";
import { blendToComposite, context2D, createCanvas } from "../canvas.ts";
import { createBlendStack } from "./blend-stack.ts";

const size = 301;

/** Every brightness of each channel over many of the others, with a part that lets the ground through */
function sample(turn: number, alpha: (x: number, y: number) => number) {
  const canvas = createCanvas(size, size);
  const image = new ImageData(size, size);
  for (let y = 0; y < size; y++)
    for (let x = 0; x < size; x++) {
      const [a, b] = turn ? [y, x] : [x, y];
      // Past 255 the clamped array holds red at 255 and blue at 0, while green wraps around.
      image.data.set([a, (a * 3 + b * turn) % 256, 255 - a, alpha(x, y)], 4 * (y * size + x));
    }
  context2D(canvas).putImageData(image, 0, 0);
  return canvas;
}

const pixels = (canvas: HTMLCanvasElement) => context2D(canvas).getImageData(0, 0, size, size).data;

test.each([...layerBlendModes.map(blendToComposite), "lighter" as const])(
  "%s looks as on a canvas, also in a part that is drawn alone, whether it was prepared or not",
  async (blend) => {
    const ground = sample(0, () => 255);
    const over = sample(1, (x, y) => (x > 200 ? 0 : y > 200 ? 128 : 255));
    const draw =
      (canvas: HTMLCanvasElement, top: number) =>
      <Result>({ x, y }: Rect, use: (drawn: HTMLCanvasElement, x: number, y: number) => Result) =>
        use(canvas, x, y - top);
    const whole = { x: 0, y: 0, w: size, h: size };
    const createStack = () =>
      createBlendStack({ blend: "source-over", bounds: whole, draw: draw(ground, 0) }, [
        { blend, bounds: { ...whole, y: 10, h: 280 }, draw: draw(over, 10) },
      ]);
    const moved = { blend: "multiply", opacity: 0.4, canvas: over, x: 150, y: -20 } as const;
    const [shown, wanted] = [ground, ground].map((from) => {
      const canvas = createCanvas(size, size);
      context2D(canvas).drawImage(from, 0, 0);
      return canvas;
    });
    const prepared = createStack();
    // With isOver true at once, a call does at most one step; the pause lets frame copies settle,
    // until which prepare answers false.
    while (!prepared.prepare(whole, () => true, [moved], true))
      await new Promise((resolve) => setTimeout(resolve));
    // A width of 101 comes back as 104 and 167 as 168, so the dirty rectangle leaves out the
    // surplus columns.
    for (const [stack, region] of [
      [prepared, { x: 33, y: 0, w: 101, h: size }],
      [createStack(), { x: 134, y: 0, w: 167, h: size }],
    ] as const)
      context2D(shown).putImageData(stack.blend(region, [moved])!.take()!, region.x, 0, 0, 0, region.w, size);
    const context = context2D(wanted);
    context.beginPath();
    context.rect(33, 0, size, size);
    context.clip();
    // Moved pictures lie between the ground and the layers above it.
    context.globalCompositeOperation = moved.blend;
    context.globalAlpha = moved.opacity;
    context.drawImage(over, moved.x, moved.y);
    context.globalAlpha = 1;
    context.beginPath();
    // Clips intersect: column 33 still holds, and of the 301 rows drawn only the 280 within the
    // bounds remain.
    context.rect(0, 10, size, 280);
    context.clip();
    context.globalCompositeOperation = blend;
    context.drawImage(over, 0, 10);
    const [a, b] = [pixels(shown), pixels(wanted)];
    // Some modes make much of a rounding.
    expect(a.reduce((sum, value, at) => sum + Math.abs(value - b[at]), 0) / a.length).toBeLessThan(0.5);
  },
);
