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

/** Where the lanes' visible part begins in the window */
interface Corner {
  readonly left: number;
  readonly top: number;
  /** Pixels of the window for one of the styles */
  readonly zoom: number;
}

/** `lanes` scroll in their parent. */
export function cornerOf(lanes: HTMLElement): Corner {
  const frame = lanes.parentElement!;
  const { left, top } = frame.getBoundingClientRect();
  const zoom = frame.currentCSSZoom;
  return { left: left / zoom + lanes.offsetLeft, top: top / zoom + lanes.offsetTop, zoom };
}

/** The view is asked for where the lanes are, since it knows before the page does. */
export function placeFrom({ left, top, zoom }: Corner, { x, y, ppf }: LanesView, event: PointerLike): Place {
  const [windowX, windowY] = [event.clientX / zoom, event.clientY / zoom];
  return {
    x: windowX - left + x,
    y: windowY - top + y,
    frame: (windowX - left + x) / ppf,
    windowX,
    windowY,
    alt: event.altKey,
    shift: event.shiftKey,
    command: event.ctrlKey || event.metaKey,
  };
}

export const placeIn = (lanes: HTMLElement, view: LanesView, event: PointerLike): Place =>
  placeFrom(cornerOf(lanes), view, event);
