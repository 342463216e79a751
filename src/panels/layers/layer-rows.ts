import { layerDisplayName } from "../../design/design-summary.ts";
import { hasActiveEffects } from "../../design/layer-effects.ts";
import { ancestorGroups, layerTreeIndex } from "../../design/layer-tree.ts";
import type { Artboard, Design, Layer } from "../../design/records/index.ts";

export type KindFilter = "all" | "text" | "image" | "shape" | "vector" | "group" | "fx" | "hidden";

export type ListRow =
  | { readonly kind: "board"; readonly board: Artboard; readonly open: boolean }
  | { readonly kind: "layer"; readonly board: Artboard; readonly layer: Layer; readonly depth: number }
  /** In place of the layers of an artboard that shows none */
  | { readonly kind: "note"; readonly board: Artboard; readonly text: string };

export interface ListView {
  readonly search: string;
  readonly filter: KindFilter;
  /** Artboards that the user has folded away */
  readonly folded: ReadonlySet<string>;
}

const deepest = 24;

/** Every artboard with its layers, the topmost first. What is searched for opens the groups around it. */
export function layerRows(
  { artboards, assets }: Pick<Design, "artboards" | "assets">,
  activeID: string,
  { search, filter, folded }: ListView,
): ListRow[] {
  const rows: ListRow[] = [];
  const words = search.trim().toLowerCase();
  const filtering = words !== "" || filter !== "all";
  for (const board of artboards) {
    const open = board.id === activeID || !folded.has(board.id);
    rows.push({ kind: "board", board, open });
    if (!open) continue;
    const { kids } = layerTreeIndex(board.layers);
    const listed = filtering
      ? listedLayers(board.layers, (layer) => matches(layer, words, filter, assets))
      : null;
    const before = rows.length;
    const walk = (parent: string | null, depth: number) => {
      const children = kids.get(parent) ?? [];
      for (let place = children.length - 1; place >= 0; place -= 1) {
        const layer = children[place];
        if (listed && !listed.has(layer.id)) continue;
        rows.push({ kind: "layer", board, layer, depth });
        if (layer.kind === "group" && (filtering || !layer.collapsed) && depth < deepest)
          walk(layer.id, depth + 1);
      }
    };
    walk(null, 0);
    if (rows.length === before)
      rows.push({
        kind: "note",
        board,
        text: board.layers.length ? "Nothing matches." : "Nothing here yet.",
      });
  }
  return rows;
}

/** The layers found, and the groups around them */
function listedLayers(layers: readonly Layer[], finds: (layer: Layer) => boolean): ReadonlySet<string> {
  const listed = new Set<string>();
  for (const layer of layers) {
    if (!finds(layer)) continue;
    listed.add(layer.id);
    for (const group of ancestorGroups(layers, layer)) listed.add(group.id);
  }
  return listed;
}

function matches(layer: Layer, words: string, filter: KindFilter, assets: Design["assets"]): boolean {
  const text = `${layerDisplayName(layer, assets)}\n${layer.text ?? ""}`;
  return (!words || text.toLowerCase().includes(words)) && passes(layer, filter);
}

function passes(layer: Layer, filter: KindFilter): boolean {
  if (filter === "all") return true;
  if (filter === "hidden") return layer.hidden === true;
  if (filter !== "fx") return layer.kind === filter;
  return hasActiveEffects(layer) || (layer.blendMode ?? "normal") !== "normal" || layer.clip === true;
}
