import { PerspectiveCamera, type Scene, Vector3, type WebGLRenderer, type WebGLRenderTarget } from "three";
import { layers } from "../layers.ts";
import type { LampLight } from "./lamps.ts";
import { type LightUniforms, mostLampShadows } from "./light-shader.ts";
import { makeDepthMaterial, shadowTarget } from "./sun-shadow.ts";

/** Side of one of the six views round a lamp, in pixels */
const side = 512;
/** Lamps stand in lanterns and flames, which would keep all their light: what is so near casts no shadow. */
const near = 0.3;

/** Where each view looks, its upper edge, and its cell in the row of a lamp */
const views = [
  [new Vector3(1, 0, 0), new Vector3(0, 1, 0), 0, 0],
  [new Vector3(-1, 0, 0), new Vector3(0, 1, 0), 0, 1],
  [new Vector3(0, 1, 0), new Vector3(0, 0, 1), 1, 0],
  [new Vector3(0, -1, 0), new Vector3(0, 0, 1), 1, 1],
  [new Vector3(0, 0, 1), new Vector3(0, 1, 0), 2, 0],
  [new Vector3(0, 0, -1), new Vector3(0, 1, 0), 2, 1],
] as const;

/** What lamps don't reach: six views round each, all in one picture. They wait until something moves. */
export class LampShadows {
  private readonly material = makeDepthMaterial();
  private readonly camera = new PerspectiveCamera(90, 1, near, 10);
  private map: WebGLRenderTarget | null = null;

  constructor() {
    this.camera.layers.set(layers.casts);
  }

  /** Lets the first `count` lamps that may cast do so. */
  draw(
    renderer: WebGLRenderer,
    scene: Scene,
    light: LightUniforms,
    lamps: readonly LampLight[],
    count: number,
  ): void {
    let row = 0;
    lamps.forEach((lamp, index) => {
      const way = light.lampWay.value[index]!;
      way.y = -1;
      if (!lamp.castsShadows || row >= Math.min(count, mostLampShadows)) return;
      this.map ??= shadowTarget(3 * side, 2 * mostLampShadows * side);
      if (!row) {
        renderer.setRenderTarget(this.map);
        renderer.clear(false, true, false);
      }
      way.y = row;
      way.z = near;
      this.drawLamp(renderer, scene, lamp, row++);
    });
    light.lampShadow.value = this.map?.depthTexture ?? null;
  }

  dispose(): void {
    this.map?.depthTexture?.dispose();
    this.map?.dispose();
    this.material.dispose();
  }

  private drawLamp(renderer: WebGLRenderer, scene: Scene, { place, reach }: LampLight, row: number): void {
    const { camera, map } = this;
    if (!map) return;
    camera.far = reach;
    camera.position.copy(place);
    camera.updateProjectionMatrix();
    scene.overrideMaterial = this.material;
    for (const [forward, up, column, line] of views) {
      camera.up.copy(up);
      camera.lookAt(place.x + forward.x, place.y + forward.y, place.z + forward.z);
      camera.updateMatrixWorld(true);
      map.viewport.set(column * side, (2 * row + line) * side, side, side);
      renderer.setRenderTarget(map);
      renderer.render(scene, camera);
    }
    scene.overrideMaterial = null;
  }
}
