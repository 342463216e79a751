import { clamp } from "../../../../base/maths.ts";
import type { KivoEditor } from "../../editor/context.ts";
import { noMarks, type TimelineBoard } from "../view/board.ts";
import { type Place, placeIn } from "./place.ts";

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
  const from = placeIn(lanes, board.view.get(), event);
  let last: MouseEvent = event;
  let moved = false;
  let next = 0;
  let isChanging = false;

  const step = () => {
    next = 0;
    const now = placeIn(lanes, board.view.get(), last);
    moved ||=
      Math.abs(now.windowX - from.windowX) >= shakeX || Math.abs(now.windowY - from.windowY) >= shakeY;
    if (drag.edits && !moved) return;
    isChanging = true;
    if (drag.edits && !board.held.get()) editor.gesture.onStart();
    board.held.set(true);
    drag.move(now, from);
    isChanging = false;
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
  if (drag.scrolls)
    stops.push(scrollAtEdges(board, drag.scrolls, () => moved && placeIn(lanes, board.view.get(), last)));
}

/** Pixels before an edge at which scrolling to that side begins. Up and down the hand must leave the lanes: whoever
 * drags along the lowest row wants to stay on it. */
const near = 24;
/** Pixels behind which it gets no faster */
const farthest = 48;
const mostRamp = 5;

/** The longer the hand stays there, the faster it goes: the other end of a long film is a few seconds away. */
function scrollAtEdges(
  board: TimelineBoard,
  ways: "all" | "sideways",
  placeNow: () => Place | false,
): () => void {
  let since = 0;
  let before = performance.now();
  const beyond = (at: number, size: number, edge: number) =>
    clamp(at < edge ? at - edge : Math.max(0, at - size + edge), -farthest, farthest);
  const look = (now: number) => {
    pending = requestAnimationFrame(look);
    const { x, y, width, height } = board.view.get();
    const place = placeNow();
    const right = place ? beyond(place.x - x, width, near) : 0;
    const down = place && ways === "all" ? beyond(place.y - y, height, 0) : 0;
    if (!right) since = now;
    const pictures = Math.min(4, (now - before) / 16);
    const ramp = Math.min(mostRamp, 1 + (now - since) / 1000);
    before = now;
    if (right || down) board.scrollTo(x + right * ramp * pictures, y + (down * pictures) / 4);
  };
  let pending = requestAnimationFrame(look);
  return () => cancelAnimationFrame(pending);
}
