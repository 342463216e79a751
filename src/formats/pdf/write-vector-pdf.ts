import { createAllowance, createTurns } from "../../base/queue.ts";
import type { Artboard, Swatch } from "../../design/records/index.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { isSolid } from "../page-drawing/is-solid.ts";
import { lookAt, type PlacedPicture, type Primitive } from "../page-drawing/primitives.ts";
import type { PrintCondition } from "../print-colour/index.ts";
import { isCopyableJpeg } from "./copyable-jpeg.ts";
import { inkSpace, pressColours, screenColours } from "./pdf-colours.ts";
import { createPdfFile, finishPdf, pdfString } from "./pdf-file.ts";
import { addPicture, flatePicture, type PdfPicture } from "./pdf-pictures.ts";
import { cropMarks, type PdfSheet, sheetBoxes } from "./pdf-sheet.ts";
import { type PagePrinter, printPage } from "./vector-pdf.ts";

/** For a file in the inks of a press */
export interface PressOptions {
  readonly condition: PrintCondition;
  /** Those with a spot ink get a plate of their own. */
  readonly swatches: readonly Swatch[];
  /** By the rules of PDF/X-1a, under which nothing may be see-through */
  readonly strict: boolean;
}

/** Pixels that may wait to be compressed; each takes some twelve bytes on its way. */
const waitingPixels = 64_000_000;

/** Writes a PDF page by page, while pictures of earlier pages are still being compressed. */
export function createVectorPdf(press?: PressOptions) {
  const file = createPdfFile(press?.strict ? "1.3" : "1.7");
  const colours = press ? pressColours(file, press.condition, press.swatches) : screenColours;
  const tree = file.reserve();
  const pages: number[] = [];
  const allowance = createAllowance(waitingPixels);
  /** Each picture asks for room when those before it have theirs. */
  const inTurn = createTurns(1);
  const placed = new Map<unknown, number>();
  const unwritten: Promise<unknown>[] = [];
  let registration: number | undefined;

  const later = (work: Promise<unknown>): void => {
    work.catch(() => undefined);
    unwritten.push(work);
  };
  const write = (entries: string, operators: string): number => {
    const id = file.reserve();
    const stream = new Blob([operators]).stream().pipeThrough(new CompressionStream("deflate"));
    const data = new Response(stream).arrayBuffer();
    later(data.then((bytes) => file.stream(`${entries} /Filter /FlateDecode`, new Blob([bytes]), id)));
    return id;
  };
  const place = (primitive: PlacedPicture): number => {
    const key = primitive.file ?? primitive.picture;
    const known = placed.get(key);
    if (known) return known;
    const id = file.reserve();
    placed.set(key, id);
    const { w, h } = primitive.size;
    const encode = () =>
      press
        ? lookAt(primitive, (picture) => flatePicture(picture, press.condition, press.strict))
        : screenPicture(primitive);
    const begun = inTurn(async () => {
      await allowance.room(w * h);
      return { encoding: allowance.hold(w * h, encode()) };
    });
    later(begun.then(({ encoding }) => encoding).then((picture) => addPicture(file, picture, id)));
    return id;
  };
  const printer: PagePrinter = { file, colours, place, write };

  return {
    /** `sheet` without a margin has no crop marks. */
    async addPage(artboard: Artboard, sheet: PdfSheet, primitives: readonly Primitive[]): Promise<void> {
      await inTurn(() => allowance.room(artboard.width * artboard.height));
      const { operators, resources } = printPage(printer, sheet, primitives, artboard);
      const marks = press && sheet.margin ? "/Marks CS 1 SCN" : "0 G";
      if (press && sheet.margin) registration ??= file.add(inkSpace("All", [1, 1, 1, 1]));
      // Colours are mixed as on the board, not as the reader's screen or printer has them.
      const group = press?.strict ? "" : `/Group << /S /Transparency /CS ${colours.space} >> `;
      const content = write("", operators + cropMarks(sheet, marks));
      const inks = registration ? `/Marks ${registration} 0 R` : "";
      pages.push(
        file.add(
          `<< /Type /Page /Parent ${tree} 0 R ${sheetBoxes(sheet)} ${group}/Contents ${content} 0 R ` +
            `/Resources ${withInks(resources, inks)} >>`,
        ),
      );
    },
    async finish(title: string): Promise<Blob> {
      await Promise.all(unwritten);
      return finishPdf(file, { title, pages, tree, ...(press?.strict && strictEntries(press.condition)) });
    },
  };
}

const withInks = (resources: string, inks: string): string => {
  if (!inks) return resources;
  return resources.includes("/ColorSpace <<")
    ? resources.replace("/ColorSpace <<", `/ColorSpace << ${inks}`)
    : resources.replace("<<", `<< /ColorSpace << ${inks} >>`);
};

function strictEntries({ outputCondition, registry, info }: PrintCondition) {
  const about = pdfString(info);
  return {
    catalog:
      `/OutputIntents [<< /Type /OutputIntent /S /GTS_PDFX /OutputConditionIdentifier ${pdfString(outputCondition)} ` +
      `/RegistryName ${pdfString(registry)} /OutputCondition ${about} /Info ${about} >>] `,
    info: "/Trapped /False /GTS_PDFXVersion (PDF/X-1:2001) /GTS_PDFXConformance (PDF/X-1a:2001) ",
  };
}

/** Photos stay the files that they are; others keep every pixel, unless they are as large as photos. */
async function screenPicture(placed: PlacedPicture): Promise<PdfPicture> {
  const { file } = placed;
  const { w: width, h: height } = placed.size;
  if (file?.type === "image/jpeg" && isCopyableJpeg(new Uint8Array(await file.arrayBuffer())))
    return { width, height, data: file, encoding: "jpeg" };
  return lookAt(placed, async (picture) => {
    if (file?.type === "image/png" || !(await isSolid(picture))) return flatePicture(picture);
    const data = await encodePicture(picture, { type: "image/jpeg", quality: 0.94 });
    return { width, height, data, encoding: "jpeg" };
  });
}
