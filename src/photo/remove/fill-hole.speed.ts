/*
 * Times the filling of a hole at two sizes and offers both as bench figures, each with its limit.
 * A made-up picture with one square hole is built first, so only the filling itself runs under the
 * clock.
 */
import type { Figure } from "../../../tests/bench/figure.ts";
import { fillHole, pixelKinds } from "./fill-hole.ts";

/** A square hole of that many pixels in a picture with grain and slopes */
function torn(pixels: number) {
  // 15,000 pixels give a hole 122 wide in a picture 488 wide, from 183 up to 304 on both axes.
  const hole = Math.round(Math.sqrt(pixels));
  const side = 4 * hole;
  const data = new Uint8ClampedArray(4 * side * side);
  const kinds = new Uint8Array(side * side);
  for (let i = 0; i < kinds.length; i++) {
    const [x, y] = [i % side, Math.floor(i / side)];
    const grain = ((x * 7919 + y * 104_729) % 23) - 11;
    data.set([120 + 60 * Math.sin(x / 9) + grain, 90 + y / 8 + grain, 140 + grain, 255], 4 * i);
    const inside = (at: number) => at >= 1.5 * hole && at < 2.5 * hole;
    if (inside(x) && inside(y)) kinds[i] = pixelKinds.hole;
  }
  return { picture: { data, width: side, height: side }, kinds };
}

function time(work: () => unknown): number {
  const start = performance.now();
  work();
  return performance.now() - start;
}

const fill = (pixels: number): number => {
  const { picture, kinds } = torn(pixels);
  return time(() => fillHole(picture, kinds));
};

export default [
  { name: "remove: 15,000 pixels", limit: 1000, measure: () => fill(15_000) },
  { name: "remove: 70,000 pixels", limit: 2000, measure: () => fill(70_000) },
] satisfies Figure[];
