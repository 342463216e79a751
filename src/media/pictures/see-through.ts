/** Multiplies colours by their alpha. */
export function weigh(pixels: Uint8Array | Uint8ClampedArray): void {
  for (let at = 0; at < pixels.length; at += 4) {
    const alpha = pixels[at + 3];
    if (alpha === 255) continue;
    const share = alpha / 255;
    pixels[at] *= share;
    pixels[at + 1] *= share;
    pixels[at + 2] *= share;
  }
}

/**
 * A picture that shows as far as the other one is bright. It closes both. Only decoders that do without the graphics card
 * give pictures of which that can be made.
 */
export async function withMatte(frame: VideoFrame, matte: VideoFrame): Promise<VideoFrame> {
  const { format, visibleRect, displayWidth, displayHeight, timestamp, duration, colorSpace } = frame;
  const { width, height } = visibleRect!;
  if (format !== "I420" || matte.format !== "I420" || matte.visibleRect?.width !== width) {
    matte.close();
    return frame;
  }
  try {
    const size = frame.allocationSize();
    const planes = new Uint8Array(size + matte.allocationSize());
    await Promise.all([frame.copyTo(planes.subarray(0, size)), matte.copyTo(planes.subarray(size))]);
    return new VideoFrame(planes, {
      format: "I420A",
      ...{ codedWidth: width, codedHeight: height, displayWidth, displayHeight },
      ...{ timestamp, ...(duration !== null && { duration }), colorSpace: colorSpace.toJSON() },
    });
  } finally {
    frame.close();
    matte.close();
  }
}
