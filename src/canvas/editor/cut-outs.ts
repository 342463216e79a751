import { updateArtboardLayers } from "../../design/document.ts";
import { layerRectPx } from "../../design/geometry.ts";
import { movedMask } from "../../design/mask-refit.ts";
import type { Artboard, Design, Layer, LayerMask, Point, Rect } from "../../design/records/index.ts";
import { imageDrawRect } from "../../render/artboard/layer-picture.ts";

type Size = Pick<Rect, "w" | "h">;

/** What decides where a picture lies in its layer's box, whose sides are in pixels */
type Framing = Size & Pick<Layer, "fit" | "crop" | "position">;

interface Fitted {
  /** What the mask is right for */
  readonly framing: Framing;
  /** The one that it was carried from, which keeps small errors from growing */
  readonly first?: { readonly mask: LayerMask; readonly framing: Framing };
}

/** Of every mask that was seen in a design. Masks never change. */
const fitted = new WeakMap<LayerMask, Fitted>();
const seen = new WeakSet<Artboard>();

/**
 * A cut-out belongs to the picture and not to the box around it: where a change gives a picture another framing, its
 * mask goes along. Masks that were only painted, such as a soft edge, stay with the box. `sizeOf` answers null for a
 * picture that isn't there yet.
 */
export function carryCutOuts(before: Design, after: Design, sizeOf: (layer: Layer) => Size | null): Design {
  if (before.artboards === after.artboards) return after;
  for (const artboard of before.artboards) look(artboard);
  let design = after;
  for (const artboard of after.artboards) {
    if (seen.has(artboard)) continue;
    const masks = new Map<string, LayerMask>();
    for (const layer of cutOuts(artboard)) {
      const mask = carriedMask(artboard, layer, () => sizeOf(layer));
      if (mask !== layer.mask) masks.set(layer.id, mask);
    }
    if (masks.size)
      design = updateArtboardLayers(design, artboard.id, (layers) =>
        layers.map((layer) => (masks.has(layer.id) ? { ...layer, mask: masks.get(layer.id) } : layer)),
      );
  }
  return design;
}

function look(artboard: Artboard): void {
  if (seen.has(artboard)) return;
  seen.add(artboard);
  for (const layer of cutOuts(artboard)) fittedFor(layer.mask!, framingOf(artboard, layer));
}

const cutOuts = ({ layers }: Artboard): readonly Layer[] =>
  layers.filter(
    ({ kind, mask, paint, quad }) =>
      kind === "image" && !paint && !quad && mask?.ops?.some(({ type }) => type === "bitmap"),
  );

function fittedFor(mask: LayerMask, framing: Framing): Fitted {
  const known = fitted.get(mask) ?? { framing };
  fitted.set(mask, known);
  return known;
}

function framingOf(artboard: Artboard, { fit, crop, position, ...layer }: Layer): Framing {
  const { w, h } = layerRectPx(artboard, layer);
  return { w, h, fit, crop, position };
}

function carriedMask(artboard: Artboard, layer: Layer, sizeOf: () => Size | null): LayerMask {
  const mask = layer.mask!;
  const framing = framingOf(artboard, layer);
  const now = fittedFor(mask, framing);
  if (looksSame(now.framing, framing)) return mask;
  const size = sizeOf();
  if (!size) return mask;
  const first = now.first ?? { mask, framing: now.framing };
  if (looksSame(first.framing, framing)) return first.mask;
  const [from, to] = [first.framing, framing].map((one) => placeInBox(size, one));
  const move = ({ x, y }: Point): Point => ({
    x: to.x + ((x - from.x) / from.w) * to.w,
    y: to.y + ((y - from.y) / from.h) * to.h,
  });
  const carried = movedMask(first.mask, move, first.framing, framing);
  fitted.set(carried, { framing, first });
  return carried;
}

const looksSame = (one: Framing, other: Framing): boolean =>
  Math.abs((one.w * other.h) / (one.h * other.w) - 1) < 1e-6 &&
  one.fit === other.fit &&
  one.position === other.position &&
  (["zoom", "x", "y"] as const).every((key) => one.crop?.[key] === other.crop?.[key]);

/** In percent of the box */
function placeInBox(picture: Size, { w, h, ...framing }: Framing): Rect {
  const place = imageDrawRect(picture, w, h, framing);
  return {
    x: (100 * place.x) / w,
    y: (100 * place.y) / h,
    w: (100 * place.w) / w,
    h: (100 * place.h) / h,
  };
}
