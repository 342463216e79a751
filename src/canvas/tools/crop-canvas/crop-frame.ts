import { applyArtboardCrop, makeRoom } from "../../../design/operations/artboards.ts";
import { findArtboard } from "../../../design/operations/find.ts";
import type { Artboard } from "../../../design/records/index.ts";
import type { Editor } from "../../editor/editor.ts";
import type { ArtboardCrop } from "../../editor/requests.ts";
import { activeBoard } from "../../editor/selectors.ts";

export const wholeArtboard = ({ id, width, height }: Artboard): ArtboardCrop => ({
  boardID: id,
  x: 0,
  y: 0,
  w: width,
  h: height,
});

/** The largest frame of that ratio inside this one, about the same centre. */
export function cropToRatio(crop: ArtboardCrop, ratio: number): ArtboardCrop {
  const w = Math.min(crop.w, crop.h * ratio);
  const h = w / ratio;
  return {
    ...crop,
    x: Math.round(crop.x + (crop.w - w) / 2),
    y: Math.round(crop.y + (crop.h - h) / 2),
    w: Math.round(w),
    h: Math.round(h),
  };
}

/** With the tool comes a frame round the whole artboard; it goes with the tool and with the artboard's size. */
export function keepCropFrame(editor: Editor): () => void {
  let seen = "";
  const follow = () => {
    const state = editor.state.get();
    const board = activeBoard(state);
    const now = `${state.tool} ${board.id} ${board.width} ${board.height}`;
    if (now === seen) return;
    seen = now;
    if (state.tool !== "crop-canvas") editor.patch({ canvasCrop: null });
    else if (state.canvasCrop?.boardID !== board.id) editor.patch({ canvasCrop: wholeArtboard(board) });
  };
  follow();
  return editor.state.subscribe(follow);
}

export function applyCanvasCrop(editor: Editor): void {
  const { canvasCrop: crop, doc } = editor.state.get();
  const board = doc.artboards.find(({ id }) => id === crop?.boardID);
  if (!crop || !board) return;
  const whole = !crop.x && !crop.y && crop.w === board.width && crop.h === board.height;
  if (!whole) {
    const next = makeRoom(applyArtboardCrop(doc, crop), board);
    if (board.print && !findArtboard(next, board.id)?.print)
      editor.notify("Cropped — the print size settings were cleared, since the page is a new size now.");
    editor.commit(next);
  }
  editor.setTool("select");
}
