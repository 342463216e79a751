import { newID } from "../../base/id.ts";
import { clamp } from "../../base/maths.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { withClipped } from "../clipping-sets.ts";
import { updateArtboardLayers } from "../document.ts";
import { layerRectPx, unionBounds } from "../geometry.ts";
import { ancestorGroups, fitGroupsToChildren, layerTreeIndex, replaceLayers } from "../layer-tree.ts";
import { findArtboard, withDescendants } from "../operations/find.ts";
import { groupLayers } from "../operations/grouping.ts";
import { updateLayers } from "../operations/layers.ts";
import type { Artboard, Design, Layer, Rect, RepeatSpec } from "../records/index.ts";
import { followedBy, inverse, type Placing, placedLayer } from "./placing.ts";

const upright: Placing = { map: [1, 0, 0, 1, 0, 0], turn: 0, mirrored: false, factor: 1 };

/** From the layout as it was made to where the whole lies now */
const lieOf = ({ lie }: RepeatSpec): Placing =>
  lie
    ? {
        map: [...lie.map, 0, 0],
        turn: lie.turn,
        mirrored: lie.mirrored,
        factor: Math.sqrt(Math.abs(lie.map[0] * lie.map[3] - lie.map[1] * lie.map[2])),
      }
    : upright;

/** The repeat after all of it was turned, mirrored or stretched */
export function lyingThere(spec: RepeatSpec, placing: Placing): RepeatSpec {
  const { map, turn, mirrored } = followedBy(lieOf(spec), placing);
  const [a, b, c, d] = map;
  const isUpright = Math.hypot(a - 1, b, c, d - 1) < 1e-6 && !turn && !mirrored;
  return patchRecord(spec, { lie: isUpright ? undefined : { map: [a, b, c, d], turn, mirrored } });
}

/** What a repeat's copies are laid out by, with what its record leaves open */
function repeatSettings(spec: RepeatSpec, { w, h }: Pick<Rect, "w" | "h">) {
  const usual = <Value>(value: Value | undefined, otherwise: Value): Value => value ?? otherwise;
  return {
    count: clamp(Math.round(spec.count || 8), 2, 64),
    radius: usual(spec.radius, 1.2 * h),
    cols: clamp(Math.round(spec.cols || 3), 1, 40),
    rows: clamp(Math.round(spec.rows || 3), 1, 40),
    gapX: usual(spec.gapX, 0.15 * w),
    gapY: usual(spec.gapY, 0.15 * h),
    gap: usual(spec.gap, 0),
  };
}

/** The repeated child with all below it, and the room that it takes in the layout */
function sourceOf(board: Artboard, group: Layer): { layers: readonly Layer[]; room: Rect } | null {
  const { repeat } = group;
  const source = board.layers.find(({ id, parent }) => id === repeat?.source && parent === group.id);
  if (!source || !repeat) return null;
  const members = withDescendants(board.layers, [source.id]);
  const layers = board.layers.filter(({ id }) => members.has(id));
  const back = inverse(lieOf(repeat));
  const leaves = layers.filter(({ kind }) => kind !== "group");
  // What hangs over a frame isn't seen and takes no room.
  const seen = leaves.filter(({ clip }) => !clip);
  const boxes = (seen.length ? seen : leaves).map((layer) =>
    layerRectPx(board, { ...layer, ...placedLayer(layer, board, board, back) } as Layer),
  );
  const room = unionBounds(boxes);
  return room && { layers, room };
}

export function shownRepeatSettings(board: Artboard, group: Layer) {
  return repeatSettings(group.repeat!, sourceOf(board, group)?.room ?? { w: 0, h: 0 });
}

/** Where each copy lies as against the source */
function placementsOf(spec: RepeatSpec, room: Rect): Placing[] {
  const { count, radius, cols, rows, gapX, gapY, gap } = repeatSettings(spec, room);
  if (spec.type === "radial") {
    const [cx, cy] = [room.x + room.w / 2, room.y + room.h / 2 + radius];
    return Array.from({ length: count - 1 }, (_, place) => {
      const share = (place + 1) / count;
      const [sin, cos] = [Math.sin(2 * Math.PI * share), Math.cos(2 * Math.PI * share)];
      const shift = [cx - cx * cos + cy * sin, cy - cx * sin - cy * cos] as const;
      return { ...upright, map: [cos, sin, -sin, cos, ...shift], turn: 360 * share };
    });
  }
  if (spec.type === "grid") {
    const [across, down] = [room.w + gapX, room.h + gapY];
    return Array.from({ length: cols * rows - 1 }, (_, place) => {
      const [row, column] = [Math.floor((place + 1) / cols), (place + 1) % cols];
      const aside = spec.alternate && row % 2 ? across / 2 : 0;
      return { ...upright, map: [1, 0, 0, 1, column * across + aside, row * down] };
    });
  }
  return spec.axis === "horizontal"
    ? [{ ...upright, map: [1, 0, 0, -1, 0, 2 * (room.y + room.h) + gap], turn: 180, mirrored: true }]
    : [{ ...upright, map: [-1, 0, 0, 1, 2 * (room.x + room.w) + gap, 0], mirrored: true }];
}

/** The artboard's layers with the copies of that repeat laid out anew. Copies that stay keep their ids. */
export function regenerateRepeat(board: Artboard, group: Layer): readonly Layer[] {
  const tops = board.layers.filter(({ parent, repeatCopy }) => parent === group.id && repeatCopy);
  const old = tops
    .toSorted((a, b) => b.z - a.z)
    .map((top) => {
      const members = withDescendants(board.layers, [top.id]);
      return board.layers.filter(({ id }) => members.has(id));
    });
  const gone = new Set(old.flatMap((layers) => layers.map(({ id }) => id)));
  const rest = board.layers.filter(({ id }) => !gone.has(id));
  const source = sourceOf(board, group);
  if (!source) {
    const plain = replaceLayers(rest, new Set([group.id]), (layer) =>
      patchRecord(layer, { repeat: undefined }),
    );
    return fitGroupsToChildren(plain);
  }
  const spec = group.repeat!;
  const lie = lieOf(spec);
  const copies = placementsOf(spec, source.room).flatMap((placement, index) => {
    const placing = followedBy(followedBy(inverse(lie), placement), lie);
    const known = old[index]?.length === source.layers.length ? old[index] : undefined;
    const ids = new Map(source.layers.map(({ id }, place) => [id, known?.[place]?.id ?? newID()]));
    return source.layers.map((layer, place): Layer => {
      const top = layer.id === spec.source;
      const copy = patchRecord(layer, {
        ...(layer.kind !== "group" && placedLayer(layer, board, board, placing)),
        // What is live in the source is copied as it stands: it would look for its own source or ends here.
        ...{ symbolID: undefined, repeat: undefined, blendSpec: undefined },
        ...((layer.repeatCopy || layer.blendStep) && {
          repeatCopy: undefined,
          blendStep: undefined,
          locked: false,
        }),
        id: ids.get(layer.id)!,
        parent: ids.get(layer.parent ?? "") ?? group.id,
        ...(top && {
          repeatCopy: true,
          locked: true,
          z: layer.z - (index + 1) * 0.001,
          name: `${layer.name || "Copy"} · repeat ${index + 2}`,
        }),
      });
      const before = known?.[place];
      return before && sameFields(before, copy) ? before : copy;
    });
  });
  return fitGroupsToChildren([...rest, ...copies]);
}

/** A group's own box follows from what it holds. */
function sameFields(one: Layer, other: Layer): boolean {
  const box = one.kind === "group" ? { x: one.x, y: one.y, w: one.w, h: one.h } : {};
  const next = { ...other, ...box };
  return Object.keys(one).length === Object.keys(next).length && patchRecord(one, next) === one;
}

/** Repeats the layers, as one. */
export function makeRepeat(
  design: Design,
  boardID: string,
  ids: readonly string[],
  spec: Omit<RepeatSpec, "source">,
): { doc: Design; id: string | null } {
  // A frame is repeated with its photo.
  const parts = withClipped(findArtboard(design, boardID)?.layers ?? [], ids);
  const whole = parts.length > 1 ? groupLayers(design, boardID, ids) : { doc: design, id: ids[0] ?? null };
  const group = whole.id ? groupLayers(whole.doc, boardID, [whole.id]) : null;
  if (!whole.id || !group?.id) return { doc: design, id: null };
  const name = { radial: "Radial repeat", grid: "Grid repeat", mirror: "Mirror repeat" }[spec.type];
  const repeat = { ...spec, source: whole.id };
  const doc = updateLayers(group.doc, boardID, [group.id], { name, repeat });
  return { doc: withRepeat(doc, boardID, group.id, repeat), id: group.id };
}

/** The repeat with other settings, and its copies laid out by them */
export function withRepeat(design: Design, boardID: string, groupID: string, repeat: RepeatSpec): Design {
  const doc = updateLayers(design, boardID, [groupID], { repeat });
  const board = findArtboard(doc, boardID);
  const group = board && layerTreeIndex(board.layers).byID.get(groupID);
  return group ? updateArtboardLayers(doc, boardID, () => regenerateRepeat(board, group)) : design;
}

/** The copies stay where they are, as ordinary layers. */
export function expandRepeat(design: Design, boardID: string, groupID: string): Design {
  return updateArtboardLayers(design, boardID, (layers) => {
    const copies = layers.filter(({ parent, repeatCopy }) => parent === groupID && repeatCopy);
    const ids = new Set([groupID, ...copies.map(({ id }) => id)]);
    return replaceLayers(layers, ids, (layer) =>
      layer.id === groupID
        ? patchRecord(layer, { repeat: undefined, name: "Group" })
        : patchRecord(layer, { repeatCopy: undefined, locked: false }),
    );
  });
}

/** The repeat that a layer is or lies in */
export function repeatAround(layers: readonly Layer[], layer: Layer | undefined): Layer | undefined {
  return layer && [layer, ...ancestorGroups(layers, layer)].find(({ repeat }) => repeat);
}
