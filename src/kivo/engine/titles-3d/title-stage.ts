import {
  ACESFilmicToneMapping,
  AmbientLight,
  type BufferGeometry,
  DirectionalLight,
  Group,
  type Material,
  Mesh,
  PerspectiveCamera,
  PMREMGenerator,
  Scene,
  Vector3,
  WebGLRenderer,
  type WebGLRenderTarget,
} from "three";
import { clamp, radians } from "../../../base/maths.ts";
import type { Title3DSpec } from "../../model/records/contents.ts";
import type { Size } from "../geometry/layer-geometry.ts";
import { buildTitle } from "./title-geometry.ts";
import { titleMaterial } from "./title-material.ts";
import type { TitleOutlines } from "./title-outlines.ts";
import { titleRoom } from "./title-room.ts";

const fieldOfView = 32;
const mostGeometries = 25;
const mostMaterials = 12;

/** One stage with one canvas for all titles: its picture has to be taken before the next is drawn. */
export class TitleStage {
  readonly canvas = new OffscreenCanvas(16, 16);
  private readonly renderer: WebGLRenderer;
  /** What the letters mirror */
  private readonly room: WebGLRenderTarget;
  private readonly scene = new Scene();
  private readonly camera = new PerspectiveCamera(fieldOfView, 1, 0.1, 100);
  private readonly group = new Group();
  private readonly key = new DirectionalLight(0xffffff, 2.2);
  private readonly mesh = new Mesh();
  /** The oldest first */
  private readonly geometries = new Map<string, BufferGeometry | null>();
  private readonly materials = new Map<string, Material>();

  constructor() {
    this.renderer = new WebGLRenderer({
      canvas: this.canvas,
      alpha: true,
      antialias: true,
      preserveDrawingBuffer: true,
      powerPreference: "high-performance",
    });
    this.renderer.setClearColor(0x000000, 0);
    this.renderer.toneMapping = ACESFilmicToneMapping;
    this.renderer.toneMappingExposure = 1.05;
    const generator = new PMREMGenerator(this.renderer);
    const room = titleRoom();
    this.room = generator.fromScene(room.scene, 0.01);
    room.dispose();
    generator.dispose();
    const fill = new DirectionalLight(0xb9a2ff, 1.4);
    fill.position.set(-4, 2, -3);
    this.group.add(this.mesh);
    this.scene.add(this.group, this.key, fill, new AmbientLight(0xffffff, 0.25));
  }

  /** The graphics card was taken away: another stage has to take over. */
  get lost(): boolean {
    return this.renderer.getContext().isContextLost();
  }

  /**
   * `seconds` count from the start of the clip, `width` and `height` are pixels. Tells how large the title is from the
   * front, as parts of the height; null without any letter.
   */
  draw(
    spec: Title3DSpec,
    outlines: TitleOutlines,
    seconds: number,
    width: number,
    height: number,
  ): Size | null {
    const geometry = this.geometryOf(spec, outlines);
    if (!geometry) return null;
    const { canvas, renderer, camera, group, key, mesh } = this;
    if (canvas.width !== width || canvas.height !== height) renderer.setSize(width, height, false);
    mesh.geometry = geometry;
    mesh.material = this.materialOf(spec);

    const { x, y, z } = geometry.boundingBox!.getSize(new Vector3());
    camera.aspect = width / height;
    const high = Math.max(x / 0.78 / camera.aspect, y / 0.6);
    const slope = 2 * Math.tan(radians(fieldOfView / 2));
    camera.position.z = high / slope + z;
    // A long title is seen from far away.
    camera.far = 2 * camera.position.z + x;
    camera.updateProjectionMatrix();

    const sway = 0.06 * Math.sin(0.8 * seconds);
    group.rotation.set(radians(-spec.tilt / 2), radians(spec.spin) * seconds + sway, 0);
    const around = spec.light * 2 * Math.PI;
    key.position.set(5 * Math.cos(around), 3, 2 * Math.sin(around) + 4);
    renderer.render(this.scene, camera);
    const seen = slope * (camera.position.z - z / 2);
    return { w: x / seen, h: y / seen };
  }

  dispose(): void {
    for (const geometry of this.geometries.values()) geometry?.dispose();
    for (const material of this.materials.values()) material.dispose();
    this.room.dispose();
    this.renderer.dispose();
    this.renderer.forceContextLoss();
  }

  private geometryOf(spec: Title3DSpec, outlines: TitleOutlines): BufferGeometry | null {
    const { font, text, depth, bevel } = spec;
    const key = [font, text, depth, bevel].join("|");
    return keep(this.geometries, key, mostGeometries, () => buildTitle(outlines, spec));
  }

  /** Kept, since a program is compiled for each */
  private materialOf(spec: Title3DSpec): Material {
    const key = `${spec.material}|${spec.color}`;
    return keep(this.materials, key, mostMaterials, () => titleMaterial(spec, this.room.texture));
  }
}

/** Makes what isn't there yet, and frees the oldest when there is too much. */
function keep<Value extends { dispose(): void } | null>(
  kept: Map<string, Value>,
  key: string,
  most: number,
  make: () => Value,
): Value {
  const known = kept.get(key);
  if (known !== undefined) return known;
  if (kept.size >= most) {
    const [oldest, unused] = kept.entries().next().value!;
    unused?.dispose();
    kept.delete(oldest);
  }
  const made = make();
  kept.set(key, made);
  return made;
}

/** Pixels of a side: no finer than the film, and no more than a card draws in time */
export const stagePixels = (length: number, scale: number): number =>
  clamp(Math.round(length * Math.min(1, scale)), 16, 3840);
