import { newID } from "../../../base/id.ts";
import { patchRecord } from "../../../base/patch-record.ts";
import { createKeyedQueue } from "../../../base/queue.ts";
import { createWorkerPool } from "../../../base/worker-pool.ts";
import type { ColourHiding } from "../../../canvas/editor/requests.ts";
import { tellUnreadable } from "../../../canvas/tools/paint-target.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import type { Artboard, Layer, PixelSelection } from "../../../design/records/index.ts";
import type { CutTask } from "../../../photo/cut-out/colour-cut.worker.ts";
import { layerBox } from "../../../render/artboard/layer-box.ts";
import { layerPictureSource } from "../../../render/artboard/layer-picture.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import { pictures } from "../../../store/pictures.ts";
import type { Workspace } from "../../workspace.ts";
import { changeLater } from "../late.ts";
import { selectionOnBoard } from "../pixels/pixel-commands.ts";
import { framedPicture, layerOn, pixelFields, selectionOnPicture } from "./picture-pixels.ts";

const pool = createWorkerPool<CutTask, ImageBitmap>(
  () =>
    new Worker(new URL("../../../photo/cut-out/colour-cut.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 60_000 },
);

/** What is hidden first may be wanted back by the next click. */
const queue = createKeyedQueue();

/**
 * Hides a colour of a picture by its mask, or brings it back, with edges as fine as the picture's; where pixels are
 * selected, only among them.
 */
export function hideColour(workspace: Workspace, hiding: ColourHiding): Promise<boolean> {
  const selection = selectionOnBoard(workspace.editor);
  return queue(hiding.layerID, () => hide(workspace, hiding, selection));
}

function hide(
  workspace: Workspace,
  { boardID, layerID, mode, cut }: ColourHiding,
  selection: PixelSelection | null,
): Promise<boolean> {
  const { editor } = workspace;
  return changeLater(workspace, {
    boardID,
    ids: [layerID],
    // A mask that grows meanwhile changes no colour.
    reads: (layer) => pixelFields(patchRecord(layer, { mask: undefined })),
    failure: "The colour couldn't be hidden. Please try again.",
    make: async (design, board) => {
      const layer = layerOn(board, layerID);
      if (!layer) return null;
      const source = layerPictureSource(layer, design);
      if (!source || editor.images.isMissing(source)) {
        tellUnreadable(editor, layer);
        return null;
      }
      const bare = patchRecord(layer, { mask: undefined });
      const picture = await createImageBitmap(await framedPicture(design, board, bare, editor.images));
      const gone = await pool.run({ picture, cut }, [picture]);
      const src = pictures.addCanvas(selection ? within(gone, selection, board, layer) : gone);
      return (newest) => ({
        doc: updateLayers(newest, boardID, [layerID], ({ mask }) => ({
          mask: {
            ...mask,
            enabled: true,
            strokes: mask?.strokes ?? [],
            ops: [...(mask?.ops ?? []), { type: "bitmap", id: newID(), mode, src }],
          },
        })),
      });
    },
  });
}

function within(
  gone: ImageBitmap,
  selection: PixelSelection,
  board: Artboard,
  layer: Layer,
): HTMLCanvasElement {
  const { width: w, height: h } = gone;
  const context = context2D(createCanvas(w, h));
  context.drawImage(gone, 0, 0);
  const framed = { picture: gone, drawn: { ...layerBox(layer, board), x: 0, y: 0 } };
  context.globalCompositeOperation = "destination-in";
  context.drawImage(selectionOnPicture(selection, board, layer, framed, { x: 0, y: 0, w, h }), 0, 0);
  return context.canvas;
}
