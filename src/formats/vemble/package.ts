import { crc32 } from "../../base/crc32.ts";
import {
  findZipDirectory,
  readZipDirectory,
  zipBytes,
  zipDataStart,
  zipSignatures,
  zipTailBytes,
} from "../../base/zip-directory.ts";
import type { ByteSums } from "../../bridge/records.ts";
import { refuse } from "./project-error.ts";

/**
 * The large form of a project file: a ZIP archive whose entries are stored as they are. Neither side copies a
 * picture: the writer strings blobs together, the reader gives slices of the file.
 */
export interface PackageEntry {
  readonly name: string;
  readonly data: Blob;
  readonly crc: number;
}

export interface FoundEntry extends PackageEntry {
  /** Where its data begins in the file */
  readonly start: number;
  /** What its data really sum up to, where the host has found that out */
  readonly sums?: ByteSums;
}

/** By their names */
export type PackageEntries = ReadonlyMap<string, FoundEntry>;

/** Date and time as ZIP counts them, from 1980 on */
export interface ZipTime {
  readonly date: number;
  readonly time: number;
}

/** Keeps every offset and size within 32 bits */
const largestArchive = 0xfffffff0;
const utf8Names = 0x0800;
const firstOfJanuary1980: ZipTime = { date: 0x0021, time: 0 };

const damaged = "That .vemble package is damaged.";

/** `starts`: where each entry's data begins in it */
export function writeStoredZip(
  entries: readonly PackageEntry[],
  { date, time }: ZipTime = firstOfJanuary1980,
): { readonly file: Blob; readonly starts: readonly number[] } {
  const names = entries.map((entry) => new TextEncoder().encode(entry.name));
  const total = entries.reduce<number>(
    (sum, entry, index) =>
      sum + zipBytes.local + zipBytes.directory + 2 * names[index].length + entry.data.size,
    zipBytes.end,
  );
  if (total > largestArchive) refuse("This design is over 4 GB, which is more than a .vemble file can hold.");

  const body: BlobPart[] = [];
  const starts: number[] = [];
  const directory: BlobPart[] = [];
  let offset = 0;
  let directorySize = 0;
  entries.forEach(({ data, crc }, index) => {
    const name = names[index];
    const common = [utf8Names, 0, time, date] as const;
    const sizes = [crc, data.size, data.size] as const;
    const local = record(zipBytes.local, (field) => {
      field(4, zipSignatures.local);
      for (const value of [20, ...common]) field(2, value);
      for (const value of sizes) field(4, value);
      field(2, name.length);
    });
    const header = record(zipBytes.directory, (field) => {
      field(4, zipSignatures.directory);
      for (const value of [20, 20, ...common]) field(2, value);
      for (const value of sizes) field(4, value);
      for (const value of [name.length, 0, 0, 0, 0]) field(2, value);
      field(4, 0);
      field(4, offset);
    });
    body.push(local, name, data);
    directory.push(header, name);
    starts.push(offset + zipBytes.local + name.length);
    offset += zipBytes.local + name.length + data.size;
    directorySize += zipBytes.directory + name.length;
  });
  const end = record(zipBytes.end, (field) => {
    field(4, zipSignatures.end);
    for (const value of [0, 0, entries.length, entries.length]) field(2, value);
    field(4, directorySize);
    field(4, offset);
  });
  return { file: new Blob([...body, ...directory, end], { type: "application/zip" }), starts };
}

/** Later entries of one name replace earlier ones. Never reads outside the file, whatever its offsets say. */
export async function readStoredZip(file: Blob): Promise<Map<string, FoundEntry>> {
  const tailStart = Math.max(0, file.size - zipTailBytes);
  const directory = findZipDirectory(await viewOf(file, tailStart, file.size));
  if (!directory) return refuse(damaged);

  const { start, end, count } = directory;
  const headers = readZipDirectory(await viewOf(file, start, tailStart + end), count) ?? refuse(damaged);
  if (headers.some(({ isCompressed }) => isCompressed))
    refuse(
      "That .vemble package was re-zipped with compression. Unzip it and zip it again with “store” only, or open the original.",
    );
  const entries = await Promise.all(
    headers.map(async ({ name, size, crc, offset }): Promise<FoundEntry> => {
      const from =
        zipDataStart(await viewOf(file, offset, offset + zipBytes.local), offset) ?? refuse(damaged);
      if (from + size > start) refuse(damaged);
      return { name, crc, start: from, data: file.slice(from, from + size) };
    }),
  );
  return new Map(entries.map((entry) => [entry.name, entry]));
}

export async function isZipFile(file: Blob): Promise<boolean> {
  return file.size > 4 && (await viewOf(file, 0, 4)).getUint32(0, true) === zipSignatures.local;
}

const readingBytes = 16 * 2 ** 20;

/** Reads in pieces, so that a large picture is never in memory as a whole. */
export async function blobCrc32(data: Blob): Promise<number> {
  let sum = 0;
  for (let start = 0; start < data.size; start += readingBytes)
    sum = crc32(new Uint8Array(await data.slice(start, start + readingBytes).arrayBuffer()), sum);
  return sum;
}

/** Writes fields one after another, little-endian; what isn't written stays zero. */
function record(
  size: number,
  write: (field: (bytes: 2 | 4, value: number) => void) => void,
): Uint8Array<ArrayBuffer> {
  const view = new DataView(new ArrayBuffer(size));
  let position = 0;
  write((bytes, value) => {
    if (bytes === 2) view.setUint16(position, value, true);
    else view.setUint32(position, value, true);
    position += bytes;
  });
  return new Uint8Array(view.buffer);
}

async function viewOf(file: Blob, start: number, end: number): Promise<DataView> {
  return new DataView(await file.slice(start, end).arrayBuffer());
}
