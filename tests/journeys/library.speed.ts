import type { Figure } from "../bench/figure.ts";
import { frames, share } from "../hand/frames.ts";
import { makeDesign } from "../hand/new-design.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

async function withLibrary(work: (studio: Studio) => Promise<number>): Promise<number> {
  const studio = await openStudio();
  try {
    await makeDesign(studio);
    return await work(studio);
  } finally {
    await studio.close();
  }
}

const openElements = (studio: Studio) => studio.page.getByText("Elements", { exact: true }).first().click();

export default [
  {
    name: "Library: the sidebar opens",
    limit: 100,
    measure: () =>
      withLibrary(async (studio) => {
        const times = await frames(studio, ["click"], async () => {
          for (let press = 0; press < 9; press++) {
            await openElements(studio);
            await studio.page.waitForTimeout(300);
          }
        });
        return share(times, 0.9);
      }),
  },
  {
    name: "Library: from a key to its results",
    limit: 16,
    measure: () =>
      withLibrary(async (studio) => {
        await openElements(studio);
        await studio.page
          .getByPlaceholder(/Search/)
          .first()
          .focus();
        const times = await frames(studio, ["keydown"], async () => {
          for (const key of "flower moon") {
            await studio.page.keyboard.press(key);
            await studio.page.waitForTimeout(150);
          }
        });
        return share(times, 0.5);
      }),
  },
  {
    name: "Library: 90 % of frames while all pieces scroll",
    limit: 16,
    measure: () =>
      withLibrary(async (studio) => {
        await openElements(studio);
        await studio.page.locator("img[src*='/vemble-art/']").first().hover();
        const times = await frames(studio, ["wheel"], async () => {
          for (let step = 0; step < 80; step++) await studio.page.mouse.wheel(0, 300);
          await studio.page.waitForTimeout(500);
        });
        return share(times, 0.9);
      }),
  },
] satisfies readonly Figure[];
