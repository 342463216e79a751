/** Colours that differ by this much, of 255 and over all channels together, begin to show as a line. */
const faintest = 38;

/** Leaves of a picture only where colours change: dark lines on white. Its outermost pixels have no neighbours. */
export function showOutlines({ data, width, height }: ImageData): void {
  const before = new Uint8ClampedArray(data);
  const row = 4 * width;
  for (let y = 0; y < height; y++) {
    const up = y > 0 ? -row : 0;
    const down = y < height - 1 ? row : 0;
    for (let x = 0; x < width; x++) {
      const left = x > 0 ? -4 : 0;
      const right = x < width - 1 ? 4 : 0;
      const pixel = y * row + 4 * x;
      let difference = 0;
      for (let at = pixel; at < pixel + 3; at++) {
        const around =
          before[at + up + left] +
          before[at + up] +
          before[at + up + right] +
          before[at + left] +
          before[at + right] +
          before[at + down + left] +
          before[at + down] +
          before[at + down + right];
        difference += Math.min(255, Math.max(0, 8 * before[at] - around));
      }
      const light = 255 - 2 * (difference - faintest);
      data[pixel] = data[pixel + 1] = data[pixel + 2] = light;
      data[pixel + 3] = 255;
    }
  }
}
