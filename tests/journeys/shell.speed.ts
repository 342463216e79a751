import type { Figure } from "../bench/figure.ts";
import { makePhoto } from "../hand/photo.ts";
import { inStudio } from "../hand/studio.ts";

const figures: readonly Figure[] = [
  {
    name: "Shell: a new tab with a design",
    limit: 150,
    measure: inStudio((studio) =>
      studio.evaluate(async () => {
        const press = (selector: string) => document.querySelector<HTMLElement>(selector)!.click();
        const frame = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
        const shown = async (isShown: () => unknown) => {
          while (!isShown()) await frame();
        };
        const times: number[] = [];
        for (let round = 1; round <= 7; round++) {
          press("[aria-label='New design']");
          await shown(() => document.querySelector("[role=dialog] .primary"));
          const start = performance.now();
          press("[role=dialog] .primary");
          await shown(
            () =>
              document.querySelectorAll(".vd-tab").length === round &&
              document.querySelector(".vm3-page canvas"),
          );
          times.push(performance.now() - start);
        }
        return times.sort((a, b) => a - b)[3];
      }),
    ),
  },
  {
    name: "Shell: back to a tab with 24 megapixels, sharp",
    limit: 300,
    measure: inStudio(async (studio) => {
      const photo = await makePhoto(studio);
      await studio.key("Control+O");
      await studio.chooseFile(photo);
      await studio.page.getByLabel("Design title").waitFor();
      await studio.page.waitForTimeout(3000);
      return studio.evaluate(async () => {
        const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
        const press = (selector: string) => document.querySelector<HTMLElement>(selector)!.click();
        /** The middle of the board, pixel for pixel */
        const look = () => {
          const board = [...document.querySelectorAll("canvas")].find(({ width }) => width > 400);
          if (!board) return "";
          const context = new OffscreenCanvas(128, 128).getContext("2d")!;
          context.drawImage(board, 64 - board.width / 2, 64 - board.height / 2);
          return context.getImageData(0, 0, 128, 128).data.join();
        };
        const sharp = look();
        const times: number[] = [];
        for (let round = 0; round < 5; round++) {
          press(".vd-home");
          await wait(500);
          const start = performance.now();
          press(".vd-tab [role=tab]");
          while (look() !== sharp) await new Promise(requestAnimationFrame);
          times.push(performance.now() - start);
        }
        return times.sort((a, b) => a - b)[2];
      });
    }),
  },
];

export default figures;
