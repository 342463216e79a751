/*
 * Draws one row of pages for each template: the first artboard of its starter design, then the
 * copies that `copyToFormats` makes of it. The pages are rendered one after another at a common
 * height and then laid side by side.
 */
import { copyToFormats } from "../../design/operations/sized-artboards.ts";
import { canvasPresetById } from "../../design/sizes/canvas-presets.ts";
import { createStarterDocument, presetOfTemplate } from "../../design/templates/starter-document.ts";
import { templateCatalog } from "../../design/templates/template-catalog.ts";
import { ImageCache } from "../image-cache.ts";
import { withFonts } from "../text/with-fonts.ts";
import { renderArtboard } from "./render-artboard.ts";

const formats = ["instagram-story", "instagram-square", "blog-cover", "facebook-banner"].map(
  canvasPresetById,
);
const height = 260;
const gap = 12;
const images = new ImageCache();

/** Every template beside what "Resize to every format" makes of it. */
export default templateCatalog.map((template) => ({
  name: template.name,
  async draw(canvas: HTMLCanvasElement) {
    const doc = await withFonts(() => {
      const design = createStarterDocument(template, presetOfTemplate(template));
      return copyToFormats(design, design.artboards[0]!.id, formats);
    });
    const pages = [];
    // The first artboard stays whatever its name; later ones only if they are named like one of
    // the formats, which drops further pages of the starter design.
    for (const board of doc.artboards.filter(
      ({ name }, place) => !place || formats.some((each) => each.name === name),
    ))
      pages.push(await renderArtboard(doc, board, images, { scale: height / board.height, spill: false }));
    // Setting the size clears a canvas, so this comes before any page is drawn. Pages 146 and 260
    // wide make 146 + 12 + 260 + 12 = 430, with a gap after the last one too.
    canvas.width = pages.reduce((sum, page) => sum + page.width + gap, 0);
    canvas.height = height;
    let x = 0;
    for (const page of pages) {
      canvas.getContext("2d")!.drawImage(page, x, 0);
      x += page.width + gap;
    }
  },
}));
