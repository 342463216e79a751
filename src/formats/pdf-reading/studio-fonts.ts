import { fontFamilyNames } from "../../render/text/fonts/catalogue.ts";
import { getComputerFonts } from "../../render/text/fonts/computer-fonts.ts";
import { type FontUse, waitForFonts } from "../../render/text/fonts/faces.ts";
import type { FontName, Part, Words } from "./parts.ts";

/** Files name these without bringing them along; the other is drawn alike everywhere. */
const alike: Readonly<Record<string, string>> = {
  helvetica: "Arial",
  times: "Times New Roman",
  timesroman: "Times New Roman",
};

/** The family of the studio for each family of the file that it has, ready to be measured and drawn */
export async function findFonts(pages: readonly (readonly Part[])[]): Promise<ReadonlyMap<string, string>> {
  // When two names have the same plain form the later one wins, so the catalogue's spelling
  // replaces the computer's.
  const known = new Map(
    [...getComputerFonts().map(({ family }) => family), ...fontFamilyNames].map((family) => [
      plain(family),
      family,
    ]),
  );
  const found = new Map<string, string>();
  const uses: FontUse[] = [];
  for (const { font, glyphs } of pages.flatMap(wordsIn)) {
    const family = known.get(plain(font.family)) ?? alike[plain(font.family)];
    if (!family) continue;
    found.set(font.family, family);
    uses.push({ ...styleOf(font, family), text: glyphs.map(({ text }) => text).join("") });
  }
  // A family reported missing is left out for all its weights and styles.
  const missing = new Set(await waitForFonts(uses));
  return new Map([...found].filter(([, family]) => !missing.has(family)));
}

export const styleOf = ({ weight, italic }: FontName, family: string) => ({
  fontFamily: family,
  fontWeight: weight,
  fontStyle: italic ? "italic" : "normal",
});

/**
 * "Times-Roman" becomes "timesroman", the form in which `alike` has its keys.
 */
const plain = (family: string): string => family.toLowerCase().replace(/[^\p{L}\p{N}]/gu, "");

function wordsIn(parts: readonly Part[]): Words[] {
  return parts.flatMap((part) => {
    if (part.kind === "group") return wordsIn(part.children);
    return part.kind === "words" ? [part] : [];
  });
}
