/*
 * Runs a stamper over a short fixed path and checks where its dabs fall, not how they are painted.
 * The first test measures the gaps between dabs, the second boils the dabs of each preset down to
 * one number and compares it with a stored one.
 */
import { expect, test } from "vitest";
import { brushPresets, makeBrushPreset } from "../../design/brushes/brush-presets.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { ImageCache } from "../image-cache.ts";
import { BrushStamper } from "./stamper.ts";

const images = new ImageCache();

/** Where and how large the dabs of a stroke fall. */
function dabsOf(preset: (typeof brushPresets)[number], size: number, seed: number, total = 0) {
  const context = context2D(createCanvas(10, 10));
  const dabs: number[] = [];
  // Stands in for the real drawImage, so nothing is painted by it; the transform has to be read
  // during the call, as it may change before the next dab. Each dab adds three numbers: x, y and
  // width.
  context.drawImage = ((_tip: unknown, _x: number, _y: number, width: number) => {
    const { e, f } = context.getTransform();
    dabs.push(...[e, f, width].map((value) => Math.round(value * 1000) / 1000));
  }) as CanvasRenderingContext2D["drawImage"];
  const stamper = new BrushStamper(context, preset, "#302435", size, seed, images, total);
  for (const [x, y, pressure] of [
    [0, 0, 0.5],
    [30, 10, 0.9],
    [60, 0, 0.2],
  ] as const) {
    stamper.add({ x, y, pressure });
  }
  return dabs;
}

test("dabs stand evenly apart, the distance carried over from point to point", () => {
  const plain = makeBrushPreset("even", "Even", { pressureSize: 0 });
  const dabs = dabsOf(plain, 50, 1);
  // Takes one place from every three numbers, skipping the width.
  const places = dabs.flatMap((value, index) => (index % 3 ? [] : { x: value, y: dabs[index + 1] }));
  const gaps = places
    .slice(1, 6)
    .map((at, index) => Math.hypot(at.x - places[index].x, at.y - places[index].y));
  for (const gap of gaps) expect(gap).toBeCloseTo(6, 1);
});

test("every stored stroke keeps its look", () => {
  const sums = brushPresets.map((preset) => {
    let hash = 7;
    // Order counts, as each step multiplies what came before: from 7, a value of 0.5 gives 7 * 31
    // + 50 = 267. The remainder keeps its sign, so negative coordinates can lead to negative sums.
    for (const value of dabsOf(preset, 20, 42, 63)) hash = (hash * 31 + Math.round(value * 100)) % 1_000_003;
    return `${preset.id} ${hash}`;
  });
  expect(sums).toMatchInlineSnapshot(`
    [
      "b-ink 500465",
      "b-fineliner 255163",
      "b-brushpen 442233",
      "b-calligraphy 448525",
      "b-pencil 156870",
      "b-charcoal 66409",
      "b-chalk 83053",
      "b-crayon 662725",
      "b-gouache 263107",
      "b-drybrush 247954",
      "b-watercolour 491761",
      "b-airbrush 17407",
      "b-marker 301155",
      "b-highlighter 214255",
      "b-spatter -167027",
      "b-stardust -443129",
      "b-sparkles -530647",
      "b-petals -16865",
      "b-leaves -887699",
    ]
  `);
});
