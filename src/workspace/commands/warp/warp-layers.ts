import { patchRecord } from "../../../base/patch-record.ts";
import { originsOf } from "../../../design/art-origins.ts";
import { withClipped } from "../../../design/clipping-sets.ts";
import { updateArtboardLayers } from "../../../design/document.ts";
import {
  carriedBox,
  commonBounds,
  grownRect,
  layerRectPx,
  pointsBounds,
  rectCorners,
  rectToPercent,
  rotatedBounds,
  turnedRect,
  unionBounds,
} from "../../../design/geometry.ts";
import { lookOnBox } from "../../../design/layer-look.ts";
import { layerPointMapping } from "../../../design/layer-space.ts";
import { fitGroupsToChildren } from "../../../design/layer-tree.ts";
import { expandBlend } from "../../../design/live/blends.ts";
import { expandRepeat } from "../../../design/live/repeats.ts";
import { findArtboard, findLayers, withDescendants } from "../../../design/operations/find.ts";
import { convertShapeToPath } from "../../../design/operations/shapes.ts";
import type {
  Artboard,
  Asset,
  Design,
  Layer,
  LayerPatch,
  LayerRect,
  Point,
  Rect,
} from "../../../design/records/index.ts";
import { uprightPathPatch } from "../../../design/refit-path.ts";
import { shapePath } from "../../../design/shapes.ts";
import { tracePath } from "../../../design/vector-path.ts";
import { bendPath } from "../../../design/warp/bend-path.ts";
import { type WarpSpec, warpMap } from "../../../design/warp/warp-map.ts";
import { paintedBox } from "../../../render/artboard/ink-bounds.ts";
import { imageDrawRect, layerPictureSource } from "../../../render/artboard/layer-picture.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { bendPicture } from "../../../render/bend/bend-picture.ts";
import { fieldThrough } from "../../../render/bend/field-through.ts";
import { context2D, createCanvas, cutOut, pictureSize } from "../../../render/canvas.ts";
import type { ImageCache } from "../../../render/image-cache.ts";
import { pictures } from "../../../store/pictures.ts";
import type { Workspace } from "../../workspace.ts";
import { changeLater } from "../late.ts";
import { outlineAll, withOutlines } from "../outlines.ts";
import { framedPicture } from "../pixel-tools/picture-pixels.ts";
import { paintedAsset, pixelLayer, withAsset } from "../pixels/pixel-layer.ts";

type Move = (point: Point) => Point;

interface Way {
  readonly move: Move;
  /** All that the warp is meant for, in board pixels */
  readonly within: Rect;
}

/** A photo that hangs far over its frame would go beyond the horizon: what the frame hides stays behind. */
const seenPart = (box: Rect, { clip, kind }: Layer, { within }: Way): Rect =>
  (clip && kind === "image" && commonBounds(box, within)) || box;

interface Warped {
  readonly layer: Layer;
  readonly asset?: Asset & { readonly id: string };
}

interface WarpOptions {
  /** Pictures that aren't turned lie in four corners, which can be dragged later on. */
  readonly keepsCorners?: boolean;
  readonly notice?: string;
  readonly signal?: AbortSignal;
}

const usualNotice = "Warped — text became outlines and pictures were redrawn through the warp.";

/**
 * Warps layers through the box that holds them, in board pixels: in one step, texts as paths. Photos are warped with
 * their frames.
 */
export async function warpLayers(
  workspace: Workspace,
  boardID: string,
  given: readonly string[],
  { x, y, w, h }: Rect,
  spec: WarpSpec,
  { keepsCorners = false, notice = usualNotice, signal }: WarpOptions = {},
): Promise<void> {
  const { editor } = workspace;
  const ids = withClipped(findArtboard(editor.history.doc, boardID)?.layers ?? [], given);
  const map = warpMap(spec);
  const move: Move = (point) => {
    const to = map({ x: (point.x - x) / w, y: (point.y - y) / h });
    return { x: x + to.x * w, y: y + to.y * h };
  };
  const way = { move, within: grownRect({ x, y, w, h }, 1) };
  const done = await changeLater(workspace, {
    boardID,
    ids,
    signal,
    failure: "Those layers couldn't be warped.",
    make: async (design, board) => {
      const unfolded = expanded(design, board, ids);
      const { layers } = findArtboard(unfolded, boardID)!;
      const outlines = await outlineAll(unfolded, { ...board, layers }, [...withDescendants(layers, ids)]);
      const plain = withOutlines(unfolded, boardID, outlines);
      const page = findArtboard(plain, boardID)!;
      const warped = new Map<string, Warped>();
      for (const layer of findLayers(page.layers, withDescendants(page.layers, ids))) {
        if (layer.kind === "group" || layer.kind === "adjust") continue;
        const inCorners = keepsCorners && layer.kind === "image" && !layer.rotation;
        const next = inCorners
          ? await layInCorners(plain, page, layer, way, editor.images)
          : await warpLayer(plain, page, layer, way, spec.mode === "corners", editor.images);
        warped.set(layer.id, next);
      }
      return (newest) => {
        let doc = withOutlines(expanded(newest, findArtboard(newest, boardID)!, ids), boardID, outlines);
        for (const { asset } of warped.values()) if (asset) doc = withAsset(doc, asset);
        return {
          doc: updateArtboardLayers(doc, boardID, (layers) =>
            fitGroupsToChildren(layers.map((layer) => warped.get(layer.id)?.layer ?? layer)),
          ),
        };
      };
    },
  });
  if (done) editor.notify(notice);
}

/** Repeats and blends would draw their copies anew, unwarped. */
function expanded(design: Design, board: Artboard, ids: readonly string[]): Design {
  let doc = design;
  for (const { id, repeat, blendSpec } of findLayers(board.layers, withDescendants(board.layers, ids))) {
    if (repeat) doc = expandRepeat(doc, board.id, id);
    if (blendSpec) doc = expandBlend(doc, board.id, id, true);
  }
  return doc;
}

async function warpLayer(
  design: Design,
  board: Artboard,
  given: Layer,
  way: Way,
  keepsLines: boolean,
  images: ImageCache,
): Promise<Warped> {
  let layer = given;
  if (layer.kind === "shape") {
    const converted = findArtboard(convertShapeToPath(design, board.id, layer.id), board.id)!;
    layer = findLayers(converted.layers, [layer.id])[0];
  }
  if (layer.kind !== "vector" || !layer.path) return warpPixels(design, board, layer, way, images);
  const { toWorld } = layerPointMapping(board, layer);
  const bent = bendPath(layer.path, toWorld, way.move, keepsLines);
  return { layer: patchRecord(layer, uprightPathPatch(board, layer, bent)) };
}

/** What the picture's frame shows becomes its picture: in four corners it is stretched as a whole. */
async function layInCorners(
  design: Design,
  board: Artboard,
  layer: Layer,
  way: Way,
  images: ImageCache,
): Promise<Warped> {
  const whole = mirrored(rounded(await framedPicture(design, board, layer, images), board, layer), layer);
  const frame = layerRectPx(board, layer);
  const seen = seenPart(frame, layer, way);
  const canvas = seen === frame ? whole : partOf(whole, frame, seen);
  const corners = rectCorners(turnedRect(seen)).map(way.move);
  const box = pointsBounds(corners);
  const name = `${layer.name || "Picture"} (in perspective)`;
  const asset = paintedAsset(canvas, name, originsOf(design, [layer]), "warp");
  const quad = corners.map(({ x, y }) => ({
    x: (100 * (x - box.x)) / Math.max(1, box.w),
    y: (100 * (y - box.y)) / Math.max(1, box.h),
  }));
  return { asset, layer: patchRecord(layer, { ...redrawn(board, layer, box, asset.id), quad }) };
}

/** Of a picture that fills a frame, what a smaller one shows */
function partOf(picture: HTMLCanvasElement, frame: Rect, { x, y, w, h }: Rect): HTMLCanvasElement {
  const [across, down] = [picture.width / frame.w, picture.height / frame.h];
  const corner = { x: (x - frame.x) * across, y: (y - frame.y) * down };
  return cutOut(picture, {
    ...corner,
    w: Math.max(1, Math.round(w * across)),
    h: Math.max(1, Math.round(h * down)),
  });
}

/** Four corners have no round ones between them: the picture itself gets them. */
function rounded(picture: HTMLCanvasElement, board: Artboard, layer: Layer): HTMLCanvasElement {
  if (!layer.radius) return picture;
  const { w, h } = layerRectPx(board, layer);
  const context = context2D(picture);
  context.setTransform(1, 0, 0, 1, 0, 0);
  context.globalCompositeOperation = "destination-in";
  context.beginPath();
  tracePath(context, shapePath({ ...layer, shape: "rect" }, w, h), picture.width, picture.height);
  context.fill();
  return picture;
}

function mirrored(picture: HTMLCanvasElement, { flipX, flipY }: Layer): HTMLCanvasElement {
  if (!flipX && !flipY) return picture;
  const { width, height } = picture;
  const canvas = createCanvas(width, height);
  const context = context2D(canvas);
  context.setTransform(flipX ? -1 : 1, 0, 0, flipY ? -1 : 1, flipX ? width : 0, flipY ? height : 0);
  context.drawImage(picture, 0, 0);
  return canvas;
}

/** The fields of a picture layer whose new pixels hold all that was done to the old ones */
const redrawn = (board: Artboard, layer: Layer, box: Rect, assetID: string): LayerPatch => ({
  ...rectToPercent(board, { ...box, w: Math.max(1, box.w), h: Math.max(1, box.h) }),
  effects: lookOnBox(layer, layerRectPx(board, layer), turnedRect(box)).effects,
  ...{ rotation: 0, flipX: undefined, flipY: undefined, quad: undefined, radius: undefined },
  ...{ src: undefined, processedSrc: undefined, bind: undefined, smart: undefined },
  ...{ crop: undefined, mask: undefined, retouch: undefined, backgroundRemoval: undefined },
  assetID,
  fit: "fill",
  position: "center",
});

/** Pixels for one of the artboard at most, and in all */
const finest = 4;
const mostPixels = 36_000_000;
const longestField = 900;
const meshCells = 64;

/** Redraws a layer through the map, as fine as its picture is. What is laid over pixels stays with the layer. */
async function warpPixels(
  design: Design,
  board: Artboard,
  layer: Layer,
  way: Way,
  images: ImageCache,
): Promise<Warped> {
  const { move } = way;
  const box = seenPart(rotatedBounds(painted(board, layer)), layer, way);
  const edge = Array.from({ length: 33 * 33 }, (_, i) =>
    move({ x: box.x + ((i % 33) / 32) * box.w, y: box.y + (Math.floor(i / 33) / 32) * box.h }),
  );
  const target = wholePixels(pointsBounds(edge));
  const room = wholePixels(unionBounds([box, target])!);
  const density = Math.min(await densityOf(design, board, layer), Math.sqrt(mostPixels / (room.w * room.h)));
  const alone = patchRecord(layer, {
    ...{ opacity: 1, parent: null, hidden: undefined, clip: undefined, maskOnly: undefined },
    ...{ blendMode: undefined, blendIf: undefined, effects: undefined, fillOpacity: undefined },
    ...{ adjustments: undefined, filters: undefined },
  });
  const page = { ...board, x: room.x, y: room.y, width: room.w, height: room.h };
  const canvas = await renderArtboard(
    design,
    { ...page, layers: [{ ...alone, ...carriedBox(alone, board, page) }] },
    images,
    { scale: density, only: new Set([layer.id]), transparent: true, spill: false },
  );

  const cells = Math.min(1, longestField / Math.max(canvas.width, canvas.height)) * density;
  const toBoard = ({ x, y }: Point): Point => ({ x: room.x + x / cells, y: room.y + y / cells });
  const toCells = ({ x, y }: Point): Point => ({ x: (x - room.x) * cells, y: (y - room.y) * cells });
  const field = fieldThrough(Math.ceil(room.w * cells), Math.ceil(room.h * cells), {
    map: (place) => toCells(move(toBoard(place))),
    count: meshCells,
    area: { ...toCells(box), w: box.w * cells, h: box.h * cells },
  });
  const context = context2D(canvas);
  for (const { x, y, w, h, data } of await bendPicture(canvas, field))
    context.putImageData(new ImageData(data, w, h), x, y);
  const cut = createCanvas(target.w * density, target.h * density);
  context2D(cut).drawImage(canvas, (room.x - target.x) * density, (room.y - target.y) * density);

  const name = `${layer.name || "Picture"} (warped)`;
  const asset = paintedAsset(cut, name, originsOf(design, [layer]), "warp");
  if (layer.kind !== "image") {
    const place = { ...target, x: target.x - board.x, y: target.y - board.y };
    const look = lookOnBox(layer, layerRectPx(board, layer), turnedRect(target));
    const kept = { ...look, id: layer.id, name: layer.name };
    return { asset, layer: pixelLayer(asset, place, board, kept) };
  }
  return { asset, layer: patchRecord(layer, redrawn(board, layer, target, asset.id)) };
}

/** The box of a picture, or all that a pen or a line paints around its own; board pixels */
function painted(board: Artboard, layer: Layer): LayerRect {
  if (layer.kind === "image") return layerRectPx(board, layer);
  const { x, y, w, h, rotation } = paintedBox(layer, board);
  return turnedRect({ x: x + board.x, y: y + board.y, w, h }, rotation);
}

/** Pixels of its picture for one of the board */
async function densityOf(design: Design, board: Artboard, layer: Layer): Promise<number> {
  const source = layer.kind === "image" && !layer.smart && layerPictureSource(layer, design);
  if (!source) return 2;
  const natural = pictureSize(await pictures.decode(source));
  const { w, h } = layerRectPx(board, layer);
  return Math.min(finest, Math.max(1, natural.w / imageDrawRect(natural, w, h, layer).w));
}

function wholePixels({ x, y, w, h }: Rect): Rect {
  const [left, top] = [Math.floor(x + 0.001), Math.floor(y + 0.001)];
  const [right, bottom] = [Math.ceil(x + w - 0.001), Math.ceil(y + h - 0.001)];
  return { x: left, y: top, w: Math.max(1, right - left), h: Math.max(1, bottom - top) };
}
