import type { FontSubset } from "./subsets.ts";

export type FontCategory = "Serif" | "Sans" | "Display" | "Script" | "Hand" | "Mono";

export interface FontEntry {
  readonly family: string;
  readonly category: FontCategory;
  /** Absent for families of the system: the computer's own is used, or else the stand-in's files. */
  readonly files?: FontFiles;
}

/** The files that come with the studio: one for each weight, style and subset. */
export interface FontFiles {
  readonly weights: readonly number[];
  readonly italic: boolean;
  readonly subsets: readonly FontSubset[];
}

const upright = (weights: readonly number[], ...subsets: FontSubset[]): FontFiles => ({
  weights,
  italic: false,
  subsets: ["latin", ...subsets],
});
const withItalic = (weights: readonly number[], ...subsets: FontSubset[]): FontFiles => ({
  ...upright(weights, ...subsets),
  italic: true,
});

const all = [100, 200, 300, 400, 500, 600, 700, 800, 900];
const from = (lightest: number, heaviest = 900) =>
  all.filter((weight) => weight >= lightest && weight <= heaviest);

export const fontCatalogue: readonly FontEntry[] = [
  { family: "Georgia", category: "Serif" },
  { family: "Times New Roman", category: "Serif" },
  { family: "Palatino", category: "Serif" },
  {
    family: "Playfair Display",
    category: "Serif",
    files: withItalic(from(400), "latin-ext", "vietnamese", "cyrillic"),
  },
  {
    family: "Cormorant Garamond",
    category: "Serif",
    files: withItalic(from(300, 700), "latin-ext", "vietnamese", "cyrillic", "cyrillic-ext"),
  },
  {
    family: "EB Garamond",
    category: "Serif",
    files: withItalic(
      from(400, 800),
      "latin-ext",
      "vietnamese",
      "greek",
      "greek-ext",
      "cyrillic",
      "cyrillic-ext",
    ),
  },
  { family: "Libre Baskerville", category: "Serif", files: withItalic(from(400, 700), "latin-ext") },
  {
    family: "Lora",
    category: "Serif",
    files: withItalic(from(400, 700), "latin-ext", "vietnamese", "cyrillic", "cyrillic-ext"),
  },
  {
    family: "Merriweather",
    category: "Serif",
    files: withItalic(from(300), "latin-ext", "vietnamese", "cyrillic", "cyrillic-ext"),
  },
  { family: "Crimson Pro", category: "Serif", files: withItalic(from(200), "latin-ext", "vietnamese") },
  {
    family: "Spectral",
    category: "Serif",
    files: withItalic(from(200, 800), "latin-ext", "vietnamese", "cyrillic", "cyrillic-ext"),
  },
  { family: "IM Fell English", category: "Serif", files: withItalic([400]) },
  { family: "DM Serif Display", category: "Display", files: withItalic([400], "latin-ext") },
  { family: "Abril Fatface", category: "Display", files: upright([400], "latin-ext") },
  { family: "Cinzel", category: "Display", files: upright(from(400), "latin-ext") },
  { family: "Cinzel Decorative", category: "Display", files: upright([400, 700, 900], "latin-ext") },
  { family: "Uncial Antiqua", category: "Display", files: upright([400], "latin-ext") },
  { family: "Bebas Neue", category: "Display", files: upright([400], "latin-ext") },
  { family: "Righteous", category: "Display", files: upright([400], "latin-ext") },
  {
    family: "Lobster",
    category: "Display",
    files: upright([400], "latin-ext", "vietnamese", "cyrillic", "cyrillic-ext"),
  },
  { family: "Special Elite", category: "Display", files: upright([400], "latin-ext") },
  {
    family: "Inter",
    category: "Sans",
    files: withItalic(all, "latin-ext", "vietnamese", "greek", "greek-ext", "cyrillic", "cyrillic-ext"),
  },
  { family: "Arial", category: "Sans" },
  { family: "Trebuchet MS", category: "Sans" },
  {
    family: "Montserrat",
    category: "Sans",
    files: withItalic(all, "latin-ext", "vietnamese", "cyrillic", "cyrillic-ext"),
  },
  { family: "Poppins", category: "Sans", files: withItalic(all, "latin-ext", "devanagari") },
  {
    family: "Nunito",
    category: "Sans",
    files: withItalic(from(200), "latin-ext", "vietnamese", "cyrillic", "cyrillic-ext"),
  },
  {
    family: "Raleway",
    category: "Sans",
    files: withItalic(all, "latin-ext", "vietnamese", "cyrillic", "cyrillic-ext"),
  },
  {
    family: "Josefin Sans",
    category: "Sans",
    files: withItalic(from(100, 700), "latin-ext", "vietnamese"),
  },
  { family: "Fredoka", category: "Sans", files: upright(from(300, 700), "latin-ext", "hebrew") },
  {
    family: "Caveat",
    category: "Hand",
    files: upright(from(400, 700), "latin-ext", "cyrillic", "cyrillic-ext"),
  },
  { family: "Kalam", category: "Hand", files: upright([300, 400, 700], "latin-ext", "devanagari") },
  { family: "Patrick Hand", category: "Hand", files: upright([400], "latin-ext", "vietnamese") },
  { family: "Shadows Into Light", category: "Hand", files: upright([400], "latin-ext") },
  {
    family: "Amatic SC",
    category: "Hand",
    files: upright([400, 700], "latin-ext", "vietnamese", "hebrew", "cyrillic"),
  },
  { family: "Dancing Script", category: "Script", files: upright(from(400, 700), "latin-ext", "vietnamese") },
  {
    family: "Great Vibes",
    category: "Script",
    files: upright([400], "latin-ext", "vietnamese", "greek-ext", "cyrillic", "cyrillic-ext"),
  },
  { family: "Sacramento", category: "Script", files: upright([400], "latin-ext") },
  {
    family: "Pacifico",
    category: "Script",
    files: upright([400], "latin-ext", "vietnamese", "cyrillic", "cyrillic-ext"),
  },
  { family: "Satisfy", category: "Script", files: upright([400]) },
  { family: "Courier New", category: "Mono" },
  { family: "Courier Prime", category: "Mono", files: withItalic([400, 700], "latin-ext") },
];

export const fontFamilyNames: readonly string[] = fontCatalogue.map((entry) => entry.family);

/** The open family that stands in for one of the system where the computer lacks it. */
export const fontSubstitutes: Readonly<Record<string, string>> = {
  Georgia: "Gelasio",
  "Times New Roman": "Tinos",
  Arial: "Arimo",
  "Courier New": "Cousine",
  "Trebuchet MS": "Fira Sans",
  Palatino: "EB Garamond",
};

const worldwide = [
  "latin-ext",
  "vietnamese",
  "hebrew",
  "greek",
  "greek-ext",
  "cyrillic",
  "cyrillic-ext",
] as const;

/** Draws emoji where the computer has none. */
export const emojiFamily = "Noto Emoji";

/** Stand-ins that are no families of the catalogue themselves. */
const standInFiles: Readonly<Record<string, FontFiles>> = {
  [emojiFamily]: { weights: [400, 700], italic: false, subsets: ["emoji"] },
  Gelasio: withItalic(from(400, 700), "latin-ext", "vietnamese"),
  Tinos: withItalic([400, 700], ...worldwide),
  Arimo: withItalic(from(400, 700), ...worldwide),
  Cousine: withItalic([400, 700], ...worldwide),
  "Fira Sans": withItalic(all, "latin-ext", "vietnamese", "greek", "greek-ext", "cyrillic", "cyrillic-ext"),
};

const entries = new Map(fontCatalogue.map((entry) => [entry.family, entry]));

/** Every family whose files come with the studio. */
export const bundledFamilies: readonly string[] = [
  ...fontCatalogue.filter((entry) => entry.files).map((entry) => entry.family),
  ...Object.keys(standInFiles),
];

export const catalogueEntry = (family: string): FontEntry | undefined => entries.get(family);

export const filesOfFamily = (family: string): FontFiles | undefined =>
  entries.get(family)?.files ?? standInFiles[family];
