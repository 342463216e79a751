import {
  type Box3,
  LinearSRGBColorSpace,
  PerspectiveCamera,
  Scene,
  Vector2,
  Vector3,
  WebGLRenderer,
  WebGLRenderTarget,
} from "three";
import { drawsOnGraphicsCard } from "../../base/graphics-card.ts";
import { evaluateSceneAnimation } from "../model/animation/evaluate.ts";
import type { GroundHeight } from "../model/animation/movement.ts";
import type { EffectiveQuality, QualityName } from "../model/quality.ts";
import type { SceneDocument, Vector } from "../model/records/index.ts";
import { SkyDome } from "./air/sky-dome.ts";
import { flicker } from "./effects/effect.ts";
import { Effects } from "./effects/effects.ts";
import { layers } from "./layers.ts";
import { Lighting } from "./light/lighting.ts";
import { SoftShadows } from "./light/soft-shadows.ts";
import { placesOf } from "./picking/places.ts";
import { Film, type Grade } from "./picture/film.ts";
import { gradeOf } from "./picture/grades.ts";
import { Mirror } from "./picture/mirror.ts";
import { type Patch, patchesOf } from "./picture/patches.ts";
import { readPixels } from "./picture/read-pixels.ts";
import { setSight } from "./picture/sight.ts";
import { drawBySize, handOverEarly } from "./picture/software-drawing.ts";
import { spread } from "./picture/spread.ts";
import { atOnce, type Steps } from "./picture/steps.ts";
import { captureTier, qualityForStep, qualityTiers } from "./quality/tiers.ts";
import { PaintedBackdrop } from "./scenery/backdrop.ts";
import { createGrid } from "./scenery/grid.ts";
import { FlatGround } from "./scenery/ground.ts";
import { Lawn } from "./scenery/lawn.ts";
import { FallingWeather } from "./scenery/weather.ts";
import { Materials } from "./surface/materials.ts";
import { Cast } from "./things/cast.ts";
import { Shapes } from "./things/shapes.ts";
import type { Workshop } from "./things/thing.ts";

export interface StageOptions {
  readonly canvas: HTMLCanvasElement | OffscreenCanvas;
  readonly tier: QualityName;
  /** Where an imported picture of that file name is read from */
  assetURL(fileName: string): string;
  /** Nobody adds to the scene while it is drawn, so that time may be saved with what it hasn't got. */
  readonly finished?: boolean;
  /** Something came late, such as a picture: the stage wants to be drawn again. */
  changed(): void;
}

/** Frames of a fully refined picture */
const fullRefinement = 32;
/** With so many a picture is as bright as it will be; with the first ones it fades in. */
const enoughToWeigh = 16;
const fadeIn = 8;

/**
 * The scene as a picture. It needs no page: a second one in a worker makes captures and films. It is told what to
 * show and draws when asked; `SceneViewport` says when.
 */
export class Stage {
  readonly camera = new PerspectiveCamera(50, 1, 0.05, 2000);
  readonly renderer: WebGLRenderer;
  readonly cast: Cast;
  quality: EffectiveQuality;
  shown: SceneDocument | null = null;

  readonly hasCard: boolean;
  /** What isn't there is left out of the materials, too: each first lamp has them compiled anew. */
  private readonly spares: boolean;
  private readonly scene = new Scene();
  private readonly options: StageOptions;
  private readonly materials: Materials;
  private readonly film: Film;
  private readonly sky: SkyDome;
  private readonly ground: FlatGround;
  /** Metres on the ground, for whoever builds the scene */
  readonly grid: ReturnType<typeof createGrid>;
  private readonly weather: FallingWeather;
  private readonly backdrop: PaintedBackdrop;
  private readonly lawn = new Lawn();
  private readonly effects: Effects;
  private readonly lighting: Lighting;
  private readonly softShadows: SoftShadows;
  private readonly mirror = new Mirror();
  private readonly shapes = new Shapes();
  private grade: Grade = gradeOf("none", 0.2);
  private weighing = Promise.resolve();
  private drawing: WebGLSync | null = null;
  /** How many pictures are on their way from the graphics card */
  private reading = 0;
  /** The view that the kept picture shows; null when it has to be drawn anew */
  private kept: string | null = null;
  /** The lamps that it was lit by */
  private keptLamps = "";
  /** Where things have moved since then */
  private stirred: Box3[] = [];
  /** Pictures and land that are still being read or made */
  private readonly late = new Set<Promise<unknown>>();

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
    // The film tones its pictures itself. Else each pass would be compiled once for the canvas and once for pictures.
    this.renderer.outputColorSpace = LinearSRGBColorSpace;
    // A processor that draws goes through every point of a pattern seen at a flat angle: near the ground, for minutes.
    this.hasCard = drawsOnGraphicsCard(this.renderer.getContext());
    if (!this.hasCard) {
      this.renderer.capabilities.getMaxAnisotropy = () => 1;
      handOverEarly(this.renderer.getContext());
      drawBySize(this.renderer);
    }
    this.spares = !this.hasCard && !!options.finished;
    this.quality = qualityForStep(qualityTiers[tier], 0, 1);
    this.materials = new Materials(this.renderer, tier === "low" ? 1 : 4);
    this.film = new Film(this.renderer);
    this.lighting = new Lighting(this.materials);
    this.sky = new SkyDome(this.materials.air, this.spares);
    this.ground = new FlatGround(this.materials);
    this.grid = createGrid(this.materials.light.skyLight);
    this.weather = new FallingWeather(this.materials, this.scene);
    this.backdrop = new PaintedBackdrop(this.materials, this.scene);
    this.effects = new Effects(this.scene, this.materials);
    this.softShadows = new SoftShadows(this.materials, this.scene);
    this.cast = new Cast(this.scene);
    this.sky.moving.layers.set(layers.moving);
    this.setQuality(this.quality);
    this.scene.matrixWorldAutoUpdate = false;
    this.scene.onBeforeRender = (renderer, _scene, camera) =>
      setSight(this.materials.sight, renderer, camera);
    this.scene.add(this.sky.still, this.sky.moving, this.ground.mesh, this.grid, this.lawn.root);
  }

  /** In drawn pixels */
  resize(width: number, height: number): void {
    const size = this.renderer.getSize(new Vector2());
    if (size.x !== width || size.y !== height) this.renderer.setSize(width, height, false);
    this.film.resize(width, height);
    this.kept = null;
    this.camera.aspect = width / height;
  }

  /** Shows a scene as it is at one moment. Records that are the same as before cost nothing. */
  show(next: SceneDocument, anew = false): void {
    const before = this.shown;
    if (before === next && !anew) return;
    this.shown = next;
    const { environment } = next;
    const stands =
      anew ||
      next.objects !== before?.objects ||
      next.models !== before.models ||
      next.materials !== before.materials;
    if (stands) {
      const places = this.cast.show(next, before, this.workshop, { anew, lift: this.quality.tier === "low" });
      this.scene.updateMatrixWorld();
      if (!places || places.length) {
        const shadowsStay = this.lighting.castersMoved(this.cast.shadowReach());
        if (places && shadowsStay) this.stirred.push(...places);
        else this.kept = null;
        this.ground.leaveOut(this.cast.landscapes());
      }
    }
    if (anew || next.effects !== before?.effects || next.sigils !== before.sigils) {
      this.effects.show(next, before, this.quality.particles, anew);
      // Their light lies in the kept picture.
      this.kept = null;
    }
    if (
      anew ||
      next.lights !== before?.lights ||
      environment !== before.environment ||
      this.lighting.followsObjects(next)
    ) {
      this.sky.apply(this.lighting.show(next));
      this.kept = null;
    }
    if (anew || environment !== before?.environment) {
      this.grade = gradeOf(environment.grade, environment.vignette);
      this.ground.apply(environment);
      this.lawn.show(environment.grass, this.workshop, anew);
      this.backdrop.apply(environment);
      this.weather.apply(environment, this.quality.particles);
    }
    this.scene.updateMatrixWorld();
    this.effects.place(this.cast);
  }

  setQuality(quality: EffectiveQuality): void {
    const before = this.quality;
    this.quality = quality;
    // On the quickest tier the picture that rests is smooth enough.
    this.film.smoothEdges(quality.tier === "low" ? "none" : quality.antialias);
    const rebuilt = (
      ["segmentScale", "characterSegments", "terrainResolution", "grassBudget", "particles"] as const
    ).some((field) => before[field] !== quality[field]);
    if (rebuilt && this.shown) this.show(this.shown, true);
  }

  /**
   * One frame at once. What stands still is only drawn when the view or the scene has changed; `share` is the part of
   * the pixels' sides that is drawn of it.
   */
  drawQuick(time: number, share = 1): void {
    this.keepView(share);
    this.drawMoving(time);
  }

  /** The first half of a quick frame: the kept picture is as the view and the scene are now. */
  keepView(share = 1): void {
    atOnce(this.keepViewInSteps(share));
  }

  *keepViewInSteps(share = 1): Steps {
    this.setView();
    const { matrixWorld, projectionMatrix } = this.camera;
    const view = [...matrixWorld.elements, ...projectionMatrix.elements, share].join(" ");
    if (view !== this.kept) yield* this.keep(share);
    // Whoever is on the move may carry a light.
    else if (this.stirred.length || this.lighting.lampsNow !== this.keptLamps)
      yield* this.keep(share, this.patches());
    this.kept = view;
    this.stirred = [];
  }

  /** The parts of the kept picture that no longer hold; null for all of it */
  private patches(): Patch[] | null {
    const { film, lighting, cast, camera, quality } = this;
    if (!film.takesPatches || film.samples || lighting.lampsNow !== this.keptLamps) return null;
    if (lighting.lampsCast && quality.shadowLights) return null;
    const away = lighting.sunAway;
    return patchesOf(this.stirred, away && { away, lowest: cast.lowest() }, camera, film.used);
  }

  private *keep(share: number, patches: readonly Patch[] | null = null): Steps {
    const { quality, film, materials, camera, cast, lighting } = this;
    const pixelsPerRadian = (film.height * share * camera.projectionMatrix.elements[5]!) / 2;
    const reshaped = cast.chooseDetail({ eye: camera.position, pixelsPerRadian });
    // While fewer pixels do, so do the shadows that were there.
    if (reshaped.length && share === 1) lighting.castersMoved();
    this.lightAtOnce(this.kept === null ? undefined : [...this.stirred, ...reshaped]);
    yield;
    materials.mirror.mirrorWay.value.y = 0;
    film.setContact(quality.ao ? 0.6 * (this.lighting.air?.contact ?? 0) : 0, camera);
    this.keptLamps = lighting.lampsNow;
    film.shootQuick(
      (target) => {
        if (!patches) this.drawStill(target);
        for (const patch of patches ?? []) this.drawPatch(target, patch);
      },
      share,
      lighting.isSteady,
    );
    materials.behind.stillWay.value.set(1 / film.width, 1 / film.height, camera.near, camera.far);
  }

  private lightAtOnce(places?: readonly Box3[]): void {
    const { renderer, scene, quality, materials, hasCard } = this;
    materials.spare("CASTS_PLAINLY", !hasCard && !quality.softShadows && !quality.shadowLights);
    this.lighting.all(renderer, scene, {
      size: captureTier(quality.tier).shadows,
      soft: quality.softShadows,
      lampShadows: quality.shadowLights,
      casts: true,
      places,
    });
  }

  /** What was on the move stands still again, with its shadow. True when that changes the picture. */
  settle(): boolean {
    if (!this.cast.isMoving) return false;
    this.cast.settle();
    this.kept = null;
    this.lighting.castersMoved(this.cast.shadowReach());
    return true;
  }

  /** Adds frames to the mean, with sun, sky, lens and pixel grid moved a little. False when all are there. */
  refine(): boolean {
    return atOnce(this.refineInSteps());
  }

  *refineInSteps(): Steps<boolean> {
    const { film, renderer, scene, camera } = this;
    if (film.samples >= fullRefinement) return false;
    if (film.samples === 0) {
      this.cast.chooseDetail(null);
      this.lighting.fit(this.cast.shadowReach());
      this.drawMirror();
      yield;
    }
    const { shadows, shadowLights } = captureTier(this.quality.tier);
    this.materials.spare("CASTS_PLAINLY", false);
    // Two at a time: sun and sky take turns.
    for (let k = 0; k < 2; k++) {
      this.setView();
      this.lighting.sample(renderer, scene, film.samples, {
        size: shadows,
        lampShadows: Math.max(2, shadowLights),
      });
      yield;
      const at = camera.position.clone();
      this.moveLens(film.samples);
      film.drawSample((target) => this.drawStill(target));
      camera.position.copy(at);
      yield;
      film.addSample(Boolean(this.shown?.environment.depthOfField));
    }
    this.setView();
    if (film.samples === enoughToWeigh) {
      this.lightAtOnce();
      // The card may be lost meanwhile.
      this.weighing = this.read(film.weighQuick((target) => this.drawStill(target))).catch(() => undefined);
    }
    return film.samples < fullRefinement;
  }

  /**
   * The last refinement is still being drawn, or pixels are being read. Whoever draws more meanwhile keeps the whole
   * page waiting, since all of it is drawn on the same card.
   */
  get isBusy(): boolean {
    if (this.reading) return true;
    const gl = this.renderer.getContext() as WebGL2RenderingContext;
    if (!this.drawing || gl.getSyncParameter(this.drawing, gl.SYNC_STATUS) === gl.UNSIGNALED)
      return !!this.drawing;
    gl.deleteSync(this.drawing);
    this.drawing = null;
    return false;
  }

  private async read<Result>(pixels: Promise<Result>): Promise<Result> {
    this.reading++;
    try {
      return await pixels;
    } finally {
      this.reading--;
    }
  }

  /** From now on `isBusy` tells when all that was asked for is drawn. */
  watch(): void {
    const gl = this.renderer.getContext() as WebGL2RenderingContext;
    if (this.drawing) gl.deleteSync(this.drawing);
    this.drawing = gl.fenceSync(gl.SYNC_GPU_COMMANDS_COMPLETE, 0);
    gl.flush();
  }

  /** Makes quick frames as bright as refined ones, for whoever only draws such. */
  async balance(time: number): Promise<void> {
    this.drawQuick(time);
    while (this.film.samples < enoughToWeigh) this.refine();
    await this.weighing;
    this.kept = null;
  }

  /** Puts the kept picture onto the canvas, refined as far as it is, with all that moves over it. */
  drawMoving(time: number, onto: WebGLRenderTarget | null = null, isUpsideDown = false): void {
    atOnce(this.drawMovingInSteps(time, onto, isUpsideDown));
  }

  *drawMovingInSteps(time: number, onto: WebGLRenderTarget | null = null, isUpsideDown = false): Steps {
    const { film, renderer, scene, camera, materials } = this;
    const refined = Math.min(1, film.samples / fadeIn);
    const [fire, flash] = [flicker(time), this.effects.flash(time)];
    const moves = this.moves || this.cast.isMoving || this.grid.visible;
    yield;
    if (!moves && film.isBare) {
      yield* film.print(this.grade, onto, film.quick, isUpsideDown);
      return;
    }
    film.compose(refined, fire, flash);
    if (moves) {
      materials.light.lampsNow.value.set(fire, flash);
      if (materials.mirror.mirrorPicture.value) materials.mirror.mirrorWay.value.y = refined;
      materials.behind.stillDepth.value = film.quick.depthTexture;
      this.lighting.forMoving(film.balance);
      if (this.lighting.air) this.softShadows.show(this.cast.movingBounds(), this.lighting.air);
      this.sky.tick(time);
      this.weather.tick(time);
      this.effects.tick(time);
      for (const { thing } of this.cast.values()) thing.tick?.(time);
      camera.layers.set(layers.moving);
      renderer.setRenderTarget(film.frame);
      renderer.render(scene, camera);
      materials.light.lampsNow.value.set(0, 0);
    }
    yield;
    yield* film.print(this.grade, onto, film.frame, isUpsideDown);
  }

  /**
   * The kept picture with what moves, made small enough to just cover a size. The canvas stays as it is, and nobody
   * waits while the pixels come from the graphics card.
   */
  async photograph(time: number, width: number, height: number): Promise<ImageBitmap> {
    const { film, renderer } = this;
    const share = Math.min(1, Math.max(width / film.width, height / film.height));
    const [wide, high] = [Math.ceil(film.width * share), Math.ceil(film.height * share)];
    const target = new WebGLRenderTarget(wide, high, { depthBuffer: false });
    const pixels = new Uint8Array(wide * high * 4);
    try {
      this.drawMoving(time, target);
      await this.read(readPixels(renderer, target, pixels));
    } finally {
      target.dispose();
    }
    const picture = new ImageData(new Uint8ClampedArray(pixels.buffer), wide, high);
    return createImageBitmap(picture, { imageOrientation: "flipY" });
  }

  get isRefined(): boolean {
    return this.film.samples >= fullRefinement;
  }

  /** Soft shadows have lost their grain, and quick frames know how bright to be. */
  get isFair(): boolean {
    return this.film.samples > enoughToWeigh;
  }

  /** Something moves by itself, so that the picture never rests. */
  get moves(): boolean {
    if (this.sky.moves || this.weather.falls || this.effects.any) return true;
    for (const { thing } of this.cast.values()) if (thing.tick) return true;
    return false;
  }

  /** A scene at one moment, with those who walk on the land, as far as it has been made */
  evaluate(scene: SceneDocument, time: number): SceneDocument {
    return evaluateSceneAnimation(scene, time, this.groundOf(scene));
  }

  /** The height of the land that people walk on; nothing where all is level */
  groundOf({ paths, objects }: SceneDocument): GroundHeight | undefined {
    const isHilly = paths.length && objects.some(({ terrain, hidden }) => terrain && !hidden);
    return isHilly ? (x, z) => this.cast.landHeight(x, z) : undefined;
  }

  /** All that the scene shows is there. */
  async complete(): Promise<void> {
    while (this.late.size) await Promise.allSettled(this.late);
  }

  /** What these things take up; without ids, all but landscapes and water. An empty stage has room for a person. */
  boundsOf(ids?: readonly string[]): Box3 {
    const box = this.cast.boundsOf(ids);
    if (ids && this.shown)
      for (const { x, y, z } of placesOf(this.shown, ids, (id) => this.effectAnchor(id)))
        box.expandByPoint(new Vector3(x, y, z));
    return box.isEmpty() && !ids ? box.set(new Vector3(-2, 0, -2), new Vector3(2, 2, 2)) : box;
  }

  get hasLand(): boolean {
    return this.cast.landscapes().length > 0;
  }

  effectAnchor(id: string): Vector3 {
    return this.effects.anchorOf(id, this.cast);
  }

  pointOn(id: string, joint: string | null, offset: Vector): Vector3 | null {
    return this.cast.pointOn(id, joint, offset);
  }

  /** Gives the canvas back unless the graphics card was lost and a new stage takes it over. */
  dispose(keepCanvas = false): void {
    const parts = [
      this.cast,
      this.effects,
      this.weather,
      this.sky,
      this.backdrop,
      this.lawn,
      this.ground,
      this.lighting,
      this.softShadows,
      this.mirror,
    ];
    for (const part of parts) part.dispose();
    this.grid.geometry.dispose();
    this.grid.material.dispose();
    this.film.dispose();
    this.materials.dispose();
    this.renderer.dispose();
    if (!keepCanvas) this.renderer.forceContextLoss();
  }

  private get workshop(): Workshop {
    const { materials, shapes, quality, options } = this;
    const changed = () => {
      this.kept = null;
      this.lighting.castersMoved(this.cast.shadowReach());
      options.changed();
    };
    const late = (work: Promise<unknown>) => {
      this.late.add(work);
      void work.catch(() => undefined).then(() => this.late.delete(work));
    };
    return { materials, shapes, quality, assetURL: options.assetURL, changed, late };
  }

  private setView(): void {
    const { camera } = this;
    camera.updateProjectionMatrix();
    camera.updateMatrixWorld(true);
    this.lighting.setLamps(this.effects.lights(), camera.position);
    this.materials.spare("LAMPLESS", this.spares && !this.materials.light.lampCount.value);
    for (const { thing } of this.cast.values()) {
      if (!thing.facesCamera) continue;
      thing.root.lookAt(camera.position.x, thing.root.position.y, camera.position.z);
      thing.root.updateMatrixWorld(true);
    }
  }

  private drawStill(target: WebGLRenderTarget, camera = this.camera): void {
    const { renderer, scene } = this;
    camera.layers.set(layers.still);
    renderer.setRenderTarget(target);
    renderer.setClearColor(0, 1);
    renderer.clear(true, true, false);
    renderer.render(scene, camera);
  }

  /** Draws a part of the picture as the whole would have it; things beside it cost nothing. */
  private drawPatch(target: WebGLRenderTarget, { x, y, width, height }: Patch): void {
    const { camera, film } = this;
    const [wide, high] = film.used;
    target.viewport.set(x, y, width, height);
    target.scissor.set(x, y, width, height);
    target.scissorTest = true;
    camera.setViewOffset(wide, high, x, high - y - height, width, height);
    this.drawStill(target);
    camera.clearViewOffset();
  }

  /** Still water shows the world above it: the largest one that is in the scene. */
  private drawMirror(): void {
    const { materials, renderer, film, camera } = this;
    let widest = 0;
    let height = 0;
    for (const { thing, object } of this.cast.values()) {
      const area = object.water ? object.water.width * object.water.length : 0;
      if (!thing.mirrors || !thing.root.visible || area <= widest) continue;
      widest = area;
      height = object.transform.position.y;
    }
    materials.mirror.mirrorPicture.value = null;
    if (!widest || camera.position.y <= height) return;
    this.setView();
    this.lighting.forMoving(film.balance);
    this.mirror.draw(renderer, camera, height, [film.width, film.height], materials.mirror, (eye, target) =>
      this.drawStill(target, eye),
    );
  }

  /** Moves the eye within the lens, and the pixels within their grid. */
  private moveLens(index: number): void {
    const { camera, film } = this;
    const environment = this.shown?.environment;
    const { elements } = camera.projectionMatrix;
    if (environment?.depthOfField) {
      const focus = environment.focusDistance;
      const radius = Math.sqrt(spread(index, 5)) * 0.015 * environment.focusBlur * focus;
      const angle = spread(index, 7) * Math.PI * 2;
      const [x, y] = [radius * Math.cos(angle), radius * Math.sin(angle)];
      const right = new Vector3().setFromMatrixColumn(camera.matrixWorld, 0);
      const up = new Vector3().setFromMatrixColumn(camera.matrixWorld, 1);
      camera.position.addScaledVector(right, x).addScaledVector(up, y);
      camera.updateMatrixWorld(true);
      elements[8]! -= (elements[0]! * x) / focus;
      elements[9]! -= (elements[5]! * y) / focus;
    }
    elements[8]! += (spread(index, 2) * 2 - 1) / film.width;
    elements[9]! += (spread(index, 3) * 2 - 1) / film.height;
    camera.projectionMatrixInverse.copy(camera.projectionMatrix).invert();
  }
}
