import { type Art, forgetPaintings } from "./art.ts";
import { scaleOf } from "./pack.ts";
import { packs } from "./packs/index.ts";
import { sheet } from "./pens/sheet.ts";

/** What of an art's own box holds paint, in units */
export type Frame = readonly [x: number, y: number, width: number, height: number];

const pieces = new Map(packs.flatMap((pack) => pack.pieces).map((piece) => [piece.id, piece.art]));

const artOf = (id: string): Art => {
  const art = pieces.get(id);
  if (!art) throw new Error(`The library has no piece "${id}".`);
  return art;
};

/** Looks at a piece at a small size: what it fills of its box, and a mark that changes when the picture does. */
export function lookAt(id: string): { readonly frame: Frame; readonly mark: string } {
  const art = artOf(id);
  const scale = art.fills ? 0.35 : 0.6;
  const canvas = art.paint(scale);
  forgetPaintings();
  const { width, height } = canvas;
  const { data } = canvas.getContext("2d")!.getImageData(0, 0, width, height);
  let [left, top, right, bottom] = [width, height, 0, 0];
  let hash = 2_166_136_261;
  for (let place = 0; place < data.length; place += 4) {
    const alpha = data[place + 3]!;
    // The lowest bits may differ from run to run.
    const colour =
      alpha > 24 ? (data[place]! >> 3) + (data[place + 1]! >> 3) * 32 + (data[place + 2]! >> 3) * 1024 : 7;
    hash = Math.imul(hash ^ colour, 16_777_619);
    if (alpha <= 24) continue;
    const [x, y] = [(place / 4) % width, Math.floor(place / 4 / width)];
    left = Math.min(left, x);
    right = Math.max(right, x);
    top = Math.min(top, y);
    bottom = Math.max(bottom, y);
  }
  const within = (value: number, most: number): number => Math.min(most, Math.max(0, value));
  const x = within(Math.floor(left / scale) - 2, art.width);
  const y = within(Math.floor(top / scale) - 2, art.height);
  return {
    frame: [
      x,
      y,
      within(Math.ceil((right + 1) / scale) + 2, art.width) - x,
      within(Math.ceil((bottom + 1) / scale) + 2, art.height) - y,
    ],
    mark: (hash >>> 0).toString(36),
  };
}

/** Paints a piece; `times` as large as the copy that comes with the studio. */
export async function paintPiece(id: string, frame: Frame, times = 1): Promise<OffscreenCanvas> {
  const art = artOf(id);
  const [x, y, width, height] = frame;
  const scale = scaleOf(art, Math.max(width, height));
  const whole = art.paint(scale * times);
  forgetPaintings();
  const [cut, context] = sheet(Math.round(width * scale) * times, Math.round(height * scale) * times);
  context.drawImage(whole, -x * scale * times, -y * scale * times);
  return inSteps(cut);
}

/**
 * Transparency in 16 steps looks the same on any cover and is most of what a transparent picture weighs, since it
 * is stored without loss.
 */
function inSteps(canvas: OffscreenCanvas): OffscreenCanvas {
  const context = canvas.getContext("2d")!;
  const image = context.getImageData(0, 0, canvas.width, canvas.height);
  for (let place = 3; place < image.data.length; place += 4)
    image.data[place] = Math.round(image.data[place]! / 17) * 17;
  context.putImageData(image, 0, 0);
  return canvas;
}

/** The same picture, small enough for a tile: halved until it nearly fits, which keeps thin lines. */
export function thumbnailOf(canvas: OffscreenCanvas, side = 200): OffscreenCanvas {
  let from = canvas;
  for (;;) {
    const share = Math.max(0.5, side / Math.max(from.width, from.height));
    if (share >= 1) return inSteps(from);
    const [to, context] = sheet(from.width * share, from.height * share);
    context.imageSmoothingQuality = "high";
    context.drawImage(from, 0, 0, to.width, to.height);
    from = to;
  }
}
