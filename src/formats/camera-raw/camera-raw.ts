import { fileExtension, titleFromFileName } from "../../base/file-names.ts";
import { createWorkerPool } from "../../base/worker-pool.ts";
import { desktop } from "../../bridge/desktop.ts";
import { rawEndings } from "../../bridge/file-endings.ts";
import { pictures } from "../../store/pictures.ts";
import type { ImportResult } from "../import-result.ts";
import { pictureDesign } from "../picture/import-picture.ts";
import { type CameraFacts, cameraCaption } from "./camera-facts.ts";
import { isPhonePhoto } from "./phone-photo.ts";
import type { RawTask, UprightPhoto } from "./upright-photo.worker.ts";

export const isRawFileName = (name: string): boolean => rawEndings.includes(fileExtension(name));

const pool = createWorkerPool<RawTask, UprightPhoto>(
  () => new Worker(new URL("./upright-photo.worker.ts", import.meta.url), { type: "module" }),
  { size: 2, restAfter: 5000 },
);

export interface DecodedRaw {
  /** A JPEG, upright */
  readonly file: Blob;
  readonly picture: ImageBitmap;
  readonly facts: CameraFacts;
  /** Otherwise it is the largest preview that the camera laid into its file. */
  readonly isDeveloped: boolean;
  readonly isPhone: boolean;
}

/** Camera RAW, and the photos of phones, neither of which a browser shows */
export async function decodeRawFile(name: string, file: Blob): Promise<DecodedRaw> {
  const { decodeRaw, info } = desktop();
  const isPhone = await isPhonePhoto(name, file);
  const bytes = isPhone ? null : await decodeRaw?.(file, name).catch(() => null);
  const developed = bytes ? new Blob([bytes], { type: "image/jpeg" }) : null;
  // The codecs of Windows leave photos as the sensor lay.
  const isUpright = isPhone || (developed !== null && (await info()).platform !== "win32");
  const { facts, ...photo } = await pool.run({ file, developed, isUpright });
  if (!photo.file || !photo.picture)
    throw new Error(
      `${name}: no picture Vemble can read was found inside this ${isPhone ? "" : "RAW "}file.`,
    );
  const isDeveloped = isPhone || developed !== null;
  return { file: photo.file, picture: photo.picture, facts, isDeveloped, isPhone };
}

/** A photo becomes a design of its own size, and keeps every pixel of what the file shows. */
export async function importCameraRaw(name: string, file: Blob): Promise<ImportResult> {
  const decoded = await decodeRawFile(name, file);
  const { width, height } = decoded.picture;
  const source = await pictures.add(decoded.file, decoded.picture);
  const doc = pictureDesign(name, { source, width, height, kind: "photo" });
  const warnings = decoded.isPhone ? [] : [await describe(decoded)];
  return { doc, title: titleFromFileName(name), warnings, persona: "photo", fromVemble: false };
}

/** Previews are cut a little smaller than the sensor. */
const wholeShare = 0.9;

async function describe({ picture, facts, isDeveloped }: DecodedRaw): Promise<string> {
  const size = `${picture.width} × ${picture.height}`;
  if (isDeveloped) {
    const system = (await desktop().info()).platform === "win32" ? "Windows" : "macOS";
    const caption = cameraCaption(facts);
    return `Developed from RAW by ${system} (${size})${caption && ` · ${caption}`}.`;
  }
  const { width = 0, height = 0 } = facts;
  const taken = Math.max(width, height);
  const isWhole = Math.max(picture.width, picture.height) >= wholeShare * taken;
  const opened = isWhole
    ? `Opened the camera's ${taken ? "full-size " : ""}preview inside this RAW file (${size})`
    : `Opened the camera's preview inside this RAW file (${size}), which is smaller than the photo itself (${width} × ${height})`;
  return desktop().decodeRaw
    ? `${opened}.`
    : `${opened} — Vemble for Mac develops RAW files at full quality.`;
}
