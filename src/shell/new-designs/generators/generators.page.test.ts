import { expect, test } from "vitest";
import { contrastRatio } from "../../../base/colour.ts";
import { buildBrandBook } from "../../../design/generators/brand/brand-book.ts";
import { defaultBrandBrief } from "../../../design/generators/brand/brand-brief.ts";
import { brandStyles } from "../../../design/generators/brand/brand-styles.ts";
import {
  buildContentKit,
  contentKits,
  sampleTexts,
} from "../../../design/generators/content-kit/content-kit.ts";
import { kitThemes } from "../../../design/generators/content-kit/kit-themes.ts";
import type { Artboard, Design, Layer } from "../../../design/records/index.ts";
import { layoutTextLayer } from "../../../render/text/layout.ts";
import { withFonts } from "../../../render/text/with-fonts.ts";

const isUpright = (layer: Layer) => layer.kind === "text" && !layer.rotation;

/** Texts that leave their page or break a word */
const badTexts = (design: Design): string[] =>
  design.artboards.flatMap((board) =>
    board.layers.filter(isUpright).flatMap((layer) => {
      const leaves = layer.y + layer.h > 100.1 || layer.x + layer.w > 100.1;
      return leaves || breaksWord(layer, board) ? `${board.name}: ${layer.text}` : [];
    }),
  );

function breaksWord(layer: Layer, { width, height }: Artboard): boolean {
  const { lines } = layoutTextLayer(layer, (layer.w / 100) * width, (layer.h / 100) * height);
  const text = layer.text ?? "";
  return lines.slice(1).some(({ start }) => /\S\S/.test(text.slice(start - 1, start + 1)));
}

test("every text of every brand book stays on its page with whole words, also for very long names", async () => {
  for (const style of brandStyles) {
    for (const name of ["Ink", "The Honourable Society of Midnight Readers"]) {
      const book = await withFonts(() => buildBrandBook(style, { ...defaultBrandBrief(style), name }));
      expect(book.artboards).toHaveLength(10);
      expect(badTexts(book), style.id).toEqual([]);
    }
  }
});

test("modules keep their sizes, and their words fit and can be read in all themes", async () => {
  const texts = {
    ...sampleTexts,
    title: "A Short History of Everybody Who Ever Waited for the Last Ferry Home",
  };
  for (const theme of kitThemes) {
    for (const kit of contentKits) {
      const design = await withFonts(() => buildContentKit(kit, theme, texts));
      expect(badTexts(design), `${theme.id} ${kit.id}`).toEqual([]);
      expect(design.artboards.map(({ width, height }) => [width, height])).toEqual(
        kit.modules.map(({ width, height }) => [width, height]),
      );
      const button = design.artboards
        .flatMap(({ layers }) => layers)
        .find(({ text }) => text === "Read it now");
      if (button) expect(contrastRatio(button.color!, theme.accent)).toBeGreaterThanOrEqual(3);
    }
  }
});
