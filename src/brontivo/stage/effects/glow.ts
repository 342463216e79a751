import {
  AdditiveBlending,
  type BufferGeometry,
  DoubleSide,
  GLSL3,
  type IUniform,
  Mesh,
  ShaderMaterial,
} from "three";
import { airCode, noiseCode } from "../air/air-shader.ts";
import { layers } from "../layers.ts";
import { behindCode } from "../picture/behind.ts";
import type { Materials } from "../surface/materials.ts";

export interface GlowWish {
  readonly shape: BufferGeometry;
  /** Sets `c`, what it adds to the picture, from `vUv`, `edge` (1 where it faces the eye) and `time`. */
  readonly paint: string;
  readonly uniforms: Record<string, IUniform>;
  /** GLSL for the uniforms above */
  readonly declare?: string;
  /** May move `p`, the point, and `seen`, the same before the eye. */
  readonly move?: string;
}

/** A body of light */
export function createGlow(materials: Materials, wish: GlowWish): Mesh {
  const { shape, paint, uniforms, declare = "", move = "" } = wish;
  const material = new ShaderMaterial({
    glslVersion: GLSL3,
    transparent: true,
    depthWrite: false,
    side: DoubleSide,
    blending: AdditiveBlending,
    uniforms: { ...materials.air, ...materials.behind, ...uniforms },
    vertexShader: /* glsl */ `
      out vec2 vUv;
      out vec3 vPlace, vNormal;
      out float away;
      uniform float time;
      ${declare}
      ${noiseCode}
      void main() {
        vUv = uv;
        vec3 p = position;
        vec4 seen = modelViewMatrix * vec4(p, 1.0);
        ${move}
        vPlace = (modelMatrix * vec4(p, 1.0)).xyz;
        vNormal = normalMatrix * normal;
        away = -seen.z;
        gl_Position = projectionMatrix * seen;
      }`,
    fragmentShader: /* glsl */ `
      precision highp float;
      in vec2 vUv;
      in vec3 vPlace, vNormal;
      in float away;
      uniform float time;
      ${declare}
      ${airCode}
      ${noiseCode}
      ${behindCode}
      out vec4 drawn;
      void main() {
        vec3 seen = normalize((viewMatrix * vec4(vPlace, 1.0)).xyz);
        float edge = abs(dot(normalize(vNormal), seen));
        vec3 c = vec3(0.0);
        ${paint}
        c *= clamp((behind() - away) * 20.0 + 0.05, 0.0, 1.0);
        drawn = vec4(max(c, 0.0) * (1.0 - airBefore(vPlace).a), 1.0);
      }`,
  });
  const mesh = new Mesh(shape, material);
  mesh.layers.set(layers.moving);
  mesh.frustumCulled = false;
  mesh.renderOrder = 3;
  return mesh;
}
