import type { Point } from "../../design/records/index.ts";
import { type WarpSpec, type WarpStyle, warpMap, warpStyles } from "../../design/warp/warp-map.ts";
import { createBender } from "../../render/bend/bend.ts";
import { fieldThrough } from "../../render/bend/field-through.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";

/** The part of the sheet that the art takes before it is warped */
const share = 0.6;
const sheet = { w: 1320, h: 880 };
const tile = { w: 192, h: 96 };
/** They are bent at twice their size: at their own, slanting edges would be stairs. */
const finer = 2;
/** Pixels of the sheet for one cell of the field, and pieces of the mesh */
const perCell = 2;
const pieces = 40;

export type WarpPreview = ReturnType<typeof createWarpPreview>;

/** Art on the middle of a sheet, warped again and again */
function warpedOn({ w, h }: { readonly w: number; readonly h: number }, art: HTMLCanvasElement) {
  const scale = Math.min((share * w) / art.width, (share * h) / art.height);
  const box = { w: art.width * scale, h: art.height * scale };
  const place = { x: (w - box.w) / 2, y: (h - box.h) / 2 };
  const canvas = createCanvas(w, h);
  const context = context2D(canvas);
  context.imageSmoothingQuality = "high";
  context.drawImage(art, place.x, place.y, box.w, box.h);
  const cells = { w: w / perCell, h: h / perCell };
  const bender = createBender(canvas, cells);
  bender.fill(context.getImageData(0, 0, w, h).data, 0);
  const toUnit = ({ x, y }: Point): Point => ({ x: (x - place.x) / box.w, y: (y - place.y) / box.h });
  const toSheet = ({ x, y }: Point): Point => ({ x: place.x + x * box.w, y: place.y + y * box.h });
  return {
    canvas,
    toUnit,
    toSheet,
    draw(spec: WarpSpec): void {
      const map = warpMap(spec);
      const inCells = ({ x, y }: Point): Point => ({ x: x / perCell, y: y / perCell });
      const field = fieldThrough(cells.w, cells.h, {
        map: ({ x, y }) => inCells(toSheet(map(toUnit({ x: x * perCell, y: y * perCell })))),
        count: pieces,
        area: { ...inCells(place), w: box.w / perCell, h: box.h / perCell },
      });
      bender.take(field);
      context.putImageData(bender.draw({ x: 0, y: 0, w, h }), 0, 0);
    },
  };
}

export function createWarpPreview(art: HTMLCanvasElement) {
  // The bender of the sheet comes last: only the newest one works.
  const tiles = new Map<WarpStyle, HTMLCanvasElement>();
  for (const { id } of warpStyles) {
    const large = warpedOn({ w: finer * tile.w, h: finer * tile.h }, art);
    large.draw({ mode: "style", style: id, bend: 0.5, horizontal: 0, vertical: 0, upright: false });
    const small = createCanvas(tile.w, tile.h);
    const context = context2D(small);
    context.imageSmoothingQuality = "high";
    context.drawImage(large.canvas, 0, 0, tile.w, tile.h);
    tiles.set(id, small);
  }
  return { ...warpedOn(sheet, art), tiles, size: sheet };
}
