import { onFontsChanged } from "../../../render/text/fonts/font-changes.ts";
import { pictureTimeAt } from "../../model/evaluation/clip-values.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import type { MediaItem } from "../../model/records/media.ts";
import { type KivoProject, mediaOf } from "../../model/records/project.ts";
import { clipsSeenBetween, partsOfFrame } from "../compositor/frame-parts.ts";
import { createLutStore } from "../luts/lut-store.ts";
import { decodeAside } from "../media/decode-aside.ts";
import { createStillCache } from "../media/still-cache.ts";
import { createVideoPool } from "../media/video-pool.ts";
import type { ContentProvider, FrameSource, LutTable, RasterResult } from "../pictures.ts";
import { DrawnClips } from "../rasters/drawn-clips.ts";

/** Pixels of a still along its longer side: more than any viewer shows */
const stillSize = 4096;
/** Seconds by which films are opened before they are seen */
const ahead = 1.5;
/** Seconds around the playhead in which films stay open, for a hand that goes back and forth */
const around = 2.5;
/** Bytes of decoded stills; those that are seen stay in any case. */
const stillBudget = 512 * 1024 * 1024;
/** Seconds: a shorter way back is that of a hand that steps or pulls. */
const jump = 0.5;
/** Pictures of a running film that are decoded ahead, and at rest, for the next press of an arrow key */
const followPlaying = 6;
const followResting = 2;

interface Still {
  readonly media: MediaItem;
  readonly source: FrameSource;
  /** Which draw asked for it last */
  readonly used: number;
}

/**
 * The pictures for the viewer. It answers at once with what it has, and `onChange` tells when more has come.
 */
export class ContentSources implements ContentProvider<KivoClip, MediaItem> {
  onChange: () => void = () => {};
  /** Decodes nothing ahead while the film rests: something else needs the processor. */
  sparing = false;
  readonly luts = createLutStore(() => this.onChange());
  private readonly project: () => KivoProject;
  private readonly films: ReturnType<typeof createVideoPool>;
  private readonly stills = createStillCache(decodeAside);
  /** The longest unused first */
  private readonly stillReady = new Map<string, Still>();
  private draws = 0;
  /** The frame that is drawn, and by how many frames the next one differs */
  private frameNow = 0;
  private step = 1;
  private playing = false;
  private readonly drawn = new DrawnClips(() => this.onChange());
  private loadedClips: readonly KivoClip[] = [];
  /** Titles are drawn again when their letters have come. */
  private readonly forgetFonts = onFontsChanged(() => this.onChange());

  /** Without a graphics card films are handed over as bytes, which is many times faster there. */
  constructor(project: () => KivoProject, hasGraphicsCard: boolean) {
    this.project = project;
    this.films = createVideoPool(hasGraphicsCard ? "frame" : "pixels");
    this.films.onFrame(() => this.onChange());
  }

  frame(clip: KivoClip, media: MediaItem, seconds: number): FrameSource | null {
    if (media.kind === "image") return this.still(media);
    const { fps } = this.project();
    if (this.sparing && !this.playing) return this.films.frame(clip, media, seconds, null);
    const follow = Array.from({ length: this.playing ? followPlaying : followResting }, (_, i) =>
      pictureTimeAt(clip, this.frameNow + (i + 1) * this.step, fps, media),
    );
    return this.films.frame(clip, media, seconds, follow);
  }

  raster(clip: KivoClip, frame: number, scale: number): FrameSource | null {
    return this.drawn.get(this.project(), clip, frame, scale);
  }

  lut(path: string): LutTable | null {
    return this.luts.get(path);
  }

  /** The size of a text or shape as it was last drawn, in project pixels */
  rasterSize(clipId: string): Omit<RasterResult, "canvas"> | null {
    return this.drawn.sizeOf(clipId);
  }

  /**
   * Called before a frame is drawn. Opens the films that are seen soon, at their first picture, and closes those far
   * from the playhead.
   */
  prepare(frame: number, rate: number): void {
    const project = this.project();
    const { fps } = project;
    if (project.clips !== this.loadedClips) {
      this.loadedClips = project.clips;
      // Letters, and the first light on a 3D title, take their time: they come before the playhead is there.
      requestIdleCallback(() => {
        if (this.loadedClips === project.clips) void this.drawn.load(project);
      });
    }
    this.draws += 1;
    this.playing = rate !== 0;
    // Faster than the screen shows frames, some are left out.
    const stride = Math.max(1, Math.round((Math.abs(rate) * fps) / 60));
    // Pictures before this one take a way of their own to decode. After a jump nobody says that they come next.
    const goesBack = frame < this.frameNow && frame > this.frameNow - jump * fps;
    const back = rate < 0 || (!rate && goesBack);
    if (rate || frame !== this.frameNow) this.step = back ? -stride : stride;
    this.frameNow = frame;
    const reach = ahead * fps * (rate || 1);
    const now = new Set(clipsSeenBetween(project, frame, frame));
    // The first half of a clip that was just cut is near, but no longer seen.
    const parts = partsOfFrame(project, frame);
    const seen = parts.flatMap((part) => (part.kind === "clip" ? part.clip : [part.from, part.to]));
    this.films.show(new Set(seen.map(({ id }) => id)));
    const soon = clipsSeenBetween(project, Math.min(frame, frame + reach), Math.max(frame, frame + reach));
    for (const clip of soon) {
      const media = now.has(clip) ? undefined : mediaOf(project, clip);
      const first = reach < 0 ? clip.start + clip.length - 1 : clip.start - (clip.transIn?.length ?? 0) / 2;
      if (media?.kind === "image") this.still(media);
      else if (media) this.films.frame(clip, media, pictureTimeAt(clip, first, fps, media));
    }
    const near = clipsSeenBetween(project, frame - around * fps, frame + around * fps);
    const kept = new Set([...near, ...soon].map(({ id }) => id));
    // Once the frame is drawn: a clip that is gone may leave its pictures to one that took its place.
    queueMicrotask(() => this.films.keepOnly(kept));
    this.dropStills(stillBudget);
  }

  /** Gives all memory back while nobody looks. What is drawn next is made again. */
  rest(): void {
    this.draws += 2;
    this.films.keepOnly(new Set());
    this.dropStills(0);
    this.drawn.dispose();
    this.loadedClips = [];
  }

  dispose(): void {
    this.onChange = () => {};
    this.loadedClips = [];
    this.forgetFonts();
    this.films.dispose();
    this.stills.dispose();
    this.drawn.dispose();
  }

  private still(media: MediaItem): FrameSource | null {
    const version = `${media.path}|${media.size}|${media.modified}`;
    const ready = this.stillReady.get(version);
    if (ready) {
      this.stillReady.delete(version);
      this.stillReady.set(version, { ...ready, used: this.draws });
      return ready.source;
    }
    void this.stills.get(media, stillSize).then((image) => {
      if (!image?.width || this.stillReady.has(version)) return;
      const source = { image, w: image.width, h: image.height, version, still: true } as const;
      this.stillReady.set(version, { media, source, used: this.draws });
      this.onChange();
    });
    return null;
  }

  private dropStills(budget: number): void {
    let held = 0;
    for (const { source } of this.stillReady.values()) held += source.w * source.h * 4;
    for (const [version, { media, source, used }] of this.stillReady) {
      if (held <= budget) return;
      if (used > this.draws - 2) continue;
      held -= source.w * source.h * 4;
      this.stillReady.delete(version);
      this.stills.drop(media, stillSize);
    }
  }
}
