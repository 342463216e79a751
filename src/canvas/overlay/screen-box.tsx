import { worldToScreen } from "../../design/geometry.ts";
import type { Rect } from "../../design/records/index.ts";
import type { Board } from "../board/types.ts";

/** A rectangle of the board, drawn where it stands on the screen. */
export function ScreenBox(props: { readonly board: Board; readonly rect: Rect; readonly className: string }) {
  const { view } = props.board.editor.state.get();
  const at = worldToScreen(view, props.rect);
  const { w, h } = props.rect;
  return <rect className={props.className} x={at.x} y={at.y} width={w * view.zoom} height={h * view.zoom} />;
}
