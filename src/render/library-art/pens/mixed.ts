/*
 * Renders marks in four mixed techniques: watercolour under pencil, one spot colour under ink
 * lines, a dotted print on a paper cutout, and brown ink on aged paper. The first three drop faint
 * marks, make a paper silhouette from the rest, and work out tone, colour or lines on separate
 * sheets before joining them to it. Marks are handled in list order, so later ones lie on top.
 * Sizes are in drawing units and become pixels through `scale`.
 */
import { clearUnder, hatch, isFaint, isTiny, outlineFor, tonesOf } from "./engraving.ts";
import { catchTooth, drawInInk, strokeLoosely } from "./ink.ts";
import { type Mark, paintMark, pathOf } from "./marks.ts";
import { brightness, channels, grained, sheet, unsteady } from "./sheet.ts";
import { paintInWater } from "./watercolour.ts";

/** Watercolour within loose pencil lines, on its own sheet of paper */
export function sketchInColour(
  marks: readonly Mark[],
  scale: number,
  size = 400,
  { lead = "#5a4a44", paper = "#fdf8ee" } = {},
): OffscreenCanvas {
  const drawn = marks.filter((mark) => !isFaint(mark));
  const [canvas, context] = sheet(size * scale);
  for (const mark of drawn) paintMark(context, mark, scale, paper, 7);
  context.drawImage(paintInWater(drawn, scale, size), 0, 0);
  const [lines, pencil] = sheet(size * scale);
  for (const mark of drawn) {
    clearUnder(pencil, mark, scale, mark.width ? 1 : 0);
    if (mark.width) continue;
    pencil.strokeStyle = lead;
    pencil.lineJoin = "round";
    strokeLoosely(pencil, mark, scale, [
      [0.85, 1.5, 0, 0],
      [0.4, 0.9, 1.3, 0.91],
    ]);
    pencil.globalAlpha = 0.28;
    if (!isTiny(mark) && brightness(mark.colour) < 0.5)
      hatch(pencil, mark, scale, { gap: 4.2, width: 0.9, lean: 0.7, seed: mark.box[0] });
    // Alpha stays on the context, so without this reset the hatching's 0.28 would carry over to
    // the next mark.
    pencil.globalAlpha = 1;
  }
  catchTooth(lines, scale, 0.35);
  // The lines shift by up to 2.6 units either way, so some leave the painted shape. This mode
  // keeps the alpha already on the canvas and drops whatever falls outside it.
  context.globalCompositeOperation = "source-atop";
  context.drawImage(unsteady(lines, scale, 2.6), 0, 0);
  return canvas;
}

/** Thin lines over one field of colour that never quite fits them, as in a magazine */
export function drawWithSpot(
  marks: readonly Mark[],
  scale: number,
  size = 400,
  { spot = "#ff5a3c", ink = "#161418", paper = "#ffffff" } = {},
): OffscreenCanvas {
  const drawn = marks.filter((mark) => !isFaint(mark));
  const [canvas, context] = sheet(size * scale);
  for (const mark of drawn) paintMark(context, mark, scale, paper, 8);
  const [colour, own] = sheet(size * scale);
  for (const mark of drawn) {
    const light = brightness(mark.colour);
    if (mark.width) continue;
    // Together with the ink pass below, brightness sorts the fields: 0.2 becomes solid ink, 0.5
    // gets the spot colour and an outline, 0.9 keeps bare paper inside its outline.
    if (light > 0.3 && light < 0.8) paintMark(own, mark, scale, spot);
    else clearUnder(own, mark, scale);
  }
  context.globalCompositeOperation = "source-atop";
  // At scale 2 the colour lands 10 pixels left and 8 down. The mode set above trims it to the
  // paper silhouette, and must go back to source-over before the line sheet is drawn.
  context.drawImage(colour, -5 * scale, 4 * scale);
  context.globalCompositeOperation = "source-over";
  // Light lines show on colour alone; on paper they turn dark.
  const tones = tonesOf(drawn, (mark) => (brightness(mark.colour) < 0.8 ? "full" : "free"));
  const [lines, pen] = sheet(size * scale);
  for (const [place, mark] of drawn.entries()) {
    const light = brightness(mark.colour);
    if (mark.width) {
      const colour = light > 0.6 && tones[place] === "full" ? paper : ink;
      // Lines are thinned but stay visible: a width of 4 becomes 2.8, while a width of 1 is held
      // at 1.4.
      paintMark(pen, { ...mark, width: Math.max(1.4, mark.width * 0.7) }, scale, colour);
      continue;
    }
    clearUnder(pen, mark, scale);
    if (light <= 0.3) paintMark(pen, mark, scale, ink);
    pen.strokeStyle = ink;
    pen.lineJoin = "round";
    pen.lineWidth = outlineFor(mark, 2.1) * scale;
    pen.stroke(pathOf(mark, scale));
  }
  context.drawImage(lines, 0, 0);
  return canvas;
}

/** A photograph's worth of dots in one ink, cut out roughly with scissors */
export function cutFromPrint(
  marks: readonly Mark[],
  scale: number,
  size = 400,
  { ink = "#2a2426", paper = "#f4ecdc", rim = 9 } = {},
): OffscreenCanvas {
  const drawn = marks.filter((mark) => !isFaint(mark));
  // Rounded once here, because the loops below use this number as the row length of both pixel
  // arrays.
  const pixels = Math.round(size * scale);
  const [, tone] = sheet(pixels);
  const lights = drawn.map((mark) => brightness(mark.colour));
  const [darkest, lightest] = [Math.min(...lights), Math.max(...lights)];
  for (const mark of drawn) {
    // Stretched, so that a white swan gets its shadows too
    const stretched = (brightness(mark.colour) - darkest) / (lightest - darkest || 1);
    // With marks between 0.8 and 1 in brightness, the darkest stretches to 0 and gets 0.4 * 0.8 *
    // 255, so grey 82; the lightest gets 255. The gradient then runs from 120 to 40 for the first
    // and, after clamping, from 250 to 213 for the second.
    const grey = Math.round((0.6 * stretched ** 1.25 + 0.4 * brightness(mark.colour)) * 255);
    const [x, y, width, height] = mark.box.map((value) => value * scale) as [number, number, number, number];
    const light = tone.createLinearGradient(x, y, x + width, y + height);
    const of = (change: number): string => {
      const value = Math.min(250, Math.max(12, grey + change));
      return `rgb(${value} ${value} ${value})`;
    };
    light.addColorStop(0, of(38));
    light.addColorStop(1, of(-42));
    paintMark(tone, mark, scale, mark.width ? of(0) : light);
  }
  const printed = tone.getImageData(0, 0, pixels, pixels).data;
  const [cut, scissors] = sheet(pixels);
  // Half of a stroke falls outside its outline, hence twice the rim.
  for (const mark of drawn) paintMark(scissors, mark, scale, paper, rim * 2);
  const image = scissors.getImageData(0, 0, pixels, pixels);
  const { data } = image;
  const colour = channels(ink);
  const pitch = (2 * Math.PI) / (3.4 * scale);
  for (let row = 0; row < pixels; row++)
    for (let column = 0; column < pixels; column++) {
      const place = (row * pixels + column) * 4;
      // Pixels without tone keep the plain paper, which leaves the rim free of dots.
      if (!printed[place + 3]) continue;
      const share = (1 - printed[place]! / 255) * (printed[place + 3]! / 255);
      const dot =
        (Math.cos((column + row) * Math.SQRT1_2 * pitch) * Math.cos((row - column) * Math.SQRT1_2 * pitch) +
          1) /
        2;
      // At half tone, share * 1.12 is 0.56: where the dot wave is 0.2 the ink reaches its limit of
      // 0.94, and where it is 0.9 there is none. The factor 3 makes a short soft edge between the
      // two.
      const cover = Math.min(1, Math.max(0, (share * 1.12 - dot) * 3 + 0.5)) * 0.94;
      for (let channel = 0; channel < 3; channel++)
        data[place + channel]! += (colour[channel]! - data[place + channel]!) * cover;
    }
  scissors.putImageData(image, 0, 0);
  // putImageData ignores shadows, so the finished cutout is drawn once more onto a second sheet to
  // cast one shadow as a whole.
  const [canvas, context] = sheet(pixels);
  context.shadowColor = "#1a101880";
  context.shadowBlur = 4 * scale;
  context.shadowOffsetY = 2 * scale;
  context.drawImage(cut, 0, 0);
  return canvas;
}

/** Brown ink and faded washes on paper that has lain in a drawer for a century */
export const etchOnOldPaper = (marks: readonly Mark[], scale: number, size = 400): OffscreenCanvas =>
  grained(drawInInk(marks, scale, size, { ink: "#3a2418", paper: "#eedfbf", wash: 0.62 }), scale, 16);
