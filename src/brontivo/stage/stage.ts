import {
  Box3,
  Euler,
  type Object3D,
  PerspectiveCamera,
  Scene,
  Sphere,
  Vector2,
  Vector3,
  WebGLRenderer,
  type WebGLRenderTarget,
} from "three";
import { clamp, radians } from "../../base/maths.ts";
import type { EffectiveQuality, QualityName } from "../model/quality.ts";
import type {
  SceneDocument,
  SceneLight,
  SceneObject,
  SceneTransform,
  Vector,
} from "../model/records/index.ts";
import { type Air, makeAir, type OwnSun } from "./air/air.ts";
import { setAir } from "./air/air-shader.ts";
import { SkyDome } from "./air/sky-dome.ts";
import { layers } from "./layers.ts";
import { type LampLight, lampOf, setLamps, sunOf } from "./light/lamps.ts";
import { SunShadow } from "./light/sun-shadow.ts";
import { Film, type Grade } from "./picture/film.ts";
import { gradeOf } from "./picture/grades.ts";
import { captureTier, qualityForStep, qualityTiers } from "./quality/tiers.ts";
import { FlatGround } from "./scenery/ground.ts";
import { Materials } from "./surface/materials.ts";
import { buildThing, keyOf } from "./things/builder.ts";
import { Shapes } from "./things/shapes.ts";
import type { Thing, Workshop } from "./things/thing.ts";

export interface StageOptions {
  readonly canvas: HTMLCanvasElement | OffscreenCanvas;
  readonly tier: QualityName;
  /** Where an imported picture of that file name is read from */
  assetURL(fileName: string): string;
  /** Something came late, such as a picture: the stage wants to be drawn again. */
  changed(): void;
}

interface Standing {
  object: SceneObject;
  key: string;
  thing: Thing;
}

/** Frames of a fully refined picture */
export const fullRefinement = 32;

/**
 * The scene as a picture. It needs no page: a second one in a worker makes captures and films. It is told what to
 * show and draws when asked; `SceneViewport` says when.
 */
export class Stage {
  readonly camera = new PerspectiveCamera(50, 1, 0.05, 2000);
  readonly renderer: WebGLRenderer;
  readonly scene = new Scene();
  readonly standing = new Map<string, Standing>();
  quality: EffectiveQuality;
  shown: SceneDocument | null = null;

  private readonly options: StageOptions;
  private readonly materials: Materials;
  private readonly film: Film;
  private readonly sky: SkyDome;
  private readonly ground: FlatGround;
  private readonly sunShadow = new SunShadow();
  private readonly shapes = new Shapes();
  private air: Air | null = null;
  private grade: Grade = gradeOf("none", 0.2);
  private lamps: LampLight[] = [];
  /** All that can cast the sun's shadows */
  private readonly reach = new Sphere(new Vector3(), 8);
  private shadowsStale = true;

  constructor(options: StageOptions) {
    this.options = options;
    const { canvas, tier } = options;
    this.renderer = new WebGLRenderer({
      canvas,
      antialias: false,
      alpha: false,
      stencil: false,
      depth: false,
      powerPreference: tier === "low" ? "default" : "high-performance",
    });
    this.renderer.autoClear = false;
    this.quality = qualityForStep(qualityTiers[tier], 0, 1);
    this.materials = new Materials(this.renderer);
    this.film = new Film(this.renderer, tier !== "low");
    this.sky = new SkyDome(this.materials.air);
    this.ground = new FlatGround(this.materials);
    this.sky.moving.layers.set(layers.moving);
    this.scene.matrixWorldAutoUpdate = false;
    this.scene.add(this.sky.still, this.sky.moving, this.ground.mesh);
  }

  /** In drawn pixels */
  resize(width: number, height: number): void {
    const size = this.renderer.getSize(new Vector2());
    if (size.x !== width || size.y !== height) this.renderer.setSize(width, height, false);
    this.film.resize(width, height);
    this.camera.aspect = width / height;
  }

  /** Shows a scene as it is at one moment. Records that are the same as before cost nothing. */
  show(scene: SceneDocument): void {
    const before = this.shown;
    if (before === scene) return;
    this.shown = scene;
    if (before?.objects !== scene.objects || before.models !== scene.models) this.showObjects(scene);
    if (before?.lights !== scene.lights || before.environment !== scene.environment) this.showLight(scene);
    this.scene.updateMatrixWorld();
  }

  /** Builds all anew, in another quality. */
  setQuality(quality: EffectiveQuality): void {
    this.quality = quality;
  }

  /** One frame at once, of everything. `share` is the part of the pixels' sides that is drawn. */
  drawQuick(time: number, share = 1): void {
    const { light } = this.materials;
    this.setView();
    if (this.shadowsStale) this.drawSunShadow(this.air?.sunDirection, 4);
    this.shadowsStale = false;
    this.light(1, "all");
    light.sunShadowWay.value.z = this.quality.softShadows ? 5 : 1;
    this.film.shootQuick((target) => this.drawStill(target), share);
    this.drawMoving(time);
  }

  /**
   * Adds frames to the mean, with sun, sky, lens and pixel grid moved a little. False when all are there. Two at a
   * time: one is lit by the sun, the next by a part of the sky, with one shadow map for both.
   */
  refine(): boolean {
    const { film } = this;
    if (film.samples >= fullRefinement) return false;
    for (let k = 0; k < 2; k++) this.drawSample(film.samples);
    this.setView();
    this.shadowsStale = true;
    return film.samples < fullRefinement;
  }

  /** Puts the kept picture onto the canvas, refined as far as it is, with all that moves over it. */
  drawMoving(time: number): void {
    const { film, renderer, scene, camera } = this;
    film.compose(Math.min(1, film.samples / 8), 1, 0);
    this.sky.tick(time);
    camera.layers.set(layers.moving);
    renderer.setRenderTarget(film.frame);
    renderer.render(scene, camera);
    film.print(this.grade, null);
  }

  get isRefined(): boolean {
    return this.film.samples >= fullRefinement;
  }

  /** What these objects take up; without ids, all but landscapes. An empty box becomes a person's place on request. */
  boundsOf(ids?: readonly string[], never = true): Box3 {
    const box = new Box3();
    for (const [id, { thing, object }] of this.standing) {
      if (ids ? ids.includes(id) : thing.root.visible && !object.terrain && !object.water)
        box.expandByObject(thing.root);
    }
    return box.isEmpty() && never ? box.set(new Vector3(-2, 0, -2), new Vector3(2, 2, 2)) : box;
  }

  /** A point in the space of a joint, or of the object itself, where it is in the scene */
  pointOn(id: string, joint: string | null, offset: Vector): Vector3 | null {
    const thing = this.standing.get(id)?.thing;
    const node = joint === null ? thing?.root : thing?.joints?.get(joint);
    return node ? node.localToWorld(new Vector3(offset.x, offset.y, offset.z)) : null;
  }

  /** Something moves by itself, so that the picture never rests. */
  get moves(): boolean {
    return this.sky.moves;
  }

  dispose(): void {
    for (const { thing } of this.standing.values()) thing.dispose();
    this.standing.clear();
    this.sky.dispose();
    this.ground.dispose();
    this.sunShadow.dispose();
    this.film.dispose();
    this.materials.dispose();
    this.renderer.dispose();
    this.renderer.forceContextLoss();
  }

  private get workshop(): Workshop {
    const { materials, shapes, quality, options } = this;
    return { materials, shapes, quality, assetURL: options.assetURL, changed: options.changed };
  }

  private showObjects(scene: SceneDocument): void {
    const gone = new Set(this.standing.keys());
    for (const object of scene.objects) {
      gone.delete(object.id);
      const standing = this.standing.get(object.id);
      if (standing?.object === object) continue;
      const key = keyOf(object, scene);
      if (standing && standing.key === key) {
        standing.object = object;
        place(standing.thing.root, object.transform, object.hidden);
        standing.thing.pose?.(object);
        continue;
      }
      if (standing) this.remove(standing);
      const thing = buildThing(object, scene, this.workshop);
      this.standing.set(object.id, { object, key, thing });
      place(thing.root, object.transform, object.hidden);
      thing.pose?.(object);
      this.scene.add(thing.root);
    }
    for (const id of gone) {
      this.remove(this.standing.get(id)!);
      this.standing.delete(id);
    }
    this.shadowsStale = true;
  }

  private remove({ thing }: Standing): void {
    this.scene.remove(thing.root);
    thing.dispose();
  }

  private showLight(scene: SceneDocument): void {
    const shining = scene.lights.filter((each) => !each.hidden);
    const suns = shining.filter((each) => each.kind === "sun");
    const own: OwnSun | null = suns[0] ? sunOf(suns[0], this.aimOf(suns[0], scene)) : null;
    this.lamps = shining
      .filter((each) => each.kind !== "sun")
      .map((each) => lampOf(each, this.aimOf(each, scene)));
    const air = makeAir(scene.environment, own);
    this.air = air;
    this.grade = gradeOf(scene.environment.grade, scene.environment.vignette);
    setAir(this.materials.air, air);
    this.sky.apply(air);
    this.ground.apply(scene.environment);
    this.shadowsStale = true;
  }

  /** Lights look along −z, as cameras do, or at what they are told to. */
  private aimOf(light: SceneLight, scene: SceneDocument): Vector3 {
    const target = scene.objects.find((object) => object.id === light.targetID);
    const { position, rotation } = light.transform;
    if (target) {
      const { x, y, z } = target.transform.position;
      return new Vector3(x - position.x, y + 1 - position.y, z - position.z).normalize();
    }
    return new Vector3(0, 0, -1).applyEuler(new Euler(radians(rotation.x), radians(rotation.y), 0, "YXZ"));
  }

  private setView(): void {
    const { camera } = this;
    camera.updateProjectionMatrix();
    camera.updateMatrixWorld(true);
    setLamps(this.materials.light, this.lamps, camera.position);
  }

  private drawStill(target: WebGLRenderTarget): void {
    const { renderer, scene, camera } = this;
    camera.layers.set(layers.still);
    renderer.setRenderTarget(target);
    renderer.setClearColor(0, 1);
    renderer.clear(true, true, false);
    renderer.render(scene, camera);
  }

  /** Who shines: all of it at once, or sun and sky in turns, each twice as bright */
  private light(power: number, who: "all" | "sun" | "sky"): void {
    const { light } = this.materials;
    const { air } = this;
    if (!air) return;
    const contact = who === "all" ? 0 : air.contact;
    light.sunTo.value.copy(air.sunDirection);
    light.sunLight.value.copy(air.sunLight).multiplyScalar(who === "sky" ? 0 : power);
    light.skyLight.value.copy(air.skyLight).multiplyScalar(1 - contact);
    light.groundLight.value.copy(air.groundLight);
    if (!air.sunShadows) light.sunShadowWay.value.w = 0;
  }

  private drawSample(index: number): void {
    const { air, camera, film, materials } = this;
    if (!air) return;
    const [a, b, c, d] = [2, 3, 5, 7].map((base) => spread(index, base)) as [number, number, number, number];
    const towards = new Vector3();
    const playsSky = air.contact > 0 && index % 2 === 1;
    if (playsSky) {
      const turn = index * 1.94161;
      const height = spread(index >> 1, 2) * 0.96 + 0.04;
      const out = Math.sqrt(1 - height * height);
      towards.set(out * Math.cos(turn), height, out * Math.sin(turn));
      this.drawSunShadow(towards, 1);
      this.light(0, "sky");
      materials.light.sunTo.value.copy(towards);
      materials.light.sunLight.value.copy(air.skyLight).multiplyScalar(4 * air.contact);
      materials.light.sunShadowWay.value.w = 1;
    } else {
      const across = new Vector3(-air.sunDirection.z, 0, air.sunDirection.x).normalize();
      const up = new Vector3().crossVectors(air.sunDirection, across);
      const wide = Math.sqrt(a) * 0.035;
      towards
        .copy(air.sunDirection)
        .addScaledVector(across, wide * Math.cos(b * 6.283))
        .addScaledVector(up, wide * Math.sin(b * 6.283))
        .normalize();
      this.drawSunShadow(towards, 1);
      this.light(air.contact > 0 ? 2 : 1, air.contact > 0 ? "sun" : "all");
    }
    this.setView();
    const at = camera.position.clone();
    this.moveLens(a, b, c, d);
    film.addSample((target) => this.drawStill(target));
    camera.position.copy(at);
  }

  /** Moves the eye within the lens, and the pixels within their grid. */
  private moveLens(a: number, b: number, c: number, d: number): void {
    const { camera, film } = this;
    const environment = this.shown?.environment;
    const { elements } = camera.projectionMatrix;
    if (environment?.depthOfField) {
      const focus = environment.focusDistance;
      const radius = Math.sqrt(c) * 0.015 * environment.focusBlur * focus;
      const [x, y] = [radius * Math.cos(d * 6.283), radius * Math.sin(d * 6.283)];
      const right = new Vector3().setFromMatrixColumn(camera.matrixWorld, 0);
      const up = new Vector3().setFromMatrixColumn(camera.matrixWorld, 1);
      camera.position.addScaledVector(right, x).addScaledVector(up, y);
      camera.updateMatrixWorld(true);
      elements[8]! -= (elements[0]! * x) / focus;
      elements[9]! -= (elements[5]! * y) / focus;
    }
    elements[8]! += (a * 2 - 1) / film.width;
    elements[9]! += (b * 2 - 1) / film.height;
    camera.projectionMatrixInverse.copy(camera.projectionMatrix).invert();
  }

  private drawSunShadow(towards: Vector3 | undefined, taps: number): void {
    if (!towards) return;
    this.fitReach();
    const size = clamp(captureTier(this.quality.tier).shadows, 1024, 4096);
    const { renderer, scene, materials, reach } = this;
    const wish = { centre: reach.center, reach: reach.radius, towards, size, softness: 0.05, taps };
    this.sunShadow.draw(renderer, scene, materials.light, wish);
  }

  private fitReach(): void {
    const box = this.boundsOf(undefined, false);
    if (box.isEmpty()) this.reach.set(new Vector3(), 8);
    else box.getBoundingSphere(this.reach);
    this.reach.radius = clamp(this.reach.radius, 4, 60);
  }
}

function place(root: Object3D, { position, rotation, scale }: SceneTransform, hidden: boolean): void {
  root.position.copy(position);
  root.rotation.set(radians(rotation.x), radians(rotation.y), radians(rotation.z), "YXZ");
  root.scale.copy(scale);
  root.visible = !hidden;
}

/** Numbers from 0 to 1 that fill the range evenly, however many are taken */
function spread(index: number, base: number): number {
  let part = 1;
  let result = 0;
  for (let rest = index + 1; rest > 0; rest = Math.floor(rest / base)) {
    part /= base;
    result += part * (rest % base);
  }
  return result;
}
