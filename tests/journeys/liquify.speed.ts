import type { Figure } from "../bench/figure.ts";
import { openPixels } from "../hand/open-design.ts";
import { makePhoto } from "../hand/photo.ts";
import { openStudio } from "../hand/studio.ts";

export default [
  {
    name: "Liquify: from OK to the page, two strokes across 24 megapixels",
    limit: 1000,
    measure: async () => {
      const studio = await openStudio();
      try {
        await openPixels(studio, await makePhoto(studio), { width: 6000, height: 4000 });
        await studio.key("Control+Shift+X");
        const tool = studio.page.getByRole("dialog", { name: "Liquify" });
        await tool.getByRole("figure", { name: "Picture" }).waitFor();
        for (const [from, to] of [
          [300, 700],
          [700, 300],
        ] as const)
          await studio.drag([
            [400, from],
            [800, to],
            [1200, from],
          ]);
        return await tool.getByRole("button", { name: "OK", exact: true }).evaluate(async (button) => {
          const start = performance.now();
          (button as unknown as { click(): void }).click();
          while ((button as unknown as { isConnected: boolean }).isConnected)
            await new Promise((resolve) => setTimeout(resolve, 4));
          return performance.now() - start;
        });
      } finally {
        await studio.close();
      }
    },
  },
] satisfies readonly Figure[];
