import { shortPauses } from "../../../base/idle.ts";
import { bundledFamilies, emojiFamily, fontFamilyNames, fontSubstitutes } from "./catalogue.ts";
import { isFontInstalled } from "./computer-fonts.ts";
import { cssFont, type FontStyle } from "./css-font.ts";
import { fontFilesOf } from "./files.ts";
import { announceFonts } from "./font-changes.ts";
import { fontSet } from "./font-set.ts";
import { type DeclaredFace, isFoundAgain, readLostFaces, watchFaces } from "./lost-faces.ts";
import { subsetRanges } from "./subsets.ts";

/** A style with the characters that are set in it. */
export interface FontUse extends FontStyle {
  readonly text?: string | undefined;
}

/** Longest wait for fonts, in milliseconds: those of the studio come or fail long before, except on a very busy machine. */
const patience = 20_000;

/** Faces in one sheet: a browser takes 0.2 s for all two thousand. */
const facesAtOnce = 50;

let declared: Promise<void> | null = null;

const emojiOfSystems = ["Apple Color Emoji", "Segoe UI Emoji", "Noto Color Emoji"];

let emojiArePictures = false;

/** Letters that this computer draws as coloured pictures, where a font's outlines would be plain shapes */
export const isInColour = (text: string): boolean =>
  emojiArePictures && /\p{Emoji_Presentation}|\p{Emoji}\ufe0f/u.test(text);

const standIns = new Map<string, string>();

/** The family that is drawn in place of one of the system that this computer lacks */
export const standInFor = (family: string): string | null => standIns.get(family) ?? null;

/**
 * Declares all families of the studio, once. Nothing is loaded yet: a file comes when a text first needs it. Families
 * of the system that this computer lacks are declared with the files of their stand-ins, so that texts naming them look
 * alike everywhere.
 */
export function injectWebFonts(): Promise<void> {
  declared ??= fontSet() ? declareFonts() : Promise.resolve();
  return declared;
}

async function declareFonts(): Promise<void> {
  const missing = await Promise.all(
    Object.entries(fontSubstitutes).map(async ([family, standIn]) => {
      if (await isOnComputer(family)) return [];
      standIns.set(family, standIn);
      return declaredFaces(family, standIn);
    }),
  );
  emojiArePictures = (await Promise.all(emojiOfSystems.map(isOnComputer))).includes(true);
  const families = bundledFamilies.filter((family) => !emojiArePictures || family !== emojiFamily);
  const own = await Promise.all(families.map((family) => declaredFaces(family, family)));
  const faces = [...own, ...missing].flat();
  watchFaces((family) => declaredFaces(family, standInFor(family) ?? family));
  if (globalThis.document) {
    const pause = shortPauses();
    for (let place = 0; place < faces.length; place += facesAtOnce) {
      const sheet = new CSSStyleSheet();
      sheet.replaceSync(
        faces
          .slice(place, place + facesAtOnce)
          .map(faceRule)
          .join(""),
      );
      document.adoptedStyleSheets.push(sheet);
      // Asked for a style, the browser takes these up now; in the next frame all of them would hold up the page.
      void getComputedStyle(document.documentElement).color;
      await pause();
    }
  } else {
    for (const face of faces) fontSet()!.add(new FontFace(face.family, sourceOf(face), face));
  }
  announceFonts(new Set([...bundledFamilies, ...fontFamilyNames]));
}

async function declaredFaces(family: string, source: string): Promise<DeclaredFace[]> {
  const files = await fontFilesOf(source);
  return files.map(({ weight, italic, subset, url }) => ({
    family,
    url,
    weight: String(weight),
    style: italic ? "italic" : "normal",
    unicodeRange: subsetRanges[subset],
  }));
}

const sourceOf = ({ url }: DeclaredFace): string => `url("${url}") format("woff2")`;

const faceRule = (face: DeclaredFace): string =>
  `@font-face{font-family:"${face.family}";font-weight:${face.weight};font-style:${face.style};` +
  `src:${sourceOf(face)};unicode-range:${face.unicodeRange}}`;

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
 * Resolves when the faces of these styles can be drawn, or after a while when they can't be had. Tells the
 * families that are drawn with something else for now, so that nobody exports a stand-in unawares.
 */
export async function waitForFonts(uses: readonly FontUse[]): Promise<string[]> {
  const fonts = fontSet();
  if (!fonts) return [];
  await injectWebFonts();
  const faces = new Map<string, { family: string; letters: Set<string> }>();
  for (const use of uses) {
    const font = cssFont(use, 48);
    const face = faces.get(font) ?? { family: use.fontFamily || "Inter", letters: new Set() };
    for (const letter of use.text || "BESbswy") face.letters.add(letter);
    faces.set(font, face);
  }
  const wanted = [...faces].map(([font, { family, letters }]) => ({
    font,
    family,
    text: [...letters].join(""),
  }));
  const isThere = ({ font, family, text }: (typeof wanted)[number]) =>
    fonts.check(font, text) || isFoundAgain(family);
  const late = () => wanted.filter((face) => !isThere(face));
  const loading = late();
  if (loading.length) {
    const loads = Promise.all(loading.map(({ font, text }) => fonts.load(font, text))).catch(async () => {
      await fonts.ready;
      await readLostFaces();
    });
    await Promise.race([loads, new Promise((resolve) => setTimeout(resolve, patience))]);
    // The page tells of arrived faces a little later; whoever waited here measures at once.
    const arrived = loading.filter(isThere);
    if (arrived.length) announceFonts(new Set(arrived.map(({ family }) => family)));
  }
  const unknown = wanted.filter(({ family }) => !isAvailable(family));
  return [...new Set([...late(), ...unknown].map(({ family }) => family))];
}

/** Families met before, by whether this computer can draw them */
const available = new Map<string, boolean>();

function isAvailable(family: string): boolean {
  if (bundledFamilies.includes(family) || Object.hasOwn(fontSubstitutes, family)) return true;
  // A family that was missing may have been added since.
  if (!available.get(family)) available.set(family, isFontInstalled(family));
  return available.get(family)!;
}
