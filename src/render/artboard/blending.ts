import type { BlendIf, FourStops } from "../../design/records/index.ts";

type Context = CanvasRenderingContext2D;

/** Whether any pixel could be hidden by it. */
export const blendIfActive = (blendIf: BlendIf | undefined): blendIf is BlendIf =>
  !!blendIf && [blendIf.self, blendIf.under].some(([a, b, c, d]) => a > 0 || b > 0 || c < 255 || d < 255);

/** How much of a pixel of that value stays: rising from a to b, falling from c to d. */
export function blendIfWeight(value: number, [a, b, c, d]: FourStops): number {
  if (value < a || value > d) return 0;
  if (value < b) return (value - a) / Math.max(1, b - a);
  if (value <= c) return 1;
  return 1 - (value - c) / Math.max(1, d - c);
}

/**
 * Fades a drawn layer by its own light and by what it will lie on. `x`, `y`: where its corner comes to lie on the
 * canvas below.
 */
export function applyBlendIf(layer: Context, blendIf: BlendIf, below: Context, x: number, y: number): void {
  const { width, height } = layer.canvas;
  const image = layer.getImageData(0, 0, width, height);
  const { data } = image;
  const under = readPixels(below, x, y, width, height);
  const self = weights(blendIf.self);
  const ground = weights(blendIf.under);
  const value = channelReader(blendIf.channel);
  for (let at = 0; at < data.length; at += 4) {
    const alpha = data[at + 3];
    if (!alpha) continue;
    let weight = self(value(data, at));
    // Where nothing lies below, as in a group of its own, there is nothing to make room for.
    if (weight > 0 && under) weight *= 1 - (under[at + 3] / 255) * (1 - ground(value(under, at)));
    data[at + 3] = Math.round(alpha * weight);
  }
  layer.putImageData(image, 0, 0);
}

const weights = (stops: FourStops) => (value: number) => blendIfWeight(value, stops);

function channelReader(channel: BlendIf["channel"]): (data: Uint8ClampedArray, at: number) => number {
  const place = ["red", "green", "blue"].indexOf(channel);
  if (place >= 0) return (data, at) => data[at + place];
  return (data, at) => 0.299 * data[at] + 0.587 * data[at + 1] + 0.114 * data[at + 2];
}

/** Null when a picture from elsewhere keeps the canvas from being read. */
function readPixels(context: Context, x: number, y: number, w: number, h: number): Uint8ClampedArray | null {
  try {
    return context.getImageData(x, y, w, h).data;
  } catch {
    return null;
  }
}
