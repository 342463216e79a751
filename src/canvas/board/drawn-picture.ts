import { layerRectPx } from "../../design/geometry.ts";
import {
  applyHomography,
  inverseHomography,
  quadHomography,
  quadIn,
  quadSize,
} from "../../design/homography.ts";
import { layerPointMapping } from "../../design/layer-space.ts";
import { vecScale } from "../../design/points.ts";
import type { Artboard, Layer, Point, Rect } from "../../design/records/index.ts";
import { smartPart } from "../../design/smart-part.ts";
import { imageDrawRect, layerPictureSource, smartObjectBoard } from "../../render/artboard/layer-picture.ts";
import { pictureSize } from "../../render/canvas.ts";
import { paintedSquares } from "../../render/paint/painted-canvas.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import type { Board } from "./types.ts";

/** What a picture layer shows, of a large photo without what was painted on it; null until it has loaded. */
export function shownPicture({ editor }: Board, layer: Layer): DecodedPicture | null {
  if (layer.kind !== "image") return null;
  const source = layerPictureSource(layer, editor.state.get().doc);
  return paintedSquares(source)?.photo ?? editor.images.get(source);
}

/**
 * Where the whole picture lies, also what its frame hides, in pixels from the corner of the unturned box. Smart objects
 * are pictures, too.
 */
export function drawnPicture(board: Board, artboard: Artboard, layer: Layer): Rect | null {
  const contents = smartObjectBoard(layer, board.doc());
  const picture = shownPicture(board, layer);
  const size = contents ? smartPart(contents, layer.smart?.part) : picture && pictureSize(picture);
  const { w, h } = layerRectPx(artboard, layer);
  return size && imageDrawRect(size, w, h, layer);
}

/** Painted pixels fill their box, and some pictures the four corners that they lie in: nothing of them is hidden. */
export const movesInFrame = ({ kind, paint, quad, fit }: Layer): boolean =>
  kind === "image" && !paint && !(quad && fit === "fill");

/** Between the board and a picture as it is seen there, also in perspective: points in 0..1 of the whole picture */
export interface PictureMapping {
  /** How wide all of it is drawn, in board pixels */
  readonly width: number;
  toPicture(point: Point): Point;
  toWorld(point: Point): Point;
}

export function pictureMapping(board: Board, artboard: Artboard, layer: Layer): PictureMapping | null {
  const picture = shownPicture(board, layer);
  if (!picture) return null;
  const box = layerPointMapping(artboard, layer);
  const { w, h, enter, leave } = frameOf(artboard, layer);
  const isStretched = layer.quad && !layer.paint && layer.fit === "fill";
  const place: Rect = isStretched ? { x: 0, y: 0, w, h } : imageDrawRect(pictureSize(picture), w, h, layer);
  return {
    width: place.w,
    toPicture: (point) => {
      const { x, y } = enter(vecScale(box.toLocal(point), 0.01));
      return { x: (x * w - place.x) / place.w, y: (y * h - place.y) / place.h };
    },
    toWorld: ({ x, y }) =>
      box.toWorld(vecScale(leave({ x: (place.x + x * place.w) / w, y: (place.y + y * place.h) / h }), 100)),
  };
}

/** The frame that a picture is laid into: its layer's box, or what lies between its corners in perspective */
function frameOf(artboard: Artboard, layer: Layer) {
  const { w, h } = layerRectPx(artboard, layer);
  // What is painted on such a pixel layer goes onto the picture that its box shows.
  const quad = layer.paint ? undefined : layer.quad;
  const corners = quad && quadIn(quad, 1, 1);
  const inverse = corners?.length === 4 && inverseHomography(corners);
  const same = (point: Point) => point;
  if (!quad || !corners || !inverse) return { w, h, enter: same, leave: same };
  const size = quadSize(quadIn(quad, w, h));
  const forward = quadHomography(corners);
  return {
    ...{ w: size.width, h: size.height },
    enter: ({ x, y }: Point) => applyHomography(inverse, x, y),
    leave: ({ x, y }: Point) => applyHomography(forward, x, y),
  };
}
