import { maskInBox } from "./mask-refit.ts";
import type { Layer, Rect } from "./records/index.ts";

type Layers = readonly Layer[];

interface Lookup<Key, Value> {
  get(key: Key): Value | undefined;
}

/** What an artboard's flat list means as a tree. */
export interface LayerTreeIndex {
  /** The first layer of a duplicated id wins */
  readonly byID: Lookup<string, Layer>;
  /** Children by ascending `z`, the top level under null; a layer whose parent is no group stands there too */
  readonly kids: Lookup<string | null, Layers>;
  /** Children in list order, whatever kind their parent is */
  readonly raw: Lookup<string, Layers>;
  readonly paintOrder: Layers;
}

/** Layers nested deeper than this are not drawn. */
const deepestLevel = 24;

/** The tree in positions of the list: it also fits every later list in which only other fields changed. */
interface TreeShape {
  readonly positions: ReadonlyMap<string, number>;
  readonly kids: ReadonlyMap<string | null, readonly number[]>;
  readonly raw: ReadonlyMap<string, readonly number[]>;
  paintOrder: readonly number[] | null;
}

const shapes = new WeakMap<Layers, TreeShape>();
const indexes = new WeakMap<Layers, LayerTreeIndex>();

/** Remembered for as long as the list lives, so a list may never be changed. */
export function layerTreeIndex(layers: Layers): LayerTreeIndex {
  let index = indexes.get(layers);
  if (!index) {
    index = createIndex(layers);
    indexes.set(layers, index);
  }
  return index;
}

function createIndex(layers: Layers): LayerTreeIndex {
  const shape = shapeOf(layers);
  const pick = (positions: readonly number[]): Layers => positions.map((position) => layers[position]);
  const kids = rememberedLookup(shape.kids, pick);
  const raw = rememberedLookup(shape.raw, pick);
  let paintOrder: Layers | null = null;
  return {
    byID: {
      get: (id) => {
        const position = shape.positions.get(id);
        return position === undefined ? undefined : layers[position];
      },
    },
    kids,
    raw,
    get paintOrder() {
      shape.paintOrder ??= walkInPaintOrder(layers, shape);
      paintOrder ??= pick(shape.paintOrder);
      return paintOrder;
    },
  };
}

function rememberedLookup<Key>(
  positions: ReadonlyMap<Key, readonly number[]>,
  pick: (positions: readonly number[]) => Layers,
): Lookup<Key, Layers> {
  const known = new Map<Key, Layers>();
  return {
    get: (key) => {
      const places = positions.get(key);
      if (!places) return undefined;
      let layers = known.get(key);
      if (!layers) known.set(key, (layers = pick(places)));
      return layers;
    },
  };
}

function shapeOf(layers: Layers): TreeShape {
  const known = shapes.get(layers);
  if (known) return known;
  const positions = new Map<string, number>();
  const raw = new Map<string, number[]>();
  for (let position = 0; position < layers.length; position++) {
    const { id, parent } = layers[position];
    if (!positions.has(id)) positions.set(id, position);
    if (!parent) continue;
    const siblings = raw.get(parent);
    if (siblings) siblings.push(position);
    else raw.set(parent, [position]);
  }
  const isGroup = (id: string | null | undefined) =>
    Boolean(id) && layers[positions.get(id!) ?? -1]?.kind === "group";
  const top: number[] = [];
  for (let position = 0; position < layers.length; position++) {
    if (!isGroup(layers[position].parent)) top.push(position);
  }
  const byHeight = (places: number[]): number[] => {
    const height = (position: number) => layers[position].z || 0;
    const sorted = places.every((position, place) => !place || height(places[place - 1]) <= height(position));
    return sorted ? places : [...places].sort((a, b) => height(a) - height(b));
  };
  const kids = new Map<string | null, number[]>([[null, byHeight(top)]]);
  for (const [parent, children] of raw) kids.set(parent, byHeight(children));
  const shape: TreeShape = { positions, kids, raw, paintOrder: null };
  shapes.set(layers, shape);
  return shape;
}

function walkInPaintOrder(layers: Layers, shape: TreeShape): readonly number[] {
  const order: number[] = [];
  // A damaged file may hold an id twice; without this, groups inside themselves would multiply.
  const entered = new Set<string>();
  const walk = (parent: string | null, level: number) => {
    if (level > deepestLevel) return;
    for (const position of shape.kids.get(parent) ?? []) {
      order.push(position);
      const layer = layers[position];
      if (layer.kind !== "group" || entered.has(layer.id)) continue;
      entered.add(layer.id);
      walk(layer.id, level + 1);
    }
  };
  walk(null, 0);
  return order;
}

/** A set of ids, or a map from them */
type IDs = Pick<ReadonlySet<string>, "has" | "size" | "keys">;

/**
 * A list in which the layers of these ids are replaced; the same list when none changed. Where the tree itself
 * stays as it was, the new list takes over what is known of it.
 */
export function replaceLayers(layers: Layers, ids: IDs, change: (layer: Layer) => Layer): Layers {
  let next: Layer[] | null = null;
  let sameTree = true;
  const changed: Layer[] = [];
  for (const position of positionsOf(layers, ids)) {
    const old = layers[position];
    const layer = change(old);
    if (layer === old) continue;
    next ??= layers.slice();
    next[position] = layer;
    changed.push(layer);
    sameTree &&=
      layer.id === old.id && layer.kind === old.kind && layer.parent === old.parent && layer.z === old.z;
  }
  if (!next) return layers;
  const shape = sameTree && shapes.get(layers);
  if (!shape) return next;
  shapes.set(next, shape);
  const earlier = changedSinceFit.get(layers);
  if (earlier) changedSinceFit.set(next, earlier.length ? [...earlier, ...changed] : changed);
  return next;
}

/** Few layers of an indexed list are looked up, else the whole list is gone through. */
function positionsOf(layers: Layers, ids: IDs): readonly number[] {
  const known = shapes.get(layers)?.positions;
  if (known?.size === layers.length && ids.size * 4 < layers.length) {
    return [...ids.keys()].flatMap((id) => known.get(id) ?? []);
  }
  const positions: number[] = [];
  for (let position = 0; position < layers.length; position++) {
    if (ids.has(layers[position].id)) positions.push(position);
  }
  return positions;
}

export function childLayers(layers: Layers, parent: string | null | undefined): Layer[] {
  return [...(layerTreeIndex(layers).kids.get(parent || null) ?? [])];
}

/** Lowest first, each group followed by its contents. */
export function layersInPaintOrder(layers: Layers): Layer[] {
  return [...layerTreeIndex(layers).paintOrder];
}

/** Everything below a layer, siblings in list order, each group followed by its contents. */
export function descendantLayers(layers: Layers, id: string): Layer[] {
  const { raw } = layerTreeIndex(layers);
  const found: Layer[] = [];
  const entered = new Set<string>();
  const walk = (parent: string, level: number) => {
    if (level > deepestLevel || entered.has(parent)) return;
    entered.add(parent);
    for (const layer of raw.get(parent) ?? []) {
      found.push(layer);
      if (layer.kind === "group") walk(layer.id, level + 1);
    }
  };
  walk(id, 1);
  return found;
}

/** The enclosing layers, innermost first. */
export function ancestorGroups(layers: Layers, layer: Layer): Layer[] {
  const { byID } = layerTreeIndex(layers);
  const found: Layer[] = [];
  let parent = layer.parent ? byID.get(layer.parent) : undefined;
  while (parent && found.length <= deepestLevel) {
    found.push(parent);
    parent = parent.parent ? byID.get(parent.parent) : undefined;
  }
  return found;
}

export function isEffectivelyHidden(layers: Layers, layer: Layer): boolean {
  return Boolean(layer.hidden) || ancestorGroups(layers, layer).some((group) => group.hidden);
}

export function isEffectivelyLocked(layers: Layers, layer: Layer): boolean {
  return Boolean(layer.locked) || ancestorGroups(layers, layer).some((group) => group.locked);
}

/** What a click on the layer selects: the outermost group, or the child of the group that was entered. */
export function selectableAncestor(layers: Layers, layer: Layer, enteredGroup?: string | null): Layer {
  const chain = [layer, ...ancestorGroups(layers, layer)];
  if (!enteredGroup) return chain.at(-1)!;
  return chain.find((member) => member.parent === enteredGroup) ?? layer;
}

/** The union of the boxes of all leaves below the group, in percent and without their rotation. */
export function descendantBounds(layers: Layers, id: string): Rect | null {
  const edges = createEdgeFinder(layers)(id);
  return edges && rectOf(edges);
}

/** For lists whose groups once fitted: the layers that were replaced since */
const changedSinceFit = new WeakMap<Layers, readonly Layer[]>();

/** Every group takes the union box of its leaves; an empty one keeps its box. Its mask stays where it is on the page. */
export function fitGroupsToChildren(layers: Layers): Layers {
  const edgesOf = createEdgeFinder(layers);
  const fitted = replaceLayers(layers, groupsToFit(layers), (group) => {
    const edges = group.kind === "group" && edgesOf(group.id);
    if (!edges) return group;
    const { x, y, w, h } = rectOf(edges);
    if (group.x === x && group.y === y && group.w === w && group.h === h) return group;
    return { ...group, x, y, w, h, ...maskKept(group, { x, y, w, h }) };
  });
  changedSinceFit.set(fitted, []);
  return fitted;
}

/** Percent of the page: less comes of rounding, and the record must stay the same then. */
const slack = 1e-6;

function maskKept(group: Layer, box: Rect): Pick<Layer, "mask"> {
  const { mask } = group;
  const moved = (["x", "y", "w", "h"] as const).some((key) => Math.abs(group[key] - box[key]) > slack);
  return mask && moved && box.w > 0 && box.h > 0 && group.w > 0 && group.h > 0
    ? { mask: maskInBox(mask, group, box) }
    : {};
}

/** All groups, or just those around the layers that changed since all of them fitted. */
function groupsToFit(layers: Layers): ReadonlySet<string> {
  const changed = changedSinceFit.get(layers);
  const groups = new Set<string>();
  if (!changed || changed.length * 4 > layers.length) {
    for (const layer of layers) if (layer.kind === "group") groups.add(layer.id);
    return groups;
  }
  const { byID } = layerTreeIndex(layers);
  for (const layer of changed) {
    let around: Layer | undefined = layer;
    while (around && !groups.has(around.id)) {
      groups.add(around.id);
      around = around.parent ? byID.get(around.parent) : undefined;
    }
  }
  return groups;
}

type Edges = readonly [left: number, top: number, right: number, bottom: number];

const rectOf = ([left, top, right, bottom]: Edges): Rect => ({
  x: left,
  y: top,
  w: right - left,
  h: bottom - top,
});

/** Each group is measured once, whatever is nested in what. */
function createEdgeFinder(layers: Layers): (id: string) => Edges | null {
  const { raw } = shapeOf(layers);
  const known = new Map<string, Edges | null>();
  return function edgesOf(id: string): Edges | null {
    const measured = known.get(id);
    if (measured !== undefined) return measured;
    known.set(id, null);
    let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity];
    const include = (l: number, t: number, r: number, b: number) => {
      if (l < left) left = l;
      if (t < top) top = t;
      if (r > right) right = r;
      if (b > bottom) bottom = b;
    };
    for (const position of raw.get(id) ?? []) {
      const layer = layers[position];
      if (layer.kind !== "group") {
        include(layer.x, layer.y, layer.x + layer.w, layer.y + layer.h);
        continue;
      }
      const edges = edgesOf(layer.id);
      if (edges) include(...edges);
    }
    const result: Edges | null = left < Infinity ? [left, top, right, bottom] : null;
    known.set(id, result);
    return result;
  };
}

/** The children of that parent get 10, 20, 30 … in the given order, lowest first. */
export function reorderChildren(
  layers: Layers,
  parent: string | null | undefined,
  order: readonly string[],
): Layers {
  const heights = new Map(order.map((id, place) => [id, (place + 1) * 10]));
  return replaceLayers(layers, heights, (layer) => {
    const z = heights.get(layer.id)!;
    return (layer.parent || null) === (parent || null) && layer.z !== z ? { ...layer, z } : layer;
  });
}

/** The `z` that puts a new child on top. */
export function nextZ(layers: Layers, parent: string | null | undefined = null): number {
  return Math.max(0, childLayers(layers, parent).at(-1)?.z ?? 0) + 10;
}
