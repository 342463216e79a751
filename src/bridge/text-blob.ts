import { shortPauses } from "../base/idle.ts";

/** Characters that are encoded at once, in some milliseconds */
const longest = 200_000;

/** A text as UTF-8. Megabytes take their time: the page answers in between. */
export async function textBlob(text: string): Promise<Blob> {
  const pieces: Blob[] = [];
  const pause = shortPauses();
  for (let start = 0, end = 0; start < text.length; start = end) {
    end = start + longest;
    // Both halves of a character stay together.
    if (/[\ud800-\udbff]/.test(text.charAt(end - 1))) end++;
    pieces.push(new Blob([text.slice(start, end)]));
    await pause();
  }
  return new Blob(pieces);
}
