/*
 * Lays out the front cover of a magazine issue in one of six styles. The theme's cover value picks
 * the style, which gets its building blocks from pieces(theme) and returns layers, with later ones
 * lying on top. Boxes are left, top, width and height in percent of the page, so text and the
 * panel under it are matched by their numbers alone.
 */
import type { MagazineCover, MagazineTheme } from "../../magazines.ts";
import type { LayerSpec } from "../template-layouts.ts";
import { pieces, points } from "./pieces.ts";
import type { IssueWords } from "./words/issue-words.ts";

/**
 * The issue's label comes apart from the words, because it's the same for the whole magazine while
 * the words here are only those of the cover.
 */
type Cover = (theme: MagazineTheme, words: IssueWords["cover"], issue: string) => readonly LayerSpec[];

/**
 * Without "as const" the value would widen to string and no longer fit a field that takes only
 * certain alignments.
 */
const centred = { textAlign: "center" } as const;
const italic = { fontStyle: "italic" } as const;
const white = "#ffffff";

/**
 * Reads the table at the time of the call, so it can stand above the const it uses.
 */
export const issueCover: Cover = (theme, words, issue) => styles[theme.cover](theme, words, issue);

/** From the lowest layer up */
const styles: Readonly<Record<MagazineCover, Cover>> = {
  // The photo starts at 18, below the masthead and the issue line. The panel spans 6 to 56 across
  // and its texts 9 to 53, a margin of 3 on both sides; move them together.
  classic(theme, words, issue) {
    const { body, head, title, label, photo, block } = pieces(theme);
    return [
      photo("Cover photo", [0, 18, 100, 82], words.picture),
      title("Masthead", [6, 3, 88, 12], theme.masthead, 66, centred),
      label("Issue", [6, 15, 88, 2], `${issue} · ${theme.tagline}`, { ...centred, color: theme.ink }),
      block("Cover line panel", [6, 70, 50, 24], { background: theme.paper, opacity: 0.92 }),
      label("Cover kicker", [9, 72.5, 44, 2], words.kicker),
      head("Cover line", [9, 76, 44, 12], words.line, 24, { lineHeight: 1.08 }),
      body("Cover dek", [9, 89, 44, 4], words.dek, italic),
    ];
  },

  // The colour field ends at 48 and the book cover runs from 26 to 72, so it straddles the edge.
  // Texts on the field are in paper colour, so they must end above 48.
  split(theme, words, issue) {
    const { body, title, label, photo, block, shadow } = pieces(theme);
    return [
      block("Colour field", [0, 0, 100, 48]),
      title("Masthead", [6, 4, 88, 14], theme.masthead, 92, {
        ...centred,
        color: theme.paper,
        letterSpacing: 6,
      }),
      label("Issue", [6, 19, 88, 2], `${issue} · ${theme.tagline}`, { ...centred, color: theme.paper }),
      photo("Book cover", [30, 26, 40, 46], words.picture, shadow(0.35, 14, 40)),
      label("Pick label", [6, 76, 88, 2], words.kicker, centred),
      title("Pick title", [6, 80, 88, 8], words.line, 30, centred),
      body("Inside", [10, 89.5, 80, 4], words.dek, { ...centred, fontFamily: theme.label }),
    ];
  },

  // The shade lies between photo and text to keep white letters readable on any picture. There is
  // no separate issue line here; the label follows the dek instead.
  poster(theme, words, issue) {
    const { body, title, label, photo, block } = pieces(theme);
    return [
      photo("Cover photo", [0, 0, 100, 100], words.picture),
      block("Shade", [0, 55, 100, 45], { background: "#000000", opacity: 0.45 }),
      title("Masthead", [5, 2, 90, 18], theme.masthead, 150, { color: white, letterSpacing: 2 }),
      block("Tag", [5, 62, 22, 3.2]),
      // Its line is as high as its box, which lies in the middle of the tag.
      label("Tag text", [6, 62.6, 20, 2], words.kicker, { color: white, lineHeight: 2 }),
      title("Cover line", [5, 67, 90, 20], words.line, 64, { color: white, lineHeight: 0.95 }),
      body("Cover dek", [5, 89, 70, 5], `${words.dek} · ${issue}`, {
        color: white,
        fontFamily: theme.label,
      }),
    ];
  },

  frame(theme, words, issue) {
    const { body, title, label, photo, block } = pieces(theme);
    // The transparent background matters: a filled block would cover what lies below, while this
    // leaves just the frame.
    const border = (borderWidth: number) => ({
      background: "transparent",
      borderColor: theme.accent,
      borderWidth,
    });
    return [
      block("Gilt border", [4, 3, 92, 94], border(6)),
      block("Inner border", [6, 5, 88, 90], border(2)),
      label("Issue", [10, 8, 80, 2], issue, centred),
      title("Masthead", [8, 11, 84, 12], theme.masthead, 46, { ...centred, color: theme.accent }),
      body("Tagline", [12, 23, 76, 3], theme.tagline, { ...centred, ...italic, fontSize: points(12) }),
      photo("Cover art", [16, 29, 68, 46], words.picture),
      title("Cover line", [10, 78, 80, 7], words.line, 30, centred),
      body("Cover dek", [12, 86, 76, 4], words.dek, { ...centred, ...italic }),
    ];
  },

  // Sticker and sticker text have the same middle, 79 across and 82 down, and the same turn of 8,
  // so the words stay centred on the sticker. Change neither box nor turn on its own.
  zine(theme, words, issue) {
    const { body, title, label, photo, block } = pieces(theme);
    return [
      block("Paper scrap", [8, 30, 70, 48], { background: theme.soft, rotation: -3 }),
      photo("Cut-out photo", [18, 34, 56, 40], words.picture, { rotation: 2 }),
      title("Masthead", [6, 4, 88, 18], theme.masthead, 110, {
        color: theme.accent,
        rotation: -4,
        // This hand reaches far below its line.
        lineHeight: 1.26,
      }),
      label("Issue", [8, 22, 60, 2], `${issue} — ${theme.tagline}`, { color: theme.ink, letterSpacing: 1 }),
      block("Sticker", [66, 72, 26, 20], { radius: 999, rotation: 8 }),
      title("Sticker text", [68, 77, 22, 10], words.kicker, 22, {
        ...centred,
        color: theme.paper,
        rotation: 8,
      }),
      body("Scribble", [8, 82, 54, 10], `${words.line}\n${words.dek}`, { fontSize: points(12) }),
    ];
  },

  // Nothing overlaps in this style: the masthead ends at 14, the photo fills 16 to 82 and the
  // small lines start at 84.
  minimal(theme, words, issue) {
    const { body, title, label, photo } = pieces(theme);
    return [
      photo("Cover photo", [8, 16, 84, 66], words.picture),
      title("Masthead", [8, 3, 84, 11], theme.masthead, 72, { ...centred, ...italic }),
      label("Issue", [8, 84, 84, 2], issue, { ...centred, color: theme.ink }),
      title("Cover line", [8, 87.5, 84, 5], words.line, 22, centred),
      body("Cover dek", [8, 93, 84, 3], theme.tagline, {
        ...centred,
        fontFamily: theme.label,
        fontSize: points(8),
      }),
    ];
  },
};
