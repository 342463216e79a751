/*
 * Renders a group of things with three.js and copies the picture to a 2D canvas. For each picture
 * shoot builds a new scene and draws it many times, with sun, sky and camera slightly moved, which
 * gives soft shadows and smooth edges. The passes are added up in a float target, and a last
 * full-screen step turns the sum into screen colours. Only the WebGL renderer is kept between
 * calls, so size, target and clearing are set again each time.
 */
import {
  AdditiveBlending,
  BufferAttribute,
  BufferGeometry,
  Color,
  DirectionalLight,
  FloatType,
  type Group,
  HalfFloatType,
  HemisphereLight,
  Mesh,
  MeshLambertMaterial,
  NearestFilter,
  PCFShadowMap,
  PerspectiveCamera,
  PlaneGeometry,
  type PointLight,
  Scene,
  ShaderMaterial,
  Vector3,
  WebGLRenderer,
  WebGLRenderTarget,
} from "three";
import { FullScreenQuad } from "three/addons/postprocessing/Pass.js";
import type { MeshData } from "../../model/mesh-piece.ts";

/** Pictures that are averaged into one, each lit from other points of sun and sky */
const passes = 20;

export interface Shot {
  readonly width: number;
  readonly height: number;
  readonly eye: readonly [number, number, number];
  readonly target: readonly [number, number, number];
  /** Degrees, from top to bottom */
  readonly angle?: number;
  readonly lamps?: readonly PointLight[];
  /** How strong sun and sky are, 1 by day */
  readonly daylight?: number;
  /**
   * Colour of the ground; the background takes the same at 0.6 of its strength.
   */
  readonly table?: string;
}

/**
 * Each vertex has one shade, but a colour needs three numbers, so shades of 0.5 and 1 become 0.5,
 * 0.5, 0.5, 1, 1, 1. Positions, normals and indices are not copied: the geometry shares these
 * arrays with the mesh, so nobody may change them afterwards.
 */
export function geometryOf(mesh: MeshData): BufferGeometry {
  const geometry = new BufferGeometry();
  const colours = new Float32Array(mesh.shades.length * 3);
  for (let i = 0; i < colours.length; i++) colours[i] = mesh.shades[Math.floor(i / 3)]!;
  geometry.setAttribute("position", new BufferAttribute(mesh.positions, 3));
  geometry.setAttribute("normal", new BufferAttribute(mesh.normals, 3));
  geometry.setAttribute("color", new BufferAttribute(colours, 3));
  geometry.setIndex(new BufferAttribute(mesh.indices, 1));
  return geometry;
}

/**
 * Made on first use and then kept, because browsers allow only a limited number of WebGL contexts
 * at a time.
 */
let shared: WebGLRenderer | undefined;

function renderer(): WebGLRenderer {
  if (shared) return shared;
  shared = new WebGLRenderer({ antialias: false, preserveDrawingBuffer: true });
  shared.shadowMap.enabled = true;
  shared.shadowMap.type = PCFShadowMap;
  return shared;
}

/** Evenly spread numbers from 0 to 1 */
function spread(index: number, base: number): number {
  // Mirrors the digits of index + 1 behind the point. In base 2 the results are 0.5, 0.25, 0.75;
  // in base 3 index 3 is 4, written 11, which gives 1/3 + 1/9 = 0.444. Different prime bases keep
  // the numbers of one pass from moving in step.
  let [result, part] = [0, 1];
  for (let rest = index + 1; rest > 0; rest = Math.floor(rest / base)) {
    part /= base;
    result += part * (rest % base);
  }
  return result;
}

/**
 * The shadow camera is a box that reaches equally far to all sides of the target. The caller puts
 * the light 3 times reach away, so a far plane at 6 times leaves as much depth behind the target
 * as before it.
 */
const shadowLight = (scene: Scene, reach: number, size: number): DirectionalLight => {
  const light = new DirectionalLight();
  light.castShadow = true;
  light.shadow.mapSize.set(size, size);
  Object.assign(light.shadow.camera, {
    left: -reach,
    right: reach,
    top: reach,
    bottom: -reach,
    near: 0.1,
    far: reach * 6,
  });
  light.shadow.bias = -0.0006;
  // Grows with the box, since each shadow pixel then covers more ground: a reach of 4 gives 0.01.
  light.shadow.normalBias = reach / 400;
  // The target has to be in the scene too, or three.js would not update its place when it is
  // moved.
  scene.add(light, light.target);
  return light;
};

/**
 * Material for a full-screen pass: the corners go straight to the screen without a camera, depth
 * plays no part, and tone mapping is off because the last step has a curve of its own.
 */
const copy = (fragment: string, uniforms: ShaderMaterial["uniforms"]) =>
  new ShaderMaterial({
    uniforms,
    depthTest: false,
    depthWrite: false,
    toneMapped: false,
    vertexShader: "varying vec2 at; void main() { at = uv; gl_Position = vec4(position.xy, 0.0, 1.0); }",
    fragmentShader: fragment,
  });

/** Draws things on a dark table, in soft warm light from the left and behind the viewer. */
export function shoot(things: Group, shot: Shot, canvas: HTMLCanvasElement): void {
  const { width, height, daylight = 1 } = shot;
  const gl = renderer();
  gl.setSize(width, height, false);
  const scene = new Scene();
  const ground = new Mesh(
    new PlaneGeometry(400, 400),
    new MeshLambertMaterial({ color: shot.table ?? "#4a443f" }),
  );
  // A plane stands upright at first; the quarter turn lays it down facing up. It then sinks by 2
  // millimetres, so that surfaces at height 0 do not flicker against it.
  ground.rotation.x = -Math.PI / 2;
  ground.position.y = -0.002;
  ground.receiveShadow = true;
  scene.add(ground, things, ...(shot.lamps ?? []));
  scene.background = new Color(shot.table ?? "#4a443f").multiplyScalar(0.6);
  scene.add(new HemisphereLight("#9db4c8", "#6b5a4a", 0.3 * daylight));
  const target = new Vector3(...shot.target);
  const camera = new PerspectiveCamera(shot.angle ?? 30, width / height, 0.02, 500);
  camera.position.set(...shot.eye);
  camera.lookAt(target);
  // The height visible at the target, as fov * PI / 360 is half the angle in radians. At a
  // distance of 10 and 30 degrees this is 5.36.
  const reach = camera.position.distanceTo(target) * Math.tan((camera.fov * Math.PI) / 360) * 2;
  const sun = shadowLight(scene, reach, 1024);
  const sky = shadowLight(scene, reach, 512);
  // Float targets keep light brighter than 1 until the final curve, and the small share of each
  // pass is not rounded to 8 bits.
  const one = new WebGLRenderTarget(width, height, { type: HalfFloatType });
  const sum = new WebGLRenderTarget(width, height, {
    type: FloatType,
    depthBuffer: false,
    minFilter: NearestFilter,
    magFilter: NearestFilter,
  });
  // Caps each pass at 20, so a single glaring point cannot outweigh the others. The number of
  // passes is written with a decimal point because GLSL does not divide a vector by an integer.
  const adding = copy(
    "uniform sampler2D one; varying vec2 at; void main() { gl_FragColor = vec4(min(texture2D(one, at).rgb, vec3(20.0)) / " +
      passes.toFixed(1) +
      ", 1.0); }",
    { one: { value: one.texture } },
  );
  adding.transparent = true;
  adding.blending = AdditiveBlending;
  const add = new FullScreenQuad(adding);
  gl.setRenderTarget(sum);
  // The sum has to start from zero, since each pass is added to what is already there.
  gl.setClearColor(0, 0);
  gl.clear();
  for (let i = 0; i < passes; i++) {
    const [a, b, c] = [spread(i, 2), spread(i, 3), spread(i, 5)];
    // Moves the sun by up to 0.045 to each side in x and z, so the averaged shadows get soft
    // edges.
    const toSun = new Vector3(-0.55 + 0.09 * (a - 0.5), 0.75, 0.5 + 0.09 * (b - 0.5)).normalize();
    sun.position.copy(target).addScaledVector(toSun, reach * 3);
    sun.target.position.copy(target);
    sun.color.set("#ffe6c6");
    sun.intensity = 3.1 * daylight;
    // Rises in equal steps from 0.103 to 0.977, so the sky light stays above the ground. Equal
    // steps in height cover equal areas of the dome, and a turn of about 137.5 degrees per pass
    // keeps the directions from lining up.
    const up = 0.08 + 0.92 * ((i + 0.5) / passes);
    const flat = Math.sqrt(1 - up * up);
    sky.position
      .copy(target)
      .addScaledVector(
        new Vector3(flat * Math.cos(i * 2.39996), up, flat * Math.sin(i * 2.39996)),
        reach * 3,
      );
    sky.target.position.copy(target);
    sky.color.set("#a6afb4");
    sky.intensity = 3.4 * daylight;
    // Shifts the picture by up to half a pixel each time, which smooths the edges in place of the
    // antialiasing that is switched off in the renderer.
    camera.setViewOffset(width, height, b - 0.5, c - 0.5, width, height);
    gl.setRenderTarget(one);
    gl.autoClear = true;
    gl.render(scene, camera);
    gl.setRenderTarget(sum);
    // Clearing is off only for the adding, or each pass would wipe out the ones before it.
    gl.autoClear = false;
    add.render(gl);
  }
  // Brightens the sum by 2.2 and bends it with a curve scaled so that 9 becomes white, which a sum
  // of about 4.1 reaches. Then it encodes the result as sRGB and raises the contrast by 6 percent
  // around 0.45.
  const film = new FullScreenQuad(
    copy(
      `uniform sampler2D sum; varying vec2 at;
      vec3 curve(vec3 x) { return (x * (x * 0.22 + 0.03) + 0.002) / (x * (x * 0.22 + 0.30) + 0.06) - 0.0333; }
      void main() {
        vec3 c = curve(texture2D(sum, at).rgb * 2.2) / curve(vec3(9.0));
        c = mix(c * 12.92, 1.055 * pow(max(c, 0.0), vec3(1.0 / 2.4)) - 0.055, step(0.0031308, c));
        gl_FragColor = vec4((c - 0.45) * 1.06 + 0.45, 1.0);
      }`,
      { sum: { value: sum.texture } },
    ),
  );
  gl.setRenderTarget(null);
  gl.autoClear = true;
  film.render(gl);
  canvas.getContext("2d")!.drawImage(gl.domElement, 0, 0);
  // Memory on the graphics card is not freed with the objects, and the renderer lives on, so
  // without this the targets and shadow maps of each picture would pile up.
  for (const part of [one, sum, sun, sky, add, film, ground.geometry]) part.dispose();
}
