import { expect, test } from "vitest";
import { paintedCanvas } from "../../../../tests/page/painted-canvas.ts";
import { designFromArtboards } from "../../../design/document.ts";
import { soundDesign } from "../../../design/fields/design-fields.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { normalizeDesign } from "../../../design/normalize-design.ts";
import type { Layer, LayerPatch, Point } from "../../../design/records/index.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import { pictures } from "../../../store/pictures.ts";
import { createBoard } from "../../board/board.ts";
import type { CanvasTool, Press } from "../../board/types.ts";
import { createEditor, type Editor } from "../../editor/editor.ts";
import { newSession } from "../../editor/session.ts";
import { blobTool } from "../blob/blob.tsx";
import { gridTool } from "../grid/grid.tsx";
import { lassoTool } from "../marquee/marquee.ts";
import { maskEraseTool } from "../mask-brush/mask-brush.ts";
import { pencilTool } from "../pencil/pencil.tsx";
import { healTool } from "../retouch/retouch.tsx";
import { shadeTool } from "../shade/shade.tsx";
import { shapeTool } from "../shape/shape.ts";
import { textTool } from "../text/text.ts";
import { brushTool, eraserTool } from "./paint.ts";

const keys = { alt: false, shift: false, command: false, button: 0, grabbed: () => null, boardUnder: null };
const size = { width: 200, height: 200, background: "#ffffff" };

/** Two pages, 100 pixels apart, and a brush of 20 pixels that is drawn through these points of the board */
function draw(
  points: readonly Point[],
  layers: readonly Layer[],
  tool: CanvasTool,
  prepare?: (editor: Editor) => void,
) {
  const said: string[] = [];
  const design = designFromArtboards([
    { ...size, name: "One", layers },
    { ...size, name: "Two", layers: [] },
  ]);
  const artboards = design.artboards.map((artboard, place) => ({ ...artboard, x: 300 * place, y: 0 }));
  const initial = { ...design, artboards };
  const editor = createEditor({ initial, session: newSession(), notify: (text) => said.push(text) });
  editor.setOption("brushSize", 20);
  editor.setSel({ boardID: artboards[0]!.id, ids: layers.map(({ id }) => id), board: false });
  prepare?.(editor);
  const at = (point: Point): Press => ({
    ...keys,
    point,
    viewport: point,
    pressure: 0.5,
    samples: [{ point, pressure: 0.5 }],
  });
  const [first, ...rest] = points.map(at);
  const gesture = tool.press!(createBoard(editor, []), first!);
  for (const next of rest) gesture?.move?.(next);
  gesture?.release?.(rest.at(-1) ?? first!);
  return { said, editor };
}

function paint(points: readonly Point[], layers: readonly Layer[] = [], tool = brushTool) {
  const { said, editor } = draw(points, layers, tool);
  const { doc, canUndo } = editor.history;
  return { said, canUndo, layers: doc.artboards.map((artboard) => artboard.layers.length) };
}

const through = (...places: readonly number[]) => places.map((x) => ({ x, y: 100 }));

test("a stroke goes to the page under the hand, also when it begins beside all pages", () => {
  for (const [points, layers] of [
    [through(50, 100), [1, 0]],
    [through(350, 400), [0, 1]],
    [through(250, 270, 350, 400), [0, 1]],
    [through(250, 150), [1, 0]],
    [[60, 140].map((y) => ({ x: 205, y })), [1, 0]],
  ] as const)
    expect(paint(points), JSON.stringify(points)).toEqual({ said: [], canUndo: true, layers });
  for (const tool of [pencilTool, blobTool, shapeTool, gridTool, textTool])
    expect(paint(through(250, 270, 350, 400), [], tool).layers, tool.id).toEqual([0, 1]);
  expect(paint(through(240, 250))).toEqual({
    said: ["Paint inside an artboard."],
    canUndo: false,
    layers: [0, 0],
  });
});

test("a stroke beside the selection leaves no empty layer, and says why nothing came of it", () => {
  const { editor, said } = draw(through(50, 80), [], brushTool, (editor) => {
    const { boardID } = editor.state.get().sel;
    editor.setPixelSel({ boardID, shapes: [{ kind: "rect", op: "add", x: 120, y: 0, w: 50, h: 200 }] });
  });
  const { doc, canUndo } = editor.history;
  expect([doc.artboards[0]!.layers.length, canUndo]).toEqual([0, false]);
  expect(said).toEqual([expect.stringContaining("inside the selection")]);
});

test("a layer that can't grow as far as the brush says why, and nothing is left to undo", () => {
  const box = { x: 0, y: 0, w: 20, h: 15, fit: "fill", paint: true, id: "photo", name: "Photo" } as const;
  const hidden = {
    type: "bitmap",
    id: "cut",
    mode: "erase",
    src: pictures.addCanvas(createCanvas(9, 9)),
  } as const;
  for (const [width, mask, why] of [
    [4000, undefined, "is too fine to grow that far"],
    [40, { enabled: true, strokes: [], ops: [hidden] }, "has a mask and can't grow"],
  ] as const) {
    const src = pictures.addCanvas(createCanvas(width, 0.75 * width));
    expect(paint(through(120, 150), [createLayer("image", { ...box, src, mask })])).toEqual({
      said: [`“Photo” ${why}. Put this on a layer of its own.`],
      canUndo: false,
      layers: [1, 0],
    });
  }
});

test("the eraser takes paint off a layer that nobody has selected, and leaves hidden ones and locked pixels alone", () => {
  const canvas = createCanvas(200, 200);
  context2D(canvas).fillRect(0, 0, 200, 200);
  const erase = (fields: LayerPatch, ids: readonly string[]) => {
    const page = { x: 0, y: 0, w: 100, h: 100, id: "art", name: "Art" } as const;
    const art = createLayer("image", { ...page, src: pictures.addCanvas(canvas), ...fields });
    const { editor, said } = draw(through(50, 150), [art], eraserTool, ({ state, setSel }) =>
      setSel({ ...state.get().sel, ids }),
    );
    const [layer] = editor.history.doc.artboards[0]!.layers;
    return { isErased: layer!.src !== art.src || !!layer!.assetID, isMasked: !!layer!.mask, said };
  };
  // A mask would hide what is painted there next.
  expect(erase({ paint: true }, [])).toEqual({ isErased: true, isMasked: false, said: [] });
  const untouched = { isErased: false, isMasked: false };
  for (const [fields, said] of [
    [{ hidden: true }, "“Art” is hidden. Show it in Layers to paint on it."],
    [{ lockPixels: true }, "“Art” is locked. Unlock it in Layers to paint on it."],
  ] as const)
    expect(erase(fields, ["art"])).toEqual({ ...untouched, said: [said] });
});

test("no shadow is painted on a locked shape", () => {
  const shade = (locked: boolean) => {
    const moon = createLayer("shape", { x: 0, y: 0, w: 100, h: 100, name: "Moon", locked });
    return paint(through(50, 150), [moon], shadeTool);
  };
  expect(shade(false).layers).toEqual([2, 0]);
  const said = ["“Moon” is locked. Unlock it in Layers to paint on it."];
  expect(shade(true)).toEqual({ said, canUndo: false, layers: [1, 0] });
});

test("a click with the lasso ends the selection, though the hand trembles", () => {
  const { editor } = draw([...through(50, 51, 51), { x: 51, y: 101 }], [], lassoTool, (editor) => {
    const { boardID } = editor.state.get().sel;
    editor.setPixelSel({ boardID, shapes: [{ kind: "rect", op: "add", x: 0, y: 0, w: 100, h: 200 }] });
  });
  expect(editor.state.get().pixelSel).toBeNull();
});

test("a large brush that begins beside the selected picture works on that, not on what lies behind", () => {
  const src = pictures.addCanvas(createCanvas(20, 20));
  const behind = createLayer("image", { id: "behind", x: 0, y: 0, w: 100, h: 100, src });
  const figure = createLayer("image", { id: "figure", x: 0, y: 0, w: 20, h: 100, z: 5, src });
  const { editor } = draw(through(140, 60), [behind, figure], maskEraseTool, (editor) => {
    editor.setSel({ ...editor.state.get().sel, ids: ["figure"] });
    editor.setOption("brushSize", 240);
    editor.setTool("mask-erase");
  });
  const masked = editor.history.doc.artboards[0]!.layers.flatMap(({ id, mask }) => (mask ? id : []));
  expect(masked).toEqual(["figure"]);
});

test("on a photo the eraser stays inside the selection, as strong as it was set", async () => {
  const canvas = createCanvas(200, 200);
  context2D(canvas).fillRect(0, 0, 200, 200);
  const page = { x: 0, y: 0, w: 100, h: 100, flipX: true } as const;
  const photo = createLayer("image", { ...page, id: "photo", src: pictures.addCanvas(canvas) });
  const { editor } = draw(through(20, 180), [photo], eraserTool, (editor) => {
    const { boardID } = editor.state.get().sel;
    const left = { kind: "rect", op: "add", x: 0, y: 0, w: 100, h: 200 } as const;
    editor.setPixelSel({ boardID, shapes: [left] });
    editor.setOption("brushOpacity", 60);
  });
  const { doc } = editor.history;
  const seen = await renderArtboard(doc, doc.artboards[0], editor.images, { transparent: true });
  const alphaAt = (x: number, y: number) => context2D(seen).getImageData(x, y, 1, 1).data[3];
  expect([alphaAt(50, 100), alphaAt(150, 100), alphaAt(50, 20)]).toEqual([102, 255, 255]);
});

test("on a photo healing stays inside the selection", async () => {
  const canvas = paintedCanvas(200, 200, "#ffffff", ["#000000", 98, 0, 4, 200]);
  const src = pictures.addCanvas(canvas);
  const photo = createLayer("image", { x: 0, y: 0, w: 100, h: 100, rotation: 180, id: "photo", src });
  const line = [30, 100, 170].map((y) => ({ x: 100, y }));
  const { editor } = draw(line, [photo], healTool, (editor) => {
    const { boardID } = editor.state.get().sel;
    const upper = { kind: "rect", op: "add", x: 0, y: 0, w: 200, h: 100 } as const;
    editor.setPixelSel({ boardID, shapes: [upper] });
  });
  const { doc } = editor.history;
  const seen = await renderArtboard(doc, doc.artboards[0], editor.images);
  const redAt = (y: number) => context2D(seen).getImageData(100, y, 1, 1).data[0];
  expect([redAt(60)! > 200, redAt(140)]).toEqual([true, 0]);
});

test.each([
  ["upright", { x: 50, y: 0, w: 0.005, h: 100 }, { x: 0, y: 100 }],
  ["level", { x: 0, y: 50, w: 100, h: 0.005 }, { x: 100, y: 0 }],
])(
  "a mask is brushed into a straight line, %s, as wide as the brush, and comes back from its file",
  async (_, box, end) => {
    const path = { contours: [{ closed: false, nodes: [{ x: 0, y: 0 }, end] }] };
    const line = createLayer("vector", { ...box, id: "line", path, stroke: "#000000", strokeWidth: 20 });
    const { editor } = draw(
      [
        { x: 80, y: 80 },
        { x: 120, y: 120 },
      ],
      [line],
      maskEraseTool,
    );
    const { doc } = editor.history;
    for (const design of [doc, normalizeDesign(soundDesign({ ...doc }))]) {
      const seen = await renderArtboard(design, design.artboards[0]!, editor.images);
      const dark = [10, 75, 100, 125, 190].map((at) => {
        const [x, y] = end.x ? [at, 100] : [100, at];
        return context2D(seen).getImageData(x, y, 1, 1).data[0]! < 128;
      });
      expect(dark).toEqual([true, true, false, true, true]);
    }
  },
);
