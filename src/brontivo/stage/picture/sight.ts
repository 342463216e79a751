import { type Camera, type IUniform, Vector3, Vector4, type WebGLRenderer } from "three";

/** Through each pixel the eye looks along `corner + x * right + y * up`, which leads one metre into the depth. */
export function createSightUniforms() {
  return {
    sightCorner: { value: new Vector3() },
    sightRight: { value: new Vector3() },
    sightUp: { value: new Vector3() },
  } satisfies Record<string, IUniform>;
}

export type SightUniforms = ReturnType<typeof createSightUniforms>;

/**
 * Tells where a pixel lies in the scene. A processor that draws spends most of its time on what each triangle hands
 * on to its pixels, so they find out by themselves what they can.
 */
export const sightCode = /* glsl */ `
uniform vec3 sightCorner, sightRight, sightUp;
vec3 placeSeen() {
  return cameraPosition + (sightCorner + gl_FragCoord.x * sightRight + gl_FragCoord.y * sightUp) / gl_FragCoord.w;
}
`;

const viewport = new Vector4();
const [right, up, back] = [new Vector3(), new Vector3(), new Vector3()];

/** Is called before each drawing, whatever the camera and the part of the picture. */
export function setSight(uniforms: SightUniforms, renderer: WebGLRenderer, camera: Camera): void {
  const { x, y, z: width, w: height } = renderer.getCurrentViewport(viewport);
  const { elements: lens } = camera.projectionMatrix;
  camera.matrixWorld.extractBasis(right, up, back);
  const { sightCorner, sightRight, sightUp } = uniforms;
  sightRight.value.copy(right).multiplyScalar(2 / (width * lens[0]!));
  sightUp.value.copy(up).multiplyScalar(2 / (height * lens[5]!));
  sightCorner.value
    .copy(back)
    .negate()
    .addScaledVector(right, (lens[8]! - 1 - (2 * x) / width) / lens[0]!)
    .addScaledVector(up, (lens[9]! - 1 - (2 * y) / height) / lens[5]!);
}
