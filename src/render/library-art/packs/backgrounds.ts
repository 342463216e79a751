/*
 * Builds the "Backgrounds" pack, whose entries are sheets of washed paper made from a paper colour
 * and a list of colour washes. Some sheets also take a painter for what lies on the paper, such as
 * stars, trees or snow. Painters work point by point: they get x, y and the colour so far in `to`,
 * and change that array in place. The helpers at the top make such painters out of functions that
 * give a strength for a point, and join several into one.
 */
import { pack } from "../pack.ts";
import { channels } from "../pens/sheet.ts";
import {
  aslant,
  atEdges,
  band,
  cells,
  fromBottom,
  fromTop,
  inMiddle,
  strewn,
  washedPaper,
} from "../surfaces/papers.ts";
import { caustics, ridges, spruces, sunOverSea, swell } from "../surfaces/scenery.ts";
import { mix, type Paint } from "../surfaces/surface.ts";

/**
 * Turns one colour and some strength functions into a painter. The colour is split into channels
 * once, here, and not again for the many points of a sheet.
 */
const specks = (colour: string, ...layers: ((x: number, y: number) => number)[]) => {
  const paint = channels(colour);
  return (x: number, y: number, to: number[]): void => {
    // Layers are mixed one after another into the same `to`, so where two of them overlap the
    // colour builds up and the stronger one does not simply win.
    for (const layer of layers) mix(to, paint, layer(x, y));
  };
};
/**
 * Two layers in one colour: the first has a fixed strength of 0.5, the second varies it by chance,
 * so that a chance of 0.5 gives 0.8 + 0.4 = 1.2.
 */
const stars = specks(
  "#f6efdc",
  strewn(17, 0.3, () => 0.5, 3),
  strewn(46, 0.35, (chance) => 0.8 + chance * 0.8, 5),
);

/** The glow around the larger sparks, soft to its rim */
const sparks = (x: number, y: number): number => {
  const [near] = cells(x, y, 51, 9);
  // The glow falls in a straight line and ends where `near` reaches 0.25; without the floor at 0
  // it would turn negative beyond that. At 0.1 it is 0.6, which Embers squares and halves to 0.18,
  // so the light gathers towards the middle.
  return Math.max(0, 1 - near * 4);
};

/**
 * Joins painters into one, since `specks` takes a single painter. The order given is the order of
 * painting, and a later one lies over the earlier: in Starry night the spruces come after the
 * stars and stand in front of them, while in First snow the flakes come last and fall before the
 * trees.
 */
const inTurn =
  (...paints: readonly Paint[]): Paint =>
  (x, y, to) => {
    for (const paint of paints) paint(x, y, to);
  };

/**
 * An entry holds a title, search words and the finished sheet. A wash without `where` names no
 * region, and the washes listed after it add darker edges, bands or a tint from one side. Rows of
 * spruces and ridges run from the smallest foot to the largest, the far ones first: Deep forest
 * has 400, 460, 520 and 566, with mist going from 0.8 down to 0.6 and then left out. Keep to that
 * order when adding a row, or a distant row may be painted over a near one.
 */
export const backgrounds = pack("Backgrounds", "Watercolour paper", [
  [
    "Midnight paper",
    "navy, dark, fantasy",
    washedPaper("watercolour, night, paper", "#d8d4e8", [
      { colour: "#2a2358", load: 0.95 },
      { colour: "#4b3a78", where: atEdges, load: 0.6 },
    ]),
  ],
  [
    "Starry night",
    "sky, galaxy, stars",
    washedPaper(
      "watercolour, night, paper",
      "#dfe2f0",
      [
        { colour: "#232c62", load: 0.9 },
        { colour: "#7a4a9c", where: band(300, 150), load: 0.5 },
        { colour: "#2b2858", where: atEdges, load: 0.6 },
      ],
      {
        specks: inTurn(
          stars,
          spruces([
            { colour: "#161a44", foot: 566, tall: 74 },
            { colour: "#0b0d26", foot: 596, tall: 110 },
          ]),
        ),
      },
    ),
  ],
  [
    "Dusk over the sea",
    "sunset, clouds, pink",
    washedPaper(
      "watercolour, sky, paper",
      "#fbeee2",
      [
        { colour: "#5560a6", where: fromTop(430), load: 1.4 },
        { colour: "#d9708a", where: band(330, 130), load: 1 },
        { colour: "#f0a95c", where: band(440, 110), load: 0.9 },
        { colour: "#8a5a8c", where: fromBottom(150), load: 0.7 },
      ],
      { specks: sunOverSea(200, 420, 40, 446, "#ffe3a8", "#5a4a82") },
    ),
  ],
  [
    "Soft sage",
    "green, calm, minimal",
    washedPaper("watercolour, pale, paper", "#f4f4e8", [
      { colour: "#8fac92", load: 0.75 },
      { colour: "#6f9478", where: atEdges, load: 0.5 },
    ]),
  ],
  [
    "Honey",
    "yellow, warm, summer",
    washedPaper("watercolour, warm, paper", "#fdf5e2", [
      { colour: "#e8ae58", load: 0.8 },
      { colour: "#d9825a", where: aslant, load: 0.6 },
    ]),
  ],
  [
    "Blushing rose",
    "pink, romance, wedding",
    washedPaper("watercolour, pale, paper", "#fdf3ee", [
      { colour: "#e7a3a4", load: 0.7 },
      { colour: "#c9708a", where: atEdges, load: 0.55 },
    ]),
  ],
  [
    "Storm at sea",
    "grey, ocean, drama",
    washedPaper(
      "watercolour, dark, paper",
      "#dfe6e8",
      [
        { colour: "#4f6f80", load: 0.85 },
        { colour: "#34495c", where: fromTop(420), load: 0.8 },
        { colour: "#4f8a86", where: fromBottom(240), load: 0.9 },
      ],
      { bloom: 0.9, specks: swell(380, "#1f3a48", "#7fb0ac") },
    ),
  ],
  [
    "Deep forest",
    "green, woodland, moss",
    washedPaper(
      "watercolour, dark, paper",
      "#eef0dc",
      [
        { colour: "#5f8a74", load: 0.7 },
        { colour: "#c4c07a", where: inMiddle, load: 0.3 },
        { colour: "#24423a", where: fromTop(330), load: 1.1 },
      ],
      {
        specks: spruces([
          { colour: "#7f9f88", foot: 400, tall: 120, mist: 0.8 },
          { colour: "#5b8270", foot: 460, tall: 150, mist: 0.75 },
          { colour: "#35604f", foot: 520, tall: 180, mist: 0.6 },
          { colour: "#142e27", foot: 566, tall: 190 },
        ]),
      },
    ),
  ],
  [
    "Lilac mist",
    "purple, fog, dream",
    washedPaper(
      "watercolour, pale, paper",
      "#f7f2fa",
      [
        { colour: "#ac98d0", load: 0.75 },
        { colour: "#e0a9bc", where: band(330, 120), load: 0.5 },
      ],
      {
        specks: ridges(
          [
            ["#b9a9d6", 370, 60],
            ["#9a8cc4", 430, 54],
            ["#7a70ae", 496, 46],
            ["#574f8e", 560, 36],
          ],
          "#efe6f4",
        ),
      },
    ),
  ],
  [
    "Embers",
    "fire, red, dragon",
    washedPaper(
      "watercolour, dark, paper",
      "#f5dcc4",
      [
        { colour: "#a83224", load: 0.75 },
        { colour: "#e07a2c", where: fromBottom(300), load: 0.8 },
        { colour: "#3a1620", where: fromTop(470), load: 0.95 },
      ],
      {
        specks: inTurn(
          specks("#f0702c", (x, y) => 0.5 * sparks(x, y) ** 2),
          specks(
            "#ffdc9a",
            strewn(34, 0.5, (chance) => 0.4 + chance * 1.1, 9),
            strewn(13, 0.22, () => 0.45, 12),
          ),
        ),
      },
    ),
  ],
  [
    "First snow",
    "winter, white, christmas",
    washedPaper(
      "watercolour, pale, paper",
      "#ffffff",
      [
        { colour: "#a9c2d8", load: 0.85 },
        { colour: "#7f9cc0", where: fromTop(420), load: 0.6 },
      ],
      {
        specks: inTurn(
          spruces([
            { colour: "#a9c0d4", foot: 500, tall: 96, mist: 0.8 },
            { colour: "#7f9dba", foot: 548, tall: 120, mist: 0.7 },
            { colour: "#56779a", foot: 590, tall: 130, mist: 0.3 },
          ]),
          specks(
            "#ffffff",
            strewn(30, 0.45, (chance) => 1 + chance * 2.4, 4),
            strewn(15, 0.3, () => 0.8, 7),
          ),
        ),
      },
    ),
  ],
  [
    "Tropical water",
    "turquoise, beach, summer",
    washedPaper(
      "watercolour, bright, paper",
      "#f0faf4",
      [
        { colour: "#35a8a8", load: 1 },
        { colour: "#1f6f9c", where: fromTop(380), load: 1 },
        { colour: "#f0d08a", where: fromBottom(150), load: 0.8 },
      ],
      { bloom: 0.5, specks: caustics("#eafff6") },
    ),
  ],
  [
    "Oxblood",
    "dark red, gothic, romance",
    washedPaper("watercolour, dark, paper", "#ecd6d0", [
      { colour: "#7a1c2c", load: 0.95 },
      { colour: "#4a1420", where: atEdges, load: 0.75 },
    ]),
  ],
  [
    "Bare paper",
    "cream, plain, simple",
    washedPaper("watercolour, pale, paper", "#fbf6ea", [
      { colour: "#e4cda8", load: 0.4 },
      { colour: "#c9a878", where: atEdges, load: 0.35 },
    ]),
  ],
]);
