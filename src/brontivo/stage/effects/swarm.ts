import {
  AdditiveBlending,
  BufferAttribute,
  GLSL3,
  InstancedBufferAttribute,
  InstancedBufferGeometry,
  type IUniform,
  Mesh,
  NormalBlending,
  ShaderMaterial,
} from "three";
import { seededRandom } from "../../../base/random.ts";
import { airCode, noiseCode } from "../air/air-shader.ts";
import { layers } from "../layers.ts";
import { behindCode } from "../picture/behind.ts";
import type { Materials } from "../surface/materials.ts";

/**
 * Many small pictures that always face the eye: sparks, smoke, snow. Each has four numbers by chance, from the seed;
 * where it is at a time is worked out from them alone, so a film shows what the view shows.
 */
export interface SwarmWish {
  readonly count: number;
  readonly seed: number;
  /** Sets `p` (its place), `size` in metres and `alpha`, may set `turn` and `stretch`; reads `seed` and `time`. */
  readonly way: string;
  /** Sets `a`, how much there is at `at` (-1 to 1 both ways), may change `c`, its colour; reads `luck`. */
  readonly shape?: string;
  readonly uniforms: Record<string, IUniform>;
  /** GLSL for the uniforms above */
  readonly declare?: string;
  /** Shines by itself; else it is lit by the sky and hides what is behind. */
  readonly shines: boolean;
}

export function createSwarm(materials: Materials, wish: SwarmWish): Mesh {
  const { count, seed, way, uniforms, declare = "", shines } = wish;
  const shape = wish.shape ?? "a = max(0.0, 1.0 - length(at)); a *= a;";
  const geometry = new InstancedBufferGeometry();
  const corners = new Float32Array([-1, -1, 0, 1, -1, 0, 1, 1, 0, -1, 1, 0]);
  geometry.setAttribute("position", new BufferAttribute(corners, 3));
  geometry.setIndex([0, 1, 2, 0, 2, 3]);
  const random = seededRandom(seed);
  const chances = Float32Array.from({ length: count * 4 }, () => random());
  geometry.setAttribute("seed", new InstancedBufferAttribute(chances, 4));
  geometry.instanceCount = count;
  const material = new ShaderMaterial({
    glslVersion: GLSL3,
    transparent: true,
    depthWrite: false,
    blending: shines ? AdditiveBlending : NormalBlending,
    uniforms: { ...materials.air, ...materials.behind, ...materials.light, ...uniforms },
    vertexShader: /* glsl */ `
      in vec4 seed;
      uniform float time;
      ${declare}
      out vec2 at;
      out vec3 vPlace;
      out float vAlpha, luck, away;
      void main() {
        vec3 p = vec3(0.0);
        float size = 0.1, alpha = 1.0, turn = 0.0;
        vec2 stretch = vec2(1.0);
        ${way}
        vec4 place = modelMatrix * vec4(p, 1.0);
        vPlace = place.xyz;
        vec4 seen = viewMatrix * place;
        vec2 corner = position.xy * stretch;
        corner = vec2(corner.x * cos(turn) - corner.y * sin(turn), corner.x * sin(turn) + corner.y * cos(turn));
        seen.xy += corner * size * length(modelMatrix[1].xyz);
        at = position.xy;
        vAlpha = alpha;
        luck = seed.z;
        away = -seen.z;
        gl_Position = projectionMatrix * seen;
      }`,
    fragmentShader: /* glsl */ `
      precision highp float;
      in vec2 at;
      in vec3 vPlace;
      in float vAlpha, luck, away;
      uniform vec3 colour, skyLight, sunLight;
      uniform float time;
      ${declare}
      ${airCode}
      ${noiseCode}
      ${behindCode}
      out vec4 drawn;
      void main() {
        vec3 c = colour;
        float a = 0.0;
        ${shape}
        a *= vAlpha;
        if (a < 0.004) discard;
        // It sinks softly into what stands behind it, and fades before the eye.
        a *= clamp((behind() - away) * ${shines ? "12.0" : "3.0"}, 0.0, 1.0) * smoothstep(0.15, 0.5, away);
        vec4 air = airBefore(vPlace);
        ${
          shines
            ? "drawn = vec4(c * a * (1.0 - air.a), 1.0);"
            : "drawn = vec4(mix(c * (skyLight + sunLight * 0.45), air.rgb, air.a), a);"
        }
      }`,
  });
  const mesh = new Mesh(geometry, material);
  mesh.frustumCulled = false;
  mesh.layers.set(layers.moving);
  mesh.renderOrder = 2;
  return mesh;
}
