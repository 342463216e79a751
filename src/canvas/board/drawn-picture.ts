import { layerRectPx } from "../../design/geometry.ts";
import type { Artboard, Layer, Rect } from "../../design/records/index.ts";
import { imageDrawRect, layerPictureSource } from "../../render/artboard/layer-picture.ts";
import { pictureSize } from "../../render/canvas.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import type { Board } from "./types.ts";

/** What a picture layer shows; null until it has loaded. */
export const shownPicture = ({ editor }: Board, layer: Layer): DecodedPicture | null =>
  layer.kind === "image" ? editor.images.get(layerPictureSource(layer, editor.state.get().doc)) : null;

/** Where the whole picture lies, also what its frame hides, in pixels from the corner of the unturned box. */
export function drawnPicture(board: Board, artboard: Artboard, layer: Layer): Rect | null {
  const picture = shownPicture(board, layer);
  const { w, h } = layerRectPx(artboard, layer);
  return picture && imageDrawRect(pictureSize(picture), w, h, layer);
}
