import { buildBrandBook } from "../../design/generators/brand/brand-book.ts";
import { defaultBrandBrief } from "../../design/generators/brand/brand-brief.ts";
import { brandStyles } from "../../design/generators/brand/brand-styles.ts";
import { withFonts } from "../text/with-fonts.ts";
import { pageSample } from "./sample-sheet.ts";

const names = ["Marshwater Books", "Ink", "The Honourable Society of Midnight Readers"];

/** All pages of every brand book; the names of brands take turns. */
export default brandStyles.flatMap((style, place) => {
  const make = () =>
    buildBrandBook(style, { ...defaultBrandBrief(style), name: names[place % names.length] });
  return Array.from({ length: 10 }, (_, page) =>
    pageSample(
      `${style.id} ${page + 1}`,
      async () => {
        const book = await withFonts(make);
        return { ...book, artboards: [book.artboards[page]] };
      },
      0.25,
    ),
  );
});
