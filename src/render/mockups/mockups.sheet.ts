/*
 * Turns each cover mockup into a sample at a quarter of its size, times the screen's pixel ratio.
 */
import type { Sample } from "../../../tests/sheet/sample.ts";
import { loadCoverFonts, sampleCover } from "../artboard/sample-picture.ts";
import { coverMockupScenes, loadMockupFonts, renderCoverMockup } from "./cover-mockups.ts";

export default coverMockupScenes.map(
  (scene): Sample => ({
    name: scene.name,
    width: (scene.width * devicePixelRatio) / 4,
    height: (scene.height * devicePixelRatio) / 4,
    async draw(canvas) {
      // Both must be ready first, as the cover and the scene are each drawn just once.
      await Promise.all([loadMockupFonts(), loadCoverFonts()]);
      const context = canvas.getContext("2d")!;
      context.imageSmoothingQuality = "high";
      context.drawImage(
        renderCoverMockup(scene, { front: sampleCover() }),
        0,
        0,
        canvas.width,
        canvas.height,
      );
    },
  }),
);
