import { clamp, hypotenuse } from "../../../base/maths.ts";
import { transitionById, transitionParams } from "../../model/catalogs/transitions.ts";
import { animatedTransform } from "../../model/evaluation/animated-transform.ts";
import { effectParamAt, fadeGainAt, sourceTimeAt } from "../../model/evaluation/clip-values.ts";
import { clipValueAt } from "../../model/evaluation/keyframes.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import { type KivoProject, mediaOf } from "../../model/records/project.ts";
import {
  cameraDistance,
  clipMatrix,
  type FramePoint,
  fitted,
  layerCorners,
  layerSize,
  projection,
  projectPoints,
  type Size,
} from "../geometry/layer-geometry.ts";
import { type Matrix, mat4Multiply } from "../geometry/matrix.ts";
import { GlContext, type RenderTarget } from "../gpu/gl-context.ts";
import { KeptTextures } from "../gpu/kept-textures.ts";
import {
  blendFragment,
  copyFragment,
  hasBlendFormula,
  layerFragment,
  layerVertex,
  maskFragment,
  mixFragment,
  transitionShaderSource,
  wipeFragment,
} from "../gpu/shaders.ts";
import { type LookStep, LookWork } from "../looks/look-work.ts";
import { adjustmentSteps, layerSteps, maskOf } from "../looks/looks.ts";
import { transitionLooks } from "../looks/transition-looks.ts";
import type { ContentProvider } from "../pictures.ts";
import { type FramePart, partsOfFrame } from "./frame-parts.ts";
import { ScopeReader, type ScopesCallback } from "./scope-reader.ts";
import { type SourceTexture, SourceTextures } from "./source-textures.ts";

export interface FrameRenderOptions {
  /** Pixels of the output for each pixel of the project */
  scale: number;
  /** Left of this fraction of the width the picture is shown without its grades. */
  compare?: number | null;
  /** Gets a small copy of the picture, a moment later. */
  scopes?: ScopesCallback | null;
  skipGrade?: boolean;
  /** Draws this clip alone. */
  soloClip?: string | null;
}

/** What holds for everything in one frame */
interface FrameJob {
  readonly project: KivoProject;
  readonly frame: number;
  readonly sources: ContentProvider;
  readonly w: number;
  readonly h: number;
  readonly skipGrade: boolean;
  readonly soloClip?: string | null;
}

/** A clip's picture, ready to be placed */
interface LayerImage {
  readonly tex: WebGLTexture;
  /** Its first row is the top one. */
  readonly turned: boolean;
  /** Project pixels */
  readonly size: Size;
  readonly work: LookWork | null;
}

/** Nothing is drawn larger than this for its own scale: beyond, a picture shows its pixels anyway. */
const mostEnlarged = 8;

/**
 * Draws a frame of a film into its canvas, on the page or in a worker. Between two frames it keeps nothing but caches,
 * so any frame may follow any other.
 */
export class Compositor {
  readonly canvas: HTMLCanvasElement | OffscreenCanvas;
  readonly context: GlContext;
  /** Pixels of the last picture */
  lastSize = { w: 0, h: 0 };
  private readonly textures: SourceTextures;
  private readonly kept: KeptTextures;
  private readonly scopes: ScopeReader;
  private renders = 0;

  constructor(canvas: HTMLCanvasElement | OffscreenCanvas, preserve = false) {
    this.canvas = canvas;
    this.context = new GlContext(canvas, { preserve });
    this.textures = new SourceTextures(this.context);
    this.kept = new KeptTextures(this.context);
    this.scopes = new ScopeReader(this.context);
  }

  /** Fails when the GPU context was lost: a new compositor on a new canvas has to take over. */
  render(project: KivoProject, frame: number, sources: ContentProvider, options: FrameRenderOptions): void {
    const { context } = this;
    if (context.lost) throw new Error("The graphics card was taken away from the video editor.");
    const w = Math.max(2, Math.round(project.width * options.scale));
    const h = Math.max(2, Math.round(project.height * options.scale));
    if (this.canvas.width !== w || this.canvas.height !== h) {
      this.canvas.width = w;
      this.canvas.height = h;
    }
    this.lastSize = { w, h };
    this.renders += 1;
    this.textures.tick();

    const { skipGrade = false, soloClip, compare, scopes } = options;
    const job: FrameJob = { project, frame, sources, w, h, skipGrade, soloClip };
    let picture = this.composite(job);
    if (compare !== undefined && compare !== null)
      picture = this.split(picture, this.composite({ ...job, skipGrade: true }), compare);
    if (scopes) this.scopes.show(picture, scopes);
    context.copy(picture, null);
    context.release(picture);
    if (this.renders % 120 === 0) this.sweep();
  }

  /**
   * The colour around a point, given as fractions from the top left, 0..1 each. To be called right after `render`: the
   * canvas forgets its picture when it is shown.
   */
  sample(x: number, y: number): [number, number, number] {
    const { w, h } = this.lastSize;
    const { gl } = this.context;
    const left = clamp(Math.round(x * w), 1, w - 2) - 1;
    const low = clamp(Math.round((1 - y) * h), 1, h - 2) - 1;
    const pixels = new Uint8Array(3 * 3 * 4);
    this.context.bind(null, w, h);
    gl.readPixels(left, low, 3, 3, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
    const mean = (channel: number) => {
      let sum = 0;
      for (let i = channel; i < pixels.length; i += 4) sum += pixels[i];
      return sum / 9 / 255;
    };
    return [mean(0), mean(1), mean(2)];
  }

  dispose(): void {
    this.context.dispose();
  }

  private composite(job: FrameJob): RenderTarget {
    const frame = this.context.target(job.w, job.h);
    this.context.bind(frame);
    this.context.clear(...backgroundOf(job.project), 1);
    let picture = frame;
    for (const part of partsOfFrame(job.project, job.frame, job.soloClip))
      picture =
        part.kind === "clip" ? this.place(job, part.clip, picture) : this.transition(job, part, picture);
    return picture;
  }

  private split(graded: RenderTarget, plain: RenderTarget, split: number): RenderTarget {
    const { context } = this;
    const both = context.target(graded.w, graded.h);
    context.bind(both);
    context.blend(false);
    context.use(
      context.program("wipe", wipeFragment),
      { res: [both.w, both.h], split },
      { src: graded.tex, other: plain.tex },
    );
    context.draw();
    context.release(graded);
    context.release(plain);
    return both;
  }

  /** The frame with the clip in it: the same target, or another one in its place */
  private place(job: FrameJob, clip: KivoClip, below: RenderTarget): RenderTarget {
    if (clip.kind === "adjustment") return this.adjust(job, clip, below);
    const { project, frame } = job;
    const now = animatedTransform(clip, frame, project);
    const opacity = clamp(now.opacity * fadeGainAt(clip, frame), 0, 1);
    if (opacity <= 0.001 || Math.abs(now.scale * now.sx) < 0.0001 || Math.abs(now.scale * now.sy) < 0.0001)
      return below;
    const matrix = clipMatrix(project, clip, frame);
    const layer = this.layer(job, clip, matrix, now.blur);
    if (!layer) return below;

    const { context } = this;
    const blends = hasBlendFormula(clip.blend);
    const copy = blends ? context.target(job.w, job.h) : null;
    if (copy) context.copy(below, copy);
    context.bind(below);
    context.blend(!blends);
    const program = hasBlendFormula(clip.blend)
      ? context.program(`layer:${clip.blend}`, blendFragment(clip.blend), layerVertex)
      : context.program("layer", layerFragment, layerVertex);
    const { w, h } = layer.size;
    const pixels = enlargement(project, matrix, layer.size);
    const scale = job.w / project.width;
    const { flipH, flipV, cropL, cropT, cropR, cropB } = clip.transform;
    context.use(
      program,
      {
        mvp: mat4Multiply(projection(project), matrix),
        halfSize: [w / 2, h / 2],
        margin: [Math.min(w, 1 / (scale * pixels.across)), Math.min(h, 1 / (scale * pixels.down))],
        opacity,
        crop: [
          clipValueAt(clip, "cropL", cropL, frame),
          clipValueAt(clip, "cropT", cropT, frame),
          clipValueAt(clip, "cropR", cropR, frame),
          clipValueAt(clip, "cropB", cropB, frame),
        ],
        flip: [Number(flipH), Number(flipV !== layer.turned)],
      },
      copy ? { src: layer.tex, below: copy.tex } : { src: layer.tex },
    );
    context.draw();
    context.release(copy);
    layer.work?.keepOnly(null);
    return below;
  }

  /** The clip's picture with all that is done to it */
  private layer(job: FrameJob, clip: KivoClip, matrix: Matrix, blur: number): LayerImage | null {
    const { project } = job;
    const frame = heldFrame(project, clip, job.frame);
    const outputScale = job.w / project.width;
    const source = this.source(job, clip, frame, matrix);
    if (!source) return null;
    const { picture, size } = source;
    const steps = stepsFor(layerSteps, clip, job);
    if (!steps.length && !(maskOf && clip.masks.length) && blur <= 0)
      return { tex: picture.tex, turned: picture.turned, size, work: null };

    // No larger than it is seen, no larger than the picture's own pixels
    const seen = largest(enlargement(project, matrix, size)) * outputScale;
    const k = clamp((size.w * seen) / picture.w, 0.05, 1);
    const w = Math.max(8, Math.round(picture.w * k));
    const h = Math.max(8, Math.round(picture.h * k));
    const work = new LookWork(this.context, this.kept, {
      project,
      clip,
      frame,
      sources: job.sources,
      pixelScale: w / size.w,
      width: size.w,
      height: size.h,
    });
    let worked = work.own(this.context.target(w, h));
    this.draw("copy", copyFragment, worked, { turned: Number(picture.turned) }, { src: picture.tex });
    for (const step of steps) {
      worked = step.run(work, worked);
      work.keepOnly(worked);
    }
    if (blur > 0) worked = work.blur(worked, blur * work.subject.pixelScale);
    const mask = maskOf?.(work, w, h);
    if (mask) worked = work.pass({ name: "mask", fragment: maskFragment }, worked, {}, { maskTex: mask });
    return { tex: worked.tex, turned: false, size, work };
  }

  private source(
    job: FrameJob,
    clip: KivoClip,
    frame: number,
    matrix: Matrix,
  ): { picture: SourceTexture; size: Size } | null {
    const { project, sources } = job;
    if (clip.kind === "video" || clip.kind === "image") {
      const media = mediaOf(project, clip);
      if (!media) return null;
      const source = sources.frame(clip, media, sourceTimeAt(clip, frame, project.fps, media));
      const picture = this.textures.get(clip.id, media.id, source);
      if (!picture) return null;
      const known = media.width && media.height ? { w: media.width, h: media.height } : picture.said;
      return { picture, size: fitted(clip, known, { w: project.width, h: project.height }) };
    }
    const scale = (job.w / project.width) * largest(enlargement(project, matrix, layerSize(project, clip)));
    const picture = this.textures.get(clip.id, clip.kind, sources.raster(clip, frame - clip.start, scale));
    return picture && { picture, size: picture.said };
  }

  private transition(
    job: FrameJob,
    { from, to, spec, progress }: Extract<FramePart, { kind: "transition" }>,
    below: RenderTarget,
  ): RenderTarget {
    const { context } = this;
    const outgoing = this.fullFrame(job, from, below);
    const incoming = this.fullFrame(job, to, below);
    const id = spec.type in transitionLooks ? transitionById(spec.type).id : "cross";
    const P = new Float32Array(8);
    (transitionParams[id] ?? []).slice(0, 8).forEach(({ k, def }, i) => {
      P[i] = spec.params?.[k] ?? def;
    });
    this.draw(
      `tr:${id}`,
      () => transitionShaderSource(transitionLooks[id]),
      below,
      { time: job.frame / job.project.fps, prog: progress, P },
      { Atex: outgoing.tex, Btex: incoming.tex },
      true,
    );
    context.release(outgoing);
    context.release(incoming);
    return below;
  }

  /** The clip alone in an empty frame; for an adjustment clip, what it makes of the picture below */
  private fullFrame(job: FrameJob, clip: KivoClip, below: RenderTarget): RenderTarget {
    const { context } = this;
    const alone = context.target(job.w, job.h);
    if (clip.kind === "adjustment") {
      context.copy(below, alone);
      return this.adjust(job, clip, alone);
    }
    context.bind(alone);
    context.clear();
    return this.place(job, clip, alone);
  }

  /** Grades and effects of an adjustment clip on everything below it */
  private adjust(job: FrameJob, clip: KivoClip, below: RenderTarget): RenderTarget {
    const { project, frame, w, h } = job;
    const opacity = clipValueAt(clip, "opacity", clip.transform.opacity, frame);
    const amount = clamp(opacity * fadeGainAt(clip, frame), 0, 1);
    const steps = stepsFor(adjustmentSteps, clip, job);
    if (amount <= 0.001 || !steps.length) return below;
    const { context } = this;
    const work = new LookWork(context, this.kept, {
      project,
      clip,
      frame: heldFrame(project, clip, frame),
      sources: job.sources,
      pixelScale: w / project.width,
      width: project.width,
      height: project.height,
    });
    let worked = below;
    for (const step of steps) {
      worked = step.run(work, worked);
      work.keepOnly(worked);
    }
    if (worked === below) return below;
    const mask = maskOf?.(work, w, h);
    const mixed = context.target(w, h);
    this.draw(
      "mix",
      mixFragment,
      mixed,
      { amount, useMask: !!mask },
      { src: worked.tex, other: below.tex, maskTex: mask ?? below.tex },
    );
    work.keepOnly(null);
    context.release(below);
    return mixed;
  }

  private draw(
    name: string,
    fragment: string | (() => string),
    target: RenderTarget,
    uniforms: Parameters<GlContext["use"]>[1],
    textures: Parameters<GlContext["use"]>[2],
    over = false,
  ): void {
    const { context } = this;
    context.bind(target);
    context.blend(over);
    context.use(context.program(name, fragment), { res: [target.w, target.h], ...uniforms }, textures);
    context.draw();
  }

  private sweep(): void {
    this.textures.sweep(240);
    this.context.trim();
  }
}

const stepsFor = (steps: readonly LookStep[], clip: KivoClip, job: FrameJob): LookStep[] =>
  steps.filter((step) => step.needed(clip) && !(step.grades && job.skipGrade));

/** "Posterize time" holds a clip's picture for some frames, while the clip itself moves on. */
function heldFrame(project: KivoProject, clip: KivoClip, frame: number): number {
  const hold = clip.effects.find(({ type, enabled }) => type === "stutter" && enabled);
  if (!hold) return frame;
  const step = Math.max(1, Math.round(project.fps / Math.max(1, effectParamAt(clip, hold, "fps", frame))));
  return clip.start + Math.floor((frame - clip.start) / step) * step;
}

/** How many frame pixels a layer pixel spans where the layer is nearest: parents and camera counted */
function enlargement(project: KivoProject, matrix: Matrix, size: Size): { across: number; down: number } {
  const [a, b, c, d] = projectPoints(matrix, cameraDistance(project), layerCorners(size));
  const length = (from: FramePoint, to: FramePoint) => hypotenuse(to[0] - from[0], to[1] - from[1]);
  const within = (scale: number) => clamp(scale, 0.001, mostEnlarged);
  return {
    across: within(Math.max(length(a, b), length(d, c)) / size.w),
    down: within(Math.max(length(a, d), length(b, c)) / size.h),
  };
}

const largest = ({ across, down }: { across: number; down: number }): number => Math.max(across, down);

/** Written as "#rrggbb"; what can't be read is black. */
function backgroundOf({ background }: KivoProject): [number, number, number] {
  const digits = /^#([0-9a-f]{1,6})$/i.exec(background)?.[1].padEnd(6, "0") ?? "000000";
  const colour = Number.parseInt(digits, 16);
  return [(colour >> 16) / 255, ((colour >> 8) & 255) / 255, (colour & 255) / 255];
}
