import type { Figure } from "../bench/figure.ts";
import { longestTask } from "../hand/frames.ts";
import { openPixels } from "../hand/open-design.ts";
import { makePhoto } from "../hand/photo.ts";
import { openStudio } from "../hand/studio.ts";

/** The first stroke on a photo of 24 megapixels that nobody has worked on, from the press until its spot is filled */
async function firstStroke(): Promise<number> {
  const studio = await openStudio();
  try {
    await openPixels(studio, await makePhoto(studio), { width: 6000, height: 4000 });
    await studio.page.getByRole("tab", { name: "Photo", exact: true }).click();
    await studio.take("Remove");
    // The photo is readied as soon as the page has nothing else to do.
    await studio.page.waitForTimeout(2000);
    return await longestTask(studio, async () => {
      await studio.drag([
        [700, 400],
        [760, 430],
      ]);
      await studio.page.getByText(/^(Removed|Filled from the edges)/).waitFor();
      await studio.page.waitForTimeout(500);
    });
  } finally {
    await studio.close();
  }
}

export default [
  {
    name: "Remove: the page's longest task during the first stroke on 24 megapixels",
    limit: 50,
    measure: firstStroke,
  },
] satisfies readonly Figure[];
