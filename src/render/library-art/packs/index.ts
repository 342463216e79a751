import type { Pack } from "../pack.ts";
import { arrangements } from "./arrangements.ts";
import { artDeco, artDecoGrounds } from "./art-deco.ts";
import { backgrounds } from "./backgrounds.ts";
import { bohoShapes } from "./boho.ts";
import { bookish } from "./bookish.ts";
import { celestialFoil } from "./celestial-foil.ts";
import { collages } from "./collage.ts";
import { comedy } from "./comedy.ts";
import { cosy } from "./cosy.ts";
import { cottagecore } from "./cottagecore.ts";
import { darkAcademia } from "./dark-academia.ts";
import { darkRomance } from "./dark-romance.ts";
import { dividers } from "./dividers.ts";
import { editorial } from "./editorial.ts";
import { fantasy } from "./fantasy.ts";
import { flatModern } from "./flat-modern.ts";
import { flowers } from "./flowers.ts";
import { foliage } from "./foliage.ts";
import { frames } from "./frames.ts";
import { gradientBlobs } from "./gradient-blobs.ts";
import { horror } from "./horror.ts";
import { inkDoodles } from "./ink-doodles.ts";
import { mystery } from "./mystery.ts";
import { paperCut } from "./paper-cut.ts";
import { patterns } from "./patterns.ts";
import { pencilSketch } from "./pencil-sketch.ts";
import { pressedBotanicals } from "./pressed-botanicals.ts";
import { retroGroovy } from "./retro-groovy.ts";
import { risoPrint } from "./riso-print.ts";
import { romance } from "./romance.ts";
import { sciFi } from "./sci-fi.ts";
import { scribbles } from "./scribbles.ts";
import { spicy } from "./spicy.ts";
import { paperStickers } from "./stickers.ts";
import { textures } from "./textures.ts";
import { vintageLabels } from "./vintage-labels.ts";
import { washes } from "./washes.ts";
import { washiTapes } from "./washi-tape.ts";
import { y2kChrome } from "./y2k-chrome.ts";

/** Every category of drawn art, in the order of the catalogue */
export const packs: readonly Pack[] = [
  flowers,
  foliage,
  arrangements,
  bookish,
  romance,
  darkRomance,
  fantasy,
  comedy,
  mystery,
  horror,
  sciFi,
  spicy,
  cosy,
  paperStickers,
  washes,
  frames,
  dividers,
  patterns,
  backgrounds,
  inkDoodles,
  flatModern,
  risoPrint,
  retroGroovy,
  celestialFoil,
  paperCut,
  pencilSketch,
  gradientBlobs,
  vintageLabels,
  textures,
  washiTapes,
  scribbles,
  artDeco,
  artDecoGrounds,
  pressedBotanicals,
  darkAcademia,
  cottagecore,
  y2kChrome,
  editorial,
  bohoShapes,
  collages,
];
