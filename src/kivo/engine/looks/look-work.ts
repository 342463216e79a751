import type { KivoClip } from "../../model/records/clip.ts";
import type { KivoProject } from "../../model/records/project.ts";
import type { Size } from "../geometry/layer-geometry.ts";
import type { GlContext, RenderTarget, Textures, Uniforms } from "../gpu/gl-context.ts";
import type { KeptTextures } from "../gpu/kept-textures.ts";
import { blurFragment, blurReads, copyFragment } from "../gpu/shaders.ts";
import type { ContentProvider } from "../pictures.ts";

/** A program of the GPU; the name alone tells it from others. */
export interface PassProgram {
  readonly name: string;
  readonly fragment: string;
}

const blur: PassProgram = { name: "blur", fragment: blurFragment };
const copy: PassProgram = { name: "copy", fragment: copyFragment };

/** What a pass draws into, where it isn't a picture of full size with as many digits as the one that it reads */
export interface PassTarget {
  readonly w?: number;
  readonly h?: number;
  readonly float?: boolean;
}

const size = ({ w, h }: RenderTarget): PassTarget => ({ w, h });

/** By how much a picture may shrink before it is blurred by so many pixels, of which 4 to 16 are left */
const shrinkage = (radius: number): number =>
  radius < 8 ? 1 : radius < 16 ? 2 : Math.max(4, 2 ** Math.floor(Math.log2(radius / 8)));

/**
 * A bell as wide as the radius divided by 2.6, for a picture that was shrunk. Shrinking and enlarging blur as well,
 * which is taken off as variances. Two neighbours can be read at once, from between them.
 */
function blurUniforms(radius: number, shrunk: number, inPairs: boolean): Uniforms {
  const own = shrunk === 1 ? 0 : (shrunk * shrunk - 1) / 12 + (shrunk * shrunk) / 6;
  const sigma = Math.sqrt(Math.max(0.25, (radius / 2.6) ** 2 - own)) / shrunk;
  const last = Math.floor(shrunk === 1 ? 1.2 * radius : 2.5 * sigma);
  const bell = (x: number) => (x > last ? 0 : Math.exp((-x * x) / (2 * sigma * sigma)));
  const reach = new Float32Array(blurReads);
  const weights = new Float32Array(blurReads);
  weights[0] = 1;
  let count = 1;
  for (let x = 1; x <= last; x += inPairs ? 2 : 1, count++) {
    const next = inPairs ? bell(x + 1) : 0;
    weights[count] = bell(x) + next;
    reach[count] = x + next / weights[count];
  }
  const total = 2 * weights.reduce((sum, weight) => sum + weight) - 1;
  return { reach, weights: weights.map((weight) => weight / total), count };
}

/** What is known of a picture that is being worked on */
export interface LookSubject {
  readonly project: KivoProject;
  /** Whose settings count */
  readonly clip: KivoClip;
  /** Frame of the timeline whose content is shown; "Posterize time" holds it */
  readonly frame: number;
  readonly sources: ContentProvider;
  /** Size of the picture that is worked on */
  readonly pixels: { readonly w: number; readonly h: number };
  /** Pixels of the picture for each pixel of the project: lengths are multiplied by it. */
  readonly pixelScale: number;
  /**
   * Pixels of the picture that count as one for grain, lines and edges. It is 1 up to the project's size, and grows
   * with larger exports, which then have the same grain as the project.
   */
  readonly dot: number;
  /** The picture's size in project pixels: the layer, or the whole frame for an adjustment clip */
  readonly width: number;
  readonly height: number;
  /** What of it masks count in, where there is room around */
  readonly own?: Size | undefined;
}

/**
 * The passes over one picture, from its source to what is placed in the frame. Each gives a new picture; all are given
 * back by themselves.
 */
export class LookWork {
  readonly context: GlContext;
  /** For tables, masks and LUTs that stay between frames */
  readonly kept: KeptTextures;
  readonly subject: LookSubject;
  private readonly owned = new Set<RenderTarget>();

  constructor(context: GlContext, kept: KeptTextures, subject: LookSubject) {
    this.context = context;
    this.kept = kept;
    this.subject = subject;
  }

  /** A new picture drawn by the program, which reads `picture` as `src` */
  pass(
    program: PassProgram,
    picture: RenderTarget,
    uniforms: Uniforms = {},
    textures: Textures = {},
    { w = this.subject.pixels.w, h = this.subject.pixels.h, float = picture.float }: PassTarget = {},
  ): RenderTarget {
    const { context, subject } = this;
    const target = this.own(context.target(w, h, float));
    context.bind(target);
    context.blend(false);
    const time = subject.frame / subject.project.fps;
    context.use(
      context.program(program.name, program.fragment),
      { res: [target.w, target.h], time, ...uniforms },
      { src: picture.tex, ...textures },
    );
    context.draw();
    return target;
  }

  /**
   * Blurs by so many pixels. A picture with strong blur has fewer of them, which is quick: whoever reads it does so
   * smoothly, and the next pass draws at full size again.
   */
  blur(picture: RenderTarget, radius: number, radiusUp = radius): RenderTarget {
    const { pixels } = this.subject;
    const across = (radius * picture.w) / pixels.w;
    const up = (radiusUp * picture.h) / pixels.h;
    const [shrinkX, shrinkY] = [shrinkage(across), shrinkage(up)];
    let soft = picture;
    // Halved again and again, each pixel is the mean of all that it stands for. The first blur halves once more.
    const halved = (done: number) => ({
      w: Math.ceil(soft.w / (done <= shrinkX ? 2 : 1)),
      h: Math.ceil(soft.h / (done <= shrinkY ? 2 : 1)),
    });
    const most = Math.max(shrinkX, shrinkY);
    for (let done = 2; done < most; done *= 2) soft = this.pass(copy, soft, { turned: 0 }, {}, halved(done));
    if (across > 0) {
      const bell = blurUniforms(across, shrinkX, shrinkX === 1);
      soft = this.pass(blur, soft, { dir: [1, 0], ...bell }, {}, most > 1 ? halved(most) : size(soft));
    }
    if (up > 0)
      soft = this.pass(blur, soft, { dir: [0, 1], ...blurUniforms(up, shrinkY, true) }, {}, size(soft));
    return soft;
  }

  /** Takes a target over, to be given back with the others. */
  own(target: RenderTarget): RenderTarget {
    this.owned.add(target);
    return target;
  }

  /** Gives back every picture but this one. */
  keepOnly(picture: RenderTarget | null): void {
    for (const target of this.owned) {
      if (target === picture) continue;
      this.context.release(target);
      this.owned.delete(target);
    }
  }
}

/** One thing that is done to a clip's picture, such as its key or its grade */
export interface LookStep {
  /** What the changed picture depends on besides the clip and its picture: where all is equal, nothing is drawn anew. */
  state?(clip: KivoClip, frame: number, sources: ContentProvider): readonly unknown[];
  /** Left out where the picture is asked for without its grades */
  readonly grades?: true;
  /** Untouched clips cost nothing: their pictures are placed as they come. */
  needed(clip: KivoClip): boolean;
  /** The changed picture, or the same one */
  run(work: LookWork, picture: RenderTarget): RenderTarget;
}

/** What an effect does to a picture: one formula, or passes of its own */
export type EffectLook =
  | {
      /** Body of a GLSL function that gives the plain colour at `uv`, as `effectShaderSource` explains */
      readonly formula: string;
      /** Parameters that count pixels of the project */
      readonly inPixels?: readonly string[];
    }
  | { run(work: LookWork, picture: RenderTarget, value: (parameter: string) => number): RenderTarget };
