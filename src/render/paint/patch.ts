import type { Rect } from "../../design/records/index.ts";

/** New pixels for a rectangle of a picture */
export interface Patch extends Rect {
  readonly data: Uint8ClampedArray<ArrayBuffer>;
}
