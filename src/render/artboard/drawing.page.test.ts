import { expect, test, vi } from "vitest";
import { paintedCanvas } from "../../../tests/page/painted-canvas.ts";
import { brushPresetById } from "../../design/brushes/brush-presets.ts";
import type { Artboard, Design, Layer } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { ImageCache } from "../image-cache.ts";
import { createFilter, filterCatalogue } from "../photo/filter-catalogue.ts";
import type { DrawProblem } from "../state.ts";
import { createArtboardPainter } from "./artboard-painter.ts";
import { blendIfWeight } from "./blending.ts";
import { drawArtboard } from "./draw-artboard.ts";
import { imageDrawRect } from "./layer-picture.ts";
import { layerUnits } from "./layer-units.ts";
import { renderSelectionTrimmed } from "./ready-renders.ts";
import { renderArtboard } from "./render-artboard.ts";
import { sampleDesign } from "./sample-design.ts";

const images = new ImageCache();
const size = { width: 100, height: 100 };
const whole = { x: 0, y: 0, w: 100, h: 100 };

async function pixel(design: Design, x: number, y: number, options = {}): Promise<number[]> {
  const canvas = await renderArtboard(design, design.artboards[0], images, options);
  return [...context2D(canvas).getImageData(x, y, 1, 1).data];
}

test("an effect that lacks its numbers hides nothing", async () => {
  const effects = { dropShadow: { enabled: true, color: "#000000" } } as unknown as Layer["effects"];
  const design = sampleDesign([{ x: 10, y: 10, w: 50, h: 50, background: "#0000ff", effects }], size);
  expect(await pixel(design, 30, 30)).toEqual([0, 0, 255, 255]);
});

test("a layer that fails and an invalid colour leave the rest of the page alone", async () => {
  const problems: DrawProblem[] = [];
  const stops = [
    { offset: 0, color: "#ff0000" },
    { offset: 0.5, color: "no colour" },
    { offset: 1, color: "#ff0000" },
  ];
  const broken = { kind: "vector", path: { contours: [null] }, fill: "#000000" } as unknown as Layer;
  const design = sampleDesign(
    [
      { ...whole, fillGradient: { type: "linear", angle: 0, stops } },
      { ...whole, ...broken },
      { x: 50, y: 0, w: 50, h: 100, background: "#0000ff" },
    ],
    size,
  );
  const onProblem = (problem: DrawProblem) => problems.push(problem);
  expect(await pixel(design, 10, 50, { onProblem })).toEqual([255, 0, 0, 255]);
  expect(await pixel(design, 80, 50)).toEqual([0, 0, 255, 255]);
  expect(problems).toMatchObject([{ layerID: "layer-1", kind: "error" }]);
});

test.each([30, 94.5, 180, 270])("a page turned by %d° shows what lies on it", (angle) => {
  const design = sampleDesign([{ x: 40, y: 40, w: 20, h: 20, background: "#0000ff" }], size);
  const context = context2D(createCanvas(300, 300));
  context.translate(150, 150);
  context.rotate((angle / 180) * Math.PI);
  context.translate(-50, -50);
  drawArtboard(context, design.artboards[0]!, { doc: design, images });
  expect([...context.getImageData(150, 150, 1, 1).data]).toEqual([0, 0, 255, 255]);
});

test("a gradient fades a straight line over all of its width", async () => {
  const ends = [0, 100].map((y) => ({ x: 0, y }));
  const ramp = { type: "gradient", mode: "erase", from: ends[0], to: { x: 0, y: 60 } } as const;
  const line: Partial<Layer> = {
    kind: "vector",
    ...{ x: 50, y: 0, w: 0.001, h: 100, stroke: "#000000", strokeWidth: 60 },
    path: { contours: [{ closed: false, nodes: ends }] },
    mask: { enabled: true, strokes: [], ops: [ramp] },
  };
  const design = sampleDesign([line], size);
  for (const x of [25, 50, 75]) {
    expect((await pixel(design, x, 2))[0]).toBeLessThan(30);
    expect((await pixel(design, x, 90))[0]).toBe(255);
  }
});

test("a masked picture blends with what lies below", async () => {
  const yellow = paintedCanvas(100, 100, "#ffff00");
  const hidden = {
    type: "gradient",
    id: "fade",
    mode: "erase",
    from: { x: 60, y: 0 },
    to: { x: 90, y: 0 },
  } as const;
  const photo = {
    ...whole,
    kind: "image",
    src: pictures.addCanvas(yellow),
    blendMode: "multiply",
    mask: { enabled: true, strokes: [], ops: [hidden] },
  } as const;
  const design = sampleDesign([photo], { ...size, background: "#00ffff" });
  expect(await pixel(design, 20, 50)).toEqual([0, 255, 0, 255]);
  expect(await pixel(design, 95, 50)).toEqual([0, 255, 255, 255]);
});

test("a stroke's own blend mode comes before its brush's", async () => {
  const points = [10, 90].map((x) => ({ x, y: 50 }));
  const marker = { ...whole, kind: "brush", points, stroke: "#ff0000", strokeWidth: 60 } as const;
  const brush = brushPresetById("b-marker")!;
  const redness = async (fields: Partial<Layer>) => {
    const design = sampleDesign([{ ...marker, brush, ...fields }], { ...size, background: "#00ff00" });
    return (await pixel(design, 50, 50))[0];
  };
  expect(await redness({})).toBeLessThan(20);
  expect(await redness({ blendMode: "screen" })).toBeGreaterThan(150);
});

test("a page that no canvas can hold is refused with the largest scale, or drawn in parts", async () => {
  const design = sampleDesign([{ ...whole, background: "#00ff00" }], { width: 4000, height: 3000 });
  const [page] = design.artboards;
  await expect(renderArtboard(design, page, images, { scale: 8 })).rejects.toThrow(
    "The largest possible is 409 %.",
  );
  const part = { x: 31_000, y: 20_000, w: 50, h: 40 };
  const canvas = await renderArtboard(design, page, images, { scale: 8, part });
  expect([canvas.width, canvas.height]).toEqual([50, 40]);
  expect([...context2D(canvas).getImageData(25, 20, 1, 1).data]).toEqual([0, 255, 0, 255]);
});

test("a page drawn in parts looks as if drawn at once, whatever an adjustment layer does", async () => {
  const boxes = Array.from({ length: 9 }, (_, place) => ({
    ...{ x: (place * 37) % 80, y: (place * 53) % 80, w: 30, h: 25 },
    background: ["#c94a70", "#2f6f73", "#e8c15a"][place % 3],
  }));
  const adjustments = { exposure: 20, vignette: 60, clarity: 50, blur: 3, sharpen: 40 };
  const looks: Partial<Layer>[] = [
    { adjustments },
    ...filterCatalogue.map(({ kind }) => ({ filters: [createFilter(kind)] })),
  ];
  for (const look of looks) {
    const design = sampleDesign([...boxes, { kind: "adjust", x: 5, y: 5, w: 90, h: 90, ...look }], {
      width: 300,
      height: 300,
    });
    const [page] = design.artboards;
    const kind = look.filters?.[0].kind ?? "adjustments";
    const drawn = await renderArtboard(design, page, images);
    const joined = createCanvas(300, 300);
    for (const y of [0, 96, 192, 288]) {
      for (const x of [0, 170]) {
        const part = { x, y, w: Math.min(170, 300 - x), h: Math.min(96, 300 - y) };
        context2D(joined).drawImage(await renderArtboard(design, page, images, { part }), x, y);
      }
    }
    const read = (canvas: HTMLCanvasElement) => context2D(canvas).getImageData(0, 0, 300, 300).data;
    const [one, other] = [read(joined), read(drawn)];
    expect(
      one.reduce((most, value, at) => Math.max(most, Math.abs(value - other[at])), 0),
      kind,
    ).toBeLessThan(4);
  }
});

test("a page keeps its edges under an adjustment layer that hangs over them, also after a change", async () => {
  const looks: Partial<Layer>[] = [
    { adjustments: { blur: 10 } },
    ...(["motionBlur", "chromatic", "inkEdges"] as const).map((kind) => ({ filters: [createFilter(kind)] })),
  ];
  for (const look of looks) {
    const over = { x: -10, y: -10, w: 120, h: 120 };
    const pages = ["#000000", "#4080c0"].map((background) =>
      sampleDesign(
        [
          { ...whole, background },
          { kind: "adjust", ...over, ...look },
        ],
        size,
      ),
    );
    const screen = createCanvas(100, 100);
    const painter = createArtboardPainter(screen);
    for (const doc of pages) painter.paint(doc.artboards[0], { doc, images }, { scale: 1, left: 0, top: 0 });
    const file = await renderArtboard(pages[1], pages[1].artboards[0], images);
    for (const canvas of [screen, file]) {
      const { data } = context2D(canvas).getImageData(0, 0, 100, 100);
      const colours = new Set(new Uint32Array(data.buffer));
      expect([...colours], JSON.stringify(look)).toEqual([0xffc08040]);
    }
  }
});

test("a border and a shadow of a frame stay around the picture clipped to it", async () => {
  const stroke = { enabled: true, color: "#0000ff", size: 8, position: "outside", opacity: 1 } as const;
  const design = sampleDesign(
    [
      { x: 30, y: 30, w: 40, h: 40, background: "#ffffff", effects: { stroke } },
      { ...whole, clip: true, background: "#ff0000" },
    ],
    size,
  );
  expect(await pixel(design, 50, 50)).toEqual([255, 0, 0, 255]);
  expect(await pixel(design, 25, 50)).toEqual([0, 0, 255, 255]);
});

test("the Fill of a frame fades the picture in it once, and leaves its border alone", async () => {
  const stroke = { enabled: true, color: "#0000ff", size: 8, position: "outside", opacity: 1 } as const;
  const frame = { x: 30, y: 30, w: 40, h: 40, background: "#ffffff", fillOpacity: 0.6 };
  const picture = { ...whole, clip: true, background: "#ff0000" };
  const black = { ...size, background: "#000000" };
  for (const each of [frame, { ...frame, effects: { stroke } }, { ...frame, maskOnly: true }])
    expect(await pixel(sampleDesign([each, picture], black), 50, 50)).toEqual([153, 0, 0, 255]);
  const bordered = sampleDesign([{ ...frame, effects: { stroke } }, picture], black);
  expect(await pixel(bordered, 25, 50)).toEqual([0, 0, 255, 255]);
});

test("neighbours hang over in the order of the pages; their adjustments and what they hide don't", async () => {
  const design = sampleDesign([{ x: 0, y: 0, w: 60, h: 100, background: "#ff0000" }], size);
  const [page] = design.artboards;
  const beside = (id: string, layers: Partial<Layer>[]): Artboard => ({
    ...page,
    id,
    x: 100,
    layers: sampleDesign(layers, size).artboards[0].layers,
  });
  const green = { x: -50, y: 0, w: 60, h: 100, background: "#00ff00" };
  const grey = { kind: "adjust" as const, x: -100, y: 0, w: 100, h: 100, adjustments: { grayscale: 100 } };
  // Cut to its frame, the photo doesn't reach this page.
  const framed = [
    { x: 0, y: 0, w: 50, h: 100 },
    { ...green, clip: true, background: "#0000ff" },
  ];
  const cut = { ...design, artboards: [page, beside("last", framed)] };
  const before = { ...design, artboards: [beside("first", [green]), page] };
  const after = { ...design, artboards: [page, beside("last", [green, grey])] };
  const draw = async (doc: Design, options = {}) => {
    const canvas = await renderArtboard(doc, page, images, options);
    return [...context2D(canvas).getImageData(55, 50, 1, 1).data];
  };
  expect(await draw(before)).toEqual([255, 0, 0, 255]);
  expect(await draw(after)).toEqual([0, 255, 0, 255]);
  expect(await draw(after, { spill: false })).toEqual([255, 0, 0, 255]);
  expect(await draw(cut)).toEqual([255, 0, 0, 255]);
});

test("smart objects show three levels and no more", async () => {
  const show = (boardID: string) => ({ ...whole, kind: "image" as const, smart: { boardID } });
  const boards = ["a", "b", "c", "d"].map((id, place) => ({
    ...sampleDesign(
      [
        { x: 0, y: 0, w: 20 * (place + 1), h: 100, background: `#0000${place}f` },
        ...(place < 3 ? [{ ...show("bcd"[place]), x: 20, w: 80 }] : []),
      ],
      {
        ...size,
        background: "#ffffff",
      },
    ).artboards[0],
    id,
    x: 300 * place,
  }));
  const design = { ...sampleDesign([show("a")], size), artboards: boards };
  const problem = vi.fn();
  await renderArtboard(design, boards[0], images, { onProblem: problem });
  expect(problem).not.toHaveBeenCalled();
  const deeper = {
    ...boards[0],
    id: "top",
    x: 1500,
    layers: sampleDesign([show("a")], size).artboards[0].layers,
  };
  await renderArtboard({ ...design, artboards: [...boards, deeper] }, deeper, images, { onProblem: problem });
  expect(problem).toHaveBeenCalledOnce();
});

test("blend-if hides the light parts of a whole group", async () => {
  const blendIf = { channel: "gray", self: [0, 0, 100, 100], under: [0, 0, 255, 255] } as const;
  const design = sampleDesign(
    [
      { ...whole, background: "#0000ff" },
      { ...whole, name: "g", kind: "group", blendIf },
      { ...whole, parent: "g", background: "#ffffff" },
      { ...whole, parent: "g", w: 50, background: "#111111" },
    ],
    size,
  );
  expect(await pixel(design, 20, 50)).toEqual([17, 17, 17, 255]);
  expect(await pixel(design, 80, 50)).toEqual([0, 0, 255, 255]);
});

test("a layer that makes room for dark ground stays where a group of its own has none", async () => {
  const blendIf = { channel: "gray", self: [0, 0, 255, 255], under: [100, 120, 255, 255] } as const;
  const design = sampleDesign(
    [
      { ...whole, name: "g", kind: "group", isolated: true },
      { ...whole, parent: "g", w: 50, background: "#000000" },
      { ...whole, parent: "g", background: "#ff0000", blendIf },
    ],
    { ...size, background: "#ffffff" },
  );
  expect(await pixel(design, 20, 50)).toEqual([0, 0, 0, 255]);
  expect(await pixel(design, 80, 50)).toEqual([255, 0, 0, 255]);
});

test("a faint text is as faint where its letters lie on one another", async () => {
  const words = { ...whole, kind: "text", text: "HH", fontSize: 60, letterSpacing: -30 } as const;
  const design = sampleDesign([{ ...words, color: "#000000", opacity: 0.5 }], {
    ...size,
    background: "#ffffff",
  });
  const canvas = await renderArtboard(design, design.artboards[0], images);
  const { data } = context2D(canvas).getImageData(0, 0, 100, 100);
  expect(data.reduce((least, value) => Math.min(least, value))).toBeCloseTo(0x80, -1);
});

test("a group may fade or be masked while its layers blend with what lies below it", async () => {
  const show = (group: Partial<Layer>) =>
    sampleDesign(
      [
        { ...whole, background: "#808080" },
        { ...whole, name: "g", kind: "group", isolated: false, ...group },
        { ...whole, parent: "g", background: "#808080", blendMode: "multiply" },
      ],
      size,
    );
  expect((await pixel(show({ opacity: 0.5 }), 50, 50))[0]).toBeCloseTo(0x60, -1);
  const points = [0, 50].flatMap((x) => [0, 100].map((y) => ({ x, y: x ? 100 - y : y })));
  const mask = {
    enabled: true,
    strokes: [],
    ops: [{ type: "lasso", points, feather: 0, mode: "erase" }],
  } as const;
  expect(await pixel(show({ mask }), 20, 50)).toEqual([0x80, 0x80, 0x80, 255]);
  expect(await pixel(show({ mask }), 80, 50)).toEqual([0x40, 0x40, 0x40, 255]);
});

test("a page shown in another keeps its ground where that one is drawn without", async () => {
  const show = { ...whole, kind: "image" as const, smart: { boardID: "shown" } };
  const design = sampleDesign([show], size);
  const [shown] = sampleDesign([], { ...size, background: "#ff0000" }).artboards;
  const both = { ...design, artboards: [...design.artboards, { ...shown, id: "shown", x: 200 }] };
  expect(await pixel(both, 50, 50, { transparent: true })).toEqual([255, 0, 0, 255]);
});

test("a slide shown on another page has the picture that runs across the carousel", async () => {
  const show = { ...whole, kind: "image" as const, smart: { boardID: "second" } };
  const mockup = sampleDesign([show], size);
  const slides = [[{ ...whole, w: 200, background: "#ff0000" }], []].map((layers, place) => ({
    ...sampleDesign(layers, size).artboards[0],
    ...{ id: place ? "second" : "first", x: 300 + 100 * place },
  }));
  const both = { ...mockup, artboards: [...mockup.artboards, ...slides] };
  expect(await pixel(both, 50, 50)).toEqual([255, 0, 0, 255]);
});

test("a page is not drawn before the font of its number is there", async () => {
  const design = sampleDesign([], size);
  const numbered = { ...design, carousel: { ...design.carousel, pageNumbers: true } };
  await renderArtboard(numbered, numbered.artboards[0], images);
  expect(document.fonts.check('700 20px "Inter"')).toBe(true);
});

test("a selection is cut to what it paints, groups with their contents", async () => {
  const design = sampleDesign(
    [
      { name: "g", kind: "group", opacity: 0.5 },
      { parent: "g", x: 10, y: 20, w: 30, h: 10 },
      { parent: "g", x: 20, y: 60, w: 40, h: 10 },
      whole,
    ],
    size,
  );
  const [page] = design.artboards;
  const canvas = await renderSelectionTrimmed(design, page, ["g"], images, 2);
  expect([canvas.width, canvas.height]).toEqual([100, 100]);
  expect([...context2D(canvas).getImageData(10, 5, 1, 1).data]).toEqual([255, 255, 255, 128]);
  const nothing = await renderSelectionTrimmed(design, page, [], images);
  expect([nothing.width, nothing.height]).toEqual([1, 1]);
  // On a page that no canvas holds, and that counts its pages
  const carousel = { ...design.carousel, pageNumbers: true };
  const wall = { ...page, width: 20_000, height: 20_000 };
  const layers = wall.layers.map((layer) => ({ ...layer, w: layer.w / 100, h: layer.h / 100 }));
  const wide = { ...design, carousel, artboards: [{ ...wall, layers }] };
  const sticker = await renderSelectionTrimmed(wide, wide.artboards[0], ["layer-1"], images, 2);
  expect([sticker.width, sticker.height]).toEqual([120, 40]);
});

test("which layers are painted, and with what clipped to them", () => {
  const design = sampleDesign([
    { name: "base", hidden: true },
    { name: "gone", clip: true },
    { name: "grade", kind: "adjust" },
    { name: "own", clip: true },
    { name: "on own", clip: true },
    { name: "mask", maskOnly: true },
    { name: "masks", kind: "group", maskOnly: true },
    { name: "in masks", parent: "masks" },
    { name: "passes", kind: "group" },
    { name: "inside", parent: "passes" },
  ]);
  const units = (state = {}) =>
    layerUnits(design.artboards[0], null, { doc: design, images, ...state }).map(({ layer, clips }) =>
      [layer, ...clips].map(({ name }) => name).join(" < "),
    );
  expect(units()).toEqual(["grade", "own < on own", "inside"]);
  expect(units({ skip: new Set(["own"]) })).toEqual(["grade", "inside"]);
  expect(units({ only: new Set(["on own", "inside"]) })).toEqual(["own < on own", "inside"]);
  expect(units({ overrides: new Map([["base", { hidden: undefined }]]) })[0]).toBe("base < gone");
});

test.each([
  [{ fit: "cover" }, { x: -50, y: 0, w: 200, h: 100 }],
  [{ fit: "fill" }, { x: -50, y: 0, w: 200, h: 100 }],
  [
    { fit: "fill", paint: true },
    { x: 0, y: 0, w: 100, h: 100 },
  ],
  [
    { fit: "contain", position: "bottom" },
    { x: 0, y: 50, w: 100, h: 50 },
  ],
  [{ crop: { x: 0, y: 0, zoom: 0.01 } }, { x: 0, y: 0, w: 10, h: 5 }],
] as const)("a picture placed by %o", (layer, rect) => {
  expect(imageDrawRect({ w: 400, h: 200 }, 100, 100, layer)).toEqual(rect);
});

test.each([
  ["fill", "an edge of the picture"],
  ["cover", "what lies within"],
  ["contain", "the page"],
] as const)("a picture in four corners with the fit %s begins with %s", async (fit, first) => {
  const wide = paintedCanvas(200, 100, "#0000ff", ["#ff0000", 0, 0, 40, 100]);
  const corners = [0, 100, 100, 0].map((x, corner) => ({ x, y: corner < 2 ? 0 : 100 }));
  const layer = { ...whole, kind: "image", src: pictures.addCanvas(wide), fit, quad: corners } as const;
  const design = sampleDesign([layer], { ...size, background: "#ffffff" });
  const shown = { fill: [255, 0, 0, 255], cover: [0, 0, 255, 255], contain: [255, 255, 255, 255] }[fit];
  expect(await pixel(design, 10, 10), first).toEqual(shown);
});

test.each([
  [127, 1],
  [164, 0.5],
  [199, 1 / 72],
  [200, 0],
  [201, 0],
])("blend-if from 128 to 200 leaves %i a weight of %f", (value, weight) => {
  expect(blendIfWeight(value, [0, 0, 128, 200])).toBeCloseTo(weight, 5);
  expect(blendIfWeight(255, [0, 0, 255, 255])).toBe(1);
});

test("a very large picture turns sharp on the screen, and is sharp at once in files", async () => {
  const large = createCanvas(6000, 4000);
  const context = context2D(large);
  context.fillRect(0, 0, 6000, 4000);
  context.fillStyle = "#ffffff";
  for (let x = 0; x < 6000; x += 2) context.fillRect(x, 0, 1, 4000);
  const assets = { large: { src: pictures.addCanvas(large) } };
  const photo = { ...whole, kind: "image" as const, assetID: "large", crop: { x: 50, y: 50, zoom: 40 } };
  const design = sampleDesign([photo], size, { assets });
  const [page] = design.artboards;
  /** How much neighbours differ along a row of black and white */
  const contrast = (canvas: HTMLCanvasElement) => {
    const row = context2D(canvas)
      .getImageData(20, 50, 40, 1)
      .data.filter((_, place) => place % 4 === 0);
    return (
      row.slice(1).reduce((sum, value, place) => sum + Math.abs(value - row[place]), 0) / (row.length - 1)
    );
  };
  expect(contrast(await renderArtboard(design, page, images))).toBeGreaterThan(240);
  const screen = createCanvas(100, 100);
  const arrived = new Promise<void>((resolve) => images.listen(resolve));
  const state = { doc: design, images, asyncGrade: true };
  drawArtboard(context2D(screen), page, state);
  expect(contrast(screen)).toBeLessThan(200);
  await arrived;
  drawArtboard(context2D(screen), page, state);
  expect(contrast(screen)).toBeGreaterThan(240);

  const faint = sampleDesign([{ ...photo, opacity: 0.5 }], size, { assets });
  drawArtboard(context2D(screen), faint.artboards[0], { ...state, doc: faint });
  const darkest = Math.min(...context2D(screen).getImageData(20, 50, 40, 1).data);
  expect(darkest).toBeGreaterThan(110);
});
