import {
  always,
  colour,
  flag,
  list,
  needing,
  number,
  oneOf,
  readFields,
  record,
  recordOf,
  text,
  tuple,
  whole,
} from "../../base/field.ts";
import { newID } from "../../base/id.ts";
import { plainCarousel, plainGuides } from "../document.ts";
import { longestPageSide } from "../page-side.ts";
import { layer } from "./layer-fields.ts";

const side = number(1, longestPageSide);
const paint = {
  background: colour("#ffffff"),
  backgroundAlt: colour("#ffffff"),
  gradient: flag(false),
  gradientType: oneOf(["linear", "radial"], "linear"),
  gradientAngle: number(-36_000, 36_000, 145),
};

const print = needing(
  ["kind"],
  record({
    kind: oneOf(["cover-wrap", "page", "ebook"]),
    unit: oneOf(["in", "mm"], "in"),
    dpi: number(1, 10_000, 300),
    trimW: number(0, 100_000, 6),
    trimH: number(0, 100_000, 9),
    bleed: number(0, 10_000, 0),
    binding: oneOf(["paperback", "hardcover"]),
    pages: whole(0, 100_000),
    paper: oneOf(["cream", "white", "colour"]),
    printer: oneOf(["kdp", "ingram"]),
    spine: number(0, 1000),
    cropMarks: flag(),
  }),
);

const artboard = record({
  id: (value: unknown) => (typeof value === "string" && value ? value : newID()),
  name: text("Artboard"),
  x: number(-1e7, 1e7),
  y: number(-1e7, 1e7),
  width: side,
  height: side,
  ...paint,
  layers: always([], list(layer)),
  transparent: flag(),
  print,
  layoutGrid: record({
    columns: whole(0, 200, 0),
    rows: whole(0, 200, 0),
    gutter: number(0, longestPageSide, 0),
    margin: number(0, longestPageSide, 0),
    show: flag(false),
  }),
  perspective: record({
    show: flag(false),
    mode: oneOf(["one", "two"], "two"),
    horizon: number(-1e7, 1e7, 0),
    vp1: number(-1e7, 1e7, 0),
    vp2: number(-1e7, 1e7, 0),
    ground: number(-1e7, 1e7, 0),
  }),
});

const origin = needing(
  ["id", "provider"],
  record({ id: text(), provider: oneOf(["pexels", "commons"]), name: text(), photographer: text() }),
);
const asset = needing(
  ["src"],
  record({ id: text(), src: text(), metadata: record({ name: text(), origins: list(origin) }) }),
);
const book = record({
  title: text(),
  author: text(),
  series: text(),
  genre: text(),
  pages: number(0, 1e6),
  rating: number(0, 5),
  quote: text(),
  release: text(),
  cover: text(),
});
const lines = list(number(-1e7, 1e7), 10_000, []);
const fraction = number(0, 1);

const design = {
  activeArtboardID: text(),
  artboards: list(artboard),
  assets: recordOf(asset, {}),
  carousel: record(
    {
      enabled: flag(false),
      continuity: flag(false),
      pageNumbers: flag(false),
      sharedBackground: flag(false),
    },
    plainCarousel,
  ),
  guides: record({ safeArea: flag(false), rulers: flag(false) }, plainGuides),
  books: recordOf(book),
  rulerGuides: record({ x: lines, y: lines }),
  textStyles: list(needing(["id", "name"], record({ id: text(), name: text(), color: colour() }))),
  symbols: list(needing(["id"], record({ id: text(), name: text("Symbol") }))),
  exportAssets: list(
    needing(["layerID", "boardID"], record({ layerID: text(), boardID: text(), name: text("") })),
  ),
  colorSwatches: list(
    needing(
      ["id", "color"],
      record({
        id: text(),
        name: text(""),
        color: colour(),
        global: flag(),
        spot: needing(["cmyk"], record({ cmyk: tuple(fraction, fraction, fraction, fraction) })),
      }),
    ),
  ),
  printProfile: text(),
};

/** What lies at the top repeats the active artboard; in older designs it is all there is, or the newest state. */
const older = { ...design, ...paint, layers: list(layer) };

/**
 * The same design with every field that drawing relies on sound: wrong types get their default, and numbers far
 * out the nearest value that can be drawn in time. Fields of later versions stay.
 */
export function soundDesign(document: Readonly<Record<string, unknown>>): Readonly<Record<string, unknown>> {
  return readFields(document, document.engine === 3 ? design : older);
}
