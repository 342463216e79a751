import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { Design } from "../../design/records/index.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { pictures } from "../../store/pictures.ts";
import { flattenArtboardLayers } from "../flat-layers.ts";
import { inBatches, unpackRecords } from "./read-pixels.ts";
import { readStructure } from "./read-structure.ts";
import { writePsd } from "./write-photoshop.ts";

const page = { name: "Page", width: 4000, height: 3000, background: "#efe6da" };
const images = new ImageCache();

/** 20 painted layers, soft and noisy as such are */
async function paintedPage(): Promise<Design> {
  const layers = Array.from({ length: 20 }, (_, place) => {
    const canvas = new OffscreenCanvas(1500, 1000);
    const context = canvas.getContext("2d", { willReadFrequently: true })!;
    for (let spot = 0; spot < 600; spot++) {
      context.fillStyle = `hsl(${spot * 7 + place * 18} 50% ${30 + (spot % 40)}% / 0.6)`;
      context.beginPath();
      context.arc((spot * 131) % 1500, (spot * 97) % 1000, 60, 0, 7);
      context.fill();
    }
    const src = pictures.addCanvas(canvas);
    const spot = { x: (place % 5) * 15, y: (place % 4) * 16, w: 37.5, h: 100 / 3 };
    return createLayer("image", { src, ...spot, fit: "cover" });
  });
  return designFromArtboards([{ ...page, transparent: true, layers }]);
}

let sample: Promise<{ design: Design; file: Blob }> | undefined;

async function makeSample() {
  const design = await paintedPage();
  return { design, file: await write(design) };
}

const write = async (design: Design) =>
  writePsd(await flattenArtboardLayers(design, design.artboards[0]!, images, { clips: true }));

const figures: readonly Figure[] = [
  {
    name: "read all pixels of 20 Photoshop layers",
    limit: 200,
    measure: async () => {
      const { file } = await (sample ??= makeSample());
      return medianTime(async () => {
        const { header, records } = await readStructure(file);
        await Promise.all(inBatches(records, header).map((batch) => unpackRecords(file, batch, header)));
      });
    },
  },
  {
    name: "write a Photoshop document of 20 layers",
    limit: 500,
    measure: async () => {
      const { design } = await (sample ??= makeSample());
      return medianTime(() => write(design));
    },
  },
];

export default figures;
