import { expect, onTestFinished, test } from "vitest";
import { createEffect, EFFECTS, effectById } from "../../model/catalogs/effects.ts";
import { TRANSITIONS, transitionParams } from "../../model/catalogs/transitions.ts";
import { type KivoClip, newClip } from "../../model/records/clip.ts";
import { createProject } from "../../model/records/project.ts";
import { Compositor } from "../compositor/compositor.ts";
import { GlContext, type RenderTarget } from "../gpu/gl-context.ts";
import { transitionShaderSource } from "../gpu/shaders.ts";
import type { ContentProvider } from "../pictures.ts";
import { effectLooks } from "./effect-looks.ts";
import { transitionLooks } from "./transition-looks.ts";

const size = { w: 320, h: 180 };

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
  gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);
  gl.texSubImage2D(gl.TEXTURE_2D, 0, 0, 0, gl.RGBA, gl.UNSIGNED_BYTE, canvas);
  return target;
}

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
  const different = (id: string, progress: number, wanted: RenderTarget): number => {
    const params = transitionParams[id] ?? [];
    const target = context.target(size.w, size.h);
    context.bind(target);
    const P = Float32Array.from({ length: 8 }, (_, i) => params[i]?.def ?? 0);
    const program = context.program(id, transitionShaderSource(transitionLooks[id], params));
    context.use(program, { res: [1920, 1080], prog: progress, P }, { Atex: from.tex, Btex: to.tex });
    context.draw();
    const [is, shall] = [context.readPixels(target), context.readPixels(wanted)];
    let pixels = 0;
    for (let i = 0; i < is.length; i += 4)
      if ([0, 1, 2, 3].some((k) => Math.abs(is[i + k] - shall[i + k]) > 2)) pixels += 1;
    return pixels / (size.w * size.h);
  };
  // A speck, a wedge and a column stay by their soft edges.
  const soft: { [id: string]: number } = { iris: 0.001, radial: 0.02, barndoor: 0.02 };
  for (const { id } of TRANSITIONS) {
    expect(different(id, 0, from), `${id} begins`).toBeLessThanOrEqual(soft[id] ?? 0);
    expect(different(id, 1, to), `${id} ends`).toBeLessThanOrEqual(soft[id] ?? 0);
  }
});

/** Frames of a film of drawn clips, as pixels with the lowest row first */
function framesOf(clips: readonly Partial<KivoClip>[], frames: readonly number[], scale = 1): Uint8Array[] {
  const film = createProject("Test", size.w, size.h, 30);
  const project = {
    ...film,
    clips: clips.map((clip, i) => newClip(clip.kind ?? "solid", film.tracks[i].id, 0, 1e6, clip)),
  };
  const sources: ContentProvider<KivoClip> = {
    frame: () => null,
    lut: () => null,
    raster: ({ name }) => {
      const canvas = new OffscreenCanvas(size.w * scale, size.h * scale);
      const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
      context.scale(scale, scale);
      pictures[name](context);
      return { image: canvas, ...size, version: name };
    },
  };
  const compositor = new Compositor(new OffscreenCanvas(1, 1), true);
  onTestFinished(() => compositor.dispose());
  return frames.map((frame) => {
    compositor.redraw(project, frame, sources, { scale });
    const { gl } = compositor.context;
    const pixels = new Uint8Array(size.w * size.h * 4 * scale * scale);
    gl.readPixels(0, 0, size.w * scale, size.h * scale, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
    return pixels;
  });
}

const pictures: { [name: string]: (context: OffscreenCanvasRenderingContext2D) => void } = {
  grey(context) {
    context.fillStyle = "#808080";
    context.fillRect(0, 0, size.w, size.h);
  },
  stripes(context) {
    pictures.grey(context);
    context.fillStyle = "#ffffff";
    for (let x = 0; x < size.w; x += 8) context.fillRect(x, 0, 4, size.h);
  },
};

const effect = (id: string, params: { [key: string]: number } = {}) => {
  const created = createEffect(effectById(id)!);
  return { ...created, params: { ...created.params, ...params } };
};

/** How much neighbours differ on average: what noise adds */
function unrest(pixels: Uint8Array): number {
  let sum = 0;
  for (let i = 4; i < pixels.length; i += 4) sum += Math.abs(pixels[i] - pixels[i - 4]);
  return sum / (pixels.length / 4);
}

test("noise that changes with the time is as strong after two hours, on an adjustment clip too", () => {
  const frames = [10, 600, 7200].flatMap((seconds) => [0, 7, 14].map((more) => seconds * 30 + more));
  for (const type of ["grain", "static", "vhs", "glitch", "blocks"]) {
    const effects = [effect(type, { amount: 1 })];
    const drawn = framesOf([{ kind: "adjustment", effects }, { name: "stripes" }], frames);
    const [early, later, late] = [0, 3, 6].map(
      (i) => unrest(drawn[i]) + unrest(drawn[i + 1]) + unrest(drawn[i + 2]),
    );
    expect(later / early, type).toBeCloseTo(1, 0);
    expect(late / early, type).toBeCloseTo(1, 0);
    expect(drawn[6], `${type} stands still`).not.toEqual(drawn[7]);
  }
});

test("every effect that changes pixels has its look", () => {
  const missing = EFFECTS.filter(({ id }) => !(id in effectLooks)).map(({ id }) => id);
  expect(missing).toEqual(["shake", "stutter"]);
});
