import { type Figure, medianTime } from "../../../../tests/bench/figure.ts";
import { sampleCover } from "../../artboard/sample-picture.ts";
import { context2D } from "../../canvas.ts";
import { createScenePreview } from "./scene-pictures.ts";
import { smartMockupScenes } from "./smart-scenes.ts";

export default [
  {
    name: "A new backdrop colour in twelve small mockups",
    limit: 150,
    measure: () => {
      const front = sampleCover(600, 900);
      const art = { front, spine: front };
      const previews = smartMockupScenes.map((scene) => createScenePreview(scene, 240));
      let run = 0;
      return medianTime(() => {
        const colour = `#d9${(140 + 7 * run++).toString(16)}e3`;
        // Canvases draw lazily; reading a pixel makes them.
        for (const preview of previews) context2D(preview(colour, art)).getImageData(0, 0, 1, 1);
      }, 9);
    },
  },
] satisfies Figure[];
