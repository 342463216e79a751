import { patchRecord } from "../../../base/patch-record.ts";
import { unlocked } from "../../../canvas/editor/unlocked.ts";
import { originsOf } from "../../../design/art-origins.ts";
import { clippingSetOf, withClipped } from "../../../design/clipping-sets.ts";
import { layerDisplayName } from "../../../design/design-summary.ts";
import { layerRectPx } from "../../../design/geometry.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { layerBlend, lookOnBox } from "../../../design/layer-look.ts";
import { childLayers, layersInPaintOrder, layerTreeIndex } from "../../../design/layer-tree.ts";
import { holdsOthers } from "../../../design/operations/expand.ts";
import { findArtboard, findLayers, withDescendants, withoutNested } from "../../../design/operations/find.ts";
import { insertAbove, removeLayers, updateLayers, withMarkOn } from "../../../design/operations/layers.ts";
import { arrangeLayers } from "../../../design/operations/stacking.ts";
import type { Artboard, Design, Layer } from "../../../design/records/index.ts";
import { blendIfActive } from "../../../render/artboard/blending.ts";
import { fadesThrough, layerUnits } from "../../../render/artboard/layer-units.ts";
import type { Workspace } from "../../workspace.ts";
import { changeLater } from "../late.ts";
import { selectionOf } from "../selection.ts";
import { paintedAsset, pixelLayer, withAsset } from "./pixel-layer.ts";
import { renderLayers } from "./render-layers.ts";
import { seenTogether } from "./seen-together.ts";

/** The selected layers become one pixel layer; pixel layers and adjustments stay out of it. */
export async function rasterizeSelected(workspace: Workspace): Promise<boolean> {
  const { editor } = workspace;
  const { board, layers } = selectionOf(editor);
  const given = layers.flatMap(({ id, kind, paint }) => (kind === "adjust" || paint ? [] : id));
  const ids = withInsides(board, unlocked(editor, given, "rasterize it"));
  return unlocked(editor, ids, "rasterize it").length === ids.length && mergeToPixelLayer(workspace, ids);
}

/** Several selected layers become one; a single one goes into the layer below it. */
export async function mergeDown(workspace: Workspace): Promise<void> {
  const { editor } = workspace;
  const { board, layers, ids } = selectionOf(editor);
  if (unlocked(editor, ids, "merge it").length < ids.length) return;
  const merge = async (given: readonly string[], into?: string) => {
    const all = withInsides(board, given);
    if (unlocked(editor, all, "merge it").length === all.length)
      await mergeToPixelLayer(workspace, all, into ? { into } : {});
  };
  if (ids.length !== 1) {
    await merge(layers.flatMap(({ id, kind }) => (kind === "adjust" ? [] : id)));
    return;
  }
  const siblings = childLayers(board.layers, layers[0].parent);
  const below = siblings[siblings.findIndex(({ id }) => id === ids[0]) - 1];
  if (!below || below.kind === "adjust" || layers[0].kind === "adjust") {
    editor.notify("There's no layer below to merge into.");
  } else if (unlocked(editor, [below.id], "merge into it").length) await merge([below.id, ids[0]], below.id);
}

/**
 * The layers and, where a frame is merged with what lies outside it, all that is clipped to it: that would show on the
 * whole result.
 */
function withInsides({ layers }: Artboard, ids: readonly string[]): string[] {
  const frames = findLayers(layers, ids).map((layer) => clippingSetOf(layers, layer)[0]);
  if (new Set(frames).size < 2) return [...ids];
  const all = new Set(ids.flatMap((id) => withClipped(layers, [id])));
  return [...all].filter((id) => ids.includes(id) || !layerTreeIndex(layers).byID.get(id)!.hidden);
}

export async function mergeVisible(workspace: Workspace): Promise<void> {
  const { board } = selectionOf(workspace.editor);
  const shown = childLayers(board.layers, null).filter((layer) => !layer.hidden);
  const all = shown.map(({ id }) => id);
  const ids = unlocked(workspace.editor, all, "merge it");
  // Locked layers stay below or above; between the others they would be covered.
  const [from, to] = [all.indexOf(ids[0] ?? ""), all.indexOf(ids.at(-1) ?? "")];
  if (to - from + 1 > ids.length || withInsides(board, ids).length > ids.length) return;
  // What adjustment layers, Blend-if and blending make of the page's ground is kept with it.
  const only = withDescendants(board.layers, ids);
  const { history, images } = workspace.editor;
  const units = layerUnits(board, null, { doc: history.doc, images, only });
  // A single layer, or several, keep the way in which the lowest blends.
  const ground =
    findLayers(board.layers, only).some(needsGround) ||
    units.slice(1).some(({ layer }) => layerBlend(layer) !== "normal" || fadesThrough(layer));
  await mergeToPixelLayer(workspace, ids, { ground });
}

const needsGround = ({ kind, hidden, blendIf }: Layer): boolean =>
  !hidden && (kind === "adjust" || blendIfActive(blendIf));

interface MergeOptions {
  /** The layer that gives its name to the result; without it several layers become "Merged layers" */
  readonly into?: string;
  /** Merge the page's background, too */
  readonly ground?: boolean;
  /** Else the artboard of the selection */
  readonly boardID?: string;
  /** The user has turned to something else: keep what is selected, and say nothing. */
  readonly unseen?: boolean;
}

/** A picture of the layers takes the place of the highest of them. True when they were merged. */
export async function mergeToPixelLayer(
  workspace: Workspace,
  ids: readonly string[],
  { into, boardID, unseen, ground }: MergeOptions = {},
): Promise<boolean> {
  const { editor } = workspace;
  const { doc, board: current } = selectionOf(editor);
  const board = doc.artboards.find(({ id }) => id === boardID) ?? current;
  if (!ids.length) return false;
  if (hidesSomething(board, ids)) {
    editor.notify("Some of these layers are hidden and would be lost. Show or delete them first.");
    return false;
  }
  const named = findLayers(board.layers, [into ?? ids[0]])[0];
  const single = ids.length === 1;
  const name = single || into ? named.name || layerDisplayName(named, doc.assets) : "Merged layers";
  const done = await changeLater(workspace, {
    boardID: board.id,
    ids,
    failure: "Those layers couldn't be merged.",
    make: async (design, page) => {
      // A single layer keeps its Blend-if, which looks at what lies below.
      const blendIf = single ? named.blendIf : undefined;
      const isFrame = single && holdsOthers(page, named);
      const drawn = updateLayers(design, page.id, single ? ids : [], {
        blendIf: undefined,
        ...(isFrame && { opacity: 1, effects: undefined, fillOpacity: undefined, maskOnly: undefined }),
      });
      const seen = seenTogether(findArtboard(drawn, page.id)!.layers, ids);
      const plain = { ...page, layers: seen.layers };
      const source = ground ? withGround(plain) : plain;
      const order = childLayers(source.layers, null).map(({ id }) => id);
      // What lies above stays a layer, and would show twice.
      const wanted = ground
        ? order.slice(0, order.indexOf(ids.at(-1)!) + 1)
        : seen.wholes.map(({ id }) => id);
      const { canvas, box } = await renderLayers(drawn, source, wanted, editor.images);
      const merged = findLayers(page.layers, withDescendants(page.layers, ids));
      const asset = paintedAsset(canvas, name, originsOf(design, merged));
      // Art that is to be used as it is stays so.
      const licenceLocked = merged.some((each) => each.licenceLocked) || undefined;
      return (newest) => {
        const { layers } = findArtboard(newest, page.id)!;
        const { wholes } = seenTogether(layers, ids);
        const clip = wholes.every((each) => each.clip);
        const pixels = pixelLayer(asset, box, page, {
          // What lies below must go on shining through as before.
          ...{ name, blendMode: ground ? undefined : layerBlend(wholes[0]!), blendIf, licenceLocked },
          ...(clip && { clip }),
        });
        const layer = isFrame ? asFrame(page, pixels, named) : pixels;
        const placed = placeMerged(withAsset(newest, asset), page.id, layer, wholes.at(-1)!, ids);
        const marked = single ? withMarkOn(placed, named.id, layer.id) : placed;
        const doc = removeLayers(marked, page.id, withoutNested(layers, ids), true);
        return { doc, ...(!unseen && { ids: [layer.id] }) };
      };
    },
  });
  if (done && !unseen) {
    editor.notify(
      single
        ? "Rasterized — paint on it with the Brush, erase with the Eraser."
        : "Merged into one pixel layer.",
    );
  }
  return done;
}

/** A frame keeps its effects: in its pixels they would be part of the shape that a photo fills. */
function asFrame(page: Artboard, pixels: Layer, frame: Layer): Layer {
  const { opacity, fillOpacity, maskOnly } = frame;
  const { effects } = lookOnBox(frame, layerRectPx(page, frame), layerRectPx(page, pixels));
  return patchRecord(pixels, { opacity, fillOpacity, maskOnly, effects });
}

/** In the place of the highest, or beside the group that held it: above, unless all that stays in there lies higher. */
function placeMerged(
  design: Design,
  boardID: string,
  layer: Layer,
  highest: Layer,
  ids: readonly string[],
): Design {
  if (ids.includes(highest.id)) return insertAbove(design, boardID, [layer], highest, true);
  const { layers } = findArtboard(design, boardID)!;
  const gone = withDescendants(layers, ids);
  const inside = withDescendants(layers, [highest.id]);
  const held = layersInPaintOrder(layers).filter(({ id, kind }) => inside.has(id) && kind !== "group");
  const above = insertAbove(design, boardID, [layer], highest);
  const staysHigher =
    held.findIndex(({ id }) => !gone.has(id)) > held.findLastIndex(({ id }) => gone.has(id));
  return staysHigher ? arrangeLayers(above, boardID, [layer.id], "backward") : above;
}

/** The page with its background as a layer below all others */
function withGround(page: Artboard): Artboard {
  const { background, backgroundAlt, gradient, gradientType, gradientAngle, layers, transparent } = page;
  if (transparent) return page;
  const stops = [
    { offset: 0, color: background },
    { offset: 1, color: backgroundAlt },
  ];
  const ground = createLayer("shape", {
    ...{ x: 0, y: 0, w: 100, h: 100, z: Math.min(...layers.map(({ z }) => z)) - 1 },
    background,
    ...(gradient && { fillGradient: { type: gradientType, angle: gradientAngle, stops } }),
  });
  return { ...page, layers: [ground, ...layers] };
}

const hidesSomething = ({ layers }: Artboard, ids: readonly string[]): boolean =>
  findLayers(layers, withDescendants(layers, ids)).some((layer) => layer.hidden);
