import { blobToDataURL, dataURLMime, dataURLToBytes, isPictureDataURL } from "../../base/data-url.ts";
import { newID } from "../../base/id.ts";
import { isSafeSvg } from "../../base/svg-safety.ts";
import type { PictureRef } from "../../design/records/index.ts";
import { isStoredPicture } from "../../store/picture-references.ts";
import { checkDocumentLimits, checkProjectData, projectLimits } from "./checks.ts";
import { checksumOf } from "./checksums.ts";
import type { PicturePlace, PicturePlaces } from "./on-disk.ts";
import { blobCrc32, type PackageEntry, writeStoredZip } from "./package.ts";
import { isPlainRecord, mapTexts, toPlainData, visitTexts } from "./plain-data.ts";
import { refuse } from "./project-error.ts";
import {
  assetReferencePrefix,
  cleanTitle,
  currentFormat,
  isPictureMember,
  longestName,
  type ProjectAsset,
  projectSignature,
  type VembleProjectFile,
} from "./project-file.ts";

export interface ProjectInput {
  readonly title: string;
  readonly templateID: string;
  readonly preset: string;
  readonly document: unknown;
  readonly createdAt?: string;
  readonly updatedAt?: string;
}

/** The picture behind a reference, or null when it is gone */
export type PictureSource = (reference: PictureRef) => Promise<Blob | null>;

/** From this size of all pictures on, the file is a package instead of JSON text. */
const packageThreshold = 64 * 2 ** 20;

export interface EncodedProject {
  readonly file: Blob;
  /** Empty when the file is text */
  readonly places: PicturePlaces;
}

/** The design as a file. Pictures go into it as they are, without being encoded or copied. */
export async function encodeProject(
  input: ProjectInput,
  pictureOf: PictureSource,
  threshold = packageThreshold,
): Promise<EncodedProject> {
  const { file, pictures } = await buildProjectFile(input, pictureOf);
  const total = file.assets.reduce((sum, asset) => sum + asset.bytes, 0);
  if (total < threshold) return { file: await asText(file, pictures), places: new Map() };
  return asPackage(file, pictures);
}

export const encodeProjectFile = async (...project: Parameters<typeof encodeProject>): Promise<Blob> =>
  (await encodeProject(...project)).file;

interface FoundPicture {
  /** The reference or data URL that stood in the document */
  readonly source: string;
  readonly blob: Blob;
}

/** The assets' `data` is empty: `pictures` holds them in the same order. */
export async function buildProjectFile(
  input: ProjectInput,
  pictureOf: PictureSource,
): Promise<{ file: VembleProjectFile; pictures: FoundPicture[] }> {
  const document = toPlainData(input.document);
  // First what the user can do something about: a page with too many layers is also an oversized list.
  checkDocumentLimits(document);
  checkProjectData(document);
  const now = new Date().toISOString();
  const { document: lightened, assets, pictures } = await extractEmbeddedAssets(document, pictureOf);
  const file: VembleProjectFile = {
    signature: projectSignature,
    formatVersion: currentFormat,
    application: "Vemble",
    createdAt: input.createdAt ?? now,
    updatedAt: input.updatedAt ?? now,
    project: {
      title: cleanTitle(input.title),
      templateID: input.templateID.slice(0, longestName),
      preset: input.preset.slice(0, longestName),
    },
    document: lightened,
    assets,
  };
  return { file, pictures };
}

/** Takes the pictures out of a document, in the order in which they are met, equal ones once. */
async function extractEmbeddedAssets(document: unknown, pictureOf: PictureSource) {
  const owners = new Map<string, Record<string, unknown>>();
  const inline = new Map<string, string>();
  visitTexts(document, (text, key, owner) => {
    if (isPictureMember(key) && (isStoredPicture(text) || isPictureDataURL(text))) {
      if (!owners.has(text)) owners.set(text, owner);
    } else if (isStoredPicture(text)) inline.set(text, "");
  });

  const assets: ProjectAsset[] = [];
  const pictures: FoundPicture[] = [];
  const idOf = new Map<string, string>();
  for (const [source, owner] of owners) {
    const blob = isStoredPicture(source) ? await pictureOf(source) : pictureOfDataURL(source);
    if (!blob) {
      // Opening the file will say that this one is missing; its layer keeps its place.
      idOf.set(source, `missing_${idOf.size + 1}`);
      continue;
    }
    let index = await indexOfEqual({ source, blob }, pictures);
    if (index < 0) {
      if (assets.length >= projectLimits.embeddedAssets)
        refuse("This project contains too many embedded assets.");
      if (blob.size > projectLimits.embeddedAssetBytes) refuse("An embedded asset is too large.");
      if (isSvg(blob) && !isSafeSvg(await blob.text())) refuse("This project contains an unsafe SVG asset.");
      assets.push(describeAsset(`asset_${assets.length + 1}`, blob, owner.metadata));
      index = pictures.push({ source, blob }) - 1;
    }
    idOf.set(source, assets[index].id);
  }
  for (const reference of inline.keys()) {
    const blob = await pictureOf(reference);
    if (blob) inline.set(reference, await blobToDataURL(blob));
  }

  const lightened = mapTexts(document, (text, key) => {
    const id = isPictureMember(key) ? idOf.get(text) : undefined;
    return id ? assetReferencePrefix + id : (inline.get(text) ?? text);
  });
  return { document: lightened, assets, pictures };
}

function describeAsset(id: string, blob: Blob, metadata: unknown): ProjectAsset {
  const known = isPlainRecord(metadata) ? metadata : null;
  const name = typeof known?.name === "string" ? known.name.slice(0, 240) : "";
  return {
    id,
    name: name || id,
    mime: blob.type || "application/octet-stream",
    bytes: blob.size,
    data: "",
    ...(known && { metadata: known }),
  };
}

function pictureOfDataURL(url: string): Blob {
  try {
    return new Blob([dataURLToBytes(url)], { type: dataURLMime(url) });
  } catch {
    return refuse(
      dataURLMime(url) === "image/svg+xml"
        ? "This project contains an unreadable SVG asset."
        : "This project contains an invalid embedded asset.",
    );
  }
}

const isSvg = (blob: Blob): boolean => blob.type === "image/svg+xml";

async function indexOfEqual(picture: FoundPicture, pictures: readonly FoundPicture[]): Promise<number> {
  for (const [index, other] of pictures.entries()) {
    if (other.blob.size !== picture.blob.size) continue;
    const [one, two] = [
      await checksumOf(other.source, other.blob),
      await checksumOf(picture.source, picture.blob),
    ];
    if (one === two && (await haveEqualBytes(other.blob, picture.blob))) return index;
  }
  return -1;
}

async function haveEqualBytes(one: Blob, other: Blob): Promise<boolean> {
  for (let start = 0, step = 2 ** 16; start < one.size; start += step, step = 2 ** 24) {
    const [a, b] = await Promise.all(
      [one, other].map(async (blob) => new Uint8Array(await blob.slice(start, start + step).arrayBuffer())),
    );
    if (a.some((byte, index) => byte !== b[index])) return false;
  }
  return true;
}

/** Each picture's text goes into the file by itself, so that no text ever holds them all. */
async function asText(file: VembleProjectFile, pictures: readonly FoundPicture[]): Promise<Blob> {
  const gap = newID();
  const assets = file.assets.map((asset) => ({ ...asset, data: gap }));
  const parts = JSON.stringify({ ...file, assets }, null, 2).split(gap);
  const body: BlobPart[] = [parts[0]];
  for (const [index, { blob }] of pictures.entries()) body.push(await blobToDataURL(blob), parts[index + 1]);
  return new Blob(body, { type: "application/json" });
}

async function asPackage(
  file: VembleProjectFile,
  pictures: readonly FoundPicture[],
): Promise<EncodedProject> {
  const assets = file.assets.map((asset) => ({
    ...asset,
    file: `assets/${asset.id}.${extensions[asset.mime] ?? "bin"}`,
  }));
  const entries: PackageEntry[] = [];
  for (const [name, text] of [
    ["mimetype", "application/vnd.morvanthe.vemble+json"],
    ["project.json", JSON.stringify({ ...file, assets }, null, 1)],
  ]) {
    const data = new Blob([text]);
    entries.push({ name, data, crc: await blobCrc32(data) });
  }
  for (const [index, { source, blob }] of pictures.entries())
    entries.push({ name: assets[index].file, data: blob, crc: await checksumOf(source, blob) });
  const before = entries.length - pictures.length;
  const { file: written, starts } = writeStoredZip(entries);
  const places = pictures.flatMap(({ source }, index): [string, PicturePlace][] => {
    const start = starts[before + index]!;
    const { data, crc } = entries[before + index]!;
    return isStoredPicture(source) ? [[source, { start, end: start + data.size, crc }]] : [];
  });
  return { file: written, places: new Map(places) };
}

const extensions: Readonly<Record<string, string>> = {
  "image/jpeg": "jpg",
  "image/png": "png",
  "image/webp": "webp",
  "image/svg+xml": "svg",
  "image/gif": "gif",
  "image/bmp": "bmp",
  "image/avif": "avif",
};
