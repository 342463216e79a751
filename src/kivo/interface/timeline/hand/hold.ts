import { clamp } from "../../../../base/maths.ts";
import type { KivoEditor } from "../../editor/context.ts";
import { noMarks, type TimelineBoard } from "../view/board.ts";
import { cornerOf, type Place, placeFrom } from "./place.ts";

/** What every gesture works with */
export interface Hand {
  readonly editor: KivoEditor;
  readonly board: TimelineBoard;
}

/** What a press has begun. Every move is worked out anew from the press, never from the move before. */
export interface Drag {
  /** At most once a picture, also when the lanes moved under a hand that stands still */
  move(now: Place, from: Place): void;
  /** It changes the film: all moves are one undo step, and none is made before the hand has really moved. */
  readonly edits?: boolean;
  /** The lanes move on when the hand comes near their edge, or only to the sides. */
  readonly scrolls?: "all" | "sideways";
  /** After the last move; `moved` tells a drag from a click. */
  release?(moved: boolean): void;
  /** Escape: the film is as before already. */
  cancel?(): void;
}

/** Pixels by which a hand may shake while it clicks */
const [shakeX, shakeY] = [3, 4] as const;

/** Takes the pointer until it is released, by the lanes: a clip's own element may go while the clip is dragged. */
export function hold({ editor, board }: Hand, lanes: HTMLElement, event: PointerEvent, drag: Drag): void {
  const { pointerId } = event;
  // Measured once: while clips move, each question to the page costs a layout.
  const corner = cornerOf(lanes);
  const from = placeFrom(corner, board.view.get(), event);
  let last: MouseEvent = event;
  let moved = false;
  let next = 0;
  let isChanging = false;
  const scroll = drag.scrolls && createEdgeScroll(board, drag.scrolls);

  const step = () => {
    next = 0;
    const now = placeFrom(corner, board.view.get(), last);
    moved ||=
      Math.abs(now.windowX - from.windowX) >= shakeX || Math.abs(now.windowY - from.windowY) >= shakeY;
    if (drag.edits && !moved) return;
    isChanging = true;
    if (drag.edits && !board.held.get()) editor.gesture.onStart();
    board.held.set(true);
    drag.move(now, from);
    isChanging = false;
    if (moved) scroll?.(now);
  };
  const soon = () => {
    next ||= requestAnimationFrame(step);
  };
  const follow = (moving: PointerEvent) => {
    if (moving.pointerId !== pointerId) return;
    last = moving;
    soon();
  };

  const finish = (how: "release" | "cancel") => {
    for (const stop of stops) stop();
    if (next) {
      cancelAnimationFrame(next);
      if (how === "release") step();
    }
    const edited = drag.edits && board.held.get();
    if (how === "cancel" && edited) editor.cancelGesture();
    if (edited) editor.gesture.onEnd();
    board.held.set(false);
    board.marks.set(noMarks);
    if (how === "release") drag.release?.(moved);
    else drag.cancel?.();
  };
  const release = (up: PointerEvent) => {
    if (up.pointerId !== pointerId) return;
    if (up.type === "pointerup") follow(up);
    finish("release");
  };

  lanes.style.cursor = getComputedStyle(event.target as Element).cursor;
  lanes.setPointerCapture(pointerId);
  const listening = new AbortController();
  const { signal } = listening;
  lanes.addEventListener("pointermove", follow, { signal });
  for (const type of ["pointerup", "pointercancel", "lostpointercapture"] as const)
    lanes.addEventListener(type, release, { signal });
  const stops = [
    () => {
      listening.abort();
      lanes.style.cursor = "";
    },
    board.view.subscribe(soon),
    // Another page came: the lanes are gone, and the pointer's release with them.
    editor.timeline.subscribe(() => {
      cancelAnimationFrame(next);
      next = 0;
      finish("release");
    }),
    editor.claimKeys((chord) => {
      if (chord !== "Escape") return false;
      finish("cancel");
      return true;
    }),
    // Undo takes the running gesture back as well.
    editor.history.subscribe(() => {
      if (drag.edits && !isChanging) finish("cancel");
    }),
  ];
}

/** Pixels before an edge at which scrolling to that side begins. Up and down the hand must leave the lanes: whoever
 * drags along the lowest row wants to stay on it. */
const near = 24;
/** Pixels behind which it gets no faster */
const farthest = 48;
const mostRamp = 5;
/** Milliseconds of a picture */
const picture = 16;

/**
 * Moves the lanes on when the hand is near their edge; that calls for the next step by itself. The longer the hand
 * stays there, the faster it goes: the other end of a long film is a few seconds away.
 */
function createEdgeScroll(board: TimelineBoard, ways: "all" | "sideways"): (hand: Place) => void {
  let since = 0;
  let last = 0;
  const beyond = (at: number, size: number, edge: number) =>
    clamp(at < edge ? at - edge : Math.max(0, at - size + edge), -farthest, farthest);
  return (hand) => {
    const { x, y, width, height } = board.view.get();
    const right = beyond(hand.x - x, width, near);
    const down = ways === "all" ? beyond(hand.y - y, height, 0) : 0;
    const now = performance.now();
    if (!right) since = now;
    const pictures = clamp((now - last) / picture, 1, 4);
    const ramp = Math.min(mostRamp, 1 + (now - since) / 1000);
    last = now;
    if (right || down) board.scrollTo(x + right * ramp * pictures, y + (down * pictures) / 4);
  };
}
