/** At 29.97 and 59.94 the clock skips some numbers each minute, so that it stays with the real time. */
function droppedPerMinute(fps: number): number {
  if (Math.abs(fps - 29.97) < 0.01) return 2;
  if (Math.abs(fps - 59.94) < 0.01) return 4;
  return 0;
}

const twoDigits = (value: number): string => String(value).padStart(2, "0");

/** "00:01:00:12", with ";" before the frames where numbers are skipped. */
export function formatTimecode(frames: number, fps: number): string {
  const rate = Math.round(fps);
  const dropped = droppedPerMinute(fps);
  const whole = Math.round(frames);
  let count = Math.abs(whole);
  if (dropped) {
    const perMinute = rate * 60 - dropped;
    // Every tenth minute is a full one.
    const perTen = perMinute * 10 + dropped;
    const rest = count % perTen;
    count += dropped * 9 * Math.floor(count / perTen);
    if (rest > dropped) count += dropped * Math.floor((rest - dropped) / perMinute);
  }
  const seconds = Math.floor(count / rate);
  const clock = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60].map(twoDigits);
  return `${whole < 0 ? "-" : ""}${clock.join(":")}${dropped ? ";" : ":"}${twoDigits(count % rate)}`;
}

/**
 * Frames of a typed time; up to three characters are a number of frames. With a ";" it is read as the clock shows it,
 * which skips numbers at some rates. Undefined when it can't be read.
 */
export function parseTimecode(text: string, fps: number): number | undefined {
  const typed = text.trim();
  if (!typed) return undefined;
  if (typed.length <= 3 && /^[+-]?\d+$/.test(typed)) return Number(typed);
  const pieces = typed.split(/[:;.]/).map(Number);
  if (!pieces.every(Number.isFinite)) return undefined;
  while (pieces.length < 4) pieces.unshift(0);
  const [hours, minutes, seconds, frames] = pieces as [number, number, number, number];
  const counted = Math.round((hours * 3600 + minutes * 60 + seconds) * Math.round(fps) + frames);
  if (!typed.includes(";")) return counted;
  const begun = hours * 60 + minutes;
  return counted - droppedPerMinute(fps) * (begun - Math.floor(begun / 10));
}

/** "75:03" */
export function formatDuration(seconds: number): string {
  const whole = Math.floor(Math.max(0, seconds));
  return `${Math.floor(whole / 60)}:${twoDigits(whole % 60)}`;
}
