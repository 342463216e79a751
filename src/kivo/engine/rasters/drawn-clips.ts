import { fontGeneration } from "../../../render/text/fonts/font-changes.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import type { KivoProject } from "../../model/records/project.ts";
import type { FrameSource, Rasterizer, RasterResult } from "../pictures.ts";
import { rasterizers } from "./rasterizers.ts";
import { roomAround } from "./room-around.ts";
import { comesIn } from "./text/text-animations.ts";

interface Drawn {
  readonly source: FrameSource;
  readonly canvas: OffscreenCanvas;
}

/** Pictures kept by this many bytes; the compositor has its own copy of what is shown. */
const budget = 256 * 1024 * 1024;

const bytesOf = ({ canvas }: Drawn): number => canvas.width * canvas.height * 4;

/** What moves in a piece of a clip has done so before its cut. A way in that was over by then was chosen anew. */
function framesBefore({ in: seconds, text, shape }: KivoClip, fps: number): number {
  const before = Math.round(seconds * fps);
  const entrance = text && comesIn(text) ? text.animInLen : (shape?.drawIn ?? 0);
  return entrance > 0 && before >= entrance ? 0 : before;
}

const contentOf = (clip: KivoClip) => clip[clip.kind as keyof KivoClip] as object | undefined;

/**
 * The pictures of titles, shapes and all else that the studio draws itself. One that looks the same is drawn once.
 * Viewer and export have one of these each, with canvases of their own.
 */
export class DrawnClips {
  private readonly onReady: () => void;
  /** By clip, the longest unused first */
  private readonly drawn = new Map<string, Drawn>();
  private readonly sizes = new Map<string, Omit<RasterResult, "canvas">>();
  private readonly loaded = new Map<string, Rasterizer<unknown> | null>();
  /** By content */
  private prepared = new WeakMap<object, Promise<void>>();
  /** Contents that couldn't be drawn when they were asked for */
  private awaited = new WeakSet<object>();

  /** `onReady` is called when a rasterizer has arrived whose clips gave null before. */
  constructor(onReady: () => void = () => {}) {
    this.onReady = onReady;
  }

  /** `shown` counts frames from the clip's first; `scale` is raster pixels for each pixel of the project. */
  get(project: KivoProject, clip: KivoClip, shown: number, scale: number): FrameSource | null {
    const content = contentOf(clip);
    const rasterizer = content && this.rasterizerOf(clip);
    if (!rasterizer) return null;
    const { fps, width: frameWidth, height: frameHeight } = project;
    const before = framesBefore(clip, fps);
    const [frame, length] = [shown + before, clip.length + before];
    const room = roomAround(clip);
    // Fine enough that a picture at rest fits its pixels exactly
    const step = Math.max(0.001, Math.round(scale * 1000) / 1000);
    const moment = rasterizer.moment({ content, frame, length, fps });
    const version = [
      step,
      moment,
      JSON.stringify(content),
      length,
      fps,
      frameWidth,
      frameHeight,
      room,
      fontGeneration(),
    ].join("|");
    const kept = this.drawn.get(clip.id);
    this.drawn.delete(clip.id);
    if (kept?.source.version === version) {
      this.drawn.set(clip.id, kept);
      return kept.source;
    }
    let canvas = kept?.canvas;
    const result = rasterizer.draw({
      content,
      frame,
      length,
      fps,
      scale: step,
      frameWidth,
      frameHeight,
      room,
      seed: clip.id.charCodeAt(2) || 7,
      canvas: (width, height, onCard = false) => {
        canvas = cleared(canvas, width, height, onCard);
        return canvas;
      },
    });
    if (!result) {
      // Until the new one can be drawn, the last picture stays.
      if (kept) this.drawn.set(clip.id, kept);
      if (!this.awaited.has(content)) void this.prepare(clip).then(this.onReady);
      this.awaited.add(content);
      return kept?.source ?? null;
    }
    const { canvas: image, w, h, own, held } = result;
    const source = { image, w, h, own, version };
    this.drawn.set(clip.id, { source, canvas: image });
    this.sizes.set(clip.id, { w, h, own, held });
    this.trim();
    return source;
  }

  /** As the clip was last drawn, in project pixels */
  sizeOf(clipId: string): Omit<RasterResult, "canvas"> | null {
    return this.sizes.get(clipId) ?? null;
  }

  /** Resolves when everything is there that draws clips of this film. What came before isn't asked for again. */
  async load(project: KivoProject): Promise<void> {
    await Promise.all([...new Set(project.clips.map(({ kind }) => kind))].map((kind) => this.fetch(kind)));
    await Promise.all(project.clips.map((clip) => this.prepare(clip)));
  }

  dispose(): void {
    this.drawn.clear();
    this.sizes.clear();
    this.prepared = new WeakMap();
    this.awaited = new WeakSet();
    for (const rasterizer of this.loaded.values()) rasterizer?.rest?.();
  }

  private async prepare(clip: KivoClip): Promise<void> {
    const content = contentOf(clip);
    const rasterizer = this.rasterizerOf(clip);
    if (!content || !rasterizer?.prepare) return;
    let prepared = this.prepared.get(content);
    if (!prepared) {
      prepared = rasterizer.prepare(content).catch((error: unknown) => {
        console.error(`[kivo] what "${clip.name}" needs didn't come`, error);
      });
      this.prepared.set(content, prepared);
    }
    await prepared;
  }

  private rasterizerOf({ kind }: KivoClip): Rasterizer<unknown> | null {
    const rasterizer = rasterizers[kind];
    if (typeof rasterizer !== "function") return rasterizer ?? null;
    if (!this.loaded.has(kind)) void this.fetch(kind).then(this.onReady);
    return this.loaded.get(kind) ?? null;
  }

  private async fetch(kind: KivoClip["kind"]): Promise<void> {
    const rasterizer = rasterizers[kind];
    if (typeof rasterizer !== "function") return;
    this.loaded.set(kind, this.loaded.get(kind) ?? null);
    try {
      this.loaded.set(kind, await rasterizer());
    } catch (error) {
      console.error(`[kivo] what draws "${kind}" clips didn't load`, error);
    }
  }

  private trim(): void {
    let held = 0;
    for (const one of this.drawn.values()) held += bytesOf(one);
    for (const [id, one] of this.drawn) {
      if (held <= budget || this.drawn.size === 1) return;
      held -= bytesOf(one);
      this.drawn.delete(id);
    }
  }
}

/** The canvas at this size, empty and with nothing set. Drawings are uploaded quickest from memory. */
function cleared(
  canvas: OffscreenCanvas | undefined,
  width: number,
  height: number,
  onCard: boolean,
): OffscreenCanvas {
  const fresh = canvas ?? new OffscreenCanvas(width, height);
  if (fresh.width !== width) fresh.width = width;
  if (fresh.height !== height) fresh.height = height;
  const context = fresh.getContext("2d", {
    willReadFrequently: !onCard,
  }) as OffscreenCanvasRenderingContext2D;
  context.reset();
  return fresh;
}
