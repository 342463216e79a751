import type { FontCategory, FontEntry } from "../../render/text/fonts/catalogue.ts";
import type { ComputerFont } from "../../render/text/fonts/computer-fonts.ts";
import type { Favourites } from "../../store/favourites.ts";

export interface ListedFont {
  readonly family: string;
  /** Only for families that the studio doesn't bring itself */
  readonly source?: ComputerFont["source"] | undefined;
}

export interface FontGroup {
  readonly name: string;
  readonly fonts: readonly ListedFont[];
}

interface FontSources {
  readonly used: readonly string[];
  readonly recent: readonly string[];
  readonly favourites: Pick<Favourites, "fonts" | "kits">;
  readonly computer: readonly ComputerFont[];
  readonly catalogue: readonly FontEntry[];
}

export const computerGroup = "On your computer";

const categories: readonly FontCategory[] = ["Serif", "Display", "Sans", "Script", "Hand", "Mono"];

/** The families that hold the searched letters: first what is at hand, then the catalogue by kind. */
export function fontGroups(search: string, sources: FontSources): FontGroup[] {
  const { used, recent, favourites, computer, catalogue } = sources;
  const wanted = search.trim().toLowerCase();
  const sourceOf = new Map(computer.map((font) => [font.family, font.source]));
  const group = (name: string, families: readonly string[], marked = false): FontGroup => ({
    name,
    fonts: [...new Set(families)]
      .filter((family) => family.toLowerCase().includes(wanted))
      .map((family) => (marked ? { family, source: sourceOf.get(family) } : { family })),
  });
  const kitFonts = favourites.kits.flatMap(({ fonts }) =>
    [fonts.heading, fonts.body, fonts.accent].flatMap((family) => family || []),
  );
  return [
    group(
      "In this design",
      [...used].sort((a, b) => a.localeCompare(b)),
      true,
    ),
    group(
      "Recent",
      recent.filter((family) => !used.includes(family)),
      true,
    ),
    group("Favourites", favourites.fonts),
    group("Brand kits", kitFonts),
    group(
      computerGroup,
      computer.map((font) => font.family),
      true,
    ),
    ...categories.map((category) =>
      group(
        category,
        catalogue.filter((entry) => entry.category === category).map((entry) => entry.family),
      ),
    ),
  ].filter(({ fonts }) => fonts.length > 0);
}
