import type { GlContext } from "../gpu/gl-context.ts";
import type { FrameSource, PictureImage } from "../pictures.ts";

/** The picture of a clip as it lies on the GPU */
export interface SourceTexture {
  readonly tex: WebGLTexture;
  /** Pixels of the picture, which may be more or fewer than the layer's size */
  readonly w: number;
  readonly h: number;
  /** The first row is the top one, against all other pictures on the GPU. */
  readonly turned: boolean;
  /** What the source says of its size: pixels of a video or still, project pixels of a raster */
  readonly said: { readonly w: number; readonly h: number };
}

interface Entry extends SourceTexture {
  readonly levels: number;
  readonly version: string;
  /** What the picture belongs to: another media file's last picture never stands in for it. */
  readonly owner: string;
  used: number;
}

export function pixelSize(image: PictureImage): { w: number; h: number } {
  if (typeof HTMLVideoElement !== "undefined" && image instanceof HTMLVideoElement)
    return { w: image.videoWidth, h: image.videoHeight };
  if (typeof VideoFrame !== "undefined" && image instanceof VideoFrame)
    return { w: image.displayWidth, h: image.displayHeight };
  const { width, height } = image as ImageBitmap;
  return { w: width, h: height };
}

/** The last picture of each clip. It is uploaded when its version changes and stands until the next one is there. */
export class SourceTextures {
  private readonly context: GlContext;
  private readonly entries = new Map<string, Entry>();
  private time = 0;

  constructor(context: GlContext) {
    this.context = context;
  }

  get(clipId: string, owner: string, source: FrameSource | null): SourceTexture | null {
    const kept = this.entries.get(clipId);
    if (kept?.owner === owner && (!source || kept.version === source.version)) {
      kept.used = this.time;
      return kept;
    }
    if (!source) return null;
    const entry = this.upload(kept, owner, source);
    this.entries.set(clipId, entry);
    return entry;
  }

  private upload(kept: Entry | undefined, owner: string, source: FrameSource): Entry {
    const { gl } = this.context;
    const { image } = source;
    const { w, h } = pixelSize(image);
    const bitmap = image instanceof ImageBitmap;
    // Stills are often far larger than shown. Smaller copies keep them from flickering as they move.
    const levels = bitmap ? Math.floor(Math.log2(Math.max(w, h))) + 1 : 1;
    const fits = kept && kept.w === w && kept.h === h && kept.levels === levels;
    const tex = fits ? kept.tex : this.context.texture();
    if (fits) gl.bindTexture(gl.TEXTURE_2D, tex);
    else {
      if (kept) gl.deleteTexture(kept.tex);
      gl.texStorage2D(gl.TEXTURE_2D, levels, gl.RGBA8, w, h);
      if (levels > 1) gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR_MIPMAP_LINEAR);
    }
    const bytes = "data" in image;
    // Bitmaps and bytes come weighed by alpha. Turning pictures over costs time, so programs read them upside down.
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, !bytes && !bitmap);
    gl.pixelStorei(gl.UNPACK_FLIP_Y_WEBGL, false);
    if (bytes) {
      const data = new Uint8Array(image.data.buffer, image.data.byteOffset, image.data.byteLength);
      gl.texSubImage2D(gl.TEXTURE_2D, 0, 0, 0, w, h, gl.RGBA, gl.UNSIGNED_BYTE, data);
    } else gl.texSubImage2D(gl.TEXTURE_2D, 0, 0, 0, gl.RGBA, gl.UNSIGNED_BYTE, image);
    if (levels > 1) gl.generateMipmap(gl.TEXTURE_2D);
    const said = { w: source.w, h: source.h };
    return { tex, w, h, turned: !bitmap, said, levels, version: source.version, owner, used: this.time };
  }

  /** Called once a frame */
  tick(): void {
    this.time += 1;
  }

  /** Frees the pictures of clips that weren't drawn for so many frames. */
  sweep(frames: number): void {
    for (const [id, entry] of this.entries) {
      if (this.time - entry.used <= frames) continue;
      this.context.gl.deleteTexture(entry.tex);
      this.entries.delete(id);
    }
  }
}
