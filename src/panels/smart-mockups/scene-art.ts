import { useEffect, useState } from "react";
import { relativeLuminance, rgbToHex } from "../../base/colour.ts";
import { errorText } from "../../base/error-text.ts";
import type { Artboard, Design, PictureRef } from "../../design/records/index.ts";
import { smartPart } from "../../design/smart-part.ts";
import { notify } from "../../kit/index.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { context2D, createCanvas, cutOut, pictureSize } from "../../render/canvas.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { loadMockupFonts } from "../../render/mockups/cover-mockups.ts";
import type { SceneArt } from "../../render/mockups/smart/scene-pictures.ts";
import { pictures } from "../../store/pictures.ts";

/** Pixels that previews need on the longer side of the artwork */
const longestSide = 900;

/** A picture that the user has brought in place of an artboard */
export interface Artwork {
  readonly src: PictureRef;
  readonly name: string;
  readonly size: { readonly w: number; readonly h: number };
}

export async function takeArtwork(file: File): Promise<Artwork> {
  try {
    const src = await pictures.add(file);
    const size = pictureSize(await pictures.decode(src));
    if (!size.w || !size.h) throw new Error("It has no size.");
    return { src, name: file.name, size };
  } catch {
    throw new Error(`“${file.name}” couldn't be opened as a picture.`);
  }
}

async function artOfBoard(design: Design, board: Artboard, images: ImageCache): Promise<SceneArt> {
  const front = smartPart(board, "front");
  const scale = Math.min(1, longestSide / Math.max(front.w, front.h));
  const whole = await renderArtboard(design, board, images, { scale, pageNumbers: false });
  const panel = (part: "front" | "spine") => {
    const { x, y, w, h } = smartPart(board, part);
    return cutOut(whole, { x: x * scale, y: y * scale, w: Math.max(1, w * scale), h: h * scale });
  };
  return { front: panel("front"), spine: panel("spine"), needsLight: needsLight(whole) };
}

const samples = 32;

/** Whether dark art lies on no ground of its own, round corners aside: on dark glass it would be lost. */
function needsLight(art: HTMLCanvasElement): boolean {
  const canvas = new OffscreenCanvas(samples, samples);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  context.drawImage(art, 0, 0, samples, samples);
  const { data } = context.getImageData(0, 0, samples, samples);
  let [painted, light] = [0, 0];
  for (let at = 0; at < data.length; at += 4) {
    if (data[at + 3]! < 128) continue;
    painted += 1;
    light += relativeLuminance(rgbToHex(data[at]!, data[at + 1]!, data[at + 2]!));
  }
  return painted < 0.95 * samples ** 2 && light < 0.5 * painted;
}

async function artOfPicture({ src }: Artwork): Promise<SceneArt> {
  const picture = await pictures.decode(src);
  const { w, h } = pictureSize(picture);
  const scale = Math.min(1, longestSide / Math.max(w, h));
  const front = createCanvas(w * scale, h * scale);
  const context = context2D(front);
  context.imageSmoothingQuality = "high";
  context.drawImage(picture, 0, 0, front.width, front.height);
  const edge = { x: 0, y: 0, w: Math.max(1, 0.03 * front.width), h: front.height };
  return { front, spine: cutOut(front, edge), photo: true, needsLight: needsLight(front) };
}

/** What goes into the scenes: undefined until the first is drawn, null when that fails. The newest choice wins. */
export function useSceneArt(
  design: Design,
  board: Artboard,
  picture: Artwork | null,
  images: ImageCache,
): SceneArt | null | undefined {
  const [art, setArt] = useState<SceneArt | null>();
  useEffect(() => {
    let newest = true;
    const drawing = picture ? artOfPicture(picture) : artOfBoard(design, board, images);
    Promise.all([drawing, loadMockupFonts()]).then(
      ([made]) => newest && setArt(made),
      (error) => {
        if (!newest) return;
        setArt((last) => last ?? null);
        notify(errorText(error, "What goes into the mockup couldn't be drawn."));
      },
    );
    return () => {
      newest = false;
    };
  }, [design, board, picture, images]);
  return art;
}
