// What gives pictures and what draws them agree on these types. Rasterizers import nothing else of the engine.

/** Pixels as plain bytes: RGBA, first row on top, colours multiplied by alpha */
export interface PixelBytes {
  data: Uint8Array | Uint8ClampedArray;
  width: number;
  height: number;
  /** True where it is known that nothing shines through */
  opaque?: boolean;
}

/**
 * Whatever the GPU takes as a picture. The one trap: uploading can't turn an `ImageBitmap` over, so a bitmap has its
 * bottom row first (`imageOrientation: "flipY"`) and colours multiplied by alpha (`premultiplyAlpha: "premultiply"`).
 */
export type PictureImage = ImageBitmap | OffscreenCanvas | HTMLVideoElement | VideoFrame | PixelBytes;

/** A clip's picture at one moment */
export interface FrameSource {
  image: PictureImage;
  /** Videos and stills: the picture's pixels. Rasters: the layer's size in project pixels, whatever the image has. */
  w: number;
  h: number;
  /** As `RasterResult` has it */
  own?: Pick<LayerBox, "w" | "h"> | undefined;
  /** The picture is uploaded again when this text changes, and only then. */
  version: string;
  /** It shows for long and often smaller than it is: smaller copies keep it from flickering as it moves. */
  still?: true;
  /** Frees a decoded frame. Whoever made the source calls it, after the frame was drawn. */
  close?: () => void;
}

/** A parsed colour table: `size`³ entries of RGBA, red running fastest */
export interface LutTable {
  data: Float32Array;
  size: number;
}

/**
 * Where the compositor gets its pictures: the viewer has a provider that answers at once with what it has, the export
 * one that was made ready for exactly this frame. Null means "not yet" or "can't be had"; the clip is then left out.
 */
export interface ContentProvider<Clip = { id: string }, Media = { id: string }> {
  /** The picture of a video or image clip at a moment of its file, in seconds */
  frame(clip: Clip, media: Media, seconds: number): FrameSource | null;
  /** The picture of a drawn clip; `frame` counts from the clip's first, `scale` is raster pixels a project pixel. */
  raster(clip: Clip, frame: number, scale: number): FrameSource | null;
  lut(path: string): LutTable | null;
}

/** What a rasterizer is asked for. The same job gives the same pixels, in any order, on the page and in a worker. */
export interface RasterJob<Content> {
  content: Content;
  /** Counted from the clip's first frame */
  frame: number;
  /** How many frames the clip lasts */
  length: number;
  fps: number;
  /** Raster pixels for each project pixel */
  scale: number;
  /** Size of the film's frame in project pixels */
  frameWidth: number;
  frameHeight: number;
  /** Project pixels that the clip's effects need on each side of what is drawn */
  room: number;
  /** Tells the clip from others for as long as it lives: what looks drawn by hand differs from clip to clip. */
  seed: number;
  /**
   * Gives the clip's own canvas at this size, cleared. It keeps its pixels until the clip is drawn again. It lives in
   * memory, unless what is drawn comes from the graphics card and goes there again.
   */
  canvas: (width: number, height: number, onCard?: boolean) => OffscreenCanvas;
}

export interface RasterResult {
  canvas: OffscreenCanvas;
  /** Size in project pixels; the canvas holds the same picture at about `scale` times that. */
  w: number;
  h: number;
  /**
   * Without the room that letters need on their way and effects around them. Masks and crops are fractions of it: they
   * stay on their words when these get a glow or fly in.
   */
  own?: Pick<LayerBox, "w" | "h">;
  /**
   * Where there is room around what is seen: the part that a hand takes hold of, told by its size and by how far its
   * middle is from the picture's.
   */
  held?: LayerBox;
}

/** A rectangle of a layer, in project pixels */
export interface LayerBox {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

/** How one kind of clip is drawn */
export interface Rasterizer<Content> {
  /** Null before `prepare` has brought what the content needs; a rasterizer without it always draws. */
  draw(job: RasterJob<Content>): RasterResult | null;
  /**
   * What of the time the picture shows: while this stays the same, the clip isn't drawn again. A title at rest answers
   * with the same text for all its frames, one that moves with the frame.
   */
  moment(job: Pick<RasterJob<Content>, "content" | "frame" | "length" | "fps">): string | number;
  /** Resolves when all is there that the content needs, such as its fonts. */
  prepare?(content: Content): Promise<void>;
  /** Gives back memory that its clips share. What is drawn next makes it again. */
  rest?(): void;
}
