import { loadKernel } from "../../base/wasm-kernel.ts";
import type { PixelPicture } from "../../design/records/index.ts";
import type { Rows } from "./grade-plan.ts";
import bytes from "./pixel-kernel.wasm.ts?bytes";

/** What `pixel-kernel.wasm.ts` exports; rows, tables and the like are given by their addresses. */
interface KernelFunctions {
  openRow(source: number, planes: number, size: number): void;
  closeRow(planes: number, size: number, noise: number, source: number, target: number): void;
  denoiseRow(planes: number, size: number, copy: number, amount: number): void;
  detailRow(planes: number, size: number, copy: number, amount: number): void;
  matrixRow(planes: number, size: number, matrix: number): void;
  liftRow(planes: number, size: number, shadows: number, highlights: number): void;
  toneRow(planes: number, size: number, table: number, balance: number): void;
  vibranceRow(planes: number, size: number, saturation: number, vibrance: number): void;
  hueRow(planes: number, size: number, degrees: number, bands: number, count: number): void;
  curveRow(planes: number, size: number, tables: number): void;
  vignetteRow(
    planes: number,
    size: number,
    amount: number,
    centre: number,
    down: number,
    corner: number,
  ): void;
  fillGrain(target: number, columns: number, width: number, row: number, amount: number): void;
  mixRow(source: number, target: number, weights: number, width: number): void;
  lutRow(source: number, target: number, width: number, table: number, size: number, strength: number): void;
  addRow(sums: number, row: number, shift: number, width: number): void;
  shareRow(sums: number, count: number, source: number, target: number, width: number): void;
  isOpaque(row: number, width: number): number;
  slideSums(sums: number, entering: number, leaving: number, width: number): void;
  slideWeightedSums(sums: number, entering: number, leaving: number, width: number): void;
  weightSums(sums: number, width: number): void;
  meanRow(sums: number, target: number, width: number, reach: number): void;
  weightedMeanRow(sums: number, target: number, width: number, reach: number): void;
}

const { functions, room } = loadKernel<KernelFunctions>(bytes);
export const kernel = functions;

/** One row on its way through the kernel, by addresses. */
export interface KernelRow {
  readonly y: number;
  readonly source: number;
  readonly target: number;
  /** The row of each blurred copy */
  readonly blurred: readonly number[];
  /** Any row not further away than was asked for; the first and last repeat beyond the edges */
  readonly rowAt: (y: number) => number;
}

export interface Surroundings {
  /** Radii of blurred copies */
  readonly reaches?: readonly number[];
  /** Rows above and below that `rowAt` must find */
  readonly around?: number;
  /** The only rows that are worked out */
  readonly wanted?: Rows | undefined;
}

/** Above this reach the quick means could be off by rounding. */
const quickReach = 90;
/** Rows may be read and written up to three pixels past their end. */
const spare = 64;

/**
 * Takes a picture through the kernel row by row and writes what is left at the row's target into `into`, which may
 * be the picture itself. `begin` gets the addresses of the blocks that it asked for, in bytes, and gives the work.
 * Blurred copies exist one row at a time, so any size of picture needs only a few megabytes.
 */
export function passRows<Blocks extends Readonly<Record<string, number>>>(
  { data, width, height }: PixelPicture,
  into: Uint8ClampedArray,
  { reaches = [], around = 0, wanted = { from: 0, to: height } }: Surroundings,
  blocks: Blocks,
  begin: (room: { readonly view: Uint8Array; readonly blocks: Blocks }) => (row: KernelRow) => void,
): void {
  const rowBytes = width * 4;
  const stride = (rowBytes + spare + 15) & ~15;
  const most = Math.max(around, ...reaches);
  const held = 2 * most + 2;
  const { addresses, buffer } = room([
    held * stride,
    stride,
    stride,
    ...reaches.map(() => stride),
    ...reaches.map((reach) => (width + 2 * reach + 8) * 16),
    ...Object.values(blocks),
  ]);
  const view = new Uint8Array(buffer);
  const [rows, target, empty, ...others] = addresses as [number, number, number, ...number[]];
  const blurred = others.slice(0, reaches.length);
  const blurs = reaches.map((reach, i) => {
    const start = others[reaches.length + i];
    view.fill(0, start, start + (width + 2 * reach + 8) * 16);
    return { reach, row: blurred[i], sums: start + (reach + 1) * 16, weighted: reach > quickReach };
  });
  view.fill(0, empty, empty + stride);
  const rowAt = (y: number) => rows + (Math.max(0, Math.min(height - 1, y)) % held) * stride;
  const slide = ({ sums, weighted }: (typeof blurs)[number], entering: number, leaving: number) =>
    (weighted ? kernel.slideWeightedSums : kernel.slideSums)(sums, entering, leaving, width);

  const found = Object.keys(blocks).map((name, i) => [name, others[2 * reaches.length + i]]);
  const work = begin({ view, blocks: Object.fromEntries(found) as Blocks });

  const first = Math.max(0, wanted.from);
  const end = Math.min(height, wanted.to);
  let loaded = Math.max(0, first - most);
  for (let y = first; y < end; y++) {
    for (; loaded < Math.min(height, y + most + 1); loaded++) {
      const address = rowAt(loaded);
      view.set(data.subarray(loaded * rowBytes, (loaded + 1) * rowBytes), address);
      if (blurs.some(({ weighted }) => !weighted) && !kernel.isOpaque(address, width)) weighAll();
    }
    for (const blur of blurs) {
      if (y > first) slide(blur, rowAt(y + blur.reach), rowAt(y - blur.reach - 1));
      else for (let i = -blur.reach; i <= blur.reach; i++) slide(blur, rowAt(y + i), empty);
      const { sums, row, reach, weighted } = blur;
      (weighted ? kernel.weightedMeanRow : kernel.meanRow)(sums, row, width, reach);
    }
    work({ y, source: rowAt(y), target, blurred, rowAt });
    into.set(view.subarray(target, target + rowBytes), y * rowBytes);
  }

  function weighAll(): void {
    for (const blur of blurs) {
      if (!blur.weighted) kernel.weightSums(blur.sums, width);
      blur.weighted = true;
    }
  }
}
