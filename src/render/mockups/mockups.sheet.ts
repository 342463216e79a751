import type { Sample } from "../../../tests/sheet/sample.ts";
import { sampleCover } from "../artboard/sample-picture.ts";
import { coverMockupScenes, renderCoverMockup } from "./cover-mockups.ts";

export default coverMockupScenes.map(
  (scene): Sample => ({
    name: scene.name,
    width: (scene.width * devicePixelRatio) / 4,
    height: (scene.height * devicePixelRatio) / 4,
    draw(canvas) {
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
