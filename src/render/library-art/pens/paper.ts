/*
 * Renders marks as layered cut paper, flat colour, outlined shapes or a sticker. Each function
 * paints in list order onto one canvas, so later marks cover earlier ones, and scales every length
 * from units to pixels. Grain comes last, because it changes the finished pixels in place and
 * hands back the same canvas.
 */
import { isFaint } from "./engraving.ts";
import { type Mark, paintMark, pathOf } from "./marks.ts";
import { grained, sheet } from "./sheet.ts";

/** Every field cut from coloured paper and laid on the one below, with its shadow */
export function cutFromPaper(marks: readonly Mark[], scale: number, size = 400): OffscreenCanvas {
  const [canvas, context] = sheet(size * scale);
  for (const mark of marks) {
    const [piece, own] = sheet(size * scale);
    paintMark(own, mark, scale);
    if (!mark.width) {
      own.globalCompositeOperation = "source-atop";
      // Moved right and down, the pale stroke falls inside the upper left edge and reads as a lit
      // rim. At the lower right it falls outside the piece, where source-atop drops it.
      own.translate(0.9 * scale, 1.2 * scale);
      own.lineWidth = 1.3 * scale;
      own.strokeStyle = "#ffffff70";
      own.stroke(pathOf(mark, scale));
    }
    context.globalAlpha = mark.opacity;
    // The piece is drawn twice because a canvas draws one shadow per call: first a wide soft one,
    // then a tight one for contact.
    for (const [blur, down, aside, dark] of [
      [5, 3, 1.4, 0.42],
      [1.4, 0.8, 0.4, 0.35],
    ] as const) {
      context.shadowColor = `rgb(24 12 24 / ${mark.width ? dark * 0.6 : dark})`;
      context.shadowBlur = blur * scale;
      context.shadowOffsetY = down * scale;
      context.shadowOffsetX = aside * scale;
      context.drawImage(piece, 0, 0);
    }
    context.shadowColor = "transparent";
    context.globalAlpha = 1;
  }
  return grained(canvas, scale, 20);
}

/** Plain fields of colour */
export function paintFlat(marks: readonly Mark[], scale: number, size = 400, grain = 0): OffscreenCanvas {
  const [canvas, context] = sheet(size * scale);
  for (const mark of marks) {
    context.globalAlpha = mark.opacity;
    paintMark(context, mark, scale);
  }
  return grain ? grained(canvas, scale, grain) : canvas;
}

/** Fields of colour with one strong outline around every part */
export function paintOutlined(
  marks: readonly Mark[],
  scale: number,
  size = 400,
  { line = "#3a2230", width = 4, grain = 14 } = {},
): OffscreenCanvas {
  const [canvas, context] = sheet(size * scale);
  const drawn = marks.filter((mark) => !isFaint(mark));
  // All wide outlines go down before any fill, so they show around the whole figure and never
  // cross a neighbouring part.
  for (const mark of drawn) paintMark(context, mark, scale, line, width * 2.4);
  for (const mark of drawn) {
    // Small parts would drown in their own line: a box of 20 by 14 units gets one, a box of 16 by
    // 16 does not. The fill that follows covers the inner half.
    if (!mark.width && mark.box[2] * mark.box[3] > 260) paintMark(context, mark, scale, line, width);
    paintMark(context, mark, scale);
  }
  return grained(canvas, scale, grain);
}

/** Printed, cut out with a white rim, and stuck on */
export function makeSticker(marks: readonly Mark[], scale: number, size = 400, rim = 12): OffscreenCanvas {
  const [canvas, context] = sheet(size * scale);
  const [under, white] = sheet(size * scale);
  const drawn = marks.filter((mark) => !isFaint(mark));
  for (const mark of drawn) paintMark(white, mark, scale, "#fff", rim * 2);
  context.shadowColor = "#00000050";
  context.shadowBlur = 4 * scale;
  context.shadowOffsetY = 1.6 * scale;
  // The rims are joined on their own sheet first, so they cast a single shadow. It is switched off
  // before the marks are painted, or each would cast its own.
  context.drawImage(under, 0, 0);
  context.shadowColor = "transparent";
  for (const mark of marks) {
    context.globalAlpha = mark.opacity;
    paintMark(context, mark, scale);
  }
  return canvas;
}
