import { newID } from "../base/id.ts";
import { createLayer } from "../design/layer-factory.ts";
import { fitGroupsToChildren, layersInPaintOrder } from "../design/layer-tree.ts";
import type { Artboard, Design, Layer } from "../design/records/index.ts";
import type { ImportResult } from "./import-result.ts";

export interface PlacedDesign {
  readonly layers: readonly Layer[];
  readonly assets: Design["assets"];
}

type Size = Pick<Artboard, "width" | "height">;

/** The first artboard of an opened file as one group, at its own size in the middle of the artboard. */
export function centreImportedDesign(
  result: Pick<ImportResult, "doc" | "title">,
  target: Size,
): PlacedDesign {
  const source = result.doc.artboards[0];
  const z = Date.now();
  const wrapper = createLayer("group", { name: result.title.slice(0, 60), x: 0, y: 0, w: 1, h: 1, z });
  // The same file may be placed twice.
  const ids = new Map(source.layers.map((layer) => [layer.id, newID()]));
  const layers = layersInPaintOrder(source.layers).map((layer, index): Layer => {
    const placed = {
      ...layer,
      id: ids.get(layer.id)!,
      parent: ids.get(layer.parent ?? "") ?? wrapper.id,
      z: z + index + 1,
      ...(layer.shadeOf && { shadeOf: ids.get(layer.shadeOf) ?? layer.shadeOf }),
    };
    return isPlaceholder(layer) ? placed : { ...placed, ...centredBox(layer, source, target) };
  });
  const background = createLayer("shape", {
    name: "Background",
    shape: "rect",
    background: source.background,
    ...centredBox({ x: 0, y: 0, w: 100, h: 100 }, source, target),
    parent: wrapper.id,
    z: z + 0.5,
  });
  return {
    layers: fitGroupsToChildren([wrapper, ...(source.transparent ? [] : [background]), ...layers]),
    assets: result.doc.assets,
  };
}

/** Readers give groups such a box until their children are known. */
const isPlaceholder = ({ kind, x, w, h }: Layer): boolean =>
  kind === "group" && x === 0 && w === 1 && h === 1;

type Box = Pick<Layer, "x" | "y" | "w" | "h">;

/** Percent of the source artboard to percent of the target, pixel for pixel. */
function centredBox({ x, y, w, h }: Box, source: Size, target: Size): Box {
  const across = source.width / target.width;
  const down = source.height / target.height;
  return {
    x: x * across + 50 * (1 - across),
    y: y * down + 50 * (1 - down),
    w: w * across,
    h: h * down,
  };
}
