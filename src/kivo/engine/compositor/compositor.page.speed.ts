/*
 * Measures how long the compositor takes for twenty frames of three layers, and sets the limit by
 * the time that three plain textured quads take on the same machine. Each of the two builders
 * prepares its canvas and hands back a function that draws and then waits for the context to
 * finish. The two are timed by turns, and one run serves both the figure and its limit.
 */
import { type Figure, medianTime } from "../../../../tests/bench/figure.ts";
import { newClip } from "../../model/records/clip.ts";
import { createProject } from "../../model/records/project.ts";
import { GlContext } from "../gpu/gl-context.ts";
import type { ContentProvider } from "../pictures.ts";
import { Compositor } from "./compositor.ts";

const [width, height] = [960, 540];

/**
 * The first is opaque, the others about half transparent (80 of ff), so blending has work to do.
 */
const pictures = ["#803020", "#20803080", "#20308080"].map((colour) => {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
  context.fillStyle = colour;
  context.fillRect(0, 0, width, height);
  return canvas;
});

/** Twenty frames of a film with three clips over each other, the highest of them moving */
function threeLayers() {
  const project = createProject("Three layers", width, height, 30);
  const keys = {
    x: [
      { f: 0, v: 0, ease: "linear" as const },
      { f: 20, v: 60, ease: "linear" as const },
    ],
  };
  // The ids run backwards and pick the picture in raster below: the moving clip, i = 0, has id "2"
  // and a transparent picture, the last has "0" and the opaque one. The project must come with at
  // least three tracks.
  const film = {
    ...project,
    clips: pictures.map((_, i) =>
      newClip("solid", project.tracks[i].id, 0, 100, { id: String(2 - i), ...(i === 0 && { keys }) }),
    ),
  };
  const sources: ContentProvider = {
    frame: () => null,
    lut: () => null,
    raster: ({ id }) => ({ image: pictures[Number(id)], w: width, h: height, version: "still" }),
  };
  const compositor = new Compositor(new OffscreenCanvas(width, height));
  return async () => {
    for (let frame = 0; frame < 20; frame++) compositor.render(film, frame, sources, { scale: 1 });
    // GL calls return before the drawing is done; without this wait the time would be little more
    // than that of handing them over.
    await compositor.context.finished();
  };
}

/** The same with nothing but three textured quads on the canvas */
function threeQuads() {
  const context = new GlContext(new OffscreenCanvas(width, height));
  const { gl } = context;
  // Uploaded here, outside the returned function, so the timed part only draws. texImage2D fills
  // whichever texture is bound, so this counts on context.texture() leaving the new one bound.
  const textures = pictures.map((picture) => {
    const texture = context.texture();
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, picture);
    return texture;
  });
  const bare = `#version 300 es
precision highp float;
in vec2 uv;
out vec4 colour;
uniform sampler2D src;
void main() { colour = texture(src, uv); }`;
  return async () => {
    for (let frame = 0; frame < 20; frame++) {
      context.bind(null, width, height);
      context.clear();
      context.blend(true);
      for (const src of textures) {
        context.use(context.program("bare", bare), {}, { src });
        context.draw();
      }
    }
    await context.finished();
  };
}

/** In turns, so that whatever else the machine does slows both */
async function inTurns(): Promise<{ layers: number; quads: number }> {
  const [drawLayers, drawQuads] = [threeLayers(), threeQuads()];
  const [layers, quads]: [number[], number[]] = [[], []];
  for (let round = 0; round < 15; round++) {
    layers.push(await medianTime(drawLayers, 1));
    quads.push(await medianTime(drawQuads, 1));
  }
  // Of 15 times it takes index 7, with seven on either side, so a slow first round hardly counts.
  // The comparison is needed because sort would otherwise order numbers as text.
  const middle = (times: number[]) => times.sort((a, b) => a - b)[times.length >> 1]!;
  return { layers: middle(layers), quads: middle(quads) };
}

/**
 * Keeps the promise rather than the result, so measure and limit share one run even if the second
 * asks before the first is done.
 */
let measured: ReturnType<typeof inTurns> | undefined;

const figures: Figure[] = [
  {
    name: "film frames of three layers, beside three bare quads",
    measure: async () => (await (measured ??= inTurns())).layers,
    // With 10 for the quads the layers may take 18.
    limit: async () => 1.8 * (await (measured ??= inTurns())).quads,
  },
];

export default figures;
