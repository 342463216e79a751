import type { Editor } from "../../../canvas/editor/editor.ts";
import { layerRectPx, pointInRect, rotatedBounds } from "../../../design/geometry.ts";
import { createPaintLayer } from "../../../design/layer-factory.ts";
import { childLayers } from "../../../design/layer-tree.ts";
import { withDescendants } from "../../../design/operations/find.ts";
import { insertLayers, updateLayers } from "../../../design/operations/layers.ts";
import type { Artboard, Design, Layer, Point } from "../../../design/records/index.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import type { ImageCache } from "../../../render/image-cache.ts";
import { prepareLayerPixels } from "../../../render/paint/layer-painting.ts";
import type { Workspace } from "../../workspace.ts";
import { type Change, changeLater } from "../late.ts";
import { type DrawPixels, drawOnLayer, layerPictureReady, showChange } from "../pixels/draw-on-layer.ts";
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
  const single = selected.boardID === board.id && selected.layers.length === 1 ? selected.layers[0] : null;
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
      const find = (mostPixels: number) => {
        const scale = Math.min(1, Math.sqrt(mostPixels / (page.width * page.height)));
        return findArea(editor, design, page, { point, colour, only, scale });
      };
      const target = into
        ? await ontoLayer(editor, design, page, into)
        : await ontoNewLayer(editor, design, page, single, point);
      // What is found at first glance is on the screen until the exact area is known.
      const coarse = page.width * page.height > 2 * glancePixels ? await find(glancePixels) : null;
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
      const draw = drawFilled(area, colour, !layer.lockAlpha);
      await prepareLayerPixels(board, layer, design, images, area.box);
      return (newest) => ({ doc: drawOnLayer(newest, board.id, layer.id, images, draw, area.box) });
    },
  };
}

/** The fill as a layer of its own, above the selected one or under its lines */
async function ontoNewLayer(
  { images, state }: Editor,
  design: Design,
  board: Artboard,
  selected: Layer | null,
  point: Point,
): Promise<Target> {
  const anchor = selected && isOver(board, selected, point) ? selected : null;
  const under =
    anchor && state.get().options.bucketUnder && (await isClear(design, board, anchor, images, point));
  const siblings = childLayers(board.layers, anchor?.parent);
  const lower = anchor && siblings[siblings.findIndex(({ id }) => id === anchor.id) - 1];
  const placed = (doc: Design, layer: Layer) => {
    if (!anchor || !under) return placedAbove(doc, board.id, layer, anchor ?? undefined);
    if (lower) return placedAbove(doc, board.id, layer, lower);
    const inserted = insertLayers(doc, board.id, [layer], anchor.parent);
    return updateLayers(inserted, board.id, [layer.id], { z: anchor.z - 0.01 });
  };
  const { layer, assets } = createPaintLayer(design, "Paint fill");
  return {
    layer,
    design: placed({ ...design, assets }, layer),
    async fill({ filled, box }, colour) {
      const asset = paintedAsset(canvasOf(filled, colour), "Paint fill", [], "fill");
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

function drawRects(context: CanvasRenderingContext2D, { rects }: FilledArea, colour: string): void {
  context.fillStyle = colour;
  for (let rect = 0; rect < rects.length; rect += 5) {
    context.globalAlpha = rects[rect + 4] / 255;
    context.fillRect(rects[rect], rects[rect + 1], rects[rect + 2], rects[rect + 3]);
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
  return context2D(canvas).getImageData(column, row, 1, 1).data[3] < 128;
}
