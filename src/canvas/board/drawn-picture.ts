import { layerRectPx } from "../../design/geometry.ts";
import type { Artboard, Layer, Rect } from "../../design/records/index.ts";
import { imageDrawRect, layerPictureSource } from "../../render/artboard/layer-picture.ts";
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

/** Where the whole picture lies, also what its frame hides, in pixels from the corner of the unturned box. */
export function drawnPicture(board: Board, artboard: Artboard, layer: Layer): Rect | null {
  const picture = shownPicture(board, layer);
  const { w, h } = layerRectPx(artboard, layer);
  return picture && imageDrawRect(pictureSize(picture), w, h, layer);
}
