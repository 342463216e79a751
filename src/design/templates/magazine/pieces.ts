import type { MagazineTheme } from "../../magazines.ts";
import type { LayerPatch } from "../../records/index.ts";
import { artAddress } from "../template-content.ts";
import type { LayerSpec } from "../template-layouts.ts";

export type PageBox = readonly [x: number, y: number, w: number, h: number];

/** Pixels of a size in points: a US Letter page is 612 points and 2550 pixels wide. A4 pages keep the same sizes. */
export const points = (size: number): number => Math.round((size * 2550) / 612);

/** A size in points again, to half of one */
export const inPoints = (pixels: number): number => Math.round((pixels * 2 * 612) / 2550) / 2;

const boxOf = ([x, y, w, h]: PageBox) => ({ x, y, w, h });

/** The pieces that all pages of a theme are built from. Sizes in points, boxes in percent of the page. */
export function pieces(theme: MagazineTheme) {
  const { ink, accent, display, displayWeight, rule } = theme;
  const body = (name: string, box: PageBox, text: string, fields: LayerPatch = {}): LayerSpec => ({
    kind: "text",
    name,
    ...boxOf(box),
    text,
    fontFamily: theme.body,
    fontWeight: 400,
    color: ink,
    lineHeight: 1.45,
    textAlign: "left",
    textSizing: "fixed",
    fontSize: points(10),
    // Whoever writes over the words gets the quotes that a magazine has.
    typography: { smartQuotes: true },
    ...fields,
  });
  const head = (name: string, box: PageBox, text: string, size: number, fields: LayerPatch = {}) =>
    body(name, box, text, {
      fontFamily: display,
      fontWeight: displayWeight,
      lineHeight: 1.02,
      fontSize: points(size),
      ...fields,
    });
  /** A heading that takes the size at which it fills its box, so that a long one holds too */
  const title = (name: string, box: PageBox, text: string, size: number, fields: LayerPatch = {}) =>
    head(name, box, text, size, { textFit: "fill", ...fields });
  const label = (name: string, box: PageBox, text: string, fields: LayerPatch = {}) =>
    body(name, box, text, {
      fontFamily: theme.label,
      fontWeight: 700,
      fontSize: points(7.5),
      letterSpacing: 4,
      textTransform: "uppercase",
      color: accent,
      lineHeight: 1.2,
      ...fields,
    });
  const photo = (name: string, box: PageBox, picture: string, fields: LayerPatch = {}): LayerSpec => ({
    kind: "image",
    name,
    ...boxOf(box),
    src: artAddress(picture),
    fit: "cover",
    position: "center",
    ...fields,
  });
  const block = (name: string, box: PageBox, fields: LayerPatch = {}): LayerSpec => ({
    kind: "shape",
    name,
    ...boxOf(box),
    background: accent,
    radius: 0,
    ...fields,
  });
  const line = (x: number, y: number, w: number, colour = ink) =>
    block("Rule", [x, y, w, rule / 33], { background: colour });
  const folio = (page: number, section: string): LayerSpec[] => [
    line(7, 4.2, 86),
    label("Running header", [7, 2, 60, 2], `${theme.masthead} · ${section}`, {
      color: ink,
      fontSize: points(6.5),
    }),
    pageNumber(page),
  ];
  const pageNumber = (page: number) =>
    label("Page number", [80, 95.2, 13, 2], `${page}`, {
      textAlign: "right",
      color: ink,
      fontSize: points(7),
    });
  const shadow = (opacity: number, distance: number, blur: number): LayerPatch => ({
    effects: {
      dropShadow: { enabled: true, color: "#000000", opacity, angle: 120, distance, blur, spread: 0 },
    },
  });
  return { body, head, title, label, photo, block, line, folio, pageNumber, shadow };
}
