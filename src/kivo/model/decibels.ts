/** Silence from here down */
const silence = -60;

/**
 * For example, -20 gives 0.1.
 */
export const dbToGain = (db: number): number => (db <= silence ? 0 : 10 ** (db / 20));

/**
 * The floor also avoids log10(0), which is -Infinity.
 */
export const gainToDb = (gain: number): number => (gain <= 0.001 ? silence : 20 * Math.log10(gain));
