import { clamp } from "../../base/maths.ts";
import type { Artboard, Layer } from "../../design/records/index.ts";
import { smartPart } from "../../design/smart-part.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { type Drawing, drawnWhole } from "./drawing.ts";
import { smartObjectBoard } from "./layer-picture.ts";
import { surroundingsKey } from "./surroundings.ts";

const deepest = 3;
const longestSide = 4096;

/** A picture of what the layer shows of the embedded artboard, fine enough for that many device pixels. */
export function smartObjectPicture(
  layer: Layer,
  drawing: Drawing,
  deviceWidth: number,
  deviceHeight: number,
): HTMLCanvasElement | null {
  const board = smartObjectBoard(layer, drawing.doc);
  const depth = drawing.smartDepth ?? 0;
  if (!board || depth >= deepest) return null;
  const part = smartPart(board, layer.smart?.part);
  // A spine is stretched; so it needs no more than the front beside it, and both come from one picture.
  const across = layer.smart?.part === "spine" ? 0 : deviceWidth / part.w;
  const need = Math.max(across, deviceHeight / part.h);
  const scale = Math.min(longestSide / Math.max(board.width, board.height), steppedScale(need));
  const { images } = drawing;
  const key = `smart|${surroundingsKey(layer, drawing)}|${depth}|${scale.toFixed(4)}`;
  if (part.w === board.width && part.h === board.height) return wholePicture(key, board, scale, drawing);
  const partKey = `${key}|${layer.smart?.part}`;
  const known = images.peek(partKey);
  if (known) return known as HTMLCanvasElement;
  const whole = wholePicture(key, board, scale, drawing);
  const cut = createCanvas(Math.round(part.w * scale), Math.round(part.h * scale));
  context2D(cut).drawImage(whole, -Math.round(part.x * scale), -Math.round(part.y * scale));
  if (images.peek(key)) images.put(partKey, cut);
  return cut;
}

function wholePicture(key: string, board: Artboard, scale: number, drawing: Drawing): HTMLCanvasElement {
  const known = drawing.images.peek(key);
  if (known) return known as HTMLCanvasElement;
  const canvas = createCanvas(Math.round(board.width * scale), Math.round(board.height * scale));
  const context = context2D(canvas);
  context.scale(canvas.width / board.width, canvas.height / board.height);
  context.imageSmoothingQuality = "high";
  // The ground belongs to the embedded picture, also where the page around it is drawn without one.
  const { skip: _s, only: _o, overrides: _v, transparent: _t, beyond: _b, ...state } = drawing;
  const final = drawnWhole(drawing, () =>
    drawing.drawArtboard(context, board, {
      ...state,
      spill: true,
      // The number tells of the page itself, not of its picture on another one.
      pageNumbers: false,
      smartDepth: (state.smartDepth ?? 0) + 1,
    }),
  );
  if (final) drawing.images.put(key, canvas);
  return canvas;
}

/** A scale in steps of the square root of two, at least the one asked for. */
const steppedScale = (need: number): number =>
  clamp(2 ** (Math.ceil(2 * Math.log2(Math.max(1 / 64, need))) / 2), 1 / 32, Infinity);
