import type { Point } from "../../../design/records/index.ts";
import { setRulerGuide } from "../../../design/ruler-guides.ts";
import type { Board, Press, PressResult } from "../../board/types.ts";
import { getCanvasPrefs } from "../../editor/canvas-preferences.ts";

/** Screen pixels */
const reach = 4;

export interface GuideHit {
  readonly axis: "x" | "y";
  readonly index: number;
}

/** The guide under the pointer that a press would take; the one added last wins. */
export function hitRulerGuide(board: Board, viewport: Point): GuideHit | null {
  const { options, tool, doc, view } = board.editor.state.get();
  if (options.showGuides === false || options.lockGuides || !doc.rulerGuides) return null;
  if (tool !== "select" && tool !== "direct" && tool !== "artboard") return null;
  for (const axis of ["x", "y"] as const) {
    const index = doc.rulerGuides[axis].findLastIndex(
      (value) => Math.abs(value * view.zoom + view[axis] - viewport[axis]) <= reach,
    );
    if (index >= 0) return { axis, index };
  }
  return null;
}

/** Drags a guide; released over a ruler or outside the board, it goes. */
export function rulerGuide(board: Board, press: Press): PressResult {
  const hit = hitRulerGuide(board, press.viewport);
  if (!hit) return undefined;
  const { editor } = board;
  const { axis, index } = hit;
  const start = editor.state.get().doc;
  editor.checkpoint();
  return {
    kind: "guide",
    move: ({ point }) => {
      const threshold = getCanvasPrefs().snapDistance / editor.state.get().view.zoom;
      const lines = start.artboards.flatMap(({ x, y, width, height }) =>
        axis === "x" ? [x, x + width / 2, x + width] : [y, y + height / 2, y + height],
      );
      const snapped = lines.find((line) => Math.abs(line - point[axis]) <= threshold);
      editor.live(setRulerGuide(start, axis, index, snapped ?? Math.round(point[axis])));
    },
    release: ({ viewport }) => {
      const { size } = board.state.get();
      const outside = viewport.x < 0 || viewport.y < 0 || viewport.x > size.w || viewport.y > size.h;
      const { options, stage, doc } = editor.state.get();
      const overRuler = options.rulers && (viewport.x < stage.x || viewport.y < stage.y);
      editor.commit(outside || overRuler ? setRulerGuide(doc, axis, index, null) : doc);
    },
  };
}
