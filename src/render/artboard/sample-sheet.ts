/*
 * Turns designs into named samples that draw their first artboard onto a canvas they are given. A
 * design is made only when its sample is drawn, and anew at each drawing, while the image cache is
 * shared by all samples.
 */
import type { Artboard, Design, Layer } from "../../design/records/index.ts";
import { ImageCache } from "../image-cache.ts";
import { renderArtboard } from "./render-artboard.ts";
import { sampleDesign } from "./sample-design.ts";
import { sceneAssets } from "./sample-picture.ts";

const images = new ImageCache();
let assets: Design["assets"] | undefined;

export interface PageSample {
  readonly name: string;
  draw(canvas: HTMLCanvasElement): Promise<void>;
}

/** The first artboard of a design, as a sample of a contact sheet. */
export function pageSample(name: string, make: () => Design | Promise<Design>, scale = 0.6): PageSample {
  return {
    name,
    async draw(canvas) {
      const design = await make();
      const picture = await renderArtboard(design, design.artboards[0], images, {
        scale: scale * devicePixelRatio,
        onProblem: ({ layerID, message }) => console.error(name, layerID, message),
      });
      canvas.width = picture.width;
      canvas.height = picture.height;
      // The canvas holds device pixels, so its shown width is divided back: at a ratio of 2, a
      // picture 480 pixels wide takes up 240.
      canvas.style.width = `${picture.width / devicePixelRatio}px`;
      canvas.getContext("2d")!.drawImage(picture, 0, 0);
    },
  };
}

/** A page of 400 × 400 pixels with these layers; pictures find the asset "scene". */
export function layersSample(
  name: string,
  layers: readonly Partial<Layer>[],
  artboard?: Partial<Artboard>,
): PageSample {
  // Made at the first drawing, then the same assets serve every later sample.
  return pageSample(name, () => sampleDesign(layers, artboard, { assets: (assets ??= sceneAssets()) }));
}
