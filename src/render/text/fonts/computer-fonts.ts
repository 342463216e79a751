import { createEmitter } from "../../../base/emitter.ts";
import { readStoredJson, writeStoredJson } from "../../../base/stored-json.ts";
import { createCanvas } from "../../canvas.ts";
import { fontFamilyNames } from "./catalogue.ts";
import { cleanFamily } from "./css-font.ts";
import { fontSet } from "./font-set.ts";

/** A family of this computer, or one added from font files. */
export interface ComputerFont {
  readonly family: string;
  readonly source: "system" | "file";
}

/** One face as the system lists it. */
export interface SystemFace {
  readonly family: string;
  readonly style: string;
  blob(): Promise<Blob>;
}

const storageKey = "vemble-computer-fonts-v1";
const longestName = 120;
const none: readonly ComputerFont[] = [];
const changes = createEmitter();

let fonts: readonly ComputerFont[] | null = null;

export function getComputerFonts(): readonly ComputerFont[] {
  if (typeof window === "undefined") return none;
  fonts ??= tidy(readStoredComputerFonts());
  return fonts;
}

export const getComputerFontsServer = (): readonly ComputerFont[] => none;

export const subscribeComputerFonts = (callback: () => void): (() => void) => changes.on(callback);

export function setComputerFonts(list: readonly ComputerFont[]): void {
  fonts = tidy(list);
  // Families from files come back with their files.
  writeStoredJson(
    storageKey,
    fonts.filter((font) => font.source === "system"),
  );
  changes.emit();
}

/** One entry for each family whatever its capitals, without the catalogue's own. */
function tidy(list: readonly ComputerFont[]): readonly ComputerFont[] {
  const seen = new Set(fontFamilyNames.map((family) => family.toLowerCase()));
  const kept = list.filter(({ family }) => {
    const name = family.toLowerCase();
    return !seen.has(name) && seen.add(name);
  });
  return kept.sort((a, b) => a.family.localeCompare(b.family));
}

function readStoredComputerFonts(): ComputerFont[] {
  const stored = readStoredJson<unknown>(storageKey, []);
  if (!Array.isArray(stored)) return [];
  return stored
    .filter((entry) => typeof entry?.family === "string")
    .map(({ family, source }) => ({
      family: family.slice(0, longestName),
      source: source === "file" ? "file" : "system",
    }));
}

type SystemFonts = { queryLocalFonts?(): Promise<SystemFace[]> };

const systemFonts = () => (typeof window === "undefined" ? undefined : (window as SystemFonts));

export const canListComputerFonts = (): boolean => typeof systemFonts()?.queryLocalFonts === "function";

export async function systemFaces(): Promise<SystemFace[]> {
  return (await systemFonts()?.queryLocalFonts?.()) ?? [];
}

/** Takes over the families that the system has now, and tells how many there are. */
export async function listComputerFonts(): Promise<number> {
  if (!canListComputerFonts()) {
    throw new Error("This browser can't list your fonts. Type a font's name instead, or add the font file.");
  }
  const faces = await systemFaces().catch(() => {
    throw new Error(
      "Vemble wasn't allowed to see your fonts. You can allow it from the address bar, or type a font's name instead.",
    );
  });
  const families = [...new Set(faces.map((face) => face.family).filter(Boolean))];
  setComputerFonts([
    ...getComputerFonts().filter((font) => font.source === "file"),
    ...families.map((family) => ({ family, source: "system" as const })),
  ]);
  return families.length;
}

const probe = "mmmmmmmmmmlli WQ@#&1 ag";

/** A family is there when some text in it differs from the same text in what the page falls back to. */
export function isFontInstalled(family: string): boolean {
  const context = fontSet() && createCanvas(4, 4).getContext("2d");
  if (!context) return false;
  const measure = (list: string) => {
    context.font = `72px ${list}`;
    const { width, actualBoundingBoxAscent } = context.measureText(probe);
    return `${width.toFixed(2)} ${actualBoundingBoxAscent.toFixed(1)}`;
  };
  return ["monospace", "serif", "sans-serif"].some(
    (fallback) => measure(`"${cleanFamily(family)}", ${fallback}`) !== measure(fallback),
  );
}

export function addComputerFontByName(name: string): string {
  const family = cleanFamily(name.trim().replace(/^["']|["']$/g, "")).slice(0, longestName);
  if (!family) throw new Error("Type the font's name, like it appears in Word or Font Book.");
  if (!isFontInstalled(family)) {
    throw new Error(
      `Vemble can't find "${family}" on this computer. Check the spelling (it's the family name, e.g. "Baskerville"), or add the font file instead.`,
    );
  }
  setComputerFonts([...getComputerFonts(), { family, source: "system" }]);
  return family;
}

export const removeComputerFont = (family: string): void =>
  setComputerFonts(getComputerFonts().filter((font) => font.family !== family));
