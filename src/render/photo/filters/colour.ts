/*
 * Recolours each visible pixel from its own value alone, so no neighbours are read and bands need
 * no care.
 */
import { eachPixel, type FilterWork, lightAt, write, writeRamp } from "./filter-work.ts";

export function colourRamp(work: FilterWork): void {
  const { picture, result, colours } = work;
  eachPixel(work, (_x, _y, at) => writeRamp(result, at, colours, lightAt(picture.data, at) / 255));
}

export function posterize(work: FilterWork): void {
  const { picture, result } = work;
  // Two levels at least, or this would divide by zero. Size 4 gives steps of 85, so 100 becomes 85
  // and 130 becomes 170.
  const step = 255 / (Math.max(2, Math.round(work.size)) - 1);
  const levels = Uint8ClampedArray.from({ length: 256 }, (_, value) => Math.round(value / step) * step);
  eachPixel(work, (_x, _y, at) => {
    for (let k = at; k < at + 3; k++) result[k] = levels[picture.data[k]];
  });
}

export function invert(work: FilterWork): void {
  const { data } = work.picture;
  eachPixel(work, (_x, _y, at) =>
    write(work.result, at, 255 - data[at], 255 - data[at + 1], 255 - data[at + 2]),
  );
}
