import type { RoomySize } from "../geometry/layer-geometry.ts";
import type { GlContext } from "../gpu/gl-context.ts";
import type { FrameSource, PictureImage, PixelBytes } from "../pictures.ts";

/** The picture of a clip as it lies on the GPU */
export interface SourceTexture {
  readonly tex: WebGLTexture;
  /** Pixels of the picture, which may be more or fewer than the layer's size */
  readonly w: number;
  readonly h: number;
  /** The first row is the top one, against all other pictures on the GPU. */
  readonly turned: boolean;
  /** What the source says of its size: pixels of a video or still, project pixels of a raster */
  readonly said: RoomySize;
}

interface Entry extends SourceTexture {
  readonly levels: number;
  readonly version: string;
  /** What the picture belongs to: another media file's last picture never stands in for it. */
  readonly owner: string;
  used: number;
}

function pixelSize(image: PictureImage): { w: number; h: number } {
  if (typeof HTMLVideoElement !== "undefined" && image instanceof HTMLVideoElement)
    return { w: image.videoWidth, h: image.videoHeight };
  if (typeof VideoFrame !== "undefined" && image instanceof VideoFrame)
    return { w: image.displayWidth, h: image.displayHeight };
  const { width, height } = image as ImageBitmap;
  return { w: width, h: height };
}

/** A whole row of smaller copies, down to one pixel */
const levelsOf = (w: number, h: number): number => Math.floor(Math.log2(Math.max(w, h))) + 1;

/** The last picture of each clip. It is uploaded when its version changes and stands until the next one is there. */
export class SourceTextures {
  private readonly context: GlContext;
  private readonly entries = new Map<string, Entry>();
  /** Stills of which only the first rows are on the card */
  private readonly coming = new Map<string, { tex: WebGLTexture; version: string; rows: number }>();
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

  /**
   * Brings a still to the card, but no more than so many bytes of it at a time: with more on their way the page would
   * have to wait for the card. Answers how many it were; with 0 all are there.
   */
  bring(clipId: string, owner: string, source: FrameSource, most: number): number {
    const kept = this.entries.get(clipId);
    if (!("data" in source.image) || (kept?.owner === owner && kept.version === source.version)) return 0;
    const { data, width, height } = source.image;
    let coming = this.coming.get(clipId);
    if (coming?.version !== source.version) {
      if (coming) this.context.gl.deleteTexture(coming.tex);
      coming = {
        tex: this.storage(width, height, levelsOf(width, height)),
        version: source.version,
        rows: 0,
      };
      this.coming.set(clipId, coming);
    }
    const { gl } = this.context;
    const { tex, rows } = coming;
    const row = width * 4;
    const more = Math.min(height - rows, Math.max(1, Math.floor(most / row)));
    gl.bindTexture(gl.TEXTURE_2D, tex);
    this.write(data.subarray(rows * row, (rows + more) * row), rows, width, more);
    coming.rows += more;
    if (coming.rows === height) {
      gl.generateMipmap(gl.TEXTURE_2D);
      this.coming.delete(clipId);
      if (kept) gl.deleteTexture(kept.tex);
      this.entries.set(clipId, this.entryOf(tex, levelsOf(width, height), owner, source));
    }
    return more * row;
  }

  private upload(kept: Entry | undefined, owner: string, source: FrameSource): Entry {
    const { gl } = this.context;
    const { image } = source;
    const { w, h } = pixelSize(image);
    const bitmap = image instanceof ImageBitmap;
    const levels = bitmap || source.still ? levelsOf(w, h) : 1;
    const fits = kept && kept.w === w && kept.h === h && kept.levels === levels;
    if (kept && !fits) gl.deleteTexture(kept.tex);
    const tex = fits ? kept.tex : this.storage(w, h, levels);
    gl.bindTexture(gl.TEXTURE_2D, tex);
    if ("data" in image) this.write(image.data, 0, w, h);
    else {
      // Bitmaps come weighed by alpha. Turning pictures over costs time, so programs read them upside down.
      gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, !bitmap);
      gl.pixelStorei(gl.UNPACK_FLIP_Y_WEBGL, false);
      gl.texSubImage2D(gl.TEXTURE_2D, 0, 0, 0, gl.RGBA, gl.UNSIGNED_BYTE, image);
    }
    if (levels > 1) gl.generateMipmap(gl.TEXTURE_2D);
    return this.entryOf(tex, levels, owner, source);
  }

  private storage(w: number, h: number, levels: number): WebGLTexture {
    const { gl } = this.context;
    const tex = this.context.texture();
    gl.texStorage2D(gl.TEXTURE_2D, levels, gl.RGBA8, w, h);
    if (levels > 1) gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR_MIPMAP_LINEAR);
    return tex;
  }

  /** Rows of pixels, from `top` on, into the bound texture */
  private write(
    { buffer, byteOffset, byteLength }: PixelBytes["data"],
    top: number,
    w: number,
    h: number,
  ): void {
    const { gl } = this.context;
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, false);
    gl.pixelStorei(gl.UNPACK_FLIP_Y_WEBGL, false);
    const bytes = new Uint8Array(buffer, byteOffset, byteLength);
    gl.texSubImage2D(gl.TEXTURE_2D, 0, 0, top, w, h, gl.RGBA, gl.UNSIGNED_BYTE, bytes);
  }

  private entryOf(
    tex: WebGLTexture,
    levels: number,
    owner: string,
    { image, w, h, own, version }: FrameSource,
  ): Entry {
    const turned = !(image instanceof ImageBitmap);
    const size = pixelSize(image);
    return { tex, ...size, turned, said: { w, h, own }, levels, version, owner, used: this.time };
  }

  /** Called once a frame */
  tick(): void {
    this.time += 1;
  }

  /** Frees the pictures of clips that weren't drawn for so many frames. */
  sweep(frames: number): void {
    for (const { tex } of this.coming.values()) this.context.gl.deleteTexture(tex);
    this.coming.clear();
    for (const [id, entry] of this.entries) {
      if (this.time - entry.used <= frames) continue;
      this.context.gl.deleteTexture(entry.tex);
      this.entries.delete(id);
    }
  }
}
