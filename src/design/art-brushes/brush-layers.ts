import { clippingSetOf } from "../clipping-sets.ts";
import { updateArtboardLayers } from "../document.ts";
import {
  fitGroupsToChildren,
  isEffectivelyLocked,
  layersInPaintOrder,
  layerTreeIndex,
} from "../layer-tree.ts";
import { areaLayer } from "../outline-stroke.ts";
import type { Artboard, Design, Layer } from "../records/index.ts";
import { plainStroke, vectorPaint } from "../vector-paint.ts";
import { type BrushOptions, brushAlongPath, customBrushArt } from "./brush-along-path.ts";
import type { BrushShape } from "./brush-art.ts";

export interface ArtBrushSettings extends Omit<BrushOptions, "custom"> {
  readonly colour: string;
  /** The topmost selected shape is the art, the others are brushed with it. */
  readonly useSelectedArt: boolean;
}

/** Paths, shapes and plain pen strokes; a stroke of a painted brush has no line to follow. */
export const canBeBrushed = ({ kind, brush }: Layer): boolean =>
  kind === "vector" || kind === "shape" || (kind === "brush" && !brush);

/** The layers to brush, lowest first, and the art that the topmost of several selected ones can be */
export interface BrushSources {
  readonly board: Artboard;
  readonly paths: readonly Layer[];
  readonly art: { readonly of: string; readonly shape: BrushShape } | null;
}

export function brushSources(artboard: Artboard, ids: readonly string[]): BrushSources {
  const selected = layersInPaintOrder(artboard.layers).filter(({ id }) => ids.includes(id));
  const top = selected.length > 1 ? selected[selected.length - 1] : undefined;
  const shape = top && customBrushArt(artboard, top);
  const paths = selected.filter(
    (layer) => canBeBrushed(layer) && !isEffectivelyLocked(artboard.layers, layer),
  );
  return { board: { ...artboard, layers: [] }, paths, art: shape ? { of: top.id, shape } : null };
}

/** What the brush starts with: a few times the line's own width, in its colour */
export function firstBrush({ paths, art }: BrushSources): Pick<ArtBrushSettings, "width" | "colour"> {
  const path = paths.find(({ id }) => id !== art?.of);
  if (!path) return { width: 24, colour: plainStroke };
  const { fill, stroke } = path.kind === "brush" ? path : vectorPaint(path);
  const colour = [stroke, fill].find((one) => one && one !== "none") ?? plainStroke;
  return { width: Math.max(8, Math.round(4 * (path.strokeWidth || path.borderWidth || 6))), colour };
}

export interface BrushedPath {
  /** The path that it lies on */
  readonly of: string;
  readonly layer: Layer;
}

/** One filled path for each that was brushed. Takes long for many tiles. */
export function brushPaths({ board, paths, art }: BrushSources, settings: ArtBrushSettings): BrushedPath[] {
  const { colour, useSelectedArt, mode, ...options } = settings;
  const own = useSelectedArt ? art : null;
  const brush = own ? { ...options, custom: own.shape, mode: mode ?? "pattern" } : options;
  return paths.flatMap((path) => {
    if (path.id === own?.of) return [];
    const layer = areaLayer(board, path, [brushAlongPath(board, path, brush)], {
      name: `${path.name || "Path"} brushed`,
      fill: colour,
      z: path.z + 0.001,
      hidden: false,
    });
    return layer ? [{ of: path.id, layer }] : [];
  });
}

/** The design with the brushed paths in place of their lines, which stay hidden beneath. */
export function withBrushedPaths(
  design: Design,
  boardID: string,
  made: readonly BrushedPath[],
): { doc: Design; ids: readonly string[] } {
  const doc = updateArtboardLayers(design, boardID, (layers) => {
    const { byID } = layerTreeIndex(layers);
    const lines = new Set<string>();
    const added = made.map(({ of, layer }) => {
      const [, ...held] = clippingSetOf(layers, byID.get(of)!);
      // A frame stays, or what is in it would go with it: the brushed path lies on both.
      if (held.length && !layer.clip) return { ...layer, z: held.at(-1)!.z + 0.001 };
      lines.add(of);
      return layer;
    });
    const rest = layers.map((layer) => (lines.has(layer.id) ? { ...layer, hidden: true } : layer));
    return fitGroupsToChildren([...rest, ...added]);
  });
  return { doc, ids: made.map(({ layer }) => layer.id) };
}
