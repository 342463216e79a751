import { loadKernel } from "../../base/wasm-kernel.ts";
import bytes from "./patch-kernel.wasm.ts?bytes";

/** What the marks of a pixel say: the patch around it can be copied, one is looked for, it lies in the hole. */
export const marks = { centre: 1, target: 2, hole: 4 } as const;

/** One size of the picture, as the search sees it. Pixels are counted row by row. */
export interface Planes {
  /** Red, green, blue (0..255) and 1 for each pixel */
  readonly colours: Float32Array;
  /** How much a pixel counts when patches are compared: guessed ones little */
  readonly shares: Float32Array;
  readonly marks: Uint8Array;
  /** The pixels whose patches can be copied */
  readonly centres: Int32Array;
  /** For each pixel, the middle of the patch that fits best around it */
  readonly field: Int32Array;
  /** The pixels for which a patch is looked for; the next two lists go with it */
  readonly targets: Int32Array;
  readonly distances: Float64Array;
  readonly weights: Float32Array;
  /** Room for `vote`, all 0 */
  readonly sums: Float32Array;
}

/** The loops that take the time. Chance is the same each time, so a picture is always filled in the same way. */
export interface Patches {
  open(width: number, height: number, centres: number, targets: number): Planes;
  /** Draws a match for targets that have none, and measures all of them. */
  repair(): void;
  /** Looks for better matches so many times, first beside those of the neighbours, then anywhere. */
  search(rounds: number): void;
  vote(): void;
}

export const firstChance = 1_234_567;

interface KernelFunctions extends Omit<Patches, "open"> {
  seed(value: number): void;
  open(...numbers: number[]): void;
}

const { functions: kernel, room } = loadKernel<KernelFunctions>(bytes);

export function createPatches(): Patches {
  kernel.seed(firstChance);
  return {
    open(w, h, some, wanted) {
      const size = w * h;
      const { addresses, buffer } = room([
        ...[16 * size, 4 * size, size, 4 * some, 4 * size],
        ...[4 * wanted, 8 * wanted, 4 * wanted, 16 * size],
      ]);
      const [colours, shares, marks, centres, field, targets, distances, weights, sums] = addresses;
      kernel.open(
        ...[w, h, colours, shares, marks, centres, some, field, targets, wanted, distances, weights, sums],
      );
      return {
        colours: new Float32Array(buffer, colours, 4 * size),
        shares: new Float32Array(buffer, shares, size),
        marks: new Uint8Array(buffer, marks, size),
        centres: new Int32Array(buffer, centres, some),
        field: new Int32Array(buffer, field, size),
        targets: new Int32Array(buffer, targets, wanted),
        distances: new Float64Array(buffer, distances, wanted),
        weights: new Float32Array(buffer, weights, wanted),
        sums: new Float32Array(buffer, sums, 4 * size).fill(0),
      };
    },
    repair: () => kernel.repair(),
    search: (rounds) => kernel.search(rounds),
    vote: () => kernel.vote(),
  };
}
