/*
 * Paints strips of paper tape on a fixed field of 400 by 84 units, at whatever scale the caller
 * asks for. `tape` clips the context to the outline from `ends`, lays the colour, and hands the
 * context to a `Pattern`, so patterns need no care for scale or edges. Light and creases go over
 * the pattern, and the finished strip is copied to a second sheet with grain and transparency. The
 * remaining exports build such patterns from their settings, and `both` stacks them on the same
 * context.
 */
import { radians } from "../../../base/maths.ts";
import { chance, upTo } from "../../../design/templates/forms.ts";
import type { Art } from "../art.ts";
import { type Context, grained, sheet } from "../pens/sheet.ts";

/** Draws the pattern of a strip in units; the strip is 400 long and 84 high. */
export type Pattern = (context: Context) => void;

const tapeHeight = 84;

type End = "torn" | "pinked" | "straight";

/**
 * Goes down the left end and back up the right one, so that closing the path joins the two along
 * the top. Pinked teeth alternate between 5 and 14 on the left and mirror that on the right, at
 * 395 and 386.
 */
function ends(kind: End, seed: number): Path2D {
  const random = chance(seed);
  const path = new Path2D();
  const steps = kind === "torn" ? 14 : 7;
  const spots = upTo(steps + 1).map((place) => {
    // Runs from 4 to 80, which leaves 4 units free above and below; halfway it is 42.
    const y = 4 + ((tapeHeight - 8) * place) / steps;
    const aside = kind === "torn" ? random() * 9 : kind === "pinked" ? (place % 2) * 9 : 0;
    return [aside, y] as const;
  });
  spots.forEach(([aside, y], place) => {
    if (place) path.lineTo(5 + aside, y);
    else path.moveTo(5 + aside, y);
  });
  // Reversing a copy leaves `spots` as it was. A torn right end draws new numbers, so it doesn't
  // mirror the left one.
  for (const [aside, y] of [...spots].reverse())
    path.lineTo(395 - (kind === "torn" ? random() * 9 : aside), y);
  path.closePath();
  return path;
}

/** A strip of paper tape; `clear` lets a little of the page through. */
export const tape = (
  words: string,
  colour: string,
  pattern: Pattern = () => {},
  { end = "pinked" as End, seed = 1, clear = 0.94, height = tapeHeight } = {},
): Art => ({
  width: 400,
  height: tapeHeight,
  words: words.split(", "),
  paint(scale) {
    const [strip, context] = sheet(400 * scale, tapeHeight * scale);
    context.scale(scale, scale);
    context.save();
    // For a height of 42 this moves down by 21 and squashes by half, so the outline's 4 to 80
    // lands on 23 to 61.
    context.translate(0, (tapeHeight - height) / 2);
    context.scale(1, height / tapeHeight);
    context.clip(ends(end, seed));
    // A clip stays put when the transform changes. Undoing the squash here keeps the pattern's
    // shapes in proportion; only the shift down remains.
    context.scale(1, tapeHeight / height);
    context.fillStyle = colour;
    context.fillRect(0, 0, 400, tapeHeight);
    pattern(context);
    // A fold of light along the strip, and creases where a hand pressed it down
    const light = context.createLinearGradient(0, 0, 0, height);
    light.addColorStop(0, "#ffffff38");
    light.addColorStop(0.25, "#ffffff00");
    light.addColorStop(0.85, "#00000000");
    light.addColorStop(1, "#0000001c");
    context.fillStyle = light;
    context.fillRect(0, 0, 400, tapeHeight);
    const random = chance(seed + 40);
    for (const _ of upTo(5)) {
      // The order of the random calls is part of the look: moving one changes the creases for
      // every seed.
      const x = 20 + random() * 360;
      context.strokeStyle = random() < 0.5 ? "#ffffff30" : "#0000001a";
      context.lineWidth = 0.8 + random();
      context.beginPath();
      context.moveTo(x, 0);
      context.lineTo(x + (random() - 0.5) * 30, tapeHeight);
      context.stroke();
    }
    context.restore();
    const [canvas, page] = sheet(400 * scale, tapeHeight * scale);
    // Fading the finished strip as one picture keeps its layers from showing through each other.
    page.globalAlpha = clear;
    page.drawImage(grained(strip, scale, 14), 0, 0);
    return canvas;
  },
});

const fill = (context: Context, colour: string, path: string): void => {
  context.fillStyle = colour;
  context.fill(new Path2D(path));
};

export const gingham =
  (colour: string, size = 12): Pattern =>
  (context) => {
    context.fillStyle = colour;
    // Where two bars cross, the colour is laid twice and covers 0.75, which makes the darker
    // squares.
    context.globalAlpha = 0.5;
    for (let x = 0; x < 400; x += size * 2) context.fillRect(x, 0, size, tapeHeight);
    for (let y = 0; y < tapeHeight; y += size * 2) context.fillRect(0, y, 400, size);
    // The light in `tape` and later patterns in `both` use this same context, so the alpha must
    // not stay behind.
    context.globalAlpha = 1;
  };

export const stripes =
  (colours: readonly string[], width = 11, lean = 0): Pattern =>
  (context) => {
    // Starting 12 stripes to the left fills the upper left corner for a lean of up to 12 widths.
    // `width` must be above 0, or the loop never ends.
    for (let place = -12; place * width < 420; place++) {
      // A remainder keeps the sign in JavaScript: with three colours, place -1 gives -1, then 2,
      // the last colour.
      const colour = colours[((place % colours.length) + colours.length) % colours.length]!;
      const x = place * width;
      // "none" leaves the tape's own colour bare.
      if (colour !== "none")
        fill(
          context,
          colour,
          `M${x} ${tapeHeight}L${x + lean} 0H${x + lean + width}L${x + width} ${tapeHeight}Z`,
        );
    }
  };

/** Lines along the strip */
export const bands =
  (rows: readonly (readonly [y: number, height: number, colour: string])[]): Pattern =>
  (context) => {
    for (const [y, height, colour] of rows) {
      context.fillStyle = colour;
      context.fillRect(0, y, 400, height);
    }
  };

/** One small shape again and again in staggered rows; it is drawn about 0 0 in a box of 20. */
export const repeated =
  (
    shapes: readonly (readonly [colour: string, outline: string])[],
    { step = 30, rows = 3, size = 1, turn = 0 } = {},
  ): Pattern =>
  (context) => {
    // With a step of 30, places run from -1 to 14. Odd rows sit half a step further right, so
    // their place -1 lands at -15 and their left margin isn't empty.
    for (const row of upTo(rows))
      for (let place = -1; place * step < 430; place++) {
        context.save();
        context.translate((place + (row % 2) / 2) * step, ((row + 0.5) * tapeHeight) / rows);
        // Place -1 leaves a remainder of -1, which still counts as odd, so neighbours tilt in
        // opposite directions from the first on.
        context.rotate(radians(turn * (place % 2 ? 1 : -1)));
        context.scale(size, size);
        for (const [colour, outline] of shapes) fill(context, colour, outline);
        context.restore();
      }
  };

export const both =
  (...patterns: readonly Pattern[]): Pattern =>
  (context) => {
    for (const pattern of patterns) pattern(context);
  };
