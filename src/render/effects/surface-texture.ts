import type { BevelTexture } from "../../design/records/index.ts";
import { kernel } from "./plane-kernel.ts";

/** As the kernel numbers them */
export const textureKinds: readonly BevelTexture["kind"][] = [
  "none",
  "paper",
  "linen",
  "leather",
  "canvas",
  "noise",
];

/** 0..1 for a point of the lattice */
export const latticeHash = (x: number, y: number): number => kernel.latticeHash(x, y);

/** The lattice smoothed to hills, 0..1 */
export const valueNoise = (x: number, y: number): number => kernel.valueNoise(x, y);

/** The height of a surface at a pixel; `cell` is the size of its pattern in pixels. */
export const surfaceTexture = (kind: BevelTexture["kind"], x: number, y: number, cell: number): number =>
  kernel.surfaceHeight(textureKinds.indexOf(kind), x, y, cell);
