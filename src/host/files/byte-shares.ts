import type { ByteRange } from "../../bridge/records.ts";

/** Bytes. A few pieces side by side keep several of the browser's threads at work; many cost more than they bring. */
const large = 2 ** 25;
const sideBySide = 3;

export const lengthOf = (ranges: readonly ByteRange[]): number =>
  ranges.reduce((sum, { start, end }) => sum + end - start, 0);

/** The ranges as they travel between page and host: in one go, or much of it in a few equal shares side by side. */
export function shareOut(ranges: readonly ByteRange[]): ByteRange[][] {
  const total = lengthOf(ranges);
  if (total <= large) return ranges.length ? [[...ranges]] : [];
  const most = Math.ceil(total / sideBySide);
  const shares: ByteRange[][] = [[]];
  let room = most;
  for (let { start, end } of ranges) {
    while (end - start > room) {
      shares.at(-1)!.push({ start, end: start + room });
      start += room;
      room = most;
      shares.push([]);
    }
    shares.at(-1)!.push({ start, end });
    room -= end - start;
  }
  return shares;
}
