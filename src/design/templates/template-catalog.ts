/*
 * Holds the list of templates that a design can start from, with the blank one kept apart. Entries
 * are written as short positional rows and turned into named objects when the module loads, and
 * the magazine entries follow them. An entry holds no layers: its id and category decide elsewhere
 * which layout and content are used, and its colours tint them. The order of the rows is kept, so
 * it is the order of the list.
 */
import { magazineTemplates } from "../magazines.ts";

/**
 * The category is also seen on the page: the eyebrow prints it in capitals unless the template's
 * own words replace it. Renaming one can therefore change the artwork as well as the choice of
 * layout.
 */
export interface TemplateEntry {
  /** Stored in designs */
  readonly id: string;
  /**
   * The layouts do not print it; the titles on the page are sample text or the template's own
   * words.
   */
  readonly name: string;
  /** The chip that lists it; it also picks the layout */
  readonly category: string;
  /**
   * A hex colour. Layouts use it for eyebrows, stars, rules and buttons, and drawings mix it with
   * the paper to get their tints.
   */
  readonly accent: string;
  /**
   * The background of the artboards, and the colour of the label on an accent button. Layout text
   * is light unless told otherwise, so a template with layers needs a dark paper.
   */
  readonly paper: string;
  /**
   * No layout reads it, so rewording it leaves the layers as they are.
   */
  readonly description: string;
  /** The size that it asks for; without one it is an Instagram portrait */
  readonly preset?: string;
}

/** Stands for a design made from a size alone. */
export const blankTemplate: TemplateEntry = {
  id: "free-blank",
  name: "Blank canvas",
  category: "Blank",
  accent: "#80658c",
  paper: "#fffdf8",
  description: "Start with an empty page",
};

/**
 * The labels only name the positions. The compiler checks how many strings there are, not what
 * they mean, so swapping accent and paper would go unnoticed. A new field has to be added here, in
 * TemplateEntry and in the mapping that fills the catalogue.
 */
type Row = readonly [
  id: string,
  name: string,
  category: string,
  accent: string,
  paper: string,
  description: string,
  preset?: string,
];

/**
 * The id is a key elsewhere: a template's words, pictures and drawings are looked up by it, so a
 * changed id falls back to the plain layout and no longer matches stored designs. A category
 * without a layout or a mapping gets Launch. Position counts too: a row put in before Pinterest
 * Starter, the thirteenth, pushes Social Graphic out of the featured twelve.
 */
const pages: readonly Row[] = [
  [
    "free-currently-reading",
    "Currently Reading",
    "Reader",
    "#f09f9c",
    "#241b2b",
    "Cover, title, and reading progress",
  ],
  ["free-finished", "Just Finished", "Reader", "#9bd6c7", "#17322e", "A polished finished-book card"],
  ["free-review", "Book Review", "Review", "#f3c66d", "#30213a", "Rating, review, and book cover"],
  ["free-quote", "Quote Card", "Quote", "#d8b6e8", "#261b31", "A quiet typographic quote"],
  ["free-tbr", "TBR Stack", "TBR", "#89bff0", "#18263a", "Books waiting on your shelf"],
  ["free-club", "Book Club Pick", "Book Club", "#f0a86f", "#382319", "Announce the next club read"],
  ["free-arc", "ARC Announcement", "ARC", "#e986a9", "#351e2e", "Share an advance copy"],
  ["free-release", "New Release", "Launch", "#c8ef75", "#1c2b24", "A simple launch announcement"],
  ["free-cover", "Cover Reveal", "Launch", "#ecd2a2", "#2e2136", "Put the cover at the centre"],
  ["free-promo", "Simple Promo", "Author", "#87c9cf", "#172c34", "Book, message, and call to action"],
  [
    "free-story",
    "Story Graphic",
    "Social",
    "#ff9c78",
    "#36202f",
    "Tall social storytelling",
    "instagram-story",
  ],
  ["free-threads", "Social Graphic", "Social", "#c2b7ff", "#222037", "Readable social quote card"],
  [
    "free-pin",
    "Pinterest Starter",
    "Pinterest",
    "#f1c65d",
    "#33271d",
    "Recommended 1000 × 1500 Pin",
    "pinterest-standard",
  ],
  [
    "reader-wrap",
    "Monthly Reading Wrap",
    "Wraps",
    "#ffb7d5",
    "#2f1730",
    "Books, pages, genres, and favourites",
  ],
  ["reader-seasonal", "Seasonal Wrap", "Wraps", "#9ed9c3", "#173029", "A season of reading"],
  ["reader-five-star", "Five-Star Review", "Review", "#f5d36c", "#2d2535", "Premium review layout"],
  ["reader-challenge", "Reading Challenge", "Challenges", "#8ccaf4", "#172c41", "Share goal progress"],
  ["reader-stats", "Reading Statistics", "Stats", "#c6f27a", "#21321c", "Charts from stored reading data"],
  [
    "reader-time",
    "Reading Time Machine",
    "Memories",
    "#dab5ff",
    "#281d38",
    "Revisit an earlier reading month",
  ],
  [
    "reader-constellation",
    "Book Constellation",
    "Stats",
    "#aab5ff",
    "#151a38",
    "A map of reading favourites",
  ],
  ["reader-mood", "Reading Moodboard", "Moodboard", "#f1a78c", "#3b211f", "Covers, textures, and mood"],
  ["reader-series", "Favourite Series", "Reader", "#92d8d8", "#173334", "Showcase a beloved series"],
  [
    "reader-pin",
    "Book Recommendation Pin",
    "Pinterest",
    "#efb3d1",
    "#321d2a",
    "Premium Pinterest recommendation",
    "pinterest-standard",
  ],
  [
    "author-arc-open",
    "ARC Applications Open",
    "ARC",
    "#ec91a9",
    "#351b2a",
    "Campaign dates and application link",
  ],
  ["author-arc-soon", "ARC Closing Soon", "ARC", "#f1c15f", "#392919", "Deadline-focused campaign card"],
  [
    "author-preorder",
    "Preorder Announcement",
    "Launch",
    "#a9d6ff",
    "#1b2938",
    "Cover, date, and preorder CTA",
  ],
  ["author-release", "Release Day", "Launch", "#d0ef7e", "#21311d", "A bold release-day layout"],
  ["author-countdown", "Release Countdown", "Launch", "#ffad8d", "#3a211c", "Reusable countdown campaign"],
  ["author-trope", "Trope Card", "Book Promo", "#d5b0f0", "#2d1d39", "A fast trope-led book promo"],
  ["author-character", "Character Card", "Book Promo", "#96d5c0", "#18332b", "Introduce a character"],
  ["author-series", "Series Reading Order", "Series", "#f2ce78", "#352819", "Multi-cover series layout"],
  [
    "author-newsletter",
    "Newsletter Header",
    "Newsletter",
    "#f3b2c8",
    "#34202c",
    "Header ready for Orvelle",
    "newsletter",
  ],
  ["author-event", "Book Signing", "Events", "#9dcdf2", "#1a2e3e", "Event details with strong hierarchy"],
  ["author-sale", "Book Sale", "Promotion", "#f6c35e", "#392817", "Discount and retailer CTA"],
  [
    "author-pin",
    "Book Promo Pin",
    "Pinterest",
    "#dcb7ff",
    "#2b1e39",
    "Vertical author marketing Pin",
    "pinterest-standard",
  ],
];

/** In the order in which the dialog shows them; the first twelve are featured. */
export const templateCatalog: readonly TemplateEntry[] = [
  ...pages.map(
    ([id, name, category, accent, paper, description, preset]): TemplateEntry => ({
      id,
      name,
      category,
      accent,
      paper,
      description,
      ...(preset && { preset }),
    }),
  ),
  ...magazineTemplates,
];
