import type { DialogKind, FileFilter } from "./records.ts";

/** Camera RAW; the last is also what other programs call unnamed data. */
export const rawEndings: readonly string[] = [
  ...["cr2", "cr3", "crw", "nef", "nrw", "arw", "srf", "sr2", "dng", "orf", "rw2", "raf"],
  ...["pef", "srw", "x3f", "3fr", "erf", "kdc", "mef", "mos", "iiq", "rwl", "raw"],
];

/** Photos of phones */
export const phoneEndings: readonly string[] = ["heic", "heif"];

/** A photo, or the sidecar beside one, that a folder may bring by itself */
export const isWatchedPhoto = (name: string): boolean =>
  watchedEndings.has(name.slice(name.lastIndexOf(".") + 1).toLowerCase());

const watchedEndings = new Set([
  ...["jpg", "jpeg", "png", "webp", "gif", "avif", ...phoneEndings, "xmp"],
  ...rawEndings.filter((ending) => ending !== "raw"),
]);

/**
 * The kinds of files that open as designs. This table feeds the dialogs, what the command line accepts and every
 * sentence that names formats; a kind stands here only when its reader exists. Files of apps stand in their rows.
 */
const kinds = {
  designs: { name: "Vemble design", plural: "Vemble designs", endings: ["vemble"] },
  pictures: {
    name: "Pictures",
    plural: "pictures",
    endings: ["png", "jpg", "jpeg", "webp", "svg", "gif", "bmp", "avif"],
  },
  photoshop: { name: "Photoshop", plural: "Photoshop documents", endings: ["psd", "psb"] },
  phones: { name: "HEIC photos", plural: "HEIC photos", endings: phoneEndings },
  pdf: { name: "PDF and Illustrator", plural: "PDF and Illustrator files", endings: ["pdf", "ai"] },
  creativeStudio: {
    name: "Morvanthe Creative Studio",
    plural: "Morvanthe Creative Studio projects",
    endings: ["mvdesign"],
  },
  openRaster: { name: "OpenRaster", plural: "OpenRaster pictures", endings: ["ora"] },
  raw: { name: "Camera RAW", plural: "camera RAW", endings: rawEndings },
} satisfies Readonly<Record<string, FileFilter & { readonly plural: string }>>;

const allKinds: readonly (FileFilter & { readonly plural: string })[] = Object.values(kinds);

/** All endings that the studio opens, lower case, without the point. */
export const openableEndings: readonly string[] = allKinds.flatMap((kind) => kind.endings);

/** Matches a name or path that the studio opens. */
export const OPENABLE = new RegExp(`\\.(${openableEndings.join("|")})$`, "i");

/** "Vemble designs and pictures", for sentences. */
export const openableText: string = listText(allKinds.map((kind) => kind.plural));

/** For file inputs: ".vemble,.png,…" */
export const openableAccept: string = openableEndings.map((ending) => `.${ending}`).join(",");

/** What a dialog offers; an unknown kind gives a dialog without filters. */
export function dialogFilters(
  kind: DialogKind | string,
  more: readonly FileFilter[] = [],
): readonly FileFilter[] {
  if (kind === "vemble") return [kinds.designs];
  if (kind === "images") return [kinds.pictures];
  if (kind !== "open") return [];
  const all = [...allKinds, ...more];
  return [{ name: "Everything Vemble opens", endings: all.flatMap(({ endings }) => endings) }, ...all];
}

const exportNames: Readonly<Record<string, string>> = {
  psd: "Photoshop document",
  ai: "Illustrator (PDF-compatible)",
  pdf: "PDF",
  svg: "SVG",
  mvdesign: "Morvanthe Creative Studio project",
  ora: "OpenRaster",
  png: "PNG",
  jpg: "JPEG",
  webp: "WebP",
  zip: "Zip archive",
};

/** The one filter of an export dialog. Who types "cover.jpeg" means it. */
export function exportFilter(ending: string): FileFilter {
  const endings = ending === "jpg" ? ["jpg", "jpeg"] : [ending];
  return { name: exportNames[ending] ?? ending.toUpperCase(), endings };
}

function listText(words: readonly string[]): string {
  return words.length < 2 ? words.join("") : `${words.slice(0, -1).join(", ")} and ${words.at(-1)}`;
}
