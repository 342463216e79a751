import type { GlContext } from "./gl-context.ts";

interface Kept {
  readonly tex: WebGLTexture;
  readonly stamp: unknown;
}

/** Textures that are costly to make: masks, curve tables, LUTs. The longest unused go first. */
export class KeptTextures {
  private readonly context: GlContext;
  private readonly most: number;
  private readonly entries = new Map<string, Kept>();

  constructor(context: GlContext, most = 64) {
    this.context = context;
    this.most = most;
  }

  /** The texture under the key. It is made anew when the stamp, compared by identity, is another one. */
  get(key: string, stamp: unknown, make: () => WebGLTexture): WebGLTexture {
    const kept = this.entries.get(key);
    if (kept) this.entries.delete(key);
    const entry = kept && kept.stamp === stamp ? kept : { tex: make(), stamp };
    if (kept && entry !== kept) this.context.free(kept.tex);
    this.entries.set(key, entry);
    if (this.entries.size > this.most) {
      const [oldest, { tex }] = this.entries.entries().next().value as [string, Kept];
      this.context.free(tex);
      this.entries.delete(oldest);
    }
    return entry.tex;
  }
}
