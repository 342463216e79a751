/*
 * Keeps two canvases of one picture while pins bend it: a rough one redrawn at once, and a finer
 * one filled after a slower, asynchronous bend. Pins come in picture pixels and are turned into a
 * field of offsets in cells; both canvases, the lookup of what shows at a place and the field for
 * the whole picture come from such fields. A shared counter lets a newer call outdate a finer bend
 * that is still under way.
 */
import { type PuppetPin, puppetMap } from "../../photo/puppet/puppet-map.ts";
import { type BendField, createBender } from "../../render/bend/bend.ts";
import { bendPicture } from "../../render/bend/bend-picture.ts";
import { fieldThrough } from "../../render/bend/field-through.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import type { Pixels } from "../../render/paint/picture-versions.ts";
import { smallCopy } from "../large-tool/small-copy.ts";

/** Longest sides in pixels: while a pin moves, and once it rests */
const quick = 900;
const sharp = 1600;
/** Longest sides of the fields, in cells: while a pin moves, once it rests, and for the picture itself */
const quickField = 450;
const sharpField = 800;
const wholeField = 1200;

/** Pieces of the mesh for each that was asked for: sharp bends need more to be round. */
const quickPieces = 0.7;
const finePieces = 2;

export type PuppetPreview = Awaited<ReturnType<typeof loadPuppetPreview>>;

export async function loadPuppetPreview(picture: Pixels) {
  const [canvas, fine] = [await smallCopy(picture, quick), await smallCopy(picture, sharp)];
  const finest = createCanvas(fine.width, fine.height);
  const { width, height } = canvas;
  const shows = new Map<number, Uint8Array>();

  // The scale stops at 1, so a small picture gets a cell for each pixel; 6000 × 4000 with a
  // longest side of 450 gives 450 × 300 cells. Pins are scaled by the same ratio because the map
  // works in cells.
  function fieldOf(pins: readonly PuppetPin[], count: number, longest: number, into?: BendField): BendField {
    const scale = Math.min(1, longest / Math.max(picture.width, picture.height));
    const w = Math.max(1, Math.round(picture.width * scale));
    const h = Math.max(1, Math.round(picture.height * scale));
    const inCells = ({ x, y }: PuppetPin["from"]) => ({
      x: (x * w) / picture.width,
      y: (y * h) / picture.height,
    });
    const placed = pins.map(({ from, to }) => ({ from: inCells(from), to: inCells(to) }));
    let seen = shows.get(w);
    if (!seen) shows.set(w, (seen = seenCells(fine, w, h)));
    return fieldThrough(w, h, { map: (place) => puppetMap(place, placed), count, shows: seen, into });
  }

  const first = fieldOf([], 4, quickField);
  const bender = createBender(canvas, first);
  // The unbent pixels are read here, before the first draw writes its bent result into the same
  // canvas.
  bender.fill(context2D(canvas).getImageData(0, 0, width, height).data, 0);
  let latest = 0;
  let field = first;
  let rested: BendField | undefined;
  let isFine = false;

  return {
    canvas,
    /** The same, finer: empty while something moves */
    finest,
    draw(pins: readonly PuppetPin[], count: number): void {
      latest++;
      // Reuses the former field. contentAt reads this one too, so it answers for the last draw,
      // not for the last sharpen. A count of 44 becomes 31 pieces here and 88 in sharpen.
      field = fieldOf(pins, Math.round(quickPieces * count), quickField, field);
      bender.take(field);
      if (isFine) context2D(finest).clearRect(0, 0, finest.width, finest.height);
      isFine = false;
      context2D(canvas).putImageData(bender.draw({ x: 0, y: 0, w: width, h: height }), 0, 0);
    },
    async sharpen(pins: readonly PuppetPin[], count: number): Promise<void> {
      const asked = ++latest;
      rested = fieldOf(pins, finePieces * count, sharpField, rested);
      const patches = await bendPicture(fine, rested);
      // A draw or sharpen called during the wait has raised the counter, so this result is out of
      // date and must not cover the newer one.
      if (asked !== latest) return;
      const context = context2D(finest);
      isFine = true;
      context.drawImage(fine, 0, 0);
      for (const { x, y, w, h, data } of patches) context.putImageData(new ImageData(data, w, h), x, y);
      // The rough one would look out around a cut-out.
      context2D(canvas).clearRect(0, 0, width, height);
    },
    /** What of the picture is shown at a place, both in its pixels */
    contentAt({ x, y }: PuppetPin["to"]): PuppetPin["from"] {
      const column = Math.min(field.w - 1, Math.round((x * field.w) / picture.width));
      const row = Math.min(field.h - 1, Math.round((y * field.h) / picture.height));
      const place = row * field.w + column;
      // Offsets are in cells and go back to pixels here: 3 cells of 450 across a width of 6000 are
      // 40 pixels. A source a whole picture's width or height before the edge counts as none, and
      // the place itself is returned.
      const from = {
        x: x + (field.dx[place] * picture.width) / field.w,
        y: y + (field.dy[place] * picture.height) / field.h,
      };
      const isThere = from.x > -picture.width && from.y > -picture.height;
      return isThere ? from : { x, y };
    },
    // Passes no field to write into, so the caller's result stays apart from the ones that draw
    // and sharpen reuse.
    whole: (pins: readonly PuppetPin[], count: number) => fieldOf(pins, finePieces * count, wholeField),
  };
}

function seenCells(picture: HTMLCanvasElement, w: number, h: number): Uint8Array {
  const context = context2D(createCanvas(w, h));
  context.drawImage(picture, 0, 0, w, h);
  const { data } = context.getImageData(0, 0, w, h);
  // Only alpha counts: a cell is seen from 128 upwards.
  return Uint8Array.from({ length: w * h }, (_, i) => (data[4 * i + 3] > 127 ? 1 : 0));
}
