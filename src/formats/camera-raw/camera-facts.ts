import { roundTo } from "../../base/maths.ts";
import { findLargestJpeg } from "./embedded-jpeg.ts";
import { exifOfHeif, isHeif } from "./heif-boxes.ts";

/** What a camera wrote into the file; only what was found */
export interface CameraFacts {
  readonly make?: string;
  readonly model?: string;
  readonly lens?: string;
  /** Millimetres */
  readonly focal?: number;
  readonly aperture?: number;
  readonly shutter?: string;
  readonly iso?: number;
  readonly taken?: string;
  readonly orientation?: number;
  readonly width?: number;
  readonly height?: number;
}

type FactsInMaking = { -readonly [Fact in keyof CameraFacts]: CameraFacts[Fact] };

/** Of a photo's file of any kind. What is damaged is left out. */
export function readCameraFacts(bytes: Uint8Array): CameraFacts {
  const facts: FactsInMaking = {};
  for (const start of factBlocks(bytes)) readTiff(bytes.subarray(start), facts);
  return facts;
}

/** Where blocks of camera data begin, each built like a small TIFF file */
function factBlocks(bytes: Uint8Array): readonly number[] {
  if (startsBlock(bytes, 0)) return [0];
  if (bytes[0] === 0xff && bytes[1] === 0xd8) return exifOfJpeg(bytes, 0);
  if (isHeif(bytes)) return [exifOfHeif(bytes) ?? []].flat();
  const head = latin1(bytes.subarray(0, 2 ** 16));
  const boxes = ["CMT1", "CMT2"].map((name) => head.indexOf(name) + 4);
  if (boxes.every((start) => start > 3 && startsBlock(bytes, start))) return boxes;
  // Pictures of other kinds hold the same block under a name of their own.
  const named = /(?:Exif\0\0|eXIf)(?=II\*\0|MM\0\*)/.exec(head);
  if (named) return [named.index + named[0].length];
  const preview = findLargestJpeg(bytes);
  return preview ? exifOfJpeg(bytes, preview.start) : [];
}

/** Cameras put other signs than 42 behind the byte order. */
const startsBlock = (bytes: Uint8Array, at: number): boolean =>
  (bytes[at] === 0x49 && bytes[at + 1] === 0x49) || (bytes[at] === 0x4d && bytes[at + 1] === 0x4d);

const latin1 = (bytes: Uint8Array): string => new TextDecoder("latin1").decode(bytes);

function exifOfJpeg(bytes: Uint8Array, start: number): readonly number[] {
  for (let at = start + 2; at + 10 < bytes.length && bytes[at] === 0xff; ) {
    const kind = bytes[at + 1];
    if (kind === 0xda) break;
    if (kind === 0xe1 && latin1(bytes.subarray(at + 4, at + 8)) === "Exif") return [at + 10];
    at += 2 + ((bytes[at + 2]! << 8) | bytes[at + 3]!);
  }
  return [];
}

const detailsTag = 0x8769;
const innerPicturesTag = 0x14a;
const orientationTag = 0x112;

type Value = string | number;

const tags: Readonly<Record<number, readonly [keyof CameraFacts, (value: Value) => Value | undefined]>> = {
  271: ["make", String],
  272: ["model", String],
  33434: ["shutter", (value) => shutterText(Number(value))],
  33437: ["aperture", (value) => roundTo(Number(value), 1) || undefined],
  34855: ["iso", Number],
  36867: ["taken", String],
  37386: ["focal", (value) => Math.round(Number(value)) || undefined],
  40962: ["width", Number],
  40963: ["height", Number],
  42036: ["lens", String],
};

const shutterText = (seconds: number): string | undefined => {
  if (!(seconds > 0)) return undefined;
  return seconds >= 1 ? `${roundTo(seconds, 1)}s` : `1/${Math.round(1 / seconds)}`;
};

const mostEntries = 600;
const deepest = 3;

function readTiff(bytes: Uint8Array, facts: FactsInMaking): void {
  if (bytes.length < 8) return;
  const data = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const little = bytes[0] === 0x49;
  const seen = new Set<number>();
  /** The sensor's picture is the largest of those that the file holds. */
  let largest = { width: 0, height: 0 };

  function readDirectory(at: number, depth: number): void {
    if (at < 8 || at + 2 > data.byteLength || depth > deepest || seen.has(at)) return;
    seen.add(at);
    const count = data.getUint16(at, little);
    if (count > mostEntries) return;
    const size = { width: 0, height: 0 };
    const deeper: number[] = [];
    for (let entry = at + 2; entry < at + 2 + 12 * count && entry + 12 <= data.byteLength; entry += 12) {
      const tag = data.getUint16(entry, little);
      const values = readValues(data, entry, little);
      const [value] = values;
      if (value === undefined) continue;
      if (tag === detailsTag || tag === innerPicturesTag) deeper.push(...values.slice(0, 8).map(Number));
      else if (tag === 0x100) size.width = Number(value);
      else if (tag === 0x101) size.height = Number(value);
      else if (tag === orientationTag && seen.size === 1) facts.orientation = Number(value);
      else if (tag in tags) {
        const [fact, read] = tags[tag]!;
        const found = read(value);
        if (found && facts[fact] === undefined) Object.assign(facts, { [fact]: found });
      }
    }
    if (size.width * size.height > largest.width * largest.height) largest = size;
    for (const inner of deeper) readDirectory(inner, depth + 1);
    const end = at + 2 + 12 * count;
    if (!depth && end + 4 <= data.byteLength) readDirectory(data.getUint32(end, little), 0);
  }

  readDirectory(data.getUint32(4, little), 0);
  if (largest.width && (facts.width ?? 0) * (facts.height ?? 0) < largest.width * largest.height)
    Object.assign(facts, largest);
}

/** Bytes of one value by the number of its type */
const valueSizes = [1, 1, 1, 2, 4, 8, 1, 1, 2, 4, 8, 4, 8];

/** What lies beyond the data is left out. */
function readValues(data: DataView, entry: number, little: boolean): readonly Value[] {
  const type = data.getUint16(entry + 2, little);
  const count = data.getUint32(entry + 4, little);
  const size = valueSizes[type] ?? 1;
  const start = count * size <= 4 ? entry + 8 : data.getUint32(entry + 8, little);
  if (!count || start + count * size > data.byteLength) return [];
  if (type === 2) {
    const text = latin1(new Uint8Array(data.buffer, data.byteOffset + start, count));
    return [text.split("\0")[0]!.trim()];
  }
  const read = (at: number): number | undefined => {
    if (type === 3) return data.getUint16(at, little);
    if (type === 4 || type === 13) return data.getUint32(at, little);
    if (type === 5) return data.getUint32(at, little) / (data.getUint32(at + 4, little) || Infinity);
    if (type === 10) return data.getInt32(at, little) / (data.getInt32(at + 4, little) || Infinity);
    return undefined;
  };
  const values = Array.from({ length: Math.min(count, 16) }, (_, index) => read(start + index * size));
  return values.filter((value) => value !== undefined);
}

/**
 * The camera's date and time as milliseconds in the time of this place; nothing when it is none, as of a camera whose
 * clock was never set.
 */
export function parseExifDateTime(text = ""): number | undefined {
  const found = /^(\d{4}):(\d\d):(\d\d)[ T](\d\d):(\d\d):(\d\d)/.exec(text);
  if (!found) return undefined;
  const [year, month, day, hour, minute, second] = found.slice(1).map(Number);
  if (!year || !month || !day) return undefined;
  return new Date(year, month - 1, day, hour, minute, second).getTime();
}

/** "Halden 61 · 24 mm ƒ/2.8 · 24 mm · ƒ/8 · 1/15 · ISO 200", of what is known */
export function cameraCaption({ make, model, lens, focal, aperture, shutter, iso }: CameraFacts): string {
  const [brand = ""] = make?.split(" ") ?? [];
  const named = model?.toLowerCase().startsWith(brand.toLowerCase());
  return [
    named ? model : [make, model].filter(Boolean).join(" "),
    lens,
    focal && `${focal} mm`,
    aperture && `ƒ/${aperture}`,
    shutter,
    iso && `ISO ${iso}`,
  ]
    .filter(Boolean)
    .join(" · ");
}
