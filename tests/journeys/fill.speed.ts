import type { Figure } from "../bench/figure.ts";
import { openPixels } from "../hand/open-design.ts";
import { makePaper } from "../hand/photo.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

/**
 * From the press until the screen shows the colour in the middle of the page. Every run fills a paper that nobody has
 * painted on, each in a tab of its own.
 */
async function timeOfFill(event: string, fill: (studio: Studio) => Promise<void>): Promise<number> {
  const studio = await openStudio();
  try {
    const paper = await makePaper(studio);
    const times: number[] = [];
    for (let run = 0; run < 3; run++) {
      await openPixels(studio, paper, { width: 4000, height: 4000 }, `Paper ${run}`);
      await studio.page.waitForTimeout(1500);
      const time = await studio.page.evaluateHandle((name) => {
        const pixel = () => {
          const board = document.querySelector<HTMLCanvasElement>(".vm3-page canvas")!;
          return board.getContext("2d")!.getImageData(board.width / 2, board.height / 2, 1, 1).data[1]!;
        };
        const before = pixel();
        return {
          shown: new Promise<number>((resolve) =>
            addEventListener(
              name,
              () => {
                const start = performance.now();
                const look = () =>
                  requestAnimationFrame(() =>
                    setTimeout(() =>
                      Math.abs(pixel() - before) > 60 ? resolve(performance.now() - start) : look(),
                    ),
                  );
                look();
              },
              { capture: true, once: true },
            ),
          ),
        };
      }, event);
      await fill(studio);
      times.push(await time.evaluate(({ shown }) => shown));
      await studio.page.waitForTimeout(1500);
    }
    if (process.env.TALK) console.log(times);
    return times.sort((a, b) => a - b)[1]!;
  } finally {
    await studio.close();
  }
}

export default [
  {
    name: "Fill: from the key to the colour, on 16 megapixels",
    limit: 150,
    measure: () => timeOfFill("keydown", (studio) => studio.key("Alt+Backspace")),
  },
  {
    name: "Fill: from the paint bucket's click to the colour, on 16 megapixels",
    limit: 150,
    measure: () =>
      timeOfFill("pointerdown", async (studio) => {
        await studio.take("Paint bucket");
        await studio.press([700, 450]);
      }),
  },
] satisfies readonly Figure[];
