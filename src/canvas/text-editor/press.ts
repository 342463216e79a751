import { pointDistance } from "../../design/points.ts";
import type { Point } from "../../design/records/index.ts";
import { wordAt } from "../../design/text/words.ts";
import type { Board, Press, PressResult } from "../board/types.ts";
import { textSession } from "./text-session.ts";
import { paragraphAt, type Stretch } from "./typed-change.ts";

/** Screen pixels around the text that still belong to it */
const margin = 8;
/** Presses within so many milliseconds and pixels count as one double or triple click. */
const clickPause = 400;
const clickReach = 4;

let last = { time: Number.NEGATIVE_INFINITY, at: { x: 0, y: 0 }, count: 0 };

/** While a text is edited a press in it sets the caret, and a drag selects; a press elsewhere ends the edit. */
export function pressInText(board: Board, press: Press): PressResult {
  const session = board.memory(textSession).get();
  if (!session || press.button === 1) return undefined;
  if (!isInText(board, press.point)) {
    session.finish();
    return undefined;
  }
  if (press.button !== 0) return null;
  const now = performance.now();
  const again = now - last.time < clickPause && pointDistance(last.at, press.viewport) < clickReach;
  last = { time: now, at: press.viewport, count: again ? (last.count % 3) + 1 : 1 };

  const text = session.field.value;
  const units = [
    (at: number) => ({ start: at, end: at }),
    wordAt.bind(null, text),
    paragraphAt.bind(null, text),
  ];
  const unit = units[last.count - 1] as (offset: number) => Stretch;
  const anchor = session.selection.get().anchor;
  const from = press.shift ? { start: anchor, end: anchor } : unit(session.placeAt(press.point).offset);
  const selectTo = (point: Point) => {
    const { offset, line } = session.placeAt(point);
    const to = unit(offset);
    if (to.start < from.start) session.select(from.end, to.start, line);
    else session.select(from.start, Math.max(from.end, to.end), line);
  };
  selectTo(press.point);
  return { kind: "select-text", move: ({ point }) => selectTo(point) };
}

/** Whether the point lies on the text being edited. */
export function isInText(board: Board, point: Point): boolean {
  const space = board.memory(textSession).get()?.edited()?.space;
  if (!space) return false;
  const { x, y } = space.toLocal(point);
  const { w, h } = space.box;
  const reach = margin / board.editor.state.get().view.zoom;
  const inside = (at: number, side: number) => at * side >= -100 * reach && (at - 100) * side <= 100 * reach;
  return inside(x, w) && inside(y, h);
}
