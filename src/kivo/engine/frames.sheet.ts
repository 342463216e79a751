/*
 * Renders small test films, each at frame 10, and copies the result to a sample's canvas. A book
 * cover is placed in space, with a parent or a camera where needed, over a gradient, and the
 * corners that the geometry code computes are marked on top, so that a disagreement between it and
 * the compositor shows. Gradients and blend modes use plain solids without marks. Every drawing
 * makes its own compositor and disposes of it after the copy.
 */
import type { Sample } from "../../../tests/sheet/sample.ts";
import { type ClipBlendMode, clipBlendModes, type KivoClip, newClip } from "../model/records/clip.ts";
import { defaultSolid } from "../model/records/contents.ts";
import { createProject, type KivoProject } from "../model/records/project.ts";
import { type ClipTransform, createTransform } from "../model/records/transform.ts";
import { Compositor } from "./compositor/compositor.ts";
import { layerCorners, layerSize, layerToFrame } from "./geometry/layer-geometry.ts";
import type { ContentProvider, FrameSource } from "./pictures.ts";
import { DrawnClips } from "./rasters/drawn-clips.ts";

// What the compositor makes of a film: layers in space, blend modes, colours, and a large still shown small.

const [width, height] = [480, 270];

/** A book cover of 3,600 pixels, whose small letters have to stay readable */
async function cover(): Promise<FrameSource> {
  // Far larger than any sample: in a frame 270 pixels high, the whole cover is shrunk more than 13
  // times.
  const canvas = new OffscreenCanvas(2400, 3600);
  const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
  const sky = context.createLinearGradient(0, 0, 0, 3600);
  sky.addColorStop(0, "#27365c");
  sky.addColorStop(1, "#d98a5b");
  context.fillStyle = sky;
  context.fillRect(0, 0, 2400, 3600);
  context.fillStyle = "#fff4e0";
  context.textAlign = "center";
  context.font = "700 420px Playfair Display, serif";
  context.fillText("The Salt", 1200, 1000);
  context.fillText("Road", 1200, 1460);
  context.font = "500 150px Inter, sans-serif";
  context.fillText("A novel by Ines Halloran", 1200, 3200);
  const image = await createImageBitmap(canvas, {
    imageOrientation: "flipY",
    premultiplyAlpha: "premultiply",
  });
  return { image, w: 2400, h: 3600, version: "cover" };
}

async function draw(canvas: HTMLCanvasElement, film: KivoProject, corners?: KivoClip): Promise<void> {
  const drawn = new DrawnClips();
  const still = await cover();
  const sources: ContentProvider<KivoClip> = {
    // Whatever clip asks gets the cover, so a film here can't show two different pictures.
    frame: () => still,
    lut: () => null,
    raster: (clip, frame, scale) => drawn.get(film, clip, frame, scale),
  };
  const compositor = new Compositor(new OffscreenCanvas(width, height), true);
  // The scale is 480 / 1920 = 0.25. Frame 10 lies within the 100 frames that the clips last.
  compositor.render(film, 10, sources, { scale: width / film.width });
  const context = canvas.getContext("2d") as CanvasRenderingContext2D;
  context.drawImage(compositor.canvas, 0, 0);
  // The copy has to be taken first, since the picture lives on the compositor's own canvas.
  compositor.dispose();
  if (!corners) return;
  // Corners come in project pixels from the middle of the frame, so the context is moved and
  // scaled to match. A mark of 36 project pixels is then 9 on the canvas, and its line of 8 is 2
  // wide.
  context.translate(width / 2, height / 2);
  context.scale(width / film.width, width / film.width);
  context.strokeStyle = "#ff9ec7";
  context.lineWidth = 8;
  for (const [x, y] of layerToFrame(film, corners, 10, layerCorners(layerSize(film, corners))))
    context.strokeRect(x - 18, y - 18, 36, 36);
}

const project = createProject("Sheet", 1920, 1080, 30);
const [top, middle, bottom] = project.tracks.map(({ id }) => id);
/**
 * Fields that aren't given keep their defaults, so each sample names just what it changes.
 */
const placed = (transform: Partial<ClipTransform>): ClipTransform => ({ ...createTransform(), ...transform });
const media = {
  id: "cover",
  path: "/cover.png",
  name: "cover",
  kind: "image",
  size: 1,
  modified: 1,
} as const;
/**
 * The size has to agree with what `cover` draws: `layerSize` reads it from here, and the marked
 * corners would otherwise miss the picture.
 */
const withCover = {
  ...project,
  media: [{ ...media, duration: 0, width: 2400, height: 3600, hasAudio: false }],
};
/**
 * `extra` is spread last, so a transform in it would replace the one given first.
 */
const book = (transform: Partial<ClipTransform>, extra: Partial<KivoClip> = {}): KivoClip =>
  newClip("image", middle, 0, 100, { media: "cover", transform: placed(transform), ...extra });
const backdrop = newClip("solid", bottom, 0, 100, {
  solid: { color: "#f3d9a4", color2: "#5a3f7a", gradient: "linear", angle: 30 },
});

/**
 * The first clip is also the one whose corners are marked. A parent or camera must be passed among
 * the others, because the geometry code looks for it in the film's clips.
 */
const space = (name: string, clip: KivoClip, ...others: KivoClip[]): Sample => ({
  name,
  width,
  height,
  draw: (canvas) => draw(canvas, { ...withCover, clips: [clip, backdrop, ...others] }, clip),
});
const parent = newClip("null", top, 0, 100, { transform: placed({ x: 400, rotation: 25, scale: 0.7 }) });
/**
 * On the top track, because a camera moves just the tracks below its own. That includes the
 * backdrop, which turns along with the book.
 */
const camera = newClip("camera", top, 0, 100, {
  transform: placed({ x: 150, rotY: 25, rotX: -8, scale: 1.3 }),
});

/**
 * At 0.6 of its width the upper solid covers 1152 of 1920 pixels. The 384 left free on either side
 * show the backdrop unblended, for comparison.
 */
const blended = (blend: ClipBlendMode): KivoClip[] => [
  newClip("solid", top, 0, 100, {
    blend,
    solid: { color: "#e0408080", color2: "#30c0f0", gradient: "linear", angle: 90 },
    transform: placed({ scaleX: 0.6 }),
  }),
  backdrop,
];

/**
 * A cover held whole in the frame measures 720 by 1080, so an anchor at -360, -540 is its top left
 * corner.
 */
const samples: Sample[] = [
  space("Fitted", book({})),
  space("Turned and mirrored", book({ rotation: 20, scale: 0.9, flipH: true })),
  space("Tilted", book({ rotX: 50, rotY: 25 })),
  space("Anchored at its corner", book({ anchorX: -360, anchorY: -540, rotation: 30, x: -300, y: -400 })),
  space("On a parent", book({ rotation: -10 }, { parent: parent.id }), parent),
  space("Seen by a camera", book({ z: 100, rotY: -10 }), camera),
  ...(["none", "linear", "radial"] as const).map(
    (gradient): Sample => ({
      name: `Solid, ${gradient}`,
      width,
      height,
      draw: (canvas) =>
        draw(canvas, {
          ...project,
          clips: [
            newClip("solid", top, 0, 100, { solid: { ...defaultSolid("#ff9ec7"), gradient, angle: 0 } }),
          ],
        }),
    }),
  ),
  ...clipBlendModes.map(
    ({ id, label }): Sample => ({
      name: label,
      width,
      height,
      draw: (canvas) => draw(canvas, { ...project, clips: blended(id) }),
    }),
  ),
];

export default samples;
