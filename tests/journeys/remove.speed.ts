/*
 * Measures how long the page is blocked while spots are removed from a photo of 6000 × 4000: first
 * with the photo as it opens, from taking up the tool to the second filled spot, then for one more
 * stroke after Control+1. Both figures come from a single session, which `once` starts at the
 * first request.
 */
import type { Figure } from "../bench/figure.ts";
import { longestTask } from "../hand/frames.ts";
import { openPixels } from "../hand/open-design.ts";
import { makePhoto } from "../hand/photo.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

/** A stroke over a spot, from the press until the spot is filled. Asking by names would take the page's time. */
async function remove(studio: Studio, x: number, y: number): Promise<void> {
  await studio.drag([
    [x, y],
    [x + 60, y + 30],
  ]);
  await studio.evaluate(async () => {
    const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
    // The element stands for a removal under way. The half second after it is gone keeps the last
    // drawing inside the measurement.
    while (document.querySelector(".vm3-painting.remove")) await wait(50);
    await wait(500);
  });
}

/**
 * Both in milliseconds, `fitted` from before Control+1 and `close` from after it.
 */
interface Longest {
  readonly fitted: number;
  readonly close: number;
}

/** A photo of 24 megapixels that nobody has worked on */
async function work(): Promise<Longest> {
  const studio = await openStudio();
  try {
    await openPixels(studio, await makePhoto(studio), { width: 6000, height: 4000 });
    await studio.page.getByRole("tab", { name: "Photo", exact: true }).click();
    // Found before the measurement starts, so that the press inside it needs just a point and no
    // search by name.
    const brush = await studio.point(
      studio.page
        .getByRole("toolbar", { name: "Tools", exact: true })
        .getByRole("button", { name: "Remove", exact: true }),
    );
    await studio.page.waitForTimeout(1000);
    const fitted = await longestTask(studio, async () => {
      await studio.press(brush);
      await studio.page.waitForTimeout(1000);
      await remove(studio, 700, 400);
      await remove(studio, 800, 500);
    });
    await studio.key("Control+1");
    // Drawing the photo at its new size falls between the two measurements and counts for neither.
    await studio.page.waitForTimeout(2000);
    const close = await longestTask(studio, () => remove(studio, 700, 400));
    return { fitted, close };
  } finally {
    await studio.close();
  }
}

/**
 * Keeps the promise, so the second figure gets the same session even if the first is still waiting
 * for it. If the session fails, both figures fail.
 */
let measured: Promise<Longest> | undefined;
const once = () => (measured ??= work());

export default [
  {
    name: "Remove: the page's longest task from taking it up until two spots of 24 megapixels are filled",
    limit: 50,
    measure: async () => (await once()).fitted,
  },
  {
    name: "Remove: the page's longest task during a stroke at full size",
    limit: 50,
    measure: async () => (await once()).close,
  },
] satisfies readonly Figure[];
