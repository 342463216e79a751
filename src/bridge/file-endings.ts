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
 * The kinds of files that open as designs. This table feeds the dialogs and what the command line
 * accepts; a kind stands here only when its reader exists. Files of apps stand in their rows.
 */
const kinds = {
  designs: { name: "Vemble design", endings: ["vemble"] },
  pictures: {
    name: "Pictures",
    endings: ["png", "jpg", "jpeg", "webp", "svg", "gif", "bmp", "avif"],
  },
  photoshop: { name: "Photoshop", endings: ["psd", "psb"] },
  phones: { name: "HEIC photos", endings: phoneEndings },
  pdf: { name: "PDF and Illustrator", endings: ["pdf", "ai"] },
  creativeStudio: {
    name: "Morvanthe Creative Studio",
    endings: ["mvdesign"],
  },
  openRaster: { name: "OpenRaster", endings: ["ora"] },
  raw: { name: "Camera RAW", endings: rawEndings },
} satisfies Readonly<Record<string, FileFilter>>;

const allKinds: readonly FileFilter[] = Object.values(kinds);

/** All endings that the studio opens, lower case, without the point. */
export const openableEndings: readonly string[] = allKinds.flatMap((kind) => kind.endings);

/** Matches a name or path that the studio opens. */
export const OPENABLE = new RegExp(`\\.(${openableEndings.join("|")})$`, "i");

/** The same for sentences, by the names that people know */
export const openableText =
  "Vemble, Photoshop, Illustrator, PDF, SVG, Morvanthe Creative Studio, OpenRaster, pictures and camera RAW";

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
