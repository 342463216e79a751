import { createLayer } from "../../design/layer-factory.ts";
import type { Asset, Layer, LayerPatch, Rect } from "../../design/records/index.ts";
import type { MountedSvg } from "./mounted-svg.ts";

/** What one drawing has given so far */
export interface Reading {
  readonly drawing: MountedSvg;
  readonly layers: Layer[];
  readonly assets: Record<string, Asset>;
  readonly warnings: Set<string>;
}

/** A layer above all others; the box is in drawing units. */
export function add(
  { drawing, layers }: Reading,
  kind: Layer["kind"],
  { x, y, w, h }: Rect,
  fields: LayerPatch,
  parent: string | null,
): string {
  const layer = createLayer(kind, {
    x: (x / drawing.width) * 100,
    y: (y / drawing.height) * 100,
    w: Math.max(0.01, (w / drawing.width) * 100),
    h: Math.max(0.01, (h / drawing.height) * 100),
    z: (layers.length + 1) * 10,
    parent,
    ...fields,
  });
  layers.push(layer);
  return layer.id;
}
