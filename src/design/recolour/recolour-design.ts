import { parseHexColour } from "../../base/colour.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { syncActiveArtboard } from "../document.ts";
import { descendantLayers, fitGroupsToChildren, replaceLayers } from "../layer-tree.ts";
import type { Artboard, Design } from "../records/index.ts";
import { type ColourChange, changed, mapLayerColours, withColours } from "./layer-colours.ts";

export interface ColourScope {
  /** Only this artboard */
  readonly boardID?: string | null;
  /** Only these layers, with all that they hold */
  readonly ids?: readonly string[];
  /** The artboards' own colours too; counts only without `ids` */
  readonly backgrounds?: boolean;
}

export interface ColourEntry {
  readonly color: string;
  readonly count: number;
}

/** The given layers and everything inside them, or null for the whole artboard. */
export function selectionWithDescendants(
  artboard: Pick<Artboard, "layers">,
  { ids }: Pick<ColourScope, "ids">,
): Set<string> | null {
  if (!ids?.length) return null;
  const inside = ids.flatMap((id) => descendantLayers(artboard.layers, id).map((layer) => layer.id));
  return new Set([...ids, ...inside]);
}

/** Every colour with the number of places that use it, most used first. */
export function collectDesignColours(
  design: Pick<Design, "artboards">,
  scope: ColourScope = {},
): ColourEntry[] {
  const counts = new Map<string, number>();
  const count: ColourChange = (key) => {
    counts.set(key, (counts.get(key) ?? 0) + 1);
    return null;
  };
  for (const artboard of boardsIn(design, scope)) recolourArtboard(artboard, count, scope);
  return [...counts].map(([color, uses]) => ({ color, count: uses })).sort((a, b) => b.count - a.count);
}

/**
 * The design with old colours replaced by new ones; the same one when nothing changed. Text styles follow when all of
 * it is recoloured.
 */
export function recolourDesign(
  design: Design,
  colourMap: ReadonlyMap<string, string> | Readonly<Record<string, string>>,
  scope: ColourScope = {},
): Design {
  const pairs = colourMap instanceof Map ? [...colourMap] : Object.entries(colourMap);
  const map = new Map(
    pairs.flatMap(([from, to]) => (parseHexColour(from) ? [[parseHexColour(from)!, to]] : [])),
  );
  const touched = new Set(boardsIn(design, scope));
  const artboards = design.artboards.map((artboard) =>
    touched.has(artboard) ? recolourArtboard(artboard, (key) => map.get(key), scope) : artboard,
  );
  const { textStyles } = design;
  const styles =
    scope.boardID || scope.ids?.length
      ? textStyles
      : textStyles?.map((style) => withColours(style, ["color"], (key) => map.get(key)));
  const same = (next: readonly unknown[] = [], old: readonly unknown[] = []) =>
    next.every((item, index) => item === old[index]);
  const restyled = same(styles, textStyles) ? design : { ...design, textStyles: styles! };
  return same(artboards, design.artboards) ? restyled : syncActiveArtboard({ ...restyled, artboards });
}

const boardsIn = (design: Pick<Design, "artboards">, { boardID }: ColourScope) =>
  design.artboards.filter((artboard) => !boardID || artboard.id === boardID);

function recolourArtboard(artboard: Artboard, change: ColourChange, scope: ColourScope): Artboard {
  const chosen = selectionWithDescendants(artboard, scope);
  const patch: Record<string, unknown> = {};
  if (scope.backgrounds && !chosen) {
    patch["background"] = changed(artboard.background, change);
    if (artboard.gradient) patch["backgroundAlt"] = changed(artboard.backgroundAlt, change);
  }
  const ids = chosen ?? new Set(artboard.layers.map((layer) => layer.id));
  const layers = replaceLayers(artboard.layers, ids, (layer) => mapLayerColours(layer, change));
  if (layers !== artboard.layers) patch["layers"] = fitGroupsToChildren(layers);
  return patchRecord(artboard, patch);
}
