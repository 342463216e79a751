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
  } else if (name === "green screen") {
    drawReader(context);
  } else {
    context.fillStyle = "#ffffff";
    context.textAlign = "center";
    context.font = "700 300px Playfair Display, serif";
    context.fillText(name, width / 2, 640);
  }
  return { image: canvas, w: width, h: height, version: `${name} ${scale}` };
}

/** Somebody with thin hair and a book before a screen that isn't evenly lit */
function drawReader(context: OffscreenCanvasRenderingContext2D): void {
  const screen = context.createRadialGradient(960, 400, 100, 960, 500, 1200);
  screen.addColorStop(0, "#2fc24a");
  screen.addColorStop(1, "#188a32");
  context.fillStyle = screen;
  context.fillRect(0, 0, width, height);
  context.lineCap = "round";
  for (let i = 0; i < 260; i++) {
    const turn = Math.PI * (0.85 + (i / 260) * 1.3);
    const reach = 300 + 70 * Math.abs(Math.sin(i * 12.9898));
    context.strokeStyle = i % 3 ? "#5a3420" : "#8a5a34";
    context.lineWidth = 1.5 + (i % 4);
    context.beginPath();
    context.moveTo(960 + 150 * Math.cos(turn), 470 + 170 * Math.sin(turn));
    const [x, y] = [960 + reach * Math.cos(turn), 470 + reach * Math.sin(turn)];
    context.quadraticCurveTo(x, y - 60, x + 40 * Math.sin(i), y + 90);
    context.stroke();
  }
  const ellipse = (colour: string, x: number, y: number, rx: number, ry: number) => {
    context.fillStyle = colour;
    context.beginPath();
    context.ellipse(x, y, rx, ry, 0, 0, 2 * Math.PI);
    context.fill();
  };
  ellipse("#7a2f46", 960, 1080, 430, 330);
  ellipse("#d9a384", 960, 500, 170, 220);
  ellipse("#2a1a18", 900, 480, 14, 18);
  ellipse("#2a1a18", 1020, 480, 14, 18);
  context.fillStyle = "#f4ead6";
  context.fillRect(760, 820, 400, 240);
  context.fillStyle = "#c9a13b";
  context.fillRect(950, 820, 20, 240);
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
  { frame = 30, scale = 0.5, x = 0, w = 480, h = 270, part = [0, 0, width, height] }: Shown = {},
): void {
  shared ??= new Compositor(new OffscreenCanvas(width, height), true);
  shared.redraw(film, frame, sources, { scale });
  const context = canvas.getContext("2d") as CanvasRenderingContext2D;
  context.imageSmoothingQuality = "high";
  const [left, top, across, down] = part.map((value) => value * scale);
  context.drawImage(shared.canvas, left, top, across, down, x, 0, w, h);
}
