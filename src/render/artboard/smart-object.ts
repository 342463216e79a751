import { clamp } from "../../base/maths.ts";
import type { Artboard, Design, Layer } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { objectStamp } from "../object-stamp.ts";
import { type Drawing, drawnWhole } from "./drawing.ts";

const deepest = 3;
const longestSide = 4096;

/** The artboard that a picture layer shows, when the design still has it. */
export function smartObjectBoard(layer: Layer, design: Pick<Design, "artboards">): Artboard | null {
  return design.artboards.find((board) => board.id === layer.smart?.boardID) ?? null;
}

/** A picture of the embedded artboard, fine enough for that many device pixels. */
export function smartObjectPicture(
  layer: Layer,
  drawing: Drawing,
  deviceWidth: number,
  deviceHeight: number,
): HTMLCanvasElement | null {
  const board = smartObjectBoard(layer, drawing.doc);
  const depth = drawing.smartDepth ?? 0;
  if (!board || depth >= deepest) return null;
  const need = Math.max(deviceWidth / board.width, deviceHeight / board.height);
  const scale = Math.min(longestSide / Math.max(board.width, board.height), steppedScale(need));
  const { doc, images } = drawing;
  const stamps = [board, doc.assets, doc.books].map(objectStamp).join(",");
  // What a board embeds may have changed while the board itself did not.
  const inner = embeddedStamps(board, doc, depth + 1);
  const key = `smart|${stamps}|${inner}|${images.version}|${depth}|${scale.toFixed(4)}`;
  const known = images.peek(key);
  if (known) return known as HTMLCanvasElement;

  const canvas = createCanvas(Math.round(board.width * scale), Math.round(board.height * scale));
  const context = context2D(canvas);
  context.scale(canvas.width / board.width, canvas.height / board.height);
  context.imageSmoothingQuality = "high";
  const { skip: _skip, only: _only, overrides: _overrides, ...state } = drawing;
  const whole = drawnWhole(drawing, () =>
    drawing.drawArtboard(context, board, { ...state, spill: false, smartDepth: depth + 1 }),
  );
  if (whole) images.put(key, canvas);
  return canvas;
}

/** A scale in steps of the square root of two, at least the one asked for. */
export const steppedScale = (need: number): number =>
  clamp(2 ** (Math.ceil(2 * Math.log2(Math.max(1 / 64, need))) / 2), 1 / 32, Infinity);

function embeddedStamps(board: Artboard, design: Design, depth: number): string {
  if (depth >= deepest) return "";
  const stamps: string[] = [];
  for (const layer of board.layers) {
    const inner = layer.smart && smartObjectBoard(layer, design);
    if (inner) stamps.push(`${objectStamp(inner)}(${embeddedStamps(inner, design, depth + 1)})`);
  }
  return stamps.join();
}
