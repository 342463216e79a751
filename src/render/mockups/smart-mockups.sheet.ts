/*
 * Makes a sample of each smart mockup scene, with the sample cover and a spine derived from it as
 * artwork. A preview is rendered at the scene's full width and then scaled onto the sample's
 * canvas, which is smaller by 2.6 before the pixel ratio.
 */
import type { Sample } from "../../../tests/sheet/sample.ts";
import { loadCoverFonts, sampleCover } from "../artboard/sample-picture.ts";
import { spineStripFromPicture } from "../shape-path.ts";
import { loadMockupFonts } from "./cover-mockups.ts";
import { createScenePreview } from "./smart/scene-pictures.ts";
import { smartMockupScenes } from "./smart/smart-scenes.ts";

const colours = ["#d9c7e3", "#d6b493", "#a9c0bd", "#c9b8a4"];

export default smartMockupScenes.map(
  (scene, place): Sample => ({
    name: scene.name,
    width: (scene.width * devicePixelRatio) / 2.6,
    height: (scene.height * devicePixelRatio) / 2.6,
    async draw(canvas) {
      await Promise.all([loadMockupFonts(), loadCoverFonts()]);
      const front = sampleCover();
      const preview = createScenePreview(scene, scene.width);
      const context = canvas.getContext("2d")!;
      context.imageSmoothingQuality = "high";
      // The cast only satisfies the type checker; nothing is converted at run time.
      const art = { front, spine: spineStripFromPicture(front) as unknown as HTMLCanvasElement };
      // The 4 is the length of `colours`, which repeat from the fifth scene on.
      context.drawImage(preview(colours[place % 4], art), 0, 0, canvas.width, canvas.height);
    },
  }),
);
