import { bloom, frond, gilt, laid, water } from "../art.ts";
import { pack } from "../pack.ts";
import { garland } from "../plants/arrangements.ts";
import { stocks } from "../plants/stocks.ts";

const mirrored = (kind: "olive" | "fern", colour: "olive" | "deep") =>
  [
    [frond(kind, colour), 208, 55, 190, 88, 0.97],
    [frond(kind, colour), 192, 55, 190, -88, 0.97, -1],
  ] as const;

export const dividers = pack("Dividers", "Dividers", [
  ["Rose garland", "chapter, ornament", garland(stocks.cream)],
  ["Blue garland", "chapter, summer", garland(stocks.meadow, 0, 120)],
  [
    "Two olive branches",
    "chapter, peace, simple",
    laid([400, 110], [...mirrored("olive", "olive"), [bloom("peony", "cream"), 200, 55, 62]]),
  ],
  ["Twig with berries", "chapter, leaves", water("leafDivider")],
  ["Moth between leaves", "chapter, night, gothic", gilt("mothDivider")],
  ["Moon on a string", "chapter, celestial, stars", gilt("starDivider")],
  [
    "Ferns and a daisy",
    "chapter, woodland, simple",
    laid([400, 110], [...mirrored("fern", "deep"), [bloom("daisy", "white"), 200, 55, 70]]),
  ],
  [
    "Five small blooms",
    "chapter, pause, flowers",
    laid(
      [400, 90],
      [
        ...([-1, 1] as const).flatMap((side) =>
          [22, 100, 172].map(
            (from) => [frond("olive", "sage"), 200 + side * from, 45, 74, side * 90, 0.97, side] as const,
          ),
        ),
        ...(["coral", "gold", "wine", "gold", "coral"] as const).map(
          (colour, place) =>
            [
              bloom(place % 2 ? "daisy" : "ranunculus", colour),
              44 + place * 78,
              45,
              [48, 60, 84, 60, 48][place]!,
              place * 40,
            ] as const,
        ),
      ],
    ),
  ],
]);
