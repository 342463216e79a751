/*
 * Lists speed figures, each with a name, a limit and a function that measures a time in
 * milliseconds. Most of them drag layers over an artboard for a fixed number of frames and give
 * the median; the last draws a layer with effects from nothing. Some limits are fixed numbers,
 * others are multiples of what a plain canvas needs for one picture, so they follow the speed of
 * the machine. Designs and canvases are made only when a figure's functions are called.
 */
import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { layerBlendModes } from "../../design/blend-modes.ts";
import { defaultDropShadow, defaultStroke } from "../../design/layer-effects.ts";
import { replaceLayers } from "../../design/layer-tree.ts";
import type { BlendMode, Design, Layer } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { defaultBevel } from "../effects/bevel-options.ts";
import { ImageCache } from "../image-cache.ts";
import { createArtboardPainter } from "./artboard-painter.ts";
import { drawArtboard } from "./draw-artboard.ts";
import { sampleDesign } from "./sample-design.ts";
import { sampleCover, sceneAssets } from "./sample-picture.ts";

const page = { width: 2000, height: 1500 };
const colours = ["#c94a70", "#2f6f73", "#e8c15a"];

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

const rich: Partial<Layer> = {
  shape: "star",
  x: 5,
  y: 5,
  w: 75,
  h: 80,
  background: "#c94a70",
  effects: { dropShadow: defaultDropShadow, stroke: defaultStroke, bevel: defaultBevel },
};

const frame: Partial<Layer> = {
  shape: "ellipse",
  x: 5,
  y: 5,
  w: 50,
  h: 66,
  effects: { dropShadow: defaultDropShadow, stroke: defaultStroke },
};
/**
 * Spread over the frame, this keeps its place and size but replaces its shape. The empty effects
 * matter: without them the clipped layer would take over the frame's shadow and stroke.
 */
const photo: Partial<Layer> = { shape: "rect", clip: true, background: "#2f6f73", effects: {} };

/** The median time of a frame while these layers are dragged. */
async function dragging(start: Design, id: string | readonly string[], scale = 1): Promise<number> {
  // Flattening lets a single id and a list of ids both end up as a plain set of ids.
  const ids = new Set([id].flat());
  const canvas = createCanvas(page.width * scale, page.height * scale);
  // Painter and cache outlive the frames, so what they keep from one can serve the next. Made
  // inside the frame function, they would start empty each time.
  const painter = createArtboardPainter(canvas);
  const images = new ImageCache();
  let design = start;
  const frame = () => {
    const [board] = design.artboards;
    // The move only goes right: 45 frames of 0.2 make 9 percent of the page, which is 180 px at
    // scale 1.
    const layers = replaceLayers(board.layers, ids, (layer) => ({ ...layer, x: layer.x + 0.2 }));
    design = { ...design, artboards: [{ ...board, layers }] };
    const state = { doc: design, images, asyncGrade: true, moving: true };
    painter.paint(design.artboards[0], state, { scale, left: 0, top: 0 });
    finish(canvas);
  };
  const times: number[] = [];
  for (let step = 0; step < 45; step++) {
    // The time covers the changed design, the painting and the pixel read, but not the wait that
    // follows.
    const start = performance.now();
    frame();
    times.push(performance.now() - start);
    // Between two frames a page has a moment for what ended meanwhile.
    await new Promise((resolve) => setTimeout(resolve));
  }
  // Of 45 sorted times, index 22 is the middle one with 22 on either side, so a slow first frame
  // hardly counts. The index has to change with the number of steps.
  return times.sort((a, b) => a - b)[22]!;
}

/** Canvases draw lazily; reading a pixel makes them. */
const finish = (canvas: HTMLCanvasElement) => context2D(canvas).getImageData(0, 0, 1, 1);

/** Milliseconds in which a plain canvas multiplies one picture of 1800 × 1350 */
function plainCanvas(): Promise<number> {
  // The picture has the size of a layer with w and h 90 on this page: 0.9 × 2000 = 1800 and 0.9 ×
  // 1500 = 1350. Drawn at 100, 100 it ends at 1900, 1450, so none of it is cut off.
  const [canvas, picture] = [createCanvas(page.width, page.height), createCanvas(1800, 1350)];
  context2D(canvas).fillRect(0, 0, page.width, page.height);
  context2D(picture).fillRect(0, 0, 900, 1350);
  // Set after the ground is filled, and it stays in force for each of the timed draws.
  context2D(canvas).globalCompositeOperation = "multiply";
  return medianTime(() => {
    context2D(canvas).drawImage(picture, 100, 100);
    finish(canvas);
  }, 40);
}

/** Photos of 1800 × 1350 over one another, each in the next of these modes */
function stack(modes: readonly BlendMode[]): Design {
  const photo = { kind: "image", assetID: "scene", fit: "cover" } as const;
  // Place 25, the one dragged, gets modes[25 % 2], "screen", when the modes are multiply and
  // screen.
  const layers = scattered(50, 90, (place) => ({ ...photo, blendMode: modes[place % modes.length] }));
  return { ...layers, assets: sceneAssets(sampleCover(2400, 1800)) };
}

const sheets = (place: number) => ({ blendMode: (["multiply", "screen", "normal"] as const)[place % 3] });

const blended = (place: number) => ({ blendMode: layerBlendModes[place % layerBlendModes.length] });

export default [
  {
    name: "drag one of 50 layers in 16 blend modes",
    limit: 8,
    measure: () => dragging(scattered(50, 20, blended), "layer-25"),
  },
  {
    name: "drag one of 50 multiplied, screened and plain layers of 1800 × 1350",
    // As long as a plain canvas takes for seven of them
    limit: async () => 7 * (await plainCanvas()),
    measure: () => dragging(scattered(50, 90, sheets), "layer-25"),
  },
  {
    name: "drag one of 50 multiplied and screened photos of 1800 × 1350",
    limit: async () => 7 * (await plainCanvas()),
    measure: () => dragging(stack(["multiply", "screen"]), "layer-25"),
  },
  {
    name: "drag one of 50 photos in 16 blend modes, as large as a window of 1600 × 1000 shows them",
    limit: async () => 13 * (await plainCanvas()),
    // At scale 0.48 the canvas is 960 × 720 and a photo covers 864 × 648 of it.
    measure: () => dragging(stack(layerBlendModes), "layer-25", 0.48),
  },
  {
    name: "drag one of 10,000 rectangles",
    limit: 10,
    measure: () => dragging(scattered(10_000, 2), "layer-5000"),
  },
  {
    name: "drag 1500 px with shadow, stroke and bevel",
    limit: 16,
    measure: () => dragging(sampleDesign([rich], page), "layer-0"),
  },
  {
    name: "drag a framed picture and its shadow, 1000 px",
    limit: 16,
    // Frame and clipped layer move together, so the clipping stays the same while both change
    // place.
    measure: () => dragging(sampleDesign([frame, { ...frame, ...photo }], page), ["layer-0", "layer-1"]),
  },
  {
    name: "make 1500 px with shadow, stroke and bevel",
    limit: 500,
    measure: () =>
      medianTime(() => {
        const canvas = createCanvas(page.width, page.height);
        const design = sampleDesign([rich], page);
        drawArtboard(context2D(canvas), design.artboards[0], { doc: design, images: new ImageCache() });
        finish(canvas);
      }, 5),
  },
] satisfies Figure[];
