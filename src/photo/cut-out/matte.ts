import type { PixelPicture } from "../../design/records/index.ts";
import { boxBlur } from "../../render/effects/box-blur.ts";
import { guidedFilter } from "../../render/effects/guided-filter.ts";

export interface BackgroundRefine {
  /** 0..100: rounds off the steps of the coarse cut */
  readonly smooth: number;
  readonly feather: number;
  /** -100..100: outwards when positive */
  readonly shift: number;
  /** How closely the edge follows hair and fur */
  readonly detail: number;
}

export const backgroundRefineDefaults: BackgroundRefine = { smooth: 35, feather: 6, shift: 0, detail: 60 };

/** Over this much of the coarse matte the edge rises from nothing to all. */
const foot = 0.04;

/** From the small cut (1 for the subject) to how much of each pixel of the picture is subject, 0..1 */
export function refineMatte(
  { data, width, height }: PixelPicture,
  labels: Uint8Array,
  w: number,
  h: number,
  { smooth, feather, shift, detail }: BackgroundRefine,
): Float32Array {
  const matte = enlarge(labels, w, h, width, height);
  const size = Math.max(width, height) / 1000;
  const soften = (plane: Float32Array, radius: number) =>
    boxBlur(plane, width, height, Math.max(1, Math.round(radius)), 1);
  if (smooth > 0) soften(matte, (smooth / 100) * 6 * size + 1);
  const level = 0.5 - (shift / 100) * 0.45;
  const guide = new Float32Array(matte.length);
  for (let i = 0; i < matte.length; i++) {
    matte[i] = Math.min(1, Math.max(0, (matte[i] - level + foot) / foot));
    guide[i] = (0.299 * data[4 * i] + 0.587 * data[4 * i + 1] + 0.114 * data[4 * i + 2]) / 255;
  }
  const radius = Math.max(2, Math.round((10 - (detail / 100) * 7) * size + 1));
  const refined = guidedFilter(guide, matte, width, height, radius, 10 ** (-2 - (detail / 100) * 2.2));
  return feather > 0 ? soften(refined, (feather / 100) * 10 * size) : refined;
}

/** Bilinear, from middle to middle of the pixels */
function enlarge(labels: Uint8Array, w: number, h: number, width: number, height: number): Float32Array {
  const place = (at: number, to: number, from: number) => {
    const exact = ((at + 0.5) / to) * from - 0.5;
    const low = Math.max(0, Math.floor(exact));
    return { low, high: Math.min(from - 1, low + 1), weight: Math.max(0, exact - low) };
  };
  const columns = Array.from({ length: width }, (_, x) => place(x, width, w));
  const low = Int32Array.from(columns, (column) => column.low);
  const high = Int32Array.from(columns, (column) => column.high);
  const weight = Float32Array.from(columns, (column) => column.weight);
  const matte = new Float32Array(width * height);
  for (let y = 0; y < height; y++) {
    const row = place(y, height, h);
    const [above, below] = [row.low * w, row.high * w];
    for (let x = 0; x < width; x++) {
      const top = labels[above + low[x]] + (labels[above + high[x]] - labels[above + low[x]]) * weight[x];
      const bottom = labels[below + low[x]] + (labels[below + high[x]] - labels[below + low[x]]) * weight[x];
      matte[y * width + x] = top + (bottom - top) * row.weight;
    }
  }
  return matte;
}
