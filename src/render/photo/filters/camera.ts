/*
 * Camera and print effects for a photo: smearing along a line, a sharp strip between blurred ones,
 * a coloured glow, light specks and mirrored halves. The functions read from `picture` and write
 * into `result`, so an output pixel never becomes the input of another. The picture may be one
 * band of a taller photo, so effects tied to a place measure against `frame` and not against the
 * band's own height. What a function leaves unwritten keeps the copy that `result` began with.
 */
import { hypotenuse, lerp } from "../../../base/maths.ts";
import { blurPixels } from "../blur.ts";
import { cellHash } from "../colour.ts";
import { smoothStep } from "../mask-field.ts";
import { kernel, passRows } from "../pixel-kernel.ts";
import { eachPixel, type FilterWork, pixelFinder, write } from "./filter-work.ts";

export function motionBlur(work: FilterWork): void {
  const { picture, result, angle } = work;
  const length = Math.max(1, work.size * work.scale);
  // At least three taps keep `taps - 1` from being zero, and at most 64 bound the work. A length
  // of 20 gives 20 taps from -10 to 10; past 64 the taps lie more than a pixel apart.
  const taps = Math.min(64, Math.max(3, Math.round(length)));
  // A tap lies whole pixels away, the same for every pixel: whole rows can be added up.
  const offsets = Array.from({ length: taps }, (_, tap) => {
    const offset = (tap / (taps - 1) - 0.5) * length;
    return { x: Math.floor(Math.cos(angle) * offset), y: Math.floor(Math.sin(angle) * offset) };
  });
  const { width } = picture;
  const sums = (width + 4) * 8;
  // The farthest row a tap reaches, up or down. `rowAt` below is asked for rows up to this far
  // from `y`, so the pass has to know it beforehand.
  const around = Math.max(...offsets.map(({ y }) => Math.abs(y)));
  passRows(picture, result, { around }, { sums }, ({ view, blocks }) => ({ y, rowAt, source, target }) => {
    // The block is shared by all rows of the pass, so the last row's sums have to go before new
    // ones are added.
    view.fill(0, blocks.sums, blocks.sums + sums);
    for (const offset of offsets) kernel.addRow(blocks.sums, rowAt(y + offset.y), offset.x, width);
    kernel.shareRow(blocks.sums, taps, source, target, width);
  });
}

export function tiltShift(work: FilterWork): void {
  const { picture, frame, result } = work;
  const soft = blurPixels(picture, Math.max(2, 0.012 * Math.min(picture.width, frame.height)));
  // Half the sharp strip as a share of the height: size 40 gives 0.2, so the middle 40% stays
  // sharp and the blur is full from 0.38 off the middle.
  const half = work.size / 200;
  eachPixel(work, (_x, y, at) => {
    const blurred = smoothStep(half, half + 0.18, Math.abs(y / frame.height - 0.5));
    for (let k = at; k < at + 3; k++) {
      const value = lerp(picture.data[k], soft[k], blurred);
      // Adds contrast around 128: 228 becomes 240 and 28 becomes 16. The clamped array cuts off
      // what leaves 0..255.
      result[k] = value + (value - 128) * 0.12;
    }
  });
}

export function lightLeak(work: FilterWork): void {
  const { picture, frame, result, angle } = work;
  const { data, width } = picture;
  const [burn, glow] = [work.colours[0], work.colours[1]];
  // The edge is 0.5 of the width from the middle, so at angle 0 the glow starts 0.12 of the width
  // outside the picture. The sine is subtracted below because y grows downwards.
  const sourceX = width / 2 + Math.cos(angle) * 0.62 * width;
  const sourceY = frame.height / 2 - Math.sin(angle) * 0.62 * frame.height;
  const reach = 0.55 * Math.hypot(width, frame.height);
  eachPixel(work, (x, y, at) => {
    const near = Math.max(0, 1 - hypotenuse(x - sourceX, y - sourceY) / reach);
    for (let k = 0 as 0 | 1 | 2; k < 3; k++) {
      const colour = lerp(burn[k], glow[k], 1 - near);
      // A screen blend, which can only lighten: with 100 in the picture and 51 of glow it gives
      // 131, and where `near` is 0 the pixel is unchanged.
      result[at + k] = 255 - ((255 - data[at + k]) * (255 - colour * near * near)) / 255;
    }
  });
}

/** Light specks and hairlines. Dark specks would read as dirt on the print, so only light ones show. */
export function dustAndScratches(work: FilterWork): void {
  const { picture, frame, result, scale } = work;
  const { data, width, height } = picture;
  const density = work.size / 100;
  const side = Math.max(4, 22 * scale);
  const light = new Float32Array(width * height);
  // Cells are counted from the top of the whole photo, so a speck cut by two bands looks the same
  // in both. One extra cell on each side is enough, as a speck's radius stays below `side`.
  for (let j = Math.floor(frame.top / side) - 1; j <= (frame.top + height) / side + 1; j++)
    for (let i = -1; i <= width / side + 1; i++)
      if (cellHash(i, j, 21) <= 0.5 * density && cellHash(i, j, 25) > 0.5)
        addSpeck(
          (i + cellHash(i, j, 22)) * side,
          (j + cellHash(i, j, 23)) * side - frame.top,
          (0.6 + 2 * cellHash(i, j, 24)) * Math.max(1.2, 1.4 * scale),
        );
  // The hash takes no row, so a scratch runs the full height and continues from band to band.
  const scratches = Float32Array.from({ length: width }, (_, x) =>
    cellHash(Math.floor(x / Math.max(1, scale)), 0, 31) > 1 - 0.03 * density ? 0.35 : 0,
  );
  eachPixel(work, (x, _y, at) => {
    const added = (light[at / 4] + scratches[x]) * 120;
    if (added) write(result, at, data[at] + added, data[at + 1] + added, data[at + 2] + added);
  });

  function addSpeck(cx: number, cy: number, radius: number): void {
    for (let y = Math.max(0, Math.ceil(cy - radius)); y <= Math.min(height - 1, cy + radius); y++)
      for (let x = Math.max(0, Math.ceil(cx - radius)); x <= Math.min(width - 1, cx + radius); x++) {
        const own = 1 - hypotenuse(x - cx, y - cy) / radius;
        // The brightest speck wins instead of adding up, and corners outside the circle are below
        // zero and so never beat the initial 0.
        if (own > light[y * width + x]) light[y * width + x] = own;
      }
  }
}

/** Copies all four channels, so that a cut-out is mirrored with its outline. */
export function mirror(work: FilterWork): void {
  const { picture, frame, result, mode = "left" } = work;
  const { data, width } = picture;
  const placeOf = pixelFinder(work);
  // With width 10, column 7 reads column 2. An odd middle column reads itself. A mode other than
  // "left" and "top" folds both ways.
  eachPixel(work, (x, y, at) => {
    const fromX = mode !== "top" && x >= width / 2 ? width - 1 - x : x;
    const fromY = mode !== "left" && y >= frame.height / 2 ? frame.height - 1 - y : y;
    const from = placeOf(fromX, fromY);
    for (let k = 0; k < 4; k++) result[at + k] = data[from + k];
  });
}
