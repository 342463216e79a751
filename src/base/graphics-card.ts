/** False where pictures are drawn by the processor, which has other fast ways. */
export function drawsOnGraphicsCard(gl: WebGLRenderingContext | WebGL2RenderingContext): boolean {
  const name = gl.getExtension("WEBGL_debug_renderer_info")?.UNMASKED_RENDERER_WEBGL ?? gl.RENDERER;
  known = !/llvmpipe|softpipe|swiftshader|software|basic render/i.test(String(gl.getParameter(name)));
  return known;
}

let known: boolean | undefined;

/** The last answer, since asking takes a context of the card; undefined before the first one */
export const knownGraphicsCard = (): boolean | undefined => known;
