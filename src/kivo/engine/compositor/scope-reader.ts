import type { GlContext, RenderTarget } from "../gpu/gl-context.ts";
import { copyFragment } from "../gpu/shaders.ts";

/** Gets RGBA pixels, lowest row first. */
export type ScopesCallback = (pixels: Uint8Array, width: number, height: number) => void;

const width = 320;
/** Milliseconds between two readings. Each waits for the whole picture, but never holds up the page. */
const pause = 60;

/** Hands a small copy of the newest frame to the scopes. */
export class ScopeReader {
  private readonly context: GlContext;
  private newest: { target: RenderTarget; callback: ScopesCallback } | null = null;
  private resting = false;

  constructor(context: GlContext) {
    this.context = context;
  }

  show(frame: RenderTarget, callback: ScopesCallback): void {
    const { context } = this;
    const height = Math.max(2, Math.round((width * frame.h) / frame.w));
    if (this.newest) context.release(this.newest.target);
    const target = context.target(width, height);
    context.bind(target);
    context.blend(false);
    context.use(context.program("copy", copyFragment), { turned: 0 }, { src: frame.tex });
    context.draw();
    this.newest = { target, callback };
    if (!this.resting) void this.read();
  }

  private async read(): Promise<void> {
    this.resting = true;
    while (this.newest && !this.context.lost) {
      const { target, callback } = this.newest;
      this.newest = null;
      const pixels = await this.context.readLater(target);
      this.context.release(target);
      if (pixels) callback(pixels, target.w, target.h);
      await new Promise((resolve) => setTimeout(resolve, pause));
    }
    this.resting = false;
  }
}
