/*
 * Draws a waterfall as two see-through meshes, a falling sheet and the pool at its foot. Both
 * materials come from one shader frame and differ only in the snippet that sets colour and
 * opacity. They share one set of uniforms, so a single write in tick moves both. The light and the
 * air are put on after the snippet, in the same way for each.
 */
import { BufferAttribute, BufferGeometry, GLSL3, Group, Mesh, ShaderMaterial } from "three";
import { waterfallPoolMesh, waterfallSheet } from "../../../model/build-kit/walkways.ts";
import type { MeshBuilder } from "../../../model/mesh/mesh-builder.ts";
import { airCode, noiseCode } from "../../air/air-shader.ts";
import { layers } from "../../layers.ts";
import { colourFromHex } from "../../surface/colours.ts";
import type { Kind } from "../thing.ts";

/** Water that falls in threads, with foam where it meets the pool */
export const waterfallKind: Kind<"waterfall"> = {
  key: (waterfall) => JSON.stringify(waterfall),
  build(waterfall, _object, _scene, { materials }) {
    const time = { value: 0 };
    // The 0.4 keeps the water falling when the record's flow is 0: the threads then still move by
    // 0.4 * 2.2 = 0.88 in each unit of time.
    const uniforms = {
      ...materials.air,
      ...materials.light,
      time,
      colour: { value: colourFromHex(waterfall.colorHex) },
      flow: { value: 0.4 + waterfall.flow },
    };
    // `paint` is pasted into main and has to set both `c` and `a`, which have no value before it.
    // It may read vUv, vPlace and the uniforms.
    const make = (paint: string) =>
      new ShaderMaterial({
        glslVersion: GLSL3,
        transparent: true,
        depthWrite: false,
        side: 2,
        uniforms,
        vertexShader: /* glsl */ `
          out vec2 vUv;
          out vec3 vPlace;
          void main() {
            vUv = uv;
            vec4 place = modelMatrix * vec4(position, 1.0);
            vPlace = place.xyz;
            gl_Position = projectionMatrix * viewMatrix * place;
          }`,
        fragmentShader: /* glsl */ `
          precision highp float;
          in vec2 vUv;
          in vec3 vPlace;
          uniform vec3 colour, skyLight, sunLight;
          uniform float time, flow;
          ${airCode}
          ${noiseCode}
          out vec4 drawn;
          void main() {
            vec3 c;
            float a;
            ${paint}
            vec4 air = airBefore(vPlace);
            drawn = vec4(mix(c * (skyLight + sunLight * 0.6), air.rgb, air.a), a);
          }`,
      });
    // Noise is read more closely across than down, which draws it out into threads. Opacity runs
    // from 0.15 * 0.92, about 0.14, up to 0.92, so the gaps between threads never vanish
    // altogether.
    const sheet = make(/* glsl */ `
      vec2 q = vec2(vUv.x * 6.0, vUv.y * 1.2 - time * flow * 2.2);
      float s = 0.6 * softChance(q * vec2(1.4, 0.5)) + 0.4 * softChance(q * vec2(4.0, 1.1));
      a = (0.85 * smoothstep(0.25, 0.9, s) + 0.15) * 0.92;
      c = mix(0.75 * colour, vec3(1.0), 0.6 * s);`);
    // r is 0 in the middle of the pool and 1 at the rim. The noise eats into the rim: where n is
    // 0.5, the foam is gone from r = 0.825 outwards.
    const pool = make(/* glsl */ `
      float r = length(vUv - 0.5) * 2.0;
      float n = softChance(vPlace.xz * 3.0 + vec2(0.0, time * 0.7)) * 0.6 + softChance(vPlace.xz * 7.0 - time * 0.4) * 0.4;
      a = smoothstep(1.0, 0.55, r + 0.35 * n) * 0.8;
      c = mix(colour * 0.8, vec3(1.0), smoothstep(0.35, 0.75, n + 0.4 * (1.0 - r)));`);
    const meshes = [
      new Mesh(geometryOf(waterfallPoolMesh(waterfall)), pool),
      new Mesh(geometryOf(waterfallSheet(waterfall)), sheet),
    ];
    // The order of the array counts: the pool gets 0 and the sheet 1, so the sheet is drawn over
    // the pool. Neither writes depth, so depth can't settle it between them.
    meshes.forEach((mesh, index) => {
      mesh.layers.set(layers.moving);
      mesh.renderOrder = index;
    });
    return {
      root: new Group().add(...meshes),
      tick(now) {
        time.value = now;
      },
      dispose() {
        for (const { geometry, material } of meshes) {
          geometry.dispose();
          material.dispose();
        }
      },
    };
  },
};

/**
 * Normals are left out because the shaders above read only position and uv.
 */
function geometryOf(mesh: MeshBuilder): BufferGeometry {
  const { positions, uvs, indices } = mesh.data();
  const geometry = new BufferGeometry();
  geometry.setAttribute("position", new BufferAttribute(positions, 3));
  geometry.setAttribute("uv", new BufferAttribute(uvs, 2));
  geometry.setIndex(new BufferAttribute(indices, 1));
  return geometry;
}
