import { expect, test } from "vitest";
import { patchRecord } from "../../base/patch-record.ts";
import { designFromArtboards } from "../../design/document.ts";
import { layerRectPx } from "../../design/geometry.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { Design, LayerKind, LayerPatch } from "../../design/records/index.ts";
import type { Inspected } from "./section.ts";
import { withBackgroundEverywhere, withLeather } from "./sections/background.tsx";
import { borderPatch } from "./sections/shape.tsx";
import { stylePatch, withNewStyle, withStyleOf } from "./sections/text-styles.tsx";
import { boxSet } from "./sections/transform.tsx";
import { sizePatch } from "./sections/type.tsx";
import { sections } from "./sections.ts";

const layer = (kind: LayerKind, fields: LayerPatch = {}) => createLayer(kind, { z: 10, ...fields });
const page = { name: "Page", width: 1000, height: 500, background: "#ffffff" };
const boardOf = (doc: Design, place = 0) => doc.artboards[place];

/** Without the tool in hand: the titles of the sections for such a selection */
function titles(...layers: ReturnType<typeof layer>[]): string {
  const doc = designFromArtboards([{ ...page, layers }]);
  const [lead] = layers;
  const seen: Inspected = {
    doc,
    board: boardOf(doc),
    tool: "select",
    layers,
    lead,
    single: layers.length === 1 ? lead : undefined,
    asIs: lead?.licenceLocked === true,
  };
  return sections
    .filter((section) => section.shows(seen))
    .map(({ title }) => (typeof title === "string" ? title : title(seen)))
    .filter((title) => !/^(Effects|Appearance|Layer mask|Filters|Photo adjustments)$/.test(title))
    .join(", ");
}

test.each([
  [[], "Artboard, Background, Guides"],
  [[layer("shape")], "Position & size, Shape, Export"],
  [[layer("shape"), layer("vector")], "2 layers, Pathfinder"],
  [[layer("shape"), layer("shape")], "2 layers, Pathfinder, Shape"],
  [[layer("text")], "Position & size, Type, Paragraph, Typography, Smart book block, Export"],
  [
    [layer("text", { textPath: { mode: "arc", amount: 30 } })],
    "Position & size, Type, Smart book block, Export",
  ],
  [[layer("group")], "Group, Export"],
  [[layer("image", { paint: true })], "Position & size, Export"],
  [[layer("image", { licenceLocked: true })], "Position & size, Picture, Export"],
])("each selection has its sections: %#", (layers, expected) => {
  expect(titles(...layers)).toBe(expected);
});

test("the box is set in pixels of the artboard, and a group takes its contents along", () => {
  const doc = designFromArtboards([
    { ...page },
    {
      ...page,
      layers: [
        layer("group", { id: "group", x: 10, y: 20, w: 20, h: 40 }),
        layer("shape", { id: "inside", parent: "group", x: 10, y: 20, w: 20, h: 40 }),
      ],
    },
  ]);
  const board = boardOf(doc, 1);
  const box = (field: "x" | "w" | "h", value: number, keep = false) => {
    const next = boardOf(boxSet(doc, board.id, board.layers[0], field, value, keep), 1);
    const { x, y, w, h } = layerRectPx(next, next.layers.find(({ kind }) => kind === "shape")!);
    return [x - next.x, y, w, h].map(Math.round);
  };
  expect(box("x", 0)).toEqual([0, 100, 200, 200]);
  expect(box("w", 100)).toEqual([100, 100, 100, 200]);
  expect(box("w", 100, true)).toEqual([100, 100, 100, 100]);
  expect(box("h", 0)).toEqual([100, 100, 200, 1]);
  const code = { ...board.layers[0], qr: {} };
  expect(boxSet(doc, board.id, code, "w", 100, false)).toEqual(boxSet(doc, board.id, code, "w", 100, true));
});

test("a text that keeps its proportions takes its letters along", () => {
  const words = layer("text", { fontSize: 20, x: 0, y: 0, w: 10, h: 10 });
  const doc = designFromArtboards([{ ...page, layers: [words] }]);
  const sized = (keep: boolean) =>
    boardOf(boxSet(doc, boardOf(doc).id, boardOf(doc).layers[0], "w", 200, keep)).layers[0].fontSize;
  expect([sized(true), sized(false)]).toEqual([40, 20]);
});

test("a first outline fits its artboard, a second keeps its width", () => {
  expect(borderPatch({}, { width: 1000 }, "#000000")).toEqual({ borderColor: "#000000", borderWidth: 5 });
  expect(borderPatch({ borderWidth: 3 }, { width: 1000 }, "#000000").borderWidth).toBe(3);
  expect(borderPatch({ borderWidth: 3 }, { width: 1000 }, "none")).toEqual({ borderWidth: 0 });
});

test("a renewed text style reaches every page, and only what has it", () => {
  const text = (id: string, fields: LayerPatch = {}) =>
    layer("text", { id, text: "A", fontSize: 80, ...fields });
  let doc = designFromArtboards([
    { ...page, layers: [text("first"), text("plain")] },
    { ...page, layers: [text("second")] },
  ]);
  const [first, second] = doc.artboards;
  const lead = first!.layers[0];
  doc = withNewStyle(doc, first!.id, lead.id, "x".repeat(90));
  const [style] = doc.textStyles!;
  expect(style).toMatchObject({ name: "x".repeat(30), fontSize: 80, fontFamily: "Inter" });
  const other = boardOf(doc, 1).layers[0];
  doc = {
    ...doc,
    artboards: doc.artboards.map((board) =>
      board.id === second!.id ? { ...board, layers: [{ ...other, styleID: style!.id }] } : board,
    ),
  };
  const changed = { ...boardOf(doc).layers[0], fontSize: 20, color: "#ff0000" };
  const next = withStyleOf(doc, changed, style!);
  expect(next.artboards.map((board) => board.layers.map(({ fontSize }) => fontSize))).toEqual([
    [20, 80],
    [20],
  ]);
  expect(next.textStyles![0]).toMatchObject({ fontSize: 20, color: "#ff0000" });

  const loud = text("loud", { textTransform: "uppercase" });
  expect(patchRecord(loud, stylePatch(style!))).not.toHaveProperty("textTransform");
});

test("a background goes to all artboards, and leather lies under everything", () => {
  const doc = designFromArtboards([{ ...page, background: "#123456" }, page]);
  const [first, second] = withBackgroundEverywhere(doc, doc.artboards[0].id).artboards;
  expect([first!.background, second!.background]).toEqual(["#123456", "#123456"]);
  const lowest = (z: number) => {
    const filled = designFromArtboards([{ ...page, layers: [layer("shape", { z })] }]);
    return boardOf(withLeather(filled, boardOf(filled).id)).layers.find(({ name }) => name === "Leather")!.z;
  };
  expect([lowest(40), lowest(-5)]).toEqual([-10, -15]);
});

test("a size for text that fills its box ends the fit, and its words keep their proportions", () => {
  const runs = [{ text: "The " }, { text: "Sea", fontSize: 80 }];
  const fitted = layer("text", { text: "The Sea", runs, fontSize: 40, letterSpacing: 4, textFit: "fill" });
  const { fontSize, letterSpacing, textFit, runs: sized } = patchRecord(fitted, sizePatch(fitted, 20));
  expect([fontSize, letterSpacing, textFit, sized?.[1]?.fontSize]).toEqual([20, 2, undefined, 40]);
  expect(sizePatch(layer("text", { fontSize: 40 }), 20)).toEqual({ fontSize: 20 });
});
