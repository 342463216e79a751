import type { TextContent } from "../../../model/records/contents.ts";
import type { RasterSurface } from "../raster-surface.ts";
import { type LetterState, scrambleSigns } from "./text-animations.ts";
import { setTitleFont, type TitleLetter } from "./title-layout.ts";

type Context = OffscreenCanvasRenderingContext2D;

/** A letter with all that the moment does to it */
export interface PlacedLetter {
  readonly letter: TitleLetter;
  readonly state: LetterState;
  /** Left end and baseline of its place at rest, in project pixels of the picture */
  readonly x: number;
  readonly y: number;
}

/** Letters turn and grow about a point at this height above the baseline, in sizes. */
export const middleOfLetters = 0.32;
/** A gradient runs from here to here, in sizes above the baseline. */
const [top, bottom] = [0.8, -0.2];

/** Signs that may be pictures with colours of their own */
const pictured = /\p{Extended_Pictographic}/u;

/** Draws all outlines before all letters: the next one's outline would cover part of a letter. */
export function drawLetters(
  surface: RasterSurface,
  letters: readonly PlacedLetter[],
  content: TextContent,
  opacityOfAll: number,
): void {
  const { context } = surface;
  setTitleFont(context, content);
  context.lineJoin = "round";
  context.lineWidth = 2 * content.strokeWidth;
  context.strokeStyle = content.strokeColor;
  context.fillStyle = fillOf(context, content);
  for (const stroked of content.strokeWidth > 0 ? [true, false] : [false]) {
    for (const placed of letters) {
      context.save();
      context.globalAlpha = placed.state.opacity / opacityOfAll;
      if (placed.state.blur <= 0.3) inkLetter(context, placed, content.size, stroked);
      else if (pictured.test(placed.letter.text) || (content.color2 && !stroked))
        softPicture(surface, placed, content, stroked);
      else softShadow(surface, placed, content, stroked);
      context.restore();
    }
  }
}

/** The fill in a letter's own place, whose baseline is at 0 */
function fillOf(context: Context, { color, color2, size }: TextContent): string | CanvasGradient {
  if (!color2) return color;
  const gradient = context.createLinearGradient(0, -top * size, 0, -bottom * size);
  gradient.addColorStop(0, color);
  gradient.addColorStop(1, color2);
  return gradient;
}

function inkLetter(
  context: Context,
  { letter, state, x, y }: PlacedLetter,
  size: number,
  stroked: boolean,
): void {
  const text = state.sign === null ? letter.text : fittingSign(context, state.sign, letter.width);
  const width = state.sign === null ? letter.width : context.measureText(text).width;
  context.translate(x + letter.width / 2 + state.x, y + state.y - middleOfLetters * size);
  if (state.turn) context.rotate(state.turn);
  if (state.scale !== 1) context.scale(state.scale, state.scale);
  context.translate(-width / 2, middleOfLetters * size);
  context.direction = letter.rightToLeft ? "rtl" : "ltr";
  context.textAlign = "left";
  if (stroked) context.strokeText(text, 0, 0);
  else context.fillText(text, 0, 0);
}

/** Through all signs in leaps, or thin letters would all show the same few */
const leap = 17;

/** The first sign from there on that doesn't run into the letters beside it */
function fittingSign(context: Context, from: number, width: number): string {
  for (let tried = 0; tried < scrambleSigns.length; tried += 1) {
    const sign = scrambleSigns[(from + tried * leap) % scrambleSigns.length];
    if (context.measureText(sign).width <= 1.05 * width) return sign;
  }
  return "!";
}

/**
 * A blurred letter is the shadow of one that stands outside the canvas: the canvas's own blur takes forty times as
 * long.
 */
function softShadow(
  { canvas, context, across }: RasterSurface,
  placed: PlacedLetter,
  { size, color, strokeColor }: TextContent,
  stroked: boolean,
): void {
  const away = 2 * canvas.width + 1000;
  context.shadowColor = stroked ? strokeColor : color;
  context.shadowBlur = 2 * placed.state.blur * across;
  context.shadowOffsetX = away;
  context.fillStyle = "#000";
  context.strokeStyle = "#000";
  context.translate(-away / across, 0);
  inkLetter(context, placed, size, stroked);
}

let soft: Context | null = null;

/** A shadow has one colour: gradients and pictures are blurred by themselves, on a canvas no larger than needed. */
function softPicture(
  { context, across, down }: RasterSurface,
  placed: PlacedLetter,
  content: TextContent,
  stroked: boolean,
): void {
  const { letter, state, x, y } = placed;
  const { size, strokeWidth } = content;
  const around = 3 * state.blur + strokeWidth + 0.5 * size;
  const left = Math.floor((x + state.x - around) * across);
  const high = Math.floor((y + state.y - size - around) * down);
  const width = Math.ceil((letter.width + 2 * around) * across);
  const height = Math.ceil((1.3 * size + 2 * around) * down);
  soft ??= new OffscreenCanvas(width, height).getContext("2d", { willReadFrequently: true })!;
  soft.canvas.width = width;
  soft.canvas.height = height;
  soft.setTransform(across, 0, 0, down, -left, -high);
  setTitleFont(soft, content);
  soft.lineJoin = "round";
  soft.lineWidth = 2 * strokeWidth;
  soft.strokeStyle = content.strokeColor;
  soft.fillStyle = fillOf(soft, content);
  soft.filter = `blur(${state.blur * across}px)`;
  inkLetter(soft, placed, size, stroked);
  context.setTransform(1, 0, 0, 1, 0, 0);
  context.drawImage(soft.canvas, left, high);
}
