/*
 * Builds the measuring grid as one large plane whose lines are worked out per pixel in the
 * fragment shader, without line geometry. The shader takes its brightness from the shared skyLight
 * uniform, and the mesh starts hidden until the caller shows it.
 */
import { GLSL3, Mesh, PlaneGeometry, ShaderMaterial } from "three";
import { layers } from "../layers.ts";
import type { LightUniforms } from "../light/light-shader.ts";

const vertexShader = /* glsl */ `
out vec3 vPlace;
void main() {
  vec4 place = modelMatrix * vec4(position, 1.0);
  vPlace = place.xyz;
  gl_Position = projectionMatrix * viewMatrix * place;
}`;

/**
 * In lines, g is the distance to the nearest line in pixels, so lines stay about equally thin near
 * and far. The grid is full within 8 metres of the eye and gone at 60.
 */
const fragmentShader = /* glsl */ `
precision highp float;
in vec3 vPlace;
out vec4 drawn;
uniform vec3 skyLight;
float lines(float metres) {
  vec2 c = vPlace.xz / metres;
  vec2 g = abs(fract(c - 0.5) - 0.5) / fwidth(c);
  return 1.0 - min(min(g.x, g.y), 1.0);
}
void main() {
  float near = 1.0 - smoothstep(8.0, 60.0, distance(vPlace.xz, cameraPosition.xz));
  float a = max(lines(1.0) * 0.35, lines(10.0) * 0.7) * near;
  if (a < 0.01) discard;
  vec3 c = vec3(1.0);
  if (abs(vPlace.x) < 0.03) c = vec3(0.95, 0.35, 0.4);
  if (abs(vPlace.z) < 0.03) c = vec3(0.35, 0.6, 0.95);
  // By night, white lines would outshine the scene.
  drawn = vec4(c * clamp(skyLight.g * 1.5, 0.06, 1.0), a * 0.5);
}`;

/** Metres on the flat ground, and every tenth of them stronger; floors and land hide it. */
export function createGrid(skyLight: LightUniforms["skyLight"]): Mesh<PlaneGeometry, ShaderMaterial> {
  // Lifted by 2 mm so that it does not flicker against ground at height 0.
  const plane = new PlaneGeometry(400, 400).rotateX(-Math.PI / 2).translate(0, 0.002, 0);
  const material = new ShaderMaterial({
    glslVersion: GLSL3,
    transparent: true,
    depthWrite: false,
    vertexShader,
    fragmentShader,
    uniforms: { skyLight },
  });
  const mesh = new Mesh(plane, material);
  mesh.layers.set(layers.moving);
  // Before water, which hides it, and everything that moves
  mesh.renderOrder = -10;
  mesh.visible = false;
  return mesh;
}
