import { designFromArtboards } from "../../design/document.ts";
import type { Artboard, Design, Layer } from "../../design/records/index.ts";

/** Designs for contact sheets and tests. */
export function sampleLayer(fields: Partial<Layer>): Layer {
  return {
    id: fields.name ?? fields.kind ?? "layer",
    kind: "shape",
    x: 20,
    y: 20,
    w: 60,
    h: 60,
    rotation: 0,
    opacity: 1,
    locked: false,
    z: 0,
    ...fields,
  };
}

/** Layers from the lowest up; ids are given by place where a layer has none. */
export function sampleDesign(
  layers: readonly Partial<Layer>[],
  artboard: Partial<Artboard> = {},
  rest: Partial<Design> = {},
): Design {
  const board = {
    name: "Page",
    width: 400,
    height: 400,
    background: "#fffdf8",
    ...artboard,
    layers: layers.map((layer, place) =>
      sampleLayer({ id: layer.name ?? `layer-${place}`, z: (place + 1) * 10, ...layer }),
    ),
  };
  return { ...designFromArtboards([board]), ...rest };
}
