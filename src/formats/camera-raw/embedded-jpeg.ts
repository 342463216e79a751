export interface EmbeddedJpeg {
  readonly start: number;
  readonly end: number;
  /** Pixels as they are stored, which may lie on their side */
  readonly width: number;
  readonly height: number;
}

/** Places where a JPEG seems to begin that are looked at; real files have a few. */
const mostStarts = 2000;

/**
 * The largest picture that a camera laid into its RAW file. The sensor's own data may be packed as JPEG too, in a kind
 * that no browser shows.
 */
export function findLargestJpeg(bytes: Uint8Array): EmbeddedJpeg | null {
  let largest: EmbeddedJpeg | null = null;
  let at = nextStart(bytes, 0);
  for (let tries = 0; at >= 0 && tries < mostStarts; tries++) {
    const found = jpegExtent(bytes, at);
    if (found && found.width * found.height > (largest ? largest.width * largest.height : 0)) largest = found;
    at = nextStart(bytes, found?.end ?? at + 3);
  }
  return largest;
}

/** FF D8 FF. One of three neighbours always lies on a third byte, so two of three need no look. */
function nextStart(bytes: Uint8Array, from: number): number {
  for (let at = from + 2; at < bytes.length; at += 3) {
    const value = bytes[at];
    if (value !== 0xff && value !== 0xd8) continue;
    for (let start = at - 2; start <= at; start++)
      if (bytes[start] === 0xff && bytes[start + 1] === 0xd8 && bytes[start + 2] === 0xff) return start;
  }
  return -1;
}

/** Frames that browsers decode: sequential and progressive ones. The others hold sensor data or nothing known. */
const shownFrames = new Set([0xc0, 0xc1, 0xc2, 0xc9, 0xca]);
const losslessFrames = new Set([0xc3, 0xc7, 0xcb, 0xcf]);

/** How far the JPEG goes that begins there, or null when it is none that can be shown, or breaks off. */
export function jpegExtent(bytes: Uint8Array, start: number): EmbeddedJpeg | null {
  let [width, height] = [0, 0];
  for (let at = start + 2; at + 2 <= bytes.length; ) {
    if (bytes[at] !== 0xff) return null;
    const kind = bytes[at + 1]!;
    if (kind === 0xd9) return width && height ? { start, end: at + 2, width, height } : null;
    if (kind === 0xff || (kind >= 0xd0 && kind <= 0xd7)) {
      at += kind === 0xff ? 1 : 2;
      continue;
    }
    const word = (offset: number) => (bytes[at + offset]! << 8) | bytes[at + offset + 1]!;
    if (!(word(2) >= 2) || losslessFrames.has(kind)) return null;
    if (shownFrames.has(kind)) [height, width] = [word(5), word(7)];
    at += 2 + word(2);
    if (kind === 0xda) at = endOfScan(bytes, at);
  }
  return null;
}

/** Within a scan, FF is followed by 0 or a restart mark. */
function endOfScan(bytes: Uint8Array, from: number): number {
  let at = bytes.indexOf(0xff, from);
  while (at >= 0) {
    const next = bytes[at + 1]!;
    if (next !== 0 && (next < 0xd0 || next > 0xd7)) return at;
    at = bytes.indexOf(0xff, at + 2);
  }
  return bytes.length;
}
