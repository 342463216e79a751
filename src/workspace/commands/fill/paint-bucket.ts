import { shortPauses } from "../../../base/idle.ts";
import { clamp } from "../../../base/maths.ts";
import type { Editor } from "../../../canvas/editor/editor.ts";
import { layerRectPx, pointInRect, rotatedBounds } from "../../../design/geometry.ts";
import { createPaintLayer, isBlankPaintLayer } from "../../../design/layer-factory.ts";
import { childLayers, isEffectivelyHidden, layersInPaintOrder } from "../../../design/layer-tree.ts";
import { findArtboard, withDescendants } from "../../../design/operations/find.ts";
import { insertLayers, updateLayers } from "../../../design/operations/layers.ts";
import type { Artboard, Design, Layer, Point, Rect } from "../../../design/records/index.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import type { ImageCache } from "../../../render/image-cache.ts";
import type { Workspace } from "../../workspace.ts";
import { type Change, changeLater } from "../late.ts";
import { type DrawPixels, layerPictureReady, prepareDrawing, showChange } from "../pixels/draw-on-layer.ts";
import { refusesPixels } from "../pixels/pixel-commands.ts";
import { paintedAsset, pixelLayer, placedAbove, withAsset } from "../pixels/pixel-layer.ts";
import { selectionOf } from "../selection.ts";
import { type Area, findArea } from "./find-area.ts";
import type { FilledArea } from "./flood.ts";
import { noFillColour } from "./live-paint.ts";

/** Most pixels of the picture that the fill looks at */
const mostPixels = 16_000_000;
/** The same for what the screen shows until the fill is done */
const glancePixels = 500_000;

const lastFills = new WeakMap<Editor, Promise<void>>();

/**
 * Fills the area of one colour around the point, in pixels from the artboard's corner. Clicks that follow quickly wait
 * for each other: the next fill goes onto the layer that the last one has made.
 */
export function paintBucket(
  workspace: Workspace,
  { id }: Artboard,
  point: Point,
  colour: string,
): Promise<void> {
  const { editor } = workspace;
  const next = () => fillArea(workspace, id, point, colour);
  // One that failed holds up none that follow.
  const fill = (lastFills.get(editor) ?? Promise.resolve()).then(next, next);
  lastFills.set(editor, fill);
  return fill;
}

async function fillArea(workspace: Workspace, boardID: string, point: Point, colour: string): Promise<void> {
  const { editor } = workspace;
  const board = findArtboard(editor.history.doc, boardID);
  if (!board) return;
  if (colour === "none") return editor.notify(noFillColour);
  const { options } = editor.state.get();
  const selected = selectionOf(editor);
  const single = selected.boardID === board.id && selected.layers.length === 1 ? selected.layers[0] : null;
  const only =
    options.bucketSample === "layer" && single && !single.paint
      ? withDescendants(board.layers, [single.id])
      : undefined;
  await changeLater(workspace, {
    boardID: board.id,
    ids: single ? [single.id] : [],
    failure: "That area couldn't be filled.",
    make: async (design, page) => {
      const find = (mostPixels: number) => {
        const scale = Math.min(1, Math.sqrt(mostPixels / (page.width * page.height)));
        return findArea(editor, design, page, { point, colour, only, scale });
      };
      const pause = shortPauses();
      const place = await placeFor(editor, design, page, single, point);
      if (place.into && refusesPixels(editor, place.into)) return null;
      const target = place.into
        ? await ontoLayer(editor, design, page, place.into)
        : ontoNewLayer(design, page, place);
      await pause(true);
      // What is found at first glance is on the screen until the exact area is known.
      const coarse = page.width * page.height > 2 * glancePixels ? await find(glancePixels) : null;
      await pause(true);
      const hide =
        coarse &&
        (await showChange(editor, target.design, {
          boardID: page.id,
          layerID: target.layer.id,
          draw: drawFilled(coarse, colour, !target.layer.lockAlpha),
          area: coarse.box,
        }));
      try {
        const area = await find(mostPixels);
        if (!area) editor.notify("Nothing to fill there.");
        return area && (await target.fill(area, colour));
      } finally {
        hide?.();
      }
    },
  });
}

interface Target {
  readonly layer: Layer;
  /** The design with that layer */
  readonly design: Design;
  fill(area: Area, colour: string): Promise<Change>;
}

async function ontoLayer(editor: Editor, design: Design, board: Artboard, layer: Layer): Promise<Target> {
  const { images } = editor;
  await layerPictureReady(layer, design, images);
  return {
    layer,
    design,
    async fill(area, colour) {
      const { filled, box } = area;
      // Where the picture is finer than what was looked at, the area is drawn larger.
      const canvas = filled.width < box.w ? await canvasInSteps(filled, colour) : undefined;
      const draw = drawFilled(area, colour, !layer.lockAlpha, canvas);
      const drawing = { boardID: board.id, layerID: layer.id, draw, area: area.box };
      const ready = await prepareDrawing(design, images, drawing);
      return (newest) => ({ doc: ready(newest), ids: [layer.id] });
    },
  };
}

interface Place {
  /** The pixel layer that takes the colour; else it gets one of its own */
  readonly into?: Layer | undefined;
  readonly above?: Layer | undefined;
  readonly beneath?: Layer | undefined;
}

/** The colour belongs under the lines of the selected layer, else directly above what was clicked. */
async function placeFor(
  { images, state }: Editor,
  design: Design,
  board: Artboard,
  selected: Layer | null,
  point: Point,
): Promise<Place> {
  const { options } = state.get();
  const isPaint = !!selected?.paint;
  if (isPaint && (!options.bucketUnder || isFill(selected) || isBlankPaintLayer(selected, design)))
    return { into: selected };
  if (selected && (isPaint || isOver(board, selected, point))) {
    const clear = await isClear(design, board, selected, images, point);
    if (clear && options.bucketUnder) {
      const siblings = childLayers(board.layers, selected.parent);
      const lower = siblings[siblings.findIndex(({ id }) => id === selected.id) - 1];
      // One layer of colour under the lines takes all fills.
      const takes = lower && isFill(lower) && !lower.hidden && !lower.locked && !lower.lockPixels;
      return takes ? { into: lower } : { beneath: selected };
    }
    if (isPaint) return { into: selected };
    if (clear || options.bucketSample === "layer") return { above: selected };
  }
  const clicked = await layerSeenAt(design, board, images, point);
  return clicked ? { above: clicked } : { beneath: childLayers(board.layers, null)[0] };
}

const isFill = ({ assetID }: Layer): boolean => assetID?.startsWith("fill:") ?? false;

/** The topmost layer that is painted at the point */
async function layerSeenAt(
  design: Design,
  board: Artboard,
  images: ImageCache,
  point: Point,
): Promise<Layer | undefined> {
  const { layers } = board;
  for (const layer of layersInPaintOrder(layers).reverse()) {
    if (layer.kind === "group" || layer.kind === "adjust" || isEffectivelyHidden(layers, layer)) continue;
    if (isOver(board, layer, point) && !(await isClear(design, board, layer, images, point))) return layer;
  }
  return undefined;
}

function ontoNewLayer(design: Design, board: Artboard, { above, beneath }: Place): Target {
  const placed = (doc: Design, layer: Layer) => {
    if (!beneath) return placedAbove(doc, board.id, layer, above);
    const siblings = childLayers(board.layers, beneath.parent);
    const lower = siblings[siblings.findIndex(({ id }) => id === beneath.id) - 1];
    if (lower) return placedAbove(doc, board.id, layer, lower);
    const inserted = insertLayers(doc, board.id, [layer], beneath.parent);
    return updateLayers(inserted, board.id, [layer.id], { z: beneath.z - 0.01 });
  };
  const { layer, assets } = createPaintLayer(design, "Paint fill");
  return {
    layer,
    design: placed({ ...design, assets }, layer),
    async fill({ filled, box }, colour) {
      const asset = paintedAsset(await canvasInSteps(filled, colour), "Paint fill", [], "fill");
      const layer = pixelLayer(asset, box, board, { name: "Paint fill" });
      return (newest) => ({ doc: placed(withAsset(newest, asset), layer), ids: [layer.id] });
    },
  };
}

function canvasOf(area: FilledArea, colour: string): HTMLCanvasElement {
  const { width, height, data } = area;
  const canvas = createCanvas(width, height);
  const context = context2D(canvas);
  if (data) context.putImageData(new ImageData(data as Uint8ClampedArray<ArrayBuffer>, width, height), 0, 0);
  else drawRects(context, area, colour);
  return canvas;
}

/** Rectangles after which the page may answer */
const step = 2000;

/** The same for a large area that nobody sees yet */
async function canvasInSteps(area: FilledArea, colour: string): Promise<HTMLCanvasElement> {
  const { width, height, rects, data } = area;
  if (data) return canvasOf(area, colour);
  const pause = shortPauses();
  await pause(true);
  const context = context2D(createCanvas(width, height));
  for (let start = 0; start < rects.length; start += 5 * step) {
    await pause();
    drawRects(context, { ...area, rects: rects.subarray(start, start + 5 * step) }, colour);
    // Browsers put drawing off until somebody looks.
    context.getImageData(0, 0, 1, 1);
  }
  context.globalAlpha = 1;
  return context.canvas;
}

/** `part`: beyond it nothing will be seen. */
function drawRects(
  context: CanvasRenderingContext2D,
  { rects }: FilledArea,
  colour: string,
  part: Rect = { x: 0, y: 0, w: Number.POSITIVE_INFINITY, h: Number.POSITIVE_INFINITY },
): void {
  const [right, bottom] = [part.x + part.w, part.y + part.h];
  context.fillStyle = colour;
  for (let rect = 0; rect < rects.length; rect += 5) {
    const [x, y, w, h] = [rects[rect], rects[rect + 1], rects[rect + 2], rects[rect + 3]];
    if (x >= right || y >= bottom || x + w <= part.x || y + h <= part.y) continue;
    context.globalAlpha = rects[rect + 4] / 255;
    context.fillRect(x, y, w, h);
  }
}

/** `over`: also where the layer is transparent */
function drawFilled(
  { filled: area, box }: Area,
  colour: string,
  over: boolean,
  canvas?: HTMLCanvasElement,
): DrawPixels {
  return (context, region, matrix) => {
    context.globalCompositeOperation = over ? "source-over" : "source-atop";
    const { a, b, c, d, e, f } = matrix
      .translate(box.x, box.y)
      .scale(box.w / area.width, box.h / area.height);
    context.transform(a, b, c, d, e, f);
    // Rectangles that don't lie on whole pixels would show seams.
    const exact = !area.data && [a - 1, b, c, d - 1, e % 1, f % 1].every((rest) => Math.abs(rest) < 1e-6);
    if (exact) drawRects(context, area, colour, { ...region, x: region.x - e, y: region.y - f });
    else context.drawImage((canvas ??= canvasOf(area, colour)), 0, 0);
  };
}

const isOver = (board: Artboard, layer: Layer, { x, y }: Point): boolean =>
  pointInRect(rotatedBounds(layerRectPx({ ...board, x: 0, y: 0 }, layer)), { x, y });

/** Longest side of the drawing that tells where a layer is transparent */
const sampleSide = 512;

/** Is there nothing of the layer at the point? Then the fill belongs under its lines. */
async function isClear(
  design: Design,
  board: Artboard,
  layer: Layer,
  images: ImageCache,
  { x, y }: Point,
): Promise<boolean> {
  const scale = Math.min(1, sampleSide / Math.max(board.width, board.height));
  const only = withDescendants(board.layers, [layer.id]);
  const canvas = await renderArtboard(design, board, images, { scale, only, transparent: true });
  const column = clamp(Math.floor(x * scale), 0, canvas.width - 1);
  const row = clamp(Math.floor(y * scale), 0, canvas.height - 1);
  return context2D(canvas).getImageData(column, row, 1, 1).data[3] < 128;
}
