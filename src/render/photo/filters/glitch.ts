/*
 * Breaks a photo up into blocks, shifted strips, split colours or dark lines. Blocks, strips and
 * lines are laid out from the top of the whole photo, through `frame.top` or the `y` of
 * `eachPixel`, so that they join up between bands. Displaced colours are read from `picture`,
 * never from `result`, which is already partly changed.
 */
import { cellHash } from "../colour.ts";
import { eachPixel, type FilterWork, pixelFinder, write } from "./filter-work.ts";

export function pixelate({ picture: { data, width, height }, frame, result, size, scale }: FilterWork): void {
  const block = Math.max(1, Math.round(size * scale));
  // Zero or negative: with `frame.top` 10 and blocks of 8 it is -2, the start of a block begun in
  // the band above.
  const first = Math.floor(frame.top / block) * block - frame.top;
  for (let top = first; top < height; top += block)
    for (let left = 0; left < width; left += block) fillBlock(left, Math.max(0, top), top + block);

  function fillBlock(left: number, top: number, end: number): void {
    const [right, bottom] = [Math.min(width, left + block), Math.min(height, end)];
    let [r, g, b, count] = [0, 0, 0, 0];
    for (let y = top; y < bottom; y++)
      for (let at = (y * width + left) * 4; at < (y * width + right) * 4; at += 4)
        if (data[at + 3]) {
          r += data[at];
          g += data[at + 1];
          b += data[at + 2];
          count++;
        }
    // A wholly transparent block has no mean, and dividing by zero would follow. Transparent
    // pixels are left out of the sums so that their hidden colour does not tint the rest.
    if (!count) return;
    for (let y = top; y < bottom; y++)
      for (let at = (y * width + left) * 4; at < (y * width + right) * 4; at += 4)
        if (data[at + 3]) write(result, at, r / count, g / count, b / count);
  }
}

export function tornLines(work: FilterWork): void {
  const { picture, frame, result, size, scale } = work;
  const band = Math.max(2, size * scale);
  const split = Math.max(1, 0.25 * size * scale);
  const placeOf = pixelFinder(work);
  // Seeded by the strip's number alone, so a strip gets the same shift in whichever band it is
  // drawn.
  const shifts = Array.from({ length: Math.ceil(frame.height / band) }, (_, line) =>
    cellHash(line, 11) > 0.62 ? Math.round((cellHash(line, 5) - 0.5) * 3 * band) : 0,
  );
  eachPixel(work, (x, y, at) => {
    const shift = shifts[Math.floor(y / band)];
    result[at] = picture.data[placeOf(x - shift - split, y)];
    result[at + 1] = picture.data[placeOf(x - shift, y) + 1];
    result[at + 2] = picture.data[placeOf(x - shift + split, y) + 2];
  });
}

export function colourFringe(work: FilterWork): void {
  const { picture, frame, result } = work;
  const [cx, cy] = [picture.width / 2, frame.height / 2];
  const placeOf = pixelFinder(work);
  // Makes the displacement grow from nothing in the middle to `size * scale` pixels at the
  // corners. Red and blue move in opposite directions while green keeps its copied value.
  const spread = (work.size * work.scale) / (Math.hypot(cx, cy) || 1);
  eachPixel(work, (x, y, at) => {
    const dx = (x - cx) * spread;
    const dy = (y - cy) * spread;
    result[at] = picture.data[placeOf(x + dx, y + dy)];
    result[at + 2] = picture.data[placeOf(x - dx, y - dy) + 2];
  });
}

export function scanlines(work: FilterWork): void {
  const { picture, result } = work;
  const period = Math.max(2, Math.round(work.size * work.scale));
  const dark = Math.max(1, Math.floor(period / 2));
  eachPixel(work, (x, y, at) => {
    const factor = y % period < dark ? 0.55 : 1;
    // Columns take turns in favouring red, green and blue, like the stripes of a screen.
    for (let k = 0; k < 3; k++) result[at + k] = picture.data[at + k] * factor * (x % 3 === k ? 1.08 : 0.96);
  });
}
