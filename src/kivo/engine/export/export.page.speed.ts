/*
 * Measures an export's picture work against the least work that could give a similar film.
 * `exported` runs the real sources and painter through `paintAhead`, while `bareLoop` decodes,
 * draws three layers, reads back and encodes by hand. Both use the same footage, stills and
 * encoder settings and throw the written bytes away, so no disk is timed. `inTurns` adds up the
 * rounds, and its one result serves both sides of the figure.
 */
import type { Figure } from "../../../../tests/bench/figure.ts";
import { filmRecord, filmUrl } from "../../../../tests/media/page.ts";
import { writeFilm } from "../../../media/film/write-film.ts";
import { VideoTrackDecoder } from "../../../media/pictures/track-decoder.ts";
import { pixelsOf } from "../../../media/worker/upright-pixels.ts";
import { newClip } from "../../model/records/clip.ts";
import { createProject, type KivoProject } from "../../model/records/project.ts";
import { GlContext } from "../gpu/gl-context.ts";
import { probeMediaFile } from "../media/probe-media-file.ts";
import { FilmPainter } from "./film-painter.ts";
import { FilmSources } from "./film-sources.ts";
import { paintAhead } from "./paint-ahead.ts";

const [width, height] = [1920, 1080];
/** Frames of each round */
const count = 100;
/**
 * Three rounds of 100 frames make the 300 in the figure's name.
 */
const rounds = 3;

/** Two half-transparent pictures of the frame's size */
const stills = ["#80302080", "#20308040"].map((colour) => {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  context.fillStyle = colour;
  context.fillRect(0, 0, width, height);
  return canvas;
});

const film = { codec: "h264", width, height, fps: 30, mbps: 16, count } as const;
const nowhere = async () => undefined;

async function blendedFilm(): Promise<KivoProject> {
  const project = createProject("Blended", width, height, 30);
  const media = (await probeMediaFile(await filmRecord("hd.mp4")))!;
  // The stills borrow the footage's record with another id and kind. The digit after the “s” is
  // the index by which `still` picks their pixels in `exported`.
  const pictures = stills.map((_, index) => ({ ...media, id: `s${index}`, kind: "image" as const }));
  return {
    ...project,
    media: [media, ...pictures],
    clips: [
      newClip("video", project.tracks[2].id, 0, count, { media: media.id }),
      ...pictures.map(({ id }, index) => newClip("image", project.tracks[index].id, 0, count, { media: id })),
    ],
  };
}

/** All that an export does for its pictures */
async function exported(): Promise<number> {
  const project = await blendedFilm();
  const pictures = stills.map((still) => {
    // Read back before the clock starts, so that handing over a still costs the export next to
    // nothing.
    const { data } = still.getContext("2d")!.getImageData(0, 0, width, height);
    return { data, width, height };
  });
  const page = {
    still: async ({ id }: { id: string }) => pictures[Number(id.slice(1))],
    played: async () => null,
  };
  const sources = new FilmSources(project, new Map(), page);
  const painter = new FilmPainter(project, sources, width, height);
  // Probing the footage and making the sources and the painter are over by now; only painting and
  // encoding are timed.
  const start = performance.now();
  await paintAhead(
    sources,
    painter,
    count,
    (index) => index,
    (picture) => writeFilm({ ...film, picture }, nowhere),
  );
  const took = performance.now() - start;
  painter.dispose();
  sources.dispose();
  return took;
}

/** The least that such a film needs: frames as bytes, one pass a layer, reading back, the encoder */
async function bareLoop(): Promise<number> {
  const decoder = (await VideoTrackDecoder.open(await filmUrl("hd.mp4")))!;
  const context = new GlContext(new OffscreenCanvas(width, height));
  const { gl } = context;
  const textures = stills.map((still) => {
    const texture = context.texture();
    // Writes to the texture that is bound, so it relies on `context.texture()` leaving its new one
    // bound. The same goes for `footage` below.
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, still);
    return texture;
  });
  const footage = context.texture();
  // Room for one frame is set aside once, and each picture then only overwrites it.
  gl.texStorage2D(gl.TEXTURE_2D, 1, gl.RGBA8, width, height);
  const bare = `#version 300 es
precision highp float;
in vec2 uv;
out vec4 colour;
uniform sampler2D src;
void main() { colour = texture(src, uv); }`;
  const target = context.target(width, height);
  const data = new Uint8Array(width * height * 4);
  let memory: ArrayBuffer | undefined;
  const start = performance.now();
  await writeFilm(
    {
      ...film,
      async picture(index) {
        // Frame 45 is asked for at 1.5 seconds. The buffer of the last frame is handed back for
        // the next, which is possible because its pixels have been uploaded by then.
        const pixels = await pixelsOf((await decoder.frameAt(index / 30))!, memory);
        memory = pixels.data.buffer;
        // The draws of the frame before bound other textures, so without this the upload could
        // land in a still.
        gl.bindTexture(gl.TEXTURE_2D, footage);
        gl.texSubImage2D(gl.TEXTURE_2D, 0, 0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, pixels.data);
        context.bind(target);
        context.blend(true);
        // The footage must come first, since each still is blended over what the target holds
        // already.
        for (const src of [footage, ...textures]) {
          context.use(context.program("bare", bare), {}, { src });
          context.draw();
        }
        // Waits until the graphics card has drawn the frame. Every frame is read into the same
        // array, so a picture holds only until the next one is asked for.
        gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, data);
        return { data, width, height };
      },
    },
    nowhere,
  );
  const took = performance.now() - start;
  decoder.close();
  context.dispose();
  return took;
}

/** Both in turns, so that whatever else the machine does slows both */
async function inTurns(): Promise<{ exports: number; bare: number }> {
  let [exports, bare] = [0, 0];
  for (let round = 0; round < rounds; round++) {
    exports += await exported();
    bare += await bareLoop();
  }
  return { exports, bare };
}

/**
 * Holds the promise, not the result: whichever of `limit` and `measure` asks first starts the
 * rounds, and the other waits for the same ones.
 */
let measured: ReturnType<typeof inTurns> | undefined;

export default [
  {
    name: "Export: 300 frames of 1080p under two stills, 1.8 times a bare loop",
    // If the bare loops take 5000 ms together, the exports may take 9000 ms.
    limit: async () => 1.8 * (await (measured ??= inTurns())).bare,
    measure: async () => (await (measured ??= inTurns())).exports,
  },
] satisfies readonly Figure[];
