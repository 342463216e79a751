import { businessCards, hardcoverPair, openBook, paperbackStudio } from "./books.ts";
import type { SmartMockupScene } from "./scene.ts";
import { feedPhone, laptop, phoneTilted, tabletFlatLay } from "./screens.ts";
import { billboardAtDusk, framedPrint, posterWall, toteBag } from "./walls.ts";

export const smartMockupScenes: readonly SmartMockupScene[] = [
  paperbackStudio,
  hardcoverPair,
  phoneTilted,
  laptop,
  posterWall,
  framedPrint,
  billboardAtDusk,
  businessCards,
  tabletFlatLay,
  toteBag,
  openBook,
  feedPhone,
];
