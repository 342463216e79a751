import type { Mark } from "./marks.ts";
import { channels } from "./sheet.ts";

/** The same drawing in few colours: every field takes the one of the palette that comes closest. */
export function inPalette(marks: readonly Mark[], palette: readonly string[]): readonly Mark[] {
  const known = new Map<string, string>();
  const nearest = (colour: string): string => {
    const [red, green, blue] = channels(colour);
    const far = (other: string): number => {
      const [r, g, b] = channels(other);
      const light = 0.3 * (red - r) + 0.59 * (green - g) + 0.11 * (blue - b);
      return 2.2 * light ** 2 + 0.5 * ((red - r) ** 2 + (green - g) ** 2 + (blue - b) ** 2);
    };
    return palette.reduce((best, other) => (far(other) < far(best) ? other : best));
  };
  return marks.map((mark) => {
    if (!known.has(mark.colour)) known.set(mark.colour, nearest(mark.colour));
    return { ...mark, colour: known.get(mark.colour)! };
  });
}

/** Every colour drawn towards one, as paper and pressed petals age */
export function tinted(marks: readonly Mark[], colour: string, share: number): readonly Mark[] {
  const to = channels(colour);
  const mixed = (from: string): string =>
    `#${channels(from)
      .map((value, channel) =>
        Math.round(value + (to[channel]! - value) * share)
          .toString(16)
          .padStart(2, "0"),
      )
      .join("")}`;
  return marks.map((mark) => ({ ...mark, colour: mixed(mark.colour) }));
}
