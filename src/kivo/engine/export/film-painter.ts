import type { FilmPicture } from "../../../media/film/write-film.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import type { MediaItem } from "../../model/records/media.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { Compositor } from "../compositor/compositor.ts";
import { planFrame } from "../compositor/frame-plan.ts";
import type { FramePlace } from "../compositor/lay-pictures.ts";
import { PlainCompositor } from "../compositor/plain-compositor.ts";
import type { RenderTarget } from "../gpu/gl-context.ts";
import type { ContentProvider } from "../pictures.ts";
import type { PictureWay } from "./film-sources.ts";

/** Pictures that are drawn, read and encoded at the same time */
export const mostUnderWay = 3;

/** Shapes that differ by less fill the whole picture; others get bars. */
const sameShape = 0.01;

/** RGBA, first row on top, or a canvas that the graphics card holds */
export type PaintedPicture = Exclude<FilmPicture, VideoFrame>;

export const imageOf = (picture: PaintedPicture): ImageData | OffscreenCanvas =>
  "data" in picture
    ? new ImageData(new Uint8ClampedArray(picture.data.buffer as ArrayBuffer), picture.width, picture.height)
    : picture;

/** Draws frames of a film at the size of its file. */
export class FilmPainter {
  readonly width: number;
  readonly height: number;
  /** Asked for "card", it gives its canvas where that has the film's size. */
  way: PictureWay = "memory";
  /** Undefined: the card is asked. */
  private readonly known: boolean | undefined;
  private made: Compositor | null = null;
  private readonly project: KivoProject;
  private readonly sources: ContentProvider<KivoClip, MediaItem>;
  /** The next picture is written over the oldest. */
  private readonly memory: Uint8Array<ArrayBuffer>[];
  private readonly upside: Uint8Array<ArrayBuffer>;
  private last: Promise<PaintedPicture> | null = null;
  /** The steps in which software draws the last picture */
  private drawing: Promise<void> = Promise.resolve();
  private readonly plain: PlainCompositor;
  /** What the last picture depends on, if it was drawn without the graphics card */
  private plainLook: readonly unknown[] | null = null;

  constructor(
    project: KivoProject,
    sources: ContentProvider<KivoClip, MediaItem>,
    width: number,
    height: number,
    hasCard?: boolean,
  ) {
    this.known = hasCard;
    this.project = project;
    this.sources = sources;
    this.width = width;
    this.height = height;
    this.plain = new PlainCompositor(project, sources, () => this.compositor);
    this.memory = Array.from({ length: mostUnderWay }, () => new Uint8Array(width * height * 4));
    this.upside = new Uint8Array(width * height * 4);
  }

  /** Made for the first frame that needs it: on a busy card it has to wait for the window. */
  get compositor(): Compositor {
    this.made ??= new Compositor(new OffscreenCanvas(this.width, this.height), true);
    return this.made;
  }

  get hasCard(): boolean {
    return this.known ?? this.compositor.context.hasGraphicsCard;
  }

  /** To be awaited before each picture: the last one may still be drawn. Whether that fails is told by that picture. */
  turn(): Promise<void> {
    return this.drawing.catch(() => undefined);
  }

  /**
   * Asks for the frame at once and reads its pixels later, so that the next one can be prepared and drawn meanwhile. They
   * are written over when `mostUnderWay` further frames were painted, a canvas by the very next.
   */
  paint(frame: number): Promise<PaintedPicture> {
    const { project, width, height } = this;
    const scale = Math.min(width / project.width, height / project.height);
    if (this.way === "memory" && !this.hasCard) {
      const picture = this.paintPlain(frame, scale);
      if (picture !== null) return picture;
    }
    const { compositor } = this;
    this.checkCard();
    if (this.way === "memory") {
      const { plainLook } = this;
      this.plainLook = null;
      let taken: RenderTarget | null = null;
      const draw = () =>
        compositor[plainLook ? "redraw" : "render"](project, frame, this.sources, {
          scale,
          take: (picture) => {
            taken = picture;
          },
        });
      if (this.hasCard) draw();
      else this.drawing = compositor.context.inSteps(draw);
      if (taken) this.last = this.drawing.then(() => this.read(taken));
      return this.last as Promise<PaintedPicture>;
    }
    const changed = compositor.render(project, frame, this.sources, { scale });
    const { w, h } = compositor.lastSize;
    if (w === width && h === height) {
      this.checkCard();
      return Promise.resolve(compositor.canvas as OffscreenCanvas);
    }
    if (changed || !this.last) this.last = this.read(null);
    return this.last;
  }

  dispose(): void {
    this.made?.dispose();
  }

  /** Null for a frame that takes a graphics card, or what stands in for one */
  private paintPlain(frame: number, scale: number): Promise<PaintedPicture> | null {
    const { project, width, height } = this;
    const place = this.placeOf(scale);
    if (!place) return null;
    const plan = planFrame(project, frame, this.sources, place.w / project.width);
    const { plainLook } = this;
    if (
      plainLook?.length === plan.look.length &&
      plan.look.every((value, i) => Object.is(value, plainLook[i]))
    )
      return this.last;
    const [data] = this.memory;
    if (!this.plain.draw(plan, place, data)) return null;
    this.memory.push(this.memory.shift() as Uint8Array<ArrayBuffer>);
    this.plainLook = plan.look;
    this.last = Promise.resolve({ data, width, height });
    return this.last;
  }

  /** The frame within the file's picture; null where it would have to be stretched a little */
  private placeOf(scale: number): FramePlace | null {
    const { project, width, height } = this;
    const [w, h] = [project.width, project.height].map((length) => Math.max(2, Math.round(length * scale)));
    const fills = Math.abs(width / height - project.width / project.height) < sameShape;
    if (fills && (w !== width || h !== height)) return null;
    return { width, height, w, h, left: Math.round((width - w) / 2), top: Math.round((height - h) / 2) };
  }

  /** What is drawn on a lost card is black, from then on. */
  private checkCard(): void {
    if (this.compositor.context.lost)
      throw new Error(
        "The graphics card was taken away while the film was rendered. Please render it again.",
      );
  }

  /** Gives the picture back. Without one, it reads the canvas. */
  private async read(picture: RenderTarget | null): Promise<PaintedPicture> {
    const { compositor, width, height } = this;
    const { context, lastSize } = compositor;
    const fits = picture && lastSize.w === width && lastSize.h === height;
    const target = fits ? picture : this.fitted(picture);
    if (!fits) context.release(picture);
    const data = this.memory.shift() as Uint8Array<ArrayBuffer>;
    this.memory.push(data);
    const pixels = await context.readLater(target, this.upside);
    context.release(target);
    if (!pixels) this.checkCard();
    // On the card the lowest row comes first. Turning the picture over there takes six times as long.
    const row = width * 4;
    for (let from = 0, to = (height - 1) * row; to >= 0; from += row, to -= row)
      data.set(this.upside.subarray(from, from + row), to);
    return { data, width, height };
  }

  /** The picture at the film's size, with bars where the shapes differ */
  private fitted(picture: RenderTarget | null): RenderTarget {
    const { compositor, project, width, height } = this;
    const { context, lastSize } = compositor;
    const { gl } = context;
    const fills = Math.abs(width / height - project.width / project.height) < sameShape;
    const w = fills ? width : lastSize.w;
    const h = fills ? height : lastSize.h;
    const x = Math.round((width - w) / 2);
    const y = height - h - Math.round((height - h) / 2);
    const target = context.target(width, height);
    if (!fills) {
      context.bind(target);
      context.clear(0, 0, 0, 1);
    }
    gl.bindFramebuffer(gl.READ_FRAMEBUFFER, picture?.fbo ?? null);
    gl.bindFramebuffer(gl.DRAW_FRAMEBUFFER, target.fbo);
    const exact = w === lastSize.w && h === lastSize.h;
    gl.blitFramebuffer(
      ...([0, 0, lastSize.w, lastSize.h, x, y, x + w, y + h] as const),
      gl.COLOR_BUFFER_BIT,
      exact ? gl.NEAREST : gl.LINEAR,
    );
    return target;
  }
}
