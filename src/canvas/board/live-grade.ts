import { useEffect } from "react";
import { loadGradeWorkerSource } from "../../render/photo/grade-pool.ts";
import {
  setInteractivePreview,
  subscribeFullQuality,
  subscribeGradeReady,
} from "../../render/photo/graded-picture.ts";

/** Controls that change a photo while they are held */
const liveControls = 'input[type="range"], [role="slider"], .vm3-curves, .vm3-wheel-disc, [data-live-drag]';

/**
 * Draws again whenever better grades of photos are ready. While a slider is held, pictures are graded at a reduced
 * size; letting go brings the full one.
 */
export function useLiveGradeRedraw(redraw: () => void): void {
  useEffect(() => {
    const press = ({ target }: PointerEvent) => {
      if (target instanceof Element && target.closest(liveControls)) setInteractivePreview(true);
    };
    const release = () => setInteractivePreview(false);
    const stops = [subscribeFullQuality(redraw), subscribeGradeReady(redraw)];
    document.addEventListener("pointerdown", press, true);
    for (const type of ["pointerup", "pointercancel"]) document.addEventListener(type, release, true);
    window.addEventListener("blur", release);
    void loadGradeWorkerSource();
    return () => {
      for (const stop of stops) stop();
      document.removeEventListener("pointerdown", press, true);
      for (const type of ["pointerup", "pointercancel"]) document.removeEventListener(type, release, true);
      window.removeEventListener("blur", release);
      release();
    };
  }, [redraw]);
}
