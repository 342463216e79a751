/** The values at both ends of an axis; the first is left or at the bottom. */
export type Range = readonly [from: number, to: number];

export interface Margins {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

export interface PlotScale {
  /** Pixels of the whole well */
  readonly width: number;
  readonly height: number;
  readonly margins: Margins;
  readonly x: Range;
  readonly y: Range;
}

export const noMargins: Margins = { left: 0, right: 0, top: 0, bottom: 0 };

const share = (value: number, [from, to]: Range): number =>
  to === from ? 0.5 : (value - from) / (to - from);

export const leftOf = ({ width, margins: { left, right }, x }: PlotScale, value: number): number =>
  left + share(value, x) * (width - left - right);

export const topOf = ({ height, margins: { top, bottom }, y }: PlotScale, value: number): number =>
  top + (1 - share(value, y)) * (height - top - bottom);

/** What lies under a pixel; beyond the edges the axes go on. */
export function valuesAt({ width, height, margins, x, y }: PlotScale, left: number, top: number) {
  const across = (left - margins.left) / (width - margins.left - margins.right);
  const up = 1 - (top - margins.top) / (height - margins.top - margins.bottom);
  return { x: x[0] + across * (x[1] - x[0]), y: y[0] + up * (y[1] - y[0]) };
}

/** Pixels from one sample to the next */
const sampling = 2;

/** A curve as a path, worked out for each second pixel however long it is */
export function curvePath(scale: PlotScale, at: (x: number) => number): string {
  const { left, right } = scale.margins;
  const wide = scale.width - left - right;
  const steps = Math.max(1, Math.ceil(wide / sampling));
  const [from, to] = scale.x;
  let path = "";
  for (let step = 0; step <= steps; step += 1) {
    const along = step / steps;
    const top = topOf(scale, at(from + along * (to - from)));
    path += `${step ? "L" : "M"}${(left + along * wide).toFixed(1)} ${top.toFixed(1)}`;
  }
  return path;
}
