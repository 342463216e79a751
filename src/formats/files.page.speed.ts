import { type Figure, medianTime } from "../../tests/bench/figure.ts";
import { longestTask } from "../../tests/bench/longest-task.ts";
import { designFromArtboards } from "../design/document.ts";
import { createLayer } from "../design/layer-factory.ts";
import type { Design } from "../design/records/index.ts";
import { renderArtboard } from "../render/artboard/render-artboard.ts";
import { ImageCache } from "../render/image-cache.ts";
import { encodePicture } from "../store/encode-picture.ts";
import { pictures } from "../store/pictures.ts";
import { importAnyFile } from "./design-files.ts";
import { exportArtboards } from "./export/export-artboards.ts";
import type { ExportOptions } from "./export/job.ts";
import { newExportRow } from "./export/rows.ts";
import { readVembleProject, writeVembleProject } from "./vemble/index.ts";

const page = { name: "Page", width: 1080, height: 1350, background: "#efe6da" };

/** 20 pictures of 15 MB that no compression makes smaller, as cameras write them */
async function heavyDesign(): Promise<Design> {
  const sources = await Promise.all(
    Array.from({ length: 20 }, () => {
      const bytes = new Uint8Array(15e6);
      for (let at = 0; at < bytes.length; at += 65_536)
        crypto.getRandomValues(bytes.subarray(at, at + 65_536));
      return pictures.add(new Blob([bytes], { type: "image/jpeg" }));
    }),
  );
  const layers = sources.map((src) => createLayer("image", { src }));
  return designFromArtboards([{ ...page, layers }]);
}

const manyLayers = (): Design =>
  designFromArtboards(
    Array.from({ length: 10 }, () => ({
      ...page,
      layers: Array.from({ length: 1000 }, (_, place) =>
        createLayer("text", { text: `Line ${place}`, x: place % 90, y: place % 70, fontSize: 20 }),
      ),
    })),
  );

async function photo(width: number, height: number): Promise<Blob> {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  for (let spot = 0; spot < 4000; spot++) {
    context.fillStyle = `hsl(${spot * 7} 50% ${30 + (spot % 40)}% / 0.6)`;
    context.fillRect((spot * 131) % width, (spot * 97) % height, 500, 300);
  }
  return canvas.convertToBlob({ type: "image/jpeg", quality: 0.95 });
}

const rows = [newExportRow("png"), newExportRow("png", 2), newExportRow("jpg", 0.5)];

async function postsWithPhoto(): Promise<Design> {
  const src = await pictures.add(await photo(3000, 2000));
  const layers = [
    createLayer("image", { src, x: 0, y: 0, w: 100, h: 70 }),
    createLayer("text", { text: "Out now", fontSize: 120, x: 10, y: 75 }),
  ];
  return designFromArtboards(Array.from({ length: 20 }, () => ({ ...page, layers })));
}

let heavy: Promise<Design> | undefined;
let posts: Promise<Design> | undefined;

const figures: readonly Figure[] = [
  {
    name: "save a design with 300 MB of pictures",
    limit: 2000,
    measure: async () => {
      const design = await (heavy ??= heavyDesign());
      // The file is put together from pieces: only reading it shows what they cost.
      return medianTime(async () => (await writeVembleProject(design, "Heavy")).arrayBuffer(), 3);
    },
  },
  {
    name: "longest task meanwhile",
    limit: 50,
    measure: async () => {
      const design = await (heavy ??= heavyDesign());
      return longestTask(() => writeVembleProject(design, "Heavy"));
    },
  },
  {
    name: "longest task while saving 10,000 layers",
    limit: 50,
    measure: async () => {
      const design = manyLayers();
      await writeVembleProject(design, "Many");
      return longestTask(() => writeVembleProject(design, "Many"));
    },
  },
  {
    name: "open a design with 300 MB of pictures",
    limit: 3000,
    measure: async () => {
      const file = await writeVembleProject(await (heavy ??= heavyDesign()), "Heavy");
      return medianTime(() => readVembleProject("Heavy.vemble", file), 1);
    },
  },
  {
    name: "a 24-megapixel JPEG from drop to first paint",
    limit: 1000,
    measure: async () => {
      const file = await photo(6000, 4000);
      const start = performance.now();
      const { doc } = await importAnyFile("photo.jpg", file);
      const canvas = await renderArtboard(doc, doc.artboards[0], new ImageCache(), { scale: 0.2 });
      canvas.getContext("2d")!.getImageData(0, 0, 1, 1);
      return performance.now() - start;
    },
  },
  {
    name: "export 20 artboards at three sizes",
    limit: async () => 1.2 * (await drawAndEncode(await (posts ??= postsWithPhoto()))),
    measure: async () => {
      const design = await (posts ??= postsWithPhoto());
      const options: ExportOptions = {
        boards: design.artboards.map(({ id }) => id),
        assets: [],
        rows,
        prefix: "",
        numbered: true,
        pdf: { onePDF: true, cropMarks: false },
        credits: true,
      };
      const images = new ImageCache();
      return medianTime(() => exportArtboards(design, options, images), 3);
    },
  },
];

export default figures;

/** The rival: the same pictures drawn one after another and encoded on all cores, and nothing else. */
function drawAndEncode(design: Design): Promise<number> {
  const images = new ImageCache();
  return medianTime(async () => {
    const files: Promise<Blob>[] = [];
    for (const { scale, format } of rows)
      for (const artboard of design.artboards) {
        const canvas = await renderArtboard(design, artboard, images, { scale });
        const type = format === "jpg" ? "image/jpeg" : "image/png";
        files.push(encodePicture(canvas, { type, quality: 0.92 }));
      }
    await Promise.all(files);
  }, 3);
}
