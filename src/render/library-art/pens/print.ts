/*
 * Separates a drawing into two ink plates and prints them as dots on a paper silhouette. `shares`
 * sets how much of each ink a colour takes, each plate stores that as alpha, and the pixel loop
 * turns it into dots and multiplies the ink into the paper. The order of `inks` matters: it picks
 * the share, the shift and the dot angle.
 */
import { clearUnder, isFaint } from "./engraving.ts";
import { type Mark, paintMark } from "./marks.ts";
import { brightness, channels, grainOfUnit, sheet, tooth } from "./sheet.ts";

export type Inks = readonly [warm: string, dark: string];

/** How much of each ink a colour takes */
function shares(colour: string): readonly [warm: number, dark: number] {
  const [red, , blue] = channels(colour);
  const tone = 1 - brightness(colour);
  if (tone < 0.1) return [0, 0];
  // For #ff6f61 tone is about 0.40, giving 0.65 warm and no dark. Equal red and blue, as in greys,
  // fall through to the dark branch.
  if (red > blue) return [Math.min(1, 0.25 + tone), tone > 0.62 ? 1 : Math.max(0, tone - 0.45)];
  return [tone > 0.7 ? 0.5 : 0.12, Math.min(1, 0.2 + tone * 1.1)];
}

/** Two inks on cream paper, in dots, never quite in register */
export function printInTwoInks(
  marks: readonly Mark[],
  scale: number,
  size = 400,
  { inks = ["#ff6f61", "#24315e"], paper = "#fbf3e4" }: { inks?: Inks; paper?: string } = {},
): OffscreenCanvas {
  const drawn = marks.filter((mark) => !isFaint(mark));
  const pixels = Math.round(size * scale);
  const plates = inks.map((_, plate) => {
    const [, context] = sheet(pixels);
    for (const mark of drawn) {
      // This runs even for marks too light to print, so that they do not show the ink of marks
      // beneath them.
      clearUnder(context, mark, scale);
      context.globalAlpha = shares(mark.colour)[plate]!;
      if (context.globalAlpha > 0.05) paintMark(context, mark, scale, "#000");
      context.globalAlpha = 1;
    }
    return context.getImageData(0, 0, pixels, pixels).data;
  });
  const [canvas, under] = sheet(pixels);
  for (const mark of drawn) paintMark(under, mark, scale, paper, 5);
  const image = under.getImageData(0, 0, pixels, pixels);
  const { data } = image;
  const step = grainOfUnit / scale;
  // Radians a pixel: a dot every four units
  const pitch = (2 * Math.PI) / (4 * scale);
  const colours = inks.map(channels);
  for (let row = 0; row < pixels; row++)
    for (let column = 0; column < pixels; column++) {
      const place = (row * pixels + column) * 4;
      if (!data[place + 3]) continue;
      // Tooth runs from 0 to 1, so wear peaks at 0.72 and some ink stays everywhere.
      const worn = Math.max(0, tooth(column * step, row * step) - 0.6) * 1.8;
      plates.forEach((plate, ink) => {
        // The first plate stays put. At scale 2 the second reads 3 pixels to the left and 2 below,
        // so it prints to the right and higher. Only those two edges can be overrun.
        const x = column - Math.round(ink * 1.6 * scale);
        const y = row + Math.round(ink * 1.1 * scale);
        if (x < 0 || y >= pixels) return;
        const share = plate[(y * pixels + x) * 4 + 3]! / 255;
        if (share < 0.04) return;
        const [cos, sin] = ink ? [Math.cos(0.26), Math.sin(0.26)] : [Math.cos(1.3), Math.sin(1.3)];
        const dot = (Math.cos((x * cos + y * sin) * pitch) * Math.cos((y * cos - x * sin) * pitch) + 1) / 2;
        const cover = (share > 0.94 ? 1 : Math.min(1, Math.max(0, (share - dot) * 3 + 0.5))) * (1 - worn);
        // Multiplying only darkens, so overlapping inks deepen like glazes. With full cover, ink
        // 111 on paper 243 gives about 106.
        for (let channel = 0; channel < 3; channel++)
          data[place + channel]! *= 1 - cover * (1 - colours[ink]![channel]! / 255);
      });
    }
  under.putImageData(image, 0, 0);
  return canvas;
}
