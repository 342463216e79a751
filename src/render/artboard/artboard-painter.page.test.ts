/*
 * Takes one long-lived painter through drags, strokes, zooms, failures and drawings split over
 * frames, then compares its canvas with the same design drawn afresh on another one. The fresh
 * picture comes from drawArtboard itself or from the first paint of a new painter, which has no
 * earlier drawing to build on. Designs are replaced rather than altered: a step makes a new
 * design, paints it and compares. A painter remembers its earlier calls, so the order of paints in
 * a test is part of what is tested. Blending, scaling and workers leave small differences, so
 * pictures are compared within limits.
 */
import { expect, test, vi } from "vitest";
import { sharesMemory } from "../../base/shared-memory.ts";
import { layerBlendModes } from "../../design/blend-modes.ts";
import { defaultDropShadow } from "../../design/layer-effects.ts";
import type { Design, Layer, Rect } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { defaultBevel } from "../effects/bevel-options.ts";
import { ImageCache } from "../image-cache.ts";
import { type ArtboardView, createArtboardPainter } from "./artboard-painter.ts";
import { drawArtboard } from "./draw-artboard.ts";
import { setLiveLayerCanvas } from "./live-canvas.ts";
import { sampleDesign } from "./sample-design.ts";

const images = new ImageCache();
/**
 * The corner lies off zero on purpose for the comparison: at left 0 and top 0 the painter may
 * stretch the page vertically to end on a whole row of pixels, which the plain transform in
 * expectWhole doesn't do.
 */
const view = { scale: 0.8, left: 20, top: 10 };

/**
 * The sky and the twelve dots already come to thirteen, one more than the painter's fewUnits, so
 * pictures of what lies below and above a change are worth keeping. The rest brings in a clip, a
 * faded group, an adjustment that blurs its surroundings, and a turned layer that blends.
 */
const layers: Partial<Layer>[] = [
  { name: "sky", x: 0, y: 0, w: 100, h: 100, background: "#c9dcec" },
  ...Array.from({ length: 12 }, (_, i) => ({
    name: `dot${i}`,
    shape: "ellipse" as const,
    x: (i * 37) % 80,
    y: (i * 53) % 80,
    w: 24,
    h: 20,
    background: ["#c94a70", "#2f6f73", "#e8c15a"][i % 3],
    blendMode: i % 4 === 1 ? ("multiply" as const) : undefined,
  })),
  { name: "frame", shape: "star", x: 10, y: 40, w: 40, h: 40, effects: { dropShadow: defaultDropShadow } },
  { name: "inFrame", x: 5, y: 50, w: 40, h: 20, background: "#6f2d72", clip: true },
  { name: "group", kind: "group", x: 50, y: 10, w: 40, h: 40, opacity: 0.6 },
  { name: "a", parent: "group", x: 50, y: 10, w: 25, h: 25, background: "#111111" },
  { name: "b", parent: "group", x: 60, y: 20, w: 25, h: 25, background: "#ffffff" },
  {
    name: "grade",
    kind: "adjust",
    x: 30,
    y: 30,
    w: 50,
    h: 50,
    adjustments: { exposure: 20, vignette: 40, blur: 12 },
  },
  { name: "top", x: 30, y: 5, w: 15, h: 60, rotation: 30, background: "#ff8800", blendMode: "soft-light" },
];

/**
 * Makes a new object for the named layer, even from an empty patch, and leaves the others
 * identical, so that a painter can tell by identity what may have changed. The given design stays
 * as it was. Only the first artboard is carried over.
 */
const change = (design: Design, name: string, patch: Partial<Layer>): Design => {
  const [board] = design.artboards;
  const changed = board.layers.map((layer) => (layer.name === name ? { ...layer, ...patch } : layer));
  return { ...design, artboards: [{ ...board, layers: changed }] };
};

/** The largest difference of any 4 × 4 pixels: edges are softened a little otherwise on each canvas. */
function difference(a: HTMLCanvasElement, b: HTMLCanvasElement): number {
  // A canvas of 300 pixels is read as 75 × 75, so a shifted edge is averaged with its neighbours,
  // while a missing or misplaced area still shows. The sides should be multiples of four.
  const read = (canvas: HTMLCanvasElement) => {
    const { width, height } = canvas;
    const small = context2D(createCanvas(width / 4, height / 4));
    small.imageSmoothingQuality = "high";
    small.drawImage(canvas, 0, 0, width / 4, height / 4);
    return small.getImageData(0, 0, width / 4, height / 4).data;
  };
  const [one, two] = [read(a), read(b)];
  // Gives the worst single channel, alpha included, not a mean. Both canvases must be equally
  // large, since values are paired by their place.
  return one.reduce((most, value, place) => Math.max(most, Math.abs(value - two[place])), 0);
}

/**
 * Draws without any painter, hence without kept pictures. It fits only canvases of 300 × 300 that
 * were painted with `view`; the tests with other sizes bring their own comparison.
 */
function expectWhole(canvas: HTMLCanvasElement, design: Design, step: string): void {
  const whole = createCanvas(300, 300);
  const context = context2D(whole);
  // Puts the artboard's point (20, 10) on the canvas's corner: 20 × 0.8 - 16 = 0 and 10 × 0.8 - 8
  // = 0.
  context.setTransform(view.scale, 0, 0, view.scale, -view.left * view.scale, -view.top * view.scale);
  drawArtboard(context, design.artboards[0], { doc: design, images });
  expect(difference(canvas, whole), step).toBeLessThan(20);
}

test("a drawing that fails halfway spoils none of the next ones", () => {
  const canvas = createCanvas(300, 300);
  const painter = createArtboardPainter(canvas);
  const paint = (design: Design) => painter.paint(design.artboards[0], { doc: design, images }, view);
  const design = sampleDesign(layers);
  paint(design);
  // Fails only at the first clearRect after this, on whichever canvas that is. In a partial
  // repaint the painter has by then saved its context and clipped it to the changed region; if
  // that clip stayed, later drawings would be confined to it.
  const broken = vi.spyOn(CanvasRenderingContext2D.prototype, "clearRect").mockImplementationOnce(() => {
    throw new Error("no memory");
  });
  const moved = change(design, "top", { x: 60 });
  expect(() => paint(moved)).toThrow("no memory");
  broken.mockRestore();
  // Changes another layer than the one that failed. The canvas has to show both the new sky and
  // the move that never got drawn, which works because the painter forgets what it took for shown.
  paint(change(moved, "sky", { background: "#446688" }));
  expectWhole(canvas, change(moved, "sky", { background: "#446688" }), "the next drawing");
});

test("a stroke on a live canvas shows at once, also under a clip and a turned frame", () => {
  const canvas = createCanvas(300, 300);
  const painter = createArtboardPainter(canvas);
  const frame: Partial<Layer> = { shape: "ellipse", x: 10, y: 10, w: 80, h: 70, background: "#c9dcec" };
  const design = sampleDesign([
    frame,
    {
      name: "paint",
      kind: "image",
      paint: true,
      clip: true,
      x: 5,
      y: 20,
      w: 90,
      h: 60,
      rotation: 25,
      flipX: true,
      adjustments: { blur: 8 },
    },
    { x: 40, y: 0, w: 10, h: 100, background: "#e8c15a", blendMode: "multiply" },
  ]);
  // Has its own size, unrelated to that of the layer on the page, so the dabs have to be mapped
  // through scaling, flipping and turning.
  const live = createCanvas(500, 400);
  const brush = context2D(live);
  setLiveLayerCanvas("paint", live);
  for (let step = 0; step < 6; step++) {
    // Steps are smaller than the dabs, so neighbours overlap by 30 × 20 pixels. The last one
    // begins at (300, 250) and ends at (390, 320), still within the 500 × 400 canvas.
    const dab = { x: 60 * step, y: 50 * step, w: 90, h: 70 };
    brush.fillStyle = `hsl(${step * 50} 80% 40%)`;
    brush.fillRect(dab.x, dab.y, dab.w, dab.h);
    // Names the part that is new since the last call, in the live canvas's own pixels. The design
    // stays the same object throughout, so this is what tells the painter of a change; the layer's
    // blur carries it further than the dab itself.
    setLiveLayerCanvas("paint", live, dab);
    painter.paint(design.artboards[0], { doc: design, images, asyncGrade: true }, view);
    expectWhole(canvas, design, `dab ${step}`);
  }
  // The registration isn't tied to a painter: the reference drawing finds the live canvas without
  // being handed it. Taking it away leaves both with the design alone, and keeps it from outliving
  // the test.
  setLiveLayerCanvas("paint", null);
  painter.paint(design.artboards[0], { doc: design, images, asyncGrade: true }, view);
  expectWhole(canvas, design, "the stroke is committed");
});

test("a layer dragged under blended ones looks as it does after it was let go", () => {
  // Six modes meet 24 sheets, so each comes four times. `undefined` puts plain sheets between the
  // blending ones, so that the layers above the dragged one are not all of one sort.
  const modes = ["multiply", "screen", undefined, "hard-light", "multiply", "overlay"] as const;
  const blended = Array.from({ length: 24 }, (_, i) => ({
    name: `sheet${i}`,
    shape: i % 2 ? ("ellipse" as const) : ("rect" as const),
    x: (i * 7) % 30,
    y: (i * 11) % 40,
    w: 60,
    h: 60,
    opacity: i % 3 ? 1 : 0.4,
    background: ["#c9a4b0", "#2f6f73", "#f8d17a"][i % 3],
    blendMode: modes[i % modes.length],
  }));
  let design = sampleDesign([{ x: 0, y: 0, w: 100, h: 100, background: "#c9dcec" }, ...blended]);
  // The 90,000 pixels here are fewer than the painter's manyPixels, so the drag runs on kept
  // pictures drawn on the canvas, not on a blend stack. The tests with 1200 pixels a side take
  // that other way.
  const canvas = createCanvas(300, 300);
  const painter = createArtboardPainter(canvas);
  const paint = (moving: boolean) =>
    painter.paint(design.artboards[0], { doc: design, images, asyncGrade: true, moving }, view);
  const pixels = () => context2D(canvas).getImageData(0, 0, 300, 300).data;
  paint(false);
  for (let x = 0; x < 30; x += 5) {
    design = change(design, "sheet3", { x });
    paint(true);
    expectWhole(canvas, design, `at ${x}`);
  }
  const dragged = pixels();
  // The design is the same as in the last moving frame. What gets painted again is the region the
  // painter noted as rough during the drag.
  paint(false);
  const settled = pixels();
  const fresh = createCanvas(300, 300);
  createArtboardPainter(fresh).paint(design.artboards[0], { doc: design, images, asyncGrade: true }, view);
  // The mean over all channels, which a few odd edge pixels hardly move: of 360,000 values, a mean
  // of 0.2 allows 72,000 in total. It finds a faint tint over a wide area that the limit of 20
  // would let pass.
  const apart = (a: Uint8ClampedArray, b: Uint8ClampedArray) =>
    a.reduce((sum, value, place) => sum + Math.abs(value - b[place]!), 0) / a.length;
  expect(apart(settled, dragged)).toBeLessThan(1);
  expect(apart(settled, context2D(fresh).getImageData(0, 0, 300, 300).data)).toBeLessThan(0.2);
});

test.each([
  ["a layer", "sheet5"],
  ["a group that only gathers its layers", "group"],
])(
  "%s that was expected to be dragged looks right from the first step on, and after other changes",
  async (_what, name) => {
    // Gives 1,440,000 pixels, so that a moved layer can cover more than manyPixels. Below that,
    // `prepare` answers true at once and nothing would be tested.
    const size = 1200;
    const whole = { x: 0, y: 0, w: size, h: size };
    const wide = { scale: 3, left: 0, top: 0 };
    // Sheets 5, 6 and 7 go into the group; spreading `false` adds nothing to the others. A group
    // that only gathers is drawn as its layers, so the fourteen sheets alone must exceed the
    // painter's limit of twelve units.
    const sheets = Array.from({ length: 14 }, (_, place) => ({
      name: `sheet${place}`,
      ...{ x: place, y: 2 * place, w: 60, h: 70, background: ["#c9a4b0", "#2f6f73", "#f8d17a"][place % 3] },
      blendMode: (["multiply", "screen", "overlay"] as const)[place % 3],
      ...(place > 4 && place < 8 && { parent: "group" }),
    }));
    let design = sampleDesign([{ name: "group", kind: "group", x: 5, y: 10, w: 62, h: 74 }, ...sheets]);
    const { layers } = design.artboards[0];
    // Holds the layers as they were at the start. `shift` adds to those places, so 7 and then 15
    // means 15 from the start, not 22. For the group, its three sheets move along with it.
    const moved = layers.filter((layer) => layer.name === name || (name === "group" && layer.parent));
    const shift = (by: number) => {
      for (const layer of moved) design = change(design, layer.name!, { x: layer.x + by });
    };
    const canvas = createCanvas(size, size);
    const painter = createArtboardPainter(canvas);
    const paint = (on: typeof painter, moving: boolean) =>
      on.paint(design.artboards[0], { doc: design, images, asyncGrade: true, moving }, wide);
    const prepare = async () => {
      const { id } = layers.find((layer) => layer.name === name)!;
      let steps = 1;
      // With `isOver` true from the outset, a call does as little as it can, which makes the
      // number of calls a measure of the work. The pause in between lets other tasks run.
      while (!painter.prepare(design.artboards[0], new Set([id]), whole, () => true)) {
        steps += 1;
        await new Promise((resolve) => setTimeout(resolve));
      }
      return steps;
    };
    const expectSame = (step: string) => {
      const fresh = createCanvas(size, size);
      paint(createArtboardPainter(fresh), false);
      expect(difference(canvas, fresh), step).toBeLessThan(20);
    };
    paint(painter, false);
    // Also guards the test itself: had `prepare` found nothing worth doing, it would have answered
    // true in the first step.
    expect(await prepare()).toBeGreaterThan(5);
    for (const by of [7, 15]) {
      shift(by);
      paint(painter, true);
      // The painter sets `pixels` only when a stack has blended the change; after plain painting
      // it is null. Without this, a fallback to the plain way would go unnoticed, as it looks the
      // same.
      expect(painter.pixels, "blended from what was prepared").not.toBeNull();
      expectSame(`${by} further`);
    }
    paint(painter, false);
    // Letting go drops what was kept for the drag but not what is ready for the next one, so a
    // single call finds everything done.
    expect(await prepare(), "steps for the same layer once more").toBe(1);
    // Makes the prepared pictures stale. With a unit for each sheet, those for sheet5 cover eight
    // units above it, but only four lie above sheet9: more is covered than stayed the same, so the
    // painter must discard them.
    design = change(design, "sheet9", { background: "#7a1030" });
    paint(painter, false);
    shift(25);
    paint(painter, true);
    expectSame("after a change above");
  },
);

test("a layer dragged under many large blended ones comes a frame later, and nothing is left out", async () => {
  const size = 1200;
  const whole = { x: 0, y: 0, w: size, h: size };
  const wide = { scale: 3, left: 0, top: 0, mayLag: true };
  const modes = layerBlendModes.filter((mode) => mode !== "normal");
  // Each sheet is a pixel of its measure narrower than the one before, so their right edges lie
  // side by side and a sheet left out would show there.
  let design = sampleDesign([
    { name: "dragged", x: 0, y: 0, w: 90, h: 100, background: "#7a1030" },
    ...modes.map((blendMode, place) => ({
      ...{ x: 0, y: 0, w: 100 - place, h: 100, opacity: 0.5, blendMode },
      background: ["#c9a4b0", "#2f6f73", "#f8d17a"][place % 3],
    })),
  ]);
  const canvas = createCanvas(size, size);
  const painter = createArtboardPainter(canvas);
  const paint = (on: typeof painter, moving: boolean) =>
    on.paint(design.artboards[0], { doc: design, images, asyncGrade: true, moving }, wide);
  const expectSame = (step: string) => {
    const fresh = createCanvas(size, size);
    paint(createArtboardPainter(fresh), false);
    expect(difference(canvas, fresh), step).toBeLessThan(20);
  };
  const dragTo = (x: number) => {
    design = change(design, "dragged", { x });
    paint(painter, true);
  };
  paint(painter, false);
  // Everything must be ready before the drag, or the first frames might be held back for want of
  // pictures rather than for the blending that workers do.
  while (!painter.prepare(design.artboards[0], new Set(["dragged"]), whole, () => true))
    await new Promise((resolve) => setTimeout(resolve));
  for (const x of [10, 20, 30]) dragTo(x);
  // Where there are processors for workers
  expect(painter.isBehind).toBe(sharesMemory && navigator.hardwareConcurrency > 3);
  // The same design once more: this call only puts down what the workers have blended, and leaves
  // nothing outstanding.
  paint(painter, true);
  expect(painter.isBehind).toBe(false);
  expectSame("the hand rests");
  dragTo(40);
  design = change(design, "dragged", { x: 8 });
  // Position 40 may still be with the workers. A paint that isn't moving throws their picture
  // away, and must cover both where the layer was going and where it is now.
  paint(painter, false);
  expectSame("taken back at once");
});

test.each<[string, (place: number) => Partial<Layer>[]]>([
  [
    "extra fills that blend with the ground",
    (place) => [
      {
        ...{
          name: `sheet${place}`,
          shape: "ellipse",
          x: place * 4,
          y: 5,
          w: 20,
          h: 20,
          background: "#b08040",
        },
        appearance: [
          {
            position: "below",
            kind: "fill",
            color: "#40a0c0",
            blend: "difference",
            offset: { x: 20, y: 90 },
          },
        ],
      },
    ],
  ],
  [
    "faded groups that blur and blend with the ground",
    (place) => {
      // Places 0, 4, 8 and 12 become groups, all at x 0; the other ten are faint sheets further
      // right. The group isn't isolated, so its overlay and blur work on what lies below it,
      // including the dragged layer.
      const box = { x: (place % 4) * 15, y: 20, w: 40, h: 50 };
      const name = `group${place}`;
      if (place % 4) return [{ ...box, name, background: "#e8c15a", opacity: 0.3, blendMode: "multiply" }];
      return [
        { ...box, name, kind: "group", opacity: 0.6, isolated: false },
        { ...box, name: `over${place}`, parent: name, background: "#a06020", blendMode: "overlay" },
        { ...box, name: `blur${place}`, parent: name, kind: "adjust", adjustments: { blur: 20 } },
      ];
    },
  ],
])("a layer dragged under %s shows as if all were painted", (_what, above) => {
  let design = sampleDesign([
    { x: 0, y: 0, w: 100, h: 100, background: "#c9dcec" },
    { name: "dragged", x: 5, y: 30, w: 30, h: 30, background: "#7a1030" },
    ...Array.from({ length: 14 }, (_, place) => above(place)).flat(),
  ]);
  const canvas = createCanvas(300, 300);
  const painter = createArtboardPainter(canvas);
  // Goes from x 5 to 47 in steps of 6. The last three steps still change the layer, but without a
  // hand: pictures kept for the drag may not serve there, and new ones are kept because the same
  // place changes again.
  for (const [step, moving] of [false, true, true, true, true, false, false, false].entries()) {
    design = change(design, "dragged", { x: 5 + 6 * step });
    painter.paint(design.artboards[0], { doc: design, images, asyncGrade: true, moving }, view);
    expectWhole(canvas, design, `step ${step}`);
  }
});

test("painting only what changed shows the same as painting everything", () => {
  const canvas = createCanvas(300, 300);
  const painter = createArtboardPainter(canvas);
  let design = sampleDesign(layers);
  const drag = (name: string) => [0, 3, 7, 12, 20].map((x) => [name, { x: 10 + x, y: 20 + x / 2 }] as const);
  // The edits build on one another. Repeated ones on a layer lead the painter to keep pictures,
  // and the next layer's edit must then not be drawn with outdated ones. The empty patch and the
  // unchanged name give new objects that look the same.
  const edits: (readonly [string, Partial<Layer>])[] = [
    ["dot3", {}],
    ...drag("dot3"),
    ["dot3", { z: 175 }],
    ...drag("dot3"),
    ["frame", { rotation: 20 }],
    ["inFrame", { x: 20 }],
    ["a", { background: "#00aa55" }],
    ["b", { hidden: true }],
    ["group", { opacity: 0.8 }],
    ["frame", { name: "frame" }],
    ["a", { x: 55 }],
    ["grade", { x: 10 }],
    ["sky", { background: "#ffeecc" }],
    ...drag("top"),
    ["dot7", { blendMode: "difference" }],
  ];
  for (const [name, patch] of edits) {
    design = change(design, name, patch);
    painter.paint(design.artboards[0], { doc: design, images, asyncGrade: true }, view);
    expectWhole(canvas, design, `${name} ${JSON.stringify(patch)}`);
  }
});

test("a page that is drawn over several frames looks as if drawn at once, even if a hand comes between", () => {
  let design = sampleDesign(layers);
  const canvas = createCanvas(300, 300);
  const painter = createArtboardPainter(canvas);
  const paint = (moving: boolean, more: Partial<ArtboardView>) =>
    painter.paint(
      design.artboards[0],
      { doc: design, images, asyncGrade: true, moving },
      { ...view, ...more },
    );
  // Counts the calls until the drawing is complete, but gives up after `most`. As time is over
  // from the start, the first call draws only the background and each later one a single unit.
  const steps = (most: number, more: Partial<ArtboardView> = {}) => {
    for (let count = 1; count <= most; count++) {
      paint(false, { ...more, isOver: () => true });
      if (!painter.isUnderWay) return count;
    }
    return most;
  };
  expect(steps(100)).toBeGreaterThan(10);
  expectWhole(canvas, design, "over all frames");

  painter.forget();
  // Five calls draw the background, the sky and dots 0 to 2. So dot2 has just been drawn where it
  // was when the next line moves it, and that old place has to be cleared.
  steps(5);
  design = change(design, "dot2", { x: 40, y: 50 });
  // Without `isOver` somebody is waiting, so this one call has to complete the drawing and bring
  // in the change.
  paint(true, {});
  expect(painter.isUnderWay).toBe(false);
  paint(false, {});
  expectWhole(canvas, design, "moved in the middle");

  // Leaves a drawing half done at 0.7. The next call asks for 0.8 again and must start over
  // instead of adding the remaining units at another size.
  steps(5, { scale: 0.7 });
  steps(100);
  expectWhole(canvas, design, "at another zoom in the middle");
});

test("effects that the screen can't wait for come once they are worked out", () => {
  const canvas = createCanvas(300, 300);
  const painter = createArtboardPainter(canvas);
  // Opaque black over a light yellow: whether the effect is there shows in the sum of all pixels.
  const cover = { enabled: true, color: "#000000", opacity: 1, blend: "normal" } as const;
  const design = sampleDesign(
    [10, 40, 70].map((x) => ({
      x,
      y: 30,
      w: 20,
      h: 20,
      background: "#e8c15a",
      effects: { colorOverlay: cover },
    })),
  );
  const state = { doc: design, images, asyncGrade: true, late: () => true };
  const brightness = () =>
    context2D(canvas)
      .getImageData(0, 0, 300, 300)
      .data.reduce((sum, value) => sum + value);
  painter.paint(design.artboards[0], state, view);
  const plain = brightness();
  expect(painter.waiting).toBe(3);
  expect(painter.finish(() => false)).toBe(true);
  // `finish` draws into the painter's own context but under an empty clip, so the effects are
  // worked out and kept without a visible trace. Only the next paint shows them.
  expect(brightness()).toBe(plain);
  painter.paint(design.artboards[0], state, view);
  expect(painter.waiting).toBe(0);
  expectWhole(canvas, design, "finished");
});

test("at another zoom effects show as they were until workers have done them anew", async () => {
  const canvas = createCanvas(600, 600);
  const painter = createArtboardPainter(canvas);
  const design = sampleDesign([
    { x: 10, y: 10, w: 80, h: 60, background: "#e8c15a", effects: { bevel: defaultBevel } },
    {
      x: 20,
      y: 40,
      w: 75,
      h: 50,
      shape: "ellipse",
      effects: { dropShadow: defaultDropShadow },
      opacity: 0.6,
    },
    { name: "top", x: 5, y: 80, w: 90, h: 10, background: "#2f6f73" },
  ]);
  const paint = (on: typeof painter, scale: number, late = () => true) => {
    // The comparison gets a cache of its own. Sharing one could hand its finished effects to the
    // painter under test, which would then have nothing left to wait for.
    const state = { doc: design, images: on === painter ? images : new ImageCache(), asyncGrade: true };
    on.paint(design.artboards[0], { ...state, ...(on === painter && { late }) }, { scale, left: 0, top: 0 });
  };
  const wanted = createCanvas(600, 600);
  paint(createArtboardPainter(wanted), 2);
  // Nothing may come late here, so the effects exist at scale 1. They are what stands in at scale
  // 2, which is why `lacks` is false below although two units wait.
  paint(painter, 1, () => false);
  paint(painter, 2);
  expect([painter.waiting, painter.lacks]).toEqual([2, false]);
  expect(difference(canvas, wanted), "stretched").toBeLessThan(40);
  expect(
    painter.finish(() => false),
    "workers take their time",
  ).toBe(false);
  await expect.poll(() => painter.finish(() => false)).toBe(true);
  paint(painter, 2);
  expect(painter.waiting).toBe(0);
  expect(difference(canvas, wanted), "finished").toBeLessThan(3);
});

test("workers also make the effects of a group whose layers have their own", async () => {
  const canvas = createCanvas(600, 600);
  const painter = createArtboardPainter(canvas);
  const design = sampleDesign([
    { name: "group", kind: "group", x: 10, y: 10, w: 80, h: 80, effects: { dropShadow: defaultDropShadow } },
    { parent: "group", x: 10, y: 10, w: 80, h: 80, background: "#e8c15a", effects: { bevel: defaultBevel } },
  ]);
  const twice = { scale: 2, left: 0, top: 0 };
  const paint = () =>
    painter.paint(design.artboards[0], { doc: design, images, asyncGrade: true, late: () => true }, twice);
  paint();
  expect(painter.waiting).toBe(1);
  // Takes several calls: the group's shadow has to wait for the bevel inside it, so the group is
  // put back and taken up again once the workers' jobs are through.
  await expect.poll(() => painter.finish(() => false)).toBe(true);
  paint();
  expect(painter.waiting, "nothing is left to the page").toBe(0);
  const wanted = createCanvas(600, 600);
  const fresh = { doc: design, images: new ImageCache(), asyncGrade: true };
  createArtboardPainter(wanted).paint(design.artboards[0], fresh, twice);
  expect(difference(canvas, wanted)).toBeLessThan(3);
});

test.each([
  ["a photo", 300],
  ["a large photo", 1000],
])(
  "%s dragged under photos in any blend mode shows as if all were painted, in sight and beside it",
  (_what, side) => {
    // Both sizes show the same part of the artboard: 300 pixels at 0.8, or 1000 at about 2.67. The
    // small canvas stays below manyPixels with 90,000, the large one can exceed it.
    const near = { ...view, scale: (view.scale * side) / 300 };
    const photo = createCanvas(400, 300);
    const brush = context2D(photo);
    const ramp = brush.createLinearGradient(0, 0, 400, 300);
    for (const [place, colour] of ["#1d2b53", "#e0795b", "#f9d48a", "#2f6f73"].entries())
      ramp.addColorStop(place / 3, colour);
    brush.fillStyle = ramp;
    brush.fillRect(0, 0, 400, 300);
    const assets = { photo: { id: "photo", src: pictures.addCanvas(photo) } };
    const photos = layerBlendModes.map((blendMode, place) => ({
      ...{
        name: `photo${place}`,
        kind: "image" as const,
        assetID: "photo",
        fit: "cover" as const,
        blendMode,
      },
      ...{ x: (place * 7) % 30, y: (place * 11) % 40, w: 60, h: 50, opacity: place % 3 ? 1 : 0.5 },
    }));
    let design = sampleDesign(photos, {}, { assets });
    const canvas = createCanvas(side, side);
    const painter = createArtboardPainter(canvas);
    const paint = (moving: boolean, seen?: Rect) => {
      const state = { doc: design, images, asyncGrade: true, moving };
      painter.paint(design.artboards[0], state, { ...near, ...(seen && { seen }) });
    };
    /** Edges may lie half a pixel off while something moves, which some modes make much of. */
    const expectNearly = (step: string, most = 1) => {
      const whole = createCanvas(side, side);
      const fresh = { doc: design, images, asyncGrade: true };
      createArtboardPainter(whole).paint(design.artboards[0], fresh, near);
      const [shown, wanted] = [canvas, whole].map(
        (each) => context2D(each).getImageData(0, 0, side, side).data,
      );
      const apart = shown.reduce((sum, value, at) => sum + Math.abs(value - wanted[at]), 0) / shown.length;
      expect(apart, step).toBeLessThan(most);
    };
    paint(false);
    for (let x = 0; x < 30; x += 5) {
      design = change(design, "photo3", { x });
      paint(true);
      expectNearly(`at ${x}`);
    }
    const half = { x: 0, y: 0, w: side / 2, h: side };
    design = change(design, "photo10", { x: 45, y: 45 });
    paint(true, half);
    // Only the view grows, the design is unchanged. The right half was skipped in the frame
    // before, and must be made good because what is in sight differs.
    paint(true, { ...half, w: side });
    expectNearly("the view has moved on");
    design = change(design, "photo10", { x: 30 });
    paint(true, half);
    paint(false);
    // Far stricter than during the move: once let go, everything the gesture left rough or unseen
    // has been painted anew.
    expectNearly("let go", 0.05);
  },
);
