/*
 * Builds the gradient pack by pairing outlines, written as SVG path strings, with lists of
 * coloured lights, and passing both to `melted`. Outlines are either fixed paths, circles from
 * `round`, or shapes computed by `around`, which walks once about the middle and asks a radius
 * function how far out to go. The full pages have no outline and give their lights directly to
 * `meltedPage`. Several light lists are shared between rows, so editing one changes more than one
 * picture.
 */
import { upTo } from "../../../design/templates/forms.ts";
import { pack } from "../pack.ts";
import { type Light, melted, meltedPage } from "../surfaces/blobs.ts";
import { round } from "../surfaces/washes.ts";

/**
 * A light is a colour followed by x and y. The four sit in the four quarters of the 400 by 400
 * square that the outlines are drawn in, so an outline filling the square meets them all.
 */
const peach: readonly Light[] = [
  ["#ff9a76", 90, 90],
  ["#ffd3a5", 320, 110],
  ["#ff6f91", 120, 320],
  ["#c56cf0", 330, 320],
];
/**
 * Shared by the lagoon, the pill and the falling drop. The deep blue sits at the lower left, and
 * the other three colours are much lighter.
 */
const ocean: readonly Light[] = [
  ["#2bc0e4", 100, 80],
  ["#eaecc6", 320, 90],
  ["#1f5fbf", 130, 330],
  ["#5ce1c1", 320, 310],
];
/**
 * Shared by the orb, the ring and the four-pointed star, which differ in the last argument of
 * `melted`: 150, 120 and none.
 */
const candy: readonly Light[] = [
  ["#ff8ad4", 90, 110],
  ["#ffe27a", 310, 80],
  ["#8a7bff", 110, 330],
  ["#7af0e2", 330, 320],
];
/**
 * Serves both outlines made by `waves`, the badge and the soft star.
 */
const ember: readonly Light[] = [
  ["#ffcf5c", 110, 90],
  ["#ff5e3a", 310, 130],
  ["#8a1f6a", 130, 340],
  ["#ff9f43", 320, 330],
];
const moss: readonly Light[] = [
  ["#d8f07a", 100, 100],
  ["#3fa66a", 320, 120],
  ["#124f4a", 130, 330],
  ["#f4e8a0", 330, 330],
];
/**
 * Shared by the clover and the ribbon wave; the dark blue at the lower left sets off the pink at
 * the upper right.
 */
const night: readonly Light[] = [
  ["#3a2fbf", 100, 90],
  ["#ff6fb5", 330, 110],
  ["#1a1a5c", 110, 320],
  ["#6f5cff", 320, 320],
];

/** An outline whose distance to the middle goes by the angle */
function around(far: (angle: number) => number): string {
  // Works in steps of one degree, converted to radians because both the cosine here and the radius
  // functions expect them.
  const spots = upTo(360).map((step) => {
    const angle = (step / 180) * Math.PI;
    // The radius is measured from the middle at 200, 200, so it must stay within 200 to remain
    // inside the square. `petals(6)` gives 108 + 82 = 190 at angle 0, hence "390.0 200.0", and
    // falls to 108 in the notch at 30 degrees.
    return `${(200 + Math.cos(angle) * far(angle)).toFixed(1)} ${(200 + Math.sin(angle) * far(angle)).toFixed(1)}`;
  });
  // Straight lines join the spots and Z links the last to the first. The radius must therefore
  // repeat after a full turn, which holds for whole numbers of petals or waves; a count of 2.5
  // would leave a step at the seam.
  return `M${spots.join("L")}Z`;
}

/** Round petals with notches between them */
const petals = (count: number, turn = 0): string =>
  around((angle) => 108 + 82 * Math.abs(Math.cos((count * (angle - turn)) / 2)) ** 0.55);

/** Soft points that go in and out by `wave` units */
const waves = (count: number, wave: number, turn = 0): string =>
  around((angle) => 188 - wave + wave * Math.cos(count * (angle - turn)));

/**
 * The power of 0.55 in `petals` fattens the petals and narrows the notches: where the cosine is
 * 0.5 the radius is about 164 instead of 149. A turn of a quarter pi puts the clover's four petals
 * on the diagonals, and minus half pi points one tip of the soft star straight up. Its wave of 38
 * swings the radius between 188 and 112, while the badge's 11 stays between 188 and 166. Page
 * lights reach down to y 570, so they don't follow the 400 unit square.
 */
export const gradientBlobs = pack("Gradient blobs", "Gradient blobs", [
  [
    "Peach cloud",
    "organic, abstract, pink",
    melted(
      "gradient, blob",
      "M96 62C158 10 262 44 312 96C380 150 398 250 338 306C282 362 230 330 168 356C98 384 22 330 20 246C18 176 34 114 96 62Z",
      peach,
    ),
  ],
  [
    "Lagoon",
    "organic, abstract, blue",
    melted(
      "gradient, blob",
      "M60 120C92 40 190 16 264 42C348 70 396 150 372 232C350 310 286 318 236 360C180 400 92 380 48 312C12 254 36 186 60 120Z",
      ocean,
    ),
  ],
  ["Candy orb", "circle, neon, holographic", melted("gradient, blob", round(200, 200, 186), candy, 150)],
  [
    "Ember sun",
    "circle, sunset, abstract",
    melted(
      "gradient, blob",
      round(200, 200, 186),
      [
        ["#ffe08a", 200, 40],
        ["#ff7a45", 200, 190],
        ["#c22f6a", 200, 330],
        ["#5a1f6a", 200, 420],
      ],
      40,
    ),
  ],
  [
    "Aura ring",
    "halo, circle, frame",
    melted("gradient, blob", `${round(200, 200, 188)}${round(200, 200, 118)}`, candy, 120),
  ],
  [
    "Moss stone",
    "organic, abstract, green",
    melted(
      "gradient, blob",
      "M128 50C214 12 330 44 364 128C396 210 372 300 300 346C226 392 120 380 62 318C8 260 8 184 44 124C62 92 92 66 128 50Z",
      moss,
    ),
  ],
  ["Soft flower", "flower, abstract, pink", melted("gradient, blob", petals(6), peach)],
  ["Violet clover", "flower, abstract, purple", melted("gradient, blob", petals(4, Math.PI / 4), night)],
  ["Wavy badge", "sunburst, seal, sale", melted("gradient, blob", waves(14, 11), ember)],
  [
    "Melting heart",
    "love, romance, abstract",
    melted(
      "gradient, blob",
      "M200 368C20 248 8 92 104 62C158 46 190 84 200 124C210 84 242 46 296 62C392 92 380 248 200 368Z",
      [
        ["#ff8fa8", 110, 100],
        ["#ffc07a", 300, 90],
        ["#e0356f", 180, 300],
        ["#8a3fd0", 320, 290],
      ],
    ),
  ],
  [
    "Arch at dawn",
    "door, window, modern",
    melted(
      "gradient, blob",
      "M70 386V170A130 148 0 0 1 330 170V386Z",
      [
        ["#ffd8a0", 200, 330],
        ["#ff9a8a", 200, 230],
        ["#9a7ad8", 200, 110],
        ["#4a4fae", 200, 20],
      ],
      40,
    ),
  ],
  [
    "Pill",
    "capsule, button, modern",
    melted("gradient, blob", "M100 110H300A90 90 0 0 1 300 290H100A90 90 0 0 1 100 110Z", ocean),
  ],
  [
    "Four-pointed star",
    "sparkle, abstract, retro",
    melted(
      "gradient, blob",
      "M200 8C212 150 250 188 392 200C250 212 212 250 200 392C188 250 150 212 8 200C150 188 188 150 200 8Z",
      candy,
    ),
  ],
  ["Soft star", "abstract, night, playful", melted("gradient, blob", waves(5, 38, -Math.PI / 2), ember, 60)],
  [
    "Falling drop",
    "water, tear, abstract",
    melted(
      "gradient, blob",
      "M200 10C250 110 336 180 336 266C336 340 276 392 200 392S64 340 64 266C64 180 150 110 200 10Z",
      ocean,
      60,
    ),
  ],
  [
    "Ribbon wave",
    "waves, banner, flow",
    melted(
      "gradient, blob",
      "M10 150C80 70 150 90 210 150S340 220 390 130V260C330 340 260 320 200 262S70 190 10 280Z",
      night,
      150,
    ),
  ],
  [
    "Aurora page",
    "background, neon, night",
    meltedPage("gradient, mesh", [
      ["#16123c", 60, 40, 2],
      ["#2bd4a8", 300, 170],
      ["#6a4cff", 120, 300],
      ["#0f1030", 340, 470, 2],
      ["#ff6fb5", 60, 560],
    ]),
  ],
  [
    "Sherbet page",
    "background, modern, summer",
    meltedPage("gradient, mesh", [
      ["#ffe9a8", 70, 60],
      ["#ff9f9f", 330, 150],
      ["#ffc9e0", 90, 330],
      ["#a0c8ff", 330, 440],
      ["#fff4dc", 110, 570],
    ]),
  ],
  [
    "Velvet page",
    "background, modern, thriller",
    meltedPage("gradient, mesh", [
      ["#1a0b1e", 80, 60, 2],
      ["#c2264a", 310, 210],
      ["#3a1046", 100, 340, 1.6],
      ["#ff7a3c", 350, 400, 0.5],
      ["#12081a", 180, 570, 2],
    ]),
  ],
]);
