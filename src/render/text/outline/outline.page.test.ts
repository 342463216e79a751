import { describe, expect, test, vi } from "vitest";
import { radians } from "../../../base/maths.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import type { Artboard, Design, Layer, LayerPatch } from "../../../design/records/index.ts";
import { drawLayerContent } from "../../artboard/draw-content.ts";
import { waitForFonts } from "../fonts/faces.ts";
import { fontFilesOf } from "../fonts/files.ts";
import { fontUsesOf } from "../fonts/font-uses.ts";
import { outlineText } from "./outline-text.ts";

const board = { id: "b", x: 40, y: 20, width: 600, height: 300 } as Artboard;
const design = { artboards: [board], books: { b: { title: "Salt" } } } as unknown as Design;

const text = (fields: LayerPatch): Layer =>
  createLayer("text", {
    x: 5,
    y: 5,
    w: 90,
    h: 90,
    fontSize: 60,
    color: "#000000",
    textSizing: "fixed",
    ...fields,
  });

/** The page sets letters on whole pixels from top to bottom: the more pixels, the less that counts. */
const scale = 4;

/** How dark each pixel of the artboard is, 0 to 255. */
const inkOf = (...layers: readonly Layer[]): Uint8Array => {
  const { data } = drawn(layers);
  return Uint8Array.from({ length: data.length / 4 }, (_, index) => data[4 * index + 3]);
};

function drawn(layers: readonly Layer[]): ImageData {
  const canvas = document.createElement("canvas");
  canvas.width = board.width * scale;
  canvas.height = board.height * scale;
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  for (const layer of layers) if (layer.kind !== "group") drawOne(context, layer);
  return context.getImageData(0, 0, canvas.width, canvas.height);
}

function drawOne(context: CanvasRenderingContext2D, layer: Layer): void {
  context.setTransform(scale, 0, 0, scale, 0, 0);
  const [width, height] = [(layer.w / 100) * board.width, (layer.h / 100) * board.height];
  context.translate((layer.x / 100) * board.width + width / 2, (layer.y / 100) * board.height + height / 2);
  context.rotate(radians(layer.rotation));
  context.scale(layer.flipX ? -1 : 1, layer.flipY ? -1 : 1);
  context.translate(-width / 2, -height / 2);
  drawLayerContent(context, layer, width, height, { doc: design } as never);
}

/** The share of the ink that lies elsewhere; soft edges differ a little between letters and shapes. */
function difference(a: Uint8Array, b: Uint8Array): number {
  let differing = 0;
  let all = 0;
  for (let index = 0; index < a.length; index += 1) {
    differing += Math.max(0, Math.abs(a[index] - b[index]) - 24);
    all += a[index];
  }
  return differing / all;
}

describe("outlines lie where the letters were", () => {
  test.each<[string, LayerPatch]>([
    ["plain", { text: "Waffle AVATAR\noffice", fontFamily: "Lora" }],
    ["letters beyond plain Latin", { text: "Łódź Đà Nẵng\nПривет Ω", fontFamily: "EB Garamond" }],
    [
      "accents as signs of their own, and spaces that the font lacks",
      { text: "Cafe\u0301\tZ\u030cuz\u030c\u202f!\n10\u2009000", fontFamily: "Cinzel" },
    ],
    ["with hyphens for line ends only", { text: "Won\u00adder\u00adful", fontFamily: "Playfair Display" }],
    [
      "centred with spacing",
      { text: "WAVE\noffice", fontFamily: "Cinzel", letterSpacing: 9, textAlign: "center" },
    ],
    [
      "without kerning and ligatures",
      { text: "AVATAR fi", fontFamily: "Lora", typography: { kerning: false, ligatures: false } },
    ],
    ["small capitals", { text: "Small Caps 12", fontFamily: "Lora", typography: { caps: "small-caps" } }],
    [
      "all small capitals",
      { text: "Small 12", fontFamily: "Lora", fontSize: 93, typography: { caps: "all-small-caps" } },
    ],
    [
      "a slant and a weight that the family lacks",
      { text: "Righteous", fontFamily: "Righteous", fontStyle: "italic", fontWeight: 700 },
    ],
    ["a stand-in", { text: "Georgia on", fontFamily: "Georgia", fontWeight: 700 }],
    [
      "a drop cap, columns and marks",
      {
        text: "Once upon a midnight dreary while I pondered",
        fontFamily: "Spectral",
        fontSize: 24,
        columns: 2,
        dropCap: { lines: 2, fontWeight: 700 },
        textAlign: "justify",
        textDecoration: "underline",
      },
    ],
    ["Hebrew", { text: "שלום (עולם) 12", fontFamily: "Arial" }],
    ["turned and flipped", { text: "Turned", fontFamily: "Lora", rotation: 20, flipX: true }],
    [
      "a stroke around them",
      { text: "Stroke", fontFamily: "Lora", textStroke: { color: "#000000", width: 4 } },
    ],
    ["filled to the box", { text: "Fill the whole box", fontFamily: "Lora", textFit: "fill" }],
  ])("%s", async (_, fields) => {
    const layer = text(fields);
    await waitForFonts(fontUsesOf(layer));
    const outlined = await outlineText(layer, board, design);
    expect(difference(inkOf(layer), inkOf(...outlined.layers))).toBeLessThan(0.03);
  });
});

test("a drop cap, a coloured word and a highlight keep their colours, in a group with the text's look", async () => {
  const layer = text({
    text: "Once upon a midnight dreary",
    runs: [
      { text: "Once upon a " },
      { text: "midnight", color: "#0000ff", highlight: "#ffff00" },
      { text: " dreary" },
    ],
    fontFamily: "Spectral",
    dropCap: { lines: 2, color: "#ff0000" },
    rotation: 10,
    opacity: 0.5,
  });
  await waitForFonts(fontUsesOf(layer));
  const { layers } = await outlineText(layer, board, design);
  const [group, ...parts] = layers;
  expect(group).toMatchObject({ id: layer.id, kind: "group", opacity: 0.5 });
  expect(parts.map(({ fill }) => fill)).toEqual(["#ffff00", "#ff0000", "#000000", "#0000ff"]);
  const [before, after] = [drawn([layer]).data, drawn(parts).data];
  const differing = before.filter((value, index) => Math.abs(value - after[index]) > 128).length;
  expect(differing / before.length).toBeLessThan(0.001);
});

test("stand-ins are named", async () => {
  const runs = [
    { text: "Georgia ", fontFamily: "Georgia" },
    { text: "Arial", fontFamily: "Arial" },
  ];
  expect((await outlineText(text({ text: "Georgia Arial", runs }), board, design)).standIn).toBe(
    "Gelasio, Arimo",
  );
  expect((await outlineText(text({ text: "Lora", fontFamily: "Lora" }), board, design)).standIn).toBeNull();
});

test("a letter whose accent no font has is no plain letter with a box beside it", async () => {
  const layer = text({ text: "m\u0304a", fontFamily: "Satisfy" });
  await expect(outlineText(layer, board, design)).rejects.toThrow("Vemble has no outlines for “m\u0304”.");
});

test("signs that a family lacks come from a font of the computer", async () => {
  const rating = text({ text: "Salt אב", fontFamily: "Lora" });
  await expect(outlineText(rating, board, design)).rejects.toThrow("Vemble has no outlines for “א ב”.");
  const files = await fontFilesOf("Arimo");
  const { url } = files.find((file) => file.subset === "hebrew")!;
  const face = { family: "Arial", style: "Regular", blob: async () => (await fetch(url)).blob() };
  vi.stubGlobal("queryLocalFonts", async () => [face]);
  const outlined = await outlineText(rating, board, design);
  vi.unstubAllGlobals();
  expect(outlined.layers[0].path!.contours.length).toBe(7);
});

test.each<[string, LayerPatch]>([
  ["There are no letters to outline.", { text: "   " }],
  [
    "Straighten the text (Text on a path → Straight) before converting it to outlines.",
    { text: "a", textPath: { mode: "arc", amount: 10 } },
  ],
  ["Only text can be turned into outlines.", { kind: "shape" }],
])("fails with: %s", async (message, fields) => {
  await expect(outlineText(text(fields), board, design)).rejects.toThrow(message);
});
