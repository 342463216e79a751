/** False where pictures are drawn by the processor, which has other fast ways. */
export function drawsOnGraphicsCard(gl: WebGLRenderingContext | WebGL2RenderingContext): boolean {
  const name = gl.getExtension("WEBGL_debug_renderer_info")?.UNMASKED_RENDERER_WEBGL ?? gl.RENDERER;
  return !/llvmpipe|softpipe|swiftshader|software|basic render/i.test(String(gl.getParameter(name)));
}
