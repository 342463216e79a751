/** A box of an MP4 file: a size, a type of four characters, and what it holds */
export interface Box {
  readonly type: string;
  /** Of the whole box, from its header on */
  readonly start: number;
  readonly size: number;
  readonly header: number;
}

export const viewOf = (bytes: Uint8Array): DataView =>
  new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);

export const typeAt = (bytes: Uint8Array, offset: number): string =>
  String.fromCharCode(...bytes.subarray(offset, offset + 4));

/** 64 bits as a number; files are far smaller than where it grows inexact */
export const getUint64 = (view: DataView, offset: number): number =>
  view.getUint32(offset) * 2 ** 32 + view.getUint32(offset + 4);

/** The boxes laid end to end in this span. Stops at the first whose size can't be true. */
export function listBoxes(bytes: Uint8Array, from: number, to: number): Box[] {
  const view = viewOf(bytes);
  const boxes: Box[] = [];
  for (let start = from; to - start >= 8; ) {
    let size = view.getUint32(start);
    let header = 8;
    if (size === 1) {
      if (to - start < 16) break;
      size = getUint64(view, start + 8);
      header = 16;
    } else if (size === 0) size = to - start;
    if (size < header || start + size > to) break;
    boxes.push({ type: typeAt(bytes, start + 4), start, size, header });
    start += size;
  }
  return boxes;
}

/** The first child of this type */
export const findBox = (bytes: Uint8Array, box: Box, type: string): Box | undefined =>
  listBoxes(bytes, box.start + box.header, box.start + box.size).find((child) => child.type === type);

/** What a box holds */
export const contentOf = (bytes: Uint8Array, box: Box): Uint8Array =>
  bytes.subarray(box.start + box.header, box.start + box.size);
