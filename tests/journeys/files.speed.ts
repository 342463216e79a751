import { randomBytes } from "node:crypto";
import { designFromArtboards } from "../../src/design/document.ts";
import { createLayer } from "../../src/design/layer-factory.ts";
import type { Figure } from "../bench/figure.ts";
import { encodePng } from "../golden/png.ts";
import { studioMemory } from "../hand/memory.ts";
import { makeDesign } from "../hand/new-design.ts";
import { openDesign } from "../hand/open-design.ts";
import { openStudio } from "../hand/studio.ts";

const megabyte = 2 ** 20;
const count = 20;
const pictureBytes = 15 * megabyte;

/** As heavy as a camera's, but quickly drawn: behind the end of a PNG anything may stand. */
const heavyPicture = (): Blob => {
  const dot = encodePng({ width: 1, height: 1, data: new Uint8Array([200, 80, 120, 255]) });
  return new Blob([new Uint8Array(dot), randomBytes(pictureBytes)], { type: "image/png" });
};

export default [
  {
    name: "Files: memory at its peak, over host and page, while 300 MB are opened and saved",
    unit: "MB",
    limit: (2 * count * pictureBytes) / megabyte,
    measure: async () => {
      const studio = await openStudio();
      try {
        const layers = Array.from({ length: count }, (_, place) =>
          createLayer("image", { src: `picture:${String(place).padStart(32, "0")}`, x: 5 * place, w: 5 }),
        );
        const page = { name: "Album", width: 2000, height: 1000, background: "#ffffff", layers };
        await makeDesign(studio);
        await studio.page.waitForTimeout(2000);
        const before = studioMemory(studio);
        let peak = before;
        const watch = setInterval(() => {
          peak = Math.max(peak, studioMemory(studio));
        }, 100);
        await openDesign(studio, designFromArtboards([page]), "Album", async () => heavyPicture());
        await studio.page.getByText("Album · 2000 × 1000").waitFor();
        await studio.key("Control+A");
        await studio.key("ArrowRight");
        await studio.key("Control+S");
        await studio.page.getByText("Saved “Album.vemble”").first().waitFor();
        clearInterval(watch);
        return peak - before;
      } finally {
        await studio.close();
      }
    },
  },
] satisfies readonly Figure[];
