/*
 * Supplies the sample layouts, each a function from a catalogue entry to a list of layer specs.
 * They are put together from small makers for text, titles, pictures and shapes, whose defaults a
 * layout can override field by field. Boxes are percentages, so a layout stretches with the page,
 * while font sizes are pixels. Layer names do more than label: a template's own words and pictures
 * are matched to them, so a renamed layer keeps its sample content.
 */
import { dayAhead } from "../../base/date-and-time.ts";
import type { Layer, LayerKind, LayerPatch } from "../records/index.ts";
import type { TemplateEntry } from "./template-catalog.ts";

/** A layer without id and place in the stack. Its box is in percent of the artboard, all else in its pixels. */
export interface LayerSpec extends LayerPatch {
  readonly kind: LayerKind;
  /**
   * If a template lists the same name under both pictures and words, the picture is used and the
   * words are left out.
   */
  readonly name: string;
  /** The thing that it is a part of; what names the same one becomes a group */
  readonly partOf?: { readonly name: string };
}

/** Parts of one thing, to be moved and resized as one */
export function together(name: string, ...parts: readonly LayerSpec[]): LayerSpec[] {
  // Made once and shared by the parts, because groups are told apart by this object and not by its
  // name. A copy for each part would give each a group of its own.
  const partOf = { name };
  return parts.map((spec) => ({ ...spec, partOf }));
}

/**
 * In percent of the artboard: [8, 16, 40, 46] on 1080 × 1350 is a box at 86.4, 216 that measures
 * 432 × 621 pixels.
 */
type Box = readonly [x: number, y: number, w: number, h: number];

/** Light type on dark paper */
export const templateInk = "#fffaf1";

const boxOf = ([x, y, w, h]: Box) => ({ x, y, w, h });

/**
 * The given fields are spread last, so they beat the defaults, the box included.
 */
function templateText(name: string, box: Box, text: string, fields: LayerPatch = {}): LayerSpec {
  return {
    kind: "text",
    name,
    ...boxOf(box),
    text,
    fontFamily: "Inter",
    fontWeight: 500,
    color: templateInk,
    lineHeight: 1.15,
    textAlign: "left",
    textSizing: "fixed",
    ...fields,
  };
}

/** Titles take the size that fills their box, so that a long one holds too. */
const templateTitle = (name: string, box: Box, text: string, fields: LayerPatch): LayerSpec =>
  templateText(name, box, text, { textFit: "fill", ...fields });

/**
 * One object serves all the pictures that keep the default, so a layout that wants another shadow
 * should pass its own effects and leave this one unchanged.
 */
const templateShadow: Layer["effects"] = {
  dropShadow: {
    enabled: true,
    color: "#000000",
    opacity: 0.4,
    angle: 90,
    distance: 18,
    blur: 40,
    spread: 0,
  },
};

const templatePicture = (name: string, box: Box, fields: LayerPatch = {}): LayerSpec => ({
  kind: "image",
  name,
  ...boxOf(box),
  fit: "cover",
  position: "center",
  radius: 6,
  effects: templateShadow,
  ...fields,
});

const templateShape = (name: string, box: Box, fields: LayerPatch): LayerSpec => ({
  kind: "shape",
  name,
  ...boxOf(box),
  background: templateInk,
  radius: 0,
  ...fields,
});

/**
 * The capitals are in the text itself, Book Club becoming BOOK CLUB, and are not a style that can
 * be switched off.
 */
const templateEyebrow = ({ category, accent }: TemplateEntry, top = 7): LayerSpec =>
  templateText("Eyebrow", [8, top, 84, 5], category.toUpperCase(), {
    fontSize: 30,
    fontWeight: 700,
    letterSpacing: 6,
    color: accent,
  });

const playfair = { fontFamily: "Playfair Display", fontWeight: 700 };
/**
 * Without as const the value would widen to string and lose its literal type.
 */
const centred = { textAlign: "center" } as const;
/**
 * The key has to be there with undefined: spread over a picture's defaults it removes the shadow,
 * while leaving it out would keep it.
 */
const flat = { effects: undefined };
const three = [0, 1, 2] as const;

export type TemplateLayout = (template: TemplateEntry) => LayerSpec[];

/** By layout kind; each gives its layers from the lowest to the highest. */
export const templateLayouts = {
  // Reader templates use this one too. The cover ends at 48 across and the text column begins at
  // 52; the review starts at 68 down, clear of the cover's end at 62.
  Review: (template) => [
    templateEyebrow(template),
    templatePicture("Cover photo", [8, 16, 40, 46]),
    templateTitle("Title", [52, 17, 40, 16], "A Fox at Vespers", { ...playfair, fontSize: 72 }),
    templateText("Author", [52, 35, 40, 5], "by Marit Oslewood", { fontSize: 32, color: template.accent }),
    templateText("Stars", [52, 44, 40, 7], "★★★★★", { fontSize: 64, color: template.accent }),
    templateText(
      "Review",
      [8, 68, 84, 20],
      "Sly, warm and sharp as a cold morning, and so hard to put down that I missed my stop twice on the way to buying the second one.",
      {
        fontFamily: "Lora",
        fontStyle: "italic",
        fontSize: 40,
        lineHeight: 1.35,
      },
    ),
  ],

  // The mark's box ends at 28, just where the quote begins. The rule is 16 wide from 42, which
  // puts its middle at 50.
  Quote: ({ accent }) => [
    templateText("Quote mark", [8, 8, 30, 20], "“", {
      fontFamily: "Playfair Display",
      fontSize: 320,
      color: accent,
      lineHeight: 0.9,
    }),
    templateTitle("Quote", [10, 28, 80, 36], "A map is only a promise that somebody came back.", {
      fontFamily: "Cormorant Garamond",
      fontWeight: 600,
      fontSize: 82,
      lineHeight: 1.18,
      ...centred,
    }),
    templateShape("Rule", [42, 70, 16, 0.4], { background: accent }),
    templateText("Source", [10, 74, 80, 6], "— Where the Map Gives Up, Ines Carrowmore", {
      fontSize: 34,
      ...centred,
      color: accent,
    }),
  ],

  // Also the fallback for categories without a layout, so a change here reaches more templates
  // than those listed under Launch.
  Launch: (template) => [
    templateEyebrow(template, 6),
    templatePicture("Cover photo", [26, 13, 48, 52], { radius: 4 }),
    templateTitle("Headline", [8, 70, 84, 11], "Out now", {
      fontFamily: "Playfair Display",
      fontSize: 120,
      fontWeight: 900,
      ...centred,
    }),
    templateText("Date", [8, 83, 84, 5], "Wherever good books are lit", {
      fontSize: 34,
      ...centred,
      color: template.accent,
    }),
  ],

  // The button is two layers, and the label must come after the shape to lie on top of it. On a
  // page 1350 high the label's box is 54 pixels, and one line of 34 at 1.5 takes 51 of them.
  // Whoever moves one of the two has to move the other.
  ARC: (template) => [
    templateEyebrow(template),
    templateTitle("Headline", [8, 14, 84, 20], "Early readers wanted", {
      fontFamily: "DM Serif Display",
      fontSize: 108,
      lineHeight: 1.02,
    }),
    templatePicture("Cover photo", [50, 40, 42, 48], { radius: 4 }),
    templateText(
      "Details",
      [8, 42, 38, 30],
      "Apply by\n3 February\n\nCourt intrigue · slow burn\nOne bad candle",
      { fontSize: 38, lineHeight: 1.3 },
    ),
    templateShape("Button", [8, 78, 36, 7], { background: template.accent, radius: 100 }),
    templateText("Button label", [8, 79.6, 36, 4], "Follow the link", {
      fontSize: 34,
      fontWeight: 700,
      // In the middle of the button
      lineHeight: 1.5,
      color: template.paper,
      ...centred,
    }),
  ],

  // Covers 26 wide at steps of 29 start at 8, 37 and 66, so the gaps are 3 and the last ends at
  // 92. They lean by -4, 0 and 4 degrees.
  TBR: (template) => [
    templateEyebrow(template),
    templateTitle("Title", [8, 13, 84, 10], "Next up", { ...playfair, fontSize: 110 }),
    ...three.map((n) =>
      templatePicture(`Cover ${n + 1}`, [8 + 29 * n, 32, 26, 34], { rotation: 4 * (n - 1) }),
    ),
    templateText("Note", [8, 74, 84, 12], "Which one first?", {
      fontSize: 44,
      fontFamily: "Caveat",
      ...centred,
      color: template.accent,
    }),
  ],

  // The remainder picks the column and the division the row: n = 4 is column 1 of row 1, a box at
  // 37, 56. The second row ends at 83, above the stats at 88.
  Wraps: (template) => [
    templateEyebrow(template),
    templateTitle("Title", [8, 12, 84, 9], "March in books", { ...playfair, fontSize: 104 }),
    ...[0, 1, 2, 3, 4, 5].map((n) =>
      templatePicture(`Cover ${n + 1}`, [8 + 29 * (n % 3), 26 + 30 * Math.floor(n / 3), 26, 27], {
        radius: 3,
        ...flat,
      }),
    ),
    templateText("Stats", [8, 88, 84, 5], "6 books · 1,904 pages · 2 late nights", {
      fontSize: 34,
      color: template.accent,
    }),
  ],

  // Both rows run from 6 to 94 with gaps of 2. The as const keeps the boxes as tuples of four
  // numbers, which Box asks for; plain arrays would not fit it.
  Moodboard: ({ accent }) => [
    ...(
      [
        [6, 6, 44, 34],
        [52, 6, 42, 34],
        [6, 42, 30, 30],
        [38, 42, 26, 30],
        [66, 42, 28, 30],
      ] as const
    ).map((box, n) => templatePicture(`Photo ${n + 1}`, box, { radius: 2, ...flat })),
    templateTitle("Title", [8, 78, 84, 10], "slow evenings", {
      fontFamily: "Great Vibes",
      fontSize: 130,
      ...centred,
      color: accent,
    }),
  ],

  // The books come before the numbers, so the numbers lie higher in the stack. Both use the same
  // formula for x, which keeps each number under its book.
  Series: (template) => [
    templateEyebrow(template),
    templateTitle("Title", [8, 12, 84, 10], "Start here", { ...playfair, fontSize: 100 }),
    ...three.map((n) => templatePicture(`Book ${n + 1}`, [8 + 29 * n, 30, 26, 36])),
    ...three.map((n) =>
      templateText(`Number ${n + 1}`, [8 + 29 * n, 69, 26, 6], `Book ${n + 1}`, {
        fontSize: 36,
        ...centred,
        color: template.accent,
      }),
    ),
  ],

  // Meant for a wide, low page: at 1600 × 600 the cover's box of 26 by 80 percent is 416 × 480
  // pixels and still stands upright.
  Newsletter: ({ accent }) => [
    templatePicture("Cover photo", [64, 10, 26, 80], { radius: 4 }),
    templateTitle("Title", [6, 22, 54, 34], "The Margin Post", { ...playfair, fontSize: 96 }),
    templateText("Issue", [6, 62, 54, 12], "No. 14 · new chapters · old maps · soup", {
      fontSize: 34,
      color: accent,
    }),
  ],

  // The details hold their own line breaks, so replacement words need them too. Their column
  // starts at 50, clear of the cover's end at 46.
  Events: (template) => [
    templateEyebrow(template),
    templateTitle("Headline", [8, 14, 84, 18], "Bring your book, I’ll bring the pen", {
      fontFamily: "DM Serif Display",
      fontSize: 104,
      lineHeight: 1.05,
    }),
    templatePicture("Cover photo", [8, 38, 38, 40]),
    templateText(
      "Details",
      [50, 40, 42, 36],
      "Thursday 12 March\n18:30–20:00\n\nThe Paper Lantern\n4 Tallow Street",
      { fontSize: 40, lineHeight: 1.35 },
    ),
  ],

  // The price is made as a title, so the given 300 is not a fixed size: the text is fitted to its
  // box, which ends at 36, above the cover at 40.
  Promotion: (template) => [
    templateEyebrow(template),
    templateTitle("Price", [8, 14, 84, 22], "$0.99", {
      fontFamily: "Bebas Neue",
      fontSize: 300,
      color: template.accent,
      ...centred,
    }),
    templatePicture("Cover photo", [30, 40, 40, 40]),
    templateText("Dates", [8, 84, 84, 5], "Until Sunday midnight", {
      fontSize: 40,
      fontWeight: 700,
      ...centred,
    }),
  ],

  // The date is worked out when the layout runs, not when the module loads, so a design gets a day
  // counted from its own making. The sample text says 7 days to match dayAhead(7); change the two
  // together.
  Countdown: (template) => [
    templateEyebrow(template),
    templateText("Countdown", [8, 16, 84, 22], "7 days to go", {
      fontFamily: "Bebas Neue",
      fontSize: 220,
      color: template.accent,
      bind: { bookID: "", field: "countdown", date: dayAhead(7) },
    }),
    templatePicture("Cover photo", [28, 42, 44, 44]),
    templateText("Title", [8, 89, 84, 5], "Ashmere · preorder your copy tonight", {
      fontSize: 34,
      ...centred,
    }),
  ],
} satisfies Record<string, TemplateLayout>;
