import { VideoTrackDecoder } from "../../../media/pictures/track-decoder.ts";
import { pixelsOf } from "../../../media/worker/upright-pixels.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import type { MediaItem } from "../../model/records/media.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { clipsSeenBetween } from "../compositor/frame-parts.ts";
import { planFrame } from "../compositor/frame-plan.ts";
import { addressOf } from "../media/address.ts";
import { createStillCache } from "../media/still-cache.ts";
import type { ContentProvider, FrameSource, LutTable, PixelBytes } from "../pictures.ts";
import { DrawnClips } from "../rasters/drawn-clips.ts";
import type { PagePictures } from "./page-pictures.ts";

/**
 * How pictures go from decoder to encoder. Without a graphics card "memory" takes half the time; with one it depends on
 * the card.
 */
export type PictureWay = "card" | "memory";

/** Pixels of a still along its longer side */
const stillSize = 8192;
/** Frames after which a film that isn't seen any more is closed */
const afterglow = 2;

interface Shown {
  readonly media: MediaItem;
  readonly source: FrameSource;
}

/**
 * The pictures of a film for its export: each clip's own file gives the very picture of every frame. `prepare` fetches
 * them, then the compositor is answered at once.
 */
export class FilmSources implements ContentProvider<KivoClip, MediaItem> {
  /** Names of files and drawn clips whose pictures can't be had */
  readonly missing = new Set<string>();
  /** Names of files that only a player shows, which takes long */
  readonly slow = new Set<string>();
  /** Frames go to the graphics card as the decoder gives them, or as bytes. */
  way: PictureWay = "memory";
  private readonly project: KivoProject;
  private readonly luts: ReadonlyMap<string, LutTable>;
  private readonly page: PagePictures;
  private readonly drawn = new DrawnClips();
  private readonly stills = createStillCache();
  /** By clip */
  private readonly decoders = new Map<string, Promise<VideoTrackDecoder | null>>();
  private shown = new Map<string, Shown>();

  constructor(project: KivoProject, luts: ReadonlyMap<string, LutTable>, page: PagePictures) {
    this.project = project;
    this.luts = luts;
    this.page = page;
  }

  /** Brings what draws the clips. */
  load(): Promise<void> {
    return this.drawn.load(this.project);
  }

  async prepare(frame: number): Promise<void> {
    const wanted: [KivoClip, MediaItem, number][] = [];
    planFrame(
      this.project,
      frame,
      {
        frame: (clip, media, seconds) => {
          wanted.push([clip as KivoClip, media as MediaItem, seconds]);
          return null;
        },
        raster: () => null,
        lut: () => null,
      },
      1,
    );
    const last = this.shown;
    this.shown = new Map();
    await Promise.all(
      wanted.map(async ([clip, media, seconds]) => {
        const before = last.get(clip.id);
        const source =
          media.kind === "image" ? await this.still(media) : await this.film(clip, media, seconds, before);
        if (source) this.shown.set(clip.id, { media, source });
        else this.missing.add(media.name);
      }),
    );
    for (const [id, { source }] of last) if (this.shown.get(id)?.source !== source) source.close?.();
    this.closeUnseen(frame);
  }

  frame(clip: KivoClip): FrameSource | null {
    return this.shown.get(clip.id)?.source ?? null;
  }

  raster(clip: KivoClip, frame: number, scale: number): FrameSource | null {
    const source = this.drawn.get(this.project, clip, frame, scale);
    if (!source) this.missing.add(clip.name);
    return source;
  }

  lut(path: string): LutTable | null {
    return this.luts.get(path) ?? null;
  }

  dispose(): void {
    for (const { source } of this.shown.values()) source.close?.();
    this.shown.clear();
    for (const id of this.decoders.keys()) this.closeFilm(id);
    this.stills.dispose();
    this.drawn.dispose();
  }

  private async still(media: MediaItem): Promise<FrameSource | null> {
    const version = addressOf(media);
    // Drawings, and pictures that break off, are read by the page alone.
    const image = (await this.stills.get(media, stillSize)) ?? (await this.page.still(media, stillSize));
    return image?.width ? { image, w: image.width, h: image.height, version, still: true } : null;
  }

  private async film(
    clip: KivoClip,
    media: MediaItem,
    seconds: number,
    before: Shown | undefined,
  ): Promise<FrameSource | null> {
    const frame = await (await this.decoderOf(clip, media))?.frameAt(seconds);
    if (!frame) return this.played(media, seconds);
    const version = `${addressOf(media)}@${frame.timestamp}${this.way}`;
    if (before?.source.version === version) {
      frame.close();
      return before.source;
    }
    if (this.way === "card") {
      const { displayWidth: w, displayHeight: h } = frame;
      return { image: frame, w, h, version, close: () => frame.close() };
    }
    // The last picture is on the graphics card already: its memory is free.
    const memory = (before?.source.image as PixelBytes | undefined)?.data?.buffer as ArrayBuffer | undefined;
    const image = await pixelsOf(frame, memory);
    return { image, w: image.width, h: image.height, version };
  }

  private async played(media: MediaItem, seconds: number): Promise<FrameSource | null> {
    const image = await this.page.played(media, seconds);
    if (!image) return null;
    this.slow.add(media.name);
    const version = `${addressOf(media)}@${seconds}`;
    return { image, w: image.width, h: image.height, version, close: () => image.close() };
  }

  private decoderOf({ id }: KivoClip, media: MediaItem): Promise<VideoTrackDecoder | null> {
    const known = this.decoders.get(id);
    if (known !== undefined) return known;
    const opening = VideoTrackDecoder.open(addressOf(media));
    this.decoders.set(id, opening);
    return opening;
  }

  private closeUnseen(frame: number): void {
    if (!this.decoders.size) return;
    const near = new Set(
      clipsSeenBetween(this.project, frame - afterglow, frame + afterglow).map(({ id }) => id),
    );
    for (const id of this.decoders.keys()) if (!near.has(id)) this.closeFilm(id);
  }

  private closeFilm(clip: string): void {
    void this.decoders.get(clip)?.then((decoder) => decoder?.close());
    this.decoders.delete(clip);
  }
}
