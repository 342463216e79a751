import {
  getDocument,
  OPS,
  type PDFDocumentProxy,
  type PDFPageProxy,
  PDFWorker,
  VerbosityLevel,
  version,
} from "pdfjs-dist";
import workerAddress from "pdfjs-dist/build/pdf.worker.min.mjs?url";

/** Seconds without any progress after which a page never will be drawn, and seconds that one may take in all */
const patience = { still: 15, all: 60 };
/** Counts what the readers do, since a busy computer takes many times as long for a good file. */
let progress = 0;

/** After this the file can't be read any further. */
export class TooSlow extends Error {
  override message = "This PDF takes too long to read.";
}

export interface OpenPdf {
  readonly document: PDFDocumentProxy;
  /** Fails when the work hangs; the file can't be read any further then. */
  inTime<Result>(work: Promise<Result>): Promise<Result>;
  close(): void;
}

/** Opens the file in a process of its own, which takes the bytes away and ends with it. Fails with a sentence for the user. */
export async function openPdf(file: ArrayBuffer): Promise<OpenPdf> {
  const port = new Worker(workerAddress, { type: "module" });
  port.addEventListener("message", () => progress++);
  const worker = PDFWorker.create({ port, verbosity: VerbosityLevel.ERRORS });
  const folder = (name: string) => new URL(`/pdf-reader/${name}/`, location.href).href;
  const task = getDocument({
    data: file,
    worker,
    verbosity: VerbosityLevel.ERRORS,
    // Letters come as outlines: nothing of a file gets into the fonts of the page.
    disableFontFace: true,
    fontExtraProperties: true,
    useSystemFonts: false,
    useWorkerFetch: true,
    // The browser decodes photos ten times as fast. The reader mistrusts all browsers of this family for old faults.
    isImageDecoderSupported: true,
    cMapUrl: folder("cmaps"),
    standardFontDataUrl: folder("standard_fonts"),
    wasmUrl: folder("wasm"),
    iccUrl: folder("iccs"),
  });
  const close = () => {
    void task.destroy().catch(() => undefined);
    worker.destroy();
    port.terminate();
  };
  try {
    return { document: await inTime(task.promise), inTime, close };
  } catch (error) {
    close();
    if (error instanceof TooSlow) throw error;
    throw new Error(
      (error as Error).name === "PasswordException"
        ? "This PDF is password-protected. Remove the password, then import it again."
        : "This file couldn't be read as a PDF.",
    );
  }
}

/** A window that is not seen draws nothing, and its time doesn't count. */
async function inTime<Result>(work: Promise<Result>): Promise<Result> {
  let timer = 0;
  const late = new Promise<never>((_, reject) => {
    let [still, all, seen] = [0, 0, progress];
    timer = window.setInterval(() => {
      if (document.hidden) return;
      still = progress === seen ? still + 1 : 0;
      seen = progress;
      if (still >= patience.still || ++all >= patience.all) reject(new TooSlow());
    }, 1000);
  });
  try {
    return await Promise.race([work, late]);
  } finally {
    clearInterval(timer);
  }
}

/** What a page paints, in the order of its file: operators of `OPS` and their operands */
export interface PageOperators {
  readonly fnArray: readonly number[];
  readonly argsArray: readonly (readonly unknown[] | null)[];
}

/** Draws only the operators that `isDrawn` takes, on nothing. `place`: pixels of the canvas from those of the page. */
export async function drawPart(
  page: PDFPageProxy,
  canvas: HTMLCanvasElement,
  place: readonly number[],
  isDrawn: (index: number) => boolean,
): Promise<void> {
  await page.render({
    canvas: null,
    canvasContext: canvas.getContext("2d")!,
    viewport: page.getViewport({ scale: 1 }),
    transform: [...place],
    background: "rgba(0, 0, 0, 0)",
    annotationMode: 0,
    operationsFilter(index) {
      progress++;
      return isDrawn(index);
    },
  }).promise;
}

/**
 * The operators under the numbers that `drawPart` counts them by. The reader keeps them with what it has drawn, since
 * its own list of operators is another, made for other ends.
 */
export async function readOperators(page: PDFPageProxy): Promise<PageOperators> {
  const canvas = document.createElement("canvas");
  canvas.width = canvas.height = 1;
  const { _intentStates: drawn } = page as unknown as {
    _intentStates?: Map<string, { operatorList?: PageOperators }>;
  };
  const operators = (): PageOperators => {
    const list = drawn?.values().next().value?.operatorList;
    if (list) return list;
    throw new Error(`pdfjs-dist ${version} keeps the operators of a page elsewhere than 5.6.205 did.`);
  };
  // Nothing is drawn, but all pictures and fonts are waited for.
  const isAwaited = (index: number) => operators().fnArray[index] === OPS.dependency;
  await drawPart(page, canvas, [1, 0, 0, 1, 0, 0], isAwaited);
  return operators();
}
