import { context2D, createCanvas } from "../../src/render/canvas.ts";

type Area = readonly [colour: string, x: number, y: number, w: number, h: number];

/** A picture of one colour, with areas of others on it */
export function paintedCanvas(
  width: number,
  height: number,
  ground: string,
  ...areas: readonly Area[]
): HTMLCanvasElement {
  const canvas = createCanvas(width, height);
  const context = context2D(canvas);
  for (const [colour, ...place] of [[ground, 0, 0, width, height] as const, ...areas]) {
    context.fillStyle = colour;
    context.fillRect(...place);
  }
  return canvas;
}
