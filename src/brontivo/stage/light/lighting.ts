import {
  type Box3,
  Euler,
  LinearSRGBColorSpace,
  type Scene,
  type Sphere,
  Vector3,
  type WebGLRenderer,
} from "three";
import { radians } from "../../../base/maths.ts";
import type { SceneDocument, SceneLight } from "../../model/records/index.ts";
import { type Air, makeAir } from "../air/air.ts";
import { setAir } from "../air/air-shader.ts";
import { spread } from "../picture/spread.ts";
import type { Materials } from "../surface/materials.ts";
import { LampShadows } from "./lamp-shadows.ts";
import { fillOf, type LampLight, lampOf, setLamps, sunOf } from "./lamps.ts";
import { lightTarget } from "./light-target.ts";
import { SunShadow } from "./sun-shadow.ts";

/** Softness of the sun's edge: half its angle in the sky, a little widened by the air */
const sunWidth = 0.035;
/** Blur of the shadows that a part of the sky throws, in metres */
const skyWidth = 0.5;

const hasLand = ({ objects }: SceneDocument): boolean =>
  objects.some(({ terrain, hidden }) => terrain && !hidden);

/** Sun, sky and lamps, and who keeps them from whom */
export class Lighting {
  air: Air | null = null;
  private own: LampLight[] = [];
  private lamps: LampLight[] = [];
  private readonly materials: Materials;
  private readonly sunShadow = new SunShadow();
  private readonly lampShadows = new LampShadows();
  private reach: Sphere | null = null;
  /** The map was last drawn for a refined frame, from another side. */
  private leans = true;
  private hasLand = false;
  private stale = true;
  private lampsStale = true;

  constructor(materials: Materials) {
    this.materials = materials;
  }

  show(scene: SceneDocument): Air {
    const shining = scene.lights.filter((each) => !each.hidden);
    const [sun, ...fills] = shining.filter((each) => each.kind === "sun");
    const airOf = (own: SceneLight | undefined): Air =>
      makeAir(scene.environment, own ? sunOf(own, aimOf(own, scene)) : null, this.hasLand);
    const before = this.own.length;
    this.own = [
      ...fills.map((each) => fillOf(aimOf(each, scene), airOf(each).sunLight)),
      ...shining.filter((each) => each.kind !== "sun").map((each) => lampOf(each, aimOf(each, scene))),
    ];
    // Shadows are kept by the order of the lamps.
    if (before !== this.own.length) for (const way of this.materials.light.lampWay.value) way.y = -1;
    this.hasLand = hasLand(scene);
    this.air = airOf(sun);
    setAir(this.materials.air, this.air);
    this.stale = this.lampsStale = true;
    return this.air;
  }

  /** The light hangs on the objects: a lamp follows one of them, or the first landscape opens the view. */
  followsObjects(scene: SceneDocument): boolean {
    const isAimed = scene.lights.some(({ targetID, hidden }) => targetID !== undefined && !hidden);
    return isAimed || hasLand(scene) !== this.hasLand;
  }

  /**
   * Something that casts has moved, or has another shape. Says whether the sun's map still looks at the same part of
   * the scene, so that all other shadows stay as they are.
   */
  castersMoved(reach = this.reach): boolean {
    this.stale = this.lampsStale = true;
    const known = this.reach;
    if (known && reach && isWellUsed(known, reach)) return true;
    this.reach = reach;
    // Who walks out of it will walk on.
    if (known && reach && reach.radius > known.radius) reach.radius *= 1.15;
    return false;
  }

  /** A refined picture has the map close round all that casts, whatever went on before. */
  fit(reach: Sphere): void {
    this.reach = reach;
    this.stale = true;
  }

  /** Those that shine, as a text that changes with each of them */
  get lampsNow(): string {
    return this.lamps
      .map(({ place, colour, reach, way }) => [...place, ...colour, reach, way].join())
      .join(" ");
  }

  /** No lamp flickers or flashes. */
  get isSteady(): boolean {
    return this.lamps.every(({ way }) => way === "steady");
  }

  get lampsCast(): boolean {
    return this.lamps.some(({ castsShadows }) => castsShadows);
  }

  /** Shadows of the sun fall this way; null when there are none. */
  get sunAway(): Vector3 | null {
    return this.air?.sunShadows ? this.air.sunDirection.clone().negate() : null;
  }

  /** Chooses the lamps for where the eye is. */
  setLamps(effects: readonly LampLight[], eye: Vector3): void {
    this.lamps = setLamps(this.materials.light, [...this.own, ...effects], eye);
  }

  /** For a single frame: sun and sky together. `casts` redraws the shadows of what has moved. */
  all(renderer: WebGLRenderer, scene: Scene, { size, soft, lampShadows, casts, places }: ShadowWish): void {
    const { air, materials } = this;
    if (!air) return;
    if (this.leans || (this.stale && casts)) {
      this.drawSun(renderer, scene, air.sunDirection, size, this.leans ? undefined : places);
      this.leans = this.stale = false;
    }
    this.drawLamps(renderer, scene, lampShadows);
    materials.light.sunShadowWay.value.z = soft ? 5 : 1;
    this.shine(air, 1, 0);
  }

  /** For one of many frames: the sun, or a part of the sky in its place, each twice as bright. */
  sample(renderer: WebGLRenderer, scene: Scene, index: number, { size, lampShadows }: ShadowWish): void {
    const { air, materials } = this;
    if (!air) return;
    this.drawLamps(renderer, scene, lampShadows);
    this.leans = true;
    materials.light.grain.value = spread(index, 7);
    const towards = new Vector3();
    if (air.contact > 0 && index % 2 === 1) {
      const turn = index * 1.94161;
      const height = spread(index >> 1, 2) * 0.96 + 0.04;
      const out = Math.sqrt(1 - height * height);
      towards.set(out * Math.cos(turn), height, out * Math.sin(turn));
      this.drawSun(renderer, scene, towards, size);
      this.shine(air, 0, air.contact);
      materials.light.sunTo.value.copy(towards);
      materials.light.sunGleam.value = 0;
      materials.light.sunLight.value.copy(air.skyLight).multiplyScalar(4 * air.contact);
      // A part of the sky is wide: without a soft edge a bare wall would show each of them.
      materials.light.sunShadowWay.value.set(
        skyWidth / (2 * (this.reach?.radius ?? 1)),
        materials.light.sunShadowWay.value.y,
        5,
        1,
      );
    } else {
      const across = new Vector3(-air.sunDirection.z, 0, air.sunDirection.x).normalize();
      const up = new Vector3().crossVectors(air.sunDirection, across);
      const wide = Math.sqrt(spread(index, 3)) * sunWidth;
      const turn = spread(index, 5) * Math.PI * 2;
      towards
        .copy(air.sunDirection)
        .addScaledVector(across, wide * Math.cos(turn))
        .addScaledVector(up, wide * Math.sin(turn))
        .normalize();
      if (air.sunShadows) this.drawSun(renderer, scene, towards, size);
      this.shine(air, air.contact > 0 ? 2 : 1, air.contact);
      materials.light.sunShadowWay.value.z = 1;
    }
  }

  /** What moves by itself is lit by all of it, whatever the last frame was lit by, and as bright as what stands. */
  forMoving(balance: Vector3): void {
    if (!this.air) return;
    this.shine(this.air, 1, 0);
    const { sunLight, skyLight, groundLight } = this.materials.light;
    const { x, y, z } = balance;
    for (const { value } of [sunLight, skyLight, groundLight])
      value.setRGB(value.r * x, value.g * y, value.b * z, LinearSRGBColorSpace);
  }

  dispose(): void {
    this.sunShadow.dispose();
    this.lampShadows.dispose();
  }

  private shine(air: Air, sun: number, contact: number): void {
    const { light } = this.materials;
    light.sunTo.value.copy(air.sunDirection);
    light.sunGleam.value = 1;
    light.sunLight.value.copy(air.sunLight).multiplyScalar(sun);
    light.skyLight.value.copy(air.skyLight).multiplyScalar(1 - contact);
    light.groundLight.value.copy(air.groundLight);
    light.sunShadowWay.value.w = air.sunShadows ? 1 : 0;
  }

  /** Old shadows stay until there is time for new ones. */
  private drawLamps(renderer: WebGLRenderer, scene: Scene, count: number): void {
    if (!this.lampsStale || !count) return;
    this.lampsStale = false;
    this.lampShadows.draw(renderer, scene, this.materials.light, this.lamps, count);
  }

  private drawSun(
    renderer: WebGLRenderer,
    scene: Scene,
    towards: Vector3,
    size: number,
    places?: readonly Box3[],
  ): void {
    const { reach, materials, sunShadow } = this;
    if (!reach) return;
    const { center, radius } = reach;
    const wish = { centre: center, reach: radius, towards, size, softness: 0.05, places };
    sunShadow.draw(renderer, scene, materials.light, wish);
  }
}

/** All lies in it, and it isn't much wider than that. */
const isWellUsed = (known: Sphere, { center, radius }: Sphere): boolean =>
  known.center.distanceTo(center) + radius <= known.radius + 0.001 && radius > 0.7 * known.radius;

export interface ShadowWish {
  /** Side of the sun's map in pixels */
  readonly size: number;
  readonly soft?: boolean;
  /** How many lamps cast */
  readonly lampShadows: number;
  readonly casts?: boolean;
  /** Where something has moved since the last frame, if all else is as it was */
  readonly places?: readonly Box3[] | undefined;
}

/** Lights look along −z, as cameras do, or at what they are told to. */
function aimOf(light: SceneLight, scene: SceneDocument): Vector3 {
  const { position, rotation } = light.transform;
  const target = lightTarget(scene, light);
  if (target)
    return new Vector3(target.x - position.x, target.y - position.y, target.z - position.z).normalize();
  return new Vector3(0, 0, -1).applyEuler(new Euler(radians(rotation.x), radians(rotation.y), 0, "YXZ"));
}
