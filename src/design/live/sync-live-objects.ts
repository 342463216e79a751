import { newID } from "../../base/id.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { updateArtboardLayers } from "../document.ts";
import { ancestorGroups, fitGroupsToChildren, layerTreeIndex, replaceLayers } from "../layer-tree.ts";
import { findArtboard, withDescendants } from "../operations/find.ts";
import { layersBounds } from "../operations/transform.ts";
import type { Artboard, Design, Layer } from "../records/index.ts";
import { type Artwork, artworkOf } from "./artwork.ts";
import { regenerateBlend } from "./blends.ts";
import { carriedEdit, fittingPlacing, type Placing, placingBetween } from "./placing.ts";
import { lyingThere, regenerateRepeat } from "./repeats.ts";
import { withReplacedParts } from "./replaced-parts.ts";

/**
 * The design with every copy of a symbol like the one that was edited. `before`: the design from before the edit. What
 * only moves, resizes, turns or mirrors a copy changes no other one.
 */
export function syncLiveObjects(before: Design, after: Design): Design {
  if (before === after || before.artboards === after.artboards) return after;
  const made = syncMade(before, withBroughtSymbols(before, after));
  if (!made.symbols?.length) return made;
  let doc = withoutNestedCopies(made);
  for (const { id } of doc.symbols!) doc = syncSymbol(before, doc, id);
  return syncMade(made, doc);
}

/** Copies follow what is repeated, steps what they lie between; what was done to the whole is remembered, so that later copies lie as the others. */
function syncMade(before: Design, design: Design): Design {
  let doc = design;
  const known = new Map(before.artboards.map((board) => [board.id, board]));
  for (const { id: boardID, layers } of design.artboards) {
    const earlier = known.get(boardID);
    if (layers === earlier?.layers) continue;
    const depth = (layer: Layer) => ancestorGroups(layers, layer).length;
    // What lies in a repeat comes before it, or its copies would be those of the step before.
    const live = layers
      .filter(({ repeat, blendSpec }) => repeat || blendSpec)
      .toSorted((a, b) => depth(b) - depth(a));
    for (const { id } of live) {
      doc = withReplacedParts(earlier, doc, boardID, id);
      const board = findArtboard(doc, boardID)!;
      const group = layerTreeIndex(board.layers).byID.get(id);
      if (!group?.repeat && !group?.blendSpec) continue;
      const was = earlier && layerTreeIndex(earlier.layers).byID.get(id);
      const [old, now] = [was && artworkOf(earlier, was, true), artworkOf(board, group, true)];
      const asBefore = was?.repeat === group.repeat && was?.blendSpec === group.blendSpec;
      if (old && asBefore && sameRecords(old, now)) continue;
      const placing = old && asBefore ? placingBetween(old, now) : null;
      const repeat = placing && group.repeat && lyingThere(group.repeat, placing);
      if (placing && !repeat) continue;
      doc = updateArtboardLayers(doc, boardID, (all) =>
        repeat
          ? replaceLayers(all, new Set([id]), (layer) => patchRecord(layer, { repeat }))
          : group.repeat
            ? regenerateRepeat(board, group)
            : regenerateBlend(board, group),
      );
    }
  }
  return doc;
}

const isCopy = ({ kind, symbolID }: Layer): boolean => kind === "group" && Boolean(symbolID);

/** Copies from another design bring their symbol along. */
function withBroughtSymbols(before: Design, after: Design): Design {
  const known = new Set(after.symbols?.map(({ id }) => id));
  const brought = after.artboards.flatMap((board, place) => {
    if (board.layers === before.artboards[place]?.layers) return [];
    return board.layers.flatMap((layer) => {
      const id = isCopy(layer) ? layer.symbolID! : "";
      if (!id || known.has(id)) return [];
      known.add(id);
      return [{ id, name: layer.name || "Symbol" }];
    });
  });
  return brought.length ? { ...after, symbols: [...(after.symbols ?? []), ...brought] } : after;
}

/** A copy within a copy of the same symbol would multiply with every edit: it becomes a plain group. */
function withoutNestedCopies(design: Design): Design {
  let doc = design;
  for (const { id: boardID, layers } of design.artboards) {
    const nested = layers.filter(
      (layer) =>
        isCopy(layer) && ancestorGroups(layers, layer).some((group) => group.symbolID === layer.symbolID),
    );
    if (!nested.length) continue;
    const ids = new Set(nested.map(({ id }) => id));
    doc = updateArtboardLayers(doc, boardID, (old) =>
      replaceLayers(old, ids, (layer) => patchRecord(layer, { symbolID: undefined })),
    );
  }
  return doc;
}

/** All copies of a symbol, artboard by artboard */
export function copiesOf(design: Design, symbolID: string): { board: Artboard; group: Layer }[] {
  return design.artboards.flatMap((board) =>
    board.layers.flatMap((group) => (isCopy(group) && group.symbolID === symbolID ? [{ board, group }] : [])),
  );
}

function syncSymbol(before: Design, design: Design, symbolID: string): Design {
  const copies = copiesOf(design, symbolID);
  if (copies.length < 2) return design;
  const old = new Map(copiesOf(before, symbolID).map((copy) => [copy.group.id, copy]));
  const touched = copies.filter(({ board, group }) => old.get(group.id)?.board.layers !== board.layers);
  if (!touched.length) return design;

  for (const copy of touched) {
    const was = old.get(copy.group.id);
    if (!was) continue;
    const [earlier, now] = [artworkOf(was.board, was.group), artworkOf(copy.board, copy.group)];
    if (sameRecords(earlier, now) || placingBetween(earlier, now)) continue;
    let doc = design;
    for (const { board, group } of copies)
      if (group !== copy.group) doc = carryEdit(doc, earlier, now, board.id, group.id);
    return doc;
  }

  // A copy that comes back from the clipboard takes the newest artwork.
  const newest = copies.find(({ group }) => old.has(group.id));
  if (!newest) return design;
  const now = artworkOf(newest.board, newest.group);
  let doc = design;
  for (const { board, group } of copies)
    if (!old.has(group.id)) doc = carryEdit(doc, now, now, board.id, group.id);
  return doc;
}

const sameRecords = (one: Artwork, other: Artwork): boolean =>
  one.layers.length === other.layers.length &&
  one.layers.every((layer, place) => layer === other.layers[place]);

/** Changes a copy as another one was changed, layer by layer; one that differs from both is made anew in its place. */
function carryEdit(design: Design, earlier: Artwork, now: Artwork, boardID: string, groupID: string): Design {
  const board = design.artboards.find(({ id }) => id === boardID)!;
  const group = board.layers.find(({ id }) => id === groupID);
  if (!group) return design;
  const copy = artworkOf(board, group);
  if (placingBetween(now, copy)) return design;
  const lies = placingBetween(earlier, copy);
  const placing = lies ?? fitted(now, copy);
  const counterparts = new Map(
    lies ? earlier.layers.map((layer, place) => [layer.id, { layer, own: copy.layers[place]! }]) : [],
  );
  const ids = new Map(now.layers.map(({ id }) => [id, counterparts.get(id)?.own.id ?? newID()]));
  const boards = { from: now.board, to: board };
  const renewed = now.layers.map((layer): Layer => {
    const before = counterparts.get(layer.id);
    const patch = carriedEdit(layer, before?.layer, before?.own, boards, placing);
    const parent = ids.get(layer.parent ?? "") ?? groupID;
    const { shadeOf, repeat, blendSpec } = layer;
    const own = (id: string) => ids.get(id) ?? id;
    const links = {
      parent,
      ...(shadeOf && { shadeOf: own(shadeOf) }),
      ...(repeat !== before?.layer.repeat && {
        repeat: repeat && lyingThere({ ...repeat, source: own(repeat.source) }, placing),
      }),
      ...(blendSpec !== before?.layer.blendSpec && {
        blendSpec: blendSpec && { ...blendSpec, a: own(blendSpec.a), b: own(blendSpec.b) },
      }),
    };
    return before
      ? patchRecord(before.own, { ...patch, ...links })
      : patchRecord(layer, { ...patch, ...links, id: ids.get(layer.id)! });
  });
  const live = new Set(renewed.flatMap(({ id, repeat, blendSpec }) => (repeat || blendSpec ? id : [])));
  const released = artworkOf(board, group, true).layers.filter(
    ({ repeatCopy, blendStep, parent }) => (repeatCopy || blendStep) && !live.has(parent ?? ""),
  );
  const left = withDescendants(
    board.layers,
    released.map(({ id }) => id),
  );
  const gone = new Set([...copy.layers.map(({ id }) => id), ...left]);
  const kept = new Map(renewed.map((layer) => [layer.id, layer]));
  return updateArtboardLayers(design, boardID, (layers) => {
    const staying = layers.flatMap((layer) => (gone.has(layer.id) ? (kept.get(layer.id) ?? []) : layer));
    const added = renewed.filter(({ id }) => !gone.has(id));
    return fitGroupsToChildren([...staying, ...added]);
  });
}

function fitted(from: Artwork, to: Artwork): Placing {
  const bounds = ({ board, group }: Artwork) => layersBounds(board, [group.id]);
  const [source, target] = [bounds(from), bounds(to)];
  return source && target
    ? fittingPlacing(source, target)
    : fittingPlacing({ x: 0, y: 0, w: 1, h: 1 }, { x: 0, y: 0, w: 1, h: 1 });
}
