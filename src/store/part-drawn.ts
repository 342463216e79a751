export interface PixelSize {
  readonly w: number;
  readonly h: number;
}

/** The part of its own size, 0 to 1, at which a picture of that size will be drawn */
export type PartDrawn = (size: PixelSize) => number;

/** Small copies are so many times as fine as drawn at least, so that nobody sees the difference. */
export const finerThanDrawn = 1.5;

export const partToKeep = (drawn: number): number =>
  2 ** Math.ceil(Math.log2(Math.max(1 / 64, finerThanDrawn * drawn)));
