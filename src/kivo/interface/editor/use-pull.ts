import { type PointerEvent, useRef } from "react";
import type { GestureCalls } from "../../../kit/index.ts";
import { useGesture, useHold } from "../../../kit/index.ts";
import { useKivo } from "./context.ts";

interface PullCalls {
  start(): void;
  /** Pixels of the screen since the last call. Shift may change on the way: go on from where you are. */
  move(across: number, down: number, event: PointerEvent<HTMLElement>): void;
  readonly gesture: GestureCalls;
}

/** What is pulled by its own rules, such as a fader: one undo step, none for a click, and Escape takes it back. */
export function usePull({ start, move, gesture: calls }: PullCalls) {
  const { cancelGesture } = useKivo();
  const gesture = useGesture(calls);
  const last = useRef({ x: 0, y: 0 });
  const hold = useHold({ onBack: cancelGesture, onEnd: gesture.end });
  return {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      if (event.button) return;
      event.currentTarget.setPointerCapture(event.pointerId);
      last.current = { x: event.clientX, y: event.clientY };
      hold.begin();
      start();
    },
    onPointerMove(event: PointerEvent<HTMLElement>) {
      const { x, y } = last.current;
      const { clientX, clientY } = event;
      if (hold.state !== "held" || (clientX === x && clientY === y)) return;
      last.current = { x: clientX, y: clientY };
      gesture.begin();
      move(clientX - x, clientY - y, event);
    },
  };
}
