import { idle } from "../../../base/idle.ts";
import { createKeyedQueue } from "../../../base/queue.ts";
import type { Editor } from "../../../canvas/editor/editor.ts";
import type { LayerStroke } from "../../../canvas/editor/requests.ts";
import { layerRectPx } from "../../../design/geometry.ts";
import type { PixelSelection } from "../../../design/records/index.ts";
import { notifyWhile } from "../../../kit/index.ts";
import { removeObject } from "../../../photo/remove/remove-object.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import type { Patch } from "../../../render/paint/patch.ts";
import type { Pixels } from "../../../render/paint/picture-versions.ts";
import type { Workspace } from "../../workspace.ts";
import { selectionOnBoard } from "../pixels/pixel-commands.ts";
import { changePixels } from "./change-pixels.ts";
import { selectionOnPicture } from "./picture-pixels.ts";

const queue = createKeyedQueue();

/** The strokes of each design whose filling isn't there yet, the newest last */
const running = new WeakMap<Editor, AbortController[]>();

/**
 * Takes what was painted over out of a picture; where pixels are selected, only among them. Strokes on one layer wait for
 * each other.
 */
export async function removeStroke(workspace: Workspace, stroke: LayerStroke): Promise<void> {
  const { editor } = workspace;
  const selection = selectionOnBoard(editor);
  const stop = new AbortController();
  const strokes = running.get(editor) ?? [];
  running.set(editor, strokes);
  strokes.push(stop);
  const done = queue(stroke.layerID, () => fill(workspace, stroke, selection, stop.signal));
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

async function fill(
  workspace: Workspace,
  stroke: LayerStroke,
  selection: PixelSelection | null,
  signal: AbortSignal,
): Promise<void> {
  const { editor } = workspace;
  const { boardID, layerID } = stroke;
  if (signal.aborted) return;
  let copied = false;
  const done = await changePixels(workspace, {
    boardID,
    layerID,
    tag: "removed",
    failure: "That part couldn't be rebuilt. Please try again.",
    work: async (source) => {
      const { picture, drawn, board, layer, expect } = source;
      expect(0);
      // The tint shows first.
      await idle();
      const box = layerRectPx(board, layer);
      const across = picture.width / drawn.w;
      const down = picture.height / drawn.h;
      const points = stroke.points.map(({ x, y }) => ({
        x: ((x / 100) * box.w - drawn.x) * across,
        y: ((y / 100) * box.h - drawn.y) * down,
      }));
      const width = Math.max(2, (stroke.size / 100) * box.w * across);
      const removed = await removeObject(picture, { points, width }, signal);
      ({ copied } = removed);
      if (removed.patches.length)
        return removed.patches.map((patch) =>
          selection
            ? within(patch, picture, selectionOnPicture(selection, board, layer, source, patch))
            : patch,
        );
      editor.notify("Paint over the part of the picture to remove.");
      return null;
    },
  });
  if (done)
    editor.notify(
      copied
        ? "Removed — Undo brings it back."
        : "Filled from the edges (there wasn't enough picture around it to copy from).",
    );
}

/** Outside the mask the picture stays as it was. */
function within({ x, y, w, h, data }: Patch, picture: Pixels, mask: HTMLCanvasElement): Patch {
  const fresh = context2D(createCanvas(w, h));
  fresh.putImageData(new ImageData(data, w, h), 0, 0);
  fresh.globalCompositeOperation = "destination-in";
  fresh.drawImage(mask, 0, 0);
  const old = context2D(createCanvas(w, h));
  old.drawImage(picture, -x, -y);
  old.globalCompositeOperation = "destination-out";
  old.drawImage(mask, 0, 0);
  fresh.globalCompositeOperation = "lighter";
  fresh.drawImage(old.canvas, 0, 0);
  return { x, y, w, h, data: fresh.getImageData(0, 0, w, h).data };
}
