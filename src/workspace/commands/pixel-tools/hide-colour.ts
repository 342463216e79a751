import { newID } from "../../../base/id.ts";
import { patchRecord } from "../../../base/patch-record.ts";
import { createKeyedQueue } from "../../../base/queue.ts";
import { createWorkerPool } from "../../../base/worker-pool.ts";
import type { ColourHiding } from "../../../canvas/editor/requests.ts";
import { tellUnreadable } from "../../../canvas/tools/paint-target.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import type { CutTask } from "../../../photo/cut-out/colour-cut.worker.ts";
import { layerPictureSource } from "../../../render/artboard/layer-picture.ts";
import { pictures } from "../../../store/pictures.ts";
import type { Workspace } from "../../workspace.ts";
import { changeLater } from "../late.ts";
import { framedPicture, layerOn, pixelFields } from "./picture-pixels.ts";

const pool = createWorkerPool<CutTask, ImageBitmap>(
  () =>
    new Worker(new URL("../../../photo/cut-out/colour-cut.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 60_000 },
);

/** What is hidden first may be wanted back by the next click. */
const queue = createKeyedQueue();

/** Hides a colour of a picture by its mask, or brings it back, with edges as fine as the picture's. */
export const hideColour = (workspace: Workspace, hiding: ColourHiding): Promise<boolean> =>
  queue(hiding.layerID, () => hide(workspace, hiding));

function hide(workspace: Workspace, { boardID, layerID, mode, cut }: ColourHiding): Promise<boolean> {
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
      const src = pictures.addCanvas(await pool.run({ picture, cut }, [picture]));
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
