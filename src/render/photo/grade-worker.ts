import { errorText } from "../../base/error-text.ts";
import type { GradeAnswer, GradeJob } from "./grade-job.ts";
import { applyRecipe } from "./grade-recipe.ts";

self.addEventListener("message", ({ data: job }: MessageEvent<GradeJob>) => {
  try {
    const data = new Uint8ClampedArray(job.data, 0, job.width * job.height * 4);
    applyRecipe({ data, width: job.width, height: job.height }, job.recipe, job.frame);
    answer({ id: job.id, data: job.data }, [job.data]);
  } catch (error) {
    answer({ id: job.id, error: errorText(error, "grading failed") });
  }
});

function answer(message: GradeAnswer, moved: Transferable[] = []): void {
  self.postMessage(message, { transfer: moved });
}
