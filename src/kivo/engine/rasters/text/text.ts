/*
 * Turns a text and a frame into a picture, along with the boxes that the text takes in it. Drawing
 * lays the text out, adds room for everything its animations reach, and gathers surface, moment
 * and position in one `Title` that the helpers share. Letters and caret come first, then marker
 * and plate are slipped beneath them, and a reveal masks the result last. That order matters,
 * because each step composites with the pixels already there.
 */
import { hexToRgb, readColourText } from "../../../../base/colour.ts";
import { waitForFonts } from "../../../../render/text/fonts/faces.ts";
import { applyEase } from "../../../model/evaluation/easing.ts";
import type { TextContent } from "../../../model/records/contents.ts";
import type { Rasterizer, RasterJob } from "../../pictures.ts";
import { evenLength, openSurface, type RasterSurface } from "../raster-surface.ts";
import { drawLetters, middleOfLetters, type PlacedLetter } from "./letter-ink.ts";
import {
  animationReach,
  hasCaret,
  letterAt,
  momentKey,
  plateGrowth,
  type TextMoment,
  textMoment,
  typedCount,
} from "./text-animations.ts";
import { layoutTitle, shownWords, type TitleLayout, type TitleLine } from "./title-layout.ts";

/** A text being drawn. Its block begins at (`left`, `top`) of the picture. */
interface Title {
  readonly surface: RasterSurface;
  readonly content: TextContent;
  readonly moment: TextMoment;
  readonly layout: TitleLayout;
  readonly left: number;
  readonly top: number;
}

export const textRasterizer: Rasterizer<TextContent> = {
  async prepare(content) {
    const { font, weight, italic } = content;
    const fontStyle = italic ? "italic" : "normal";
    // The words are passed as they are shown, since capitals may need other glyphs than the text
    // as written.
    await waitForFonts([{ fontFamily: font, fontWeight: weight, fontStyle, text: shownWords(content) }]);
  },

  moment: ({ content, frame, length, fps }) => momentKey(textMoment(content, frame, length, fps)),

  draw(job) {
    const { frame, length, fps } = job;
    // The second colour of a highlighted text is the marker's.
    const { color2, ...plain } = job.content;
    // Without `color2` the letters keep to their plain colour; the marker takes it from the job
    // further down.
    const content = job.content.animIn === "highlight" ? plain : job.content;
    const layout = layoutTitle(content);
    const around = spaceAround(content);
    const [aside, above] = marginsOf(job, layout, around);
    // In a box the text begins at its edge, however long it is.
    const free = Math.max(0, content.boxWidth - layout.width);
    // With a text of 300, a box of 500 and margins of 40 this is 580 before evening. A centred
    // text then begins at 40 + 100 = 140, a left one at 40.
    const w = evenLength(layout.width + free + 2 * aside, job.scale);
    const h = evenLength(layout.height + 2 * above, job.scale);
    const left = (w - layout.width - free) / 2 + startOf(content.align, free);
    const top = (h - layout.height) / 2;
    const surface = openSurface(job, w, h);
    const moment = textMoment(content, frame, length, fps);
    const title: Title = { surface, content, moment, layout, left, top };
    drawText(title);
    if (hasCaret(moment)) drawCaret(title);
    // From here on, new ink goes under what is there. The marker has to come before the plate, or
    // the plate would cover it.
    surface.context.globalCompositeOperation = "destination-over";
    if (content.animIn === "highlight") drawMarker(title, color2 || markerFor(content.color));
    if (content.bgColor) drawPlate(title);
    if (content.animIn === "reveal" && moment.into < 1) uncover(title, w, h);
    const pad = Math.max(plateRoom(content), 0.1 * content.size);
    // `x` leads from the middle of the picture to that of the text. In a picture of 580, a text of
    // 300 that begins at 40 has 40 + 150 - 290 = -100.
    const held = {
      x: left + layout.width / 2 - w / 2,
      y: 0,
      w: layout.width + 2 * pad,
      h: layout.height + 2 * pad,
    };
    // Unlike the picture, this leaves out the room for animations, but it counts the whole box.
    const own = { w: layout.width + free + 2 * around, h: layout.height + 2 * around };
    return { canvas: surface.canvas, w, h, own, held };
  },
};

/** Where something begins that has so much space beside it */
const startOf = (align: TextContent["align"], free: number): number =>
  align === "left" ? 0 : align === "right" ? free : free / 2;

const plateRoom = ({ bgColor, bgPad }: TextContent): number => (bgColor ? bgPad : 0);

/** What letters at rest take on each side */
function spaceAround(content: TextContent): number {
  const { strokeWidth, shadowBlur, shadowX, shadowY, size } = content;
  // The larger offset counts on all sides. Stroke 6, blur 14, offset 20 and size 60 without a
  // plate give 6 + 28 + 20 + 21 = 75.
  const shadow = 2 * shadowBlur + Math.max(Math.abs(shadowX), Math.abs(shadowY));
  return Math.ceil(strokeWidth + shadow + 0.35 * size + plateRoom(content));
}

/** Room on each side for all that the clip ever shows, so that the text stays in its place */
function marginsOf(
  { content, length, room }: RasterJob<TextContent>,
  layout: TitleLayout,
  around: number,
): [number, number] {
  const letters = Math.max(...layout.lines.map((line) => line.letters.length));
  // Asked for the whole clip and not for one frame, or the picture would change its size while it
  // plays.
  const [across, down] = animationReach(content, length, { ...layout, size: content.size, letters });
  return [Math.ceil(around + room + across), Math.ceil(around + room + down)];
}

/**
 * Aligns a shorter line within the block; `left` has already placed the block within its box.
 */
const lineStart = ({ content, layout, left }: Title, line: TitleLine): number =>
  left + startOf(content.align, layout.width - line.width);

function placeLetters(title: Title): PlacedLetter[] {
  const { content, layout, moment, left, top } = title;
  const { size, lineHeight } = content;
  const typed = typedCount(moment, layout.count);
  const placed: PlacedLetter[] = [];
  // Runs on through all lines and counts spaces and hidden letters too, as `layout.count` does.
  // Skipping some would shift the typing and the timing of those after them.
  let count = 0;
  for (const line of layout.lines) {
    const start = lineStart(title, line);
    // At size 100 and line height 1.2 the baseline lies 80 + 10 = 90 below the top of the line:
    // half of the extra height goes above the letters.
    const baseline = top + line.y + 0.8 * size + (size * lineHeight - size) / 2;
    for (const letter of line.letters) {
      const index = count;
      count += 1;
      if (index >= typed || !letter.text.trim()) continue;
      const middle = letter.x + letter.width / 2;
      // `inWord` and `inText` are pixels from a middle, but `inLine` counts letters: five of them
      // run from -2.5 to 1.5.
      const state = letterAt(moment, {
        index,
        count: layout.count,
        word: letter.word,
        wordWidth: letter.wordWidth,
        inWord: middle - letter.wordMiddle,
        inLine: letter.place - line.letters.length / 2,
        inText: [
          start + middle - left - layout.width / 2,
          baseline - middleOfLetters * size - top - layout.height / 2,
        ],
      });
      if (state.opacity > 0.002 && state.scale > 0.002)
        placed.push({ letter, state, x: start + letter.x, y: baseline });
    }
  }
  return placed;
}

function drawText(title: Title): void {
  const { surface, content } = title;
  const { strokeWidth, shadowColor, shadowBlur, shadowX, shadowY } = content;
  const letters = placeLetters(title);
  if (!letters.length) return;
  const hasShadow = shadowBlur > 0 || shadowX !== 0 || shadowY !== 0;
  // What lies under the letters would show through while they fade, so that all is faded together at the end.
  const { context, canvas, across, down } = surface;
  const plate = plateOf(title);
  context.save();
  if (content.bgColor && plate.width < plate.full) {
    // A plate that grows uncovers its text.
    context.beginPath();
    context.rect(plate.x, 0, plate.width, canvas.height / down);
    context.clip();
  }
  // The strongest letter sets the fade of the whole. Without outline and shadow it is 1, and the
  // step at the end falls away.
  const opacity = hasShadow || strokeWidth > 0 ? Math.max(...letters.map(({ state }) => state.opacity)) : 1;
  drawLetters(surface, letters, content, opacity);
  context.restore();
  context.save();
  // The canvas doesn't scale shadow offsets and blur with its transform, so this part works in
  // canvas pixels and multiplies by `across` and `down` itself.
  context.resetTransform();
  if (hasShadow) {
    // One for the whole text: letters don't darken each other.
    const away = canvas.width + 1;
    context.globalCompositeOperation = "destination-over";
    context.shadowColor = shadowColor;
    context.shadowBlur = shadowBlur * across;
    context.shadowOffsetX = away + shadowX * across;
    context.shadowOffsetY = shadowY * down;
    context.drawImage(canvas, -away, 0);
    context.shadowColor = "transparent";
  }
  if (opacity < 1) {
    // Multiplies the alpha of letters, outlines and shadow alike, so that their overlaps stay
    // hidden.
    context.globalCompositeOperation = "destination-in";
    context.globalAlpha = opacity;
    context.fillRect(0, 0, canvas.width, canvas.height);
  }
  context.restore();
}

/** Stands after the last letter that is typed. */
function drawCaret(title: Title): void {
  const { surface, content, layout, moment, top } = title;
  const { size, lineHeight, color } = content;
  // Becomes the count within the line that is found. With lines of 5 and 7 letters, 8 typed leaves
  // 3 in the second; exactly 5 keeps the caret at the end of the first.
  let typed = typedCount(moment, layout.count);
  const line = layout.lines.find(({ letters }) => {
    const here = typed <= letters.length;
    if (!here) typed -= letters.length;
    return here;
  });
  if (!line) return;
  // `last` is missing before the first letter is typed, `next` at the end of a line; an empty line
  // has neither.
  const [last, next] = [line.letters[typed - 1], line.letters[typed]];
  const width = Math.max(2, 0.06 * size);
  const after = next && !next.rightToLeft ? next.x : last ? last.x + last.width : 0;
  // In right-to-left text the caret stands left of the last letter, or at the right end of the
  // line before any is typed.
  const x = (last ?? next)?.rightToLeft ? (last?.x ?? line.width) - 0.04 * size - width : after + 0.04 * size;
  const y = top + line.y + (size * lineHeight - size) / 2 + 0.05 * size;
  surface.context.fillStyle = color;
  surface.context.fillRect(lineStart(title, line) + x, y, width, 0.9 * size);
}

/** Light letters are marked with a deep colour, dark ones with that of a felt pen. */
function markerFor(color: string): string {
  // A colour that `readColourText` can't make out counts as white and gets the deep marker.
  const { r, g, b } = hexToRgb(readColourText(color) ?? "#ffffff");
  return 0.3 * r + 0.59 * g + 0.11 * b > 0.5 ? "#7a3fd0" : "#ffd98a";
}

function drawMarker(title: Title, color: string): void {
  const { surface, content, layout, moment, top } = title;
  const { size } = content;
  const drawn = applyEase("inout", moment.into);
  surface.context.save();
  surface.context.fillStyle = color;
  surface.context.globalAlpha = 1 - moment.out;
  for (const line of layout.lines) {
    // An empty line would otherwise get a stub, as the marker is 0.16 of the size wider than its
    // line.
    if (!line.letters.length) continue;
    const full = line.width + 0.16 * size;
    // Right-to-left lines fill from their right end: half of 200 begins 100 further right and is
    // 100 wide.
    const x = lineStart(title, line) - 0.08 * size + (runsLeft(line) ? full * (1 - drawn) : 0);
    surface.context.fillRect(x, top + line.y + 0.42 * size, full * drawn, 0.55 * size);
  }
  surface.context.restore();
}

const runsLeft = ({ letters }: TitleLine): boolean => letters[0]?.rightToLeft ?? false;

/** Grows from the side where the text begins, or where typing does. */
function plateOf({ content, layout, moment, left }: Title): { x: number; width: number; full: number } {
  const pad = plateRoom(content);
  const full = layout.width + 2 * pad;
  // Held at 0 so that a growth below it can't turn the plate inside out.
  const width = Math.max(0, full * plateGrowth(moment));
  const types = content.animIn === "typewriter" || content.animOut === "typeBack";
  const from = types ? (runsLeft(layout.lines[0]) ? "right" : "left") : content.align;
  // A text of 300 with a pad of 10 has a full plate of 320. Half grown it is 160 wide and begins
  // at `left - 10`, moved by 80 if centred and by 160 if aligned right.
  return { x: left - pad + startOf(from, full - width), width, full };
}

function drawPlate(title: Title): void {
  const { surface, content, layout, top } = title;
  const { x, width } = plateOf(title);
  const pad = plateRoom(content);
  const { context } = surface;
  context.fillStyle = content.bgColor;
  context.beginPath();
  context.roundRect(x, top - pad, width, layout.height + 2 * pad, content.bgRadius);
  context.fill();
}

/** Hides what the mask hasn't reached yet. Its soft edge comes in from before the text and runs out behind it. */
function uncover({ surface, content, layout, moment, left }: Title, w: number, h: number): void {
  const soft = 40;
  const around = plateRoom(content) + content.strokeWidth;
  // The soft edge is part of the way: with 300 of text and 10 around, the edge travels 360 and
  // ends 40 past the plate, where even its soft part has left the text.
  const way = layout.width + 2 * around + soft;
  const mirrored = runsLeft(layout.lines[0]);
  // The mirrored mask counts from the right edge of the picture, so the start is the space to the
  // right of the text.
  const start = mirrored ? w - left - layout.width : left;
  const edge = start - around + way * applyEase("inout", moment.into);
  const { context } = surface;
  context.save();
  context.globalCompositeOperation = "destination-in";
  if (mirrored) {
    context.translate(w, 0);
    context.scale(-1, 1);
  }
  const mask = context.createLinearGradient(edge - soft, 0, edge, 0);
  mask.addColorStop(0, "#000");
  mask.addColorStop(1, "#0000");
  context.fillStyle = mask;
  // Covers the whole picture, because `destination-in` also clears what the fill doesn't touch.
  context.fillRect(0, 0, w, h);
  context.restore();
}
