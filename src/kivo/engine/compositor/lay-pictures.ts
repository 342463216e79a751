import { clamp } from "../../../base/maths.ts";
import { loadKernel } from "../../../base/wasm-kernel.ts";
import type { PictureMix } from "../looks/plain-transitions.ts";
import type { FrameSource, PixelBytes } from "../pictures.ts";
import { type Line, lineOf } from "./line.ts";
import bytes from "./plain-kernel.wasm.ts?bytes";

const { functions: kernel, room } = loadKernel<{
  weigh(pixels: number, bytes: number): void;
  mix(...numbers: number[]): void;
  lay(...numbers: number[]): void;
  place(...numbers: number[]): void;
}>(bytes);

/** Where a film's frame lies in a picture that may be larger: beside it there are bars. */
export interface FramePlace {
  readonly width: number;
  readonly height: number;
  readonly left: number;
  readonly top: number;
  readonly w: number;
  readonly h: number;
}

/** A picture with where it lies in the frame */
export interface Placed {
  readonly picture: PixelBytes;
  readonly columns: Line;
  readonly rows: Line;
  readonly opacity: number;
  /** A copy of half the size, for what lies between both sizes */
  readonly small?: { readonly picture: PixelBytes; readonly columns: Line; readonly rows: Line };
  readonly share?: number;
}

export const isExact = ({ columns, rows, opacity, small }: Placed): boolean =>
  columns.start !== null && rows.start !== null && opacity === 1 && !small;

/** Colours multiplied by alpha, as everywhere in a film */
export function bytesOf(image: FrameSource["image"]): PixelBytes | null {
  if ("data" in image) return image;
  if (!(image instanceof OffscreenCanvas)) return null;
  const context = image.getContext("2d");
  if (!context) return null;
  const { data, width, height } = context.getImageData(0, 0, image.width, image.height);
  const { addresses, buffer } = room([data.length]);
  const weighed = new Uint8Array(buffer, addresses[0], data.length);
  weighed.set(data);
  kernel.weigh(addresses[0], data.length);
  data.set(weighed);
  return { data, width, height };
}

/** The picture halved so many times; each is made once. */
export function levelOf(levels: PixelBytes[], wanted: number): PixelBytes | null {
  while (levels.length <= wanted) {
    const next = halved(levels[levels.length - 1]);
    if (!next) return null;
    levels.push(next);
  }
  return levels[wanted];
}

const halved = ({ width, height, ...picture }: PixelBytes): PixelBytes | null =>
  width < 4 || height < 4 ? null : resized({ ...picture, width, height }, width >> 1, height >> 1);

/** Rows that are made at a time: a large photo needn't lie in the kernel's memory as a whole. */
const rowsAtOnce = 256;

/** Read between pixels, which is smooth down to half the size */
export function resized(picture: PixelBytes, width: number, height: number): PixelBytes {
  const columns = wholeLine(picture.width, width, 4);
  const rows = wholeLine(picture.height, height, 4 * picture.width);
  const data = new Uint8Array(4 * width * height);
  for (let top = 0; top < height; top += rowsAtOnce) {
    const count = Math.min(rowsAtOnce, height - top);
    const table = rows.table.subarray(3 * top, 3 * (top + count));
    const piece = { ...rows, from: 0, count, start: null, table };
    const place = { width, height: count, left: 0, top: 0, w: width, h: count };
    const into = data.subarray(4 * width * top, 4 * width * (top + count));
    drawLayers([{ picture, columns, rows: piece, opacity: 1 }], null, place, into);
  }
  return { data, width, height };
}

/** All of a picture's length on so many pixels */
const wholeLine = (length: number, pixels: number, stride: number): Line =>
  lineOf({ pixels, length, stride, scale: 1 / pixels, shift: 0, mirrored: false, cut: [0, 0] });

/** What the frame shows of a layer, as a picture of its own that falls pixel on pixel */
export function settled(layer: Placed): Placed {
  const { columns, rows } = layer;
  const there = { ...layer, columns: { ...columns, from: 0 }, rows: { ...rows, from: 0 } };
  return pixelOnPixel(aloneInFrame([there], { w: columns.count, h: rows.count }), columns.from, rows.from);
}

/** Without anything below them. A picture of the same size that nobody needs any more is written over. */
export function aloneInFrame(
  layers: readonly Placed[],
  { w, h }: Pick<FramePlace, "w" | "h">,
  old?: PixelBytes,
): PixelBytes {
  const data = old?.width === w && old.height === h ? old.data : new Uint8Array(4 * w * h);
  drawLayers(layers, null, { width: w, height: h, left: 0, top: 0, w, h }, data);
  return { data, width: w, height: h };
}

export const pixelOnPixel = (picture: PixelBytes, left = 0, top = 0): Placed => ({
  picture,
  columns: { ...wholeLine(picture.width, picture.width, 4), from: left },
  rows: { ...wholeLine(picture.height, picture.height, 4 * picture.width), from: top },
  opacity: 1,
});

/** Puts the mixture in place of the first picture. Both have the same size. */
export function mixPictures(
  { data }: PixelBytes,
  other: PixelBytes,
  { from, to, black = 0, white = 0 }: PictureMix,
): void {
  const { addresses, buffer } = room([data.length, data.length]);
  const [first, second] = addresses;
  const mixed = new Uint8Array(buffer, first, data.length);
  mixed.set(data);
  new Uint8Array(buffer, second, data.length).set(other.data);
  const [one, two] = [from, to].map((weight) => Math.round(weight * 2 ** 14));
  const [colour, alpha] = [white, white + black].map((weight) => Math.round(weight * 255 * 2 ** 14));
  kernel.mix(first, second, data.length, one | (two << 16), colour, alpha);
  data.set(mixed);
}

/** The bytes of a picture that a layer reads: whole rows, each with the next one */
function rowsRead({ picture, rows }: Pick<Placed, "picture" | "rows">): [from: number, to: number] {
  const row = 4 * picture.width;
  const [first, last] = [rows.table[0], rows.table[3 * (rows.count - 1)]];
  return [Math.min(first, last), Math.max(first, last) + 2 * row];
}

/** Films mostly fill the frame: then nothing below is seen, and only what lies above has to be laid. */
const fills = ({ width, height, w, h }: FramePlace, layer: Placed): boolean =>
  layer.picture.opaque === true &&
  isExact(layer) &&
  [w, layer.columns.count, layer.picture.width].every((length) => length === width) &&
  [h, layer.rows.count, layer.picture.height].every((length) => length === height);

/** Without a background, there is nothing below the layers. */
export function drawLayers(
  layers: readonly Placed[],
  background: readonly number[] | null,
  place: FramePlace,
  into: Uint8Array | Uint8ClampedArray,
): void {
  const { width, height, left, top, w, h } = place;
  const lowest = layers.findLastIndex((layer) => fills(place, layer));
  const seen = layers.slice(lowest + 1).filter(({ columns, rows }) => columns.count && rows.count);
  if (lowest >= 0) into.set(layers[lowest].picture.data);
  if (lowest >= 0 && !seen.length) return;
  // The rows that change
  const first = lowest < 0 ? 0 : top + Math.min(...seen.map(({ rows }) => rows.from));
  const end = lowest < 0 ? height : top + Math.max(...seen.map(({ rows }) => rows.from + rows.count));
  const row = 4 * width;
  const changing = into.subarray(first * row, end * row);

  const blocks: Uint8Array[] = [];
  const keep = (block: Uint8Array | Uint8ClampedArray | Uint32Array) =>
    blocks.push(new Uint8Array(block.buffer, block.byteOffset, block.byteLength)) - 1;
  const jobs = seen.map((layer) => {
    const read = (part: Pick<Placed, "picture" | "rows" | "columns">) => {
      const [from, to] = rowsRead(part);
      const { data, width: pixels } = part.picture;
      return {
        ...{ from, row: 4 * pixels, pixels: keep(data.subarray(from, to)) },
        ...{ columns: keep(part.columns.table), rows: keep(part.rows.table) },
      };
    };
    return { layer, whole: read(layer), small: layer.small && read(layer.small) };
  });
  const { addresses, buffer } = room([changing.length, ...blocks.map(({ length }) => length)]);
  const [target, ...places] = addresses;
  const memory = new Uint8Array(buffer);
  blocks.forEach((block, i) => {
    memory.set(block, places[i]);
  });
  if (lowest >= 0) memory.set(changing, target);
  else {
    const pixels = new Uint32Array(buffer, target, width * height);
    const [r, g, b] = (background ?? []).map((value) => Math.round(value * 255));
    const colour = background ? (0xff000000 | (b << 16) | (g << 8) | r) >>> 0 : 0;
    if (w === width && h === height) pixels.fill(colour);
    else {
      pixels.fill(0xff000000);
      for (let y = top; y < top + h; y++) pixels.fill(colour, y * width + left, y * width + left + w);
    }
  }
  for (const { layer, whole, small } of jobs) {
    const { columns, rows, opacity, share = 0 } = layer;
    const at = target + (top + rows.from - first) * row + (left + columns.from) * 4;
    const source = places[whole.pixels];
    if (isExact(layer)) {
      const start = source - whole.from + (rows.start ?? 0) * whole.row + (columns.start ?? 0) * 4;
      kernel.lay(at, row, start, whole.row, columns.count, rows.count);
      continue;
    }
    kernel.place(
      ...[at, row, columns.count, rows.count, clamp(opacity, 0, 1)],
      ...[source - whole.from, whole.row, places[whole.columns], places[whole.rows]],
      ...(small
        ? [places[small.pixels] - small.from, small.row, places[small.columns], places[small.rows], share]
        : [0, 0, 0, 0, 0]),
    );
  }
  changing.set(memory.subarray(target, target + changing.length));
}
