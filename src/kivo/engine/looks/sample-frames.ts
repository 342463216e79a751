import { type KivoClip, newClip } from "../../model/records/clip.ts";
import { createProject, type KivoProject } from "../../model/records/project.ts";
import { Compositor } from "../compositor/compositor.ts";
import type { ContentProvider, FrameSource } from "../pictures.ts";

// Frames with looks on photographs and titles, for contact sheets. Clips are named after their pictures.

const files = import.meta.glob<string>("../../../../../shared/samples/photos/*", {
  query: "?url",
  import: "default",
  eager: true,
});
const [width, height] = [1920, 1080];
const photographs = new Map<string, ImageBitmap | null>();
const drawn = new Map<string, FrameSource>();

/** Needed before a photograph is drawn; all other names are drawn as white letters on nothing. */
export async function loadPicture(name: string): Promise<void> {
  if (photographs.has(name)) return;
  const address = Object.entries(files).find(([path]) => path.includes(`/${name}.`))?.[1];
  photographs.set(name, address ? await createImageBitmap(await (await fetch(address)).blob()) : null);
}

function draw(name: string, scale: number): FrameSource {
  const canvas = new OffscreenCanvas(width * scale, height * scale);
  const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
  context.scale(scale, scale);
  const photo = photographs.get(name);
  if (photo) {
    const fill = Math.max(width / photo.width, height / photo.height);
    const [w, h] = [photo.width * fill, photo.height * fill];
    context.imageSmoothingQuality = "high";
    context.drawImage(photo, (width - w) / 2, (height - h) / 4, w, h);
  } else {
    context.fillStyle = "#ffffff";
    context.textAlign = "center";
    context.font = "700 300px Playfair Display, serif";
    context.fillText(name, width / 2, 640);
  }
  return { image: canvas, w: width, h: height, version: `${name} ${scale}` };
}

const sources: ContentProvider<KivoClip> = {
  frame: () => null,
  lut: () => null,
  raster: ({ name }, _frame, scale) => {
    const source = drawn.get(`${name} ${scale}`) ?? draw(name, scale);
    drawn.set(source.version, source);
    return source;
  },
};

const bare = createProject("Sheet", width, height, 30);

/** A film of clips from the top track to the lowest, each 100 frames long */
export const filmOf = (...clips: readonly Partial<KivoClip>[]): KivoProject => ({
  ...bare,
  background: "#2b3040",
  clips: clips.map((clip, i) => newClip(clip.kind ?? "solid", clip.track ?? bare.tracks[i].id, 0, 100, clip)),
});

interface Shown {
  readonly frame?: number;
  /** Pixels drawn for each pixel of the project */
  readonly scale?: number;
  /** Place and size on the sheet */
  readonly x?: number;
  readonly w?: number;
  readonly h?: number;
  /** Left, top, width and height of what is shown, in pixels of the project */
  readonly part?: readonly number[];
}

let shared: Compositor | undefined;

/** Draws a frame and puts a part of it on the sheet. */
export function putFrame(
  canvas: HTMLCanvasElement,
  film: KivoProject,
  { frame = 30, scale = 0.5, x = 0, w = 480, h = 270, part = [0, 0, width, height] }: Shown,
): void {
  shared ??= new Compositor(new OffscreenCanvas(width, height), true);
  shared.redraw(film, frame, sources, { scale });
  const context = canvas.getContext("2d") as CanvasRenderingContext2D;
  context.imageSmoothingQuality = "high";
  const [left, top, across, down] = part.map((value) => value * scale);
  context.drawImage(shared.canvas, left, top, across, down, x, 0, w, h);
}
