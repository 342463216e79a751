/** False where pictures are drawn by the processor, which has other fast ways. */
export function drawsOnGraphicsCard(gl: WebGLRenderingContext | WebGL2RenderingContext): boolean {
  const name = gl.getExtension("WEBGL_debug_renderer_info")?.UNMASKED_RENDERER_WEBGL ?? gl.RENDERER;
  known = !/llvmpipe|softpipe|swiftshader|software|basic render/i.test(String(gl.getParameter(name)));
  return known;
}

let known: boolean | undefined;

/** The last answer, since asking takes a context of the card; undefined before the first one */
export const knownGraphicsCard = (): boolean | undefined => known;

/**
 * Resolves once all that was asked for so far is drawn, without holding up the page. Software that plays a card draws
 * beside the browser's other work, but stands still for whoever reads an unfinished picture, in a pass or as pixels, and
 * every frame of the page waits with it: large pictures wait here first.
 */
export async function untilDrawn(gl: WebGL2RenderingContext): Promise<void> {
  const fence = gl.fenceSync(gl.SYNC_GPU_COMMANDS_COMPLETE, 0);
  if (!fence) return;
  gl.flush();
  // The state of a fence moves on only between two tasks of the page. Timers that follow each other would take 4 ms each.
  do await scheduler.postTask(() => undefined, { delay: 1 });
  while (!gl.isContextLost() && gl.getSyncParameter(fence, gl.SYNC_STATUS) === gl.UNSIGNALED);
  gl.deleteSync(fence);
}
