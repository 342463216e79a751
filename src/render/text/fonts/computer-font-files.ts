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
import { familyOfFace, fontStyleFromFileName, lookOfName, otherWidth } from "./font-file-name.ts";
import { fontSet } from "./font-set.ts";
import { type FaceLook, nearestFace } from "./nearest-face.ts";

type FontFileFace = Pick<FontFileRecord, "family" | "weight" | "weights" | "style" | "data">;

/** A font's bytes with the face that they hold */
export interface FontBytes extends FaceLook {
  readonly bytes: Uint8Array;
  /** The file holds other weights as well: this one is to be asked of it. */
  readonly varies: boolean;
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
    ...(own.weights && { weights: own.weights }),
    style: own.italic ? "italic" : named.style,
    data,
  } as const;
  const loaded = await loadFontFace(face).catch(() => {
    throw new Error(`${file.name} couldn't be opened as a font.`);
  });
  registerFontFace(face, loaded);
  await saveVembleFontFile({ ...face, name: file.name });
  return face.family;
}

/** What the font says of itself; a regular weight and no name when it can't be read. */
async function faceInFile(data: ArrayBuffer): Promise<FaceLook & Pick<FontFileRecord, "family" | "weights">> {
  try {
    const font = await parseFont(new Uint8Array(data.slice(0)));
    const family = font.getName("preferredFamily", "en") ?? font.getName("fontFamily", "en") ?? "";
    const face = font.getName("preferredSubfamily", "en") ?? "";
    const weight = Math.round((font["OS/2"].usWeightClass || 400) / 100) * 100;
    const { wght } = font.variationAxes;
    return {
      family: cleanFamily(familyOfFace(family, face)),
      weight: clamp(weight, 100, 900),
      weights: wght && [wght.min, wght.max],
      // The names of many files say no more than "It".
      italic: font.italicAngle !== 0 || font["OS/2"].fsSelection.italic,
    };
  } catch {
    return { family: "", weight: 400, italic: false };
  }
}

async function loadFontFace({ family, weight, weights, style, data }: FontFileFace): Promise<FontFace> {
  const look = { weight: weights?.join(" ") ?? String(weight), style };
  return new FontFace(family, new Uint8Array(data).slice(), look).load();
}

/** Of two files for one style, the page draws with the one that comes last. */
function registerFontFace(face: FontFileFace, loaded: FontFace): void {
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
  const inOrder = files.toSorted((a, b) => a.createdAt.localeCompare(b.createdAt));
  const loading = inOrder.map((file) => loadFontFace(file).catch(() => null));
  for (const [index, loaded] of (await Promise.all(loading)).entries())
    if (loaded) registerFontFace(inOrder[index]!, loaded);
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

/** The file that the page takes for a style: one added to the studio, or else the system's own. */
export async function computerFontBytes(
  family: string,
  weight: number,
  italic: boolean,
): Promise<FontBytes | null> {
  await loadStoredFontFiles();
  const added = [...registered.values()]
    .filter((face) => face.family === family)
    .map(({ weight: own, weights, style, data }) => ({
      weight: weights ? clamp(weight, ...weights) : own,
      italic: style === "italic",
      varies: weights !== undefined,
      data,
    }));
  const [nearest] = nearestFace(added, weight, italic);
  if (!nearest) return systemFontBytes(family, weight, italic);
  const { data, ...look } = nearest;
  return { ...look, bytes: new Uint8Array(data).slice() };
}

async function systemFontBytes(family: string, weight: number, italic: boolean): Promise<FontBytes | null> {
  try {
    const faces = (await systemFaces())
      .filter((face) => face.family === family)
      .map((face) => ({ face, ...lookOfName(face.style) }));
    const usual = faces.filter(({ face }) => !otherWidth.test(face.style));
    const [nearest] = nearestFace(usual.length ? usual : faces, weight, italic);
    if (!nearest) return null;
    const { face, ...look } = nearest;
    return { ...look, varies: false, bytes: new Uint8Array(await (await face.blob()).arrayBuffer()) };
  } catch {
    return null;
  }
}
