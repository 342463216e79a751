/*
 * Builds a whole magazine issue as nine named pages, each a list of layers from the lowest up.
 * Theme and words go in; the front cover and the back cover's picture come from their own modules,
 * and the pages between are laid out here with the helpers that pieces(theme) returns. Boxes are
 * percentages of the page, so the page size in pixels matters here only for the back drawing.
 * Lists such as contents, talk and reviews become rows with a fixed step, which limits how many
 * fit.
 */
import type { MagazineTheme } from "../../magazines.ts";
import { penFor } from "../pen.ts";
import type { LayerSpec } from "../template-layouts.ts";
import { backDrawing, type PageSize } from "./back-drawings.ts";
import { issueCover } from "./issue-covers.ts";
import { type PageBox, pieces, points } from "./pieces.ts";
import type { IssueWords } from "./words/issue-words.ts";

export interface IssuePage {
  readonly name: string;
  readonly layers: readonly LayerSpec[];
}

/**
 * Used for the line that folio sets on a page and again for kickers and the reviews title, so a
 * page and its running text can't drift apart. The titles of the contents and essay pages come
 * from the words instead.
 */
const sections = {
  contents: "Contents",
  letter: "From the editor",
  feature: "The feature",
  interview: "In conversation",
  essay: "Photo essay",
  reviews: "Reviews",
} as const;

/** Pixels between columns: two letters wide, so that their lines never read as one */
const columnGap = 84;

const centred = { textAlign: "center" } as const;
const italic = { fontStyle: "italic" } as const;

/** The nine pages of an issue; `issue` is its label, such as "Issue 3 · March 2027". */
export function buildMagazineIssue(
  theme: MagazineTheme,
  words: IssueWords,
  issue: string,
  page: PageSize = { width: 2550, height: 3300 },
): IssuePage[] {
  // The colours used directly below; helpers take the rest from the theme themselves.
  const { accent, soft, ink, paper, display } = theme;
  const { body, head, title, label, photo, block, line, folio, pageNumber, shadow } = pieces(theme);
  const { contents, letter, feature, interview, essay, reviews, next } = words;
  // Changes the text itself, not just its look, so the layer holds capitals. Some letters grow,
  // such as "ß" to "SS", which can make a tight headline longer.
  const caps = (text: string) => (theme.caps ? text.toUpperCase() : text);
  // Wrapped in an object of its own name so that it can be spread into other fields or passed to
  // copy as it is.
  const dropCap = { dropCap: { lines: 3, color: accent, fontFamily: display } };
  // Sets the feature's running text in two columns. Only pairs of line breaks are joined, so three
  // in a row still leave an empty line. Fields passed in come last and win over the defaults. The
  // editor's letter uses body directly and keeps its empty lines.
  const copy = (name: string, box: PageBox, text: string, fields = {}) =>
    // An indent opens a paragraph here: an empty line could end up at the head of a column.
    body(name, box, text.replaceAll("\n\n", "\n"), {
      firstIndent: points(10),
      columns: 2,
      columnGap,
      paragraphSpacing: 10,
      ...fields,
    });

  // Page numbers are typed in: 2 to 8 on the inner pages, none on the covers. Moving or adding a
  // page means changing those and the list of numbers on the contents page, which skips 05 because
  // the feature continues there. The interview steps by 10.5, so a fourth answer ends at 94.9 and
  // a fifth would run off the page.
  return [
    { name: "Cover", layers: issueCover(theme, words.cover, issue) },
    {
      name: "Contents",
      layers: [
        ...folio(2, sections.contents),
        title("Contents title", [7, 7, 86, 10], caps(contents.title), 46),
        ...contents.entries.flatMap(([name, dek], place) => {
          // Five entries fit: the last starts at 73 and its rule lies at 83.5, just above the
          // photo at 84. A sixth would start at 86, on the photo, and find no page number in the
          // list.
          const top = 21 + 13 * place;
          // Only names the layers and isn't the page: the third entry is "Contents 3" but shows
          // "06".
          const number = place + 1;
          return [
            head(`Contents ${number} number`, [7, top, 14, 8], ["03", "04", "06", "07", "08"][place], 40, {
              color: accent,
            }),
            title(`Contents ${number} title`, [22, top + 0.5, 70, 4], caps(name), 20),
            body(`Contents ${number} dek`, [22, top + 5, 70, 3], dek, italic),
            line(22, top + 10.5, 71, soft),
          ];
        }),
        photo("Contents photo", [62, 84, 31, 9], contents.picture),
      ],
    },
    {
      name: "Editor's letter",
      layers: [
        ...folio(3, sections.letter),
        label("Kicker", [7, 8, 86, 2], sections.letter),
        title("Headline", [7, 11, 86, 9], letter.headline, 40),
        photo("Editor portrait", [7, 23, 30, 36], letter.picture, { radius: 999 }),
        body("Letter", [42, 23, 51, 56], letter.text, { paragraphSpacing: 10, ...dropCap }),
        head("Signature", [42, 82, 51, 5], letter.signature, 22, {
          fontFamily: "Dancing Script",
          fontWeight: 600,
          color: accent,
        }),
      ],
    },
    {
      name: "Feature · opening",
      layers: [
        photo("Feature photo", [0, 0, 100, 58], feature.picture),
        label("Kicker", [7, 62, 86, 2], sections.feature),
        title("Feature headline", [7, 65, 86, 16], caps(feature.headline), 64, { lineHeight: 0.98 }),
        body("Standfirst", [7, 82, 70, 7], feature.standfirst, {
          ...italic,
          fontSize: points(13),
          lineHeight: 1.35,
        }),
        label("Byline", [7, 91, 60, 2], feature.byline, { color: ink }),
        pageNumber(4),
      ],
    },
    {
      name: "Feature · continued",
      layers: [
        ...folio(5, sections.feature),
        copy("Body copy", [7, 7, 86, 42], feature.text, dropCap),
        line(7, 51, 86, accent),
        title("Pull quote", [12, 53, 76, 12], feature.quote, 26, {
          ...centred,
          color: accent,
          fontStyle: /Garamond|Playfair/.test(display) ? "italic" : "normal",
        }),
        line(7, 66, 86, accent),
        copy("Body copy 2", [7, 69, 86, 24], feature.more),
      ],
    },
    {
      name: "Interview",
      layers: [
        ...folio(6, sections.interview),
        block("Colour band", [0, 6, 100, 30], { background: soft }),
        photo("Author portrait", [58, 9, 35, 42], interview.picture, shadow(0.25, 10, 30)),
        label("Kicker", [7, 10, 46, 2], sections.interview),
        title("Interviewee", [7, 13, 48, 14], caps(interview.name), 46),
        body("Intro", [7, 28, 46, 7], interview.intro, { ...italic, fontSize: points(12) }),
        ...interview.talk.flatMap(([question, answer], place) => [
          body(`Question ${place + 1}`, [7, 54 + 10.5 * place, 86, 3], question, {
            fontFamily: theme.label,
            fontWeight: 700,
            color: accent,
          }),
          body(`Answer ${place + 1}`, [7, 57.4 + 10.5 * place, 86, 6], answer),
        ]),
      ],
    },
    {
      name: "Photo essay",
      layers: [
        ...folio(7, sections.essay),
        title("Essay title", [7, 7, 86, 7], caps(essay.title), 34),
        ...(
          [
            [7, 16, 52, 40],
            [61, 16, 32, 19],
            [61, 37, 32, 19],
            [7, 58, 32, 30],
            [41, 58, 52, 30],
          ] as const
        ).map((box, place) => photo(`Photo ${place + 1}`, box, essay.pictures[place])),
        body("Captions", [7, 89.5, 86, 4], essay.captions, { ...italic, fontSize: points(7.5) }),
      ],
    },
    {
      name: "Reviews",
      layers: [
        ...folio(8, sections.reviews),
        title("Reviews title", [7, 7, 86, 7], caps(sections.reviews), 40),
        ...reviews.flatMap((review, place) => {
          // Three reviews start at 17, 43 and 69, and the last rule lies at 93. A fourth would
          // start at 95, and its cover, 22 high, would pass the foot of the page.
          const top = 17 + 26 * place;
          // Keeps layer names distinct between reviews, as in "Review 2 title".
          const name = `Review ${place + 1}`;
          // Everything hangs from top, so a row moves as one. The cover is 22 high and the text
          // ends at top + 21, which leaves room above the rule at top + 24.
          return [
            photo(`${name} cover`, [7, top, 17, 22], review.picture, shadow(0.3, 8, 20)),
            head(`${name} title`, [28, top, 65, 4], review.title, 20),
            label(`${name} author`, [28, top + 4.5, 65, 2], review.author, { color: ink }),
            body(`${name} stars`, [28, top + 7.5, 40, 3], "★★★★☆", { color: accent, fontSize: points(13) }),
            body(`${name} text`, [28, top + 11, 65, 10], review.text),
            line(7, top + 24, 86, soft),
          ];
        }),
      ],
    },
    {
      name: "Back cover",
      layers: [
        block("Back colour", [0, 0, 100, 100]),
        ...backDrawing(theme, penFor(page), page),
        title("Next issue", [8, 30, 84, 12], caps(next.heading), 60, { ...centred, color: paper }),
        body("Teaser", [14, 44, 72, 8], next.teaser, {
          ...centred,
          ...italic,
          color: paper,
          fontSize: points(14),
        }),
        head("Masthead small", [8, 84, 84, 6], theme.masthead, 26, { ...centred, color: paper }),
        label("Credits", [8, 91, 84, 2], `Made in Vemble · ${next.address}`, { ...centred, color: paper }),
      ],
    },
  ];
}
