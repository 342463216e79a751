/** "0:05.0", "1:02.5" */
export function timeText(seconds: number): string {
  // Whole tenths first: 59.96 would else read "0:60.0".
  const tenths = Math.round(seconds * 10);
  return `${Math.floor(tenths / 600)}:${((tenths % 600) / 10).toFixed(1).padStart(4, "0")}`;
}

/** Seconds that the ruler names: all of them, or some thirty of a long scene */
export function rulerTicks(duration: number): readonly number[] {
  const step = duration > 30 ? Math.ceil(duration / 30) : 1;
  return Array.from({ length: Math.floor(duration / step) + 1 }, (_, index) => index * step);
}
