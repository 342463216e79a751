import { pack } from "../pack.ts";
import { channels } from "../pens/sheet.ts";
import {
  aslant,
  atEdges,
  band,
  fromBottom,
  fromTop,
  inMiddle,
  strewn,
  washedPaper,
} from "../surfaces/papers.ts";
import { mix } from "../surfaces/surface.ts";

const specks = (colour: string, ...layers: ((x: number, y: number) => number)[]) => {
  const paint = channels(colour);
  return (x: number, y: number, to: number[]): void => {
    for (const layer of layers) mix(to, paint, layer(x, y));
  };
};
const stars = specks(
  "#f6efdc",
  strewn(17, 0.3, () => 0.5, 3),
  strewn(46, 0.35, (chance) => 0.8 + chance * 0.8, 5),
);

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
      { specks: stars },
    ),
  ],
  [
    "Dusk over the sea",
    "sunset, clouds, pink",
    washedPaper("watercolour, sky, paper", "#fbeee2", [
      { colour: "#5560a6", where: fromTop(460), load: 1.4 },
      { colour: "#d9708a", where: band(330, 130), load: 1 },
      { colour: "#f0a95c", where: fromBottom(330), load: 0.9 },
    ]),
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
      { bloom: 0.9 },
    ),
  ],
  [
    "Deep forest",
    "green, woodland, moss",
    washedPaper("watercolour, dark, paper", "#e2e8d8", [
      { colour: "#2f5a4a", load: 0.95 },
      { colour: "#a8b45c", where: inMiddle, load: 0.3 },
      { colour: "#24423a", where: atEdges, load: 0.7 },
    ]),
  ],
  [
    "Lilac mist",
    "purple, fog, dream",
    washedPaper("watercolour, pale, paper", "#f7f2fa", [
      { colour: "#ac98d0", load: 0.75 },
      { colour: "#7fa3cc", where: fromBottom(420), load: 0.55 },
    ]),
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
        specks: specks(
          "#ffd28a",
          strewn(34, 0.2, (chance) => 0.5 + chance * 0.8, 9),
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
        specks: specks(
          "#ffffff",
          strewn(30, 0.45, (chance) => 1.2 + chance * 2.6, 4),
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
      { bloom: 0.95 },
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
