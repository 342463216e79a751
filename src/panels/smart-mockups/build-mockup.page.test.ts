import { expect, test } from "vitest";
import { updateLayers } from "../../design/operations/layers.ts";
import type { Design, PrintSpec } from "../../design/records/index.ts";
import { coverWrapLayout } from "../../design/sizes/print-geometry.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { sampleDesign } from "../../render/artboard/sample-design.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { smartMockupScenes } from "../../render/mockups/smart/smart-scenes.ts";
import { pictures } from "../../store/pictures.ts";
import { buildMockupArtboard, paintScene } from "./build-mockup.ts";

const scene = (id: string) => smartMockupScenes.find((one) => one.id === id)!;

async function pixel(design: Design, boardID: string, x: number, y: number): Promise<number[]> {
  const board = design.artboards.find(({ id }) => id === boardID)!;
  const canvas = await renderArtboard(design, board, new ImageCache());
  return [...context2D(canvas).getImageData(x, y, 1, 1).data].slice(0, 3);
}

test("a paperback of a print wrap shows its front alone, follows its edits and a thicker spine", async () => {
  const spec: PrintSpec = {
    ...{ kind: "cover-wrap", unit: "in", dpi: 100, trimW: 5, trimH: 8, bleed: 0.125, spine: 0.5 },
  };
  const wrap = (print: PrintSpec, front: string): Design => {
    const layout = coverWrapLayout(print);
    const { width, height } = layout;
    const panel = ({ x, w }: { x: number; w: number }, background: string) =>
      ({ x: (100 * x) / width, y: 0, w: (100 * w) / width, h: 100, background }) as const;
    const layers = [
      panel(layout.back, "#00ff00"),
      panel(layout.front, front),
      panel(layout.spine, "#0000ff"),
    ];
    return sampleDesign(layers, { width, height, print });
  };
  const design = wrap(spec, "#ff0000");
  const paperback = scene("paperback-studio");
  const painted = await paintScene(paperback, "#d9c7e3");
  const { doc, boardID } = buildMockupArtboard(design, design.artboards[0], paperback, painted, {
    boardID: design.artboards[0].id,
  });
  const beside = [780, 1000, 1290];
  const colours = (next: Design) => Promise.all(beside.map((x) => pixel(next, boardID, x, 700)));
  for (const [red, green, blue] of await colours(doc)) {
    expect(red).toBeGreaterThan(140);
    expect(Math.max(green!, blue!)).toBeLessThan(90);
  }

  const thicker = wrap({ ...spec, spine: 1.2 }, "#ffff00").artboards[0];
  const edited = doc.artboards.map((board) =>
    board.id === design.artboards[0].id ? { ...thicker, id: board.id } : board,
  );
  for (const [red, green, blue] of await colours({ ...doc, artboards: edited })) {
    expect(Math.min(red!, green!)).toBeGreaterThan(140);
    expect(blue).toBeLessThan(90);
  }
});

test("a business card shows nothing of its bleed", async () => {
  const print: PrintSpec = { kind: "page", unit: "in", dpi: 100, trimW: 3.5, trimH: 2, bleed: 0.5 };
  const card = { x: 12, y: 18, w: 76, h: 64, background: "#ff0000" } as const;
  const design = sampleDesign([card], { width: 450, height: 300, background: "#0000ff", print });
  const cards = scene("cards");
  const painted = await paintScene(cards, "#d9c7e3");
  const [source] = design.artboards;
  const { doc, boardID } = buildMockupArtboard(design, source, cards, painted, { boardID: source.id });
  const { x, y } = cards.slots.at(-1)!.quad[0];
  const [red, , blue] = await pixel(doc, boardID, Math.round(x) + 25, Math.round(y) + 25);
  expect(red).toBeGreaterThan(blue! + 60);
});

test("a picture on the tote bag is printed into the cloth", async () => {
  const photo = createCanvas(300, 300);
  context2D(photo).fillStyle = "#ffffff";
  context2D(photo).fillRect(0, 0, 300, 300);
  const design = sampleDesign([], { width: 400, height: 400 });
  const tote = scene("tote");
  const painted = await paintScene(tote, "#d9c7e3");
  const source = { assetSrc: pictures.addCanvas(photo), assetName: "photo.png", size: { w: 300, h: 300 } };
  const { doc, boardID } = buildMockupArtboard(design, design.artboards[0], tote, painted, source);
  const { layers } = doc.artboards.find(({ id }) => id === boardID)!;
  expect(layers.map(({ name, blendMode, locked }) => [name, blendMode, locked])).toEqual([
    ["Backdrop", undefined, true],
    ["Print", "multiply", false],
    ["Light & shadow", undefined, true],
  ]);
  // White ink leaves the cloth as it is.
  const hidden = updateLayers(doc, boardID, [layers[1].id], { hidden: true });
  expect(await pixel(doc, boardID, 900, 1300)).toEqual(await pixel(hidden, boardID, 900, 1300));
});
