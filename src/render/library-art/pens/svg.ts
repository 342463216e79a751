import { readPathData } from "../../../design/path-data.ts";
import type { Point } from "../../../design/records/index.ts";
import type { Mark } from "./marks.ts";

/** Steps a unit: a sticker of 240 pixels is written in whole steps of half a pixel. */
const fineness = 1.2;
const rim = 13;

/** A drawing as a small SVG file with a white rim, so that it stands on any cover */
export function writeSticker(marks: readonly Mark[]): string {
  const side = 400 * fineness;
  const thick = (width: number): string => String(Math.round(width * fineness * 10) / 10);
  const outlines = marks.map(outlineOf);
  const painted = marks.map((mark, place) => {
    const opacity = mark.opacity < 1 ? ` opacity="${Number(mark.opacity.toFixed(2))}"` : "";
    const colour = short(mark.colour);
    return mark.width
      ? `<path d="${outlines[place]}" fill="none" stroke="${colour}" stroke-width="${thick(mark.width)}"${opacity}/>`
      : `<path d="${outlines[place]}" fill="${colour}"${opacity}/>`;
  });
  // The fields get their rim by being drawn a second time below; lines need a wider one of their own.
  const lines = marks.flatMap((mark, place) => (mark.width && mark.opacity > 0.3 ? [outlines[place]] : []));
  const under = lines.length
    ? `<path d="${lines.join("")}" fill="none" stroke="#fff" stroke-width="${thick(2 * rim + 4)}"/>`
    : "";
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="240" viewBox="0 0 ${side} ${side}" stroke-linecap="round" stroke-linejoin="round">`,
    `<use href="#a" stroke="#fff" stroke-width="${thick(2 * rim)}"/>${under}`,
    `<g id="a">${painted.join("")}</g></svg>`,
  ].join("");
}

const short = (colour: string): string =>
  /^#(.)\1(.)\2(.)\3$/.test(colour) ? `#${colour[1]}${colour[3]}${colour[5]}` : colour;

/** The outline where it lies on the sheet, in steps from one point to the next */
function outlineOf({ data, place: [a, b, c, d, e, f] }: Mark): string {
  const at = ({ x, y }: Point): readonly [number, number] => [
    Math.round((a * x + c * y + e) * fineness),
    Math.round((b * x + d * y + f) * fineness),
  ];
  return readPathData(data)
    .contours.map(({ nodes, closed }) => {
      const [startX, startY] = at(nodes[0]!);
      let [hereX, hereY] = [startX, startY];
      let text = `M${startX} ${startY}`;
      let last = "";
      const write = (letter: string, spots: readonly (readonly [number, number])[]): void => {
        const numbers = spots.flatMap(([x, y]) => [x - hereX, y - hereY]);
        text += `${letter === last ? "" : letter}${numbers
          .map((value, place) => (value < 0 || (place === 0 && letter !== last) ? value : ` ${value}`))
          .join("")}`;
        last = letter;
        [hereX, hereY] = spots.at(-1)!;
      };
      const steps = closed ? [...nodes.slice(1), nodes[0]!] : nodes.slice(1);
      steps.forEach((node, place) => {
        const from = nodes[place]!;
        const to = at(node);
        if (from.out || node.in) write("c", [at(from.out ?? from), at(node.in ?? node), to]);
        else if (to[0] !== hereX || to[1] !== hereY) write("l", [to]);
      });
      return closed ? `${text}z` : text;
    })
    .join("");
}
