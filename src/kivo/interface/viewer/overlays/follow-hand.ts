import type { PointerEvent as ReactPointerEvent } from "react";
import type { FramePoint } from "../../../engine/geometry/layer-geometry.ts";
import type { KivoEditor } from "../../editor/context.ts";

/** Pixels by which a hand may shake while it clicks */
const shake = 3;

interface HandCalls {
  /** Both in pixels of the page from the picture's top left corner */
  move(now: FramePoint, event: PointerEvent): void;
  /** After the release; `moved` tells a drag from a click. */
  end?(moved: boolean): void;
}

/** Where the pointer is on the picture, however the page is magnified */
export function placeOnPicture(event: {
  readonly currentTarget: EventTarget | null;
  readonly clientX: number;
  readonly clientY: number;
}): FramePoint {
  return placeIn((event.currentTarget as Element).closest(".picture")!, event);
}

function placeIn(
  picture: Element,
  { clientX, clientY }: { readonly clientX: number; readonly clientY: number },
): FramePoint {
  const { left, top } = picture.getBoundingClientRect();
  const zoom = picture.currentCSSZoom;
  return [(clientX - left) / zoom, (clientY - top) / zoom];
}

/**
 * From the press on a handle to its release, wherever that is. All changes between are one undo step, none before the
 * hand has really moved, and Escape takes them back.
 */
export function followHand(editor: KivoEditor, press: ReactPointerEvent, { move, end }: HandCalls): void {
  if (press.button !== 0) return;
  press.stopPropagation();
  const { pointerId, currentTarget } = press;
  const picture = currentTarget.closest(".picture")!;
  const from = placeIn(picture, press);
  let moved = false;
  const listening = new AbortController();

  const follow = (event: PointerEvent) => {
    if (event.pointerId !== pointerId) return;
    const now = placeIn(picture, event);
    if (!moved) {
      if (Math.hypot(now[0] - from[0], now[1] - from[1]) < shake) return;
      moved = true;
      // Handles may be drawn anew meanwhile; the picture stays. Taken at the press, it would get the clicks, too.
      picture.setPointerCapture(pointerId);
      editor.gesture.onStart();
    }
    move(now, event);
  };
  const finish = (event: PointerEvent) => {
    if (event.pointerId !== pointerId) return;
    listening.abort();
    if (moved) editor.gesture.onEnd();
    end?.(moved);
  };
  const options = { signal: listening.signal, capture: true };
  window.addEventListener("pointermove", follow, options);
  window.addEventListener("pointerup", finish, options);
  window.addEventListener("pointercancel", finish, options);
}
