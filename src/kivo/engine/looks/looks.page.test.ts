/*
 * Draws small pictures on a real GPU context and compares their pixels with what is expected.
 * Transitions are run directly through their shaders, while effects go through drawFrames with
 * clips and painted pictures. The strong blur is checked against a slow one computed here on the
 * CPU, and noise against itself at later times. The last test needs no drawing and compares the
 * effect list with the looks.
 */
import { expect, onTestFinished, test } from "vitest";
import { EFFECTS } from "../../model/catalogs/effects.ts";
import { TRANSITIONS, transitionParams } from "../../model/catalogs/transitions.ts";
import { GlContext, type RenderTarget } from "../gpu/gl-context.ts";
import { transitionShaderSource } from "../gpu/shaders.ts";
import { effectLooks } from "./effect-looks.ts";
import { colourAt, drawFrames, effect, filled, type Paint, testSize } from "./frames-for-tests.ts";
import { transitionLooks } from "./transition-looks.ts";

const size = testSize;

/**
 * Disposed of when the running test finishes, so it must be called from within a test.
 */
function newContext(): GlContext {
  const context = new GlContext(new OffscreenCanvas(1, 1));
  onTestFinished(() => context.dispose());
  return context;
}

/** A picture with colours, an edge and an empty part */
function drawn(context: GlContext, paint: (canvas: OffscreenCanvasRenderingContext2D) => void): RenderTarget {
  const { gl } = context;
  const canvas = new OffscreenCanvas(size.w, size.h);
  paint(canvas.getContext("2d") as OffscreenCanvasRenderingContext2D);
  const target = context.target(size.w, size.h);
  gl.bindTexture(gl.TEXTURE_2D, target.tex);
  // Makes the upload multiply colours by alpha, so that empty parts arrive as zeros in all four
  // channels.
  gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);
  gl.texSubImage2D(gl.TEXTURE_2D, 0, 0, 0, gl.RGBA, gl.UNSIGNED_BYTE, canvas);
  return target;
}

// Both pictures have parts left empty, so a transition that loses or fills transparency at its
// ends fails as well.
test("each transition begins with one clip and ends with the other, empty parts too", () => {
  const context = newContext();
  const from = drawn(context, (canvas) => {
    canvas.fillStyle = "#d06040";
    canvas.fillRect(0, 0, 200, 180);
    canvas.fillStyle = "#203050";
    canvas.fillRect(40, 30, 60, 90);
  });
  const to = drawn(context, (canvas) => {
    canvas.fillStyle = "#40c090";
    canvas.fillRect(90, 0, 230, 180);
    canvas.fillStyle = "#f0f0c0";
    canvas.fillRect(200, 50, 60, 90);
  });
  // The share of pixels that differ from `wanted`, between 0 and 1, with the transition's
  // parameters at their defaults.
  const different = (id: string, progress: number, wanted: RenderTarget): number => {
    const params = transitionParams[id] ?? [];
    const target = context.target(size.w, size.h);
    context.bind(target);
    // The list has eight values whatever the transition takes; places without a parameter hold 0.
    const P = Float32Array.from({ length: 8 }, (_, i) => params[i]?.def ?? 0);
    const program = context.program(id, transitionShaderSource(transitionLooks[id], params));
    context.use(program, { res: [1920, 1080], prog: progress, P }, { Atex: from.tex, Btex: to.tex });
    context.draw();
    const [is, shall] = [context.readPixels(target), context.readPixels(wanted)];
    let pixels = 0;
    // Four bytes are one pixel, which counts once however many channels are off. A difference of 2
    // out of 255 is let pass as rounding.
    for (let i = 0; i < is.length; i += 4)
      if ([0, 1, 2, 3].some((k) => Math.abs(is[i + k] - shall[i + k]) > 2)) pixels += 1;
    return pixels / (size.w * size.h);
  };
  // A speck, a wedge and a column stay by their soft edges.
  const soft: { [id: string]: number } = { iris: 0.001, radial: 0.02, barndoor: 0.02 };
  for (const { id } of TRANSITIONS) {
    // Transitions not listed in `soft` get 0: not one pixel may differ.
    expect(different(id, 0, from), `${id} begins`).toBeLessThanOrEqual(soft[id] ?? 0);
    expect(different(id, 1, to), `${id} ends`).toBeLessThanOrEqual(soft[id] ?? 0);
  }
});

const pictures: { readonly [name: string]: Paint } = {
  stripes(context) {
    filled("#808080")(context);
    context.fillStyle = "#ffffff";
    // White bars of 4 pixels with gaps of 4, so that even a small shift sideways changes pixels.
    for (let x = 0; x < testSize.w; x += 8) context.fillRect(x, 0, 4, testSize.h);
  },
  sky(context) {
    const light = context.createLinearGradient(0, 0, testSize.w, testSize.h);
    light.addColorStop(0, "#102040");
    light.addColorStop(1, "#ffd0a0");
    context.fillStyle = light;
    context.fillRect(0, 0, testSize.w, testSize.h);
    context.fillStyle = "#ffffff";
    context.fillRect(60, 40, 90, 70);
  },
  letters(context) {
    context.fillStyle = "#ffffff";
    context.fillRect(120, 60, 80, 60);
  },
  grey: filled("#808080"),
};

const meanDifference = (a: Uint8Array, b: Uint8Array): number =>
  a.reduce((sum, value, i) => sum + Math.abs(value - b[i]), 0) / a.length;

test("noise that changes with the time is as strong after two hours, on an adjustment clip too", () => {
  // Three groups of four frames, 7 apart, at 10 seconds, 10 minutes and 2 hours. The last group is
  // 216000, 216007, 216014 and 216021.
  const frames = [10, 600, 7200].flatMap((seconds) => [0, 7, 14, 21].map((more) => seconds * 30 + more));
  for (const type of ["grain", "static", "vhs", "glitch", "blocks", "oldfilm"]) {
    const effects = [effect(type, { amount: 1, dust: 1 })];
    const film = { clips: [{ kind: "adjustment", effects }, { name: "stripes" }] as const, pictures };
    const drawn = drawFrames(film, frames);
    // Sums the three differences within a group of four, so `i` must be a group's first index: 0,
    // 4 or 8.
    const change = (i: number) =>
      [0, 1, 2].reduce((sum, k) => sum + meanDifference(drawn[i + k], drawn[i + k + 1]), 0);
    const [early, later, late] = [0, 4, 8].map(change);
    for (const now of [later, late]) expect(now / early, type).toBeGreaterThan(0.5);
    // Without this, an effect that stands still early on could pass, as dividing by 0 gives
    // Infinity.
    expect(early, type).toBeGreaterThan(0.05);
  }
});

test("a strong blur is what its formula gives, letters keep their rims, and light shines around them", () => {
  const plain = drawFrames({ clips: [{ name: "sky" }], pictures })[0];
  // For these numbers `shrinkage` in LookWork gives 1, 2, 4 and 4, so blurs with and without a
  // smaller picture are compared.
  for (const radius of [5, 8, 20, 60]) {
    const blur = { clips: [{ name: "sky", effects: [effect("blur", { radius })] }], pictures };
    const [drawn] = drawFrames(blur);
    const expected = blurred(plain, radius);
    // The worst single channel and the mean are both bounded: one finds a local fault such as a
    // seam, the other a slight shift everywhere.
    const worst = drawn.reduce((most, value, i) => Math.max(most, Math.abs(value - expected[i])), 0);
    expect(worst, `radius ${radius}`).toBeLessThan(7);
    expect(meanDifference(drawn, expected), `radius ${radius}`).toBeLessThan(1.2);
  }
  const glow = [effect("glow", { radius: 20, color: 0xffffff })];
  const [lit] = drawFrames({ clips: [{ name: "letters", effects: glow }, { name: "grey" }], pictures });
  // One point close to the left of the white block, and one far out where the glow must have
  // ended.
  const [beside, far] = [0.36, 0.1].map((x) => colourAt(lit, x, 0.5));
  expect(beside[0]).toBeGreaterThan(150);
  // One distinct value means red, green and blue are equal: white light over grey brings no tint.
  expect(new Set(beside).size).toBe(1);
  expect(far).toEqual([128, 128, 128]);
});

/** The blur as it is defined: a bell whose width is the radius divided by 2.6, the picture's edge going on beyond */
function blurred(pixels: Uint8Array, radius: number): Uint8Array {
  const { w, h } = testSize;
  const sigma = Math.max(radius / 2.6, 0.5);
  // A radius of 20 gives a sigma of about 7.69 and reads 24 pixels to each side.
  const reach = Math.floor(1.2 * radius);
  const weights = Array.from({ length: reach + 1 }, (_, i) => Math.exp((-i * i) / (2 * sigma * sigma)));
  // The middle weight is 1 and is used once, the others on both sides, hence twice the sum less 1.
  const total = 2 * weights.reduce((sum, weight) => sum + weight) - 1;
  // Blurs along one axis of the flat bytes. `stride` is the step to the next pixel on that axis: 4
  // for a row, 4 * w for a column. Steps are whole pixels, so each channel mixes only with itself.
  const along = (from: ArrayLike<number>, stride: number, length: number): Float32Array =>
    Float32Array.from(from, (_, at) => {
      const place = Math.floor(at / stride) % length;
      let sum = 0;
      for (let i = -reach; i <= reach; i++) {
        // Beyond the edge the outermost pixel is repeated.
        const other = Math.min(length - 1, Math.max(0, place + i));
        sum += from[at + (other - place) * stride] * weights[Math.abs(i)];
      }
      return sum / total;
    });
  // The first pass stays in floats, so rounding happens once, at the end. Without Math.round the
  // bytes would be cut down.
  return Uint8Array.from(along(along(pixels, 4, w), 4 * w, h), Math.round);
}

test("every effect that changes pixels has its look", () => {
  const missing = EFFECTS.filter(({ id }) => !(id in effectLooks)).map(({ id }) => id);
  // An effect added to the list without a look of its own makes this fail until one is written or
  // it is named here.
  expect(missing).toEqual(["shake", "stutter"]);
});
