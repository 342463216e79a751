/*
 * Times how a design of forty layers is drawn for a film, against a plain loop that draws and
 * encodes the same pieces on the page. Both runs share one design, built at the first call, and
 * both get their pieces from `piecesOf`. One figure takes the longest task of the page while
 * `drawDesign` runs, the other compares the medians of three runs each.
 */
import { type Figure, medianTime } from "../../../../tests/bench/figure.ts";
import { longestTask } from "../../../../tests/bench/longest-task.ts";
import { defaultDropShadow } from "../../../design/layer-effects.ts";
import type { Design, Layer } from "../../../design/records/index.ts";
import { trimLayerCanvas } from "../../../formats/flat-layers.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { sampleDesign } from "../../../render/artboard/sample-design.ts";
import { sceneAssets } from "../../../render/artboard/sample-picture.ts";
import { ImageCache } from "../../../render/image-cache.ts";
import { encodePicture } from "../../../store/encode-picture.ts";
import { piecesOf } from "./design-pieces.ts";
import { drawDesign } from "./draw-design.ts";

/** Forty layers as on a busy cover: photos, words, shapes with shadows */
const layers = Array.from({ length: 40 }, (_, index): Partial<Layer> => {
  // In per cent of the artboard. The remainders stay below 60, so with 40 of width and 35 of
  // height no box leaves it: layer 5 gets x = 85 % 60 = 25 and y = 115 % 60 = 55.
  const place = { x: (index * 17) % 60, y: (index * 23) % 60, w: 40, h: 35 };
  if (index % 4 === 0) return { ...place, kind: "image", assetID: "scene" };
  if (index % 4 === 1) return { ...place, kind: "text", text: `Line ${index}`, fontSize: 90 };
  return { ...place, background: `hsl(${index * 9} 60% 50%)`, effects: { dropShadow: defaultDropShadow } };
});
const longestSide = 1920 * 1.5;

let opened: Design | undefined;
const open = () => {
  opened ??= sampleDesign(layers, { width: 1080, height: 1350 }, { assets: sceneAssets() });
  return opened;
};

const bringIn = () => {
  const design = open();
  return drawDesign(design, design.artboards[0], longestSide, async ({ png }) => png);
};

/** The rival: the same pictures drawn on the page and encoded on all cores, and nothing else */
async function drawAndEncode(): Promise<void> {
  const design = open();
  const [artboard] = design.artboards;
  const images = new ImageCache();
  // The height is the longer side here: 2880 / 1350 is about 2.13, the same scale that
  // `drawDesign` gets, since that is below its upper bound of 3.
  const scale = longestSide / artboard.height;
  const files: Promise<Blob>[] = [];
  for (const { isBackground, layers: only } of piecesOf(artboard)) {
    const board = isBackground ? { ...artboard, layers: [] } : artboard;
    const alone = isBackground ? {} : { only, transparent: true };
    const drawn = await renderArtboard(design, board, images, { scale, spill: false, ...alone });
    const { canvas } = trimLayerCanvas(drawn);
    // Not awaited here, so that encoding can go on while the next piece is drawn.
    if (canvas) files.push(encodePicture(canvas));
  }
  await Promise.all(files);
}

const figures: Figure[] = [
  // Before the rival: what that leaves on the page would be cleared away meanwhile.
  {
    name: "longest task of the page while a design is drawn for a film",
    limit: 50,
    measure: () => longestTask(bringIn),
  },
  {
    name: "a design of 40 layers, drawn for a film",
    limit: async () => 1.2 * (await medianTime(drawAndEncode, 3)),
    measure: () => medianTime(bringIn, 3),
  },
];

export default figures;
