import { isPlainRecord } from "./plain-data.ts";

/** On every computer that the studio runs on */
const everywhere = [
  "Inter",
  "Georgia",
  "Arial",
  "Helvetica",
  "Times New Roman",
  "Verdana",
  "Trebuchet MS",
  "Courier New",
];

/** One sentence for each family that the design names and this computer may lack, in the order first met. */
export function missingFontWarnings(document: unknown, isThere: (family: string) => boolean): string[] {
  return [...familiesIn(document)]
    .filter((family) => !everywhere.includes(family) && !isThere(family))
    .map(
      (family) =>
        `Font “${family}” may not be installed. Vemble will use a browser substitute until you choose another font.`,
    );
}

function familiesIn(value: unknown, found = new Set<string>()): Set<string> {
  if (Array.isArray(value)) for (const element of value) familiesIn(element, found);
  else if (isPlainRecord(value)) {
    if (typeof value.fontFamily === "string" && value.fontFamily) found.add(value.fontFamily);
    for (const member of Object.values(value)) familiesIn(member, found);
  }
  return found;
}
