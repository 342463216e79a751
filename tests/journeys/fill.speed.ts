import type { Figure } from "../bench/figure.ts";
import { openPixels } from "../hand/open-design.ts";
import { makePaper } from "../hand/photo.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

interface Way {
  readonly name: string;
  before?(studio: Studio): Promise<void>;
  readonly event: "keydown" | "pointerdown";
  fill(studio: Studio): Promise<void>;
}

const key = { event: "keydown", fill: (studio: Studio) => studio.key("Alt+Backspace") } as const;
const click = { event: "pointerdown", fill: (studio: Studio) => studio.press([700, 450]) } as const;
const bucket = (studio: Studio) => studio.take("Paint bucket");
const nothingSelected = async (studio: Studio) => {
  await studio.take("Select");
  await studio.key("Escape");
};

const ways: readonly Way[] = [
  { name: "by the key", ...key },
  { name: "by the key, zoomed to 100 %", ...key, before: (studio) => studio.key("Control+1") },
  { name: "by the key, blank layer", ...key, before: (studio) => studio.key("Control+Shift+N") },
  { name: "by the key, nothing selected", ...key, before: nothingSelected },
  { name: "by the paint bucket", ...click, before: bucket },
  {
    name: "by the paint bucket, nothing selected",
    ...click,
    before: async (studio) => {
      await nothingSelected(studio);
      await bucket(studio);
    },
  },
];

/**
 * From the press until the screen shows the colour in the middle of a tile. Every run fills a paper that nobody has
 * painted on, each in a tab of its own.
 */
async function timeOfFill({ before, event, fill }: Way): Promise<number> {
  const studio = await openStudio();
  try {
    const paper = await makePaper(studio);
    const times: number[] = [];
    for (let run = 0; run < 3; run++) {
      await openPixels(studio, paper, { width: 4000, height: 4000 }, `Paper ${run}`);
      await before?.(studio);
      await studio.page.waitForTimeout(1500);
      const time = await studio.page.evaluateHandle((name) => {
        // One tile alone: after a few readings the browser keeps a canvas where reading is quick and showing it slow.
        const [x, y] = [innerWidth / 2, innerHeight / 2];
        const tile = [...document.querySelectorAll<HTMLCanvasElement>(".vm3-page canvas")].findLast(
          (each) => {
            const { left, right, top, bottom } = each.getBoundingClientRect();
            return left < x && x < right && top < y && y < bottom;
          },
        )!;
        const pixel = () =>
          tile.getContext("2d")!.getImageData(tile.width / 2, tile.height / 2, 1, 1).data[1]!;
        const before = pixel();
        const isFilled = () => Math.abs(pixel() - before) > 60;
        return {
          shown: new Promise<number>((resolve) =>
            addEventListener(
              name,
              () => {
                const start = performance.now();
                const look = () =>
                  requestAnimationFrame(() =>
                    setTimeout(() => (isFilled() ? resolve(performance.now() - start) : look())),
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

export default ways.map((way) => ({
  name: `Fill ${way.name}: until the colour shows, 16 megapixels`,
  limit: 150,
  measure: () => timeOfFill(way),
})) satisfies readonly Figure[];
