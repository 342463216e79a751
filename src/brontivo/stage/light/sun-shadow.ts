import {
  type Box3,
  DepthTexture,
  DoubleSide,
  FrontSide,
  GLSL3,
  LessEqualCompare,
  LinearFilter,
  Matrix4,
  type Mesh,
  OrthographicCamera,
  type Scene,
  ShaderMaterial,
  type Sphere,
  UnsignedIntType,
  type Vector3,
  type WebGLRenderer,
  WebGLRenderTarget,
} from "three";
import { layers } from "../layers.ts";
import { patchesOf } from "../picture/patches.ts";
import { depthFragment, depthVertex } from "../surface/surface-shader.ts";
import type { LightUniforms } from "./light-shader.ts";

export const makeDepthMaterial = (): ShaderMaterial =>
  new ShaderMaterial({
    glslVersion: GLSL3,
    vertexShader: depthVertex,
    fragmentShader: depthFragment,
    colorWrite: false,
    side: DoubleSide,
    polygonOffset: true,
    polygonOffsetFactor: 1.2,
    polygonOffsetUnits: 2,
  });

/** Of what is closed the outside alone throws the same shadow, with half of the triangles. */
export function castByOutside(mesh: Mesh): void {
  mesh.onBeforeRender = (_renderer, _scene, _camera, _geometry, material) => {
    if (!material.colorWrite) material.side = FrontSide;
  };
  mesh.onAfterRender = (_renderer, _scene, _camera, _geometry, material) => {
    if (!material.colorWrite) material.side = DoubleSide;
  };
}

/** Depths that the graphics card compares and softens by itself */
export function shadowTarget(width: number, height: number): WebGLRenderTarget {
  const made = new WebGLRenderTarget(width, height, { generateMipmaps: false });
  const depth = new DepthTexture(width, height, UnsignedIntType);
  depth.compareFunction = LessEqualCompare;
  depth.minFilter = depth.magFilter = LinearFilter;
  made.depthTexture = depth;
  return made;
}

const toPicture = new Matrix4().set(0.5, 0, 0, 0.5, 0, 0.5, 0, 0.5, 0, 0, 0.5, 0.5, 0, 0, 0, 1);

/** What the sun doesn't reach, seen from the sun. The same map serves each part of the sky in turn. */
export class SunShadow {
  private readonly camera = new OrthographicCamera();
  private readonly material = makeDepthMaterial();
  private map: WebGLRenderTarget | null = null;

  constructor() {
    this.camera.layers.set(layers.casts);
  }

  /**
   * Draws all that casts within the sphere; `softness` is the blur of its edge in metres. With `places` the map was
   * drawn from here before, and things have moved only there.
   */
  draw(
    renderer: WebGLRenderer,
    scene: Scene,
    light: LightUniforms,
    { centre, reach, towards, size, softness, places }: SunView,
  ): void {
    const known = this.map?.width === size ? this.map : null;
    if (!known) this.free();
    const map = known ?? shadowTarget(size, size);
    this.map = map;
    const { camera } = this;
    camera.left = camera.bottom = -reach;
    camera.right = camera.top = reach;
    camera.near = 0;
    camera.far = reach * 5;
    camera.position.copy(centre).addScaledVector(towards, reach * 3);
    camera.up.set(0, Math.abs(towards.y) > 0.99 ? 0 : 1, Math.abs(towards.y) > 0.99 ? 1 : 0);
    camera.lookAt(centre);
    camera.updateMatrixWorld(true);
    camera.updateProjectionMatrix();
    light.sunShadowMatrix.value
      .copy(toPicture)
      .multiply(camera.projectionMatrix)
      .multiply(camera.matrixWorldInverse);
    light.sunShadow.value = map.depthTexture;
    light.sunShadowWay.value.set(softness / (2 * reach), (1.6 * reach) / size, 1, 1);

    scene.overrideMaterial = this.material;
    const patches = places && known && patchesOf(places, null, camera, [size, size]);
    for (const { x, y, width, height } of patches || [{ x: 0, y: 0, width: size, height: size }]) {
      map.viewport.set(x, y, width, height);
      map.scissor.set(x, y, width, height);
      map.scissorTest = true;
      camera.setViewOffset(size, size, x, size - y - height, width, height);
      renderer.setRenderTarget(map);
      renderer.clear(false, true, false);
      renderer.render(scene, camera);
    }
    camera.clearViewOffset();
    scene.overrideMaterial = null;
  }

  dispose(): void {
    this.free();
    this.material.dispose();
  }

  private free(): void {
    this.map?.depthTexture?.dispose();
    this.map?.dispose();
    this.map = null;
  }
}

interface SunView {
  readonly centre: Sphere["center"];
  readonly reach: number;
  readonly towards: Vector3;
  /** Side of the map in pixels */
  readonly size: number;
  readonly softness: number;
  readonly places?: readonly Box3[] | undefined;
}
