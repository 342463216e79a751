/*
 * Makes wide ornaments for chapter breaks in four ways: garlands from plant stocks, single
 * subjects, a composition of placed parts, and drawings made stroke by stroke with a pen. The
 * drawn ones depend on the order of their calls, since later shapes cover earlier ones.
 */
import { bloom, drawn, frond, gilt, laid, water } from "../art.ts";
import { pack } from "../pack.ts";
import { garland } from "../plants/arrangements.ts";
import { stocks } from "../plants/stocks.ts";
import { foliage, rose } from "../subjects/dark-parts.ts";

/**
 * The olive branches mirror each other around x 200: they stand at 208 and 192 with turns of 88
 * and -88, and the -1 flips the second. The peony follows them so that it hides the join.
 */
export const dividers = pack("Dividers", "Dividers", [
  ["Rose garland", "chapter, ornament", garland(stocks.cream)],
  ["Blue garland", "chapter, summer", garland(stocks.meadow, 0, 120)],
  [
    "Two olive branches",
    "chapter, peace, simple",
    laid(
      [400, 110],
      [
        [frond("olive", "olive"), 208, 55, 190, 88, 0.97],
        [frond("olive", "olive"), 192, 55, 190, -88, 0.97, -1],
        [bloom("peony", "cream"), 200, 55, 62],
      ],
    ),
  ],
  ["Twig with berries", "chapter, leaves", water("leafDivider")],
  ["Moth between leaves", "chapter, night, gothic", gilt("mothDivider")],
  ["Moon on a string", "chapter, celestial, stars", gilt("starDivider")],
  [
    "Arrow with roses",
    "chapter, romantasy, archer",
    drawn("gilt", "arrow, roses, divider", (pen) => {
      pen.fill("M-150 -3.500H150V3.500H-150Z", "#a87a4c");
      pen.fill("M192 0L142 -20L154 0L142 20Z", "#aebac6");
      pen.fill("M192 0L142 20L154 0Z", "#78879a");
      // The feathers reach from 3 to 24 units off the shaft on either side, so side -1 runs from y
      // -3 up to -24 and takes the darker blue.
      for (const side of [-1, 1]) {
        pen.fill(
          `M-112 ${side * 3}L-134 ${side * 24}H-194L-174 ${side * 3}Z`,
          side < 0 ? "#3f5f86" : "#6f93ae",
        );
        pen.line(`M-132 ${side * 6}L-146 ${side * 20}M-150 ${side * 6}L-164 ${side * 20}`, "#f3dfae", 2.4);
      }
      // The same four leaves are drawn with the pen and with its flipped twin, which keeps both
      // ends alike. They come before the roses, which then cover the stems.
      for (const half of [pen, pen.flip()])
        for (const [x, y, long, turn] of [
          [26, 2, 66, -16],
          [30, 6, 62, 22],
          [60, -2, 46, -28],
          [66, 3, 44, 24],
        ] as const)
          foliage(half, x, y, long, 11, turn, "#4b7a62", "#a9c7a4");
      rose(pen, -34, 3, 23, 30, "#e7a79c", "#fbe6da", "#a83a4c");
      rose(pen, 34, 3, 23, 0, "#e7a79c", "#fbe6da", "#a83a4c");
      // The middle rose comes last, so it lies in front wherever its petals meet those of its
      // neighbours.
      rose(pen, 0, 0, 32, 12, "#b23246", "#dd7f82", "#5d1626");
    }),
  ],
  [
    "Row of books and a cat",
    "chapter, library, bookshelf",
    drawn("water", "books, cat, divider", (pen) => {
      const colours = ["#a9493f", "#3f6f6a", "#d9a04a", "#4a4a78", "#c9806a", "#6f8a5c", "#7a4a5c"];
      // x is the left edge of the next book and moves on after each one: the first is 19 wide, so
      // the second starts at -186 + 19 + 2 = -165.
      let x = -186;
      for (const [place, [wide, high, lean]] of (
        [
          [19, 78, 0],
          [14, 66, 0],
          [23, 88, 0],
          [16, 72, 0],
          [18, 80, 9],
          [0, 0, 0],
          [18, 82, -9],
          [22, 70, 0],
          [15, 86, 0],
          [20, 76, 0],
          [17, 64, 0],
        ] as const
      ).entries()) {
        // The row without a width marks the gap for the cat. The books before it end at x -72, and
        // the jump to 66 leaves room for the pile from -66 to 54.
        if (!wide) {
          x = 66;
          continue;
        }
        // A book with a positive lean tips to the left. At 80 high and 9 degrees its top moves
        // about 12.5 units, so it starts 15 further right to miss its neighbour.
        const book = pen.at(x + (lean > 0 ? 15 : 0), 44, 1, -lean);
        book.fill(`M0 ${-high}H${wide}V0H0Z`, colours[place % 7]!);
        book.fill(`M0 ${12 - high}H${wide}V${18 - high}H0ZM0 -16H${wide}V-11H0Z`, "#f3dfae");
        if (place % 3 === 0) book.disc(wide / 2, -high / 2, 4, "#f3dfae");
        // Leaning books need 16 units of extra room instead of 2, or the next one would cut
        // through them.
        x += wide + (lean ? 16 : 2);
      }
      // Two books lie down, and somebody lies on them.
      pen.fill("M-66 26H54V44H-66Z", "#3f6f6a");
      pen.fill("M-58 8H46V24H-58Z", "#a9493f");
      pen.fill("M-50 26H-44V44H-50ZM36 8H41V24H36Z", "#f3dfae");
      pen.fill(
        "M-50 8C-60 -18 -40 -36 -8 -38C14 -40 22 -34 26 -30L28 -44L38 -34L46 -44L50 -26C60 -12 52 6 36 8Z",
        "#3a3346",
      );
      pen.fill("M-44 2C-72 8 -78 30 -66 40C-58 44 -56 34 -62 30C-64 20 -54 12 -38 10Z", "#3a3346");
      pen.line("M30 -16Q34 -12 38 -16M42 -16Q46 -12 50 -16M38 -8L41 -6L44 -8", "#f3e6cf", 2.2);
      pen.fill("M-190 46H190V50H-190Z", "#8a5d45");
    }),
  ],
]);
