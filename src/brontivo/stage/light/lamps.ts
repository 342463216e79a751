import { type Color, Vector3 } from "three";
import { radians } from "../../../base/maths.ts";
import type { SceneLight } from "../../model/records/index.ts";
import type { OwnSun } from "../air/air.ts";
import { colourFromHex, kelvinColour } from "../surface/colours.ts";
import { type LightUniforms, mostLamps } from "./light-shader.ts";

/** A light with a place: a lamp, a spotlight or a fire */
export interface LampLight {
  readonly place: Vector3;
  /** Power included */
  readonly colour: Color;
  readonly reach: number;
  /** Absent when it shines everywhere */
  readonly cone?: { readonly aim: Vector3; readonly outer: number; readonly inner: number };
  readonly castsShadows: boolean;
  /** The kept picture that it shines into */
  readonly way: "steady" | "flickers" | "flashes";
}

/** From candela to what a white wall gets at a metre, with film that is kind to lamps */
export const lampPower = 1 / (4 * Math.PI);

const ways = { steady: 0, flickers: 1, flashes: 2 } as const;

const colourOf = ({ temperature, colorHex }: SceneLight): Color =>
  temperature ? kelvinColour(temperature) : colourFromHex(colorHex);

export function sunOf(light: SceneLight, aim: Vector3): OwnSun {
  const colour = colourOf(light);
  // It tints the light of the hour and leaves its strength alone.
  colour.multiplyScalar(1 / Math.max(colour.r, colour.g, colour.b, 0.01));
  return { aim, colour, power: light.brightness / 0.6, castsShadows: light.castsShadows };
}

export function lampOf(light: SceneLight, aim: Vector3): LampLight {
  const { position } = light.transform;
  const spot = light.kind === "spotlight";
  const outer = Math.min(1.5, radians(light.coneAngle) / 2);
  return {
    place: new Vector3(position.x, position.y, position.z),
    colour: colourOf(light).multiplyScalar(light.brightness * (spot ? 120 : 45) * lampPower),
    reach: light.reach * (spot ? 2 : 2.2),
    ...(spot && { cone: { aim, outer: Math.cos(outer), inner: Math.cos(outer * (1 - light.softness)) } }),
    castsShadows: light.castsShadows,
    way: "steady",
  };
}

/** Metres: from there all things get the light from one side. */
const farAway = 1000;

/** One sun throws the shadows of the day. A further one lights the other side, half as bright, with the same hour. */
export const fillOf = (aim: Vector3, sunLight: Color): LampLight => ({
  place: aim.clone().multiplyScalar(-farAway),
  colour: sunLight.clone().multiplyScalar(0.5 * farAway ** 2),
  reach: 10 * farAway,
  castsShadows: false,
  way: "steady",
});

/** Writes the lamps that matter most from where the eye is, and says which. */
export function setLamps(light: LightUniforms, lamps: readonly LampLight[], eye: Vector3): LampLight[] {
  const shown =
    lamps.length > mostLamps
      ? [...lamps]
          .sort(
            (one, other) => one.place.distanceTo(eye) - one.reach - other.place.distanceTo(eye) + other.reach,
          )
          .slice(0, mostLamps)
      : [...lamps];
  light.lampCount.value = shown.length;
  shown.forEach((lamp, index) => {
    const { place, colour, reach, cone, way } = lamp;
    light.lampPlace.value[index]!.set(place.x, place.y, place.z, reach);
    light.lampLight.value[index]!.set(colour.r, colour.g, colour.b, ways[way]);
    if (cone) light.lampAim.value[index]!.set(cone.aim.x, cone.aim.y, cone.aim.z, cone.outer);
    else light.lampAim.value[index]!.set(0, -1, 0, -2);
    light.lampWay.value[index]!.x = cone?.inner ?? 1;
  });
  return shown;
}
