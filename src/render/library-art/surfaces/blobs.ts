/*
 * Paints colours that flow into one another, either inside an SVG outline or over a whole page.
 * Both ways share one blending function, which takes a place in units and writes three channels
 * into an array the caller reuses. Nothing is drawn until an Art's paint runs with a scale.
 */
import type { Art } from "../art.ts";
import { type Colour, channels, sheet } from "../pens/sheet.ts";
import { cloud, grain, page, surface } from "./surface.ts";

/** A light of a colour at a place */
export type Light = readonly [colour: string, x: number, y: number, reach?: number];

function blend(lights: readonly Light[], drift: number): (x: number, y: number, to: number[]) => void {
  const colours: readonly Colour[] = lights.map(([colour]) => channels(colour));
  return (x, y, to) => {
    // Noise bends the place before distances are measured, so borders between colours wander; a
    // drift of 90 moves it by at most 45 units each way.
    const [atX, atY] = [x + (cloud(x, y, 150) - 0.5) * drift, y + (cloud(y + 700, x, 150) - 0.5) * drift];
    let sum = 0;
    to[0] = to[1] = to[2] = 0;
    lights.forEach(([, lightX, lightY, reach = 1], place) => {
      // The 900 keeps the divisor above zero on a light itself. With reach 1 the weight there is
      // 1/27000, and 40 units away 1/125000.
      const weight = reach / ((atX - lightX) ** 2 + (atY - lightY) ** 2 + 900) ** 1.5;
      sum += weight;
      for (let channel = 0; channel < 3; channel++) to[channel]! += weight * colours[place]![channel]!;
    });
    const noise = grain(x, y) * 22;
    for (let channel = 0; channel < 3; channel++) to[channel] = to[channel]! / sum + noise;
  };
}

/** Colours that melt into one another within an outline, with the grain of a risograph */
export const melted = (words: string, outline: string, lights: readonly Light[], drift = 90): Art => ({
  width: 400,
  height: 400,
  words: words.split(", "),
  paint(scale) {
    const [canvas, context] = sheet(400 * scale);
    context.save();
    context.scale(scale, scale);
    context.fill(new Path2D(outline), "evenodd");
    context.restore();
    const image = context.getImageData(0, 0, canvas.width, canvas.height);
    const { data } = image;
    const colourAt = blend(lights, drift);
    const to = [0, 0, 0];
    for (let place = 0; place < data.length; place += 4) {
      // Pixels outside the outline are skipped, and alpha is never rewritten, so the rim keeps its
      // soft edge.
      if (!data[place + 3]) continue;
      const pixel = place / 4;
      colourAt((pixel % canvas.width) / scale, Math.floor(pixel / canvas.width) / scale, to);
      data[place] = to[0]!;
      data[place + 1] = to[1]!;
      data[place + 2] = to[2]!;
    }
    context.putImageData(image, 0, 0);
    return canvas;
  },
});

/** The same over a whole page */
export const meltedPage = (words: string, lights: readonly Light[], drift = 140): Art =>
  surface(words, blend(lights, drift), page);
