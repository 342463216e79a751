import {
  BackSide,
  Color,
  Float32BufferAttribute,
  Mesh,
  MeshBasicMaterial,
  Scene,
  SphereGeometry,
  Vector3,
} from "three";
import { degrees, lerp, smoothstep } from "../../../base/maths.ts";

/** Light by height in degrees. The dark line just above the horizon is what the front of a title mirrors. */
const heights: readonly (readonly [height: number, light: number])[] = [
  [-90, 0.06],
  [-40, 0.2],
  [-8, 0.6],
  [0, 0.04],
  [5, 0.08],
  [14, 0.95],
  [24, 0.75],
  [50, 0.18],
  [72, 1.2],
  [90, 2.2],
];

/** Tall lamps around the title: how far to the right of the viewer, how wide, how bright */
const lamps: readonly (readonly [degrees: number, width: number, light: number])[] = [
  [66, 12, 1.6],
  [112, 6, 0.8],
  [-44, 6, 1.1],
  [-96, 14, 1.4],
];

function lightAt({ x, y, z }: Vector3): number {
  const height = degrees(Math.asin(y));
  const next = Math.max(
    1,
    heights.findIndex(([from]) => from >= height),
  );
  const [[low, before], [high, after]] = [heights[next - 1], heights[next]];
  let light = lerp(before, after, smoothstep(low, high, height));
  const side = degrees(Math.atan2(x, z));
  const upright = smoothstep(-50, -30, height) * smoothstep(65, 50, height);
  for (const [at, width, bright] of lamps) {
    const away = Math.abs(((side - at + 540) % 360) - 180);
    light += bright * upright * smoothstep(width, 0.6 * width, away);
  }
  // From behind, light would only wash out the sides of the letters.
  return light * lerp(1, 0.2, smoothstep(90, 140, Math.abs(side)));
}

/** What metal and glass mirror: a photographer's studio with dark between its lamps, or gold would look like paint */
export function titleRoom(): { scene: Scene; dispose: () => void } {
  const geometry = new SphereGeometry(10, 180, 90);
  const place = geometry.getAttribute("position");
  const colors: number[] = [];
  const [point, color] = [new Vector3(), new Color()];
  for (let i = 0; i < place.count; i += 1) {
    point.fromBufferAttribute(place, i).normalize();
    const light = lightAt(point);
    color.setRGB(light, 0.97 * light, 0.94 * light);
    colors.push(color.r, color.g, color.b);
  }
  geometry.setAttribute("color", new Float32BufferAttribute(colors, 3));
  const material = new MeshBasicMaterial({ vertexColors: true, side: BackSide });
  const scene = new Scene();
  scene.add(new Mesh(geometry, material));
  return {
    scene,
    dispose() {
      geometry.dispose();
      material.dispose();
    },
  };
}
