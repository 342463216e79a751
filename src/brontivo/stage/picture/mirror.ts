import {
  HalfFloatType,
  type IUniform,
  Matrix4,
  PerspectiveCamera,
  Plane,
  type Texture,
  Vector3,
  Vector4,
  type WebGLRenderer,
  WebGLRenderTarget,
} from "three";

export function createMirrorUniforms() {
  return {
    mirrorPicture: { value: null as Texture | null },
    mirrorMatrix: { value: new Matrix4() },
    /** Height of the mirrored water, and how much of its picture shows: none while the view moves quickly */
    mirrorWay: { value: new Vector4(0, 0, 0, 0) },
  } satisfies Record<string, IUniform>;
}

export type MirrorUniforms = ReturnType<typeof createMirrorUniforms>;

export const mirrorCode = /* glsl */ `
uniform sampler2D mirrorPicture;
uniform mat4 mirrorMatrix;
uniform vec4 mirrorWay;
vec3 mirrored_(vec3 p, vec3 n, vec3 sky) {
  if (mirrorWay.y <= 0.0 || abs(p.y - mirrorWay.x) > 0.6) return sky;
  vec4 q = mirrorMatrix * vec4(p.x, mirrorWay.x, p.z, 1.0);
  vec2 at = q.xy / q.w + n.xz * vec2(0.25, 0.5);
  return mix(sky, texture(mirrorPicture, clamp(at, 0.002, 0.998)).rgb, mirrorWay.y);
}
`;

const toPicture = new Matrix4().set(0.5, 0, 0, 0.5, 0, 0.5, 0, 0.5, 0, 0, 0.5, 0.5, 0, 0, 0, 1);

/** What still water shows of the world above it. It is drawn once for a view, not for each frame. */
export class Mirror {
  private readonly target = new WebGLRenderTarget(4, 4, { type: HalfFloatType });
  private readonly camera = new PerspectiveCamera();

  draw(
    renderer: WebGLRenderer,
    view: PerspectiveCamera,
    height: number,
    [width, tall]: readonly [number, number],
    uniforms: MirrorUniforms,
    drawStill: (camera: PerspectiveCamera, target: WebGLRenderTarget) => void,
  ): void {
    this.target.setSize(Math.max(4, width >> 1), Math.max(4, tall >> 1));
    const { camera } = this;
    const up = new Vector3(0, 1, 0).applyQuaternion(view.quaternion);
    const ahead = new Vector3(0, 0, -1).applyQuaternion(view.quaternion);
    camera.position.set(view.position.x, 2 * height - view.position.y, view.position.z);
    camera.up.set(up.x, -up.y, up.z);
    camera.lookAt(camera.position.x + ahead.x, camera.position.y - ahead.y, camera.position.z + ahead.z);
    camera.updateMatrixWorld(true);
    camera.projectionMatrix.copy(view.projectionMatrix);
    uniforms.mirrorMatrix.value
      .copy(toPicture)
      .multiply(camera.projectionMatrix)
      .multiply(camera.matrixWorldInverse);
    this.cutBelow(height);
    drawStill(camera, this.target);
    renderer.setRenderTarget(null);
    uniforms.mirrorPicture.value = this.target.texture;
    uniforms.mirrorWay.value.set(height, 1, 0, 0);
  }

  dispose(): void {
    this.target.dispose();
  }

  /** Tilts the near plane into the water's surface: what lies below it isn't mirrored. */
  private cutBelow(height: number): void {
    const { camera } = this;
    const surface = new Plane(new Vector3(0, 1, 0), -height - 0.01).applyMatrix4(camera.matrixWorldInverse);
    const plane = new Vector4(surface.normal.x, surface.normal.y, surface.normal.z, surface.constant);
    const { elements: e } = camera.projectionMatrix;
    const corner = new Vector4(
      (Math.sign(plane.x) + e[8]!) / e[0]!,
      (Math.sign(plane.y) + e[9]!) / e[5]!,
      -1,
      (1 + e[10]!) / e[14]!,
    );
    plane.multiplyScalar(2 / plane.dot(corner));
    e[2] = plane.x;
    e[6] = plane.y;
    e[10] = plane.z + 1;
    e[14] = plane.w;
    camera.projectionMatrixInverse.copy(camera.projectionMatrix).invert();
  }
}
