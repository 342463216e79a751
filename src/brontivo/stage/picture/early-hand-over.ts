/** Triangles after which the list is handed over: with some hundred, handing over would take longer than it saves. */
const portion = 4000;

/**
 * A processor that draws lists all triangles of a picture first, on one core, and then paints them on all of them.
 * Handed over in portions, both go on at once, and the memory of the list is used again instead of fetched anew.
 */
export function handOverEarly(gl: WebGLRenderingContext | WebGL2RenderingContext): void {
  const draw = gl.drawElements.bind(gl);
  let listed = 0;
  gl.drawElements = (mode, count, type, offset) => {
    draw(mode, count, type, offset);
    listed += count / 3;
    if (listed < portion) return;
    listed = 0;
    gl.flush();
  };
}
