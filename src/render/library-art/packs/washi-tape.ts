/*
 * Makes strips of tape by laying a pattern over a base colour. Small figures are written as SVG
 * path strings around the origin, so that repeated can set them out in rows, enlarge and turn
 * them; other patterns are checks, stripes and bands. tape takes the pattern as a function that
 * paints on a canvas context, or undefined for a plain strip, along with options such as a seed
 * and the kind of end. The torn paper strips come from cut instead.
 */
import { radians } from "../../../base/maths.ts";
import { sparkle, star } from "../../../design/templates/forms.ts";
import { cut } from "../art.ts";
import { pack } from "../pack.ts";
import { bands, both, gingham, repeated, stripes, tape } from "../surfaces/tape.ts";
import { round } from "../surfaces/washes.ts";

const heart = "M0 8C-13 -1 -11 -9 -5 -9C-2 -9 0 -7 0 -5C0 -7 2 -9 5 -9C11 -9 13 -1 0 8Z";
/**
 * Five overlapping circles around an empty middle: they come no nearer to the origin than 5.4 -
 * 4.2 = 1.2. The daisies close that gap with a disc of radius 3, listed after the petals.
 */
const petals = [0, 72, 144, 216, 288]
  .map((turn) => {
    // The turns above are in degrees, but cosine and sine need radians.
    const angle = radians(turn);
    return round(Math.cos(angle) * 5.4, Math.sin(angle) * 5.4, 4.2);
  })
  .join("");
const leaf = "M-9 0C-4 -6 5 -6 10 0C5 6 -4 6 -9 0Z";
const book = "M-10 -6C-6 -9 -2 -8 0 -6C2 -8 6 -9 10 -6V7C6 4 2 5 0 7C-2 5 -6 4 -10 7Z";
/**
 * Two arcs between the same ends. The large one bulges left to x -9.5, the shallower one of radius
 * 11 to about -1.7, which leaves a crescent nearly 8 thick with its horns at x 3.
 */
const moon = "M3 -9A9.5 9.5 0 1 0 3 9A11 11 0 0 1 3 -9Z";
const paw = `${round(0, 3, 5)}${round(-6, -3, 2.4)}${round(-2.2, -6, 2.4)}${round(2.4, -6, 2.4)}${round(6, -3, 2.4)}`;
/**
 * The fruits without their stalks, which need another colour. The cherries row lists the stalks
 * first and ends them at y 2, so the fruits cover their feet.
 */
const cherry = `${round(-5, 5, 4.4)}${round(5, 6, 4.4)}`;
/**
 * Cap and stem are one path with a gap from y 0 to 1 between them. The pale spots are a second
 * layer in the toadstools row.
 */
const mushroom = "M-10 0C-10 -13 10 -13 10 0ZM-3 1H3L4 9H-4Z";

/**
 * In the thin rainbow a band starts where the one before ends, 8 + 11 = 19 and 19 + 11 = 30, so
 * changing one thickness means moving the bands that follow.
 */
export const washiTapes = pack("Washi & tape", "Washi & tape", [
  ["Red gingham", "picnic, kitchen, checked", tape("washi tape, strip", "#fbf2e4", gingham("#c8323a"))],
  [
    "Blue gingham",
    "kitchen, picnic, checked",
    tape("washi tape, strip", "#f6f4ec", gingham("#3f6fa8"), { seed: 2 }),
  ],
  [
    "Candy stripes",
    "pink, diagonal, party",
    tape("washi tape, strip", "#fff4ee", stripes(["#e8708a", "none"], 13, 40), { seed: 3 }),
  ],
  [
    "Autumn stripes",
    "orange, retro, diagonal",
    tape(
      "washi tape, strip",
      "#f2dcae",
      stripes(["#c8643a", "none", "#8a3a2c", "none", "#e0a03c", "none"], 12, 34),
      { seed: 4 },
    ),
  ],
  [
    "White dots",
    "teal, simple, spots",
    tape("washi tape, strip", "#3f8a86", repeated([["#f8f4e6", round(0, 0, 5)]], { step: 24 }), { seed: 5 }),
  ],
  [
    "Little hearts",
    "love, romance, valentine",
    tape("washi tape, strip", "#f6c9cc", repeated([["#b8283e", heart]], { step: 32, rows: 2, size: 1.15 }), {
      seed: 6,
    }),
  ],
  [
    "Daisies",
    "flowers, spring, yellow",
    tape(
      "washi tape, strip",
      "#e9b43c",
      repeated(
        [
          ["#fffaf0", petals],
          ["#c8643a", round(0, 0, 3)],
        ],
        { step: 36, rows: 2, size: 1.5 },
      ),
      { seed: 7 },
    ),
  ],
  [
    "Night sky",
    "stars, moon, navy",
    tape(
      "washi tape, strip",
      "#222c5a",
      both(
        repeated([["#f2d27a", moon]], { step: 74, rows: 1, size: 1.7 }),
        repeated([["#f8f0d8", star(0, 0, 5, 2)]], { step: 37, rows: 3 }),
      ),
      { seed: 8 },
    ),
  ],
  [
    "Leaves on cream",
    "botanical, green, calm",
    tape(
      "washi tape, strip",
      "#f4eedc",
      repeated([["#5c8262", leaf]], { step: 30, rows: 3, size: 1.2, turn: 35 }),
      { seed: 9 },
    ),
  ],
  [
    "Open books",
    "reading, library, bookish",
    tape(
      "washi tape, strip",
      "#7a3a44",
      repeated([["#f6ead2", book]], { step: 42, rows: 2, size: 1.3, turn: 8 }),
      { seed: 10 },
    ),
  ],
  [
    "Cat paws",
    "pet, cute, animal",
    tape(
      "washi tape, strip",
      "#cfc4e2",
      repeated([["#5a4a7c", paw]], { step: 38, rows: 2, size: 1.25, turn: 18 }),
      { seed: 11 },
    ),
  ],
  [
    "Cherries",
    "cherry, fruit, summer",
    tape(
      "washi tape, strip",
      "#fdf3e0",
      repeated(
        [
          [
            "#5c8a4c",
            "M-5 2C-4 -6 2 -10 6 -11L7 -9C3 -8 -2 -4 -3 2ZM4 2C4 -4 5 -8 6 -10L8 -9C6 -6 6 -2 6 2Z",
          ],
          ["#c8283a", cherry],
        ],
        { step: 38, rows: 2, size: 1.25 },
      ),
      { seed: 12 },
    ),
  ],
  [
    "Toadstools",
    "mushroom, forest, cottagecore",
    tape(
      "washi tape, strip",
      "#dfe6cc",
      repeated(
        [
          ["#c8402f", mushroom],
          ["#fff8ea", `${round(-4, -5, 1.6)}${round(3, -6, 1.8)}`],
        ],
        { step: 40, rows: 2, size: 1.3 },
      ),
      { seed: 13 },
    ),
  ],
  [
    "Gold sparkle",
    "glitter, party, christmas",
    tape(
      "washi tape, strip",
      "#d2a048",
      both(
        bands([
          [6, 3, "#f6e2a8"],
          [75, 3, "#f6e2a8"],
        ]),
        repeated([["#fff3cc", sparkle(0, 0, 11)]], { step: 40, rows: 2 }),
      ),
      { seed: 14 },
    ),
  ],
  [
    "Notebook lines",
    "school, paper, writing",
    tape(
      "washi tape, strip",
      "#dfe8f2",
      bands([
        [18, 1.4, "#5f86b8"],
        [32, 1.4, "#5f86b8"],
        [46, 1.4, "#5f86b8"],
        [60, 1.4, "#5f86b8"],
        [74, 1.4, "#5f86b8"],
      ]),
      { end: "torn", seed: 15 },
    ),
  ],
  [
    "Masking tape",
    "plain, beige, torn",
    tape("washi tape, strip", "#d8b872", undefined, { end: "torn", seed: 16, clear: 0.87 }),
  ],
  ["Torn paper strips", "note, label, kraft", cut("tornStrip")],
  [
    "Black and white checks",
    "race, ska, modern",
    tape(
      "washi tape, strip",
      "#f8f4ea",
      (context) => {
        context.fillStyle = "#221e24";
        // Six rows by 30 columns of 14 cover 420 by 84, counted from the corner at 0, 0.
        for (let row = 0; row < 6; row++)
          for (let column = 0; column < 30; column++)
            if ((row + column) % 2) context.fillRect(column * 14, row * 14, 14, 14);
      },
      { end: "straight", seed: 18 },
    ),
  ],
  [
    "Thin rainbow",
    "pride, colours, stripes",
    tape(
      "washi tape, strip",
      "#fff8ec",
      bands([
        [8, 11, "#d8434a"],
        [19, 11, "#ee8f3c"],
        [30, 11, "#f2c94c"],
        [41, 11, "#5faa6a"],
        [52, 11, "#4a80c4"],
        [63, 11, "#7d5ab4"],
      ]),
      { end: "torn", seed: 19, height: 62 },
    ),
  ],
]);
