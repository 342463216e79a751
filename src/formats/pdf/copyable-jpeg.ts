const markers = { frames: [0xc0, 0xc1, 0xc2], app1: 0xe1, app2: 0xe2, app14: 0xee, scan: 0xda } as const;

/** Whether a PDF shows the file as the studio does: upright, in three channels and the colours of screens. */
export function isCopyableJpeg(bytes: Uint8Array): boolean {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  if (bytes.length < 4 || view.getUint16(0) !== 0xffd8) return false;
  let threeChannels = false;
  for (let at = 2; at + 4 < bytes.length && bytes[at] === 0xff; ) {
    const marker = bytes[at + 1];
    if (marker === markers.scan) return threeChannels;
    const length = view.getUint16(at + 2);
    const part = bytes.subarray(at + 4, at + 2 + length);
    if (marker === markers.app1 && isTurned(part)) return false;
    if (marker === markers.app2 && startsWith(part, "ICC_PROFILE") && !holds(part, "sRGB")) return false;
    // Without a transform its channels are red, green and blue themselves, which some readers miss.
    if (marker === markers.app14 && startsWith(part, "Adobe") && part[11] !== 1) return false;
    if ((markers.frames as readonly number[]).includes(marker))
      threeChannels = part[5] === 3 && part[0] === 8;
    at += 2 + length;
  }
  return false;
}

const textOf = (bytes: Uint8Array): string => new TextDecoder("latin1").decode(bytes);
const startsWith = (part: Uint8Array, word: string): boolean =>
  textOf(part.subarray(0, word.length)) === word;
/** Names of profiles are written in one or two bytes a letter. */
const holds = (part: Uint8Array, word: string): boolean =>
  textOf(part.subarray(0, 4096)).replaceAll("\0", "").includes(word);

/** Looks for the orientation in the first table of a camera's notes. */
function isTurned(part: Uint8Array): boolean {
  if (!startsWith(part, "Exif") || part.length < 20) return false;
  const view = new DataView(part.buffer, part.byteOffset + 6, part.byteLength - 6);
  const little = view.getUint16(0) === 0x4949;
  const table = view.getUint32(4, little);
  if (table + 2 > view.byteLength) return false;
  const count = view.getUint16(table, little);
  for (let entry = table + 2; entry < table + 2 + 12 * count && entry + 12 <= view.byteLength; entry += 12)
    if (view.getUint16(entry, little) === 0x0112) return view.getUint16(entry + 8, little) > 1;
  return false;
}
