import { patchRecord } from "../../base/patch-record.ts";
import { type ClippingSet, clippingSets } from "../clipping-sets.ts";
import { shapeKindOf } from "../design-summary.ts";
import { layerRectPx, rotatedBounds, unionBounds } from "../geometry.ts";
import { childLayers, descendantBounds, descendantLayers, replaceLayers } from "../layer-tree.ts";
import { pageSide } from "../page-side.ts";
import type { Artboard, Design, Layer, LayerPatch, Rect } from "../records/index.ts";
import { mockupBackdrop } from "../smart-part.ts";
import { bodyOf, standsWith } from "./standing-together.ts";
import { scaleGrading, scaleLayerStyle } from "./style-scale.ts";
import { reflowTextLayer } from "./text-reflow.ts";

type Size = Pick<Artboard, "width" | "height">;

/** Where strokes lie whose layers are as large as the page, by layer and in pixels from the artboard's corner */
export type PaintedPlaces = ReadonlyMap<string, Rect>;

/**
 * The artboard in another size, laid out anew: backgrounds stretch, what is near an edge stays near it, what is centred
 * stays so, and the rest keeps its place in proportion. What stands together is placed as one, and sizes, type and
 * effects follow the smaller of both factors.
 */
export function resizeArtboardContent(
  artboard: Artboard,
  width: number,
  height: number,
  design?: Design,
  strokes: PaintedPlaces = new Map(),
): Artboard {
  const [across, down] = [width / artboard.width, height / artboard.height];
  const factor = Math.min(across, down);
  const cover = Math.max(across, down);
  const boxes = new Map<string, Rect>();
  const place = (layer: Layer, box: Rect, within: Layer = layer) => {
    boxes.set(layer.id, layer === within ? box : carriedWithin(layer, within, box));
    for (const inner of layer.kind === "group" ? descendantLayers(artboard.layers, layer.id) : [])
      boxes.set(inner.id, carriedWithin(inner, within, box));
  };
  if (isEmblem(artboard)) {
    const [w, h] = [(100 * factor) / across, (100 * factor) / down];
    const middle = { x: 50 - w / 2, y: 50 - h / 2, w, h };
    for (const layer of artboard.layers) boxes.set(layer.id, carriedWithin(layer, wholePage, middle));
  }
  const pieces: Piece[] = [];
  const opened = new Set<string>();
  let ground: Layer | undefined;
  const look = (parent: string | null) => {
    for (const set of clippingSets(childLayers(artboard.layers, parent))) {
      const [base] = set;
      const painted = strokes.get(base.id);
      if (ground && isPartOfScene(base, ground)) {
        const box = placedOnPicture(base, ground, artboard, { width, height }, design);
        for (const layer of set) place(layer, box, base);
        continue;
      }
      if (base.kind === "image" && coversPage(base) && !base.paint && !base.hidden) ground = base;
      if (painted) pieces.push({ ...pieceOf(artboard, set, painted), painted: true });
      else if (reachesBeyondPage(base)) {
        const [w, h] = [cover / across, cover / down];
        const box = { x: 50 + (base.x - 50) * w, y: 50 + (base.y - 50) * h, w: base.w * w, h: base.h * h };
        for (const layer of set) place(layer, box, base);
      } else if (!coversPage(base) || base.qr) pieces.push(pieceOf(artboard, set));
      else if (set.length === 1 && isGroupedPage(artboard, base)) {
        opened.add(base.id);
        place(base, boxOf(base));
        look(base.id);
      } else
        for (const layer of set) {
          if (coversPage(layer)) place(layer, boxOf(layer));
          else pieces.push(pieceOf(artboard, [layer]));
        }
    }
  };
  if (!boxes.size) look(null);
  const xs = placedAlong(pieces, "x", artboard.width, width, factor);
  const ys = placedAlong(pieces, "y", artboard.height, height, factor);
  for (const piece of pieces) {
    const [x, y] = [xs.get(piece)!, ys.get(piece)!];
    const box = { x: x.start, w: x.size, y: y.start, h: y.size };
    for (const layer of piece.set) place(layer, box, piece.set[0]);
  }
  const { print: _, ...fields } = artboard;
  const page = {
    ...fields,
    ...scaledGrids(artboard, width, height, factor),
    width: pageSide(width),
    height: pageSide(height),
  };
  const resized: Artboard = {
    ...page,
    layers: artboard.layers.map((layer) => {
      const box = boxes.get(layer.id);
      if (!box) return layer;
      // A picture that still fills the page is as large as its longer way asks for.
      const grown = Math.max((box.w / (layer.w || 1)) * across, (box.h / (layer.h || 1)) * down);
      const sized = patchRecord(layer, {
        ...box,
        ...scaleLayerStyle(layer, factor),
        ...scaleGrading(layer, grown),
        ...scaledType(layer, factor),
      });
      // Rounded type would end before or behind its box.
      return layer.textSizing === "auto" ? reflowTextLayer(sized, page, design) : sized;
    }),
  };
  const fitted = replaceLayers(resized.layers, opened, (group) =>
    patchRecord(group, descendantBounds(resized.layers, group.id) ?? {}),
  );
  return { ...resized, layers: fitted };
}

const wholePage: Rect = { x: 0, y: 0, w: 100, h: 100 };

/** A logo on a page of its own: without a ground nothing belongs to the page's edges, and all of it stays together. */
const isEmblem = ({ layers, transparent }: Artboard): boolean =>
  Boolean(transparent) &&
  !childLayers(layers, null).some(
    (layer) =>
      coversPage(layer) &&
      !layer.hidden &&
      ((layer.kind === "image" && !layer.paint) || (layer.kind === "shape" && shapeKindOf(layer) === "rect")),
  );

/**
 * A page whose words and photos were put into one group is laid out like any other: stretched as a whole, round photos
 * would be no longer round.
 */
function isGroupedPage({ layers }: Artboard, layer: Layer): boolean {
  const isWhole = layer.mask || layer.symbolID || layer.repeat || layer.blendSpec || layer.qr;
  if (layer.kind !== "group" || isWhole) return false;
  return descendantLayers(layers, layer.id).some(({ kind }) => kind === "text" || kind === "image");
}

/** Whether it was laid in perspective onto something that the picture beneath shows, such as a book or a phone */
const isPartOfScene = ({ quad, smart }: Layer, ground: Layer): boolean =>
  Boolean(quad && (smart || ground.assetID?.startsWith(`${mockupBackdrop}:`)));

/**
 * A cover stays on its painted book, however the picture that fills the page is cropped. Percent of the new page; a
 * picture of unknown size has the shape of its box.
 */
function placedOnPicture(
  layer: Layer,
  ground: Layer,
  before: Size,
  after: Size,
  design: Design | undefined,
): Rect {
  const { width, height } = design?.assets[ground.assetID ?? ""]?.metadata ?? {};
  const shape = width && height ? width / height : (before.width * ground.w) / (before.height * ground.h);
  const choose = ground.fit === "contain" ? Math.min : Math.max;
  const zoom = (page: Size) => choose((page.width * ground.w) / shape, page.height * ground.h);
  const factor = zoom(after) / zoom(before);
  const [across, down] = [(factor * before.width) / after.width, (factor * before.height) / after.height];
  const x = ground.x + (ground.w * (ground.crop?.x ?? 50)) / 100;
  const y = ground.y + (ground.h * (ground.crop?.y ?? 50)) / 100;
  return {
    x: x + (layer.x - x) * across,
    y: y + (layer.y - y) * down,
    w: layer.w * across,
    h: layer.h * down,
  };
}

function scaledGrids(
  { layoutGrid, perspective, ...before }: Artboard,
  width: number,
  height: number,
  factor: number,
): Partial<Artboard> {
  const alongX = (x: number) => Math.round((x / before.width) * width);
  const alongY = (y: number) => Math.round((y / before.height) * height);
  return {
    ...(layoutGrid && {
      layoutGrid: {
        ...layoutGrid,
        gutter: Math.round(layoutGrid.gutter * factor),
        margin: Math.round(layoutGrid.margin * factor),
      },
    }),
    ...(perspective && {
      perspective: {
        ...perspective,
        ...{ vp1: alongX(perspective.vp1), vp2: alongX(perspective.vp2) },
        ...{ horizon: alongY(perspective.horizon), ground: alongY(perspective.ground) },
      },
    }),
  };
}

/** Rounded up, full lines would no longer fit into their box, and a word would fall onto the next one. */
const scaledType = ({ fontSize }: Layer, factor: number): LayerPatch =>
  fontSize ? { fontSize: Math.max(6, Math.floor(10 * fontSize * factor) / 10) } : {};

const boxOf = ({ x, y, w, h }: Rect): Rect => ({ x, y, w, h });

export const coversPage = ({ x, y, w, h }: Rect): boolean =>
  w >= 90 && h >= 90 && Math.abs(x) <= 5 && Math.abs(y) <= 5;

/** A picture that fills the page and hangs over its edges: it is cropped about the page's middle, as one that ends there. */
const reachesBeyondPage = (layer: Layer): boolean =>
  layer.kind === "image" &&
  !layer.paint &&
  !layer.rotation &&
  !coversPage(layer) &&
  Math.max(layer.x, layer.y) <= 0.5 &&
  Math.min(layer.x + layer.w, layer.y + layer.h) >= 99.5;

/** A layer of the top level with what is clipped to it */
interface Piece {
  readonly set: ClippingSet;
  /** As it is seen, in pixels from the artboard's corner */
  readonly seen: Rect;
  /** Over most of the page, such as snow, or hidden: it belongs to nothing, whatever it overlaps. */
  readonly strewn: boolean;
  /** Its layer is larger than what is seen of it. */
  readonly painted?: boolean;
}

const strewnShare = 0.6;

function pieceOf(
  artboard: Artboard,
  set: ClippingSet,
  seen = rotatedBounds(layerRectPx({ ...artboard, x: 0, y: 0 }, set[0])),
): Piece {
  const isStrewn = seen.w * seen.h > strewnShare * artboard.width * artboard.height;
  return { set, seen, strewn: isStrewn || Boolean(set[0].hidden) };
}

interface Span {
  readonly start: number;
  readonly size: number;
}

/** Where the pieces come to lie along one axis, in percent of the new page */
function placedAlong(
  pieces: readonly Piece[],
  axis: "x" | "y",
  before: number,
  after: number,
  factor: number,
): Map<Piece, Span> {
  const side = axis === "x" ? "w" : "h";
  const shrink = (before * factor) / after;
  const spans = new Map<Piece, Span>();
  const free: Piece[] = [];
  for (const piece of pieces) {
    const [layer] = piece.set;
    const [start, size] = [layer[axis], layer[side]];
    const isBand = !piece.painted && !layer.qr && !layer.rotation && start <= 0.5 && start + size >= 99.5;
    // Words as large as their box would no longer reach its ends.
    const isFitted = layer.textSizing === "auto" || layer.textFit;
    const isWideText = axis === "x" && layer.kind === "text" && size >= 70 && !isFitted;
    // A band that reaches both edges of the page still does, and hangs over them as far as its scale says.
    if (isBand)
      spans.set(piece, { start: start * shrink, size: 100 + (start + size - 100 - start) * shrink });
    else if (isWideText) spans.set(piece, { start: anchoredStart(start, size, size, shrink), size });
    else free.push(piece);
  }
  const standing = standsWith(
    free.filter(({ strewn }) => !strewn),
    ({ seen }) => seen,
    ({ set: [{ kind }] }) => kind === "shape" || kind === "vector",
  );
  for (const cluster of [...standing, ...free.flatMap((piece) => (piece.strewn ? [[piece]] : []))]) {
    const whole = unionBounds(bodyOf(cluster.map((piece) => piece.seen)))!;
    const [from, length] = [(100 * whole[axis]) / before, (100 * whole[side]) / before];
    const to = anchoredStart(from, length, length * shrink, shrink, cluster[0]!.strewn ? 10 : 5);
    for (const piece of cluster) {
      const [layer] = piece.set;
      const size = layer[side] * shrink;
      spans.set(piece, { start: to + (layer[axis] - from) * shrink, size });
    }
  }
  return spans;
}

/** All in percent of the page's side; `shrink` turns old percents into new ones of the same scaled length. */
function anchoredStart(start: number, size: number, newSize: number, shrink: number, near = 5): number {
  const end = start + size;
  if (Math.abs(start + end - 100) < 0.5) return 50 - newSize / 2;
  // What is `near` both edges, such as confetti, belongs to neither, and keeps what is in the page's middle there.
  if (start <= near && end >= 100 - near) return 50 + (start + size / 2 - 50) * shrink - newSize / 2;
  if (start <= 10) return start * shrink;
  if (end >= 90) return 100 - (100 - end) * shrink - newSize;
  return start + size / 2 - newSize / 2;
}

/** Keeps its place in the group or frame, scaled with it. */
function carriedWithin(layer: Rect, group: Rect, box: Rect): Rect {
  const scaleX = box.w / Math.max(0.000001, group.w);
  const scaleY = box.h / Math.max(0.000001, group.h);
  return {
    x: box.x + (layer.x - group.x) * scaleX,
    y: box.y + (layer.y - group.y) * scaleY,
    w: layer.w * scaleX,
    h: layer.h * scaleY,
  };
}
