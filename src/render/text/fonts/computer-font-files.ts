import { clamp } from "../../../base/maths.ts";
import { formatByteSize, pictureSizeLimits } from "../../../design/picture-intake.ts";
import {
  deleteVembleFontFile,
  type FontFileRecord,
  listVembleFontFiles,
  saveVembleFontFile,
} from "../../../store/local-store.ts";
import { parseFont } from "../outline/parse-font.ts";
import { type ComputerFont, getComputerFonts, setComputerFonts, systemFaces } from "./computer-fonts.ts";
import { cleanFamily } from "./css-font.ts";
import { announceFonts } from "./font-changes.ts";
import { fontStyleFromFileName } from "./font-file-name.ts";
import { fontSet } from "./font-set.ts";

type FontFileFace = Pick<FontFileRecord, "family" | "weight" | "style" | "data">;

/** A font's bytes with the face that they hold */
export interface FontBytes {
  readonly bytes: Uint8Array;
  readonly weight: number;
  readonly italic: boolean;
}

/** What the page draws with, for outlines to draw the same */
const registered = new Map<string, FontFileFace>();
let stored: Promise<void> | null = null;

/** Adds font files for good and tells their families; the first that fails ends the call. */
export async function addFontFiles(files: Iterable<File>): Promise<string[]> {
  const families: string[] = [];
  try {
    for (const file of files) families.push(await addFontFile(file));
  } finally {
    addFamilies(families);
  }
  return families;
}

async function addFontFile(file: File): Promise<string> {
  if (!/\.(ttf|otf|woff2?)$/i.test(file.name)) {
    throw new Error(`${file.name} isn't a font file Vemble can read (.ttf, .otf, .woff or .woff2).`);
  }
  const limit = pictureSizeLimits.font;
  if (file.size > limit) throw new Error(`${file.name} is over ${formatByteSize(limit)}.`);
  const data = await file.arrayBuffer();
  const named = fontStyleFromFileName(file.name);
  const own = await faceInFile(data);
  const face = {
    family: own.family || named.family,
    // Many names don't tell the weight; the font then does.
    weight: named.weight === 400 ? own.weight : named.weight,
    style: named.style,
    data,
  };
  await registerFontFace(face).catch(() => {
    throw new Error(`${file.name} couldn't be opened as a font.`);
  });
  await saveVembleFontFile({ ...face, name: file.name });
  return face.family;
}

/** What the font says of itself; a regular weight and no name when it can't be read. */
async function faceInFile(data: ArrayBuffer): Promise<{ family: string; weight: number }> {
  try {
    const font = await parseFont(new Uint8Array(data.slice(0)));
    const family = font.getName("preferredFamily", "en") ?? font.getName("fontFamily", "en") ?? "";
    const weight = Math.round((font["OS/2"].usWeightClass || 400) / 100) * 100;
    return { family: cleanFamily(family), weight: clamp(weight, 100, 900) };
  } catch {
    return { family: "", weight: 400 };
  }
}

async function registerFontFace(face: FontFileFace): Promise<void> {
  const bytes = new Uint8Array(face.data).slice();
  const loaded = await new FontFace(face.family, bytes, {
    weight: String(face.weight),
    style: face.style,
  }).load();
  fontSet()!.add(loaded);
  registered.set([face.family, face.weight, face.style].join("|"), face);
  announceFonts(new Set([face.family]));
}

/** Brings back the font files of earlier days, once. */
export function loadStoredFontFiles(): Promise<void> {
  stored ??= fontSet() ? restoreFontFiles() : Promise.resolve();
  return stored;
}

async function restoreFontFiles(): Promise<void> {
  const files = await listVembleFontFiles().catch(() => []);
  await Promise.allSettled(files.map(registerFontFace));
  addFamilies(files.map((file) => file.family));
}

function addFamilies(families: readonly string[]): void {
  if (!families.length) return;
  const added = families.map((family): ComputerFont => ({ family, source: "file" }));
  // Before the same family of the system, or removing it would leave its files behind.
  setComputerFonts([...added, ...getComputerFonts()]);
}

/** The page goes on drawing what it has loaded until it is loaded anew. */
export async function deleteFontFamilyFiles(family: string): Promise<void> {
  for (const file of await listVembleFontFiles()) {
    if (file.family === family) await deleteVembleFontFile(file.id);
  }
  for (const [key, face] of registered) if (face.family === family) registered.delete(key);
  setComputerFonts(getComputerFonts().filter((font) => font.family !== family));
}

/** The file that comes nearest to a style: one added to the studio, or else the system's own. */
export async function computerFontBytes(
  family: string,
  weight: number,
  italic: boolean,
): Promise<FontBytes | null> {
  await loadStoredFontFiles();
  const style = italic ? "italic" : "normal";
  const score = (face: FontFileFace) => Math.abs(face.weight - weight) - (face.style === style ? 1000 : 0);
  const [nearest] = [...registered.values()]
    .filter((face) => face.family === family)
    .sort((a, b) => score(a) - score(b));
  if (nearest) {
    const bytes = new Uint8Array(nearest.data).slice();
    return { bytes, weight: nearest.weight, italic: nearest.style === "italic" };
  }
  return systemFontBytes(family, weight, italic);
}

async function systemFontBytes(family: string, weight: number, italic: boolean): Promise<FontBytes | null> {
  try {
    const faces = (await systemFaces()).filter((face) => face.family === family);
    const isBold = (name: string) => /bold/i.test(name);
    const isSlanted = (name: string) => /italic|oblique/i.test(name);
    const bold = weight >= 600;
    const plainName = /^(regular|normal|book|roman)$/i;
    const face =
      faces.find(
        ({ style }) => (italic ? isSlanted(style) : plainName.test(style)) && isBold(style) === bold,
      ) ??
      faces.find(({ style }) => isSlanted(style) === italic && isBold(style) === bold) ??
      faces[0];
    if (!face) return null;
    const bytes = new Uint8Array(await (await face.blob()).arrayBuffer());
    return { bytes, weight: isBold(face.style) ? 700 : 400, italic: isSlanted(face.style) };
  } catch {
    return null;
  }
}
