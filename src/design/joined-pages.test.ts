/*
 * Checks which pages count as joined, and which page a dragged layer goes to.
 */
import { expect, test } from "vitest";
import { designFromArtboards } from "./document.ts";
import { joinedPages, pageDroppedOn } from "./joined-pages.ts";

test("only pages that lie edge to edge belong together, also by others between", () => {
  const page = (id: string, x: number, y = 0) => ({ id, x, y, width: 100, height: 100 });
  // The gap of 0.4 before "c" is within the one pixel allowed; "e" meets "d" only at a corner.
  const groups = joinedPages([
    page("a", 0),
    page("b", 100),
    page("c", 200.4),
    page("d", 420),
    page("e", 520, 100),
  ]);
  const together = (...ids: string[]) => new Set(ids.map((id) => groups.get(id))).size === 1;
  expect([together("a", "b", "c"), together("c", "d"), together("d", "e")]).toEqual([true, false, false]);
});

test("what was dragged belongs to the page under it, but a picture across a carousel stays beneath the slides' art", () => {
  const drafts = Array.from({ length: 3 }, () => ({ name: "", width: 100, height: 100, background: "" }));
  const pageUnder = (seamless: boolean, x: number, w: number) => {
    const { artboards } = designFromArtboards(drafts, { seamless, gap: 20 });
    return artboards.indexOf(pageDroppedOn(artboards, artboards[0]!, { x, y: 0, w, h: 100 }));
  };
  const [sticker, sea] = [30, 300];
  // The sea at 10 has its middle on page 1 but still reaches its own page 0, so it stays; from 110
  // it no longer does.
  expect([pageUnder(true, 90, sticker), pageUnder(true, 10, sea), pageUnder(true, 110, sea)]).toEqual([
    1, 0, 2,
  ]);
  // With gaps, the sticker's middle at 105 lies on no page, so it stays with its own.
  expect([pageUnder(false, 90, sticker), pageUnder(false, 10, sea)]).toEqual([0, 1]);
});
