/*
 * Runs the layer effects on real canvases and checks the pixels that come out, once by comparing
 * two ways of working and once at chosen points around an ellipse.
 */
import { expect, test } from "vitest";
import { defaultDropShadow, defaultInnerShadow, defaultStroke } from "../../design/layer-effects.ts";
import { sampleLayer } from "../artboard/sample-design.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { defaultBevel } from "./bevel-options.ts";
import { defaultHalftoneShading } from "./halftone-options.ts";
import { applyLayerEffects } from "./layer-effects.ts";

function drawn(colour = "#c94a70"): HTMLCanvasElement {
  const canvas = createCanvas(300, 400);
  const context = context2D(canvas);
  context.fillStyle = colour;
  // An end angle of 7 is more than a full turn in radians, so the ellipse closes.
  context.ellipse(150, 200, 110, 160, 0, 0, 7);
  context.fill();
  return canvas;
}

const pixels = (canvas: HTMLCanvasElement) => context2D(canvas).getImageData(0, 0, 300, 400).data;

test("a layer done in bands shows no seams", () => {
  const layer = sampleLayer({
    effects: {
      dropShadow: defaultDropShadow,
      innerShadow: defaultInnerShadow,
      stroke: defaultStroke,
      bevel: { ...defaultBevel, texture: { kind: "leather", scale: 200, depth: 60 } },
      halftone: { ...defaultHalftoneShading, mode: "edges", reach: 20 },
    },
  });
  const box = { cx: 150, cy: 200, w: 220, h: 320, rotation: 20 };
  const whole = pixels(applyLayerEffects(drawn(), layer, 1, box));
  // The canvas has 120,000 pixels, twice this limit, so it is split into bands.
  const bands = pixels(applyLayerEffects(drawn(), layer, 1, box, false, 60_000));
  const most = whole.reduce((found, value, place) => Math.max(found, Math.abs(value - bands[place])), 0);
  // Leaves room for rounding, up to 3 steps of 255 in a channel.
  expect(most).toBeLessThan(4);
});

test("fill opacity hides the paint and leaves its stroke; a faint layer keeps a faint shadow", () => {
  const at = (data: Uint8ClampedArray, x: number, y: number) => [
    ...data.slice(4 * (y * 300 + x), 4 * (y * 300 + x) + 4),
  ];
  const stroked = pixels(
    applyLayerEffects(drawn(), sampleLayer({ fillOpacity: 0, effects: { stroke: defaultStroke } }), 1),
  );
  expect(at(stroked, 150, 200)[3]).toBe(0);
  // The ellipse ends at x = 40, so this point lies 4 pixels outside it, on the stroke.
  expect(at(stroked, 36, 200)).toEqual([255, 255, 255, 255]);
  // Angle 180 throws the shadow 30 pixels to the right, past the ellipse's edge at 260. Spread 100
  // turns all blur into growth, so at 280 the alpha should be near a quarter of 255, about 64.
  const dropShadow = { ...defaultDropShadow, opacity: 1, angle: 180, distance: 30, blur: 6, spread: 100 };
  const faint = pixels(
    applyLayerEffects(drawn("rgba(0,0,0,.25)"), sampleLayer({ effects: { dropShadow } }), 1),
  );
  expect(at(faint, 280, 200)[3]).toBeGreaterThan(50);
  expect(at(faint, 280, 200)[3]).toBeLessThan(80);
});
