import type { EditorContext } from "./context.ts";

/** Moves the playhead while the scene plays. Gives the call that ends it. */
export function runPlayback({ state, playhead, history }: EditorContext): () => void {
  let request = 0;
  let last = 0;

  function step(now: number): void {
    const { duration, loop } = history.doc.animation;
    const next = playhead.get() + (now - last) / 1000;
    last = now;
    if (next < duration || loop) playhead.set(next % duration);
    else {
      playhead.set(duration);
      state.patch({ playing: false });
    }
    if (state.get().playing) request = requestAnimationFrame(step);
  }

  const follow = () => {
    const { playing } = state.get();
    if (playing === request > 0) return;
    cancelAnimationFrame(request);
    last = performance.now();
    // From its end a film begins again.
    if (playing && playhead.get() >= history.doc.animation.duration) playhead.set(0);
    request = playing ? requestAnimationFrame(step) : 0;
  };
  const forget = state.subscribe(follow);
  return () => {
    forget();
    cancelAnimationFrame(request);
  };
}
