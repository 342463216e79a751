import type { PixelSize } from "./part-drawn.ts";

export interface SmallJpeg {
  readonly frame: VideoFrame;
  /** Of the whole picture, upright */
  readonly size: PixelSize;
}

/**
 * A JPEG can be decoded at any number of eighths of its size, which takes a fraction of the time and memory: this is the
 * smallest one whose longest side has that many pixels. `stored`: as `jpegSize` gives it
 */
export async function decodeSmallJpeg(
  file: Blob,
  { w, h }: PixelSize,
  longestSide: number,
): Promise<SmallJpeg> {
  const eighths = Math.min(8, Math.ceil((8 * longestSide) / Math.max(w, h)));
  const decoder = new ImageDecoder({
    type: "image/jpeg",
    data: file.stream(),
    // The decoder takes the largest size that is no larger.
    desiredWidth: Math.ceil((w * eighths) / 8),
    desiredHeight: Math.ceil((h * eighths) / 8),
  });
  try {
    const { image: frame } = await decoder.decode();
    // The camera's tag may have turned it.
    const isTurned = w !== h && w > h !== frame.displayWidth > frame.displayHeight;
    return { frame, size: isTurned ? { w: h, h: w } : { w, h } };
  } finally {
    decoder.close();
  }
}

export interface JpegSize extends PixelSize {
  /** 3 for colours of screens, 4 for the inks of a press */
  readonly channels: number;
}

/** In the first the size of most files stands, in the second that of any: camera data and thumbnails come before it. */
const headBytes = [2 ** 16, 2 ** 20];

/** Pixels as they are stored, which may lie on their side; null when the file isn't a JPEG or says nothing */
export async function jpegSize(file: Blob): Promise<JpegSize | null> {
  for (const bytes of headBytes) {
    const head = new DataView(await file.slice(0, bytes).arrayBuffer());
    if (head.byteLength < 4 || head.getUint16(0) !== 0xffd8) return null;
    const size = sizeIn(head);
    if (size || head.byteLength < bytes) return size;
  }
  return null;
}

function sizeIn(head: DataView): JpegSize | null {
  for (let at = 2; at + 10 <= head.byteLength; at += 2 + head.getUint16(at + 2)) {
    if (head.getUint8(at) !== 0xff) return null;
    const kind = head.getUint8(at + 1);
    // Frames of every kind; the others in this range are tables.
    if (kind >= 0xc0 && kind <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(kind))
      return { w: head.getUint16(at + 7), h: head.getUint16(at + 5), channels: head.getUint8(at + 9) };
  }
  return null;
}
