import { clamp } from "../../../../base/maths.ts";
import { createStore, type ReadableStore } from "../../../../base/store.ts";

/** How fast J and L play at most */
const fastest = 8;

/** What plays one file frame by frame */
export interface Deck {
  /** The frame that is seen */
  readonly frame: ReadableStore<number>;
  readonly playing: ReadableStore<boolean>;
  /** Pauses there. */
  seek(frame: number): void;
  toggle(): void;
  pause(): void;
  /** Plays this way, each time at twice the speed. */
  shuttle(way: 1 | -1): void;
  dispose(): void;
}

/** `rate` is frames a second, `last` the file's last one. */
export function createDeck(element: HTMLMediaElement, rate: number, last: number): Deck {
  const frame = createStore(0);
  const playing = createStore(false);
  /** Backwards; the element itself only plays forwards. */
  let back = 0;
  let looking = 0;
  let before = 0;

  // Sent to where a frame begins, a player often shows the one before it: the middle is safe.
  const show = (index: number) => {
    element.currentTime = (clamp(index, 0, last) + 0.5) / rate;
    frame.set(clamp(index, 0, last));
  };
  const read = () => {
    if (!element.seeking) frame.set(clamp(Math.floor(element.currentTime * rate + 0.001), 0, last));
  };
  const look = (now: number) => {
    if (!back) read();
    else if (!element.seeking) {
      const passed = ((now - before) / 1000) * rate * back;
      if (passed >= 1) {
        before = now;
        show(frame.get() - Math.floor(passed));
        if (frame.get() === 0) pause();
      }
    }
    looking = playing.get() ? requestAnimationFrame(look) : 0;
  };
  const follow = () => {
    playing.set(back > 0 || !element.paused);
    if (playing.get() && !looking) {
      before = performance.now();
      looking = requestAnimationFrame(look);
    }
  };
  const pause = () => {
    back = 0;
    element.pause();
    follow();
  };
  const play = (speed: number) => {
    back = 0;
    element.playbackRate = speed;
    if (frame.get() >= last) show(0);
    // What can't be played says so by its "error" event.
    element.play().catch(() => undefined);
  };

  const listening = new AbortController();
  const { signal } = listening;
  element.addEventListener("loadeddata", () => element.currentTime === 0 && show(0), { signal });
  for (const type of ["play", "pause", "ended"]) element.addEventListener(type, follow, { signal });
  element.addEventListener("seeked", () => !playing.get() && read(), { signal });

  return {
    frame,
    playing,
    seek(index) {
      pause();
      show(index);
    },
    toggle() {
      if (playing.get()) pause();
      else play(1);
    },
    pause,
    shuttle(way) {
      if (way > 0) return play(back || element.paused ? 1 : Math.min(fastest, element.playbackRate * 2));
      const speed = back ? Math.min(fastest, back * 2) : 1;
      element.pause();
      back = speed;
      before = performance.now();
      follow();
    },
    dispose() {
      listening.abort();
      cancelAnimationFrame(looking);
      element.pause();
    },
  };
}
