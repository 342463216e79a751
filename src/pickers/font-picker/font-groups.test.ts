import { expect, test } from "vitest";
import { fontGroups } from "./font-groups.ts";

const sources = {
  used: ["Spectral", "Baskerville"],
  recent: ["Lora", "Spectral"],
  favourites: {
    fonts: ["Caveat"],
    kits: [{ id: "k", name: "Pen", colours: [], fonts: { heading: "Lora", body: "Lora", accent: "" } }],
  },
  computer: [
    { family: "Baskerville", source: "system" },
    { family: "Serifa", source: "file" },
  ],
  catalogue: [
    { family: "Caveat", category: "Hand" },
    { family: "DM Serif Display", category: "Display" },
    { family: "Lora", category: "Serif" },
  ],
} as unknown as Parameters<typeof fontGroups>[1];

const shown = (search: string) =>
  fontGroups(search, sources).map(
    ({ name, fonts }) => `${name}: ${fonts.map(({ family }) => family).join(", ")}`,
  );

test("fonts at hand come first, and one used here isn't recent too", () => {
  expect(shown("")).toEqual([
    "In this design: Baskerville, Spectral",
    "Recent: Lora",
    "Favourites: Caveat",
    "Brand kits: Lora",
    "On your computer: Baskerville, Serifa",
    "Serif: Lora",
    "Display: DM Serif Display",
    "Hand: Caveat",
  ]);
  expect(shown("Ser")).toEqual(["On your computer: Serifa", "Display: DM Serif Display"]);
  expect(fontGroups("bask", sources)[0].fonts).toEqual([{ family: "Baskerville", source: "system" }]);
});
