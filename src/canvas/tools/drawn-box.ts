import type { Artboard, Point, Rect } from "../../design/records/index.ts";
import type { Board, Gesture, Pointing, Press } from "../board/types.ts";
import { pageDrawnOn } from "./page-drawn-on.ts";

export interface DrawnBox {
  /** Board pixels */
  readonly rect: Rect;
  readonly from: Point;
  readonly to: Point;
  /** The pointer hardly moved */
  readonly click: boolean;
  readonly at: Pointing;
}

export interface FinishedBox extends DrawnBox {
  /** Where a new object belongs */
  readonly page: Artboard;
}

/** Board pixels; turned about its middle by so many degrees */
export type TurnedBox = Rect & { readonly rotation?: number };

export interface Drawing {
  /** Tells the overlay what to outline */
  readonly what: "board" | "text" | "shape" | "grid";
  /** The box that becomes of what was drawn, held keys included; without it the drawn rectangle itself */
  readonly box?: (drawn: DrawnBox) => TurnedBox;
  make(rect: TurnedBox, drawn: FinishedBox): void;
}

/** Under so many screen pixels a drag counts as a click. */
const clickSize = 4;

/** The drag that spans a new object; nothing is made before the release. */
export function drawBox(board: Board, press: Press, drawing: Drawing): Gesture {
  const { what, box = ({ rect }) => rect, make } = drawing;
  const way = [press.point];
  const drawnTo = (at: Pointing): DrawnBox => {
    const from = press.point;
    const to = at.point;
    const rect = spanned(from, to);
    const { zoom } = board.editor.state.get().view;
    return { rect, from, to, click: rect.w * zoom < clickSize && rect.h * zoom < clickSize, at };
  };
  return {
    kind: "create",
    move: (at) => {
      way.push(...at.samples.map(({ point }) => point));
      const drawn = drawnTo(at);
      board.state.patch({ preview: drawn.click ? null : { kind: "create", what, rect: box(drawn) } });
    },
    release: (at) => {
      const drawn = drawnTo(at);
      const { w, h, ...place } = box(drawn);
      // A drag straight across makes something that can be seen and sized, too.
      make(
        { ...place, w: Math.max(1, w), h: Math.max(1, h) },
        { ...drawn, page: pageDrawnOn(board, [...way, at.point]) },
      );
    },
  };
}

export const spanned = (from: Point, to: Point): Rect => ({
  x: Math.min(from.x, to.x),
  y: Math.min(from.y, to.y),
  w: Math.abs(to.x - from.x),
  h: Math.abs(to.y - from.y),
});

/** A square from the point of the press towards the pointer. */
export function squared({ from, to }: Pick<DrawnBox, "from" | "to">): Rect {
  const side = Math.max(Math.abs(to.x - from.x), Math.abs(to.y - from.y));
  return {
    x: to.x < from.x ? from.x - side : from.x,
    y: to.y < from.y ? from.y - side : from.y,
    w: side,
    h: side,
  };
}
