import { fontCatalogue, fontSubstitutes } from "./catalogue.ts";
import { cssFont, type FontStyle } from "./css-font.ts";
import { fontFilesOf } from "./files.ts";
import { announceFonts } from "./font-changes.ts";
import { subsetRanges } from "./subsets.ts";

/** A style with the characters that are set in it. */
export interface FontUse extends FontStyle {
  readonly text?: string | undefined;
}

/** Longest wait for fonts, in milliseconds */
const patience = 2500;

let declared: Promise<void> | null = null;

/**
 * Declares all families of the catalogue to the page, once. Nothing is loaded yet: the page loads a file when a
 * text first needs it. Families of the system that this computer lacks are declared with the files of their
 * stand-ins, so that texts naming them look alike everywhere.
 */
export function injectWebFonts(): Promise<void> {
  declared ??= typeof document === "undefined" ? Promise.resolve() : declareFonts();
  return declared;
}

async function declareFonts(): Promise<void> {
  const rules = await Promise.all(
    fontCatalogue.map(async ({ family, files }) => {
      if (files) return declarations(family, family);
      const standIn = fontSubstitutes[family];
      return standIn && !(await isOnComputer(family)) ? declarations(family, standIn) : "";
    }),
  );
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(rules.join(""));
  document.adoptedStyleSheets.push(sheet);
  announceFonts(new Set(fontCatalogue.map((entry) => entry.family)));
}

async function declarations(family: string, source: string): Promise<string> {
  const files = await fontFilesOf(source);
  return files
    .map(
      ({ weight, italic, subset, url }) =>
        `@font-face{font-family:"${family}";font-weight:${weight};font-style:${italic ? "italic" : "normal"};` +
        `src:url("${url}") format("woff2");unicode-range:${subsetRanges[subset]}}`,
    )
    .join("");
}

/** Asks for the face by its exact name: system look-alikes under the same name don't count. */
async function isOnComputer(family: string): Promise<boolean> {
  try {
    await new FontFace("probe", `local("${family}")`).load();
    return true;
  } catch {
    return false;
  }
}

/**
 * Resolves when the faces of these styles can be drawn, or after a while when they can't be had. Without a text
 * plain Latin letters are loaded.
 */
export async function waitForFonts(uses: readonly FontUse[]): Promise<void> {
  if (typeof document === "undefined" || !document.fonts) return;
  await injectWebFonts();
  const texts = new Map<string, Set<string>>();
  for (const use of uses) {
    const font = cssFont(use, 48);
    const letters = texts.get(font) ?? new Set();
    for (const letter of use.text || "BESbswy") letters.add(letter);
    texts.set(font, letters);
  }
  const missing = [...texts]
    .map(([font, letters]) => ({ font, text: [...letters].join("") }))
    .filter(({ font, text }) => !document.fonts.check(font, text));
  if (!missing.length) return;
  const arrived = new Set<string>();
  const loads = missing.map(async ({ font, text }) => {
    for (const face of await document.fonts.load(font, text)) arrived.add(face.family.replace(/^"|"$/g, ""));
  });
  await Promise.race([Promise.allSettled(loads), new Promise((resolve) => setTimeout(resolve, patience))]);
  // The page tells of arrived faces a little later; whoever waited here measures at once.
  announceFonts(arrived);
}
