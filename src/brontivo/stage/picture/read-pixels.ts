import type { WebGLRenderer, WebGLRenderTarget } from "three";
import { untilDrawn } from "../../../base/graphics-card.ts";

/** All pixels of a picture, once it is drawn: asked for earlier, they would hold up the page without a graphics card. */
export async function readPixels(
  renderer: WebGLRenderer,
  target: WebGLRenderTarget,
  pixels: Uint8Array | Float32Array,
): Promise<void> {
  await untilDrawn(renderer.getContext() as WebGL2RenderingContext);
  await renderer.readRenderTargetPixelsAsync(target, 0, 0, target.width, target.height, pixels);
}
