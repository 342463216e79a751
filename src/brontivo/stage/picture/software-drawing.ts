import type { WebGLRenderer } from "three";

/** Triangles after which the list is handed over: with some hundred, handing over would take longer than it saves. */
const portion = 3000;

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

/**
 * The points of each shape are worked out in memory of their own. Shapes of one size after another take the same piece
 * again; in any other order the system gives pieces back and fetches them anew, which takes a third of the time.
 */
export function drawBySize(renderer: WebGLRenderer): void {
  renderer.setOpaqueSort(
    (one, other) =>
      one.groupOrder - other.groupOrder ||
      one.renderOrder - other.renderOrder ||
      one.material.id - other.material.id ||
      pointsOf(one.geometry) - pointsOf(other.geometry) ||
      one.z - other.z ||
      one.id - other.id,
  );
}

const pointsOf = ({ attributes }: { attributes: Record<string, { count: number }> }): number =>
  attributes["position"]?.count ?? 0;
