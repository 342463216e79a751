/*
 * Turns a template id, a page size and a date into a finished design holding one magazine issue.
 * The id picks a theme and the matching words, the issue builder turns both into page specs, and
 * these become pages with real layers. Only then are the text styles worked out, because they
 * compare the finished text layers of the whole issue. Texts that share a look are linked to their
 * style by id, and the same styles go into the design at the end, so the links and the list must
 * come from one call of sharedStyles.
 */
import { designFromArtboards } from "../../document.ts";
import { magazineThemes } from "../../magazines.ts";
import type { CanvasPreset, Design } from "../../records/index.ts";
import { sheetOfPaper } from "../../sizes/print-geometry.ts";
import { layersFromSpecs } from "../template-layers.ts";
import { buildMagazineIssue } from "./issue.ts";
import { lookOf, sharedStyles } from "./text-styles.ts";
import { bookClubWords } from "./words/book-club.ts";
import { fantasyWords } from "./words/fantasy.ts";
import type { IssueWords } from "./words/issue-words.ts";
import { lifestyleWords } from "./words/lifestyle.ts";
import { literaryWords } from "./words/literary.ts";
import { spotlightWords } from "./words/spotlight.ts";
import { zineWords } from "./words/zine.ts";

/**
 * Keyed by the same ids as magazineThemes. The lookup below checks an id against the themes alone,
 * so a theme added there needs its words here under the same key.
 */
const words: Readonly<Record<string, IssueWords>> = {
  "mag-literary": literaryWords,
  "mag-bookclub": bookClubWords,
  "mag-fantasy": fantasyWords,
  "mag-spotlight": spotlightWords,
  "mag-zine": zineWords,
  "mag-lifestyle": lifestyleWords,
};

/** Board pixels between the pages, which stand two to a row */
const spreadGap = 420;

/** A whole issue in the template's theme; of the size only width and height count. */
export function buildMagazineDocument(
  { id }: { readonly id: string },
  { width, height }: Pick<CanvasPreset, "width" | "height">,
  now = new Date(),
): Design {
  // An unknown id falls back to the literary issue instead of failing. Object.hasOwn keeps
  // inherited names out: "toString" in magazineThemes would be true, yet it is no theme.
  const known = Object.hasOwn(magazineThemes, id) ? id : "mag-literary";
  const theme = magazineThemes[known];
  const issue = buildMagazineIssue(theme, words[known], issueLabel(now), { width, height });
  // Width and height are the same for all pages, and the print sheet is derived from that size
  // too. The specs have to become layers here, as the styles below are looked up by the fields of
  // layers.
  const pages = issue.map(({ name, layers }) => ({
    name,
    width,
    height,
    print: sheetOfPaper(width, height),
    background: theme.paper,
    layers: layersFromSpecs(layers),
  }));
  // Flattened over all pages, so that a text which stands once on each of several pages still
  // counts as shared. Page by page it would look unique and get no style.
  const styles = sharedStyles(
    pages.flatMap((page) => page.layers),
    theme,
  );
  const styled = pages.map((page) => ({
    ...page,
    layers: page.layers.map((layer) => {
      // Gives false for a layer that isn't text and undefined for a text whose look occurs only
      // once; both go through unchanged. A linked text keeps its own font fields beside the
      // styleID. The look must be computed by lookOf, as its string is the key of the map.
      const style = layer.kind === "text" && styles.get(lookOf(layer));
      return style ? { ...layer, styleID: style.id } : layer;
    }),
  }));
  const design = designFromArtboards(styled, { columns: 2, gap: spreadGap });
  // These are the very styles whose ids were set on the layers above. A second call of
  // sharedStyles would make new ids, and the links would point to nothing. The map's order, sorted
  // by name, becomes the order of the list.
  return { ...design, textStyles: [...styles.values()] };
}

/** "Issue 3 · March 2027" */
function issueLabel(now: Date): string {
  // The month is in English whatever the language of the system. It is read in local time, like
  // getMonth and getFullYear below, so the name and the number can't disagree around midnight at
  // the end of a month.
  const month = now.toLocaleString("en", { month: "long" });
  // getMonth counts from 0, so March gives 2 and becomes issue 3. The number starts again at 1
  // each January.
  return `Issue ${now.getMonth() + 1} · ${month} ${now.getFullYear()}`;
}
