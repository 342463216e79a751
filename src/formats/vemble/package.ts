import { crc32 } from "../../base/crc32.ts";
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

const localSignature = 0x04034b50;
const directorySignature = 0x02014b50;
const endSignature = 0x06054b50;
const endBytes = 22;
const localBytes = 30;
const directoryBytes = 46;
const longestComment = 65_535;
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
  const total = entries.reduce(
    (sum, entry, index) => sum + localBytes + directoryBytes + 2 * names[index].length + entry.data.size,
    endBytes,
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
    const local = record(localBytes, (field) => {
      field(4, localSignature);
      for (const value of [20, ...common]) field(2, value);
      for (const value of sizes) field(4, value);
      field(2, name.length);
    });
    const header = record(directoryBytes, (field) => {
      field(4, directorySignature);
      for (const value of [20, 20, ...common]) field(2, value);
      for (const value of sizes) field(4, value);
      for (const value of [name.length, 0, 0, 0, 0]) field(2, value);
      field(4, 0);
      field(4, offset);
    });
    body.push(local, name, data);
    directory.push(header, name);
    starts.push(offset + localBytes + name.length);
    offset += localBytes + name.length + data.size;
    directorySize += directoryBytes + name.length;
  });
  const end = record(endBytes, (field) => {
    field(4, endSignature);
    for (const value of [0, 0, entries.length, entries.length]) field(2, value);
    field(4, directorySize);
    field(4, offset);
  });
  return { file: new Blob([...body, ...directory, end], { type: "application/zip" }), starts };
}

/** Later entries of one name replace earlier ones. Never reads outside the file, whatever its offsets say. */
export async function readStoredZip(file: Blob): Promise<Map<string, FoundEntry>> {
  const tailStart = Math.max(0, file.size - endBytes - longestComment);
  const tail = await viewOf(file, tailStart, file.size);
  let end = tail.byteLength - endBytes;
  while (end >= 0 && tail.getUint32(end, true) !== endSignature) end -= 1;
  if (end < 0) refuse(damaged);

  const start = tail.getUint32(end + 16, true);
  const headers = readDirectory(await viewOf(file, start, tailStart + end), tail.getUint16(end + 10, true));
  const entries = await Promise.all(
    headers.map(async ({ name, size, crc, offset }): Promise<FoundEntry> => {
      const local = await viewOf(file, offset, offset + localBytes);
      if (local.byteLength < localBytes || local.getUint32(0, true) !== localSignature) refuse(damaged);
      const from = offset + localBytes + local.getUint16(26, true) + local.getUint16(28, true);
      if (from + size > start) refuse(damaged);
      return { name, crc, start: from, data: file.slice(from, from + size) };
    }),
  );
  return new Map(entries.map((entry) => [entry.name, entry]));
}

interface DirectoryHeader {
  readonly name: string;
  readonly size: number;
  readonly crc: number;
  readonly offset: number;
}

function readDirectory(view: DataView, count: number): DirectoryHeader[] {
  const headers: DirectoryHeader[] = [];
  let position = 0;
  while (headers.length < count) {
    const nameStart = position + directoryBytes;
    if (nameStart > view.byteLength || view.getUint32(position, true) !== directorySignature) refuse(damaged);
    if (view.getUint16(position + 10, true) !== 0)
      refuse(
        "That .vemble package was re-zipped with compression. Unzip it and zip it again with “store” only, or open the original.",
      );
    const nameLength = view.getUint16(position + 28, true);
    if (nameStart + nameLength > view.byteLength) refuse(damaged);
    headers.push({
      name: new TextDecoder().decode(new Uint8Array(view.buffer, nameStart, nameLength)),
      size: view.getUint32(position + 20, true),
      crc: view.getUint32(position + 16, true),
      offset: view.getUint32(position + 42, true),
    });
    position =
      nameStart + nameLength + view.getUint16(position + 30, true) + view.getUint16(position + 32, true);
  }
  return headers;
}

export async function isZipFile(file: Blob): Promise<boolean> {
  return file.size > 4 && (await viewOf(file, 0, 4)).getUint32(0, true) === localSignature;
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
