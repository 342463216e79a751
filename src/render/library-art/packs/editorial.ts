/*
 * Prepares bold magazine art in a small palette. Most rows give an existing subject one spot
 * colour; the last four draw their own shapes with a pen around the middle of the sheet. Those
 * callbacks compute points, tiles or offsets and paint from back to front, so the order of their
 * fills matters.
 */
import { upTo } from "../../../design/templates/forms.ts";
import { shape, spot } from "../art.ts";
import { pack } from "../pack.ts";

/**
 * The spot titles name their colour in words, so another colour for a row needs another title as
 * well.
 */
const red = "#ff5a3c";
const blue = "#2f6df0";
const yellow = "#f7c52b";
const green = "#1fa97a";
const pink = "#ff8fb8";
const cream = "#f8efdc";
const black = "#17161a";

export const editorial = pack("Editorial", "Editorial", [
  ["Typewriter in red", "writer, magazine, essay", spot("typewriter", red)],
  ["Suit with a blue rose", "suit, magazine, tie", spot("suitWithRose", blue)],
  ["Telephone in pink", "call, magazine, retro", spot("telephone", pink)],
  ["Camera in yellow", "photo, magazine, press", spot("camera", yellow)],
  ["Piano in red", "music, magazine, concert", spot("grandPiano", red)],
  ["Cocktail in red", "bar, magazine, party", spot("cocktail", red)],
  ["Headphones in blue", "audio, magazine, review", spot("audiobook", blue)],
  ["Cupcake in pink", "baking, magazine, food", spot("cupcake", pink)],
  ["Fountain pen in red", "writing, magazine, signature", spot("fountainPen", red)],
  ["Letter box in red", "envelope, post, london", spot("letterbox", red)],
  ["Heartbeat in pink", "health, magazine, love", spot("heartbeat", pink)],
  ["Tulip in green", "flower, magazine, spring", spot("tulip", green)],
  ["Guitar in yellow", "music, magazine, tour", spot("guitar", yellow)],
  ["Ball gown in blue", "dress, magazine, fashion", spot("ballGown", blue)],
  ["Bicycle in green", "ride, magazine, city", spot("bicycle", green)],
  ["Café in green", "coffee, magazine, paris", spot("streetCafe", green)],
  ["Hourglass in yellow", "time, magazine, deadline", spot("hourglass", yellow)],
  ["Champagne in yellow", "launch, magazine, party", spot("champagne", yellow)],
  ["Ballet shoes in pink", "dance, magazine, pointe", spot("balletShoes", pink)],
  ["Birthday cake in pink", "party, magazine, baking", spot("birthdayCake", pink)],
  ["Seashell in blue", "pearls, magazine, summer", spot("seashell", blue)],
  [
    "Large quotation mark",
    "quote, pull quote, speech",
    shape(
      "quotation mark, editorial, magazine",
      (pen) => {
        // Both marks are one path moved 92 units to either side, so a change to the path keeps the
        // pair alike.
        for (const x of [-92, 92])
          pen
            .at(x, 0)
            .fill(
              "M62 -132C-30 -112 -78 -50 -78 34C-78 96 -40 132 6 132S78 98 78 56S44 -16 2 -16C-6 -16 -14 -14 -20 -12C-14 -54 16 -84 70 -104Z",
              red,
            );
      },
      0,
    ),
  ],
  [
    "Issue star",
    "badge, price, new",
    shape(
      "burst, editorial, magazine",
      (pen) => {
        // Forty points stand 9 degrees apart and alternate between two radii, which gives twenty
        // tips. The first is 188.0 0.0 and the next 158.0 25.0. The count must stay even, or two
        // tips would meet where the outline closes; with another count the divisor 20 must become
        // half of it.
        const spots = upTo(40).map((place) => {
          const angle = (place * Math.PI) / 20;
          const far = place % 2 ? 160 : 188;
          return `${(Math.cos(angle) * far).toFixed(1)} ${(Math.sin(angle) * far).toFixed(1)}`;
        });
        pen.fill(`M${spots.join("L")}Z`, yellow);
      },
      0,
    ),
  ],
  [
    "Bauhaus tiles",
    "circle, abstract, pattern",
    shape(
      "shapes, editorial, magazine",
      (pen) => {
        // The three paths fill a tile from -46 to 46. This one is a quarter disc of radius 92
        // around the top left corner; half is an arch on a straight foot, and eye is a lens
        // between two opposite corners.
        const quarter = "M-46 -46H46A92 92 0 0 1 -46 46Z";
        const half = "M-46 0A46 46 0 0 1 46 0V46H-46Z";
        const eye = "M-46 46A92 92 0 0 1 46 -46A92 92 0 0 1 -46 46Z";
        // Each row holds ground, colour, turn and path, read from left to right and top to bottom
        // in fours. Turns are multiples of 90, which keeps the shapes inside their squares.
        for (const [place, [ground, colour, turn, path]] of (
          [
            [cream, red, 0, quarter],
            [blue, cream, 90, quarter],
            [yellow, black, 0, half],
            [cream, green, 0, eye],
            [pink, red, 180, half],
            [cream, blue, 0, ""],
            [red, pink, 90, eye],
            [black, yellow, 270, quarter],
            [green, cream, 90, eye],
            [yellow, red, 90, quarter],
            [cream, black, 270, half],
            [blue, pink, 0, ""],
            [cream, yellow, 180, quarter],
            [black, cream, 0, eye],
            [red, cream, 0, ""],
            [cream, blue, 90, half],
          ] as const
        ).entries()) {
          // Tile centres lie 92 apart, the width of a tile, so the squares touch without gaps.
          // Place 6 falls in column 2 of row 1, at x 46 and y -46.
          const tile = pen.at(-138 + (place % 4) * 92, -138 + Math.floor(place / 4) * 92, 1, turn);
          tile.fill("M-46 -46H46V46H-46Z", ground);
          if (path) tile.fill(path, colour);
          else {
            // A tile without a path gets a disc with its middle painted in the ground colour,
            // which reads as a ring. The smaller disc must follow the larger.
            tile.disc(0, 0, 46, colour);
            tile.disc(0, 0, 20, ground);
          }
        }
      },
      0,
    ),
  ],
  [
    "Speech bubble",
    "quote, comic, talk",
    shape(
      "speech bubble, editorial, magazine",
      (pen) => {
        const bubble =
          "M-150 -150H150C172 -150 186 -136 186 -114V66C186 88 172 102 150 102H4C-10 132 -46 160 -100 168C-76 146 -70 122 -74 102H-150C-172 102 -186 88 -186 66V-114C-186 -136 -172 -150 -150 -150Z";
        // The blue copy goes first and sits 18 units right and 20 down from the white one, so only
        // its edge shows as a shadow.
        pen.at(12, 14, 0.94).fill(bubble, blue);
        const own = pen.at(-6, -6, 0.94);
        own.fill(bubble, "#ffffff");
        // The outline follows the fill, because the fill would otherwise cover the inner half of
        // the line.
        own.line(bubble, black, 8);
      },
      0,
    ),
  ],
]);
