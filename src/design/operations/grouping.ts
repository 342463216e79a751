import { patchRecord } from "../../base/patch-record.ts";
import { clippingSetOf, withClipped, withoutLed } from "../clipping-sets.ts";
import { updateArtboardLayers } from "../document.ts";
import { hasActiveEffects } from "../layer-effects.ts";
import { createLayer } from "../layer-factory.ts";
import { layerBlend } from "../layer-look.ts";
import {
  childLayers,
  fitGroupsToChildren,
  layerTreeIndex,
  reorderChildren,
  replaceLayers,
  selectableAncestor,
} from "../layer-tree.ts";
import { maskOnLayer } from "../mask-refit.ts";
import type { Artboard, Design, Layer } from "../records/index.ts";
import { dropLostClips } from "./clipping.ts";
import { findArtboard, findLayers, wholesInPaintOrder } from "./find.ts";

export interface GroupResult {
  readonly doc: Design;
  readonly id: string | null;
}

/**
 * The new group stands where the highest of the layers stood, under the parent that they share, and in the frame that
 * all of them were clipped to. What lies in a group that is given too stays in it.
 */
export function groupLayers(design: Design, boardID: string, ids: readonly string[]): GroupResult {
  const before = findArtboard(design, boardID)?.layers ?? [];
  const order = wholesInPaintOrder(before, withClipped(before, ids));
  const members = findLayers(before, order);
  if (!members.length) return { doc: design, id: null };
  const parents = new Set(members.map((layer) => layer.parent || null));
  const highest = members.at(-1)!;
  const shared = parents.size === 1;
  const frame = clippingSetOf(before, highest);
  const framed = members.every((member) => member !== frame[0] && frame.includes(member));
  // In a frame a group is put together alone: how all in it blend with the frame, it has to do itself.
  const [blendMode, ...others] = framed ? new Set(members.map(layerBlend)) : [];
  const lifts = blendMode !== undefined && blendMode !== "normal" && !others.length;
  const group = createLayer("group", {
    name: "Group",
    z: (shared ? highest : selectableAncestor(before, highest)).z || 0,
    parent: shared ? highest.parent || null : null,
    ...(framed && { clip: true }),
    ...(lifts && { blendMode }),
    x: 0,
    y: 0,
    w: 1,
    h: 1,
  });
  const doc = updateArtboardLayers(design, boardID, (layers) => {
    const inside = replaceLayers(layers, new Set(order), (layer) =>
      patchRecord(layer, { parent: group.id, ...(lifts && { blendMode: undefined }) }),
    );
    const ordered = reorderChildren([...inside, group], group.id, order);
    const stayed = new Map(order.map((id) => [id, id]));
    return fitGroupsToChildren(dropLostClips(before, ordered, stayed));
  });
  return { doc, id: group.id };
}

/** The top-most layer becomes the shape that the others are cut to. */
export function makeClipGroup(design: Design, boardID: string, ids: readonly string[]): GroupResult {
  const layers = findArtboard(design, boardID)?.layers ?? [];
  const wholes = withoutLed(layers, wholesInPaintOrder(layers, ids));
  const mask = wholes.pop();
  if (!mask || !wholes.length) return { doc: design, id: null };
  // A photo would leave its frame for the new one: both are clipped as one.
  let framed = design;
  const members = wholes.map((member) => {
    if (withClipped(layers, [member]).length === 1) return member;
    const group = groupLayers(framed, boardID, [member]);
    framed = group.doc;
    return group.id ?? member;
  });
  const { doc, id } = groupLayers(framed, boardID, [...members, mask]);
  if (!id) return { doc: design, id: null };
  const clipped = updateArtboardLayers(doc, boardID, (grouped) => {
    // In the frame they would blend with nothing: what all of them do with the page, the group does.
    const [first, ...others] = new Set(findLayers(grouped, members).map(layerBlend));
    const blendMode = first === "normal" || others.length ? undefined : first;
    const inside = { clip: true, ...(blendMode && { blendMode: undefined }) };
    const named = replaceLayers(grouped, new Set([id, mask, ...members]), (layer) => {
      if (layer.id === id) return patchRecord(layer, { name: "Clip group", ...(blendMode && { blendMode }) });
      return patchRecord(layer, layer.id === mask ? { maskOnly: true, clip: false } : inside);
    });
    return reorderChildren(named, id, [mask, ...members]);
  });
  return { doc: clipped, id };
}

/**
 * Dissolves the groups among the layers; their children take their place and look as before. `lost`: what of a group
 * they could not take over, for the user.
 */
export function ungroupLayers(
  design: Design,
  boardID: string,
  ids: readonly string[],
): { doc: Design; ids: string[]; lost: string[] } {
  const artboard = findArtboard(design, boardID);
  if (!artboard) return { doc: design, ids: [], lost: [] };
  const given = new Set(ids);
  const groups = artboard.layers.filter((layer) => layer.kind === "group" && given.has(layer.id));
  if (!groups.length) return { doc: design, ids: [...ids], lost: [] };
  const freed = new Set<string>();
  const lost = new Set<string>();
  let layers = artboard.layers;
  for (const { id } of groups) {
    // Read anew: a group around this one may be gone by now.
    const group = layerTreeIndex(layers).byID.get(id)!;
    const children = childLayers(layers, id).map((layer) => layer.id);
    for (const child of children) freed.add(child);
    freed.delete(id);
    for (const what of leftBehind(layers, group)) lost.add(what);
    layers = dissolve(artboard, layers, group, children);
  }
  const fitted = fitGroupsToChildren(layers);
  return { doc: updateArtboardLayers(design, boardID, () => fitted), ids: [...freed], lost: [...lost] };
}

function leftBehind(layers: readonly Layer[], group: Layer): string[] {
  const children = childLayers(layers, group.id);
  const several = children.length > 1;
  const { mask, blendMode = "normal", blendIf } = group;
  const has = (own: (layer: Layer) => unknown) => children.some(own);
  return [
    hasActiveEffects(group) && (several || has(({ effects }) => effects)) && "effects",
    mask && has((layer) => layer.mask) && "mask",
    blendMode !== "normal" && has((layer) => (layer.blendMode ?? "normal") !== "normal") && "blend mode",
    blendIf && has((layer) => layer.blendIf) && "Blend-if",
    several && !group.clip && clippingSetOf(layers, group).length > 1 && "role as a frame",
  ].filter((what) => typeof what === "string");
}

function dissolve(
  artboard: Artboard,
  layers: readonly Layer[],
  group: Layer,
  children: readonly string[],
): readonly Layer[] {
  const parent = group.parent || null;
  const order = childLayers(layers, parent).flatMap((layer) => (layer.id === group.id ? children : layer.id));
  const { effects, fillOpacity = 1, blendIf } = group;
  const alone = children.length === 1;
  const lifted = replaceLayers(layers, new Set(children), (layer) =>
    patchRecord(layer, {
      parent,
      opacity: (layer.opacity ?? 1) * (group.opacity ?? 1) * (alone && effects ? 1 : fillOpacity),
      // What held for the group goes on holding for what was in it.
      ...(group.clip && { clip: true }),
      ...(group.hidden && { hidden: true }),
      // What a repeat or blend made is no longer held by it.
      ...((layer.repeatCopy || layer.blendStep) && {
        repeatCopy: undefined,
        blendStep: undefined,
        locked: false,
      }),
      ...(group.locked && { locked: true }),
      ...(alone &&
        effects &&
        !layer.effects && { effects, fillOpacity: fillOpacity * (layer.fillOpacity ?? 1) }),
      ...(blendIf && !layer.blendIf && { blendIf }),
      ...(group.blendMode && (layer.blendMode ?? "normal") === "normal" && { blendMode: group.blendMode }),
      ...(group.mask && !layer.mask && { mask: maskOnLayer(artboard, group.mask, group, layer) }),
    }),
  );
  return reorderChildren(
    lifted.filter((layer) => layer.id !== group.id),
    parent,
    order,
  );
}
