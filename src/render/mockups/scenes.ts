/*
 * Paints five settings for a front cover: a phone, a reading device, a tote bag, a framed print
 * and a feed post. Each function has fixed coordinates for one canvas size and must be given a
 * canvas of that size. They paint from back to front, beginning with the backdrop or wall, and the
 * cover's own proportions decide how much of the space meant for it is filled. Small helpers at
 * the end measure the picture and draw rounded boxes, circles, text and shadows.
 */
import { mixHexColours } from "../../base/colour.ts";
import type { Quad } from "../../design/homography.ts";
import type { Rect } from "../../design/records/index.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import { pictureSize } from "../canvas.ts";
import { drawImageInQuad } from "../quad.ts";
import { beginRoundRect, drawGroundShadow, fillPolygon, fitSize } from "../shape-path.ts";
import { drawMockupBackdrop, fillShaded, type MockupCover, shade } from "./scene-parts.ts";

type Context = CanvasRenderingContext2D;

const handle = "your.plimsa";
const text = "#2a222d";

export function drawPhone(context: Context, { front }: MockupCover, backdrop: string): void {
  drawMockupBackdrop(context, 1600, 2000, backdrop, 0.45);
  drawGroundShadow(context, 800, 1880, 420, 34, 0.45);
  fillRounded(context, 370, 110, 860, 1780, 120, "#17141c");
  // Set in by 8 on each side with a radius smaller by 8, which leaves an even rim.
  fillRounded(context, 378, 118, 844, 1764, 112, "#2c2733");
  context.save();
  beginRoundRect(context, 404, 144, 792, 1712, 90);
  // Keeps the square corners of the fill and the picture inside the rounded screen until
  // `restore`.
  context.clip();
  context.fillStyle = "#fbf8f4";
  context.fillRect(404, 144, 792, 1712);
  fillCircle(context, 474, 314, 30, "#e8e2ea");
  write(context, handle, 524, 326, "600 34px Inter, sans-serif");
  // A cover of 2 to 3 gets 1188. Even at the limit of 1312 the icons sit at 1766, above the end of
  // the screen at 1856.
  const height = heightAt(front, 792, 1312);
  context.drawImage(front, 404, 374, 792, height);
  write(context, "♡  ◯  ➤", 444, 374 + height + 80, "44px sans-serif");
  context.restore();
  // Has to follow the screen, whose pale fill would cover it.
  fillRounded(context, 710, 166, 180, 50, 25, "#17141c");
}

export function drawEreader(context: Context, { front }: MockupCover, backdrop: string): void {
  drawMockupBackdrop(context, 1600, 2000, backdrop, 0.5);
  drawGroundShadow(context, 800, 1870, 470, 34, 0.4);
  fillRounded(context, 300, 120, 1000, 1720, 70, "#2b2830");
  fillRounded(context, 310, 130, 980, 1700, 62, "#3a3640");
  const screen = { x: 380, y: 220, w: 840, h: 1500 };
  context.save();
  context.beginPath();
  context.rect(screen.x, screen.y, screen.w, screen.h);
  context.clip();
  context.fillStyle = "#f1eee6";
  context.fillRect(screen.x, screen.y, screen.w, screen.h);
  // The point is the middle of the screen, 800 and 970. Whatever reaches past the screen is cut
  // off by the clip.
  drawCentred(context, front, sizeIn(front, screen.w, screen.h, true), screen.x + 420, screen.y + 750);
  const light = context.createLinearGradient(screen.x, screen.y, screen.x + screen.w, screen.y + screen.h);
  // The light ends at the middle of the diagonal; past the last stop a gradient keeps its colour,
  // here a transparent one.
  context.fillStyle = shade(light, [
    [0, "rgba(255,255,255,.12)"],
    [0.5, "rgba(255,255,255,0)"],
  ]);
  context.fillRect(screen.x, screen.y, screen.w, screen.h);
  context.restore();
}

export function drawToteBag(context: Context, { front }: MockupCover, backdrop: string): void {
  drawMockupBackdrop(context, 1800, 2000, backdrop, 0.55);
  drawGroundShadow(context, 900, 1880, 560, 40, 0.35);
  // The handle is drawn before the bag: its ends at 640 lie below the bag's upper edge at 600 and
  // vanish behind it.
  context.strokeStyle = "#d9cdb4";
  context.lineWidth = 46;
  context.lineCap = "round";
  context.beginPath();
  context.moveTo(620, 640);
  context.bezierCurveTo(620, 160, 1180, 160, 1180, 640);
  context.stroke();
  const bag = [
    { x: 380, y: 600 },
    { x: 1420, y: 600 },
    { x: 1470, y: 1860 },
    { x: 330, y: 1860 },
  ];
  fillPolygon(context, bag, "#efe6d2");
  fillShaded(context, bag, context.createLinearGradient(330, 0, 1470, 0), [
    [0, "rgba(0,0,0,.10)"],
    [0.5, "rgba(255,255,255,.08)"],
    [1, "rgba(0,0,0,.12)"],
  ]);
  const { w, h } = sizeIn(front, 760, 900, false);
  // The print is centred on 900, 1200. At 600 by 900 it spans 600 to 1200 across and 750 to 1650
  // down.
  const [left, right, top, bottom] = [900 - w / 2, 900 + w / 2, 1200 - h / 2, 1200 + h / 2];
  // Ten pixels wider on both sides at the bottom, as the bag also widens downwards.
  const print: Quad = [
    { x: left, y: top },
    { x: right, y: top },
    { x: right + 10, y: bottom },
    { x: left - 10, y: bottom },
  ];
  context.save();
  // Multiplying lets the cloth and its shading show in the print: white areas of the cover take on
  // the bag's colour.
  context.globalCompositeOperation = "multiply";
  context.globalAlpha = 0.96;
  drawImageInQuad(context, front, print);
  context.restore();
}

export function drawFramedPrint(context: Context, { front }: MockupCover, backdrop: string): void {
  context.fillStyle = mixHexColours(backdrop, "#f6efe4", 0.82);
  context.fillRect(0, 0, 2000, 1600);
  context.fillStyle = shade(context.createRadialGradient(1000, 300, 0, 1000, 300, 1400), [
    [0, "rgba(255,255,255,.4)"],
    [1, "rgba(0,0,0,.12)"],
  ]);
  context.fillRect(0, 0, 2000, 1600);
  const { w, h } = sizeIn(front, 900, 1100, false);
  // Grows the picture's box by a margin on all sides. For a picture of 900 by 900 and a margin of
  // 136 it starts at 414, 194 and is 1172 wide.
  const around = (margin: number): Rect => ({
    x: 1000 - w / 2 - margin,
    y: 780 - h / 2 - margin,
    w: w + 2 * margin,
    h: h + 2 * margin,
  });
  const mat = 90;
  // The frame's bar is 46 wide, the part that the mat painted over it leaves in sight.
  const frame = around(mat + 46);
  withShadow(context, "rgba(30,20,20,.35)", 50, 26, () => {
    context.fillStyle = "#2a1f1b";
    context.fillRect(frame.x, frame.y, frame.w, frame.h);
  });
  const inner = around(mat);
  context.fillStyle = "#fbf8f2";
  context.fillRect(inner.x, inner.y, inner.w, inner.h);
  // The line is 2 wide and centred 3 outside the picture, so it covers 2 to 4 pixels from the edge
  // and the picture doesn't hide it.
  const line = around(3);
  context.strokeStyle = "rgba(0,0,0,.12)";
  context.lineWidth = 2;
  context.strokeRect(line.x, line.y, line.w, line.h);
  drawCentred(context, front, { w, h }, 1000, 780);
}

export function drawFeedPost(context: Context, { front }: MockupCover, backdrop: string): void {
  drawMockupBackdrop(context, 1400, 1800, backdrop, 0.6);
  const height = heightAt(front, 1160, 1260);
  withShadow(context, "rgba(20,10,30,.25)", 50, 18, () => {
    // The card grows with the picture. At most it ends at 120 + 1260 + 360 = 1740, inside the 1800
    // of the canvas, and 216 pixels under the picture remain for the icons and the line of text.
    fillRounded(context, 120, 120, 1160, height + 360, 36, "#ffffff");
  });
  fillCircle(context, 190, 192, 34, mixHexColours(backdrop, "#ffffff", 0.3));
  write(context, handle, 244, 204, "700 34px Inter, sans-serif");
  context.drawImage(front, 120, 264, 1160, height);
  write(context, "♡   ◯   ➤", 160, 264 + height + 84, "52px sans-serif");
  write(context, "Made in Vemble", 160, 264 + height + 150, "30px Inter, sans-serif", "#6c6170");
}

/** The picture's height at a width, at most `limit`. */
function heightAt(picture: DecodedPicture, width: number, limit: number): number {
  const { w, h } = pictureSize(picture);
  return Math.min(limit, (width * h) / w);
}

/**
 * Translates between the `w`, `h` used here and the `width`, `height` that `fitSize` works with.
 */
function sizeIn(picture: DecodedPicture, width: number, height: number, cover: boolean) {
  const size = pictureSize(picture);
  const fitted = fitSize({ width: size.w, height: size.h }, width, height, cover);
  return { w: fitted.width, h: fitted.height };
}

function drawCentred(
  context: Context,
  picture: DecodedPicture,
  { w, h }: { w: number; h: number },
  x: number,
  y: number,
): void {
  context.drawImage(picture, x - w / 2, y - h / 2, w, h);
}

function fillRounded(
  context: Context,
  x: number,
  y: number,
  w: number,
  h: number,
  radius: number,
  colour: string,
): void {
  beginRoundRect(context, x, y, w, h, radius);
  context.fillStyle = colour;
  context.fill();
}

function fillCircle(context: Context, x: number, y: number, radius: number, colour: string): void {
  context.beginPath();
  context.arc(x, y, radius, 0, 2 * Math.PI);
  context.fillStyle = colour;
  context.fill();
}

/**
 * `y` is the baseline of the text, not its top, as `textBaseline` is left at its default.
 */
function write(context: Context, words: string, x: number, y: number, font: string, colour = text): void {
  context.font = font;
  context.fillStyle = colour;
  context.fillText(words, x, y);
}

/**
 * The shadow settings last only while `draw` runs. Without the `restore`, all later shapes and
 * text would cast the shadow too.
 */
function withShadow(context: Context, colour: string, blur: number, down: number, draw: () => void): void {
  context.save();
  context.shadowColor = colour;
  context.shadowBlur = blur;
  context.shadowOffsetY = down;
  draw();
  context.restore();
}
