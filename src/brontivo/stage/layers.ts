/** What a drawing of the stage shows; a thing may be in several. */
export const layers = {
  /** Stands still: part of the kept picture */
  still: 0,
  /** Moves by itself or is moved: drawn over the kept picture in each frame */
  moving: 1,
  /** Keeps light from others */
  casts: 2,
} as const;
