import type { Editor } from "../../../canvas/editor/editor.ts";
import { layerRectPx, pointInRect, rotatedBounds } from "../../../design/geometry.ts";
import { withDescendants } from "../../../design/operations/find.ts";
import { insertLayers, updateLayers } from "../../../design/operations/layers.ts";
import type { Artboard, Design, Layer, Point } from "../../../design/records/index.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import type { ImageCache } from "../../../render/image-cache.ts";
import { prepareLayerPixels } from "../../../render/paint/layer-painting.ts";
import type { Workspace } from "../../workspace.ts";
import { type Change, changeLater } from "../late.ts";
import { type DrawPixels, drawOnLayer, layerPictureReady, showAhead } from "../pixels/draw-on-layer.ts";
import { refusesPixels } from "../pixels/pixel-commands.ts";
import { paintedAsset, pixelLayer, withAsset } from "../pixels/pixel-layer.ts";
import { selectionOf } from "../selection.ts";
import { type Area, findArea } from "./find-area.ts";
import type { FilledArea } from "./flood.ts";
import { noFillColour } from "./live-paint.ts";

/** Most pixels of the picture that the fill looks at */
const mostPixels = 16_000_000;
/** The same for what the screen shows until the fill is done */
const glancePixels = 500_000;

/** Fills the area of one colour around the point, in pixels from the artboard's corner. */
export async function paintBucket(
  workspace: Workspace,
  board: Artboard,
  point: Point,
  colour: string,
): Promise<void> {
  const { editor } = workspace;
  if (colour === "none") return editor.notify(noFillColour);
  const { options } = editor.state.get();
  const selected = selectionOf(editor);
  const single = selected.boardID === board.id && selected.layers.length === 1 ? selected.layers[0]! : null;
  const into = single?.paint ? single : null;
  if (into && refusesPixels(editor, into)) return;
  const only =
    options.bucketSample === "layer" && single && !into
      ? withDescendants(board.layers, [single.id])
      : undefined;
  await changeLater(workspace, {
    boardID: board.id,
    ids: single ? [single.id] : [],
    failure: "That area couldn't be filled.",
    make: async (design, page) => {
      const find: Find = (mostPixels) => {
        const scale = Math.min(1, Math.sqrt(mostPixels / (page.width * page.height)));
        return findArea(editor, design, page, { point, colour, only, scale });
      };
      const change = into
        ? await fillLayer(editor, design, page, { layer: into, colour, find })
        : await newFill(editor, design, page, { near: single, point, colour, find });
      if (!change) editor.notify("Nothing to fill there.");
      return change;
    },
  });
}

type Find = (mostPixels: number) => Promise<Area | null>;

/** On the layer's own pixels. What is found at first glance is on the screen until the exact area is known. */
async function fillLayer(
  editor: Editor,
  design: Design,
  board: Artboard,
  { layer, colour, find }: { readonly layer: Layer; readonly colour: string; readonly find: Find },
): Promise<Change | null> {
  const { images } = editor;
  await layerPictureReady(layer, design, images);
  const draw = (area: Area) => drawFilled(area, colour, !layer.lockAlpha);
  const coarse = board.width * board.height > 2 * glancePixels ? await find(glancePixels) : null;
  const hide =
    coarse && (await showAhead(editor, design, { board, layer, draw: draw(coarse), area: coarse.box }));
  try {
    const area = await find(mostPixels);
    if (!area) return null;
    await prepareLayerPixels(board, layer, design, images, area.box);
    return (newest) => ({ doc: drawOnLayer(newest, board.id, layer.id, images, draw(area), area.box) });
  } finally {
    hide?.();
  }
}

interface NewFill {
  /** The selected layer */
  readonly near: Layer | null;
  readonly point: Point;
  readonly colour: string;
  readonly find: Find;
}

/** As a layer of its own, above the selected one or under its lines. */
async function newFill(
  editor: Editor,
  design: Design,
  board: Artboard,
  { near, point, colour, find }: NewFill,
): Promise<Change | null> {
  const area = await find(mostPixels);
  if (!area) return null;
  const anchor = near && isOver(board, near, point) ? near : null;
  const { bucketUnder } = editor.state.get().options;
  const under = anchor && bucketUnder && (await isClear(design, board, anchor, editor.images, point));
  const asset = paintedAsset(canvasOf(area.filled, colour), "Paint fill", "fill");
  const layer = pixelLayer(asset, area.box, board, { name: "Paint fill" });
  return (newest) => {
    const doc = insertLayers(withAsset(newest, asset), board.id, [layer], anchor?.parent ?? null);
    const z = anchor && { z: anchor.z + (under ? -0.01 : 0.01) };
    return { doc: z ? updateLayers(doc, board.id, [layer.id], z) : doc, ids: [layer.id] };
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

function drawRects(context: CanvasRenderingContext2D, { rects }: FilledArea, colour: string): void {
  context.fillStyle = colour;
  for (let rect = 0; rect < rects.length; rect += 5) {
    context.globalAlpha = rects[rect + 4]! / 255;
    context.fillRect(rects[rect]!, rects[rect + 1]!, rects[rect + 2]!, rects[rect + 3]!);
  }
}

/** `over`: also where the layer is transparent */
const drawFilled =
  ({ filled: area, box }: Area, colour: string, over: boolean): DrawPixels =>
  (context, _region, matrix) => {
    context.globalCompositeOperation = over ? "source-over" : "source-atop";
    const { a, b, c, d, e, f } = matrix
      .translate(box.x, box.y)
      .scale(box.w / area.width, box.h / area.height);
    context.transform(a, b, c, d, e, f);
    // Rectangles that don't lie on whole pixels would show seams.
    const exact = !area.data && [a - 1, b, c, d - 1, e % 1, f % 1].every((rest) => Math.abs(rest) < 1e-6);
    if (exact) drawRects(context, area, colour);
    else context.drawImage(canvasOf(area, colour), 0, 0);
  };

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
  if (layer.kind === "group") return false;
  const scale = Math.min(1, sampleSide / Math.max(board.width, board.height));
  const only = new Set([layer.id]);
  const canvas = await renderArtboard(design, board, images, { scale, only, transparent: true });
  const column = Math.min(canvas.width - 1, Math.max(0, Math.floor(x * scale)));
  const row = Math.min(canvas.height - 1, Math.max(0, Math.floor(y * scale)));
  return context2D(canvas).getImageData(column, row, 1, 1).data[3]! < 128;
}
