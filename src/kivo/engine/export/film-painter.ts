import type { KivoClip } from "../../model/records/clip.ts";
import type { MediaItem } from "../../model/records/media.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { Compositor } from "../compositor/compositor.ts";
import type { RenderTarget } from "../gpu/gl-context.ts";
import type { ContentProvider, PixelBytes } from "../pictures.ts";

/** Shapes that differ by less fill the whole picture; others get bars. */
const sameShape = 0.01;

/** Draws frames of a film at the size of its file. */
export class FilmPainter {
  readonly width: number;
  readonly height: number;
  readonly compositor: Compositor;
  private readonly project: KivoProject;
  private readonly sources: ContentProvider<KivoClip, MediaItem>;
  private readonly target: RenderTarget;
  private readonly pixels: Uint8Array<ArrayBuffer>;

  constructor(
    project: KivoProject,
    sources: ContentProvider<KivoClip, MediaItem>,
    width: number,
    height: number,
  ) {
    this.project = project;
    this.sources = sources;
    this.width = width;
    this.height = height;
    this.compositor = new Compositor(new OffscreenCanvas(width, height), true);
    this.target = this.compositor.context.target(width, height);
    this.pixels = new Uint8Array(width * height * 4);
  }

  /** RGBA, first row on top. The next frame is written over it. */
  paint(frame: number): PixelBytes {
    const { compositor, project, width, height } = this;
    const scale = Math.min(width / project.width, height / project.height);
    if (compositor.render(project, frame, this.sources, { scale })) this.read();
    // What was drawn on a lost card is black.
    if (compositor.context.lost)
      throw new Error(
        "The graphics card was taken away while the film was rendered. Please render it again.",
      );
    return { data: this.pixels, width, height };
  }

  dispose(): void {
    this.compositor.dispose();
  }

  private read(): void {
    const { compositor, target, project, width, height } = this;
    const { context, lastSize } = compositor;
    const { gl } = context;
    const fills = Math.abs(width / height - project.width / project.height) < sameShape;
    const w = fills ? width : lastSize.w;
    const h = fills ? height : lastSize.h;
    const x = Math.round((width - w) / 2);
    const y = Math.round((height - h) / 2);
    if (!fills) {
      context.bind(target);
      context.clear(0, 0, 0, 1);
    }
    gl.bindFramebuffer(gl.READ_FRAMEBUFFER, null);
    gl.bindFramebuffer(gl.DRAW_FRAMEBUFFER, target.fbo);
    // On the card the lowest row comes first: the copy is turned over.
    const exact = w === lastSize.w && h === lastSize.h;
    gl.blitFramebuffer(
      ...([0, 0, lastSize.w, lastSize.h, x, y + h, x + w, y] as const),
      gl.COLOR_BUFFER_BIT,
      exact ? gl.NEAREST : gl.LINEAR,
    );
    context.bind(target);
    gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, this.pixels);
  }
}
