import type { LanesView } from "../view/board.ts";

/** Where the pointer is */
export interface Place {
  /** Pixels in the lanes */
  readonly x: number;
  readonly y: number;
  /** Under the pointer, between whole ones */
  readonly frame: number;
  /** Pixels of the window, as styles count them */
  readonly windowX: number;
  readonly windowY: number;
  readonly alt: boolean;
  readonly shift: boolean;
  /** Ctrl, or Cmd */
  readonly command: boolean;
}

type PointerLike = Pick<MouseEvent, "clientX" | "clientY" | "altKey" | "shiftKey" | "ctrlKey" | "metaKey">;

/** `lanes` scroll in their parent. The view is asked for where, since it knows before the page does. */
export function placeIn(lanes: HTMLElement, { x, y, ppf }: LanesView, event: PointerLike): Place {
  const frame = lanes.parentElement!;
  const { left, top } = frame.getBoundingClientRect();
  const zoom = frame.currentCSSZoom;
  const inLanes = (event.clientX - left) / zoom - lanes.offsetLeft + x;
  return {
    x: inLanes,
    y: (event.clientY - top) / zoom - lanes.offsetTop + y,
    frame: inLanes / ppf,
    windowX: event.clientX / zoom,
    windowY: event.clientY / zoom,
    alt: event.altKey,
    shift: event.shiftKey,
    command: event.ctrlKey || event.metaKey,
  };
}
