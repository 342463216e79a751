import type { Artboard, Rect, SmartSource } from "./records/index.ts";
import { coverWrapLayout, printTrimBox } from "./sizes/print-geometry.ts";

/** The assets that mockups stand on have ids that begin with it. */
export const mockupBackdrop = "mockup-back";

/** How much of a plain cover is taken for the spine beside it */
const edge = 0.03;

type Page = Pick<Artboard, "width" | "height" | "print">;

/** What of an artboard a smart layer shows, in the artboard's pixels. A part ends where the sheet is cut. */
export function smartPart(page: Page, part: SmartSource["part"]): Rect {
  const whole: Rect = { x: 0, y: 0, w: page.width, h: page.height };
  if (!part) return whole;
  const { print } = page;
  if (print?.kind !== "cover-wrap") {
    const cut = printTrimBox(page)?.trim ?? whole;
    return part === "front" ? cut : { ...cut, w: edge * cut.w };
  }
  const { trim, ...panels } = coverWrapLayout(print);
  const { x, w } = panels[part];
  return { x, y: trim.y, w: Math.max(1, w), h: trim.h };
}

type Size = { readonly width: number; readonly height: number };

/** A turned cover is drawn narrower than it is: up to this factor artwork is stretched to its slot. */
const likeness = 1.2;

/** Artwork of nearly the slot's shape fills it, any other stays whole. */
export function slotFit(slot: Size, art: Pick<Rect, "w" | "h">, stretch = likeness): "fill" | "contain" {
  const factor = slot.width / slot.height / (art.w / art.h);
  return factor <= stretch && factor >= 1 / stretch ? "fill" : "contain";
}
