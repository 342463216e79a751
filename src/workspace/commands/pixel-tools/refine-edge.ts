import { patchRecord } from "../../../base/patch-record.ts";
import { layerRectPx } from "../../../design/geometry.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { withEditedPicture } from "../../../design/operations/paint-layers.ts";
import type { Layer } from "../../../design/records/index.ts";
import { refinedMask } from "../../../photo/cut-out/background-mask.ts";
import { type EdgeSource, type EdgeWork, refineMask } from "../../../photo/cut-out/refine-mask.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import { nextVersion } from "../../../render/paint/picture-versions.ts";
import { pictures } from "../../../store/pictures.ts";
import type { Workspace } from "../../workspace.ts";
import { changeLater } from "../late.ts";
import { pictureToEdit } from "./change-pixels.ts";
import { layerOn, type PicturePixels, picturePixels, pixelFields } from "./picture-pixels.ts";

/** Also a mask on which nothing was painted yet has an edge: the picture's. */
export const hasEdge = ({ mask }: Layer): boolean => mask !== undefined && mask.enabled !== false;

export function openSelectAndMask(workspace: Workspace): void {
  const layer = pictureToEdit(workspace);
  if (!layer) return;
  if (hasEdge(layer)) workspace.editor.openDialog("refine");
  else
    workspace.editor.notify("Select & Mask refines a cut-out: remove the background or paint a mask first.");
}

/** Gives the layer the refined mask, and its picture clean edges where they are wanted. */
export async function applyRefinedEdge(
  workspace: Workspace,
  boardID: string,
  layerID: string,
  source: EdgeSource,
  work: EdgeWork,
  signal?: AbortSignal,
): Promise<void> {
  const { editor } = workspace;
  const done = await changeLater(workspace, {
    boardID,
    ids: [layerID],
    reads: pixelFields,
    signal,
    failure: "The edge couldn't be refined. Please try again.",
    make: async (design, board) => {
      const layer = layerOn(board, layerID);
      if (!layer) return null;
      // In perspective a picture becomes what its frame shows: the mask lies over that.
      const changesPicture = work.settings.decontaminate > 0 || layer.quad;
      const bare = patchRecord(layer, { mask: undefined });
      const pixels = changesPicture ? await picturePixels(design, board, bare, editor.images) : null;
      const { w, h } = layerRectPx(board, layer);
      const whole = pixels && wholeOf(pixels, w, h);
      const refined = await refineMask(source, work, undefined, whole ?? undefined);
      const next = pixels && (await nextVersion(pixels, refined.patches));
      const mask = refinedMask(pictures.addCanvas(maskCanvas(refined.pixels, refined.width, refined.height)));
      return (newest) => {
        const now = layerOn(newest.artboards.find(({ id }) => id === boardID)!, layerID)!;
        let doc = newest;
        if (next) {
          const { width, height } = pixels.picture;
          const asset = { src: next(), width, height };
          doc = withEditedPicture(doc, boardID, now, asset, "decontaminated", pixels.fields(now));
        }
        return { doc: updateLayers(doc, boardID, [layerID], { mask, backgroundRemoval: undefined }) };
      };
    },
  });
  if (done) editor.notify("Edge refined — the mask is still editable with the mask brushes.");
}

/** The picture, and what the layer's frame of that size shows of it */
function wholeOf({ picture, drawn }: PicturePixels, w: number, h: number) {
  const across = picture.width / drawn.w;
  const down = picture.height / drawn.h;
  return {
    picture,
    frame: { x: -drawn.x * across, y: -drawn.y * down, w: w * across, h: h * down },
  };
}

function maskCanvas(pixels: Uint8ClampedArray, width: number, height: number): HTMLCanvasElement {
  const image = new ImageData(width, height);
  image.data.fill(255);
  for (let at = 3; at < pixels.length; at += 4) image.data[at] = pixels[at];
  const canvas = createCanvas(width, height);
  context2D(canvas).putImageData(image, 0, 0);
  return canvas;
}
