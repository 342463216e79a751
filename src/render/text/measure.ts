import type { Layer } from "../../design/records/index.ts";
import { createCanvas } from "../canvas.ts";
import { cssFont } from "./fonts/css-font.ts";
import { fontGeneration } from "./fonts/font-changes.ts";
import { type RunStyle, runDrawSize } from "./run-style.ts";

/** Measures text in one style. */
export interface Ruler {
  /** How far the text moves the pen, the gap after its last letter included */
  advance(text: string): number;
  /** That gap: letter spacing only counts between letters */
  trailing(text: string): number;
}

/** Widths grow evenly with the size, so a word is measured once, at this one. */
const unitSize = 100;
const mostWidths = 60_000;

/** Scripts whose letters join take no letter spacing. */
export const joinedEnd = /[\p{Script=Arabic}\p{Script=Syriac}\p{Script=Mongolian}\p{Script=Nko}]$/u;

let widths = new Map<string, Map<string, number>>();
let ratios = new Map<string, unknown>();
let widthCount = 0;
let generation = -1;
let scratch: CanvasRenderingContext2D | null = null;
let scratchStyle = "";

export function rulerFor(layer: Layer, style: RunStyle): Ruler {
  forgetAfterFontChange();
  const size = fontPixels(runDrawSize(style));
  // The page makes small capitals of whole pixels: these widths don't grow evenly.
  const measured = style.caps ? size : unitSize;
  const scale = size / measured;
  // Rounded, so that text scaled as a whole finds the widths it had before.
  const spacing = Math.round((style.spacing / scale) * 1e4) / 1e4;
  const unit = { ...style, size: measured, spacing, shift: undefined };
  const { kerning, ligatures } = layer.typography ?? {};
  const key = `${runCssFont(unit)} ${spacing} ${kerning} ${ligatures} ${style.caps}`;
  let known = widths.get(key);
  if (!known) widths.set(key, (known = new Map()));
  return {
    advance(text) {
      if (!text) return 0;
      let width = known.get(text);
      if (width === undefined) {
        const context = scratchContext();
        if (scratchStyle !== key) applyRunStyle(context, layer, unit);
        scratchStyle = key;
        width = context.measureText(text).width;
        known.set(text, width);
        widthCount += 1;
      }
      return width * scale;
    },
    trailing: (text) => (spacing && text && !joinedEnd.test(text) ? spacing * scale : 0),
  };
}

/** From the top of the letters' em box to their baseline, as a fraction of the size. */
export const fontAscentRatio = (style: RunStyle): number =>
  ratioOf("ascent", style, (context) => {
    context.textBaseline = "top";
    const { alphabeticBaseline, emHeightAscent } = context.measureText("Hgjy");
    context.textBaseline = "alphabetic";
    const ascent = -(alphabeticBaseline ?? 0) || emHeightAscent;
    return ascent > 0 ? ascent / unitSize : 0.8;
  });

/** From the middle of the letters' em box down to their baseline, as a fraction of the size */
export const middleRatio = (style: RunStyle): number =>
  ratioOf("middle", style, (context) => {
    context.textBaseline = "middle";
    const { alphabeticBaseline } = context.measureText("H");
    context.textBaseline = "alphabetic";
    return -(alphabeticBaseline ?? 0) / unitSize;
  });

export const capHeightRatio = (style: RunStyle): number =>
  ratioOf("capital", style, (context) => {
    const height = context.measureText("H").actualBoundingBoxAscent;
    return height > 0 ? height / unitSize : 0.7;
  });

/** How far a letter's ink reaches from its baseline, and out of its room at both sides, as fractions of the size */
export interface LetterReach {
  readonly up: number;
  readonly down: number;
  readonly left: number;
  readonly right: number;
}

export const letterReach = (style: RunStyle, letter: string): LetterReach =>
  ratioOf(`reach of ${letter} `, style, (context) => {
    const ink = context.measureText(letter);
    return {
      up: ink.actualBoundingBoxAscent / unitSize,
      down: ink.actualBoundingBoxDescent / unitSize,
      left: ink.actualBoundingBoxLeft / unitSize,
      right: (ink.actualBoundingBoxRight - ink.width) / unitSize,
    };
  });

function ratioOf<Ratio>(
  name: string,
  style: RunStyle,
  measure: (context: CanvasRenderingContext2D) => Ratio,
): Ratio {
  forgetAfterFontChange();
  const font = runCssFont(style, unitSize);
  const known = ratios.get(name + font) as Ratio | undefined;
  if (known !== undefined) return known;
  const context = scratchContext();
  scratchStyle = "";
  context.font = font;
  const ratio = measure(context);
  ratios.set(name + font, ratio);
  return ratio;
}

/** Sets all that decides how a run's letters look and how wide they run. */
export function applyRunStyle(
  context: CanvasRenderingContext2D,
  layer: Layer,
  style: RunStyle,
  size: number = runDrawSize(style),
): void {
  context.font = runCssFont(style, size);
  context.letterSpacing = `${style.spacing}px`;
  applyTypographyToContext(context, layer, style);
}

export function applyTypographyToContext(
  context: CanvasRenderingContext2D,
  layer: Pick<Layer, "typography">,
  style: Pick<RunStyle, "caps">,
): void {
  const { kerning, ligatures } = layer.typography ?? {};
  context.fontKerning = kerning === false ? "none" : "normal";
  context.textRendering = ligatures === false ? "optimizeSpeed" : "geometricPrecision";
  context.fontVariantCaps =
    style.caps === "small" ? "small-caps" : style.caps === "all-small" ? "all-small-caps" : "normal";
}

export const runCssFont = (style: RunStyle, size: number = runDrawSize(style)): string =>
  cssFont(
    { fontFamily: style.family, fontWeight: style.weight, fontStyle: style.style },
    // A little over the step, which the page would otherwise round down to the one below.
    fontPixels(size) + 0.002,
  );

/** The page draws letters in steps of a 64th of a pixel; lengths that follow the letters use the same steps. */
export const fontPixels = (size: number): number => Math.max(1, Math.round(size * 64) / 64);

/** One small canvas serves all measuring outside drawing. */
function scratchContext(): CanvasRenderingContext2D {
  scratch ??= createCanvas(4, 4).getContext("2d")!;
  return scratch;
}

function forgetAfterFontChange(): void {
  if (generation === fontGeneration() && widthCount < mostWidths) return;
  generation = fontGeneration();
  widths = new Map();
  ratios = new Map();
  widthCount = 0;
}
