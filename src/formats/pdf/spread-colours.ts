/** Alphas below this leave next to nothing of a colour that was multiplied by them. */
const faint = 8;
const farthest = 1_000_000;

/**
 * Gives pixels that show next to nothing the colour of the nearest one that shows more. Readers scale colours and
 * transparency apart from each other: black beside a soft edge would darken it. RGBA in place, colours not multiplied.
 */
export function spreadColours(pixels: Uint8Array, width: number): void {
  // The alpha is the upper byte.
  const colours = new Uint32Array(pixels.buffer, pixels.byteOffset, pixels.length / 4);
  const steps = new Uint32Array(colours.length);
  const takeNearer = (at: number, from: number): void => {
    if (steps[from] + 1 >= steps[at]) return;
    steps[at] = steps[from] + 1;
    colours[at] = (colours[at] & 0xff000000) | (colours[from] & 0xffffff);
  };
  for (let row = 0; row < colours.length; row += width)
    for (let at = row; at < row + width; at++) {
      if (colours[at] >>> 24 >= faint) continue;
      steps[at] = farthest;
      if (at > row) takeNearer(at, at - 1);
      if (row) takeNearer(at, at - width);
    }
  for (let row = colours.length - width; row >= 0; row -= width)
    for (let at = row + width - 1; at >= row; at--) {
      if (!steps[at]) continue;
      if (at < row + width - 1) takeNearer(at, at + 1);
      if (row + width < colours.length) takeNearer(at, at + width);
    }
}
