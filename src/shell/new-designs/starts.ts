/*
 * Lists what a user can start from: quick starts, logo sizes and print formats. Each entry joins
 * the words and the drawing of a tile with what a click on it leads to. Small factories build most
 * actions as functions, so nothing is opened while the lists are made, which happens once as the
 * module loads. Whoever runs an action must first check for the string "magazines", the one value
 * that can't be called.
 */
import { isDesktopHost } from "../../bridge/desktop.ts";
import type { PersonaID } from "../../canvas/editor/personas.ts";
import type { SizeSpec } from "../../design/records/index.ts";
import { canvasPresetById, makeSizeSpec } from "../../design/sizes/canvas-presets.ts";
import { sheetOfPaper } from "../../design/sizes/print-geometry.ts";
import { blankTemplate } from "../../design/templates/template-catalog.ts";
import { openShellDialog } from "../shell.ts";
import { openApp } from "../tabs/app-tabs.ts";
import { newFromSizeSpec, newFromTemplate, newLogoDesign } from "../tabs/new-designs.ts";
import { openFromDialog } from "../tabs/open.ts";
import type { DoodleKind, PageDrawing } from "./doodle-icon.tsx";

/**
 * StartTiles takes `label` as the React key, so it has to be unique within a list.
 */
export interface Start {
  readonly label: string;
  readonly note: string;
  /**
   * A string is drawn by DoodleIcon; a record is spread into the props of PageDoodle.
   */
  readonly doodle: DoodleKind | PageDrawing;
  /** What one may make of it: the name of a file in vemble-art/starts */
  readonly picture?: string;
  /** Runs when the dialog has closed; "magazines" shows their templates instead. */
  readonly action: (() => void) | "magazines";
}

/**
 * The preset is looked up at the click, not when the list is built. `void` drops the promise,
 * since an action returns nothing that a caller could wait for.
 */
const preset = (id: string) => () => void newFromTemplate(blankTemplate, canvasPresetById(id));
/**
 * The spec is made once along with the list, so every click hands over the same object.
 */
const sized = (spec: SizeSpec, persona: PersonaID) => () => void newFromSizeSpec(spec, persona);

const film: Start = {
  label: "Video",
  note: "Opens Vemble's Kivo",
  doodle: "video",
  picture: "video",
  action: () => void openApp("kivo"),
};

/**
 * Nine entries, or ten on a desktop host, which fills two rows of five in the `quick` layout. The
 * notes are plain text and don't follow the sizes: whoever changes 3000 × 2000 in a `makeSizeSpec`
 * call has to change the note as well.
 */
export const quickStarts: readonly Start[] = [
  {
    label: "Social post",
    note: "1080 × 1350",
    doodle: "post",
    picture: "post",
    action: preset("instagram-portrait"),
  },
  {
    label: "Story or Kivo",
    note: "1080 × 1920",
    doodle: "story",
    picture: "story",
    action: preset("plimsa-kivo"),
  },
  {
    label: "Carousel",
    note: "5 slides that flow",
    doodle: "carousel",
    picture: "carousel",
    action: preset("instagram-carousel-portrait"),
  },
  {
    label: "Logo",
    note: "2000 × 2000 · transparent",
    doodle: "logo",
    picture: "logo",
    action: () => void newLogoDesign("Logo", 2000, 2000),
  },
  {
    label: "Book cover",
    note: "eBook · 1600 × 2560",
    doodle: "cover",
    picture: "cover",
    action: preset("ebook-cover"),
  },
  {
    label: "Edit a photo",
    note: "Opens at full size",
    doodle: "photo",
    picture: "photo",
    action: () => void openFromDialog("images"),
  },
  {
    label: "Paint",
    note: "3000 × 2000",
    doodle: "paint",
    picture: "paint",
    action: sized(makeSizeSpec("Painting", 3000, 2000, 1, "#fffdf8"), "paint"),
  },
  {
    label: "Pages",
    note: "US Letter · 4 pages",
    doodle: "layout",
    picture: "pages",
    action: sized(
      { ...makeSizeSpec("Pages", 2550, 3300, 4), columns: 4, gap: 120, print: sheetOfPaper(2550, 3300) },
      "layout",
    ),
  },
  {
    label: "Magazine",
    note: "9-page issues · 6 styles",
    doodle: "magazine",
    picture: "magazine",
    action: "magazines",
  },
  // Films lie in the host's care.
  ...(isDesktopHost() ? [film] : []),
];

/**
 * The note is made from the size, but the ratio in `doodle` is given by hand and has to fit it:
 * 3000 × 1000 goes with a ratio of 3.
 */
const logo = (label: string, width: number, height: number, doodle: PageDrawing): Start => ({
  label,
  note: `${width} × ${height}`,
  doodle,
  action: () => void newLogoDesign(label, width, height),
});

/**
 * Six entries divide by three, so StartTiles, unless `quick`, sets them in threes. A seventh would
 * change the layout of the whole list.
 */
export const logoSizes: readonly Start[] = [
  logo("Logo mark", 2000, 2000, { ratio: 1, motif: "shapes" }),
  logo("Wordmark", 3000, 1000, { ratio: 3, motif: "letters" }),
  logo("App or channel icon", 1024, 1024, { ratio: 1, motif: "triangle", round: 11 }),
  logo("Badge or sticker", 1500, 1500, { ratio: 1, motif: "seal", round: 26 }),
  logo("Banner lockup", 2400, 800, { ratio: 3, motif: "lockup" }),
  logo("Favicon", 512, 512, { ratio: 1, motif: "triangle", round: 4, size: 22 }),
];

/**
 * Here the ratio is worked out, 2480 / 3508 ≈ 0.71 for A4, and the note is given by hand. Sizes
 * are in pixels at 300 to the inch, as the notes say: the bookmark's 600 × 1800 are 2 × 6 inches.
 * `sheetOfPaper` gets the same two numbers, so the print sheet belongs to the size of the page.
 */
const page = (
  label: string,
  note: string,
  width: number,
  height: number,
  motif: PageDrawing["motif"],
): Start => ({
  label,
  note,
  doodle: { ratio: width / height, motif },
  action: sized({ ...makeSizeSpec(label, width, height), print: sheetOfPaper(width, height) }, "layout"),
});

export const printStarts: readonly Start[] = [
  { label: "Magazine", note: "9-page issues · 6 styles", doodle: "magazine", action: "magazines" },
  {
    label: "Print setup…",
    note: "Trim, bleed, margins",
    doodle: "print",
    action: () => openShellDialog("print"),
  },
  page("A4 page", "300 ppi · 2480 × 3508", 2480, 3508, "text"),
  page("US Letter", "300 ppi · 2550 × 3300", 2550, 3300, "columns"),
  page("Bookmark", "2 × 6 in · 300 ppi", 600, 1800, "tassel"),
  page("Postcard", "6 × 4 in · 300 ppi", 1800, 1200, "stamp"),
  {
    label: "Audiobook cover",
    note: "3000 × 3000",
    doodle: { ratio: 1, motif: "headphones" },
    action: preset("audiobook-cover"),
  },
];
