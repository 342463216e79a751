import { artboardAt } from "../../design/geometry.ts";
import type { Artboard, Point } from "../../design/records/index.ts";
import type { Board } from "../board/types.ts";

/** The first page that the hand came to: what begins beside it would be out of sight on the active one. */
export function pageDrawnOn(board: Board, points: readonly Point[], { artboards } = board.doc()): Artboard {
  for (const point of points) {
    const page = artboardAt(artboards, point);
    if (page) return page;
  }
  return board.activeBoard();
}
