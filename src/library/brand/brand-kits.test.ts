/*
 * Checks how withDesignColours merges, filters and cuts off colours.
 */
import { expect, test } from "vitest";
import { newBrandKit } from "../../design/brand-kit.ts";
import { designFromArtboards } from "../../design/document.ts";
import { withDesignColours } from "./brand-kits.ts";

test("a kit takes the colours of a design once, up to sixteen, and only full ones", () => {
  // Two hex digits each, from #000010 to #000023, so that all twenty are different.
  const colours = Array.from({ length: 20 }, (_, index) => `#0000${(index + 16).toString(16)}`);
  const design = designFromArtboards(
    ["#FFFAF1", "#abc", "#11223344", ...colours].map((background) => ({
      name: "Page",
      width: 100,
      height: 100,
      background,
    })),
  );
  const kit = withDesignColours(newBrandKit(), design);
  // The new kit's own four come first; the short code and the one with transparency are left out.
  expect(kit.colours.slice(4, 7)).toEqual(["#fffaf1", "#000010", "#000011"]);
  expect(kit.colours).toHaveLength(16);
});
