import { createKeyedQueue } from "../../../base/queue.ts";
import type { Editor } from "../../../canvas/editor/editor.ts";
import type { LayerStroke } from "../../../canvas/editor/requests.ts";
import { layerRectPx } from "../../../design/geometry.ts";
import { withEditedPicture } from "../../../design/operations/paint-layers.ts";
import { notifyWhile } from "../../../kit/index.ts";
import { removeObject } from "../../../photo/remove/remove-object.ts";
import { patchedVersion } from "../../../render/paint/picture-versions.ts";
import type { Workspace } from "../../workspace.ts";
import { changeLater } from "../late.ts";
import { layerOn, picturePixels, pixelFields } from "./picture-pixels.ts";

const queue = createKeyedQueue();

/** The strokes of each design whose filling isn't there yet, the newest last */
const running = new WeakMap<Editor, AbortController[]>();

/** Takes what was painted over out of a picture. Strokes on one layer wait for each other. */
export async function removeStroke(workspace: Workspace, stroke: LayerStroke): Promise<void> {
  const { editor } = workspace;
  const stop = new AbortController();
  const strokes = running.get(editor) ?? [];
  running.set(editor, strokes);
  strokes.push(stop);
  const done = queue(stroke.layerID, () => fill(workspace, stroke, stop.signal));
  const stopped = new Promise<void>((resolve) => stop.signal.addEventListener("abort", () => resolve()));
  try {
    await notifyWhile("Removing — rebuilding what's behind it…", Promise.race([done, stopped]));
  } finally {
    if (strokes.includes(stop)) strokes.splice(strokes.indexOf(stop), 1);
  }
}

export const isRemoving = (editor: Editor): boolean => Boolean(running.get(editor)?.length);

/** Undo, for as long as a stroke is being filled: drops the newest one. True when there was one. */
export function dropRemoval(editor: Editor): boolean {
  const stroke = running.get(editor)?.pop();
  stroke?.abort();
  return stroke !== undefined;
}

async function fill(workspace: Workspace, stroke: LayerStroke, signal: AbortSignal): Promise<void> {
  const { editor } = workspace;
  const { boardID, layerID } = stroke;
  let copied = false;
  const done = await changeLater(workspace, {
    boardID,
    ids: [layerID],
    reads: pixelFields,
    failure: "That part couldn't be rebuilt. Please try again.",
    make: async (design, board) => {
      const layer = layerOn(board, layerID);
      if (!layer || signal.aborted) return null;
      const { version, drawn, fields } = await picturePixels(design, board, layer, editor.images);
      const { width, height } = version.of;
      const box = layerRectPx(board, layer);
      const scale = width / drawn.w;
      const points = stroke.points.map(({ x, y }) => ({
        x: ((x / 100) * box.w - drawn.x) * scale,
        y: (((y / 100) * box.h - drawn.y) * height) / drawn.h,
      }));
      const line = { points, width: Math.max(2, (stroke.size / 100) * box.w * scale) };
      const picture = version.settled() ?? (await version.restore());
      const removed = await removeObject(picture, line, signal);
      if (!removed.patches.length) {
        editor.notify("Paint over the part of the picture to remove.");
        return null;
      }
      ({ copied } = removed);
      for (const patch of removed.patches) await version.keepAhead(patch);
      if (!version.show()) await version.restore();
      return (newest) => {
        const now = newest.artboards.find(({ id }) => id === boardID)!;
        const asset = { src: patchedVersion(version, removed.patches), width, height };
        return { doc: withEditedPicture(newest, boardID, layerOn(now, layerID)!, asset, "removed", fields) };
      };
    },
  });
  if (done)
    editor.notify(
      copied
        ? "Removed — Undo brings it back."
        : "Filled from the edges (there wasn't enough picture around it to copy from).",
    );
}
