/*
 * Turns a PDF into a design in two passes. The first goes from page to page, replays the reader's
 * operators into parts and stores the pictures among them. The second lays these parts out as
 * layers, counts them against the limits of a project and stops at the page that no longer fits. A
 * page with too many parts is drawn once more as a whole picture, so the PDF stays open until both
 * passes are done. One set of warnings goes through both, and the user gets them in the order they
 * were added.
 */
import type { PDFPageProxy } from "pdfjs-dist";
import { fileExtension, titleFromFileName } from "../../base/file-names.ts";
import { type ArtboardDraft, designFromArtboards } from "../../design/document.ts";
import { fitGroupsToChildren } from "../../design/layer-tree.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import type { Asset } from "../../design/records/index.ts";
import { contentBounds } from "../../render/artboard/ready-renders.ts";
import { createCanvas, cutOut } from "../../render/canvas.ts";
import type { ImportResult } from "../import-result.ts";
import type { Matrix } from "../shared/affine.ts";
import { endRun, isBeyondFiles, isTooMany, type LayerList, sourcesOf } from "../shared/layer-list.ts";
import { printedSize } from "../shared/printed-size.ts";
import { projectLimits } from "../vemble/checks.ts";
import { layParts, type StoredPicture } from "./lay-parts.ts";
import type { Drawn, Part, Picture } from "./parts.ts";
import {
  drawPart,
  type OpenPdf,
  openPdf,
  type PageOperators,
  readOperators,
  TooSlow,
} from "./pdf-document.ts";
import { isPainting, PageReplay } from "./replay-page.ts";
import { findFonts } from "./studio-fonts.ts";
import { createPictureTaker, type PictureTaker } from "./take-pictures.ts";

const mostPages = 200;
/** A point of the file is a pixel of the page. */
const pointsPerInch = 72;

/** Each page of a PDF, or of an Illustrator file that holds one, as an artboard of layers */
export async function readPdf(name: string, file: Blob, most = mostPages): Promise<ImportResult> {
  const isIllustrator = fileExtension(name) === "ai";
  // The mark may stand a little behind the start of the file. Looking for it first gives a clear
  // sentence without starting the reader.
  if (!(await file.slice(0, 1024).text()).includes("%PDF"))
    throw new Error(
      isIllustrator
        ? "This .ai file was saved without PDF compatibility. In Illustrator, choose File › Save As, tick “Create PDF Compatible File”, and import it again."
        : "This file isn't a readable PDF.",
    );
  // Stands outside the `try`, since `openPdf` closes what it has begun when it fails.
  const pdf = await openPdf(await file.arrayBuffer());
  const taker = createPictureTaker(file);
  // A set, so that what several pages warn of is told once
  const warnings = new Set<string>();
  const pages: ReadPage[] = [];
  try {
    const count = Math.min(pdf.document.numPages, most);
    if (pdf.document.numPages > most) warnings.add(onlyFirst(most));
    const unread: number[] = [];
    for (let number = 1; number <= count; number++) {
      try {
        pages.push(await readPage(pdf, taker, number, warnings));
      } catch (error) {
        console.warn(`Page ${number} of the PDF`, error);
        // A damaged page is only skipped while there is hope for another. With three pages,
        // failures on 1 and 2 are noted and 3 is still tried; if that fails too, nothing was read
        // and the import ends with an error.
        if (!pages.length && (error instanceof TooSlow || number === count))
          throw error instanceof TooSlow
            ? error
            : new Error("This PDF is damaged: nothing of it can be read.");
        unread.push(number);
        // The reader hangs after this, so the pages read so far are all there will be.
        if (error instanceof TooSlow) break;
      }
    }
    if (unread.length) warnings.add(`This PDF is damaged: page ${unread.join(", ")} couldn't be read.`);
    const title = titleFromFileName(name);
    const { boards, assets } = await layPages(pages, warnings, (page) => asPicture(pdf, taker, page));
    const many = boards.length === 1 ? "" : "s";
    // Added after the pages are laid, because only then is it known how many of them fitted.
    warnings.add(
      `Imported ${boards.length} ${isIllustrator ? "artboard" : "page"}${many} as editable vectors.`,
    );
    // Numbers count artboards, so they have no gaps: where page 2 couldn't be read, page 3 of
    // "Tides" becomes "Tides 2".
    const named = boards.map((board, index) => ({
      ...board,
      name: pages.length > 1 ? `${title} ${index + 1}` : title,
    }));
    return {
      doc: normalizeDesign({ ...designFromArtboards(named), assets }),
      title,
      warnings: [...warnings],
      persona: "design",
      fromVemble: false,
    };
  } finally {
    pdf.close();
  }
}

const onlyFirst = (count: number): string =>
  `Only the first ${count === 1 ? "page was" : `${count} pages were`} imported.`;

type Content = Pick<ReadPage, "parts" | "pictures">;

/** The pages as far as one design can hold them; `flatten` gives what to show of one that has too many parts. */
async function layPages(
  pages: readonly ReadPage[],
  warnings: Set<string>,
  flatten: (page: ReadPage) => Promise<Content>,
) {
  // Looked up once for all pages, before the first is laid
  const fonts = await findFonts(pages.map(({ parts }) => parts));
  const missing = new Set<string>();
  const lay = ({ width, height }: ReadPage, { parts, pictures }: Content) => {
    // Each attempt has warnings of its own. They reach the user only if its page is kept, so those
    // of a layout that was given up for a picture are dropped with it.
    const told = new Set<string>();
    const joins = isTooMany(countOf(parts), told);
    const list: LayerList = { drawing: { width, height }, layers: [], assets: {}, warnings: told, joins };
    layParts(list, parts, null, { fonts, pictures, missing });
    endRun(list);
    return list;
  };
  const boards: ArtboardDraft[] = [];
  const assets: Record<string, Asset> = {};
  // A source that several pages share counts once towards the limit of embedded assets, while
  // layers are simply added up.
  let sources: ReadonlySet<string> = new Set();
  let count = 0;
  for (const page of pages) {
    let laid = lay(page, page);
    if (isBeyondFiles(laid)) {
      laid = lay(page, await flatten(page));
      laid.warnings.add("A page with too many parts for layers came as a picture.");
    }
    sources = new Set([...sources, ...sourcesOf(laid)]);
    count += laid.layers.length;
    // The page at hand is already counted but not yet among the boards, so `boards.length` is the
    // number of pages that fitted. Nothing has to be undone, as the loop ends here and the page's
    // assets were not merged.
    if (count > projectLimits.totalLayers || sources.size > projectLimits.embeddedAssets) {
      warnings.add(onlyFirst(boards.length));
      break;
    }
    for (const warning of laid.warnings) warnings.add(warning);
    Object.assign(assets, laid.assets);
    const { width, height } = page;
    // An artboard has whole pixels, at least one each way: 595.28 × 841.89 points become 595 ×
    // 842. The printed size is worked out from the exact measures.
    boards.push({
      name: "Page",
      width: Math.max(1, Math.round(width)),
      height: Math.max(1, Math.round(height)),
      background: "#ffffff",
      print: printedSize({ width, height }, pointsPerInch),
      layers: fitGroupsToChildren(laid.layers),
    });
  }
  if (missing.size) warnings.add(missingFonts([...missing]));
  return { boards, assets };
}

/**
 * A group counts as one besides all that is in it: a group of two shapes makes 3.
 */
const countOf = (parts: readonly Part[]): number =>
  parts.reduce((sum, part) => sum + 1 + (part.kind === "group" ? countOf(part.children) : 0), 0);

/**
 * Needs at least one family. Three are told as “A”, “B” and “C”.
 */
function missingFonts(families: readonly string[]): string {
  const names = families.map((family) => `“${family}”`);
  const list = names.length > 1 ? `${names.slice(0, -1).join(", ")} and ${names.at(-1)}` : names[0];
  const verb = names.length > 1 ? "aren't" : "isn't";
  return `${list} ${verb} on this computer: that text came as shapes, so it looks the same.`;
}

interface ReadPage {
  readonly number: number;
  readonly width: number;
  readonly height: number;
  readonly parts: readonly Part[];
  /**
   * Found by the very objects in `parts`, so a copy of a part would lose its picture. Null where a
   * drawn part turned out to show nothing.
   */
  readonly pictures: ReadonlyMap<Part, StoredPicture | null>;
}

async function readPage(
  { document, inTime }: OpenPdf,
  taker: PictureTaker,
  number: number,
  warnings: Set<string>,
): Promise<ReadPage> {
  const page = await inTime(document.getPage(number));
  const { width, height, transform } = page.getViewport({ scale: 1 });
  // Has to come before the replay: it waits for the page's pictures and fonts, which `find` then
  // looks up without waiting.
  const operators = await inTime(readOperators(page));
  const groups = await document.getOptionalContentConfig();
  const find = (name: string): unknown => {
    // Names with "g_" belong to the whole document, others to the page unless it doesn't have
    // them. `has` is asked first because `get` throws for an object that hasn't arrived.
    const shelf = name.startsWith("g_") || !page.objs.has(name) ? page.commonObjs : page.objs;
    return shelf.has(name) ? shelf.get(name) : null;
  };
  const contentGroup = (properties: unknown) => {
    const { id } = (properties ?? {}) as { id?: string };
    const group = id ? (groups.getGroup(id) as { name?: string } | null) : null;
    const hidden = !groups.isVisible(properties);
    // Null for content that shows and belongs to no known group, which needs no layer of its own.
    // Hidden content without a name still gets one, called "Layer".
    return group || hidden ? { name: group?.name || "Layer", hidden } : null;
  };
  const around = { page: { x: 0, y: 0, w: width, h: height }, find, contentGroup, warnings };
  const replay = new PageReplay(around, transform as unknown as Matrix);
  replay.run(operators);
  const painted = { operators, masks: replay.maskOperators };
  const taken = new Map<Part, StoredPicture | null>();
  // One after the other, so that only one large canvas is being filled at a time: 16 million
  // pixels take 64 MB.
  for (const part of picturesIn(replay.parts)) {
    const picture =
      part.kind === "picture"
        ? taker.takeOwn(part)
        : inTime(drawPicture(page, painted, part, { width, height }, taker));
    taken.set(part, await picture);
  }
  // Lets go of the page's objects, so it has to wait until the pictures are taken from them.
  page.cleanup();
  return { number, width, height, parts: replay.parts, pictures: taken };
}

/** All that the page shows, as the reader draws it */
async function asPicture(
  { document, inTime }: OpenPdf,
  taker: PictureTaker,
  { number, width, height }: ReadPage,
): Promise<Content> {
  const page = await inTime(document.getPage(number));
  const bounds = { x: 0, y: 0, w: width, h: height };
  const whole: Drawn = {
    kind: "drawn",
    bounds,
    first: 0,
    last: Infinity,
    opacity: 1,
    blend: "normal",
    clip: null,
  };
  // Left empty because nobody asks: the range from 0 to Infinity already takes in every operator.
  const all = { operators: { fnArray: [], argsArray: [] }, masks: new Set<number>() };
  const picture = await inTime(drawPicture(page, all, whole, { width, height }, taker));
  page.cleanup();
  return { parts: [whole], pictures: new Map([[whole, picture]]) };
}

/**
 * In the order of the page, groups opened up. These are the parts themselves, fit to be keys of
 * the map of pictures.
 */
function picturesIn(parts: readonly Part[]): (Picture | Drawn)[] {
  return parts.flatMap((part) => {
    if (part.kind === "group") return picturesIn(part.children);
    return part.kind === "picture" || part.kind === "drawn" ? [part] : [];
  });
}

/** For one point of the page: 300 to the inch */
const sharpness = 300 / pointsPerInch;
const mostPixels = 16_000_000;

/** What only the reader can draw, cut to what shows of it */
async function drawPicture(
  page: PDFPageProxy,
  { operators, masks }: { readonly operators: PageOperators; readonly masks: ReadonlySet<number> },
  { bounds, first, last }: Drawn,
  size: { readonly width: number; readonly height: number },
  taker: PictureTaker,
): Promise<StoredPicture | null> {
  const x = Math.max(0, Math.floor(bounds.x - 1));
  const y = Math.max(0, Math.floor(bounds.y - 1));
  // One point is added on each side for soft edges, but not beyond the page. A part that lies
  // wholly outside gets a width or height of zero or less.
  const w = Math.min(size.width, bounds.x + bounds.w + 1) - x;
  const h = Math.min(size.height, bounds.y + bounds.h + 1) - y;
  if (w <= 0 || h <= 0) return null;
  // The smallest of three limits. A page of 2000 × 2000 points gets √(16,000,000 / 4,000,000) = 2
  // pixels to the point instead of 4.17, and a strip of 8000 × 100 also gets 2, from 16,000 /
  // 8000.
  const scale = Math.min(sharpness, Math.sqrt(mostPixels / (w * h)), 16_000 / Math.max(w, h));
  const canvas = createCanvas(Math.ceil(w * scale), Math.ceil(h * scale));
  // Operators that paint nothing run even outside the range, since they set the place, colour and
  // clip that the part is painted with. Those of masks run too, or the part would show uncut.
  const isDrawn = (index: number) =>
    (index >= first && index <= last) || masks.has(index) || !isPainting(operators, index);
  await drawPart(page, canvas, [scale, 0, 0, scale, -x * scale, -y * scale], isDrawn);
  const seen = contentBounds(canvas, 0);
  if (!seen) return null;
  // From pixels of the canvas back to points of the page: with x = 10 and a scale of 4, content
  // that begins at pixel 8 lies at 10 + 8 / 4 = 12.
  const box = { x: x + seen.x / scale, y: y + seen.y / scale, w: seen.w / scale, h: seen.h / scale };
  return { ...(await taker.takeDrawn(cutOut(canvas, seen))), box };
}
