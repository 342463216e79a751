type Context = OffscreenCanvasRenderingContext2D;

/** A soft spot of light, drawn once and then shown at any size */
export interface SoftPicture {
  readonly canvas: OffscreenCanvas;
  /** Half its side, in sizes of what it was made for */
  readonly reach: number;
}

/** Pixels of a size: enough for what has no edges */
const fine = 24;
const mostPictures = 32;

/** The longest unused first */
const pictures = new Map<string, SoftPicture>();

/** A Gaussian has faded at so many times its spread. */
const end = 2.8;

/**
 * The glow of a shape, as its shadow would look: made for each particle, shadows take a hundred times as long. `paint`
 * draws the shape at the size that it is handed; `blur`, and how far the shape goes from its middle, count in sizes.
 */
export const glowOf = (
  shape: string,
  color: string,
  blur: number,
  reach: number,
  paint: (context: Context, size: number) => void,
): SoftPicture =>
  kept(`${shape} ${blur.toFixed(3)} ${color}`, reach + (end * blur) / 2, (context, side) => {
    const away = 4 * side;
    context.shadowColor = color;
    context.shadowBlur = blur * fine;
    context.shadowOffsetX = away;
    context.translate(-away, 0);
    paint(context, fine);
  });

/** A disc of radius 1 that fades towards its rim */
export const softDisc = (color: string): SoftPicture =>
  kept(`disc ${color}`, 1, (context) => {
    context.fillStyle = color;
    context.fillRect(-fine, -fine, 2 * fine, 2 * fine);
    context.globalCompositeOperation = "destination-in";
    const fade = context.createRadialGradient(0, 0, 0, 0, 0, fine);
    fade.addColorStop(0, "#000");
    fade.addColorStop(1, "#0000");
    context.fillStyle = fade;
    context.fillRect(-fine, -fine, 2 * fine, 2 * fine);
  });

function kept(key: string, reach: number, paint: (context: Context, side: number) => void): SoftPicture {
  let picture = pictures.get(key);
  pictures.delete(key);
  if (!picture) {
    const side = 2 * Math.ceil(reach * fine);
    const canvas = new OffscreenCanvas(side, side);
    const context = canvas.getContext("2d", { willReadFrequently: true })!;
    context.translate(side / 2, side / 2);
    paint(context, side);
    picture = { canvas, reach: side / 2 / fine };
  }
  pictures.set(key, picture);
  if (pictures.size > mostPictures) pictures.delete(pictures.keys().next().value!);
  return picture;
}

export function showSoft(context: Context, { canvas, reach }: SoftPicture, size: number): void {
  const side = 2 * reach * size;
  context.drawImage(canvas, -side / 2, -side / 2, side, side);
}
