import type { KivoClip } from "../../model/records/clip.ts";
import type { KivoProject } from "../../model/records/project.ts";
import type { GlContext, RenderTarget, Textures, Uniforms } from "../gpu/gl-context.ts";
import type { KeptTextures } from "../gpu/kept-textures.ts";
import { blurFragment } from "../gpu/shaders.ts";
import type { ContentProvider } from "../pictures.ts";

/** A program of the GPU; the name alone tells it from others. */
export interface PassProgram {
  readonly name: string;
  readonly fragment: string;
}

const blur: PassProgram = { name: "blur", fragment: blurFragment };

/** What is known of a picture that is being worked on */
export interface LookSubject {
  readonly project: KivoProject;
  /** Whose settings count */
  readonly clip: KivoClip;
  /** Frame of the timeline whose content is shown; "Posterize time" holds it */
  readonly frame: number;
  readonly sources: ContentProvider;
  /** Pixels of the picture for each pixel of the project: lengths are multiplied by it. */
  readonly pixelScale: number;
  /** The picture's size in project pixels: the layer, or the whole frame for an adjustment clip */
  readonly width: number;
  readonly height: number;
}

/**
 * The passes over one picture, from its source to what is placed in the frame. Each gives a new picture of the same
 * size; all are given back by themselves.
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
    float = false,
  ): RenderTarget {
    const { context, subject } = this;
    const target = this.own(context.target(picture.w, picture.h, float));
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

  /** `radius` in pixels of the picture */
  blur(picture: RenderTarget, radius: number): RenderTarget {
    if (radius <= 0) return picture;
    const across = this.pass(blur, picture, { dir: [1, 0], radius });
    return this.pass(blur, across, { dir: [0, 1], radius });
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
  /** A picture that stays the same is still the same after it: no formula asks for the time, no keyframe counts. */
  readonly timeless?: true;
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
      /** Body of a GLSL function that gives the plain colour at `uv`; `P` holds the parameters in their order. */
      readonly formula: string;
      /** Parameters that count pixels of the project */
      readonly inPixels?: readonly string[];
    }
  | { run(work: LookWork, picture: RenderTarget, value: (parameter: string) => number): RenderTarget };
