import { newID } from "../../base/id.ts";
import type { LayerMask, PixelPicture } from "../../design/records/index.ts";
import { createCanvas } from "../../render/canvas.ts";
import { eraseColourRange } from "../../render/photo/colour-range.ts";
import { putPixels } from "../../render/photo/grade-request.ts";
import { pictures } from "../../store/pictures.ts";

export interface ColourKey {
  readonly colour: string;
  readonly tolerance: number;
  readonly softness: number;
  /** Inwards from the edges, not wherever the colour is */
  readonly contiguous: boolean;
}

/** The mask with one more cut, which hides the colour. */
export function withoutColour(
  mask: LayerMask | undefined,
  { data, width, height }: PixelPicture,
  { colour, tolerance, softness, contiguous }: ColourKey,
): LayerMask {
  const left = new Uint8ClampedArray(data);
  eraseColourRange({ data: left, width, height }, colour, tolerance, softness, contiguous);
  const cut = new Uint8ClampedArray(data.length).fill(255);
  for (let alpha = 3; alpha < data.length; alpha += 4)
    cut[alpha] = data[alpha] ? 255 - Math.round((left[alpha] / data[alpha]) * 255) : 0;
  const canvas = createCanvas(width, height);
  putPixels(canvas, { data: cut, width, height });
  return {
    enabled: true,
    strokes: mask?.strokes ?? [],
    ...(mask?.invert && { invert: true }),
    ops: [
      ...(mask?.ops ?? []),
      { type: "bitmap", id: newID(), mode: "erase", src: pictures.addCanvas(canvas) },
    ],
  };
}
