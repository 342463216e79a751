/*
 * Builds sample sheets that lay several moments of a film side by side on one canvas. Titles are
 * put into a small film over a still and drawn in each format, while starters bring a film of
 * their own. Both end in the same drawing function, which renders a frame, copies it into its
 * column and goes on. Photo, rasters and compositor are kept between samples, so a sheet must copy
 * each frame before the next is rendered.
 */
import type { Sample } from "../../../tests/sheet/sample.ts";
import { type KivoClip, newClip } from "../model/records/clip.ts";
import { createProject, type KivoProject } from "../model/records/project.ts";
import { PROJECT_TEMPLATES } from "../model/templates/starters.ts";
import { insertTitle, TITLES, type TitleTemplate } from "../model/templates/titles.ts";
import { Compositor } from "./compositor/compositor.ts";
import type { ContentProvider, FrameSource } from "./pictures.ts";
import { DrawnClips } from "./rasters/drawn-clips.ts";
import { nightPhoto } from "./rasters/sample-strip.ts";

// Every title over a photograph in three formats, and every starter, at three moments: come in, at rest, going.

interface Place {
  readonly x: number;
  readonly y: number;
  readonly height: number;
}

const drawn = new DrawnClips();
let compositor: Compositor | undefined;
let photo: Promise<FrameSource> | undefined;

async function behind(): Promise<FrameSource> {
  const night = await nightPhoto();
  const image = await createImageBitmap(night, {
    imageOrientation: "flipY",
    premultiplyAlpha: "premultiply",
  });
  return { image, w: night.width, h: night.height, version: "night" };
}

async function put(
  canvas: HTMLCanvasElement,
  film: KivoProject,
  frames: readonly number[],
  { x, y, height }: Place,
): Promise<void> {
  // The promise itself is kept, so calls that overlap share one photo instead of each making their
  // own.
  const still = await (photo ??= behind());
  // The raster callback below has to answer at once, so loading is awaited before the first frame.
  await drawn.load(film);
  const sources: ContentProvider<KivoClip> = {
    frame: () => still,
    lut: () => null,
    raster: (clip, frame, scale) => drawn.get(film, clip, frame, scale),
  };
  compositor ??= new Compositor(new OffscreenCanvas(16, 16), true);
  const width = Math.round((height * film.width) / film.height);
  // Nothing is awaited inside this loop, so no other call can draw on the shared compositor
  // between a redraw and its copy.
  for (const [column, frame] of frames.entries()) {
    compositor.redraw(film, Math.round(frame), sources, { scale: height / film.height });
    canvas.getContext("2d")!.drawImage(compositor.canvas, x + column * (width + 2), y, width, height);
  }
}

function overPhoto(template: TitleTemplate, width: number, height: number): KivoProject {
  const bare = createProject("Sheet", width, height, 30);
  const media = {
    id: "night",
    path: "/night.jpg",
    name: "night",
    kind: "image",
    size: 1,
    modified: 1,
  } as const;
  // The still goes on the last of the first three tracks and the title on the first, which
  // therefore lies over it.
  const [top, , bottom] = bare.tracks.map((track) => track.id);
  const still = newClip("image", bottom, 0, 1000, { media: "night", fit: "fill" });
  const film = {
    ...bare,
    media: [{ ...media, duration: 0, width: 1600, height: 1067, hasAudio: false }],
    clips: [still],
  };
  return insertTitle(film, template, 0, top).project;
}

const momentsOf = (film: KivoProject): number[] => {
  // The still lasts 1000 frames and would push the later moments to 500 and 995, long after the
  // title. For a title that ends at 90 they are 12, 45 and 85.
  const titles = film.clips.filter((clip) => clip.kind !== "image");
  const end = Math.max(...titles.map((clip) => clip.start + clip.length));
  return [12, end / 2, end - 5];
};

const samples: Sample[] = [
  ...TITLES.map((template): Sample => {
    // Three wide frames of 480 with gaps of 2 fill the 1444 pixels. Below them the tall ones are
    // 203 wide and end at 613, which leaves the square ones room from 640 to 1436.
    const formats: readonly (readonly [number, number, Place])[] = [
      [1920, 1080, { x: 0, y: 0, height: 270 }],
      [1080, 1920, { x: 0, y: 272, height: 360 }],
      [1080, 1080, { x: 640, y: 272, height: 264 }],
    ];
    return {
      name: template.name,
      width: 1444,
      height: 632,
      async draw(canvas) {
        for (const [width, height, place] of formats) {
          const film = overPhoto(template, width, height);
          await put(canvas, film, momentsOf(film), place);
        }
      },
    };
  }),
  ...PROJECT_TEMPLATES.map((starter): Sample => {
    const film = starter.build();
    const height = film.width > film.height ? 270 : 420;
    const end = Math.max(...film.clips.map((clip) => clip.start + clip.length));
    // Shares of the film's length, not frames. Five upright pictures of 9:16 at a height of 420
    // are 236 wide each and need 1188 pixels.
    const frames = film.width > film.height ? [0.1, 0.4, 0.82] : [0.05, 0.2, 0.4, 0.6, 0.85];
    return {
      name: `Starter: ${starter.name}`,
      width: 1444,
      height,
      draw: (canvas) =>
        put(
          canvas,
          film,
          frames.map((at) => at * end),
          { x: 0, y: 0, height },
        ),
    };
  }),
];

export default samples;
