/*
 * Times the repainting of a large artboard while one layer moves in small steps, then the drawing
 * of the same artboard as a whole, and logs both. Nothing is asserted, so a slow result shows only
 * in the log, unless the test throws or runs out of time.
 */
import { test } from "vitest";
import { defaultDropShadow, defaultStroke } from "../../design/layer-effects.ts";
import { layerBlendModes } from "../../design/blend-modes.ts";
import { replaceLayers } from "../../design/layer-tree.ts";
import type { Design, Layer } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { defaultBevel } from "../effects/bevel-options.ts";
import { ImageCache } from "../image-cache.ts";
import { createArtboardPainter } from "./artboard-painter.ts";
import { drawArtboard } from "./draw-artboard.ts";
import { sampleDesign } from "./sample-design.ts";

const images = new ImageCache();
const size = { width: 2000, height: 1500 };

const mixed = sampleDesign(Array.from({ length: 50 }, (_, i) => ({
  shape: (["rect", "ellipse", "star"] as const)[i % 3], x: (i * 37) % 80, y: (i * 53) % 80, w: 20, h: 20, background: ["#c94a70", "#2f6f73", "#e8c15a"][i % 3],
  blendMode: layerBlendModes[i % 16],
})), size);
/**
 * Places repeat after 970 layers, so about ten lie on each: 0 and 970 both land at 0, 0.
 */
const many = sampleDesign(Array.from({ length: 10000 }, (_, i) => ({
  x: (i * 37) % 97, y: ((i * 53) % 970) / 10, w: 2, h: 2, background: ["#c94a70", "#2f6f73", "#e8c15a"][i % 3],
})), size);
const rich = sampleDesign([{}, { shape: "star", x: 5, y: 5, w: 75, h: 80, background: "#c94a70", effects: { dropShadow: defaultDropShadow, stroke: defaultStroke, bevel: defaultBevel } }, { x: 80, w: 10 }], size);

function move(design: Design, id: string, step: number): Design {
  const [board] = design.artboards;
  // Over 40 steps x grows by 10, while y goes back and forth and gains only 1.
  const layers = replaceLayers(board.layers, new Set([id]), (layer: Layer) => ({ ...layer, x: layer.x + 0.25, y: layer.y + (step % 2 ? 0.2 : -0.15) }));
  return { ...design, artboards: [{ ...board, layers }] };
}

function run(name: string, start: Design, id: string, hint: boolean) {
  const canvas = createCanvas(2000, 1500);
  const context = context2D(canvas, hint);
  // Reading a pixel back waits for the drawing still queued, which the measured time would
  // otherwise miss.
  const flush = () => context.getImageData(0, 0, 1, 1);
  const painter = createArtboardPainter(canvas);
  let design = start;
  const view = { scale: 1, left: 0, top: 0 };
  const times: number[] = [];
  for (let i = 0; i < 40; i++) {
    design = move(design, id, i);
    const t = performance.now();
    painter.paint(design.artboards[0], { doc: design, images, moving: true }, view);
    flush();
    times.push(performance.now() - t);
  }
  const whole: number[] = [];
  for (let i = 0; i < 6; i++) {
    const t = performance.now();
    drawArtboard(context, design.artboards[0], { doc: design, images });
    flush();
    whole.push(performance.now() - t);
  }
  // Sorts a copy, as the list must keep its order; of six times it takes the fourth smallest.
  const median = (list: number[]) => [...list].sort((a, b) => a - b)[list.length >> 1].toFixed(1);
  // The first four paints are listed apart, so that the cost of starting up does not colour the
  // median and maximum of the other 36.
  console.log(`${name} hint=${hint}: first ${times.slice(0, 4).map((t) => t.toFixed(1))} median ${median(times.slice(4))} max ${Math.max(...times.slice(4)).toFixed(1)}; whole ${median(whole)}`);
}

test("speed", () => {
  for (const hint of [false, true]) {
    run("50 mixed", mixed, "layer-25", hint);
    run("10000", many, "layer-5000", hint);
    run("effects", rich, "layer-1", hint);
  }
}, 60000);
