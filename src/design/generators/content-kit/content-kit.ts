import { designFromArtboards } from "../../document.ts";
import { createLayer } from "../../layer-factory.ts";
import { reflowTextLayer } from "../../operations/text-reflow.ts";
import type { Design, Layer } from "../../records/index.ts";
import {
  banner,
  compare,
  header,
  type KitModule,
  KitPage,
  type KitTexts,
  logo,
  pictureSquare,
  premium,
  quoteSquare,
  sidebar,
  tiles,
} from "./kit-modules.ts";
import { fontsOf, type KitTheme } from "./kit-themes.ts";

export interface ContentKit {
  readonly id: string;
  readonly name: string;
  readonly note: string;
  readonly modules: readonly KitModule[];
}

export const sampleTexts: KitTexts = {
  title: "The Ferryman’s Last Winter",
  tagline: "One crossing a night. Nobody asks what it costs.",
  author: "Your Name",
};

/** In the order in which they are offered */
export const contentKits: readonly ContentKit[] = [
  {
    id: "launch",
    name: "Book launch",
    note: "Header, review banner, four trope tiles and a logo",
    modules: [
      header("The river keeps what it is given", "Out now"),
      banner("I missed my stop, and then the one after it.", "An early reader, on the night bus"),
      ...tiles([
        ["heart", "Slow burn", "They only ever meet at night"],
        ["sparkle", "Quiet magic", "Every coin has a name on it"],
        ["moon", "One winter", "And it is not getting shorter"],
        ["book", "Stands alone", "No cliff to hang from"],
      ]),
      logo,
    ],
  },
  {
    id: "author",
    name: "Author spotlight",
    note: "Author photo, bio sidebar, header and logo",
    modules: [
      pictureSquare("Meet the author", "Author photo"),
      sidebar,
      header("From the writer of the bestselling river books", "Meet the author"),
      logo,
    ],
  },
  {
    id: "series",
    name: "Series showcase",
    note: "Five comparison columns, header and banner",
    modules: [
      header("All five river books, together at last", "Binge it"),
      ...compare(5),
      banner("I began on a Friday. I have no idea what Saturday was like.", "A reader of all five"),
    ],
  },
  {
    id: "reviews",
    name: "Reviews wall",
    note: "Two quote banners, quote squares and stars",
    modules: [
      banner("The kind of book you lend out and buy again.", "Five stars · a bookseller"),
      banner("I cried at a boat. At a boat!", "Five stars · a reader"),
      quoteSquare("Reader quote", "“Read it slowly. I couldn't.”"),
      quoteSquare("Reader quote 2", "“My tea went cold twice.”"),
    ],
  },
  {
    id: "tropes",
    name: "Tropes & vibes",
    note: "Four trope tiles and three mood images",
    modules: [
      ...tiles([
        ["heart", "Old flames", "Ten years, one ferry, two seats"],
        ["shield", "Sworn guard", "To the wrong person"],
        ["sunburst", "Found family", "And they all cook badly"],
        ["flower", "Small town", "Everybody knows already"],
      ]),
      pictureSquare("Mood: rainy café"),
      pictureSquare("Mood: city at night"),
      pictureSquare("Mood: summer road trip"),
    ],
  },
  {
    id: "premium",
    name: "Premium hero",
    note: "Two 1464 × 600 Premium A+ modules",
    modules: [premium("Premium full image"), premium("Premium hotspot")],
  },
  {
    id: "inside",
    name: "What's inside",
    note: "Three feature images with text and a banner",
    modules: [
      pictureSquare("Feature 1"),
      pictureSquare("Feature 2"),
      pictureSquare("Feature 3"),
      banner("The maps alone are worth the shelf they need.", "On the illustrated edition"),
    ],
  },
  {
    id: "product",
    name: "Product brand",
    note: "For any product: logo, header, features, comparison",
    modules: [
      logo,
      header("Made slowly, so that it lasts", "Our story"),
      ...tiles([
        ["sparkle", "Finished by hand", "Each one looked at twice"],
        ["leaf", "Kind to forests", "Paper from where trees return"],
        ["gear", "Easily mended", "Every part can be had"],
        ["heart", "A good present", "Wrapped if you like"],
      ]),
      ...compare(4),
    ],
  },
];

export function buildContentKit(kit: ContentKit, theme: KitTheme, texts: KitTexts): Design {
  const artboards = kit.modules.map((module) => {
    const page = new KitPage(theme, module, texts);
    module.draw(page);
    const { name, width, height } = module;
    const { paper } = theme;
    return {
      name,
      width,
      height,
      background: paper,
      backgroundAlt: paper,
      gradient: false,
      layers: page.layers,
    };
  });
  return designFromArtboards(artboards, { columns: Math.min(4, artboards.length), gap: 80 });
}

/** Pixels between the modules on the shop's page */
const gap = 16;

/** The modules in rows, as the shop's page has them */
export function arrangeShopPage(kit: ContentKit) {
  const width = Math.max(970, ...kit.modules.map((module) => module.width));
  const rows: KitModule[][] = [];
  for (const module of kit.modules) {
    const row = rows.at(-1);
    const taken = row ? widthOf(row) + gap + module.width : Infinity;
    if (taken > width) rows.push([module]);
    else row!.push(module);
  }
  const heights = rows.map((row) => Math.max(...row.map((module) => module.height)));
  const height = heights.reduce((sum, one) => sum + one + gap, -gap);
  return { width, height, rows, heights };
}

/** All modules as they will stand on the shop's page, drawn on one artboard; `pause` is awaited between them. */
export async function buildShopPage(
  kit: ContentKit,
  theme: KitTheme,
  texts: KitTexts,
  pause: () => Promise<void>,
): Promise<Design> {
  const { width, height, rows, heights } = arrangeShopPage(kit);
  // A face takes longest when it is measured first.
  for (const face of fontsOf(theme)) {
    await pause();
    reflowTextLayer(createLayer("text", { ...face, text: "A" }), { width, height });
  }
  const layers: Layer[] = [];
  let y = 0;
  for (const [place, row] of rows.entries()) {
    let x = (width - widthOf(row)) / 2;
    for (const module of row) {
      await pause();
      const page = new KitPage(theme, module, texts);
      module.draw(page);
      const across = module.width / width;
      const down = module.height / height;
      for (const layer of page.layers) {
        layers.push({
          ...layer,
          x: (x / width) * 100 + layer.x * across,
          y: (y / height) * 100 + layer.y * down,
          w: layer.w * across,
          h: layer.h * down,
        });
      }
      x += module.width + gap;
    }
    y += heights[place] + gap;
  }
  const ordered = layers.map((layer, place) => ({ ...layer, z: 10 * (place + 1) }));
  return designFromArtboards([
    { name: kit.name, width, height, background: theme.paper, gradient: false, layers: ordered },
  ]);
}

const widthOf = (row: readonly KitModule[]): number =>
  row.reduce((sum, module) => sum + module.width + gap, -gap);
