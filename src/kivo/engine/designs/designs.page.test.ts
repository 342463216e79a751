/*
 * Checks that a design taken apart by `drawDesign` and put into a film by `layDesign` looks like
 * its artboard again. `animated` goes the whole way: it draws the pieces, reads each file back as
 * a bitmap, lays them into an empty film and renders frame 0 with the compositor. That frame is
 * then compared pixel by pixel with the artboard drawn in one go. A second test looks at the drawn
 * pieces alone, for a picture that two slides share.
 */
import { expect, onTestFinished, test } from "vitest";
import type { Layer } from "../../../design/records/index.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { sampleDesign } from "../../../render/artboard/sample-design.ts";
import { sceneAssets } from "../../../render/artboard/sample-picture.ts";
import { ImageCache } from "../../../render/image-cache.ts";
import { createProject, type KivoProject } from "../../model/records/project.ts";
import { Compositor } from "../compositor/compositor.ts";
import { drawDesign } from "./draw-design.ts";
import { layDesign } from "./lay-design.ts";

const side = 400;

function pixelsOf(picture: HTMLCanvasElement | OffscreenCanvas): ImageData {
  // Copied to a fresh canvas first, since one that already has another kind of context gives no 2D
  // context to read from.
  const canvas = new OffscreenCanvas(picture.width, picture.height);
  const context = canvas.getContext("2d")!;
  context.drawImage(picture, 0, 0);
  return context.getImageData(0, 0, picture.width, picture.height);
}

/** The first frame of a film that the design was brought into, and the names of its clips from the lowest up */
async function animated(layers: readonly Partial<Layer>[], rest = {}) {
  const design = sampleDesign(layers, { width: side, height: side }, { assets: sceneAssets(), ...rest });
  const [artboard] = design.artboards;
  const files = new Map<string, ImageBitmap>();
  const drawn = await drawDesign(design, artboard, side * 1.5, async ({ png, ...layer }, place) => {
    const id = `m${place}`;
    // As stills are read for films
    const reading = { imageOrientation: "flipY", premultiplyAlpha: "premultiply" } as const;
    files.set(id, await createImageBitmap(png, reading));
    // The id is also the key in `files`, by which the compositor's `frame` callback finds the
    // bitmap again.
    const media = { id, path: id, name: id, kind: "image", size: 1, modified: 1, duration: 0 } as const;
    return { ...layer, media: { ...media, hasAudio: false, width: layer.w, height: layer.h } };
  });
  // Film and artboard have the same size, so the fit is 1 and each clip is scaled by 1 / 1.5 to
  // undo the larger drawing.
  const film = layDesign(createProject("Film", side, side, 30), drawn, { w: side, h: side }, 0).project;
  return { design, artboard, film, frame: frameOf(film, files) };
}

function frameOf(film: KivoProject, files: ReadonlyMap<string, ImageBitmap>): ImageData {
  const compositor = new Compositor(new OffscreenCanvas(1, 1), true);
  onTestFinished(() => compositor.dispose());
  const frame = (_: unknown, { id }: { readonly id: string }) => {
    const image = files.get(id)!;
    return { image, w: image.width, h: image.height, version: id };
  };
  compositor.render(film, 0, { frame, raster: () => null, lut: () => null }, { scale: 1 });
  return pixelsOf(compositor.canvas as OffscreenCanvas);
}

/** The share of pixels that differ by more than a shade or two */
function differing({ data: a }: ImageData, { data: b }: ImageData): number {
  let count = 0;
  // Steps over four bytes a pixel and leaves out alpha. One channel that is off by 13 of 255 is
  // enough to count the pixel.
  for (let i = 0; i < a.length; i += 4)
    if (Math.max(...[0, 1, 2].map((channel) => Math.abs(a[i + channel] - b[i + channel]))) > 12) count += 1;
  return count / (a.length / 4);
}

// Eight layers leave four clips: “Photo” is clipped into the piece of “Window”, “Warm” holds only
// an adjustment that goes into the pieces below it, “Gone” is hidden, and “Nothing” draws no
// pixels, so the worker sends no picture for it.
test("the layers of a design add up to its artboard again", async () => {
  const { design, artboard, film, frame } = await animated(
    [
      { name: "Sea", background: "#2f7fd8", x: 0, y: 50, w: 100, h: 50 },
      { name: "Window", shape: "ellipse", background: "#fff", opacity: 0.5, x: 10, y: 10, w: 60, h: 60 },
      { name: "Photo", kind: "image", assetID: "scene", clip: true, x: 0, y: 0, w: 80, h: 80 },
      { name: "Warm", kind: "group" },
      { kind: "adjust", parent: "Warm", x: 0, y: 0, w: 100, h: 100, adjustments: { saturation: 160 } },
      { name: "Gone", hidden: true, background: "#f00" },
      { name: "Texture", background: "#e0c080", blendMode: "multiply", x: 40, y: 0, w: 60, h: 100 },
      { name: "Nothing", kind: "text", text: "" },
    ],
    { carousel: { ...sampleDesign([]).carousel, pageNumbers: true } },
  );
  // Tracks run from the topmost down but clips from the lowest up, so “Texture” is first here and
  // its “multiply” last below.
  expect(film.tracks.slice(0, 4).map(({ name }) => name)).toEqual(["Texture", "Window", "Sea", "Background"]);
  expect(film.clips.map(({ blend }) => blend)).toEqual(["normal", "normal", "normal", "multiply"]);
  // `drawDesign` turns page numbers off, so the artboard to compare with must be drawn without
  // them too.
  const plain = { ...design, carousel: { ...design.carousel, pageNumbers: false } };
  const board = await renderArtboard(plain, artboard, new ImageCache());
  expect(differing(frame, pixelsOf(board))).toBeLessThan(0.01);
});

// “Sea” is 200 per cent wide, so from the first slide it covers 0 to 800 pixels, and the second
// slide begins at 400. What is left there is a piece from x = 0, 400 wide, at half the height,
// below the slide's own “Moth”.
test("a slide brings its part of the picture that runs across the carousel", async () => {
  const across = { name: "Sea", background: "#2f7fd8", x: 0, y: 50, w: 200, h: 50 };
  const [first, second] = [[across], [{ name: "Moth" }]].map((layers, place) => ({
    ...sampleDesign(layers, { width: side, height: side }).artboards[0],
    x: side * place,
  }));
  const carousel = { ...sampleDesign([]), artboards: [first!, second!] };
  const { layers, scale } = await drawDesign(carousel, second!, side, async (layer) => layer);
  expect(layers.map(({ name }) => name)).toEqual(["Background", "Sea", "Moth"]);
  expect(layers[1]).toMatchObject({ x: 0, y: (side / 2) * scale, w: side * scale });
});
