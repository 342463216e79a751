import { designFromArtboards } from "../document.ts";
import { createLayer } from "../layer-factory.ts";
import { layerRings } from "../layer-outline.ts";
import type { Artboard, Design, Layer, LayerKind, LayerPatch } from "../records/index.ts";
import { polygonArea } from "./pieces.ts";

type Plan = [name: string, kind: LayerKind, x: number, y: number, w: number, h: number, fields?: LayerPatch];

/** One page of 1000 by 1000 at the board's corner; boxes in pixels, the layers upwards, their ids their names. */
export function testPage(...plans: Plan[]): { design: Design; artboard: Artboard } {
  const layers = plans.map(([name, kind, x, y, w, h, fields], place) =>
    createLayer(kind, {
      ...{ id: name, name, x: x / 10, y: y / 10, w: w / 10, h: h / 10, z: (place + 1) * 10 },
      ...fields,
    }),
  );
  const design = designFromArtboards([{ name: "", width: 1000, height: 1000, background: "#fff", layers }]);
  return { design, artboard: design.artboards[0] };
}

/** Square pixels that a layer covers. */
export const coveredArea = (artboard: Artboard, layer: Layer): number =>
  layerRings(artboard, layer).reduce((sum, polygon) => sum + polygonArea(polygon), 0);
