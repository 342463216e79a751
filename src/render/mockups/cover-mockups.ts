/*
 * Lists the mockup scenes and renders one of them with a given cover. A scene carries its size and
 * a `draw` that paints on a canvas of that size; `renderCoverMockup` creates the canvas, runs
 * `draw` and then closes thin gaps in the result. Rendering is synchronous and doesn't wait for
 * fonts, so `loadMockupFonts` has to be awaited beforehand.
 */
import { context2D, createCanvas } from "../canvas.ts";
import { waitForFonts } from "../text/fonts/faces.ts";
import { drawBookBlock, drawMockupBackdrop, type MockupCover } from "./scene-parts.ts";
import { drawEreader, drawFeedPost, drawFramedPrint, drawPhone, drawToteBag } from "./scenes.ts";

export type { MockupCover } from "./scene-parts.ts";

export interface MockupScene {
  readonly id: string;
  readonly name: string;
  readonly note: string;
  /** Pixels */
  readonly width: number;
  readonly height: number;
  /** `backdrop`: a hex colour */
  draw(context: CanvasRenderingContext2D, cover: MockupCover, backdrop: string): void;
}

export const coverMockupScenes: readonly MockupScene[] = [
  {
    id: "paperback",
    name: "Paperback",
    note: "Standing, with its spine",
    width: 2000,
    height: 1500,
    // `draw` isn't told the size of its scene, so the numbers for the backdrop have to match
    // `width` and `height` above.
    draw(context, cover, backdrop) {
      drawMockupBackdrop(context, 2000, 1500, backdrop);
      drawBookBlock(context, cover, 680, 230, 1000, 70);
    },
  },
  {
    id: "hardcover",
    name: "Hardcover",
    note: "Boards, page block and spine",
    width: 2000,
    height: 1500,
    draw(context, cover, backdrop) {
      drawMockupBackdrop(context, 2000, 1500, backdrop, 0.3);
      drawBookBlock(context, cover, 660, 220, 1020, 120, 1, true);
    },
  },
  {
    id: "trio",
    name: "Book trio",
    note: "Three copies, fanned",
    width: 2400,
    height: 1500,
    // The larger middle copy comes last, so that it overlaps the two beside it.
    draw(context, cover, backdrop) {
      drawMockupBackdrop(context, 2400, 1500, backdrop);
      drawBookBlock(context, cover, 330, 330, 820, 56);
      drawBookBlock(context, cover, 1380, 330, 820, 56);
      drawBookBlock(context, cover, 820, 220, 960, 66);
    },
  },
  { id: "phone", name: "Phone", note: "As a post on a phone", width: 1600, height: 2000, draw: drawPhone },
  {
    id: "ereader",
    name: "E-reader",
    note: "On a reading device",
    width: 1600,
    height: 2000,
    draw: drawEreader,
  },
  { id: "tote", name: "Tote bag", note: "Printed on canvas", width: 1800, height: 2000, draw: drawToteBag },
  {
    id: "frame",
    name: "Framed print",
    note: "On a wall, with a mat",
    width: 2000,
    height: 1600,
    draw: drawFramedPrint,
  },
  {
    id: "feed",
    name: "Feed post",
    note: "How it looks in a feed",
    width: 1400,
    height: 1800,
    draw: drawFeedPost,
  },
];

/** The scenes write on their own: wait for this before drawing them. */
export async function loadMockupFonts(): Promise<void> {
  // These are the weights that the scenes write in. Canvas text isn't redrawn when a font arrives
  // late, so a missing one would leave a fallback in the picture.
  await waitForFonts([400, 600, 700].map((fontWeight) => ({ fontFamily: "Inter", fontWeight })));
}

export function renderCoverMockup(
  scene: MockupScene,
  cover: MockupCover,
  backdrop = "#d9c7d9",
): HTMLCanvasElement {
  const canvas = createCanvas(scene.width, scene.height);
  const context = context2D(canvas);
  context.imageSmoothingQuality = "high";
  scene.draw(context, cover, backdrop);
  // The browser can leave a half see-through line at the edge of a warped picture. What lies beside it fills it.
  context.resetTransform();
  // New pixels now go behind the old ones: opaque pixels stay as they are, and one at half alpha
  // over an opaque neighbour becomes 0.5 + 0.5 × 1 = 1.
  context.globalCompositeOperation = "destination-over";
  // One copy is shifted down and right, the other down and left. A seam that runs along one of
  // these diagonals is still met by the other copy.
  for (const side of [1, -1]) context.drawImage(canvas, side, 1);
  return canvas;
}
