import { getDocument, PDFWorker } from "pdfjs-dist";
import readerAddress from "pdfjs-dist/build/pdf.worker.min.mjs?url";
import { type Figure, medianTime } from "../../tests/bench/figure.ts";
import { longestTask } from "../../tests/bench/longest-task.ts";
import type { Design } from "../design/records/index.ts";
import { layerPictureSource } from "../render/artboard/layer-picture.ts";
import { renderArtboard } from "../render/artboard/render-artboard.ts";
import { createCanvas, pictureSize } from "../render/canvas.ts";
import { ImageCache } from "../render/image-cache.ts";
import { pictures } from "../store/pictures.ts";
import { readDesignFile } from "./design-files.ts";
import { type Primitive, plainLook } from "./page-drawing/primitives.ts";
import { isCopyableJpeg } from "./pdf/copyable-jpeg.ts";
import { dotsPerInch, pdfSheet } from "./pdf/pdf-sheet.ts";
import { printPdf } from "./pdf/print-pdf.ts";
import { createVectorPdf } from "./pdf/write-vector-pdf.ts";
import { drawPart } from "./pdf-reading/pdf-document.ts";
import { readPdf } from "./pdf-reading/read-pdf.ts";
import { readSvg } from "./svg/read-svg.ts";

const sourcesIn = (design: Design) =>
  design.artboards
    .flatMap(({ layers }) => layers.map((layer) => layerPictureSource(layer, design)))
    .filter((source) => source !== undefined);

const size = { width: 1000, height: 1000 };

/** A map of 11 MB */
function map(): Blob {
  const paths = Array.from({ length: 50_000 }, (_, place) => {
    const [x, y] = [(place * 37) % 990, (place * 91) % 990];
    const curves = Array.from(
      { length: 6 },
      (_each, step) => `c${step}.25 1.5 3.125 ${step}.75 4.5 ${step % 3}`,
    );
    return `<path d="M${x}.5 ${y}.25${curves.join("")}z" fill="#${((place >> 3) % 4096).toString(16).padStart(3, "0")}" stroke="#223344" stroke-width="0.5"/>`;
  });
  return new Blob([
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1000 1000">${paths.join("\n")}</svg>`,
  ]);
}

async function pageOfPaths(): Promise<readonly Primitive[]> {
  const canvas = createCanvas(4000, 3000);
  const context = canvas.getContext("2d")!;
  for (let spot = 0; spot < 60_000; spot++) {
    context.fillStyle = `hsl(${spot * 7} 50% ${30 + (spot % 40)}%)`;
    context.fillRect((spot * 131) % 4000, (spot * 97) % 3000, 9, 9);
  }
  const file = await new Promise<Blob>((resolve) =>
    canvas.toBlob((blob) => resolve(blob!), "image/jpeg", 0.97),
  );
  if (!isCopyableJpeg(new Uint8Array(await file.arrayBuffer()))) throw new Error("Not a plain JPEG");
  const paths = Array.from({ length: 5000 }, (_, place): Primitive => {
    const [x, y] = [place % 100, place / 100];
    return {
      ...plainLook,
      kind: "path",
      rule: "nonzero",
      fine: false,
      fill: { kind: "color", color: "#336699", alpha: 1 },
      path: [
        { op: "M", x, y },
        { op: "C", x1: x + 1, y1: y, x2: x + 9, y2: y + 5, x: x + 9, y: y + 9 },
        { op: "L", x, y: y + 9 },
        { op: "Z" },
      ],
    };
  });
  return [
    {
      ...{ ...plainLook, kind: "picture", matrix: [1000, 0, 0, 750, 0, 0] },
      ...{ size: { w: 4000, h: 3000 }, picture: canvas, file },
    },
    ...paths,
  ];
}

async function written(primitives: readonly Primitive[]): Promise<Blob> {
  const pdf = createVectorPdf();
  const board = { ...size, name: "Page" } as Parameters<typeof pdf.addPage>[0];
  await pdf.addPage(board, pdfSheet(board, false), primitives);
  return pdf.finish("Page");
}

const images = new ImageCache();
const press = { profile: "coated", standard: "x1a", marks: true, bleed: true, boards: "all" } as const;

async function printWrap(): Promise<Design> {
  const name = "Saltmoth print wrap.vemble";
  return (await readDesignFile(name, await (await fetch(`/examples/${name}`)).blob())).doc;
}

/** The whole page as one picture in a PDF, as fine as the flattened one */
async function pictureOf(design: Design): Promise<Blob> {
  const [artboard] = design.artboards;
  const { width, height } = artboard!;
  const scale = Math.max(1, 300 / dotsPerInch(artboard!));
  const picture = await renderArtboard(design, artboard!, images, { scale });
  const pdf = createVectorPdf();
  const matrix = [width, 0, 0, height, 0, 0] as const;
  await pdf.addPage(artboard!, pdfSheet(artboard!, true), [
    { ...plainLook, kind: "picture", matrix, size: pictureSize(picture), picture },
  ]);
  return pdf.finish("Wrap");
}

let page: Promise<readonly Primitive[]> | undefined;
const primitives = () => (page ??= pageOfPaths());

const figures: readonly Figure[] = [
  {
    name: "drawing of 50,000 paths read",
    limit: 1500,
    measure: async () => {
      const file = map();
      return medianTime(() => readSvg("map.svg", file), 1);
    },
  },
  {
    name: "longest task while it is read",
    limit: 50,
    async measure() {
      const file = map();
      // Making it is a long task of its own.
      await file.slice(0, 1).arrayBuffer();
      return longestTask(() => readSvg("map.svg", file));
    },
  },
  {
    name: "PDF of 5,000 paths and a photo written",
    limit: 57,
    measure: async () => {
      const all = await primitives();
      return medianTime(() => written(all));
    },
  },
  {
    name: "PDF page on the board, against its reader at 144 dpi",
    limit: async () => {
      const file = await written(await primitives());
      return medianTime(async () => {
        // As it comes: `openPdf` lets the browser decode photos, which is much faster.
        const port = new Worker(readerAddress, { type: "module" });
        const task = getDocument({ data: await file.arrayBuffer(), worker: PDFWorker.create({ port }) });
        const first = await (await task.promise).getPage(1);
        await drawPart(first, createCanvas(1500, 1500), [2, 0, 0, 2, 0, 0], () => true);
        await task.destroy();
        port.terminate();
      }, 3);
    },
    measure: async () => {
      const file = await written(await primitives());
      const times: number[] = [];
      // The first one warms up.
      for (let run = 0; run < 4; run++) {
        const start = performance.now();
        const { doc } = await readPdf("page.pdf", file);
        if (run) times.push(performance.now() - start);
        // Its photo becomes a file while the page shows already, and may not slow the next one.
        await Promise.all(sourcesIn(doc).map((source) => pictures.blob(source)));
      }
      return times.sort((a, b) => a - b)[1]!;
    },
  },
  {
    name: "print wrap flattened for the press, against twice its picture as a PDF",
    limit: async () => {
      const design = await printWrap();
      return 2 * (await medianTime(() => pictureOf(design), 3));
    },
    measure: async () => {
      const design = await printWrap();
      return medianTime(async () => {
        const { warnings } = await printPdf(design, images, "Wrap", press);
        if (!warnings[0]!.includes("flattened")) throw new Error("Nothing was flattened");
      }, 3);
    },
  },
];

export default figures;
