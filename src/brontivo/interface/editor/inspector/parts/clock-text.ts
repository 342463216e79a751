/** 5.999 hours are "06:00", 24 are "00:00". */
export function clockText(hours: number): string {
  const minutes = Math.round(hours * 60) % (24 * 60);
  const two = (part: number): string => String(part).padStart(2, "0");
  return `${two(Math.floor(minutes / 60))}:${two(minutes % 60)}`;
}
