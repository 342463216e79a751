import type { Layer, TextStroke } from "../../design/records/index.ts";
import { letterEnds } from "../../design/text/words.ts";
import { circleSide, type GlyphPlacement, placeGlyphsOnPath } from "../../design/text-on-path.ts";
import { context2D, layerScratch, releaseScratchCanvas } from "../canvas.ts";
import { directionLevels, visualOrder } from "./bidi.ts";
import { textContent } from "./content.ts";
import { inWord } from "./joining.ts";
import { applyRunStyle, rulerFor } from "./measure.ts";
import { type RunStyle, resolveRunStyle } from "./run-style.ts";

export interface PathLetter extends GlyphPlacement {
  readonly text: string;
  readonly rightToLeft: boolean;
}

export type Paint = string | CanvasGradient | CanvasPattern;

export function drawPathText(
  context: CanvasRenderingContext2D,
  layer: Layer,
  text: string,
  box: { readonly width: number; readonly height: number },
  fill: Paint,
): void {
  const { style, letters } = lettersOnPath(layer, text, box.width, box.height);
  const drawAll = (target: CanvasRenderingContext2D, paint: string, stroke?: TextStroke) => {
    target.save();
    applyRunStyle(target, layer, { ...style, spacing: 0 });
    target.textBaseline = "middle";
    target.textAlign = "center";
    target.fillStyle = target.strokeStyle = stroke?.color ?? paint;
    target.lineWidth = 2 * (stroke?.width ?? 0);
    target.lineJoin = "round";
    for (const letter of letters) {
      target.save();
      target.translate(letter.x, letter.y);
      target.rotate(letter.angle);
      target.direction = letter.rightToLeft ? "rtl" : "ltr";
      if (stroke) target.strokeText(letter.text, 0, 0);
      else target.fillText(letter.text, 0, 0);
      target.restore();
    }
    target.restore();
  };
  const stroke = layer.textStroke;
  if (stroke && stroke.width > 0) drawAll(context, stroke.color, stroke);
  if (typeof fill === "string") {
    drawAll(context, fill);
    return;
  }
  // A gradient would turn with every letter: it is laid over all of them at once.
  const scratch = layerScratch(context);
  const inner = context2D(scratch);
  drawAll(inner, "#000000");
  inner.globalCompositeOperation = "source-in";
  inner.fillStyle = fill;
  inner.fillRect(-box.width, -box.height, 3 * box.width, 3 * box.height);
  context.save();
  context.resetTransform();
  context.drawImage(scratch, 0, 0);
  context.restore();
  releaseScratchCanvas(scratch);
}

/** Every letter of a text on a path: its centre and its angle. Line breaks become spaces. */
export function lettersOnPath(
  layer: Layer,
  text: string,
  width: number,
  height: number,
): { style: RunStyle; letters: PathLetter[] } {
  const style = resolveRunStyle(layer);
  const { textPath } = layer;
  if (!textPath) return { style, letters: [] };
  const line = textContent(layer, text.replace(/[\r\n]+/g, " "), true).text;
  // Ligatures would hide where one letter ends; the smallest spacing turns them off and keeps the kerning.
  const ruler = rulerFor(layer, { ...style, spacing: 0.01 });
  const direction = directionLevels(line);
  let start = 0;
  let reached = 0;
  const letters = letterEnds(line).map((end) => {
    const letter = line.slice(start, end);
    const upTo = ruler.advance(line.slice(0, end));
    const result = {
      text: inWord(letter, line[start - 1], line[end]),
      advance: upTo - reached,
      level: direction?.levels[start] ?? 0,
    };
    start = end;
    reached = upTo;
    return result;
  });
  const ordered = direction ? visualOrder(letters) : letters;
  const places = placeGlyphsOnPath(
    ordered.map((letter) => letter.advance),
    style.spacing,
    { w: width, h: height },
    textPath.mode,
    textPath.amount,
  );
  return {
    style,
    letters: ordered.map(({ text, level }, index) => ({
      ...places[index],
      text,
      rightToLeft: level % 2 === 1,
    })),
  };
}

/** The side of the square in which the words stand round a circle once, without touching. */
export function ringSide(layer: Layer, text: string): number {
  const straight = { ...layer, textPath: { mode: "arc", amount: 0 } } as const;
  const { letters } = lettersOnPath(straight, text, 0, 0);
  const { fontSize = 48 } = layer;
  // From the middle of the first letter to that of the last, and a letter and a space between both.
  const round = (letters.at(-1)?.x ?? 0) - (letters[0]?.x ?? 0) + 1.2 * fontSize;
  return circleSide(Math.max(round / (2 * Math.PI), 2.5 * fontSize));
}
