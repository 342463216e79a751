/** What the directory of a ZIP archive says of an entry */
export interface ZipEntryHeader {
  readonly name: string;
  /** Bytes, as they lie in the archive */
  readonly size: number;
  readonly crc: number;
  /** Where the entry's own header begins */
  readonly offset: number;
  readonly isCompressed: boolean;
}

export const zipSignatures = { local: 0x04034b50, directory: 0x02014b50, end: 0x06054b50 } as const;
/** Bytes of the records' fixed parts */
export const zipBytes = { local: 30, directory: 46, end: 22 } as const;
const longestComment = 65_535;

/** Bytes at the end of an archive in which its last record begins */
export const zipTailBytes = zipBytes.end + longestComment;

/** Where the directory begins, and how many entries it has. `tail`: the archive's last bytes; null when none is there */
export function findZipDirectory(tail: DataView): {
  readonly start: number;
  /** In the tail */
  readonly end: number;
  readonly count: number;
} | null {
  let end = tail.byteLength - zipBytes.end;
  while (end >= 0 && tail.getUint32(end, true) !== zipSignatures.end) end -= 1;
  return end < 0
    ? null
    : { start: tail.getUint32(end + 16, true), end, count: tail.getUint16(end + 10, true) };
}

/** Null when it is damaged */
export function readZipDirectory(view: DataView, count: number): ZipEntryHeader[] | null {
  const headers: ZipEntryHeader[] = [];
  let position = 0;
  while (headers.length < count) {
    const nameStart = position + zipBytes.directory;
    if (nameStart > view.byteLength || view.getUint32(position, true) !== zipSignatures.directory)
      return null;
    const nameLength = view.getUint16(position + 28, true);
    if (nameStart + nameLength > view.byteLength) return null;
    headers.push({
      name: new TextDecoder().decode(new Uint8Array(view.buffer, view.byteOffset + nameStart, nameLength)),
      size: view.getUint32(position + 20, true),
      crc: view.getUint32(position + 16, true),
      offset: view.getUint32(position + 42, true),
      isCompressed: view.getUint16(position + 10, true) !== 0,
    });
    position =
      nameStart + nameLength + view.getUint16(position + 30, true) + view.getUint16(position + 32, true);
  }
  return headers;
}

/** Where an entry's data begins, from its own header at that place; null when there is none */
export function zipDataStart(local: DataView, offset: number): number | null {
  if (local.byteLength < zipBytes.local || local.getUint32(0, true) !== zipSignatures.local) return null;
  return offset + zipBytes.local + local.getUint16(26, true) + local.getUint16(28, true);
}
