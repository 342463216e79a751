import { type Box3, Euler, Ray, Vector2, Vector3 } from "three";
import { degrees, radians, roundTo } from "../../base/maths.ts";
import { evaluateScenePlaces } from "../model/animation/evaluate.ts";
import type { QualityName } from "../model/quality.ts";
import {
  frameAspect,
  lensFieldOfView,
  type SceneCamera,
  type SceneDocument,
  type SceneObject,
  type SceneTransform,
  type Vector,
  vec3,
} from "../model/records/index.ts";
import { cutPicture } from "./capture/cut.ts";
import {
  defaultOrbit,
  type OrbitState,
  type OrbitWay,
  orbitAt,
  orbitEye,
  type ViewName,
  viewOrbit,
} from "./orbit.ts";
import { type Hit, hitsAlong } from "./picking/hits.ts";
import { outlineOf } from "./picking/outline.ts";
import { QualityGovernor } from "./quality/governor.ts";
import { qualityForStep, qualityTiers, usefulSteps } from "./quality/tiers.ts";
import { Stage } from "./stage.ts";
import { Landscape } from "./things/land/landscape.ts";

export interface ViewportEvents {
  /** After each drawn frame in which the view or the scene changed: marks over the picture move along. */
  drawn?(): void;
  /** Before each frame, with the seconds since the last one; true while it moves the view, as flying keys do. */
  step?(seconds: number): boolean;
  /** About once a second while something is drawn */
  frameStats?(framesPerSecond: number, tier: QualityName, step: number): void;
  /** The graphics card was lost, or is back */
  available?(available: boolean): void;
}

/** The picture rests so long before it is refined. Milliseconds */
const restAfter = 140;
/** So long may the page wait for a frame. Milliseconds */
const standstill = 150;
/** How long refining may take, unless the picture isn't even fair by then */
const refineFor = 1000;

/**
 * The stage on the page: one canvas that fills its host, an orbit camera, and a loop that draws only when something
 * changed or moves. It knows nothing of selections and tools; marks over the picture are drawn from `project`.
 */
export class SceneViewport {
  readonly canvas = document.createElement("canvas");
  /** While a film plays, effects follow its time. */
  playing = false;
  private readonly host: HTMLElement;
  private readonly events: ViewportEvents;
  private stage: Stage;
  private readonly assetURL: (fileName: string) => string;
  private readonly sizes: ResizeObserver;
  private readonly governor = new QualityGovernor(() => this.applyQuality());
  private orbitNow = defaultOrbit;
  private way: OrbitWay | null = null;
  private looking: SceneCamera | null = null;
  private tierNow: QualityName;
  private lost = false;
  private wantsGrid = false;
  /** Part of the pixels' sides that is drawn while the view moves: as many as keep it smooth */
  private share = 1;
  private most = 1;
  /** Milliseconds between frames in which only fires, water and weather move */
  private calm = 1000 / 30;
  private time = 0;
  private request = 0;
  private dirty = true;
  private lastChange = 0;
  private refineSince = 0;
  /** When the frame that is ahead was begun */
  private begun = 0;
  /** What is being drawn and isn't on the canvas yet; without a graphics card alone */
  private ahead: "quick" | "refined" | null = null;
  /** Quick frames take so long that the page would stand still for them. */
  private isSlow = false;
  private lastFrame = 0;
  private frames = 0;
  private countedSince = 0;
  private readonly clock = performance.now();

  /** Throws when the computer has no 3D. */
  constructor(
    host: HTMLElement,
    events: ViewportEvents,
    tier: QualityName,
    assetURL: (fileName: string) => string,
  ) {
    this.host = host;
    this.events = events;
    this.tierNow = tier;
    this.canvas.className = "bv-canvas";
    this.canvas.ariaLabel = "Scene";
    this.canvas.tabIndex = 0;
    this.assetURL = assetURL;
    this.stage = this.createStage();
    this.canvas.addEventListener("webglcontextlost", () => this.lose());
    this.canvas.addEventListener("webglcontextrestored", () => this.restore());
    host.append(this.canvas);
    this.applyQuality();
    this.sizes = new ResizeObserver(() => this.resize());
    this.sizes.observe(host);
    this.resize();
  }

  /** Shows a scene as it is at a time, which `evaluate` gives. */
  show(scene: SceneDocument, time = this.time): void {
    this.time = time;
    // Nobody looks through a camera that is gone.
    if (this.looking) this.looking = scene.cameras.find(({ id }) => id === this.looking?.id) ?? null;
    if (scene === this.stage.shown) return;
    this.stage.show(scene);
    this.invalidate();
  }

  /** The scene at one moment, as `show` takes it */
  evaluate(scene: SceneDocument, time: number): SceneDocument {
    return this.stage.evaluate(scene, time);
  }

  /** The same with everybody in the own pose, as the hand changes them */
  places(scene: SceneDocument, time: number): SceneDocument {
    return evaluateScenePlaces(scene, time, this.stage.groundOf(scene));
  }

  /** All that the scene shows is there: pictures are read, and land is made. */
  complete(): Promise<void> {
    return this.stage.complete();
  }

  /** Nothing is left to draw. */
  get rests(): boolean {
    return !this.request;
  }

  /** Metres on the ground; never seen through a camera, nor in pictures of the scene */
  showGrid(isOn: boolean): void {
    if (this.wantsGrid === isOn) return;
    this.wantsGrid = isOn;
    this.invalidate();
  }

  /** Asks for a new picture. */
  invalidate(): void {
    this.dirty = true;
    this.wake();
  }

  get tier(): QualityName {
    return this.tierNow;
  }

  setTier(tier: QualityName): void {
    this.tierNow = tier;
    this.governor.reset(usefulSteps(qualityTiers[tier], devicePixelRatio));
    this.applyQuality();
  }

  get orbit(): OrbitState {
    return this.orbitNow;
  }

  /** Where the view comes to rest */
  get destination(): OrbitState {
    return this.way ? orbitAt(this.way, Number.POSITIVE_INFINITY).orbit : this.orbitNow;
  }

  /** Leaves the camera that is looked through. */
  setOrbit(orbit: OrbitState): void {
    this.orbitNow = orbit;
    this.looking = null;
    this.way = null;
    this.invalidate();
  }

  travel(to: Partial<OrbitState>): void {
    this.looking = null;
    this.way = { from: this.orbitNow, to: { ...this.way?.to, ...to }, start: performance.now() };
    this.invalidate();
  }

  view(name: ViewName): void {
    this.travel(viewOrbit(name));
  }

  /** Brings these things into the frame; without ids, all that stands in the scene, or the land where nothing does. */
  frame(ids?: readonly string[]): void {
    const objects = this.stage.shown?.objects.filter(({ hidden }) => !hidden) ?? [];
    const land = objects.filter(({ terrain }) => terrain);
    const water = objects.filter((object) => object.water);
    const isEmpty = objects.length === land.length + water.length;
    const wide = land.length ? land : water;
    const framed = ids ?? (isEmpty && wide.length ? wide.map(({ id }) => id) : undefined);
    const found = this.stage.boundsOf(framed);
    const box = found.isEmpty() ? this.stage.boundsOf() : found;
    const centre = box.getCenter(new Vector3());
    const radius = Math.max(0.6, box.getSize(new Vector3()).length() / 2);
    const isOnly = (kind: readonly SceneObject[]): boolean =>
      framed?.every((id) => kind.some((object) => object.id === id)) ?? false;
    // From where all of a landscape or a sea fits in, haze would hide most of it.
    const share = isOnly(land) ? 1.25 : isOnly(water) ? 0.7 : Infinity;
    const distance = Math.min(400, (radius / Math.tan(radians(25))) * 1.15, Math.max(30, share * radius));
    this.travel({ target: [centre.x, centre.y, centre.z], distance });
  }

  lookThrough(camera: SceneCamera | null): void {
    this.looking = camera;
    this.way = null;
    this.invalidate();
  }

  get lookingThrough(): string | null {
    return this.looking?.id ?? null;
  }

  /** Where the eye is, as cameras are stored */
  viewTransform(): SceneTransform {
    this.placeCamera();
    const { position, quaternion } = this.stage.camera;
    const turn = new Euler().setFromQuaternion(quaternion, "YXZ");
    return {
      position: vec3(position.x, position.y, position.z),
      rotation: vec3(roundTo(degrees(turn.x), 3), roundTo(degrees(turn.y), 3), 0),
      scale: vec3(1, 1, 1),
    };
  }

  /** From the eye through a point of the page */
  ray(clientX: number, clientY: number): Ray {
    const { left, top, width, height } = this.canvas.getBoundingClientRect();
    const { camera } = this.stage;
    this.placeCamera();
    const far = new Vector3(((clientX - left) / width) * 2 - 1, 1 - ((clientY - top) / height) * 2, 0.5);
    return new Ray(camera.position.clone(), far.unproject(camera).sub(camera.position).normalize());
  }

  /** Where a point of the scene lies in the picture, in pixels of the page; null behind the eye */
  project(point: Vector): Vector2 | null {
    const { camera } = this.stage;
    const at = new Vector3(point.x, point.y, point.z).project(camera);
    if (at.z > 1) return null;
    const { clientWidth, clientHeight } = this.canvas;
    return new Vector2((at.x * 0.5 + 0.5) * clientWidth, (0.5 - at.y * 0.5) * clientHeight);
  }

  get eye(): Vector {
    return this.stage.camera.position;
  }

  /** How many pixels of the page a metre has at a point of the scene */
  pixelsPerMetre(point: Vector): number {
    const { camera } = this.stage;
    const depth = -new Vector3(point.x, point.y, point.z).applyMatrix4(camera.matrixWorldInverse).z;
    return (camera.projectionMatrix.elements[5]! * this.canvas.clientHeight) / (2 * Math.max(0.05, depth));
  }

  /** All visible objects under a point of the page or along a ray, the nearest first */
  hits(along: Ray | { readonly clientX: number; readonly clientY: number }): readonly Hit[] {
    const ray = "clientX" in along ? this.ray(along.clientX, along.clientY) : along;
    return hitsAlong(ray, this.stage.cast.values());
  }

  /** What an object takes up; empty when it isn't there */
  boundsOf(id: string): Box3 {
    return this.stage.boundsOf([id]);
  }

  /** The corners of the box around an object, turned as it is */
  outlineOf(id: string): readonly Vector[] | undefined {
    const root = this.stage.cast.get(id)?.thing.root;
    return root && outlineOf(root);
  }

  /** The ground of a landscape, for brushes */
  land(id: string): Landscape | undefined {
    const thing = this.stage.cast.get(id)?.thing;
    return thing instanceof Landscape ? thing : undefined;
  }

  /** From where the place of an effect is measured: somebody's hand, or the middle of the stage */
  effectAnchor(id: string): Vector {
    return this.stage.effectAnchor(id);
  }

  /** A point given in the space of a joint (or of the object, without one), where it is in the scene */
  pointOn(id: string, joint: string | null, offset: Vector): Vector3 | null {
    return this.stage.pointOn(id, joint, offset);
  }

  /** The view as it rests, cut to a size and without marks */
  async snapshot(width: number, height: number): Promise<Blob> {
    const { grid } = this.stage;
    const time = this.playing ? this.time : (performance.now() - this.clock) / 1000;
    const isShown = grid.visible;
    grid.visible = false;
    // Twice as large as it will be: the cut makes it smooth.
    const picture = this.stage.photograph(time, 2 * width, 2 * height);
    grid.visible = isShown;
    return cutPicture(await picture, width, height);
  }

  dispose(): void {
    cancelAnimationFrame(this.request);
    this.request = -1;
    this.sizes.disconnect();
    this.stage.dispose();
    this.canvas.remove();
  }

  private createStage(): Stage {
    const { canvas, tierNow, assetURL } = this;
    return new Stage({ canvas, tier: tierNow, assetURL, changed: () => this.invalidate() });
  }

  private lose(): void {
    // Given back on purpose
    if (this.request === -1) return;
    this.lost = true;
    this.events.available?.(false);
  }

  /** Nothing of what lay on the graphics card is left: all is built anew. */
  private restore(): void {
    const { shown } = this.stage;
    this.stage.dispose(true);
    this.ahead = null;
    this.stage = this.createStage();
    this.lost = false;
    if (shown) this.stage.show(shown);
    this.applyQuality();
    this.events.available?.(true);
  }

  private applyQuality(): void {
    const tier = qualityTiers[this.tierNow];
    const quality = qualityForStep(tier, this.governor.step, devicePixelRatio);
    this.stage.setQuality(quality);
    this.most = quality.dpr / qualityForStep(tier, 0, devicePixelRatio).dpr;
    this.share = Math.min(this.share, this.most);
    this.resize();
    this.invalidate();
  }

  private resize(): void {
    // Pictures of another size have to be drawn before anything is put together from them.
    this.ahead = null;
    const { clientWidth, clientHeight } = this.host;
    if (!clientWidth || !clientHeight) return;
    // All pixels are there at rest, whatever the governor spares while something moves.
    const { dpr } = qualityForStep(qualityTiers[this.tierNow], 0, devicePixelRatio);
    this.stage.resize(Math.round(clientWidth * dpr), Math.round(clientHeight * dpr));
    this.invalidate();
  }

  private placeCamera(): void {
    const { camera, grid } = this.stage;
    // On land it would only show in what was dug out.
    grid.visible = this.wantsGrid && !this.looking && !this.stage.hasLand;
    if (this.looking) {
      const { transform, frameFormat, lens } = this.looking;
      const { position, rotation } = transform;
      camera.position.set(position.x, position.y, position.z);
      camera.rotation.set(radians(rotation.x), radians(rotation.y), 0, "YXZ");
      const aspect = frameAspect(frameFormat);
      const field = lensFieldOfView(lens);
      // The whole width of the frame stays in sight, also in a narrow view.
      camera.fov =
        camera.aspect >= aspect
          ? field
          : degrees(2 * Math.atan((Math.tan(radians(field) / 2) * aspect) / camera.aspect));
    } else {
      camera.position.set(...orbitEye(this.orbitNow));
      camera.up.set(0, 1, 0);
      camera.lookAt(...this.orbitNow.target);
      camera.fov = 50;
    }
    camera.updateProjectionMatrix();
    camera.updateMatrixWorld(true);
  }

  private wake(): void {
    if (!this.request) this.request = requestAnimationFrame((now) => this.loop(now));
  }

  private loop(now: number): void {
    this.request = 0;
    const { stage } = this;
    if (!stage.hasCard && stage.isBusy) {
      this.wake();
      return;
    }
    const seconds = this.lastFrame ? Math.min(0.1, (now - this.lastFrame) / 1000) : 0;
    if (this.events.step?.(seconds)) this.dirty = true;
    if (this.way) {
      const { orbit, done } = orbitAt(this.way, now);
      this.orbitNow = orbit;
      if (done) this.way = null;
      this.dirty = true;
    }
    // A hidden stage draws nothing; showing it changes its size, which wakes it.
    if (!this.host.clientWidth || this.lost) return;
    const rests = now - this.lastChange > restAfter;
    const gap = this.dirty ? 1000 / Math.max(30, stage.quality.maxFps) : this.calm;
    const due = now - this.lastFrame >= gap - 1;
    const time = this.playing ? this.time : (now - this.clock) / 1000;
    if (this.ahead === "quick") {
      this.isSlow = now - this.begun > standstill;
      this.ahead = null;
      stage.drawMoving(time);
      this.events.drawn?.();
      this.count(now, true, gap);
    } else if (this.dirty && due) {
      this.dirty = false;
      this.refineSince = 0;
      this.placeCamera();
      this.spare(now);
      // The first one after a rest may bring anything new.
      if (!stage.hasCard && (this.isSlow || !this.lastFrame || now - this.lastFrame > standstill))
        this.keepAhead(now, this.share);
      else {
        this.ahead = null;
        stage.drawQuick(time, this.share);
        this.events.drawn?.();
        this.count(now, true, gap);
      }
      this.lastChange = now;
    } else if (!this.dirty && rests && this.isRefining(now)) {
      if (!stage.isBusy) this.refine(now, time, gap);
    } else if (!this.dirty && stage.moves && due) {
      this.leaveTime(now);
      stage.drawMoving(time);
      this.count(now, false, gap);
    }
    // Asked anew: a quick frame has just made an end of the picture that was refined.
    if (this.dirty || this.way || this.isRefining(now) || stage.moves || this.playing) this.wake();
    else this.lastFrame = 0;
  }

  private isRefining(now: number): boolean {
    const { isRefined, isFair } = this.stage;
    const hasTime = !this.refineSince || now - this.refineSince < refineFor;
    return this.ahead !== null || (!isRefined && (hasTime || !isFair));
  }

  /**
   * Without a graphics card the page stands still, whenever the canvas has changed, until all that it has asked for is
   * drawn: there each refinement is shown once it is finished, by itself, and so is a frame that takes long.
   */
  private refine(now: number, time: number, gap: number): void {
    const { stage } = this;
    if (!this.refineSince) {
      this.refineSince = now;
      stage.settle();
      if (!stage.hasCard) {
        this.keepAhead(now);
        return;
      }
      stage.drawQuick(time);
    }
    const shows = stage.hasCard || this.ahead !== null;
    const refines = stage.hasCard || this.ahead === null;
    if (refines) stage.refine();
    if (shows) stage.drawMoving(time);
    this.ahead = shows ? null : "refined";
    stage.watch();
    this.count(now, false, gap);
  }

  private keepAhead(now: number, share?: number): void {
    this.stage.keepView(share);
    this.stage.watch();
    this.ahead = "quick";
    this.begun = now;
  }

  /** Fewer pixels when frames come late, more when there is time */
  private spare(now: number): void {
    const gap = now - this.lastFrame;
    if (!this.lastFrame || gap > 1000) return;
    if (gap > 42) this.share = Math.max(0.5, this.share * 0.88);
    else if (gap < 26) this.share = Math.min(this.most, this.share * 1.05);
  }

  /** Fires and water move thirty times a second, or as often as leaves the computer time for the rest of the page. */
  private leaveTime(now: number): void {
    const gap = now - this.lastFrame;
    if (!this.lastFrame || gap > 1000) return;
    if (gap > this.calm * 1.4) this.calm = Math.min(120, this.calm * 1.15);
    else this.calm = Math.max(1000 / 30, this.calm * 0.99);
  }

  private count(now: number, changing: boolean, gap: number): void {
    this.lastFrame = now;
    this.governor.frame(now, changing, gap);
    this.frames++;
    if (now - this.countedSince < 1000) return;
    if (this.countedSince)
      this.events.frameStats?.(
        (this.frames * 1000) / (now - this.countedSince),
        this.tierNow,
        this.governor.step,
      );
    this.frames = 0;
    this.countedSince = now;
  }
}
