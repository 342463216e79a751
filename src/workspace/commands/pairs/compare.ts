import { withClipped } from "../../../design/clipping-sets.ts";
import { carriedBox } from "../../../design/geometry.ts";
import { withDescendants } from "../../../design/operations/find.ts";
import { layersBounds } from "../../../design/operations/transform.ts";
import type { Artboard, Design } from "../../../design/records/index.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import type { ImageCache } from "../../../render/image-cache.ts";

/** Device pixels for one of the first page */
const scale = 2;
/** Side of the cells whose mean colours are compared: an edge may shift by a fraction of a pixel. */
const cell = 6;

export function pagePicture(
  design: Design,
  board: Artboard,
  images: ImageCache,
  by = 1,
): Promise<HTMLCanvasElement> {
  return renderArtboard(design, board, images, { scale: scale * by, spill: false });
}

/** Artboard pixels around the layers for what they paint beyond their boxes */
const room = 24;

/**
 * The layers alone with what is clipped to them, wherever they lie and without the frame that they are clipped to
 * themselves, in the middle of a sheet
 */
export async function lookOf(
  design: Design,
  board: Artboard,
  ids: readonly string[],
  images: ImageCache,
): Promise<HTMLCanvasElement> {
  const only = withDescendants(board.layers, withClipped(board.layers, ids));
  const { x, y, w, h } = layersBounds(board, ids)!;
  const page = {
    ...{ x: Math.floor(x) - room, y: Math.floor(y) - room },
    ...{ width: Math.ceil(w) + 2 * room, height: Math.ceil(h) + 2 * room },
  };
  const layers = board.layers
    .filter(({ id }) => only.has(id))
    .map((layer) => ({
      ...layer,
      ...carriedBox(layer, board, page),
      ...(ids.includes(layer.id) && { clip: false, parent: null }),
    }));
  const canvas = await renderArtboard(design, { ...board, ...page, layers }, images, {
    scale,
    only,
    transparent: true,
  });
  return centred(canvas);
}

const sheet = 400;

/** By its mean place, which doesn't depend on where its edges fall between the pixels */
function centred(canvas: HTMLCanvasElement): HTMLCanvasElement {
  const { width, height } = canvas;
  const { data } = context2D(canvas).getImageData(0, 0, width, height);
  let [all, across, down] = [0, 0, 0];
  for (let place = 0; place < width * height; place++) {
    const alpha = data[4 * place + 3]!;
    if (!alpha) continue;
    all += alpha;
    across += alpha * ((place % width) + 0.5);
    down += alpha * (Math.floor(place / width) + 0.5);
  }
  const placed = createCanvas(sheet, sheet);
  if (all) context2D(placed).drawImage(canvas, sheet / 2 - across / all, sheet / 2 - down / all);
  return placed;
}

/** A sheet turned, mirrored or scaled about its middle */
export function transformed(canvas: HTMLCanvasElement, { a, b, c, d }: DOMMatrix): HTMLCanvasElement {
  const { width, height } = canvas;
  const result = createCanvas(width, height);
  const context = context2D(result);
  context.imageSmoothingQuality = "high";
  context.translate(width / 2, height / 2);
  context.transform(a, b, c, d, 0, 0);
  context.drawImage(canvas, -width / 2, -height / 2);
  return result;
}

/** How far the most different cells are apart, 0 to 255 */
export function difference(one: HTMLCanvasElement, other: HTMLCanvasElement): number {
  const [a, b] = [one, other].map(cells) as [Float32Array, Float32Array];
  return a.reduce((most, value, place) => Math.max(most, Math.abs(value - b[place]!)), 0);
}

function cells(canvas: HTMLCanvasElement): Float32Array {
  const { width, height } = canvas;
  const [columns, rows] = [Math.floor(width / cell), Math.floor(height / cell)];
  const { data } = context2D(canvas).getImageData(0, 0, width, height);
  const sums = new Float32Array(columns * rows * 4);
  for (let y = 0; y < rows * cell; y++)
    for (let x = 0; x < columns * cell; x++) {
      const from = (y * width + x) * 4;
      const to = (Math.floor(y / cell) * columns + Math.floor(x / cell)) * 4;
      const alpha = data[from + 3]! / 255;
      for (let channel = 0; channel < 3; channel++)
        sums[to + channel]! += (data[from + channel]! * alpha) / cell ** 2;
      sums[to + 3]! += data[from + 3]! / cell ** 2;
    }
  return sums;
}
