import { loadGradeWorkerSource } from "../../render/photo/grade-pool.ts";
import {
  setInteractivePreview,
  subscribeFullQuality,
  subscribeGradeReady,
} from "../../render/photo/graded-picture.ts";

/** Controls that are dragged: while one is held, large pictures are graded smaller so that they follow the hand. */
const dragged = 'input[type="range"], [role="slider"], .vm3-curves, .vm3-wheel-disc, [data-live-drag]';

/** Keeps photos on a canvas up to date: calls whenever a finished grade can be drawn. Returns the end of it. */
export function followLiveGrades(redraw: () => void): () => void {
  const press = ({ target }: Event) => {
    if (target instanceof Element && target.closest(dragged)) setInteractivePreview(true);
  };
  const release = () => setInteractivePreview(false);
  const stops = [subscribeFullQuality(redraw), subscribeGradeReady(redraw)];
  void loadGradeWorkerSource();
  document.addEventListener("pointerdown", press, true);
  document.addEventListener("pointerup", release, true);
  document.addEventListener("pointercancel", release, true);
  window.addEventListener("blur", release);
  return () => {
    for (const stop of stops) stop();
    document.removeEventListener("pointerdown", press, true);
    document.removeEventListener("pointerup", release, true);
    document.removeEventListener("pointercancel", release, true);
    window.removeEventListener("blur", release);
  };
}
