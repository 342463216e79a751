import type { PictureRef } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import { pictures } from "../../store/pictures.ts";

const largestTip = 256;
/** Pixels of a file that is made smaller here: decoded they take four bytes each. */
const mostPixels = 64_000_000;

/** A picture for a brush's tip or grain, taken into the picture store no larger than needed. */
export async function loadBrushTipImage(file: Blob, largestSide = largestTip): Promise<PictureRef> {
  return pictures.addCanvas((await smallPicture(file, largestSide)).canvas);
}

/** In these brushes the light parts of the shape carry the paint. */
export async function procreateShapeTip(file: Blob): Promise<PictureRef> {
  const context = await smallPicture(file, largestTip);
  const { width, height } = context.canvas;
  const pixels = context.getImageData(0, 0, width, height);
  const { data } = pixels;
  for (let at = 0; at < data.length; at += 4) {
    const light = 0.2126 * data[at] + 0.7152 * data[at + 1] + 0.0722 * data[at + 2];
    data[at + 3] = (light * data[at + 3]) / 255;
    data[at] = data[at + 1] = data[at + 2] = 255;
  }
  context.putImageData(pixels, 0, 0);
  return pictures.addCanvas(context.canvas);
}

async function smallPicture(file: Blob, largestSide: number): Promise<CanvasRenderingContext2D> {
  const stated = await statedSize(file);
  if (stated.width * stated.height > mostPixels)
    throw new Error("That picture is too large for a brush. Make it smaller first.");
  const picture = await createImageBitmap(file).catch(couldNotOpen);
  const scale = Math.min(1, largestSide / Math.max(picture.width, picture.height));
  const context = context2D(createCanvas(picture.width * scale, picture.height * scale));
  const { width, height } = context.canvas;
  context.imageSmoothingQuality = "high";
  context.drawImage(picture, 0, 0, width, height);
  picture.close();
  return context;
}

/** An element reads the size from the file's head and decodes nothing until it is drawn. */
async function statedSize(file: Blob): Promise<{ readonly width: number; readonly height: number }> {
  const address = URL.createObjectURL(file);
  const image = new Image();
  try {
    await new Promise((resolve, reject) => {
      image.onload = resolve;
      image.onerror = reject;
      image.src = address;
    }).catch(couldNotOpen);
    return { width: image.naturalWidth, height: image.naturalHeight };
  } finally {
    URL.revokeObjectURL(address);
  }
}

function couldNotOpen(): never {
  throw new Error("That picture couldn't be opened.");
}
