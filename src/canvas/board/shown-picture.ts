import type { Layer } from "../../design/records/index.ts";
import { layerPictureSource } from "../../render/artboard/layer-picture.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import type { Board } from "./types.ts";

/** What a picture layer shows; null until it has loaded. */
export const shownPicture = ({ editor }: Board, layer: Layer): DecodedPicture | null =>
  layer.kind === "image" ? editor.images.get(layerPictureSource(layer, editor.state.get().doc)) : null;
