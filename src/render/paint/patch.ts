import type { Rect } from "../../design/records/index.ts";

/** New pixels for a rectangle of a picture */
export interface Patch extends Rect {
  readonly data: Uint8ClampedArray<ArrayBuffer>;
}

export const isSolid = ({ data }: Patch): boolean => {
  for (let at = 3; at < data.length; at += 4) if (data[at]! < 255) return false;
  return true;
};
