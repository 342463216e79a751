import { fileExtension } from "../base/file-names.ts";
import { openableText, phoneEndings, rawEndings } from "../bridge/file-endings.ts";
import { isPhonePhoto } from "./camera-raw/phone-photo.ts";
import type { ImportResult } from "./import-result.ts";
import { importPicture } from "./picture/import-picture.ts";
import { readSvg } from "./svg/read-svg.ts";
import { type FilePlace, readVembleProject, writeVembleProject } from "./vemble/index.ts";

export { writeOver } from "./vemble/on-disk.ts";

interface FileReader {
  readonly endings: readonly string[];
  read(name: string, file: Blob, place?: FilePlace): Promise<ImportResult>;
  /** Its first page alone, where there may be hundreds */
  readFirst?(name: string, file: Blob): Promise<ImportResult>;
}

/** One line a format. `bridge/file-endings.ts` lists the same endings for the host's dialogs. */
const readers: readonly FileReader[] = [
  { endings: ["vemble"], read: readVembleProject },
  { endings: ["png", "jpg", "jpeg", "webp", "gif", "bmp", "avif"], read: importPicture },
  { endings: ["svg"], read: readSvg },
  {
    endings: ["psd", "psb"],
    read: async (name, file) => (await import("./photoshop/import-photoshop.ts")).importPsd(name, file),
  },
  {
    endings: ["pdf", "ai"],
    read: async (name, file) => (await import("./pdf-reading/read-pdf.ts")).readPdf(name, file),
    readFirst: async (name, file) => (await import("./pdf-reading/read-pdf.ts")).readPdf(name, file, 1),
  },
  {
    endings: ["mvdesign"],
    read: async (name, file) =>
      (await import("./creative-studio/import-mvdesign.ts")).importCreativeStudio(name, file),
  },
  {
    endings: ["ora"],
    read: async (name, file) => (await import("./open-raster/import-ora.ts")).importOpenRaster(name, file),
  },
  {
    endings: [...rawEndings, ...phoneEndings],
    read: async (name, file) => (await import("./camera-raw/camera-raw.ts")).importCameraRaw(name, file),
  },
];

/** Every file that is opened or placed comes through here. Fails with a sentence for the user. */
export async function importAnyFile(
  name: string,
  content: Uint8Array<ArrayBuffer> | Blob,
  { firstPage = false, place }: { readonly firstPage?: boolean; readonly place?: FilePlace } = {},
): Promise<ImportResult> {
  const file = content instanceof Blob ? content : new Blob([content]);
  const ending = (await isPhonePhoto(name, file)) ? "heic" : fileExtension(name);
  const reader = readers.find(({ endings }) => endings.includes(ending));
  if (!reader) throw new Error(`Vemble can't open .${ending} files yet. Try ${openableText}.`);
  return firstPage && reader.readFirst ? reader.readFirst(name, file) : reader.read(name, file, place);
}

/** The same for what shall be one picture, be it a drawing. */
export async function importAsPicture(name: string, file: Blob): Promise<ImportResult> {
  const isCameras = rawEndings.includes(fileExtension(name)) || (await isPhonePhoto(name, file));
  return isCameras ? importAnyFile(name, file) : importPicture(name, file);
}

/** The two ways between a tab and its file */
export { importAnyFile as readDesignFile, writeVembleProject as writeDesignFile };
