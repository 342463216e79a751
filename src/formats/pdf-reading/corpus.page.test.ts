/*
 * Measures how closely imported PDFs match a reference, over a folder of sample files. For each
 * chosen file the first page is drawn by two other renderers, then read into a design and rendered
 * from there. A file counts towards the result when the two renderers agree with each other; the
 * import is then right, wrong or refused. The closing ratio decides the test, and the log tells
 * about single files.
 */
import { expect, test } from "vitest";
import { commands } from "vitest/browser";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { createCanvas } from "../../render/canvas.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { drawPart, openPdf } from "./pdf-document.ts";
import { readPdf } from "./read-pdf.ts";

declare module "vitest/browser" {
  interface BrowserCommands {
    /**
     * Runs outside the page and answers with a PNG in base64, or null when there is no picture.
     */
    drawnByPoppler(path: string): Promise<string | null>;
  }
}

/**
 * Entries are functions that load a file's address on demand. Names with "#" are left out, since
 * in an address that sign begins a fragment.
 */
const files = import.meta.glob<string>(["../../../../shared/corpora/pdf/*.pdf", "!**/*#*"], {
  query: "?url",
  import: "default",
});
const { VITE_CORPUS, VITE_ONLY = "", VITE_EVERY = "1" } = import.meta.env;

/**
 * Real files beside what another program makes of them: VITE_CORPUS=pdf npm test -- src/formats/pdf-reading/corpus
 * VITE_ONLY takes names that hold a word, VITE_EVERY=5 each fifth file.
 */
test.skipIf(VITE_CORPUS !== "pdf")(
  "first pages open as they look",
  async () => {
    const tally = { right: 0, wrong: 0, refused: 0, unjudged: 0 };
    // Counting starts after the name filter: with a step of 5, the matches at index 0, 5, 10 and
    // so on are taken.
    const chosen = Object.entries(files)
      .filter(([path]) => path.split("/").at(-1)!.includes(VITE_ONLY))
      .filter((_file, index) => index % Number(VITE_EVERY) === 0);
    for (const [path, address] of chosen) {
      const name = path.split("/").at(-1)!;
      const file = await (await fetch(await address())).blob();
      const theirs = await byPoppler(name);
      const reader = theirs && (await byReader(file).catch(() => null));
      // Where the two renderers differ in more than 2 % of pixels there is no firm reference, so
      // the file can't count against the import.
      const isJudged = !!theirs && !!reader && differing(reader, theirs) <= 0.02;
      const started = performance.now();
      try {
        const { doc, warnings } = await readPdf(name, file, 1);
        // Taken before any comparing, so the time covers the reading alone.
        const taken = Math.round(performance.now() - started);
        if (!isJudged) {
          tally.unjudged++;
          continue;
        }
        const [board] = doc.artboards;
        const ours = await renderArtboard(doc, board, new ImageCache(), {});
        const share = differing(ours, theirs);
        const kinds = [...new Set(board.layers.map(({ kind }) => kind))].join(" ");
        if (share > 0.02) {
          tally.wrong++;
          console.log(`${name} ${(100 * share).toFixed(1)} % ${taken} ms ${kinds} ${warnings.join(" ")}`);
        } else {
          tally.right++;
          console.log(`right ${name} ${taken} ms ${kinds}`);
        }
      } catch (error) {
        // A failed import weighs on the result just when a reference exists.
        if (isJudged) tally.refused++;
        else tally.unjudged++;
        console.log(`${isJudged ? "REFUSED " : ""}${name} ${(error as Error).message}`);
      }
    }
    console.log(JSON.stringify(tally));
    // Unjudged files stay out of the ratio: 80 right, 15 wrong and 5 refused give exactly 0.8,
    // which still fails. With nothing judged it is 0 / 0, which fails too.
    expect(tally.right / (tally.right + tally.wrong + tally.refused)).toBeGreaterThan(0.8);
  },
  3_600_000,
);

async function byPoppler(name: string): Promise<ImageBitmap | null> {
  const picture = await commands.drawnByPoppler(`pdf/${name}`);
  return picture ? createImageBitmap(await (await fetch(`data:image/png;base64,${picture}`)).blob()) : null;
}

async function byReader(file: Blob): Promise<HTMLCanvasElement> {
  const { document, inTime, close } = await openPdf(await file.arrayBuffer());
  try {
    const page = await inTime(document.getPage(1));
    const { width, height } = page.getViewport({ scale: 1 });
    const canvas = createCanvas(Math.round(width), Math.round(height));
    await inTime(drawPart(page, canvas, [1, 0, 0, 1, 0, 0], () => true));
    return canvas;
  } finally {
    // The document is closed even when drawing fails or runs out of time.
    close();
  }
}

/** The share of pixels that differ clearly, both reduced to a quarter and laid on white */
function differing(one: HTMLCanvasElement, other: CanvasImageSource): number {
  const width = Math.max(1, Math.round(one.width / 4));
  const height = Math.max(1, Math.round(one.height / 4));
  // Both pictures are squeezed to the size derived from the first, so they compare pixel by pixel
  // even if their own sizes differ.
  const read = (picture: CanvasImageSource) => {
    const context = createCanvas(width, height).getContext("2d", { willReadFrequently: true })!;
    context.fillStyle = "#ffffff";
    context.fillRect(0, 0, width, height);
    context.imageSmoothingQuality = "high";
    context.drawImage(picture, 0, 0, width, height);
    return context.getImageData(0, 0, width, height).data;
  };
  const [a, b] = [read(one), read(other)];
  // A pixel counts once, however many of its channels are off by more than 40; alpha is skipped
  // because the white ground makes it opaque.
  let off = 0;
  for (let at = 0; at < a.length; at += 4)
    if ([0, 1, 2].some((channel) => Math.abs(a[at + channel] - b[at + channel]) > 40)) off++;
  return off / (a.length / 4);
}
