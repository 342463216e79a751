import type { Artboard, Design } from "../../design/records/index.ts";
import { coverWrapLayout } from "../../design/sizes/print-geometry.ts";
import { onPaper, renderArtboard } from "../../render/artboard/render-artboard.ts";
import { cutOut } from "../../render/canvas.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import type { MockupCover } from "../../render/mockups/scene-parts.ts";

const longestSide = 1600;

/** The artboard as a book's front; a cover wrap gives its own spine and back too. */
export async function coverPictures(
  design: Design,
  artboard: Artboard,
  images: ImageCache,
): Promise<MockupCover> {
  const scale = Math.min(1, longestSide / Math.max(artboard.width, artboard.height));
  const whole = await renderArtboard(design, artboard, images, {
    scale,
    pageNumbers: false,
    ...onPaper(artboard),
  });
  if (artboard.print?.kind !== "cover-wrap") return { front: whole };
  const { front, spine, back, trim } = coverWrapLayout(artboard.print);
  const drawn = whole.width / artboard.width;
  const panel = ({ x, w }: { readonly x: number; readonly w: number }) =>
    cutOut(whole, {
      x: x * drawn,
      y: trim.y * drawn,
      w: Math.max(1, Math.round(w * drawn)),
      h: Math.max(1, Math.round(trim.h * drawn)),
    });
  return { front: panel(front), spine: panel(spine), back: panel(back) };
}
