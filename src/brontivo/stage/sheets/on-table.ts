/*
 * Draws one object on a dark stage through shot, then paints its measures and a small black
 * outline over the picture. The stage draws the object from its record, while the meshes handed in
 * serve for framing, counting and the outline. Both therefore have to describe the same thing,
 * with the object neither moved nor scaled, or the camera aims beside it.
 */
import type { MeshData } from "../../model/mesh-piece.ts";
import { lightRecord, newScene, type SceneObject, vec3 } from "../../model/records/index.ts";
import { shot } from "./sample-scene.ts";

/** Towards the eye, from the middle of a thing */
const way = [0.43, 0.36, 0.83] as const;

/** From the front left, as in the pictures of the add library */
const sun = lightRecord.make({
  kind: "sun",
  colorHex: "FFE6C6",
  brightness: 0.8,
  transform: { position: vec3(-3, 6, 4), rotation: vec3(-48, -42, 0), scale: vec3(1, 1, 1) },
});

/**
 * A thing on a dark table, as large as it fits, with its size and triangles; beside it its black outline at 64
 * pixels, by which somebody has to know it.
 */
export function onTable(name: string, object: SceneObject, meshes: () => Iterable<MeshData>) {
  return {
    name,
    width: 330,
    height: 260,
    async draw(canvas: HTMLCanvasElement) {
      // Kept as an array because the pieces are gone through several times, and an iterator such
      // as values() is spent after the first.
      const made = [...meshes()];
      // At least one vertex is needed: without any, these stay infinite and the middle becomes
      // NaN.
      const low = [Infinity, Infinity, Infinity];
      const high = [-Infinity, -Infinity, -Infinity];
      for (const { positions } of made)
        positions.forEach((value, i) => {
          // Positions lie flat as x, y, z, x, y, z, so the remainder by 3 is the axis.
          low[i % 3] = Math.min(low[i % 3]!, value);
          high[i % 3] = Math.max(high[i % 3]!, value);
        });
      const middle = low.map((value, i) => (value + high[i]!) / 2) as [number, number, number];
      // The diagonal of the box. A cube of 1 metre gives 1.73, which puts the eye about 2.6 metres
      // from its middle.
      const size = Math.hypot(...low.map((value, i) => high[i]! - value));
      const eye = middle.map((value, i) => value + way[i]! * size * 1.5) as [number, number, number];
      const table = newScene();
      const scene = {
        ...table,
        environment: { ...table.environment, groundHex: "4A443F", timeOfDay: 15, vignette: 0 },
        objects: [object],
        lights: [sun],
      };
      const { width, height } = canvas;
      // Has to be finished before anything is painted on top, since the shot covers the whole
      // canvas.
      await shot(name, { scene, eye, target: middle, width, height, samples: 4, tier: "balanced" }).draw(
        canvas,
      );
      const paint = canvas.getContext("2d")!;
      drawOutline(paint, made, middle, size, width - 66);
      paint.fillStyle = "white";
      paint.font = "11px sans-serif";
      const triangles = made.reduce((sum, { indices }) => sum + indices.length / 3, 0);
      const sizes = high.map((value, i) => (value - low[i]!).toFixed(2)).join(" × ");
      paint.fillText(`${triangles} triangles, ${sizes} m`, 6, 14);
    },
  };
}

function drawOutline(
  paint: CanvasRenderingContext2D,
  meshes: readonly MeshData[],
  middle: readonly number[],
  size: number,
  left: number,
): void {
  paint.fillStyle = "white";
  paint.fillRect(left, 2, 64, 64);
  paint.fillStyle = paint.strokeStyle = "black";
  paint.lineWidth = 0.4;
  const flat = Math.hypot(way[0], way[2]);
  // Seen from any side, a box is at most as long as its diagonal. With 62 pixels for that, the
  // outline fits the square of 64 with a pixel to spare on each side.
  const scale = 62 / size;
  for (const { positions, indices } of meshes) {
    const at = (index: number): [number, number] => {
      const [x, y, z] = [0, 1, 2].map((axis) => positions[index * 3 + axis]! - middle[axis]!) as [
        number,
        number,
        number,
      ];
      // A parallel projection along the same direction as the picture's camera, without
      // perspective. A point on the floor 1 metre nearer to the eye appears 0.36 metres lower,
      // before scaling.
      const right = (x * way[2] - z * way[0]) / flat;
      const back = (x * way[0] + z * way[2]) / flat;
      return [left + 32 + right * scale, 34 - (y * flat - back * way[1]) * scale];
    };
    for (let i = 0; i < indices.length; i += 3) {
      paint.beginPath();
      paint.moveTo(...at(indices[i]!));
      paint.lineTo(...at(indices[i + 1]!));
      paint.lineTo(...at(indices[i + 2]!));
      paint.fill();
      // The thin line keeps triangles visible that are seen edge-on and have no area to fill, and
      // closes the seams between neighbours.
      paint.stroke();
    }
  }
}
