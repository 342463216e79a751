import { Color, Vector3 } from "three";
import { clamp, smoothstep } from "../../../base/maths.ts";
import type { Atmosphere, Lighting, SceneEnvironment } from "../../model/records/index.ts";
import { colourFromHex } from "../surface/colours.ts";
import { type SkyPalette, skyPalette, sunHeight } from "./palette.ts";

/** The sun that the user set up: it says from which side the light comes, and tints it. */
export interface OwnSun {
  /** Where its light goes */
  readonly aim: Vector3;
  readonly colour: Color;
  /** 1 is a light as it is made */
  readonly power: number;
  readonly castsShadows: boolean;
}

/** All light that comes from outside, and the air that it goes through */
export interface Air {
  readonly palette: SkyPalette;
  /** Towards the sun, or the moon at night */
  readonly sunDirection: Vector3;
  /** What a white wall facing the sun gets of it */
  readonly sunLight: Color;
  readonly sunShadows: boolean;
  /** What a white floor gets from the sky, and a white ceiling from the ground */
  readonly skyLight: Color;
  readonly groundLight: Color;
  /** How much of the light from the sky is kept back by what stands near */
  readonly contact: number;
  readonly fog: Fog;
}

interface Fog {
  readonly colour: Color;
  /** How much of its own colour the far distance takes; the rest is the sky behind it. */
  readonly share: number;
  readonly near: number;
  readonly far: number;
  /** How high the haze lies before the sky, 0 for none */
  readonly height: number;
}

const atmospheres: Readonly<Record<Atmosphere, Color>> = {
  clear: colourFromHex("c9d6e2"),
  warm: colourFromHex("e8c49a"),
  gloomy: colourFromHex("6d7480"),
  dreamy: colourFromHex("e6c8e6"),
  eerie: colourFromHex("7f9c86"),
  magical: colourFromHex("9f8ce8"),
};

/** Factors on sun and sky, and the colours that they lean towards */
interface Mood {
  readonly sun: number;
  readonly sky: number;
  readonly mostSun?: number;
  readonly sunTint?: readonly [colour: Color, share: number];
  readonly skyTint?: readonly [colour: Color, share: number];
}

const moods: Readonly<Record<Lighting, Mood>> = {
  natural: { sun: 1, sky: 1 },
  candlelit: {
    sun: 0.35,
    sky: 0.45,
    sunTint: [colourFromHex("ff9a4a"), 0.6],
    skyTint: [colourFromHex("5a3a28"), 0.6],
  },
  moonlit: {
    sun: 1,
    mostSun: 0.55,
    sky: 0.5,
    sunTint: [colourFromHex("a6b8ff"), 1],
    skyTint: [colourFromHex("22305a"), 0.7],
  },
  dramatic: { sun: 1.25, sky: 0.35 },
  overcast: { sun: 0.45, sky: 1.3, sunTint: [colourFromHex("e6ebf0"), 0.7] },
  neon: {
    sun: 0.4,
    sky: 0.7,
    sunTint: [colourFromHex("ff5ad8"), 1],
    skyTint: [colourFromHex("33d6ff"), 1],
  },
};

/** Over a landscape one sees farther than over a stage. */
export function makeAir(environment: SceneEnvironment, own: OwnSun | null, hasLand = false): Air {
  const palette = skyPalette(environment);
  const mood = moods[environment.lighting];
  const height = sunHeight(environment.timeOfDay);
  const day = smoothstep(-0.1, 0.06, height);
  const moon = smoothstep(-0.1, -0.26, height);
  const exposure = 2 ** environment.exposure;

  const sunColour = lean(palette.sun, mood.sunTint);
  if (own) sunColour.multiply(own.colour);
  const power = Math.min(palette.sunPower * mood.sun, mood.mostSun ?? Infinity) * (own?.power ?? 1);
  const sunLight = sunColour.multiplyScalar((power / Math.PI) * Math.max(day, 3 * moon) * exposure);

  const sky = palette.middle.clone().lerp(palette.top, 0.3).lerp(palette.horizon, 0.12);
  // Light from all sides is less colourful than the sky itself, and eyes get used to the dark.
  const grey = brightness(sky);
  sky.lerp(new Color(grey, grey, grey), 0.3).multiplyScalar(1 + 0.004 / (grey * grey + 0.0005));
  const skyColour = lean(sky, mood.skyTint);
  const skyPower = palette.ambient * mood.sky * (0.4 + 1.2 * environment.skyLight) * exposure;
  const skyLight = skyColour.multiplyScalar(skyPower * 1.1);
  const ground = colourFromHex(environment.groundHex);
  const bounce = skyLight.clone().add(sunLight.clone().multiplyScalar(0.35 * Math.max(0.15, height)));
  const groundLight = ground.multiply(bounce).multiplyScalar(0.7);

  return {
    palette,
    sunDirection: sunDirection(environment.timeOfDay, height, own),
    sunLight,
    sunShadows: environment.lighting !== "overcast" && (own?.castsShadows ?? true),
    skyLight,
    groundLight,
    contact: environment.occlusion ? Math.min(1, environment.occlusionStrength * 1.4) : 0,
    fog: makeFog(environment, palette, hasLand),
  };
}

function lean(colour: Color, tint: readonly [Color, number] | undefined): Color {
  const result = colour.clone();
  return tint ? result.lerp(tint[0], tint[1]) : result;
}

/** The hour lowers the light; the side is that of the user's own sun, if there is one. */
function sunDirection(hour: number, height: number, own: OwnSun | null): Vector3 {
  const night = height < -0.1;
  const rise = night ? Math.max(0.35, -0.9 * height) : Math.max(0.04, height);
  const course = Math.cos(((hour - 6) / 12) * Math.PI) * 0.9;
  const side = own ? new Vector3(-own.aim.x, 0, -own.aim.z) : new Vector3(course, 0, -0.55);
  if (side.lengthSq() < 0.0001) side.set(course, 0, -0.55);
  else if (own) side.setLength(Math.hypot(course, 0.55));
  side.y = 1.6 * rise + 0.05;
  return side.normalize();
}

function makeFog(environment: SceneEnvironment, palette: SkyPalette, hasLand: boolean): Fog {
  const { atmosphere, weather, fogHex, fogStart, fogEnd, lighting } = environment;
  const thickness = Math.max(
    environment.fog,
    atmosphere === "clear" ? 0 : 0.12,
    weather === "clear" ? 0 : 0.3 * environment.weatherAmount,
  );
  const colour = fogHex
    ? colourFromHex(fogHex)
    : atmospheres[atmosphere].clone().lerp(palette.horizon, 0.45).multiplyScalar(daylight(palette));
  if (lighting === "candlelit") colour.multiplyScalar(0.45);
  const [clearNear, clearFar] = hasLand ? [70, 390] : [7, 190];
  if (thickness <= 0.005)
    return { colour, share: fogHex ? 1 : 0.1, near: clearNear, far: clearFar, height: 0 };
  const far = Math.max(4, fogEnd * (1.6 - 1.1 * thickness));
  const near = Math.max(0, Math.min(far - 1, fogStart * (1.4 - thickness)));
  return { colour, share: fogHex ? 1 : clamp(0.25 + thickness * 0.6, 0, 0.8), near, far, height: thickness };
}

/** Fog has no light of its own: it is as bright as the sky that shines into it. */
function daylight(palette: SkyPalette): number {
  return clamp(brightness(palette.horizon) * 1.6 + 0.02, 0, 1);
}

const brightness = ({ r, g, b }: Color): number => 0.2126 * r + 0.7152 * g + 0.0722 * b;
