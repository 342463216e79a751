import {
  BackSide,
  type Box3,
  BoxGeometry,
  CustomBlending,
  GLSL3,
  InstancedBufferAttribute,
  InstancedBufferGeometry,
  Mesh,
  type Scene,
  ShaderMaterial,
  SrcColorFactor,
  Vector3,
  ZeroFactor,
} from "three";
import type { Air } from "../air/air.ts";
import { airCode } from "../air/air-shader.ts";
import { layers } from "../layers.ts";
import { behindCode } from "../picture/behind.ts";
import type { Materials } from "../surface/materials.ts";

/** Things that may throw one at a time */
const most = 12;
/** How flat a sun still throws them, as the height on a way of one: those of evenings would cross the whole stage. */
const flattest = 0.2;
/** What a cloudy sky leaves of its light under a thing */
const underClouds = 0.62;

/**
 * Shadows for what is on the move, which isn't drawn anew for the shadow map: each as that of an egg as large as the
 * thing, laid on whatever the kept picture shows there, so that it follows slopes and steps.
 */
export class SoftShadows {
  private readonly mesh: Mesh<InstancedBufferGeometry, ShaderMaterial>;
  private readonly places = ["middle", "reach", "low", "high"].map(
    (name) => [name, new InstancedBufferAttribute(new Float32Array(3 * most), 3)] as const,
  );
  private readonly way = { value: new Vector3(0, 1, 0) };
  private readonly left = { value: new Vector3(1, 1, 1) };

  constructor(materials: Materials, scene: Scene) {
    const shape = new InstancedBufferGeometry();
    const { attributes, index } = new BoxGeometry(1, 1, 1).translate(0.5, 0.5, 0.5);
    shape.setAttribute("position", attributes.position!);
    shape.setIndex(index);
    for (const [name, place] of this.places) shape.setAttribute(name, place);
    const material = new ShaderMaterial({
      glslVersion: GLSL3,
      // Before all that moves, which covers it
      transparent: false,
      blending: CustomBlending,
      blendSrc: ZeroFactor,
      blendDst: SrcColorFactor,
      depthTest: false,
      depthWrite: false,
      side: BackSide,
      uniforms: { ...materials.air, ...materials.behind, way: this.way, left: this.left },
      vertexShader: /* glsl */ `
        in vec3 middle, reach, low, high;
        out vec3 vPlace, vMiddle, vReach;
        out float away;
        void main() {
          vPlace = mix(low, high, position);
          vMiddle = middle;
          vReach = reach;
          vec4 seen = viewMatrix * vec4(vPlace, 1.0);
          away = -seen.z;
          gl_Position = projectionMatrix * seen;
        }`,
      fragmentShader: /* glsl */ `
        precision highp float;
        in vec3 vPlace, vMiddle, vReach;
        in float away;
        uniform vec3 way, left;
        ${airCode}
        ${behindCode}
        out vec4 drawn;
        void main() {
          vec3 p = cameraPosition + (vPlace - cameraPosition) * (behind() / away);
          // How near the light passes by the middle, where the egg is a ball of one
          vec3 from = (p - vMiddle) / vReach, to = normalize(way / vReach);
          float near = length(from + to * max(0.0, -dot(from, to)));
          float dark = smoothstep(1.15, 0.45, near) * (1.0 - airBefore(p).a);
          if (dark < 0.004) discard;
          drawn = vec4(mix(vec3(1.0), left, dark), 1.0);
        }`,
    });
    this.mesh = new Mesh(shape, material);
    this.mesh.frustumCulled = false;
    this.mesh.renderOrder = -10;
    this.mesh.layers.set(layers.moving);
    this.mesh.visible = false;
    scene.add(this.mesh);
  }

  /** `things`: what each takes up */
  show(things: readonly Box3[], { sunShadows, sunDirection, sunLight, skyLight }: Air): void {
    const { mesh, places, way, left } = this;
    const count = Math.min(most, things.length);
    mesh.visible = count > 0;
    if (!count) return;
    if (sunShadows) {
      way.value.copy(sunDirection).setY(Math.max(flattest, sunDirection.y)).normalize();
      const share = (sky: number, sun: number) => sky / Math.max(1e-6, sky + sun * way.value.y);
      left.value.set(
        share(skyLight.r, sunLight.r),
        share(skyLight.g, sunLight.g),
        share(skyLight.b, sunLight.b),
      );
    } else {
      way.value.set(0, 1, 0);
      left.value.setScalar(underClouds);
    }
    for (const [index, { min, max }] of things.slice(0, most).entries()) {
      const half = max.clone().sub(min).multiplyScalar(0.5);
      const middle = min.clone().add(half);
      // Where the ground falls, the shadow lies lower than the feet.
      const lowest = min.y - half.y - 0.3;
      const end = way.value.clone().multiplyScalar((lowest - max.y) / way.value.y);
      const low = min.clone().min(min.clone().add(end)).setY(lowest);
      const high = max.clone().max(max.clone().add(end));
      // Arms and tails fill little of the box. It reaches into the ground, where feet would else stand in the light.
      const egg = new Vector3(Math.max(0.1, 0.75 * half.x), 1.35 * half.y, Math.max(0.1, 0.75 * half.z));
      for (const [place, value] of [middle, egg, low, high].entries())
        places[place]![1].setXYZ(index, value.x, value.y, value.z);
    }
    for (const [, place] of places) place.needsUpdate = true;
    mesh.geometry.instanceCount = count;
  }

  dispose(): void {
    this.mesh.geometry.dispose();
    this.mesh.material.dispose();
  }
}
