import { clearUnder, hatch, isFaint, isTiny, outlineFor, type Tone, tonesOf } from "./engraving.ts";
import { type Mark, paintMark, pathOf } from "./marks.ts";
import { brightness, type Context, eachPixel, sheet, tooth, unsteady } from "./sheet.ts";
import { paintInWater } from "./watercolour.ts";

const toneOfInk = (mark: Mark): Tone => {
  const light = brightness(mark.colour);
  if (isTiny(mark)) return light < 0.36 ? "full" : "free";
  return light < 0.27 ? "full" : light < 0.46 ? "close" : light < 0.72 ? "hatched" : "free";
};

interface Inks {
  readonly ink?: string;
  readonly paper?: string;
  /** What part of the drawing's own colours lies under the lines, as a wash */
  readonly wash?: number;
}

/** Pen and ink on a cut-out sheet of paper, which carries it on dark covers */
export function drawInInk(
  marks: readonly Mark[],
  scale: number,
  size = 400,
  { ink = "#231d26", paper = "#fdf8ec", wash = 0 }: Inks = {},
): OffscreenCanvas {
  const drawn = marks.filter((mark) => !isFaint(mark));
  const tones = tonesOf(drawn, toneOfInk);
  const [lines, context] = sheet(size * scale);
  for (const [place, mark] of drawn.entries()) {
    const tone = tones[place]!;
    if (mark.width) {
      const isLight = brightness(mark.colour) > 0.5;
      if (tone === "full") {
        if (isLight) paintMark(context, { ...mark, width: Math.max(2.2, mark.width) }, scale, paper);
        continue;
      }
      // A light vein on a hatched leaf is a thin dark line with air around it.
      const width = isLight ? Math.max(1.5, mark.width * 0.6) : Math.max(1.7, mark.width);
      if (tone !== "free") clearUnder(context, { ...mark, width }, scale, 4.5);
      paintMark(context, { ...mark, width }, scale, ink);
      continue;
    }
    clearUnder(context, mark, scale);
    if (tone === "full") paintMark(context, mark, scale, ink);
    context.strokeStyle = ink;
    const lean = [0.55, -0.45, 0.8][place % 3]!;
    // Under a wash the colour gives the tone, and hatching only the shade.
    if (tone === "close")
      hatch(context, mark, scale, { gap: wash ? 5.5 : 3.7, width: 1.15, seed: place + 1, lean });
    if (tone === "hatched" && !wash)
      hatch(context, mark, scale, { gap: 5.8, width: 1.05, seed: place + 1, lean });
    context.lineWidth = outlineFor(mark, 2.6) * scale;
    context.lineJoin = "round";
    context.stroke(pathOf(mark, scale));
  }
  const [canvas, under] = sheet(size * scale);
  for (const mark of drawn) paintMark(under, mark, scale, paper, 7);
  if (wash) {
    under.globalCompositeOperation = "source-atop";
    under.globalAlpha = wash;
    const fields = drawn.filter((mark) => !mark.width);
    under.drawImage(paintInWater(fields, scale, size), 1.5 * scale, 1.5 * scale);
    under.globalAlpha = 1;
    under.globalCompositeOperation = "source-over";
  }
  under.drawImage(unsteady(lines, scale, 2.2), 0, 0);
  return canvas;
}

/** Soft pencil: two layers of strokes that catch the tooth of the paper */
export function drawInPencil(
  marks: readonly Mark[],
  scale: number,
  size = 400,
  { lead = "#3b3a42", paper = "#f6f1e6" }: { lead?: string; paper?: string } = {},
): OffscreenCanvas {
  const drawn = marks.filter((mark) => !isFaint(mark));
  const tones = tonesOf(drawn, toneOfInk);
  const [lines, context] = sheet(size * scale);
  for (const [place, mark] of drawn.entries()) {
    const light = brightness(mark.colour);
    context.strokeStyle = lead;
    if (mark.width) {
      const isLight = light > 0.5 && tones[place] !== "free";
      clearUnder(context, mark, scale, isLight ? 1.5 : 3);
      context.globalAlpha = 0.85;
      if (!isLight) paintMark(context, { ...mark, width: Math.max(1.5, mark.width * 0.8) }, scale, lead);
      context.globalAlpha = 1;
      continue;
    }
    clearUnder(context, mark, scale);
    // Lighter where the light comes from, as a hand would press less
    const [x, y, across, down] = mark.box.map((value) => value * scale) as [number, number, number, number];
    const shade = context.createLinearGradient(x + across * 0.2, y, x + across * 0.8, y + down);
    const dark = Math.min(1, 0.16 + (1 - light) * 1.15);
    for (const [at, share] of [
      [0, 0.3],
      [0.45, 0.75],
      [1, 1],
    ] as const)
      shade.addColorStop(
        at,
        `${lead}${Math.round(255 * dark * share)
          .toString(16)
          .padStart(2, "0")}`,
      );
    context.strokeStyle = shade;
    hatch(context, mark, scale, { gap: 2.5, width: 1.5, lean: 0.5, seed: place + 1 });
    if (light < 0.62) hatch(context, mark, scale, { gap: 3.1, width: 1.3, lean: 0.95, seed: place + 2 });
    if (light < 0.36) hatch(context, mark, scale, { gap: 2.9, width: 1.4, lean: -0.4, seed: place + 3 });
    context.strokeStyle = lead;
    context.lineJoin = "round";
    strokeLoosely(context, mark, scale, [
      [0.9, 1.7, 0, 0],
      [0.5, 1, 1.4, 0.84],
    ]);
    context.globalAlpha = 1;
  }
  catchTooth(lines, scale, 0.3);
  const [canvas, under] = sheet(size * scale);
  for (const mark of drawn) paintMark(under, mark, scale, paper, 5);
  under.drawImage(unsteady(lines, scale, 2.4), 0, 0);
  return canvas;
}

/** The same outline several times, each a little aside; lengths in units */
export function strokeLoosely(
  context: Context,
  mark: Mark,
  scale: number,
  strokes: readonly (readonly [alpha: number, width: number, aside: number, up: number])[],
): void {
  for (const [alpha, width, aside, up] of strokes) {
    context.globalAlpha = alpha;
    context.lineWidth = outlineFor(mark, width) * scale;
    context.save();
    context.translate(aside * scale, -up * scale);
    context.stroke(pathOf(mark, scale));
    context.restore();
  }
}

/** Lead stays on the tooth of the paper and leaves its hollows lighter, down to a share. */
export function catchTooth(lines: OffscreenCanvas, scale: number, least: number): void {
  eachPixel(lines, scale, (data, place, x, y) => {
    data[place + 3]! *= Math.min(1, Math.max(least, 1.25 - Math.max(0, tooth(x, y) - 0.45) * 2.6));
  });
}
