import { relativeLuminance, rgbToHex } from "../../base/colour.ts";
import { radians } from "../../base/maths.ts";
import type { Editor } from "../../canvas/editor/editor.ts";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { rotatedBounds, turnedRect } from "../../design/geometry.ts";
import { layersInPaintOrder } from "../../design/layer-tree.ts";
import { placedCodeBox } from "../../design/qr/code-layers.ts";
import type { Artboard, Design, Layer, LayerRect } from "../../design/records/index.ts";
import { coverWrapLayout } from "../../design/sizes/print-geometry.ts";
import { onPaper, renderArtboard } from "../../render/artboard/render-artboard.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import type { ImageCache } from "../../render/image-cache.ts";

/** How much of the page's shorter side a new code takes */
const share = 0.42;

/** Where a code stands or will stand */
export interface CodePlace {
  readonly doc: Design;
  readonly board: Artboard;
  /** The placed code that is edited */
  readonly group: Layer | null;
  /** Board pixels */
  readonly box: LayerRect;
}

export function codePlace(editor: Editor, layerID: unknown): CodePlace {
  const { doc } = editor.history;
  const board = activeBoard(editor.state.get());
  const group = board.layers.find(({ id, qr }) => id === layerID && qr) ?? null;
  if (group) return { doc, board, group, box: placedCodeBox(board, group) };
  const { x, y, size } = newCode(board);
  return { doc, board, group, box: turnedRect({ x: board.x + x, y: board.y + y, w: size, h: size }) };
}

/** In the middle of a page; on a cover's sheet on its back, above the box into which printers put theirs. */
function newCode({ width, height, print }: Artboard): { x: number; y: number; size: number } {
  if (print?.kind === "cover-wrap") {
    const { safe, barcode } = coverWrapLayout(print);
    const size = barcode.h;
    return { x: barcode.x + barcode.w - size, y: barcode.y - safe - size, size };
  }
  const size = Math.round(Math.min(width, height) * share);
  return { x: (width - size) / 2, y: (height - size) / 2, size };
}

/** Millimetres that a square of the code measures in print, when the page is made for print */
export function printedSquare({ board: { print }, box }: CodePlace, squares: number): number | undefined {
  return print && print.kind !== "ebook" && print.dpi > 0 ? (box.w / squares / print.dpi) * 25.4 : undefined;
}

/** The preview shows the code with a strip of the page around it: pixels of both. */
export const previewSide = 720;
export const codeSide = 640;

/** What of the page lies beneath the code, upright as the code is in the preview. */
export async function groundBeneath(
  { doc, board, group, box }: CodePlace,
  images: ImageCache,
): Promise<HTMLCanvasElement> {
  const order = layersInPaintOrder(board.layers);
  const layers = group ? order.slice(0, order.indexOf(group)) : board.layers;
  const side = (box.w * previewSide) / codeSide;
  const [cx, cy] = [box.cx - board.x, box.cy - board.y];
  const seen = rotatedBounds(
    turnedRect({ x: cx - side / 2, y: cy - side / 2, w: side, h: side }, box.rotation),
  );
  const scale = Math.min(2, previewSide / side);
  const part = {
    x: Math.floor(seen.x * scale),
    y: Math.floor(seen.y * scale),
    w: Math.ceil(seen.w * scale) + 1,
    h: Math.ceil(seen.h * scale) + 1,
  };
  const options = { scale, part, background: "#ffffff", ...onPaper(board) };
  const drawn = await renderArtboard(doc, { ...board, layers }, images, options);
  const canvas = createCanvas(previewSide, previewSide);
  const context = context2D(canvas);
  context.imageSmoothingQuality = "high";
  context.translate(previewSide / 2, previewSide / 2);
  context.rotate(-radians(box.rotation));
  const zoom = previewSide / (side * scale);
  context.scale(zoom, zoom);
  context.drawImage(drawn, part.x - cx * scale, part.y - cy * scale);
  return canvas;
}

const samples = 24;

/** Colours that stand for all beneath the code, from the darkest to the lightest; single specks don't count. */
export function coloursOf(ground: HTMLCanvasElement): string[] {
  const canvas = new OffscreenCanvas(samples, samples);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  const edge = (previewSide - codeSide) / 2;
  context.imageSmoothingQuality = "high";
  context.drawImage(ground, edge, edge, codeSide, codeSide, 0, 0, samples, samples);
  const { data } = context.getImageData(0, 0, samples, samples);
  const colours = Array.from({ length: samples ** 2 }, (_, place) =>
    rgbToHex(data[4 * place], data[4 * place + 1], data[4 * place + 2]),
  );
  const sorted = colours.toSorted((a, b) => relativeLuminance(a) - relativeLuminance(b));
  return Array.from({ length: 10 }, (_, step) => sorted[Math.floor((0.05 + 0.1 * step) * sorted.length)]);
}
