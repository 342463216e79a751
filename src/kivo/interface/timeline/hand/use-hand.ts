import { type RefObject, useEffect } from "react";
import { createWheelReader } from "../../../../kit/index.ts";
import { useKivo } from "../../editor/context.ts";
import { useBoard } from "../view/board.ts";
import type { Hand } from "./hold.ts";
import { placeIn } from "./place.ts";

/** By how much one notch of a mouse wheel zooms */
const notch = 1.15;

export function useHand(): Hand {
  const editor = useKivo();
  return { editor, board: useBoard() };
}

/** With Alt, Ctrl or Cmd the wheel zooms at the pointer; without, the page scrolls the lanes itself. */
export function useZoomByWheel(
  scroller: RefObject<HTMLElement | null>,
  lanes: RefObject<HTMLElement | null>,
): void {
  const { view, zoomBy } = useBoard();
  useEffect(() => {
    const element = scroller.current!;
    const read = createWheelReader();
    const turn = (event: WheelEvent) => {
      if (!event.altKey && !event.ctrlKey && !event.metaKey) return;
      event.preventDefault();
      const { source, dy, zoom } = read(event, view.get().height);
      const factor = source === "mouse" ? notch ** -Math.sign(dy) : zoom;
      zoomBy(factor, placeIn(lanes.current!, view.get(), event).x - view.get().x);
    };
    // Only a listener that isn't passive can keep the page from zooming.
    element.addEventListener("wheel", turn, { passive: false });
    return () => element.removeEventListener("wheel", turn);
  }, [scroller, lanes, view, zoomBy]);
}
