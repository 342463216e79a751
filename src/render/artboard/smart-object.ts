import { clamp } from "../../base/maths.ts";
import type { Layer } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { type Drawing, drawnWhole } from "./drawing.ts";
import { smartObjectBoard } from "./layer-picture.ts";
import { surroundingsKey } from "./surroundings.ts";

const deepest = 3;
const longestSide = 4096;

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
  const { images } = drawing;
  const key = `smart|${surroundingsKey(layer, drawing)}|${depth}|${scale.toFixed(4)}`;
  const known = images.peek(key);
  if (known) return known as HTMLCanvasElement;

  const canvas = createCanvas(Math.round(board.width * scale), Math.round(board.height * scale));
  const context = context2D(canvas);
  context.scale(canvas.width / board.width, canvas.height / board.height);
  context.imageSmoothingQuality = "high";
  // The ground belongs to the embedded picture, also where the page around it is drawn without one.
  const { skip: _s, only: _o, overrides: _v, transparent: _t, beyond: _b, ...state } = drawing;
  const whole = drawnWhole(drawing, () =>
    drawing.drawArtboard(context, board, { ...state, spill: false, smartDepth: depth + 1 }),
  );
  if (whole) images.put(key, canvas);
  return canvas;
}

/** A scale in steps of the square root of two, at least the one asked for. */
const steppedScale = (need: number): number =>
  clamp(2 ** (Math.ceil(2 * Math.log2(Math.max(1 / 64, need))) / 2), 1 / 32, Infinity);
