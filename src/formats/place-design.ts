import { artboardRect, grownRect, rectContains } from "../design/geometry.ts";
import { createLayer } from "../design/layer-factory.ts";
import { fitGroupsToChildren } from "../design/layer-tree.ts";
import { type Belongings, belongingsOf } from "../design/operations/belongings.ts";
import { cloneLayers } from "../design/operations/layers.ts";
import { withSharedArt } from "../design/operations/shared-art.ts";
import { layersBounds } from "../design/operations/transform.ts";
import type { Artboard, Gradient, Layer } from "../design/records/index.ts";
import type { ImportResult } from "./import-result.ts";

export interface PlacedDesign extends Belongings {
  readonly layers: readonly Layer[];
}

/**
 * The first artboard of an opened file as one group, at its own size in the middle of the artboard, with the art of others
 * that runs across it. What hangs over its edges is cut off, as it was there.
 */
export function centreImportedDesign(
  { doc, title }: Pick<ImportResult, "doc" | "title">,
  { width, height }: Pick<Artboard, "width" | "height">,
): PlacedDesign {
  const artboard = withSharedArt(doc.artboards[0], doc.artboards);
  const source = {
    x: (width - artboard.width) / 2,
    y: (height - artboard.height) / 2,
    width: artboard.width,
    height: artboard.height,
  };
  const wrapper = createLayer("group", { name: title.slice(0, 60), x: 0, y: 0, w: 1, h: 1 });
  const page = {
    shape: "rect",
    x: (100 * source.x) / width,
    y: (100 * source.y) / height,
    w: (100 * source.width) / width,
    h: (100 * source.height) / height,
  } as const;
  const background = createLayer("shape", {
    name: "Background",
    background: artboard.background,
    ...(artboard.gradient && { fillGradient: backgroundGradient(artboard) }),
    ...page,
    z: Math.min(0, ...artboard.layers.map((layer) => layer.z)) - 1,
  });
  const ids = artboard.layers.map((layer) => layer.id);
  const layers = cloneLayers(artboard.layers, ids, source, { x: 0, y: 0, width, height });
  const parts = artboard.transparent ? layers : [background, ...layers];
  const bounds = layersBounds(artboard, ids);
  const isCut =
    !artboard.transparent && bounds && !rectContains(grownRect(artboardRect(artboard), 1), bounds);
  const frame = createLayer("shape", { name: "Page", ...page, maskOnly: true, parent: wrapper.id, z: 0 });
  const inside = createLayer("group", { name: artboard.name, clip: true, parent: wrapper.id, z: 1 });
  const parent = isCut ? inside.id : wrapper.id;
  const placed = parts.map((layer) => (layer.parent ? layer : { ...layer, parent }));
  return {
    layers: fitGroupsToChildren([wrapper, ...(isCut ? [frame, inside] : []), ...placed]),
    ...belongingsOf(parts, doc),
  };
}

/** Pages know only ramps from one colour to another. */
const backgroundGradient = (page: Artboard): Gradient => ({
  type: page.gradientType,
  angle: page.gradientAngle,
  stops: [
    { offset: 0, color: page.background },
    { offset: 1, color: page.backgroundAlt },
  ],
});
