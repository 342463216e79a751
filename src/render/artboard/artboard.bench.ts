/*
 * Times how long an artboard takes to draw when one of its layers moves, first through a painter
 * kept from frame to frame, then by drawing the whole board again. Both runs share a canvas, an
 * image cache and a design that each frame replaces with a moved copy, so the second run goes on
 * from where the first left the layer. A last benchmark draws a layer with effects from an empty
 * cache.
 */
import { bench, describe } from "vitest";
import { layerBlendModes } from "../../design/blend-modes.ts";
import { defaultDropShadow, defaultStroke } from "../../design/layer-effects.ts";
import { replaceLayers } from "../../design/layer-tree.ts";
import type { Design, Layer } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { defaultBevel } from "../effects/bevel-options.ts";
import { ImageCache } from "../image-cache.ts";
import { createArtboardPainter } from "./artboard-painter.ts";
import { drawArtboard } from "./draw-artboard.ts";
import { sampleDesign } from "./sample-design.ts";

const page = { width: 2000, height: 1500 };
const view = { scale: 1, left: 0, top: 0 };
const colours = ["#c94a70", "#2f6f73", "#e8c15a"];

/**
 * Positions are percentages of the page, and the remainder keeps a layer inside it: with w 20,
 * place 25 gets x 925 % 80 = 45 and y 1325 % 80 = 45.
 */
const scattered = (count: number, w: number, more: (place: number) => Partial<Layer> = () => ({})) =>
  sampleDesign(
    Array.from({ length: count }, (_, place) => ({
      x: (place * 37) % (100 - w),
      y: (place * 53) % (100 - w),
      w,
      h: w,
      background: colours[place % 3],
      ...more(place),
    })),
    page,
  );

const badge: Partial<Layer> = {
  shape: "star",
  x: 5,
  y: 5,
  w: 75,
  h: 80,
  background: "#c94a70",
  effects: { dropShadow: defaultDropShadow, stroke: defaultStroke, bevel: defaultBevel },
};

/** One layer moves a little with every frame. */
function moving(name: string, start: Design, id: string): void {
  describe(name, () => {
    const canvas = createCanvas(page.width, page.height);
    const painter = createArtboardPainter(canvas);
    const images = new ImageCache();
    let design = start;
    let step = 0;
    const next = () => {
      step += 1;
      const [board] = design.artboards;
      // Steps 1 to 39 go right and 40 to 79 go back, so the layer strays at most 39 × 0.2 = 7.8
      // from its start, however many frames run.
      const dx = step % 80 < 40 ? 0.2 : -0.2;
      const layers = replaceLayers(board.layers, new Set([id]), (layer) => ({ ...layer, x: layer.x + dx }));
      design = { ...design, artboards: [{ ...board, layers }] };
      return { board: design.artboards[0], state: { doc: design, images, moving: true } };
    };
    const finish = () => context2D(canvas).getImageData(0, 0, 1, 1);
    bench("only what changed", () => {
      const { board, state } = next();
      painter.paint(board, state, view);
      finish();
    });
    bench("everything anew", () => {
      const { board, state } = next();
      const context = context2D(canvas);
      // The painter uses this same context, so a transform left on it must not shift this drawing.
      context.setTransform(1, 0, 0, 1, 0, 0);
      drawArtboard(context, board, state);
      finish();
    });
  });
}

const blended = (place: number) => ({ blendMode: layerBlendModes[place % layerBlendModes.length] });
moving("one of 50 layers in 16 blend modes", scattered(50, 20, blended), "layer-25");
moving("one of 10,000 rectangles", scattered(10_000, 2), "layer-5000");
moving("shadow, stroke and bevel, 1500 px wide", sampleDesign([badge], page), "layer-0");

describe("shadow, stroke and bevel, 1500 px wide", () => {
  bench(
    "made for the first time",
    () => {
      // Canvas, design and cache are new in each run, so nothing kept in them shortens the next.
      const canvas = createCanvas(page.width, page.height);
      const design = sampleDesign([badge], page);
      drawArtboard(context2D(canvas), design.artboards[0], { doc: design, images: new ImageCache() });
    },
    { iterations: 5, time: 0, warmupIterations: 1, warmupTime: 0 },
  );
});
