import { loadKernel } from "../../base/wasm-kernel.ts";
import bytes from "./plane-kernel.wasm.ts?bytes";

/** What `plane-kernel.wasm.ts` exports; planes, tables, `room` and `sums` are addresses. */
interface KernelFunctions {
  edgeOffsets(alpha: number, offsets: number, w: number, h: number): void;
  turnOffsets(alpha: number, offsets: number, size: number): void;
  nearestRows(alpha: number, rows: number, w: number, h: number, around: number): void;
  measureRows(
    rows: number,
    offsets: number,
    distances: number,
    w: number,
    h: number,
    limit: number,
    room: number,
  ): void;
  blurRows(source: number, target: number, w: number, h: number, reach: number): void;
  blurColumns(source: number, target: number, w: number, h: number, reach: number, sums: number): void;
  raiseSlopes(
    alpha: number,
    toEdge: number,
    toShape: number,
    height: number,
    cover: number,
    size: number,
    style: number,
    slope: number,
    profile: number,
    fades: number,
  ): void;
  lightSlopes(
    height: number,
    cover: number,
    highlight: number,
    shadow: number,
    w: number,
    h: number,
    gloss: number,
    steepness: number,
    lx: number,
    ly: number,
    lz: number,
  ): void;
  latticeHash(x: number, y: number): number;
  valueNoise(x: number, y: number): number;
  surfaceHeight(kind: number, x: number, y: number, cell: number): number;
  addSurface(
    plane: number,
    alpha: number,
    w: number,
    h: number,
    kind: number,
    left: number,
    top: number,
    cell: number,
    amount: number,
  ): void;
}

const { functions, room } = loadKernel<KernelFunctions>(bytes);
export const kernel = functions;

/** Rows may be written a little past their end. */
const spare = 64;

/** A block of the kernel's memory */
export interface KernelPlane {
  readonly address: number;
  readonly values: Float32Array;
}

/** Room for planes of so many floats, valid until the next call; the memory is used again each time. */
export function planeRoom(...sizes: readonly number[]): KernelPlane[] {
  const { addresses, buffer } = room(sizes.map((size) => 4 * size + spare));
  return addresses.map((address, place) => ({
    address,
    values: new Float32Array(buffer, address, sizes[place]),
  }));
}
