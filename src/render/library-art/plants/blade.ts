import { type Box, boxAround } from "../pens/marks.ts";

type Spot = readonly [x: number, y: number];

export interface Blade {
  readonly spots: readonly Spot[];
  readonly tip: Spot;
  readonly box: Box;
}

/**
 * A petal or leaf along a spine that bends (radians). `half` gives half its width at each place from 0 to 1, as a
 * share of its length.
 */
export function blade(
  [x, y]: Spot,
  length: number,
  angle: number,
  bend: number,
  half: (along: number) => number,
  random: () => number,
  ruffle = 0,
): Blade {
  const left: Spot[] = [];
  const right: Spot[] = [];
  const steps = 36;
  const phase = random() * 9;
  let [atX, atY, heading] = [x, y, angle];
  const wide = (along: number, wave: number): number =>
    half(along) * length * (1 + ruffle * (Math.sin(along * wave + phase) * 0.5 + (random() - 0.5)) * along);
  for (let step = 0; step <= steps; step++) {
    const along = step / steps;
    const [a, b] = [wide(along, 23), wide(along, 19)];
    left.push([atX + Math.sin(heading) * a, atY - Math.cos(heading) * a]);
    right.push([atX - Math.sin(heading) * b, atY + Math.cos(heading) * b]);
    atX += (Math.cos(heading) * length) / steps;
    atY += (Math.sin(heading) * length) / steps;
    heading += bend / steps;
  }
  const spots = [...left, ...right.reverse()];
  return { spots, tip: [atX, atY], box: boxAround(spots) };
}

/** A closed soft line through the middles between the points */
export function softPath(spots: readonly Spot[], scale: number): Path2D {
  const path = new Path2D();
  const middle = ([a, b]: Spot, [c, d]: Spot): Spot => [((a + c) / 2) * scale, ((b + d) / 2) * scale];
  path.moveTo(...middle(spots.at(-1)!, spots[0]!));
  spots.forEach((spot, place) => {
    path.quadraticCurveTo(
      spot[0] * scale,
      spot[1] * scale,
      ...middle(spot, spots[(place + 1) % spots.length]!),
    );
  });
  path.closePath();
  return path;
}

/** Widest at `full`, with ends as pointed as `point` says */
export const belly =
  (wide: number, full = 0.5, point = 1) =>
  (along: number): number =>
    wide *
    Math.sin(Math.PI * Math.min(1, Math.max(0, along * 0.97 + 0.015)) ** (Math.log(0.5) / Math.log(full))) **
      point;
