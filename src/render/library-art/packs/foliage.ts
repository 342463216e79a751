/*
 * Builds the greenery pack as rows of a title, a comma-separated string of words and a finished
 * piece of art. Single stems and paintings come straight from `frond` or `water`. The two bunches
 * go through `picked`, which fans several stems around x 200 and hands them to `laid` as one
 * piece.
 */
import { type Art, frond, laid, water } from "../art.ts";
import { pack } from "../pack.ts";

/** Stems that were picked together and lie over one another */
const picked = (words: string, stems: readonly Art[]): Art =>
  laid(
    [400, 400],
    stems.map((stem, place) => {
      // Centres the places on zero, so three stems give -1, 0 and 1, two give -0.5 and 0.5, and a
      // lone stem gives 0 and stands upright in the middle.
      const aside = place - (stems.length - 1) / 2;
      // Three stems get x 188, 200 and 212 on a shared y of 392, a fourth number of 344, 378 and
      // 344, and a fifth of -19, 0 and 19, so the fan is symmetrical.
      return [stem, 200 + aside * 12, 392, 378 - Math.abs(aside) * 34, aside * 19, 0.99] as const;
    }),
    { shadow: 0.16, words: [...words.split(", "), "botanical"] },
  );

/**
 * The stem order inside a bunch runs from left to right. The words of a bunch are split at a comma
 * plus a space, so a comma without its space would leave two words joined.
 */
export const foliage = pack("Foliage", "Leaves & greenery", [
  ["Silver eucalyptus", "wedding, greenery, blue", frond("eucalyptus", "blue")],
  ["Forest fern", "woodland, green", frond("fern", "deep")],
  ["Olive branch", "peace, italy, mediterranean", frond("olive", "olive")],
  ["Sage sprig", "greenery, soft green", frond("sprig", "sage")],
  ["Acorns", "oak, leaves, autumn", water("acorns")],
  ["Pine cone", "winter, christmas, forest", water("pineCone")],
  ["Winter berries", "christmas, holly, red", frond("berries", "deep", 6)],
  [
    "Ripe wheat",
    "harvest, grain, lammas",
    picked("wheat, leaves", [
      frond("wheat", "straw", 4),
      frond("wheat", "straw", 7),
      frond("wheat", "straw", 2),
    ]),
  ],
  [
    "Rosemary",
    "herb, kitchen, remembrance",
    picked("rosemary, leaves", [
      frond("rosemary", "blue", 3),
      frond("rosemary", "sage", 5),
      frond("rosemary", "blue", 8),
    ]),
  ],
  ["Unrolling fern", "spiral, fiddlehead, ladybird", water("fernFrond")],
  ["Ivy with berries", "climbing, ruin, gothic", water("ivy")],
  ["Monstera leaf", "tropical, jungle, plant", water("monstera")],
  ["Ginkgo twig", "yellow, japan, autumn", water("ginkgo")],
  ["Maple leaf", "canada, autumn, fall", water("mapleLeaf")],
]);
