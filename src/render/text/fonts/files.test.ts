import { existsSync, readdirSync } from "node:fs";
import { expect, test } from "vitest";
import { filesOfFamily, fontCatalogue, fontSubstitutes } from "./catalogue.ts";
import { fontFilesOf, fontSlug, subsetsOf } from "./files.ts";
import { familyOfFace, fontStyleFromFileName } from "./font-file-name.ts";

const packages = new URL("../../../../node_modules/@fontsource/", import.meta.url);

test("every face that the catalogue offers is installed, and no weight is forgotten", async () => {
  const families = [...fontCatalogue.map((entry) => entry.family), ...Object.values(fontSubstitutes)];
  for (const family of families.filter((name) => filesOfFamily(name))) {
    const files = await fontFilesOf(family);
    const missing = files.filter(({ url }) => !existsSync(new URL(url.split("@fontsource/")[1], packages)));
    expect(missing, family).toEqual([]);
    const installed = readdirSync(new URL(`${fontSlug(family)}/files/`, packages));
    const latin = installed.filter((name) => /-latin-\d+-\w+\.woff2$/.test(name));
    expect(files.filter((file) => file.subset === "latin").length, family).toBe(latin.length);
  }
});

test("a text names the subsets that its letters need", () => {
  const offered = filesOfFamily("Inter")!.subsets;
  expect(subsetsOf("Lodz", offered)).toEqual(["latin"]);
  expect(subsetsOf("Łódź", offered)).toEqual(["latin", "latin-ext"]);
  expect(subsetsOf("Привет", offered)).toEqual(["cyrillic"]);
});

test.each([
  ["Roboto-BoldItalic.ttf", "Roboto", 700, "italic"],
  ["OpenSans_SemiBold.woff2", "Open Sans", 600, "normal"],
  ["Bodoni Ultra Light.otf", "Bodoni", 200, "normal"],
  ["Bold.ttf", "Bold", 700, "normal"],
  ["Moonlight-Bold.ttf", "Moonlight", 700, "normal"],
  ["BlackRose-Regular.ttf", "Black Rose", 400, "normal"],
])("%s is %s %i %s", (name, family, weight, style) => {
  expect(fontStyleFromFileName(name)).toEqual({ family, weight, style });
});

test.each([
  ["Myriad", "Bold Cond Italic", "Myriad Cond"],
  ["Myriad", "SemiExtended", "Myriad SemiExtended"],
  ["Archivo Narrow", "Narrow Bold", "Archivo Narrow"],
  ["Myriad", "Semibold", "Myriad"],
])("a face of %s called %s belongs to %s", (family, face, own) => {
  expect(familyOfFace(family, face)).toBe(own);
});
