import { weigh } from "../pictures/see-through.ts";

interface Pixels {
  readonly data: Uint8Array<ArrayBuffer>;
  readonly width: number;
  readonly height: number;
  readonly opaque?: boolean;
}

/**
 * A frame as plain bytes, turned upright, and closes it. Where there is no graphics card, handing over a frame itself
 * takes many times as long as its bytes. `memory` of a picture that nobody needs any more is written over: fresh memory
 * costs more than the copying.
 */
export async function pixelsOf(frame: VideoFrame, memory?: ArrayBuffer): Promise<Pixels> {
  try {
    const { width, height } = frame.visibleRect!;
    const size = width * height * 4;
    // "I420A", "RGBA" and their like; the card's own frames tell no format.
    const opaque = frame.format !== null && !frame.format.includes("A");
    const data = new Uint8Array(memory?.byteLength === size ? memory : new ArrayBuffer(size));
    await frame.copyTo(data, { format: "RGBA", colorSpace: "srgb" });
    if (frame.format?.includes("A")) weigh(data);
    const { rotation = 0 } = frame as VideoFrame & { rotation?: number };
    return { ...turn({ data, width, height }, rotation), opaque };
  } finally {
    frame.close();
  }
}

/** Clockwise, by whole quarters */
export function turn(pixels: Pixels, degrees: number): Pixels {
  const { data, width, height } = pixels;
  if (!degrees) return pixels;
  const from = new Uint32Array(data.buffer);
  const to = new Uint32Array(from.length);
  // Where the first pixel goes, and how far apart its neighbours to the right and below end up
  const [start, right, down] =
    degrees === 90
      ? [height - 1, height, -1]
      : degrees === 180
        ? [from.length - 1, -1, -width]
        : [(width - 1) * height, -height, 1];
  for (let y = 0, at = 0; y < height; y++)
    for (let x = 0, place = start + y * down; x < width; x++, place += right) to[place] = from[at++];
  const upright = degrees === 180 ? { width, height } : { width: height, height: width };
  return { data: new Uint8Array(to.buffer), ...upright };
}
