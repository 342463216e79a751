import { type PointerEvent, useRef } from "react";
import { useHold } from "../feel/hold.ts";

interface Scrub {
  readonly value: number;
  /** Pixels that the hand may tremble before a press is a drag */
  readonly deadZone: number;
  /** What one pixel counts */
  readonly rate: (event: PointerEvent<HTMLElement>) => number;
  /** The hand's own position on the scale, neither rounded nor limited */
  readonly onMove: (free: number) => void;
  readonly onBack: (before: number) => void;
  readonly onEnd: () => void;
}

/** A number that is pulled sideways. Escape goes back to the value that the drag began with. */
export function useScrub({ value, deadZone, rate, onMove, onBack, onEnd }: Scrub) {
  const drag = useRef({ before: 0, free: 0, x: 0, moved: false });
  const hold = useHold({ onBack: () => onBack(drag.current.before), onEnd });
  const onPointerDown = (event: PointerEvent<HTMLElement>) => {
    if (event.button !== 0) return;
    event.preventDefault();
    event.currentTarget.setPointerCapture(event.pointerId);
    const before = value || 0;
    drag.current = { before, free: before, x: event.clientX, moved: false };
    hold.begin();
  };
  const onPointerMove = (event: PointerEvent<HTMLElement>) => {
    const dragged = drag.current;
    const way = event.clientX - dragged.x;
    if (hold.state !== "held" || !way || (!dragged.moved && Math.abs(way) < deadZone)) return;
    dragged.free += way * rate(event);
    dragged.x = event.clientX;
    dragged.moved = true;
    onMove(dragged.free);
  };
  const moved = () => drag.current.moved;
  return {
    onPointerDown,
    onPointerMove,
    /** The last press was a drag. */
    moved,
    handlers: {
      onPointerDown,
      onPointerMove,
      /** A press without a drag goes on to the input, as on any label. */
      onClick: (event: { preventDefault(): void }) => moved() && event.preventDefault(),
    },
  };
}

interface Range {
  readonly min: number;
  readonly max: number;
  readonly step: number;
}

/** 300 pixels go through a whole range; Shift is ten times finer, Alt ten times coarser. */
export function bareRate({ shiftKey, altKey }: PointerEvent<HTMLElement>, { min, max, step }: Range): number {
  const usual = Number.isFinite(max - min) ? Math.max(step, (max - min) / 300) : 2 * step;
  return usual * (shiftKey ? 0.1 : 1) * (altKey ? 10 : 1);
}
