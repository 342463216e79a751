import { clamp } from "../../../base/maths.ts";
import { transitionById, transitionParams } from "../../model/catalogs/transitions.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { cropInLayer, projection, type RoomySize } from "../geometry/layer-geometry.ts";
import { mat4Multiply } from "../geometry/matrix.ts";
import { GlContext, type RenderTarget, type Textures, type Uniforms } from "../gpu/gl-context.ts";
import { KeptTextures } from "../gpu/kept-textures.ts";
import {
  allColoursFragment,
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
import { gradeStep } from "../looks/grade/grade.ts";
import { type LookStep, type LookSubject, LookWork } from "../looks/look-work.ts";
import { adjustmentSteps, layerSteps, programsOf } from "../looks/looks.ts";
import { maskOf } from "../looks/masks.ts";
import { transitionLooks } from "../looks/transition-looks.ts";
import type { ContentProvider, PixelBytes } from "../pictures.ts";
import {
  backgroundOf,
  enlargement,
  type FramePlan,
  type PlannedAdjustment,
  type PlannedClip,
  type PlannedLayer,
  type PlannedTransition,
  planFrame,
  sizeInFrame,
} from "./frame-plan.ts";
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
  /** Large stills go to the card piece by piece, and the last picture stays meanwhile: `waits` tells. */
  inPieces?: boolean;
  /** The picture waits for `showOn`. */
  later?: boolean;
  /** Gets the picture in place of the canvas, and has to give it back to the context. */
  take?: (picture: RenderTarget) => void;
}

/** Bytes of stills that the card takes without letting the page wait */
const bytesAtOnce = 2 ** 23;
/** They go there by way of memory that is used again; for larger pieces the browser gets fresh one, which takes long. */
const bytesOfPiece = 2 ** 20;
/** Milliseconds after which the other pieces wait for the next frame */
const longestBringing = 5;

/** What holds for everything in one frame */
interface FrameJob {
  readonly project: KivoProject;
  readonly frame: number;
  readonly sources: ContentProvider;
  readonly w: number;
  readonly h: number;
  readonly skipGrade: boolean;
}

/** A clip's picture, ready to be placed */
interface LayerImage {
  readonly tex: WebGLTexture;
  /** Its first row is the top one. */
  readonly turned: boolean;
  /** Project pixels */
  readonly size: RoomySize;
  readonly work: LookWork | null;
  /** The same picture, where something was done to it */
  readonly worked?: RenderTarget;
}

/**
 * Draws a frame of a film into its canvas, on the page or in a worker. Between two frames it keeps nothing but caches,
 * so any frame may follow any other.
 */
export class Compositor {
  readonly canvas: HTMLCanvasElement | OffscreenCanvas;
  readonly context: GlContext;
  /** Pixels of the last picture */
  lastSize = { w: 0, h: 0 };
  /** Stills of the last frame are left that have to go to the card first: it wants to be rendered again. */
  waits = false;
  private readonly textures: SourceTextures;
  private readonly kept: KeptTextures;
  private readonly scopes: ScopeReader;
  private renders = 0;
  /** What the picture that is shown depends on */
  private look: readonly unknown[] = [];
  /** Waits to be shown */
  private waiting: RenderTarget | null = null;
  /** What `showOn` reads into: fresh memory for each picture costs more than the reading. */
  private shown: ImageData | null = null;

  /** What `programsOf` says of clips whose programs are ready */
  private readonly warm = new Set<string>();

  constructor(canvas: HTMLCanvasElement | OffscreenCanvas, preserve = false) {
    this.canvas = canvas;
    this.context = new GlContext(canvas, { preserve });
    this.textures = new SourceTextures(this.context);
    this.kept = new KeptTextures(this.context);
    this.scopes = new ScopeReader(this.context);
  }

  /**
   * False when the frame looks like the one on the canvas, which then stays. Fails when the GPU context was lost: a new
   * compositor on a new canvas has to take over.
   */
  render(
    project: KivoProject,
    frame: number,
    sources: ContentProvider,
    options: FrameRenderOptions,
  ): boolean {
    const { context } = this;
    if (context.lost) throw new Error("The graphics card was taken away from the video editor.");
    const { scale, soloClip, skipGrade = false, compare = null, scopes = null, later, take } = options;
    const w = Math.max(2, Math.round(project.width * scale));
    const h = Math.max(2, Math.round(project.height * scale));
    const plan = planFrame(project, frame, sources, w / project.width, soloClip);
    const look = [w, h, skipGrade, compare, scopes, !take, ...plan.look];
    if (look.length === this.look.length && look.every((value, i) => Object.is(value, this.look[i])))
      return false;
    this.waits = Boolean(options.inPieces) && !(this.preparePrograms(plan) && this.bringStills(plan));
    if (this.waits) return false;

    this.look = [];
    this.lastSize = { w, h };
    this.renders += 1;
    this.textures.tick();
    const job: FrameJob = { project, frame, sources, w, h, skipGrade };
    context.guard(() => {
      let picture = this.composite(job, plan);
      if (compare !== null)
        picture = this.split(picture, this.composite({ ...job, skipGrade: true }, plan), compare);
      if (scopes) this.scopes.show(picture, scopes);
      this.release();
      if (take) take(picture);
      else this.waiting = picture;
    });
    if (!later && !take) this.show();
    this.look = look;
    if (this.renders % 120 === 0) {
      this.textures.sweep(240);
      context.trim();
    }
    return true;
  }

  private show(): void {
    const { context, canvas, waiting } = this;
    if (!waiting) return;
    if (canvas.width !== waiting.w || canvas.height !== waiting.h) {
      canvas.width = waiting.w;
      canvas.height = waiting.h;
    }
    context.guard(() => context.copy(waiting, null));
    this.release();
  }

  /** Puts the last picture on a canvas that the card knows nothing of, once it is drawn and without holding up the page. */
  async showOn(screen: CanvasRenderingContext2D): Promise<void> {
    const { context, waiting } = this;
    if (!waiting || context.lost) return;
    const { w, h } = waiting;
    const turned = context.target(w, h);
    context.copy(waiting, turned, true);
    this.release();
    if (this.shown?.width !== w || this.shown.height !== h) this.shown = new ImageData(w, h);
    const { shown } = this;
    const pixels = await context.readLater(turned, new Uint8Array(shown.data.buffer));
    context.release(turned);
    if (!pixels) return;
    const { canvas } = screen;
    if (canvas.width !== w || canvas.height !== h) {
      canvas.width = w;
      canvas.height = h;
    }
    screen.putImageData(shown, 0, 0);
  }

  private release(): void {
    if (this.waiting) this.context.release(this.waiting);
    this.waiting = null;
  }

  /** Draws in any case. The canvas forgets its picture once it is shown: who reads it does so at once. */
  redraw(...frame: Parameters<Compositor["render"]>): void {
    const { look } = this;
    this.look = [];
    this.render(...frame);
    // What another canvas shows is still the last picture.
    if (this.shown) this.look = look;
  }

  /** Draws a frame and gives its colour around a point, told as fractions from the top left; 0..1 each */
  sample(x: number, y: number, ...frame: Parameters<Compositor["render"]>): [number, number, number] {
    this.redraw(...frame);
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

  /**
   * The first use of a look takes as long as several frames, since its programs are made then. This uses those of one
   * more clip on a tiny picture that nobody sees; false when all are ready.
   */
  warmUp(project: KivoProject, sources: ContentProvider): boolean {
    if (this.context.lost) return false;
    if (!this.prepareLayer("normal")) return true;
    const clip = project.clips.find((each) => {
      const programs = programsOf(each);
      return programs !== null && !this.warm.has(programs);
    });
    if (!clip) return false;
    this.warm.add(programsOf(clip) as string);
    const [w, h] = [8, 8];
    const job: FrameJob = { project, frame: clip.start, sources, w, h, skipGrade: false };
    this.context.guard(() => {
      const picture = this.context.target(w, h);
      const work = this.workOn(job, clip, clip.start, { pixels: { w, h }, pixelScale: 1, dot: 1 }, { w, h });
      runSteps(stepsFor(layerSteps, clip, job), work, picture);
      work.keepOnly(null);
      if (clip.transIn)
        this.transition(
          job,
          { kind: "transition", from: null, to: null, spec: clip.transIn, progress: 0.5 },
          picture,
        );
      this.context.release(picture);
    });
    return true;
  }

  /**
   * A clip's picture with all that is done to it, before it is placed in a frame of this width. Waits for the card. Null
   * for a clip without one.
   */
  workedPicture(
    project: KivoProject,
    planned: PlannedLayer,
    sources: ContentProvider,
    width: number,
  ): (PixelBytes & { readonly size: RoomySize }) | null {
    const { context } = this;
    const h = Math.round((width * project.height) / project.width);
    const job: FrameJob = { project, frame: planned.held, sources, w: width, h, skipGrade: false };
    let picture: (PixelBytes & { readonly size: RoomySize }) | null = null;
    context.guard(() => {
      const layer = this.layer(job, planned);
      if (layer?.worked && !layer.worked.float) {
        const { w, h } = layer.worked;
        const data = topFirst(context.readPixels(layer.worked), 4 * w);
        picture = { data, width: w, height: h, size: layer.size };
      }
      layer?.work?.keepOnly(null);
    });
    return picture;
  }

  /** What a clip's grade makes of every colour: red counts 1, green 256, blue 65,536. Waits for the card. */
  gradedColours(project: KivoProject, clip: KivoClip, sources: ContentProvider): Uint32Array {
    const { context } = this;
    const table = new Uint32Array(2 ** 24);
    const size = { w: 1024, h: 1024 };
    const job: FrameJob = { project, frame: clip.start, sources, ...size, skipGrade: false };
    context.guard(() => {
      for (let blue = 0; blue < 256; blue += 16) {
        const work = this.workOn(job, clip, clip.start, { pixels: size, pixelScale: 1, dot: 1 }, size);
        const colours = work.own(context.target(size.w, size.h));
        this.pass("all colours", allColoursFragment, colours, { blue }, {});
        const graded = gradeStep.run(work, colours);
        table.set(new Uint32Array(context.readPixels(graded).buffer), blue * 65_536);
        work.keepOnly(null);
      }
    });
    return table;
  }

  /** Gives back what is kept for the next frames. */
  rest(): void {
    this.look = [];
    this.release();
    this.shown = null;
    this.textures.sweep(-1);
    this.context.trim(0);
  }

  dispose(): void {
    this.context.dispose();
  }

  /** The first layer with a blend mode would hold up the page until its program is made. False when some aren't ready. */
  private preparePrograms(plan: FramePlan): boolean {
    const blends = new Set(layersOf(plan).map(({ clip }) => clip.blend));
    return ![...blends].map((blend) => this.prepareLayer(blend)).includes(false);
  }

  private prepareLayer(blend: string): boolean {
    return this.context.prepare(...layerProgram(blend));
  }

  /** Forty large stills at once, as a design brings them, would stop the page. False when some are left. */
  private bringStills(plan: FramePlan): boolean {
    const start = performance.now();
    let brought = 0;
    for (const { clip, media, source } of layersOf(plan)) {
      if (!source?.still) continue;
      for (let piece = 1; piece > 0; brought += piece) {
        if (brought >= bytesAtOnce || performance.now() - start > longestBringing) return false;
        piece = this.textures.bring(clip.id, media?.id ?? clip.kind, source, bytesOfPiece);
      }
    }
    // What is asked of a busy card next would let the page wait.
    return brought < bytesAtOnce / 2;
  }

  private pictureOf({ clip, media, source }: PlannedLayer): SourceTexture | null {
    return this.textures.get(clip.id, media?.id ?? clip.kind, source);
  }

  private composite(job: FrameJob, { parts }: FramePlan): RenderTarget {
    let picture = this.context.target(job.w, job.h);
    this.context.bind(picture);
    this.context.clear(...backgroundOf(job.project), 1);
    for (const part of parts) {
      if (part.kind === "transition") this.transition(job, part, picture);
      else picture = this.add(job, part, picture);
    }
    return picture;
  }

  /** `other` left of the line, the picture right of it */
  private split(picture: RenderTarget, other: RenderTarget, split: number): RenderTarget {
    const both = this.context.target(picture.w, picture.h);
    this.pass("wipe", wipeFragment, both, { split }, { src: picture.tex, other: other.tex });
    this.context.release(picture);
    this.context.release(other);
    return both;
  }

  /** The frame with the clip in it: the same target, or another one in its place */
  private add(job: FrameJob, clip: PlannedClip, below: RenderTarget): RenderTarget {
    if (clip.kind === "adjustment") return this.adjust(job, clip, below);
    this.place(job, clip, below);
    return below;
  }

  private place(job: FrameJob, planned: PlannedLayer, below: RenderTarget): void {
    const layer = this.layer(job, planned);
    if (!layer) return;
    const { clip, matrix, opacity, crop } = planned;
    const { context } = this;
    const { project } = job;
    const { w, h } = layer.size;
    const { across, down } = enlargement(project, matrix, layer.size);
    const scale = job.w / project.width;
    const { flipH, flipV } = clip.transform;
    const uniforms = {
      mvp: mat4Multiply(projection(project), matrix),
      halfSize: [w / 2, h / 2],
      margin: [Math.min(w, 1 / (scale * across)), Math.min(h, 1 / (scale * down))],
      opacity,
      crop: cropInLayer(crop, layer.size),
      flip: [Number(flipH), Number(flipV !== layer.turned)],
    };
    if (hasBlendFormula(clip.blend)) {
      // A picture can't be read while it is drawn into.
      const copy = context.target(job.w, job.h);
      context.copy(below, copy);
      context.bind(below);
      context.blend(false);
      context.use(context.program(...layerProgram(clip.blend)), uniforms, {
        src: layer.tex,
        below: copy.tex,
      });
      context.draw();
      context.release(copy);
    } else {
      context.bind(below);
      context.blend(true);
      context.use(context.program(...layerProgram("normal")), uniforms, { src: layer.tex });
      context.draw();
    }
    layer.work?.keepOnly(null);
  }

  /** The clip's picture with all that is done to it */
  private layer(job: FrameJob, planned: PlannedLayer): LayerImage | null {
    const { project } = job;
    const { clip, held, matrix, blur, media } = planned;
    const picture = this.pictureOf(planned);
    if (!picture) return null;
    const size = media ? sizeInFrame(project, clip, media, picture.said) : picture.said;
    const steps = stepsFor(layerSteps, clip, job);
    if (!steps.length && !clip.masks.length && blur <= 0)
      return { tex: picture.tex, turned: picture.turned, size, work: null };

    // No larger than it is seen, no larger than the picture's own pixels
    const { across, down } = enlargement(project, matrix, size);
    const seen = (size.w * Math.max(across, down) * job.w) / project.width;
    const k = clamp(seen / picture.w, 0.05, 1);
    const w = Math.max(8, Math.round(picture.w * k));
    const h = Math.max(8, Math.round(picture.h * k));
    const dot = Math.max(1, w / (size.w * Math.max(across, down)));
    const work = this.workOn(job, clip, held, { pixels: { w, h }, pixelScale: w / size.w, dot }, size);
    let worked = work.own(this.context.target(w, h));
    this.pass("copy", copyFragment, worked, { turned: Number(picture.turned) }, { src: picture.tex });
    worked = runSteps(steps, work, worked);
    if (blur > 0) worked = work.blur(worked, blur * work.subject.pixelScale);
    const mask = maskOf(work, w, h);
    if (mask) worked = work.pass({ name: "mask", fragment: maskFragment }, worked, {}, { maskTex: mask });
    return { tex: worked.tex, turned: false, size, work, worked };
  }

  private workOn(
    job: FrameJob,
    clip: KivoClip,
    frame: number,
    scales: Pick<LookSubject, "pixels" | "pixelScale" | "dot">,
    { w, h, own }: RoomySize,
  ): LookWork {
    const { project, sources } = job;
    const subject = { project, clip, frame, sources, ...scales, width: w, height: h, own };
    return new LookWork(this.context, this.kept, subject);
  }

  private transition(job: FrameJob, part: PlannedTransition, below: RenderTarget): void {
    const { from, to, spec, progress } = part;
    const outgoing = this.fullFrame(job, from, below);
    const incoming = this.fullFrame(job, to, below);
    const id = spec.type in transitionLooks ? transitionById(spec.type).id : "cross";
    const params = transitionParams[id] ?? [];
    const P = new Float32Array(8);
    params.slice(0, 8).forEach(({ k, def }, i) => {
      P[i] = spec.params?.[k] ?? def;
    });
    this.pass(
      `tr:${id}`,
      () => transitionShaderSource(transitionLooks[id], params),
      below,
      { res: [job.project.width, job.project.height], prog: progress, P },
      { Atex: outgoing.tex, Btex: incoming.tex },
      true,
    );
    this.context.release(outgoing);
    this.context.release(incoming);
  }

  /** The clip alone in an empty frame; for an adjustment clip, what it makes of the picture below */
  private fullFrame(job: FrameJob, clip: PlannedClip | null, below: RenderTarget): RenderTarget {
    const { context } = this;
    const alone = context.target(job.w, job.h);
    if (clip?.kind === "adjustment") context.copy(below, alone);
    else {
      context.bind(alone);
      context.clear();
    }
    return clip ? this.add(job, clip, alone) : alone;
  }

  /** Grades and effects of an adjustment clip on everything below it */
  private adjust(
    job: FrameJob,
    { clip, held, opacity }: PlannedAdjustment,
    below: RenderTarget,
  ): RenderTarget {
    const { context } = this;
    const { project, w, h } = job;
    const steps = stepsFor(adjustmentSteps, clip, job);
    if (!steps.length) return below;
    const pixelScale = w / project.width;
    const scales = { pixels: { w, h }, pixelScale, dot: Math.max(1, pixelScale) };
    const work = this.workOn(job, clip, held, scales, { w: project.width, h: project.height });
    const worked = runSteps(steps, work, below);
    if (worked === below) return below;
    const mask = maskOf(work, w, h);
    const mixed = context.target(w, h);
    const textures = { src: worked.tex, other: below.tex, maskTex: mask ?? below.tex };
    this.pass("mix", mixFragment, mixed, { amount: opacity, useMask: !!mask }, textures);
    work.keepOnly(null);
    context.release(below);
    return mixed;
  }

  /** A program over the whole target: in place of what is there, or `over` it */
  private pass(
    name: string,
    fragment: string | (() => string),
    target: RenderTarget,
    uniforms: Uniforms,
    textures: Textures,
    over = false,
  ): void {
    const { context } = this;
    context.bind(target);
    context.blend(over);
    context.use(context.program(name, fragment), { res: [target.w, target.h], ...uniforms }, textures);
    context.draw();
  }
}

/** What lays a clip's picture over those below */
const layerProgram = (blend: string): Parameters<GlContext["program"]> =>
  hasBlendFormula(blend)
    ? [`layer:${blend}`, () => blendFragment(blend), layerVertex]
    : ["layer", layerFragment, layerVertex];

const layersOf = ({ parts }: FramePlan): readonly PlannedLayer[] =>
  parts
    .flatMap((part) => (part.kind === "transition" ? [part.from, part.to] : [part]))
    .filter((planned) => planned?.kind === "layer");

const stepsFor = (steps: readonly LookStep[], clip: KivoClip, job: FrameJob): LookStep[] =>
  steps.filter((step) => step.needed(clip) && !(step.grades && job.skipGrade));

function runSteps(steps: readonly LookStep[], work: LookWork, picture: RenderTarget): RenderTarget {
  let worked = picture;
  for (const step of steps) {
    worked = step.run(work, worked);
    work.keepOnly(worked);
  }
  return worked;
}

/** Turns a picture from the card upright, where the lowest row comes first. */
function topFirst(pixels: Uint8Array, row: number): Uint8Array {
  const turned = new Uint8Array(pixels.length);
  for (let from = 0, to = pixels.length - row; to >= 0; from += row, to -= row)
    turned.set(pixels.subarray(from, from + row), to);
  return turned;
}
