import { crc32 } from "../../base/crc32.ts";

/**
 * Whether a picture's file breaks off or was changed since it was written, as far as its kind can tell. Browsers show
 * what they can of such a file, and say nothing.
 */
export async function isDamagedPicture(file: Blob): Promise<boolean> {
  const head = new Uint8Array(await file.slice(0, 12).arrayBuffer());
  const text = String.fromCharCode(...head);
  if (text.startsWith("\x89PNG")) return isDamagedPng(file);
  if (text.startsWith("\xff\xd8")) return !(await hasEnd(file, 0xff, 0xd9, await startOfScan(file)));
  if (text.startsWith("GIF8")) return !(await hasEnd(file, 0x00, 0x3b)) || !(await hasFirstFrame(file));
  if (text.startsWith("RIFF")) return new DataView(head.buffer).getUint32(4, true) + 8 > file.size;
  return false;
}

/** An animation may go on after a broken first frame, which browsers show as nothing. */
async function hasFirstFrame(file: Blob): Promise<boolean> {
  const decoder = new ImageDecoder({ data: file.stream(), type: "image/gif" });
  const frame = await decoder.decode().catch(() => null);
  frame?.image.close();
  decoder.close();
  return frame !== null;
}

/** Bytes that are summed up at a time, so that no picture lies in memory a second time */
const atOnce = 2 ** 22;

/**
 * Whether it is a PNG of which browsers show little or nothing: a part that they need was changed. Quicker than
 * `isDamagedPicture` for what lies in memory
 */
export function isBrokenPng(bytes: Uint8Array): boolean {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length);
  if (bytes.length < 8 || view.getUint32(0) !== beginningOfPng) return false;
  for (let at = 8; at + 12 <= bytes.length; ) {
    const end = at + 8 + view.getUint32(at);
    if (end + 4 > bytes.length) return true;
    const isNeeded = (bytes[at + 4]! & 0x20) === 0;
    if (isNeeded && view.getUint32(end) !== crc32(bytes.subarray(at + 4, end))) return true;
    if (view.getUint32(at + 4) === endChunk) return false;
    at = end + 4;
  }
  return true;
}

async function isDamagedPng(file: Blob): Promise<boolean> {
  for (let at = 8; at + 12 <= file.size; ) {
    const head = new DataView(await file.slice(at, at + 8).arrayBuffer());
    const end = at + 8 + head.getUint32(0);
    if (end + 4 > file.size) return true;
    let sum = 0;
    for (let from = at + 4; from < end; from += atOnce)
      sum = crc32(new Uint8Array(await file.slice(from, Math.min(end, from + atOnce)).arrayBuffer()), sum);
    if (new DataView(await file.slice(end, end + 4).arrayBuffer()).getUint32(0) !== sum) return true;
    if (head.getUint32(4) === endChunk) return false;
    at = end + 4;
  }
  return true;
}

const beginningOfPng = 0x89504e47;

/** "IEND" */
const endChunk = 0x49454e44;

/** Where the picture of a JPEG begins, behind thumbnails that have an end of their own; 0 when nothing tells */
async function startOfScan(file: Blob): Promise<number> {
  for (let at = 2; at < file.size; ) {
    const mark = new DataView(await file.slice(at, at + 4).arrayBuffer());
    if (mark.byteLength < 4) break;
    if (mark.getUint8(0) !== 0xff) return 0;
    const kind = mark.getUint8(1);
    if (kind === 0xda) return at;
    at += kind === 0xff ? 1 : 2 + mark.getUint16(2);
  }
  return file.size;
}

/** Cameras and editors write other things behind the picture; its end mark stands somewhere before them. */
async function hasEnd(file: Blob, first: number, second: number, from = 0): Promise<boolean> {
  for (let end = file.size; end > from + 1; end -= atOnce) {
    const bytes = new Uint8Array(await file.slice(Math.max(from, end - atOnce - 1), end).arrayBuffer());
    for (let at = bytes.lastIndexOf(second); at > 0; at = bytes.lastIndexOf(second, at - 1))
      if (bytes[at - 1] === first) return true;
  }
  return false;
}
