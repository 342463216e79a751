import { activeBoard, singleLayer } from "../../../canvas/editor/selectors.ts";
import type { ToolID } from "../../../canvas/editor/tool-list.ts";
import { hasActiveMask } from "../../../design/layer-effects.ts";
import type { Layer, PictureRef } from "../../../design/records/index.ts";
import { layerPictureSource } from "../../../render/artboard/layer-picture.ts";
import { prepareLayerPixels } from "../../../render/paint/layer-painting.ts";
import { changeable } from "../../../render/paint/picture-versions.ts";
import { pictures } from "../../../store/pictures.ts";
import type { Workspace } from "../../workspace.ts";

/** Smaller photos are copied before anybody notices. */
const largePixels = 4_000_000;

const painting: ReadonlySet<ToolID> = new Set<ToolID>(["brush", "eraser", "clone", "heal"]);

/** Any part of the layer will do: what is wanted is the canvas. */
const corner = { x: 0, y: 0, w: 1, h: 1 };

/**
 * The first change of a photo needs a canvas as large as the photo, whose fresh memory holds up the page. With a brush
 * in hand that is done ahead, as soon as the page has nothing else to do, and not in the middle of the stroke.
 */
export function readyPixels({ editor }: Workspace): () => void {
  let wanted: PictureRef | null = null;
  const ready = async (source: PictureRef) => {
    await editor.images.load(source);
    const state = editor.state.get();
    const layer = singleLayer(state);
    if (source !== wanted || !layer || !isLargePhoto(source)) return;
    if (layer.paint) await prepareLayerPixels(activeBoard(state), layer, state.doc, editor.images, corner);
    else await (await changeable(source)).version();
    // The board draws from the canvas now, and makes its small copies of it ahead as well.
    await editor.images.load(source);
  };
  const stop = editor.state.subscribe(() => {
    const state = editor.state.get();
    const layer = state.tool === "remove" || painting.has(state.tool) ? singleLayer(state) : null;
    const isPainted = layer && (state.tool === "remove" ? isTakenWhole(layer) : layer.paint);
    const source = (isPainted && layerPictureSource(layer, state.doc)) || null;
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
