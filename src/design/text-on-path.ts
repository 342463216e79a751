import { clamp } from "../base/maths.ts";
import type { TextPathSettings } from "./records/index.ts";

export interface GlyphPlacement {
  /** The glyph's centre in pixels of the box */
  readonly x: number;
  readonly y: number;
  /** Radians */
  readonly angle: number;
}

/** Sets glyphs of these advances along an arc, a circle or a wave in the box. */
export function placeGlyphsOnPath(
  advances: readonly number[],
  spacing: number,
  box: { readonly w: number; readonly h: number },
  mode: TextPathSettings["mode"],
  amount: number,
): GlyphPlacement[] {
  const length =
    advances.reduce((sum, advance) => sum + advance, 0) + spacing * Math.max(0, advances.length - 1);
  const place = { circle: onCircle, wave: onWave, arc: onArc }[mode] ?? onArc;
  const placed = place(length, box, amount);
  let start = 0;
  return advances.map((advance) => {
    const middle = start + advance / 2;
    start += advance + spacing;
    return placed(middle);
  });
}

/** Where the glyph goes whose centre is that far along the run. */
type Placer = (along: number) => GlyphPlacement;
type Box = { readonly w: number; readonly h: number };

/** Of the way from the middle of the box to its edge: letters need room outside the circle. */
const circleShare = 0.82;

/** The smallest box for a circle of that radius */
export const circleSide = (radius: number): number => (2 * radius) / circleShare;

function onCircle(length: number, { w, h }: Box, amount: number): Placer {
  const radius = Math.max(4, (Math.min(w, h) / 2) * circleShare);
  const start =
    -Math.PI / 2 - Math.min(Math.PI, (length / (2 * Math.PI * radius)) * Math.PI) + (amount / 100) * Math.PI;
  return (along) => {
    const angle = start + along / radius;
    return {
      x: w / 2 + Math.cos(angle) * radius,
      y: h / 2 + Math.sin(angle) * radius,
      angle: angle + Math.PI / 2,
    };
  };
}

function onWave(length: number, { w, h }: Box, amount: number): Placer {
  const amplitude = (h * 0.28 * amount) / 100;
  const turn = (2 * Math.PI) / Math.max(40, w / 1.5);
  return (along) => {
    const x = (w - length) / 2 + along;
    return {
      x,
      y: h / 2 + Math.sin(x * turn) * amplitude,
      angle: Math.atan(Math.cos(x * turn) * amplitude * turn),
    };
  };
}

/** A positive amount bows the text upwards. */
function onArc(length: number, { w, h }: Box, amount: number): Placer {
  const bend = clamp(amount / 100, -1, 1);
  if (Math.abs(bend) < 0.01) return (along) => ({ x: (w - length) / 2 + along, y: h / 2, angle: 0 });
  const side = Math.sign(bend);
  const sweep = Math.min(1.9 * Math.PI, Math.abs(bend) * 1.6 * Math.PI);
  const radius = Math.max(length / sweep, 4);
  const sagitta = radius * (1 - Math.cos(Math.min(Math.PI, length / radius / 2)));
  const centreY = h / 2 + (radius - sagitta / 2) * side;
  return (along) => {
    const angle = (along - length / 2) / radius;
    return {
      x: w / 2 + Math.sin(angle) * radius,
      y: centreY - Math.cos(angle) * radius * side,
      angle: angle * side,
    };
  };
}
