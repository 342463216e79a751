/*
 * Lays out the words of the catalogue's templates and compares their height with that of their
 * boxes. One test takes the words as they are, the other puts a very long title into the layers
 * that fill their box. The designs are made once, as the module loads, and both tests use them, so
 * neither may change a layer in place.
 */
import { expect, test } from "vitest";
import type { Artboard, Design, Layer } from "../../design/records/index.ts";
import { createStarterDocument, presetOfTemplate } from "../../design/templates/starter-document.ts";
import { templateCatalog } from "../../design/templates/template-catalog.ts";
import { waitForFonts } from "../../render/text/fonts/faces.ts";
import { layoutTextLayer } from "../../render/text/layout.ts";

const designs = templateCatalog.map((template) => ({
  id: template.id,
  design: createStarterDocument(template, presetOfTemplate(template)),
}));

/** Height of the words in parts of their box */
function filled(layer: Layer, { width, height }: Artboard, design: Design): number {
  // A layer's box is in percent of its artboard: a `w` of 50 on a board 1080 wide is 540 pixels. A
  // result of 1 means that the words are exactly as high as the box.
  const [w, h] = [(layer.w / 100) * width, (layer.h / 100) * height];
  return layoutTextLayer(layer, w, h, { design }).height / h;
}

test("the words of every template fit their boxes", async () => {
  const texts = designs.flatMap(({ id, design }) =>
    design.artboards.flatMap((board) =>
      board.layers
        .filter(({ kind, text }) => kind === "text" && text)
        .map((layer) => ({ name: `${id}, ${board.name}: ${layer.name}`, layer, board, design })),
    ),
  );
  // Line breaks depend on the widths of the letters, so nothing is measured before the fonts are
  // there.
  await waitForFonts(texts.map(({ layer }) => layer));
  const shares = texts.map(({ name, layer, board, design }) => [name, filled(layer, board, design)] as const);
  // The ink of the large quotation mark ends far above its line.
  const over = shares.filter(([name, share]) => share > 1.02 && !name.endsWith("Quote mark"));
  // Only running text has to fill at least 0.8 of its box. The colon in the pattern is the one put
  // before the layer's name above, so a layer called "Cover Letter" doesn't match.
  const short = shares.filter(([name, share]) => share < 0.8 && /Body copy|: Letter$/.test(name));
  // Comparing the entries and not their number makes a failure print the names and shares at
  // fault.
  expect([...over, ...short]).toEqual([]);
});

test("a title of any length stays in its box", () => {
  const long = "The Extraordinarily Complicated Inheritance of the Third Lighthouse Keeper’s Daughter";
  const titles = designs.flatMap(({ id, design }) =>
    design.artboards.flatMap((board) =>
      board.layers
        .filter(({ textFit }) => textFit === "fill")
        .map((layer) => [`${id}: ${layer.name}`, filled({ ...layer, text: long }, board, design)] as const),
    ),
  );
  // Were no layer set to "fill", the check below would pass on an empty list.
  expect(titles.length).toBeGreaterThan(60);
  expect(titles.filter(([, share]) => share > 1)).toEqual([]);
});
