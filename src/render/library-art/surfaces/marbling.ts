import { chance, upTo } from "../../../design/templates/forms.ts";
import { channels } from "../pens/sheet.ts";
import { cloud, grain, lighten, type Paint, page, set } from "./surface.ts";

/** Teeth that were drawn through the floating paint, all side by side; lengths in units */
interface Comb {
  readonly gap: number;
  /** How far the paint beside a tooth was carried along */
  readonly pull: number;
  /** The width of what a tooth carries along */
  readonly wide: number;
  /** Drawn across the sheet, not down it */
  readonly across?: boolean;
  /** Every second tooth went the other way. */
  readonly forthAndBack?: boolean;
  /** The hand swung to and fro by so much, once in so many units. */
  readonly swing?: readonly [far: number, every: number];
}

/** Where the paint that now lies at a place had been before the comb */
function beforeComb(comb: Comb, x: number, y: number): readonly [number, number] {
  const { gap, pull, wide, swing } = comb;
  const [along, aside] = comb.across ? [x, y] : [y, x];
  const swung = swing ? swing[0] * Math.sin((along * 2 * Math.PI) / swing[1]) : 0;
  const tooth = Math.round((aside - swung) / gap);
  const far = Math.abs(aside - swung - tooth * gap);
  const way = comb.forthAndBack && tooth % 2 ? -1 : 1;
  // Every tooth carries a cusp; half way to the next one the paint stays.
  const moved = way * pull * (wide / (far + wide) - wide / (gap / 2 + wide));
  return comb.across ? [x - moved, y] : [x, y - moved];
}

/**
 * Paint that was dropped on water, combed and lifted off with a sheet. Each drop pushed what floated there before
 * aside; so a place is followed back through combs and drops until one is found that holds it.
 */
export function marbledPaper(
  colours: readonly string[],
  combs: readonly Comb[],
  { drops = 70, size = 17, stripe = 11, seed = 3 } = {},
): Paint {
  const random = chance(seed);
  const paints = colours.map(channels);
  const fallen = upTo(drops).map((place) => ({
    x: -50 + random() * (page[0] + 100),
    y: -50 + random() * (page[1] + 100),
    r: size * (0.45 + 0.9 * random()),
    paint: paints[place % paints.length]!,
  }));
  const last = [...fallen].reverse();
  const soft = 0.4;
  return (atX, atY, to) => {
    let [x, y] = [atX + (cloud(atX, atY, 90) - 0.5) * 16, atY + (cloud(atY, atX, 90) - 0.5) * 16];
    for (const comb of combs) [x, y] = beforeComb(comb, x, y);
    set(to, [0, 0, 0]);
    let rest = 1;
    for (const drop of last) {
      const aside = x - drop.x;
      const down = y - drop.y;
      const square = aside * aside + down * down;
      const far = Math.sqrt(square);
      const share = rest * Math.min(1, Math.max(0, (drop.r + soft - far) / soft));
      if (share > 0) {
        for (let channel = 0; channel < 3; channel++) to[channel]! += drop.paint[channel]! * share;
        rest -= share;
        if (rest < 0.01) break;
      }
      const pushed = Math.sqrt(Math.max(0, 1 - (drop.r * drop.r) / square));
      x = drop.x + aside * pushed;
      y = drop.y + down * pushed;
    }
    if (rest > 0) {
      // Between the drops lie the stripes that were poured first.
      const at = y / stripe + 100 * paints.length;
      const [one, next] = [paints[Math.floor(at) % paints.length]!, paints[Math.ceil(at) % paints.length]!];
      const share = Math.max(0, ((at % 1) - 1) * stripe * 2 + 1);
      for (let channel = 0; channel < 3; channel++)
        to[channel]! += rest * (one[channel]! * (1 - share) + next[channel]! * share);
    }
    lighten(to, grain(atX, atY) * 10 + (cloud(atX, atY, 60) - 0.5) * 20);
  };
}
