import type { Editor } from "../../canvas/editor/editor.ts";
import { asIsNotice, unlocked } from "../../canvas/editor/unlocked.ts";
import { updateArtboard } from "../../design/document.ts";
import { findArtboard } from "../../design/operations/find.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import type { Artboard, Layer } from "../../design/records/index.ts";
import { notifyWhile } from "../../kit/index.ts";
import { hasBackgroundRemoval, withBackgroundRemovalMask } from "../../photo/cut-out/background-mask.ts";
import { computeBackgroundMask } from "../../photo/cut-out/cut-out.ts";
import { type BackgroundRefine, backgroundRefineDefaults } from "../../photo/cut-out/matte.ts";
import { layerPictureSource } from "../../render/artboard/layer-picture.ts";
import { paintedSquares } from "../../render/paint/painted-canvas.ts";
import type { Workspace } from "../workspace.ts";
import { changeLater } from "./late.ts";
import { single } from "./selection.ts";

/** The removal under way in each design: the newest settings win. */
const running = new WeakMap<Editor, AbortController>();

/**
 * Lays a mask over the selected picture that leaves its subject. What is painted on the mask meanwhile stays. True when
 * the design was changed.
 */
export async function removeBackground(
  workspace: Workspace,
  refine: BackgroundRefine = backgroundRefineDefaults,
): Promise<boolean> {
  const { editor } = workspace;
  const layer = single(workspace);
  if (layer?.kind !== "image" || !mayCutOut(editor, layer)) return false;
  running.get(editor)?.abort();
  const stop = new AbortController();
  running.set(editor, stop);
  return changeLater(workspace, {
    ids: [layer.id],
    reads: ({ src, assetID, processedSrc, bind, w, h, fit, position, crop, quad }) =>
      JSON.stringify([src, assetID, processedSrc, bind, w, h, fit, position, crop, quad]),
    mergeKey: `bg-remove-${layer.id}`,
    failure: "The subject couldn't be found. Please try again.",
    make: async (design, board) => {
      const newest = board.layers.find(({ id }) => id === layer.id) ?? layer;
      const mask = await computeBackgroundMask(board, newest, design, refine, stop.signal);
      if (stop.signal.aborted) return null;
      return (doc) => {
        const now = findArtboard(doc, board.id)?.layers.find(({ id }) => id === layer.id);
        // Its edge was worked out anew while the user brought the background back.
        if (now && hasBackgroundRemoval(newest) && !hasBackgroundRemoval(now)) return { doc };
        const masked = updateLayers(doc, board.id, [layer.id], (own) => withBackgroundRemovalMask(own, mask));
        return { doc: updateArtboard(masked, board.id, (page) => seeThrough(page, layer.id)) };
      };
    },
  });
}

function mayCutOut(editor: Editor, layer: Layer): boolean {
  const { doc } = editor.state.get();
  const source = layerPictureSource(layer, doc);
  if (layer.smart) editor.notify("Rasterise the smart layer first, then remove its background.");
  else if (layer.licenceLocked) editor.notify(asIsNotice);
  else if (!paintedSquares(source) && !editor.images.get(source) && !editor.images.isMissing(source))
    editor.notify("That picture is still loading — try again in a moment.");
  else return unlocked(editor, [layer.id], "remove its background").length > 0;
  return false;
}

/** A picture over the whole page would else stand on the page's colour. */
function seeThrough(page: Artboard, id: string): Artboard {
  const layer = page.layers.find((each) => each.id === id);
  const isCovered = layer && layer.x <= 0.5 && layer.y <= 0.5 && layer.w >= 99.5 && layer.h >= 99.5;
  return isCovered && !page.transparent ? { ...page, transparent: true } : page;
}

/** By menu or button */
export async function removeBackgroundNow(workspace: Workspace): Promise<void> {
  if (await notifyWhile("Finding the subject…", removeBackground(workspace)))
    workspace.editor.notify("Background removed — paint back anything with Shift+E.");
}
