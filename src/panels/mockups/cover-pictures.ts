import type { Artboard, Design, Rect } from "../../design/records/index.ts";
import { type CoverPanel, coverWrapLayout } from "../../design/sizes/print-geometry.ts";
import { smartPart } from "../../design/smart-part.ts";
import { onPaper, renderArtboard } from "../../render/artboard/render-artboard.ts";
import { cutOut } from "../../render/canvas.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import type { MockupCover } from "../../render/mockups/scene-parts.ts";

const longestSide = 1600;

/** The artboard as it is cut, as a book's front; a cover wrap gives its own spine and back too. */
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
  const drawn = whole.width / artboard.width;
  const cut = ({ x, y, w, h }: Rect) => {
    const size = { w: Math.max(1, Math.round(w * drawn)), h: Math.max(1, Math.round(h * drawn)) };
    return cutOut(whole, { x: x * drawn, y: y * drawn, ...size });
  };
  if (artboard.print?.kind !== "cover-wrap") return { front: cut(smartPart(artboard, "front")) };
  const { front, spine, back, trim } = coverWrapLayout(artboard.print);
  const panel = ({ x, w }: CoverPanel) => cut({ x, w, y: trim.y, h: trim.h });
  return { front: panel(front), spine: panel(spine), back: panel(back) };
}
