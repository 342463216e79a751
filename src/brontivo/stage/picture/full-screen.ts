import {
  BufferAttribute,
  BufferGeometry,
  Camera,
  GLSL3,
  type IUniform,
  Mesh,
  NoBlending,
  ShaderMaterial,
  type ShaderMaterialParameters,
  type WebGLRenderer,
  type WebGLRenderTarget,
} from "three";

const triangle = new BufferGeometry();
triangle.setAttribute("position", new BufferAttribute(new Float32Array([-1, -1, 0, 3, -1, 0, -1, 3, 0]), 3));
const flat = new Camera();

/** One calculation for each pixel of a picture */
export class FullScreen<Uniforms extends Record<string, IUniform>> {
  readonly uniforms: Uniforms;
  readonly material: ShaderMaterial;
  private readonly mesh: Mesh;

  constructor(fragmentShader: string, uniforms: Uniforms, options: ShaderMaterialParameters = {}) {
    this.uniforms = uniforms;
    this.material = new ShaderMaterial({
      glslVersion: GLSL3,
      depthTest: false,
      depthWrite: false,
      blending: NoBlending,
      vertexShader: /* glsl */ `
        out vec2 vUv;
        void main() {
          vUv = position.xy * 0.5 + 0.5;
          #ifdef UPSIDE_DOWN
          vUv.y = 1.0 - vUv.y;
          #endif
          gl_Position = vec4(position.xy, 0.0, 1.0);
        }`,
      fragmentShader,
      uniforms,
      ...options,
    });
    this.mesh = new Mesh(triangle, this.material);
    this.mesh.frustumCulled = false;
  }

  /**
   * Takes a part of the calculation in or leaves it out. A processor that draws works out both ways of an "if" for
   * every pixel, so what isn't needed must not be there.
   */
  include(part: string, isOn: boolean): void {
    const { defines } = this.material;
    if (part in defines === isOn) return;
    if (isOn) defines[part] = "";
    else delete defines[part];
    this.material.needsUpdate = true;
  }

  draw(renderer: WebGLRenderer, target: WebGLRenderTarget | null): void {
    renderer.setRenderTarget(target);
    renderer.render(this.mesh, flat);
  }

  dispose(): void {
    this.material.dispose();
  }
}
