/*
 * Paints each pattern once into a square texture that tiles, and hands out that same texture
 * whenever the pattern is asked for again. `get` draws with the stage's own renderer in the midst
 * of other work, so it leaves the render target as it found it. The textures belong to this class
 * until `dispose`: whoever gets one must not dispose of it.
 */
import {
  LinearFilter,
  LinearMipmapLinearFilter,
  RepeatWrapping,
  type Texture,
  type WebGLRenderer,
  WebGLRenderTarget,
} from "three";
import { FullScreen } from "../picture/full-screen.ts";
import { type PaintedPattern, patternCode } from "./pattern-shader.ts";

/**
 * A power of two halves evenly down to 1 pixel, 512 to 256 and so on, which makes ten levels of
 * mipmaps.
 */
const side = 512;

/** The patterns of one stage, painted when first needed: a dozen at most, whatever their colours */
export class Patterns {
  private readonly painted = new Map<PaintedPattern, WebGLRenderTarget>();
  private readonly renderer: WebGLRenderer;

  private readonly sharpness: number;

  /** `sharpness` at flat angles is dear without a graphics card: 1 for none */
  constructor(renderer: WebGLRenderer, sharpness: number) {
    this.renderer = renderer;
    this.sharpness = sharpness;
  }

  get(pattern: PaintedPattern): Texture {
    let target = this.painted.get(pattern);
    if (!target) {
      // Surfaces multiply their texture coordinates by a scale: at scale 4 a coordinate of 0.5
      // becomes 2.0, so the texture has to repeat beyond 1. A flat painting needs no depth buffer.
      target = new WebGLRenderTarget(side, side, {
        depthBuffer: false,
        generateMipmaps: true,
        minFilter: LinearMipmapLinearFilter,
        magFilter: LinearFilter,
        wrapS: RepeatWrapping,
        wrapT: RepeatWrapping,
        anisotropy: this.sharpness,
      });
      const before = this.renderer.getRenderTarget();
      const painter = new FullScreen(patternCode(pattern), {});
      painter.draw(this.renderer, target);
      painter.dispose();
      // A pattern may be asked for while another picture is being drawn; without this the rest of
      // that picture would land in the pattern.
      this.renderer.setRenderTarget(before);
      // Kept only once it is painted: if the shader fails with an error, the next call tries
      // again.
      this.painted.set(pattern, target);
    }
    return target.texture;
  }

  dispose(): void {
    for (const target of this.painted.values()) target.dispose();
    // A later `get` then paints anew and doesn't hand out a texture whose target is gone.
    this.painted.clear();
  }
}
