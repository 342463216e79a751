/*
 * Measures the page's highest memory while a JPEG of 6000 × 4000 with seven adjustments is
 * exported as a PNG. The design is put together here with the program's own factories, and its
 * picture is handed to `openDesign` separately. The watch on the memory starts once the export
 * dialog has been asked for, and is read when the studio reports the file.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { designFromArtboards } from "../../src/design/document.ts";
import { createLayer } from "../../src/design/layer-factory.ts";
import type { Figure } from "../bench/figure.ts";
import { pagePeak } from "../hand/memory.ts";
import { openDesign } from "../hand/open-design.ts";
import { makePhoto } from "../hand/photo.ts";
import { openStudio } from "../hand/studio.ts";

const adjustments = {
  exposure: 20,
  contrast: 110,
  clarity: 25,
  texture: 20,
  denoise: 20,
  sharpen: 30,
  grain: 15,
};

export default [
  {
    name: "Photo: the page's memory at its peak while 24 megapixels are developed and exported",
    unit: "MB",
    limit: 1024,
    measure: async () => {
      const studio = await openStudio();
      try {
        const photo = new Blob([readFileSync(await makePhoto(studio))], { type: "image/jpeg" });
        const src = `picture:${"0".repeat(32)}` as const;
        const layer = createLayer("image", { x: 0, y: 0, w: 100, h: 100, fit: "fill", src, adjustments });
        const page = { name: "Photo", width: 6000, height: 4000, background: "#ffffff", layers: [layer] };
        // The function ignores what it is asked for and gives the photo, so the layer's `src` need
        // not match the content of the file.
        await openDesign(studio, designFromArtboards([page]), "Photo", async () => photo);
        await studio.press(studio.find("Export").first());
        const peak = pagePeak(studio);
        await studio.press("Export 1 file");
        await studio.chooseFile(join(studio.home, "Downloads/photo.png"));
        // The message marks the end of the export; reading the peak sooner could leave out the
        // writing of the file.
        await studio.page.getByText("Exported Photo.png").first().waitFor();
        return peak();
      } finally {
        await studio.close();
      }
    },
  },
] satisfies readonly Figure[];
