import { smoothstep } from "../../../base/maths.ts";
import { channels } from "../pens/sheet.ts";
import { cells, dice } from "./papers.ts";
import { cloud, grain, mix, type Paint } from "./surface.ts";

/* What stands at the foot of a washed page, so that its upper half stays free for a title */

interface Wood {
  readonly colour: string;
  /** Where the trees stand, and how tall they are; both in units */
  readonly foot: number;
  readonly tall: number;
  /** How far the mist hides their feet: 0 not at all */
  readonly mist?: number;
}

/** Spruces in rows, from the farthest to the nearest */
export function spruces(rows: readonly Wood[]): Paint {
  const woods = rows.map((row) => ({ ...row, paint: channels(row.colour) }));
  return (x, y, to) => {
    for (const [place, { paint, foot, tall, mist = 0 }] of woods.entries()) {
      // The ground rises by 45 at most.
      if (y < foot - 45 - tall * 1.5) continue;
      const groundAt = (across: number): number =>
        foot + (cloud(across * 0.8 + place * 700, 40, 150) - 0.5) * 90;
      const ground = groundAt(x);
      if (y < ground - tall * 1.5) continue;
      const step = tall * 0.21;
      const column = Math.floor(x / step);
      // Young trees close the gaps near the ground.
      let cover = smoothstep(-1, 1, y - ground + tall * (0.08 + 0.42 * cloud(x * 2.4, place * 80, 20)));
      for (let aside = -2; aside <= 2 && cover < 1; aside++) {
        const [shift, size, lean] = dice(column + aside, place, 6);
        const stem = (column + aside + 0.2 + 0.6 * shift) * step;
        const high = tall * (0.5 + 0.8 * size);
        if (Math.abs(x - stem) > high * 0.25 + 5 || y < foot - 45 - high) continue;
        const share = (y - groundAt(stem) + high) / high;
        if (share < 0 || share > 1.3) continue;
        const middle = stem + (lean - 0.5) * 3 * (1 - share);
        // Boughs hang in tiers, each wider than the one above it.
        const tier = (share * 8 + size) % 1;
        const half =
          high * 0.17 * share ** 0.9 * (0.62 + 0.5 * tier) + 0.5 + (cloud(x * 3, y * 3, 18) - 0.5) * 3;
        cover = Math.max(cover, smoothstep(-0.5, 0.5, half - Math.abs(x - middle)));
      }
      if (cover)
        mix(
          to,
          paint,
          cover * (0.94 + 0.1 * grain(x, y)) * (1 - mist * smoothstep(-tall * 0.7, 60, y - ground)),
        );
    }
  };
}

/** Waves that roll in rows, foam on their crests; the farthest begins at `from`. */
export function swell(from: number, deep: string, light: string, rows = 7): Paint {
  const [shade, sheen, foam] = [channels(deep), channels(light), channels("#eef4f0")];
  return (x, y, to) => {
    for (let row = 0; row < rows; row++) {
      const near = (row + 1) / rows;
      const long = 34 + 90 * near;
      const at = x / long + row * 1.7 + (cloud(x, row * 90, 120) - 0.5) * 1.6;
      const peak = (1 - Math.abs(Math.sin(at))) ** 1.6;
      const crest =
        from + 250 * near ** 1.5 - peak * (8 + 30 * near) + (cloud(x * 2, row * 60, 40) - 0.5) * 12 * near;
      const under = y - crest;
      if (under < -1) continue;
      const cover = smoothstep(-0.8, 0.8, under);
      mix(to, shade, cover * (0.3 + 0.2 * near));
      mix(to, sheen, cover * 0.5 * Math.exp(-under / (9 + 22 * near)) * (0.4 + peak));
      const spray = cloud(x * 3, y * 3 + row * 200, 22);
      mix(to, foam, cover * 0.9 * smoothstep(0.5, 0.62, spray + 0.2 * peak - under / (7 + 20 * near * peak)));
    }
  };
}

/** A low sun and its road on the water */
export function sunOverSea(
  sunX: number,
  sunY: number,
  radius: number,
  horizon: number,
  colour: string,
  sea: string,
): Paint {
  const [light, water] = [channels(colour), channels(sea)];
  return (x, y, to) => {
    const far = Math.hypot(x - sunX, y - sunY) + (cloud(x, y, 30) - 0.5) * 3;
    if (y < horizon) {
      mix(to, light, 0.42 * Math.exp(-Math.max(0, far - radius) / 46));
      mix(to, light, 0.9 * smoothstep(1, -1, far - radius));
      return;
    }
    const down = y - horizon;
    mix(to, water, 0.62 - 0.2 * Math.exp(-down / 40));
    const ripple = cloud(x * 0.5, (y * 60) / (14 + down * 0.2), 34);
    const road = Math.exp(-(((x - sunX) / (radius * (0.8 + down / 130))) ** 2));
    mix(to, light, 0.95 * road * smoothstep(0.46, 0.56, ripple + 0.05 * road));
    mix(to, light, 0.2 * smoothstep(0.56, 0.64, ripple));
  };
}

/** Ridges one behind the other, with mist in the valleys between them */
export function ridges(
  rows: readonly (readonly [colour: string, top: number, high: number])[],
  mist: string,
): Paint {
  const air = channels(mist);
  const hills = rows.map(([colour, top, high]) => ({ paint: channels(colour), top, high }));
  return (x, y, to) => {
    for (const [place, { paint, top, high }] of hills.entries()) {
      const line =
        top +
        (cloud(x * 0.7 + place * 500, 90, 120) - 0.5) * high * 2 +
        (cloud(x * 2, place * 90, 30) - 0.5) * 7;
      const cover = smoothstep(-0.8, 0.8, y - line);
      if (!cover) continue;
      const deep = smoothstep(0, 110, y - line);
      mix(to, paint, cover * (0.9 - 0.55 * deep));
      mix(to, air, cover * 0.45 * deep);
    }
  };
}

/** Light that the waves gather on the ground of shallow water */
export function caustics(colour: string): Paint {
  const light = channels(colour);
  return (x, y, to) => {
    const [aside, down] = [x + (cloud(x, y, 50) - 0.5) * 60, y + (cloud(y, x, 50) - 0.5) * 60];
    const gap = (size: number, seed: number): number => {
      const [near, next] = cells(aside, down * 1.25, size, seed);
      return next - near;
    };
    const [broad, fine] = [gap(46, 2), gap(31, 7)];
    const line = smoothstep(0.2, 0, broad) * (0.5 + 0.8 * cloud(x, y, 90));
    mix(
      to,
      light,
      Math.min(
        0.85,
        0.55 * line ** 1.5 + 0.28 * smoothstep(0.16, 0, fine) ** 1.5 + 0.12 * smoothstep(0.5, 0, broad),
      ),
    );
  };
}
