/*
 * Grades one band per message: it takes the pixels from the job's buffer, or first copies them
 * there from a video frame, changes them in place and moves the same buffer back under the job's
 * id.
 */
import { errorText } from "../../base/error-text.ts";
import type { GradeAnswer, GradeJob } from "./grade-job.ts";
import { applyRecipe } from "./grade-recipe.ts";

self.addEventListener("message", async ({ data: job }: MessageEvent<GradeJob>) => {
  const { picture, width, height, frame } = job;
  try {
    const data = new Uint8ClampedArray(job.data, 0, width * height * 4);
    // Without a picture the page has already written the rows. With one, the copy starts at the
    // band's first row, margin included.
    await picture?.copyTo(data, { format: "RGBA", rect: { x: 0, y: frame.top, width, height } });
    applyRecipe({ data, width, height }, job.recipe, frame);
    answer({ id: job.id, data: job.data }, [job.data]);
  } catch (error) {
    answer({ id: job.id, error: errorText(error, "grading failed") });
  } finally {
    // Runs after a failure too, since an open frame keeps its memory.
    picture?.close();
  }
});

function answer(message: GradeAnswer, moved: Transferable[] = []): void {
  self.postMessage(message, { transfer: moved });
}
