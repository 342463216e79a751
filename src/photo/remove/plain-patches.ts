/*
 * Finds and mixes patches in ordinary JavaScript, behind the same interface as the kernel, so that
 * results of the two can be compared exactly. The caller opens a level, fills the planes it gets
 * back, then lets matches be searched and sets weights before each vote. State of the chance runs
 * on across levels, so the number and order of draws are part of the result.
 */
import { clamp } from "../../base/maths.ts";
import { firstChance, marks as known, type Patches, type Planes } from "./patches.ts";

/**
 * The kernel adds up in 32-bit floats; rounding after each step gives the same digits from 64-bit
 * numbers.
 */
const { fround } = Math;

/** What the kernel does, number for number */
export function createPlainPatches(): Patches {
  let state = firstChance;
  let [width, height] = [0, 0];
  let planes!: Planes;

  const draw = (): number => {
    // Beyond 2 ** 53 the product has lost its last bits, here and in the kernel.
    state = (state * 1_103_515_245 + 12_345) & 0x7fffffff;
    return state / 2_147_483_647;
  };
  const isCentre = (place: number): boolean => (planes.marks[place] & known.centre) !== 0;

  // Stops after the row in which the total reaches the bound, so a result that isn't below the
  // bound may be partial and only tells that the match is no better. Rows and columns beyond the
  // picture's edge are left out.
  function distance(target: number, centre: number, bound: number): number {
    const { colours, shares } = planes;
    const x = target % width;
    const y = Math.floor(target / width);
    let total = 0;
    for (let row = Math.max(-3, -y); row <= Math.min(3, height - 1 - y); row++) {
      const line = [0, 0, 0];
      for (let column = Math.max(-3, -x); column <= Math.min(3, width - 1 - x); column++) {
        const step = row * width + column;
        for (let channel = 0; channel < 3; channel++) {
          const away = fround(
            colours[4 * (target + step) + channel] - colours[4 * (centre + step) + channel],
          );
          line[channel] = fround(line[channel] + fround(fround(away * away) * shares[target + step]));
        }
      }
      total += line[0] + line[1] + line[2];
      if (total >= bound) return total;
    }
    return total;
  }

  function repair(): void {
    const { targets, field, centres, distances } = planes;
    for (const [place, target] of targets.entries()) {
      if (!isCentre(field[target]))
        field[target] = centres[Math.min(centres.length - 1, Math.floor(draw() * centres.length))];
      distances[place] = distance(target, field[target], Number.POSITIVE_INFINITY);
    }
  }

  function improve(place: number, side: number): void {
    const { targets, field, distances, marks } = planes;
    const target = targets[place];
    let best = field[target];
    let least = distances[place];
    const offer = (match: number): void => {
      if (match < 0 || match >= width * height || !isCentre(match)) return;
      const found = distance(target, match, least);
      if (found >= least) return;
      least = found;
      best = match;
    };
    const x = (target % width) + side;
    const y = Math.floor(target / width) + side;
    const beside = [x >= 0 && x < width ? side : 0, y >= 0 && y < height ? side * width : 0];
    // A left neighbour (step -1) matched to 500 offers 501, which continues the same patch. Step 0
    // means that the neighbour would lie outside the picture.
    for (const step of beside)
      if (step && marks[target + step] & known.target) offer(field[target + step] - step);
    const middle = { x: best % width, y: Math.floor(best / width) };
    // A width of 70 gives radii 70, 35, 17, 8, 4, 2 and 1. The middle stays put even when a better
    // match turns up, and across is drawn before down, as in the kernel.
    for (let radius = Math.max(width, height); radius >= 1; radius = Math.floor(radius / 2)) {
      const across = clamp(middle.x + Math.round((draw() * 2 - 1) * radius), 3, width - 4);
      offer(clamp(middle.y + Math.round((draw() * 2 - 1) * radius), 3, height - 4) * width + across);
    }
    field[target] = best;
    distances[place] = least;
  }

  return {
    open(w, h, centres, targets) {
      [width, height] = [w, h];
      planes = {
        colours: new Float32Array(4 * w * h),
        shares: new Float32Array(w * h),
        marks: new Uint8Array(w * h),
        centres: new Int32Array(centres),
        field: new Int32Array(w * h),
        targets: new Int32Array(targets),
        distances: new Float64Array(targets),
        weights: new Float32Array(targets),
        sums: new Float32Array(4 * w * h),
      };
      return planes;
    },
    repair,
    search(rounds) {
      // A vote changes the colours, so distances from an earlier search no longer hold and are
      // measured again.
      repair();
      const last = planes.targets.length - 1;
      for (let round = 0; round < rounds; round++)
        for (let place = 0; place <= last; place++)
          improve(round % 2 ? last - place : place, round % 2 ? 1 : -1);
    },
    vote() {
      const { targets, field, weights, colours, marks, sums } = planes;
      for (const [place, target] of targets.entries()) {
        const x = target % width;
        const y = Math.floor(target / width);
        for (let row = Math.max(-3, -y); row <= Math.min(3, height - 1 - y); row++)
          for (let column = Math.max(-3, -x); column <= Math.min(3, width - 1 - x); column++) {
            const at = target + row * width + column;
            const from = field[target] + row * width + column;
            if (!(marks[at] & known.hole)) continue;
            // The fourth channel of a colour is 1, so its sum is the total of the weights.
            for (let channel = 0; channel < 4; channel++)
              sums[4 * at + channel] =
                sums[4 * at + channel] + fround(weights[place] * colours[4 * from + channel]);
          }
      }
      // Colours change only after all sums are complete, since the loop above still reads them.
      // Targets outside the hole have a sum of 0 and keep their colour. Reds 100 and 200 with
      // weights 3 and 1 give 500 / 4 = 125.
      for (const target of targets) {
        const whole = sums[4 * target + 3];
        for (let at = 4 * target; at < 4 * target + 4; at++) {
          if (whole > 0) colours[at] = sums[at] / whole;
          sums[at] = 0;
        }
      }
    },
  };
}
