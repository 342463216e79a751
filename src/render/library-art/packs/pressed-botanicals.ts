/*
 * Turns plant subjects into pressed specimens and lists them as a pack. A tinted painting from
 * dried is the base of each picture: it stands alone, goes under a paper strip in held, or is
 * mounted between sheet and strip in collected. Both layouts name their layers from the bottom up,
 * so the strip comes last to lie over the stem. Search words come from the plant itself; collected
 * keeps at most its first three and adds two about the herbarium.
 */
import { type Art, laid, shape, water } from "../art.ts";
import { pack } from "../pack.ts";
import type { SubjectName } from "../subjects/index.ts";

/** Colours as they are after a winter between two heavy books */
const dried = (name: SubjectName): Art => water(name, { tint: ["#a98a5c", 0.3] });

/**
 * Drawn around 0 0, so that a layout can turn it in place. The ends slant and the long edges are
 * not level, which keeps it from looking machine cut.
 */
const strip = shape("paper strip", (pen) => {
  pen.fill("M-60 -12L60 -16L58 10L-62 14Z", "#f3e9d0");
  // The outline repeats the path of the fill; change both together or the edge comes loose from
  // the paper.
  pen.line("M-60 -12L60 -16L58 10L-62 14Z", "#d9c9a0", 1.4);
});

/** Held by a strip of gummed paper */
const held = (name: SubjectName, x = 200, y = 300, turn = -8): Art =>
  laid(
    [400, 400],
    [
      [dried(name), 200, 200, 400],
      [strip, x, y, 260, turn],
    ],
    { shadow: 0.14, words: dried(name).words },
  );

const sheetOfPaper = shape("herbarium", (pen) => {
  // This darker sheet reaches 3 units further on each side than the one painted over it, and what
  // remains visible is a thin rim.
  pen.fill("M-148 -192H148V192H-148Z", "#e6d6b0");
  pen.fill("M-145 -189H145V189H-145Z", "#f5ecd4");
  // The label sits in the lower right corner, while collected places the plant a little above the
  // middle, at 170 of 400.
  pen.fill("M22 124H128V172H22Z", "#fffaf0");
  pen.line("M22 124H128V172H22Z", "#a8905c", 1.4);
  pen.line("M32 138H114M32 149H118M32 160H88", "#6a5434", 1.6);
});

/** On its sheet of the collection, with an empty label */
const collected = (name: SubjectName): Art =>
  laid(
    [400, 400],
    [
      [sheetOfPaper, 200, 200, 400],
      [dried(name), 196, 170, 270],
      [strip, 196, 268, 150, 6],
    ],
    { shadow: 0.16, words: [...dried(name).words.slice(0, 3), "herbarium", "specimen"] },
  );

/**
 * Rows hold a title, further search words and the picture. Anemone leaves out the turn and so gets
 * the default of -8.
 */
export const pressedBotanicals = pack("Pressed botanicals", "Pressed botanicals", [
  ["Ranunculus", "dried flower, scrapbook", dried("ranunculus")],
  ["Anemone", "dried flower, purple", held("anemone", 196, 296)],
  ["Cosmos", "dried flower, pink", dried("cosmos")],
  ["Hellebore on its sheet", "dried flower, museum", collected("hellebore")],
  ["Cow parsley", "dried flower, lace", held("cowParsley", 190, 320, 6)],
  ["Nasturtium", "dried flower, orange", dried("nasturtium")],
  ["Passion flower on its sheet", "dried flower, museum", collected("passionFlower")],
  ["Cotton", "dried flower, white, southern", dried("cotton")],
  ["Dandelion", "dried flower, wish, seeds", held("dandelionClock", 180, 300, 4)],
  ["Eucalyptus", "leaves, grey, scent", dried("eucalyptus")],
  ["Olive twig", "leaves, greek, peace", dried("oliveTwig")],
  ["Rose hips", "berries, autumn, red", dried("roseHips")],
  ["Willow catkins", "spring, easter, soft", held("willowCatkins", 200, 316, -4)],
  ["Mistletoe", "christmas, kiss, winter", dried("mistletoe")],
  ["Poppy on its sheet", "dried flower, museum", collected("poppy")],
  ["Seed heads", "poppy, autumn, brown", dried("seedHeads")],
  ["Thistle on its sheet", "dried flower, scotland", collected("thistle")],
  ["Fern on its sheet", "leaves, museum, green", collected("fernFrond")],
  ["Foxglove on its sheet", "dried flower, poison", collected("foxglove")],
  ["Snowdrops", "dried flower, january", dried("snowdrop")],
  ["Bluebells", "dried flower, woodland", held("bluebell", 170, 322, -6)],
  ["Ginkgo", "leaves, yellow, japan", dried("ginkgo")],
  ["Maple leaf", "leaves, autumn, canada", held("mapleLeaf", 232, 330, 32)],
  ["Sweet peas on their sheet", "dried flower, museum", collected("sweetPea")],
  ["Wild rose", "dried flower, hedgerow", held("dogRose", 120, 292, 20)],
]);
