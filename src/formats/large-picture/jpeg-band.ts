import type { BandPixels } from "./band-pixels.ts";
import { createCosines } from "./cosines.ts";
import { codesOf, huffmanTables } from "./jpeg-codes.ts";

export interface JpegSetup {
  /** Parts of the head that are written as they are: profile and rounding */
  readonly about: Blob;
  /** How coarsely each of the 64 values of a block is rounded, in the order of the file */
  readonly brightness: readonly number[];
  readonly colour: readonly number[];
  /** Colours have half as many rows and columns as the brightness. */
  readonly halved: boolean;
}

interface BandPlace {
  readonly setup: JpegSetup;
  /** Where the band begins in the whole picture, in pixels */
  readonly firstRow: number;
  readonly last: boolean;
}

/**
 * The blocks of a band. After each row of blocks the file has a mark from which on it can be read anew: so no band
 * needs to know the ones before it.
 */
export function encodeJpegBand(pixels: BandPixels, { setup, firstRow, last }: BandPlace): Blob {
  const { width, height } = pixels;
  const { halved } = setup;
  const block = halved ? 16 : 8;
  const columns = Math.ceil(width / block);
  const planes = createPlanes(columns * block, halved);
  const transform = createCosines();
  const [firstBright, bright, firstColour, colour] = huffmanTables.map(codesOf);
  const brightness = { divisors: setup.brightness, first: firstBright, rest: bright };
  const colours = { divisors: setup.colour, first: firstColour, rest: colour };
  const pieces: Uint8Array<ArrayBuffer>[] = [];
  const writer = createBitWriter();
  const values = new Int32Array(64);

  const write = (
    plane: Float32Array,
    stride: number,
    at: number,
    { divisors, first, rest }: typeof brightness,
    before: number,
  ): number => {
    transform(plane, at, stride, divisors, values);
    writer.sized(first, 0, values[0] - before);
    let zeros = 0;
    for (let place = 1; place < 64; place++) {
      const value = values[place];
      if (!value) {
        zeros += 1;
        continue;
      }
      for (; zeros > 15; zeros -= 16) writer.code(rest[0xf0]);
      writer.sized(rest, zeros << 4, value);
      zeros = 0;
    }
    if (zeros) writer.code(rest[0]);
    return values[0];
  };

  for (let top = 0; top < height; top += block) {
    planes.fill(pixels.rows(top, Math.min(block, height - top)), width);
    const { light, blue, red } = planes;
    let [lastLight, lastBlue, lastRed] = [0, 0, 0];
    for (let column = 0; column < columns; column++) {
      const left = column * block;
      for (let y = 0; y < block; y += 8)
        for (let x = 0; x < block; x += 8)
          lastLight = write(light, planes.stride, y * planes.stride + left + x, brightness, lastLight);
      lastBlue = write(blue, planes.colourStride, column * 8, colours, lastBlue);
      lastRed = write(red, planes.colourStride, column * 8, colours, lastRed);
    }
    const atEnd = last && top + block >= height;
    pieces.push(writer.take(atEnd ? null : ((firstRow + top) / block) % 8));
  }
  return new Blob(pieces);
}

/** One row of blocks as brightness and two colours, each from -128 to 127; edges repeat beyond the picture. */
function createPlanes(stride: number, halved: boolean) {
  const block = halved ? 16 : 8;
  const colourStride = halved ? stride / 2 : stride;
  const light = new Float32Array(stride * block);
  const [wideBlue, wideRed] = [new Float32Array(stride * block), new Float32Array(stride * block)];
  const blue = halved ? new Float32Array(colourStride * 8) : wideBlue;
  const red = halved ? new Float32Array(colourStride * 8) : wideRed;

  const halve = (wide: Float32Array, small: Float32Array): void => {
    for (let y = 0; y < 8; y++)
      for (let x = 0; x < colourStride; x++) {
        const at = 2 * (y * stride + x);
        small[y * colourStride + x] =
          (wide[at] + wide[at + 1] + wide[at + stride] + wide[at + stride + 1]) / 4;
      }
  };

  return {
    stride,
    colourStride,
    light,
    blue,
    red,
    fill(data: Uint8ClampedArray, width: number): void {
      const rows = data.length / (4 * width);
      for (let y = 0; y < block; y++) {
        const from = 4 * width * Math.min(y, rows - 1);
        for (let x = 0, at = y * stride; x < stride; x++, at++) {
          const pixel = from + 4 * Math.min(x, width - 1);
          const [r, g, b] = [data[pixel], data[pixel + 1], data[pixel + 2]];
          light[at] = 0.299 * r + 0.587 * g + 0.114 * b - 128;
          wideBlue[at] = -0.168736 * r - 0.331264 * g + 0.5 * b;
          wideRed[at] = 0.5 * r - 0.418688 * g - 0.081312 * b;
        }
      }
      if (!halved) return;
      halve(wideBlue, blue);
      halve(wideRed, red);
    },
  };
}

function createBitWriter() {
  let bytes = new Uint8Array(2 ** 20);
  let length = 0;
  /** Bits that don't fill a byte yet */
  let rest = 0;
  let held = 0;

  const bits = (value: number, count: number): void => {
    rest = (rest << count) | value;
    held += count;
    while (held >= 8) {
      held -= 8;
      const byte = (rest >>> held) & 255;
      bytes[length++] = byte;
      // 255 begins a mark; a zero after it says that this is none.
      if (byte === 255) bytes[length++] = 0;
    }
    rest &= (1 << held) - 1;
  };
  const code = (entry: number): void => {
    if (length + 8 > bytes.length) {
      const larger = new Uint8Array(2 * bytes.length);
      larger.set(bytes);
      bytes = larger;
    }
    bits(entry & 0xffff, entry >>> 16);
  };

  return {
    code,
    /** The size of the value in bits, as a code together with `run`, then those bits */
    sized(codes: Uint32Array, run: number, value: number): void {
      const size = 32 - Math.clz32(Math.abs(value));
      code(codes[run | size]);
      if (size) bits(value < 0 ? value + (1 << size) - 1 : value, size);
    },
    /** What was written, filled up to a whole byte, and the mark of this number behind it */
    take(restart: number | null): Uint8Array<ArrayBuffer> {
      if (held) bits((1 << (8 - held)) - 1, 8 - held);
      if (restart !== null) {
        bytes[length++] = 0xff;
        bytes[length++] = 0xd0 + restart;
      }
      const taken = bytes.slice(0, length);
      length = 0;
      return taken;
    },
  };
}
