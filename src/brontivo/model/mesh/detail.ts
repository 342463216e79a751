/**
 * How finely a shape is worked, as a number: 1 as somebody sees it from near, less on slow machines and from afar.
 * Edges are rounded and small things there only when it is fine; a coarse shape keeps to its outlines.
 */
export const isFine = (detail: number): boolean => detail >= 0.7;
export const isCoarse = (detail: number): boolean => detail < 0.4;
/** Some dozen pixels are left of it: a bare hint will do. */
export const isRough = (detail: number): boolean => detail < 0.25;
/** Fewer pixels than fingers: only the largest parts have any. */
export const isSpeck = (detail: number): boolean => detail < 0.1;
