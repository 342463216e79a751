import { singleLayer } from "../../../canvas/editor/selectors.ts";
import { hasActiveMask } from "../../../design/layer-effects.ts";
import type { Layer, PictureRef } from "../../../design/records/index.ts";
import { layerPictureSource } from "../../../render/artboard/layer-picture.ts";
import { changeable } from "../../../render/paint/picture-versions.ts";
import { pictures } from "../../../store/pictures.ts";
import type { Workspace } from "../../workspace.ts";

/** Smaller photos are copied before anybody notices. */
const largePixels = 4_000_000;

/**
 * The first change of a photo needs a canvas as large as the photo, whose fresh memory holds up the page. With the
 * Remove brush in hand that is done ahead, as soon as the page has nothing else to do, and not in the middle of the stroke.
 */
export function readyPixels({ editor }: Workspace): () => void {
  let wanted: PictureRef | null = null;
  const ready = async (source: PictureRef) => {
    await editor.images.load(source);
    if (source !== wanted || !isLargePhoto(source)) return;
    await (await changeable(source)).version();
    // The board draws from the canvas now, and makes its small copies of it ahead as well.
    editor.images.redraw();
  };
  const stop = editor.state.subscribe(() => {
    const state = editor.state.get();
    const layer = state.tool === "remove" ? singleLayer(state) : null;
    const source = (layer && isTakenWhole(layer) && layerPictureSource(layer, state.doc)) || null;
    if (source === wanted) return;
    wanted = source;
    if (source) requestIdleCallback(() => void ready(source).catch(() => undefined));
  });
  return () => {
    wanted = null;
    stop();
  };
}

/** Of any other picture the Remove brush changes a copy, as its frame shows it. */
const isTakenWhole = (layer: Layer): boolean =>
  layer.kind === "image" && !hasActiveMask(layer) && !layer.quad && !layer.retouch?.length;

function isLargePhoto(source: PictureRef): boolean {
  const picture = pictures.paintedPicture(source) ? null : pictures.peek(source);
  return picture instanceof ImageBitmap && picture.width * picture.height >= largePixels;
}
