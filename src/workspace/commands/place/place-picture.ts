import type { Editor } from "../../../canvas/editor/editor.ts";
import { artboardAt, layerRectPx, rectToPercent } from "../../../design/geometry.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { childLayers } from "../../../design/layer-tree.ts";
import { insertLayers, updateLayers } from "../../../design/operations/layers.ts";
import type { Artboard, Asset, Point, Rect } from "../../../design/records/index.ts";
import { probeImageSize } from "../../../formats/picture/import-picture.ts";
import { selectionOf, selectLayers } from "../selection.ts";

export interface PlaceOptions {
  /** Fill the artboard, under everything */
  readonly background?: boolean;
  /** With a margin around the whole picture */
  readonly frame?: boolean;
  /** Where its middle goes on the board; else in the artboard's middle */
  readonly at?: Point;
  /** The artist's licence asks for the picture unedited. */
  readonly locked?: boolean;
}

export type PlacedAsset = Asset & { readonly id: string };

/** Lays a picture onto the artboard as a layer of its own, in one step. */
export async function placePicture(
  editor: Editor,
  asset: PlacedAsset,
  options: PlaceOptions = {},
): Promise<void> {
  const { width, height } = asset.metadata ?? {};
  const size = width && height ? { w: width, h: height } : await probeImageSize(asset.src);
  const { doc, board: active } = selectionOf(editor);
  const { background, frame, locked, at } = options;
  const board = (at && artboardAt(doc.artboards, at)) ?? active;
  const layer = createLayer("image", {
    ...boxFor(board, size, options),
    name: asset.metadata?.name?.slice(0, 40),
    assetID: asset.id,
    fit: frame ? "contain" : "cover",
    position: "center",
    radius: 0,
    licenceLocked: locked || undefined,
  });
  const withAsset = { ...doc, assets: { ...doc.assets, [asset.id]: asset } };
  const placed = insertLayers(withAsset, board.id, [layer]);
  const lowest = Math.min(0, ...childLayers(board.layers, null).map(({ z }) => z));
  editor.commit(background ? updateLayers(placed, board.id, [layer.id], { z: lowest - 10 }) : placed);
  selectLayers(editor, board.id, [layer.id]);
  if (locked) editor.notify("The artist asked for this to be used as-is, so it's placed unedited.");
}

/** A placed picture is at most half as wide and 0.7 times as high as the page, and never enlarged. */
const widest = 0.5;
const highest = 0.7;

/** In percent of the artboard */
function boxFor(
  board: Artboard,
  size: { readonly w: number; readonly h: number },
  { background, frame, at }: PlaceOptions,
): Rect {
  if (background) return { x: 0, y: 0, w: 100, h: 100 };
  if (frame) return { x: 4, y: 4, w: 92, h: 92 };
  // Made for this page, or exported from it
  if (size.w === board.width && size.h === board.height) return { x: 0, y: 0, w: 100, h: 100 };
  const scale = Math.min(1, (widest * board.width) / size.w, (highest * board.height) / size.h);
  const w = size.w * scale;
  const h = size.h * scale;
  const centre = at ?? layerRectCentre(board);
  return rectToPercent(board, { x: centre.x - w / 2, y: centre.y - h / 2, w, h });
}

function layerRectCentre(board: Artboard): Point {
  const { cx, cy } = layerRectPx(board, { x: 0, y: 0, w: 100, h: 100 });
  return { x: cx, y: cy };
}
